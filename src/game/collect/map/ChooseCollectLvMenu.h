// The levels of the first chapter, and the daily ones, as a plain row: for whoever wants to go straight to one.
//
//     PushUIPanel("ChooseCollectLvMenu", {"3@2"});      the tab (1 main, 2 challenge, 3 daily) and the level
#pragma once
#include <string>

#include "game/collect/CollectGamePlayerData.h"
#include "lib/Lock.h"
#include "ui/menus/UIBase.h"

class ChooseCollectLvMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void LoadMaps(CollectType type, int level);          // 0: the newest one
    void LoadAnMapPref(GameObject& row, const BaseCollectLevelData& level);
    void Select(int level);
    void ChooseDifficulty(const BaseCollectLevelData& level, GameObject& button);
    CollectType curMapType = CollectType::Main;
    Lock paying_;
};
