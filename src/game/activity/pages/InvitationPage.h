// Friends who come by a player's word: on one board a new player names who it was, on the other that player is rewarded.
#pragma once
#include "game/activity/centre/BaseActivityPageType.h"
#include "ui/menus/BaseTagMenu.h"

class ActivityPageType_23 : public BaseActivityPageType {
public:
    void DoOnResume() override {}

private:
    void _InitData() override;
    void _DoShow() override;
    void _UpdateInfo() override;
    void _DoHide() override;
    static bool CanOpen(int board);
    BaseTagMenu& Boards() const { return Need<BaseTagMenu>("Boards"); }
};

class Act_23_Page_Bound : public BaseBoard {
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}
    void OnClickBound();
    void OnClickGetRwd();
};

class Act_23_Page_Invite : public BaseBoard {
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}
    void ShowSteps();
    void OnClickStep(int step);
};
