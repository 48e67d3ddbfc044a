// A cat of the player's comes on stage, and wants to be called by its name.
#pragma once
#include <string>
#include <vector>

#include "game/hub/MiniGameMenuUI.h"

class GuessCatMenu : public MiniGameMenuUI {
public:
    GuessCatMenu();
    void InitData() override;
    static std::vector<std::string> NamesFor(int catID);  // its own, and wrong ones, in any order; each once

protected:
    Routine Play() override;

private:
    Routine DoCatEnterAni(int catID);
    Routine DoCatShowAni(bool isRight);
    Task<bool> Ask(int catID);
    void DoIdleAni();
};
