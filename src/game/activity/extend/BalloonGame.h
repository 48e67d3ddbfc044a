// Gifts that hang on balloons: with the last balloon of a bunch its gift falls, and is the player's.
#pragma once
#include <map>

#include "engine/Controls.h"
#include "engine/Routine.h"
#include "engine/Tween.h"
#include "game/activity/centre/ActivityHostPages.h"

class ActivityMiniGameType_1;

class ActivityMiniGameType1_GiftItem : public Component {
public:
    float frame = 30, endFlyY = -500;            // frames a second of the swaying; so low the gift falls
    void Fields(FieldVisitor& field) override;
    void InitData(ActivityMiniGameType_1& game, int group);
    void UpdateInfo();

private:
    void OnClickBall(int tile, GameObject& balloon);
    Routine Pop(Ref<GameObject> balloon, std::vector<RewardItem> rewards);
    void DoIdleAni();
    Ref<ActivityMiniGameType_1> activityMiniGameType_1;
    int groupID = 0;
    std::map<int, Ref<GameObject>> balloons_;    // by tile
    Sequence idleSeq;
    Vec2 place_;
    bool isFalling_ = false;
};

class ActivityMiniGameType_1 : public BaseActivityMiniGame {
public:
    const BaseMiniGameActivityData& Game() const;
    using BaseActivityView::Host;

private:
    void _InitData() override;
    void _UpdateInfo() override;
    void _UpdateText() override;
};
