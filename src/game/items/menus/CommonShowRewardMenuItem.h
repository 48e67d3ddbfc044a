// The cards of the reward show. Each turns its child "Content" over, and tells more about its reward when it is tapped.
#pragma once
#include "engine/Tween.h"
#include "game/items/RewardItem.h"

class BaseCommonShowRewardMenuItem : public Component {
public:
    void OnCreate() override;
    void InitData(const RewardItem& reward);   // face down until DoShow
    Sequence DoShow(float frames);             // of the panels' 20 a second
    void DoHide();

protected:
    virtual void _InitData() = 0;              // fills the card
    RewardItem rewardItem;
};

class CommonShowRewardMenuItem : public BaseCommonShowRewardMenuItem {
protected:
    void _InitData() override;
};

// Frames, titles and the like, which nobody owns twice: without a count.
class CommonShowReward_PersonalDecorationItem : public BaseCommonShowRewardMenuItem {
protected:
    void _InitData() override;
};
