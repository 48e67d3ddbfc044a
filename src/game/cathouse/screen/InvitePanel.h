// A cat is asked to move in: a button is held until the cat has made up its mind.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class InvitePanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // the cat, and the house; else the one on show
    bool LeavesByBackdrop() override;                    // back to the houses
    void OnFrame() override;

private:
    enum class State { holding, asking, finish };
    void Ask();
    State state_ = State::holding;
    bool isHeld_ = false;
    float nowInviteTime = 0;
    int nowInviteCat = 0, house_ = 0;
};
