// The door to an adventure: where to, who comes along, and off.
#pragma once
#include "game/adventure/AdvManager.h"
#include "ui/menus/UIBase.h"

class ChooseMapMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;      // "1_2": part 2 of map 1 is chosen; nothing: the last one

private:
    void Choose(int newMap, int newPart);
    void ShowFoes();
    void ShowTeam();
    void ShowSkills();                                 // who can do what, and when
    void GoChooseCat();
    void Go();
    int map = 1, part = 1;
    AdvManager::Team team{};
};
