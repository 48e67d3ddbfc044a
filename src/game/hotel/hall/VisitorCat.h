// The cat that has come for a visit walks the hall, and tells how long it stays. And the message that it leaves.
#pragma once
#include "engine/Figure.h"
#include "game/guests/CatVisit.h"
#include "game/hotel/hall/CatPatrolManager.h"
#include "ui/menus/UIBase.h"

class VisitorCat : public Component {
public:
    void Init(UIIndoor& hall);
    void EnableManager(bool hallOpens);           // whoever comes while the hall is open enters by a door
    void Release();
    void OnFrame() override;

private:
    void Spawn(PartrolDot& dot);
    void ReadyForPatrol();
    void Arrive();
    void SetBubble();
    Ref<UIIndoor> uIIndoor;
    Ref<PartrolDot> curDot;
    CatVisit visit_;
    bool isSpawn = false, startPatrol = false;
    float speed = 0, deltalTime = 1;              // units a second; seconds until the bubble is written anew
    Life walk_;
};

class VisitorCatLeaveTip : public UIBase {
public:
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;
};
