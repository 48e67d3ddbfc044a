// The player's profile card, with the title of each kind of achievement, and behind them the lists of what can be reached.
#pragma once
#include "game/deeds/AchievementLoader.h"
#include "ui/menus/UIBase.h"

class AchievementDetailContent;
class AchievementHomeContent;
class AchievementSettingContent;

class AchievementMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // true: the settings, and nothing else
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;
    void DoOnExiting() override;                 // the red dot goes when nothing waits any more

    void DoShowHomeContent();
    void DoShowDetailContent(AchievementType type);
    AchievementHomeContent& Home() const;

private:
    void DoClose();                              // back to the card, and from there out
    void ShowPaw(const char* skin) const;
    AchievementDetailContent& Detail() const;
    AchievementSettingContent& Settings() const;
};
