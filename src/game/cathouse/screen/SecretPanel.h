// What one has found out about a cat, and what is still to be found.
#pragma once
#include "game/cathouse/screen/CatHouseMenu.h"

class SecretPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // whether one has just been found, and which
    bool LeavesByBackdrop() override;                    // back to the diary

private:
    void Select(int id);
    int nowSelectSecretId = 0;
};
