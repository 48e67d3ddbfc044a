// The days of the sign-in, a card each: today's is taken with the button below them.
#pragma once
#include <map>

#include "game/dailyrwd/DailyRwdPlayerData.h"
#include "game/items/CommonMoneyAnitip.h"
#include "ui/menus/UIBase.h"

class BaseDailyReward : public Component {
public:
    void InitData(const DailyRwd& day);
    void RefreshInfo();                          // taken, or not yet
    void OnGetReward();                          // it turns over
    RewardItem coming;                           // its worth, when the player has no more use for it

private:
    DailyRwd day_;
};

// On a badge: seen while today's reward waits, for who closed the menu without it.
class DailyRwdDot : public Component {
public:
    void OnFrame() override;
};

class DailyRwdMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnResuming() override;
    void OnFrame() override;                     // marks for more days at either end

private:
    void LoadRewardItem();
    void RefreshRewardItem();
    void JumpToLatest();
    void Sign();
    void ShowReward(const DailyRwd& day);
    std::map<int, Ref<BaseDailyReward>> cards_;  // by day
};
