// The hub's page of fame: the levels around the player's own, what the next one asks for and pays.
#pragma once
#include <vector>

#include "engine/Tween.h"
#include "game/fame/FamePlayerData.h"
#include "ui/menus/BaseTagMenu.h"

class FameBoard : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void LoadAllBlocks();
    void LoadLevels();
    void LoadRewards();
    void LoadTasks();
    GameObject& Block(std::size_t place) const;          // three on a page
    void PlayAnimation();                                // each finished task is celebrated once
    void PopBlock(GameObject& block);
    void CheckLvUpButtonAnim();
    void LvUp();
    std::vector<TaskFameData> tasks;                     // as they are shown
    std::vector<Ref<GameObject>> TaskPages;
};
