/*
 * Lays a fixed board of three by three tiles, with two aims and five steps, anew on every
 * entering.
 */
#include "game/collect/screen/TutorialCollectGrid.h"

#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "game/collect/screen/BoardScreen.h"

void TutorialCollectGrid::DoOnEntering(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/trip");
    curLevelData = {};
    curLevelData.row = curLevelData.col = 3;
    curLevelData.aimCount = 2;
    curLevelData.maxStep = 5;
    run_ = CollectLevelRun();
    run_.isTutorial = true;
    auto fresh = BaseCollectPlayManager::Create(curLevelData, run_);
    fresh->InitData();
    Need<BoardScreen>("Map").Lay(*fresh);
    // The old board is let go only now, after the screen has been given its successor.
    board_ = std::move(fresh);
    Need<Text>("GameTip/LeftStep").SetText(std::to_string(curLevelData.maxStep));
    Need<Text>("GameTip/LeftAimCount").SetText(std::to_string(curLevelData.aimCount));
}
