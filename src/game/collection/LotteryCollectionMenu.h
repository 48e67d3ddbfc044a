// The book's first chapter: suits of five cats. A list of them, and a page for each with its chests.
#pragma once
#include <functional>
#include <string>

#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

struct SuitConfig;

class LotteryCollectionMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;

private:
    void ShowSuits();
    void ShowSuit(GameObject& card, const SuitConfig& suit);
};

class LotteryCollectionPage : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the suit's id
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;

private:
    void Refresh();                                // the player may have brought a cat further
    void ShowMission(int mission);
    void ShowRwdMenu(int mission);
    void GoShare();
    const SuitConfig* suit_ = nullptr;
};
