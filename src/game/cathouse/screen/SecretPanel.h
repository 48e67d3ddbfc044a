// What one has found out about a cat, and what is still to be found.
#pragma once
#include "engine/Routine.h"
#include "game/cathouse/screen/CatHouseMenu.h"

class SecretPanel : public CatHousePanel {
public:
    void Open(const Args& args) override;                // whether one has just been found, and which
    bool LeavesByBackdrop() override;                    // back to the diary

private:
    void Select(int id);
    void ShowProgress(float known, int all) const;
    Routine PlayUnlockAni(std::string id, int known, int all);
    int nowSelectSecretId = 0;
};
