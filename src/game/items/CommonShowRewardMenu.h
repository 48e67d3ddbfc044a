// Shows what the player has just received: a row of cards that turn over one after another, and a cat that is happy about it.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Tween.h"
#include "game/items/RewardItem.h"
#include "lib/Signal.h"
#include "ui/animation/ShowAnswers.h"
#include "ui/menus/CommonMenu.h"

class BaseCommonShowRewardMenuItem;

struct RewardShowType {
    int titleIndex = 0;                        // of the template's titles
    int subTipIndex = 0;                       // of its hints below the cards, from 1; 0: none
    bool showLightSpine = true;
};

class CommonShowRewardMenu : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CommonShowReward/CommonShowRwdMenu"};
    static inline Signal<> onClosed;           // when everybody who asked has been called
    std::vector<std::string> titleWordList, subTipList;
    void Fields(FieldVisitor& field) override;
    void InitData() override;
    void OnDisable() override { closeCall.GiveSoon(); }
    // Shown again before it was closed, it shows the new rewards; at its end everybody who asked is called, in order.
    void DoShowAni(const std::vector<RewardItem>& rewardList, const RewardShowType& type = {});
    void DoShowAni(const std::vector<RewardItem>& rewardList, const Owner& owner, std::function<void()> closeCall, const RewardShowType& type = {});

private:
    void Lay(const RewardShowType& type);
    void CreateRewardCard(const RewardItem& reward);
    void PlayEntrance();
    void ClickCloseBtn();
    std::vector<Ref<BaseCommonShowRewardMenuItem>> rwdCards;
    Sequence entrance;                         // while it plays nobody closes the show
    ShowAnswers closeCall;
};
