/*
 * Supplies the steps that differ between kinds of play, while the grid does the actual turns. The
 * ordinary level mostly passes on to the grid; the lesson builds its own board and puts story acts
 * between the turns. The activity's run chains boards together: NextLevel starts one, End settles
 * it and calls NextLevel again while steps are left. What must outlast a board is kept in won_,
 * step_ and score_ or copied into the next run.
 */
#include "game/collect/screen/LevelPlay.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Text.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ScoreLines.h"
#include "game/collect/screen/LevelActivityClearMenu.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/story/NewStoryManager.h"
#include "ui/widgets/CommonTutorialReciver.h"

// --- an ordinary level ---

std::shared_ptr<const CollectMapData> LevelPlay::Map() const { return CollectMapData::Load(CollectGamePlayerData::chooseCollectGameLevel); }
// The story comes only before the level's first board, the rules before each.
Routine LevelPlay::Greet() {
    if (grid.CurLevelIndex() == 0) co_await grid.PlayStory("4_");
    co_await grid.ShowRules();
}
Routine LevelPlay::AfterTap(const BaseNewTile&) { return grid.Turn(); }
Routine LevelPlay::End(bool isWin) { return isWin ? grid.GameWin() : grid.GameLose(); }
// The bonus is counted first, so it is in before the catch, which follows only if CheckNextLevel
// says no.
Routine LevelPlay::TakeWin() {
    grid.CountBonus();
    if (!grid.CheckNextLevel()) co_await grid.Catch();
}

// --- the lesson ---

std::shared_ptr<const CollectMapData> FirstLesson::Map() const {
    // Made here instead of loaded: three by three tiles with two targets.
    const auto map = std::make_shared<CollectMapData>();
    CollectMapOnceLevelData& board = map->mapDataList.emplace_back();
    board.row = board.col = 3;
    board.aimCount = 2;
    board.secretRarity = 0;
    return map;
}
Routine FirstLesson::Greet() {
    Explain("50_50");
    co_return;
}
// The first foot lies in the upper row, the other one appears beside the tile that the player chooses below it.
Routine FirstLesson::AfterTap(const BaseNewTile& tile) {
    co_await grid.Turn();
    // The turn may have ended the board, and then there is nothing left to explain.
    if (grid.Board().CheckGameOver()) co_return;
    if (tile.row == 0 && tile.col == 1) Explain("50_51");
    if (tile.row == 0 && tile.col == 2) Explain("50_52");
    // Below the upper row only a miss needs a word; finding the foot there is left without one.
    if (tile.row > 0 && tile.Result() != TileResultEnum::CatFoot) Explain("50_53");
}
Routine FirstLesson::TakeWin() {
    grid.Result().Submit(grid, true);
    co_return;
}
void FirstLesson::Explain(const char* act) const {
    // Done anew before each act, since the second foot gets its place only during play. That one
    // goes by the fixed name Tile_X wherever it lies; other tiles go by their ID, such as Tile_4.
    for (const auto* tile : grid.Board().Tiles())        // the story points at them
        CommonTutorialReciver::Register(grid.Screen().TileNode(tile->id), tile->id > 2 && tile->Hides(TileResultEnum::CatFoot) ? "Tile_X" : "Tile_" + std::to_string(tile->id));
    if (Manager<NewStoryManager>().InitStory(act)) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

// --- an activity's run ---

ActivityRun::ActivityRun(NewUICollectGrid& grid, const LevelActivityData& data) : LevelPlay(grid), data_(data), step_(data.addStep) {}
void ActivityRun::Start() {
    for (const char* paid : {"Stage/Back", "Stage/ItemBar"}) grid.Need(paid).SetActive(false);
    for (const char* later : {"ClearMenu", "SliderGame", "PauseFram"}) grid.Need(later).SetActive(false);
    grid.Need<LevelActivityClearMenu>("ActivityClear").ResetData();
    // Has to be emptied before NextLevel, which carries the materials over from it.
    grid.Run() = CollectLevelRun();
    NextLevel();
}
void ActivityRun::NextLevel() {
    const auto map = CollectMapData::LoadFile(data_.DrawMap(won_));
    // Without a map there is nothing to play, so the screen closes.
    if (!map) return grid.UIBase::DoExit();
    CollectLevelRun next;
    next.menuType = CollectGameMenuType::LevelActivity;
    next.activityTarget = data_.eachTargetScore;
    next.activityStep = step_;
    // Everything else in the new run starts afresh; the materials go on, so the count in the clear
    // panel is that of the whole run.
    next.CumulateCollectMaterial = grid.Run().CumulateCollectMaterial;
    CGRecodingManager::Instance().ReInit();
    grid.Need<Text>("Stage/EnterHelpBtn/Tip").SetText("第 " + std::to_string(won_ + 1) + " 关");
    grid.Play(map, std::move(next));
}

Routine ActivityRun::Greet() { return grid.ShowRules(); }

// Only the steps decide whether the run is over, not the result of the board: after a loss with
// steps left it goes on with won_ unchanged.
Routine ActivityRun::End(bool isWin) {
    grid.Cats().PlayAll(isWin ? "emo_happy" : "emo_sad", isWin ? "emo_sad" : "emo_happy");
    // Raised first, so the first win asks for the steps and the score of 1, not of 0.
    won_ += isWin;
    const int addStep = isWin ? data_.StepsFor(won_) : 0;
    score_ += isWin ? data_.ScoreFor(won_) : 0;
    // What was left counts on: 3 steps left and 5 for the win make 8.
    step_ = grid.Board().leftStep + addStep;
    const bool isOver = step_ < 1;
    const std::string& item = data_.eachTargetScore.rewardItemID;
    const int* counted = grid.Run().CumulateCollectMaterial.Find(item);
    const RewardItem found(RewardType::Item, item, counted ? *counted : 0);
    if (isOver) Data<ActivityExtendPlayerData>().ReqPassLevelData(data_.levelActivityID, score_, {found});  // at once: a run lives nowhere else
    co_await grid.ShowAll();
    co_await grid.Need<LevelActivityClearMenu>("ActivityClear").DoShow(found, won_, score_, addStep, isOver);
    if (isOver) grid.UIBase::DoExit();
    else NextLevel();
}
