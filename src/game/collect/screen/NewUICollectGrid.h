// The screen on which a level of the collect game is played, board after board.
//
// A turn: a tap, what the board makes of it (BoardScreen), and the end when it has one. A level ends with a game for its cat or chest
// (SliderGame) and the result (ClearPanel), which leads on to the next level, to another try, or home.
#pragma once
#include <memory>

#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/screen/BoardScreen.h"
#include "game/collect/screen/CollectCats.h"
#include "game/collect/screen/LevelPlay.h"
#include "game/collect/screen/LevelResult.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIManager.h"

class ClearPanel;
class CollectGameItemManager;
class CollectGameTipMenu;
class GroupTipUI;
class SliderGame;

// The scene of a level.
class Collect_Manager : public UIManager {
protected:
    void SetUI() override { PushUIPanel("NewUICollectGrid", {}); }
};

// What the game after a level is about: the level's cat, its pieces, or a chest.
struct MapAimAward {
    RewardType kind = RewardType::Item;
    std::string aimId;                                  // empty: nothing is left to give
    int aimNum = 0;
    bool IsCat() const { return kind == RewardType::CatPiece && aimNum == 0; }
    std::string Words() const;                          // for who has just found it
    static MapAimAward Choose(const BaseCollectLevelData& level);
};

class NewUICollectGrid : public UIBase {
public:
    int LeadOverBoss() const { return counts_.mine - counts_.boss; }
    void Fields(FieldVisitor& field) override;
    void InitData() override;
    void DoOnEntering(const Args& args) override;       // of an activity: its number
    void DoExit() override { PauseMenu(); }             // the device's way back

    // --- for its panels ---
    const BaseCollectLevelData& Level() const { return *baseCollectLevelData; }
    const CollectMapData& Map() const { return *collectMapData; }
    const CollectMapOnceLevelData& BoardMap() const { return collectMapData->mapDataList.at(curLevelIndex); }
    bool HasBoard() const { return board != nullptr; }  // a level has begun
    BaseCollectPlayManager& Board() const { return *board; }
    CollectLevelRun& Run() { return run; }
    LevelResult& Result() { return result; }
    const BoardCounts& Counts() const { return counts_; }  // as far as they have been shown
    CollectCats& Cats() const { return Need<CollectCats>("Stage/Cats"); }
    BoardScreen& Screen() const { return Need<BoardScreen>("Stage/Board"); }
    int CurLevelIndex() const { return curLevelIndex; }
    bool CheckNextLevel() const { return curLevelIndex + 1 < static_cast<int>(collectMapData->mapDataList.size()); }
    void GoNextLevel();                                 // the next board
    void Enter();                                       // the chosen level, from its first board
    void StillQuit();                                   // home
    bool IsPlayersTurn() const;
    Lock::Hold TakeTurn() { return turn_.Take(); }      // meanwhile it is nobody's
    void AfterMove() { Routines::Start(Showing(), Turn()); }  // an item was used
    MapAimAward chestReward;
    bool CatchAimCat = false;                           // it came along
    OrderedMap<int, int> CollectedCatPieces;            // by cat

    // --- for how it is played ---
    void Play(std::shared_ptr<const CollectMapData> map, CollectLevelRun next);
    Routine ShowRules();                                // of the board; with a boss, also who begins
    Routine PlayStory(std::string trigger);             // until its end, if one begins with that and the level
    Routine Turn();
    Routine GameWin();
    Routine GameLose();
    void CountBonus();                                  // steps that are left become gold, and open a tile each
    Routine Catch();                                    // the level's cat or chest
    Routine ShowAll();

private:
    void EnterActivity(int id);
    void ShowErrand();
    void ResetLevel();
    Routine Begin();
    Routine ShowMice(int moveType);
    Routine ShowScores();                               // of a board with a boss
    Routine GiveUp();
    Routine DoResultAnim(bool isWin);
    Routine CollectBonus();
    Routine Rest(float seconds);                        // shorter when the player skips
    void Tap(BaseNewTile& tile);
    void Show(const BoardEvent& event);
    void ShowFound(const BoardEvent& event);
    void UpdateCombo(int count);
    void HideCombo();
    void UpdateInfo();
    void UpdateHalves();
    void SetHud();
    void PauseMenu();
    void Report();
    void Quit();                                        // in the middle: part of the tickets comes back

    const BaseCollectLevelData* baseCollectLevelData = nullptr;
    std::shared_ptr<const CollectMapData> collectMapData;
    CollectLevelRun run;
    LevelResult result;
    BoardCounts counts_;
    std::vector<std::pair<int, std::vector<BoardEvent>>> bonus_;  // for each step that was left: a tile, and what opening it shows
    bool isActivity = false;                            // of the template
    std::unique_ptr<LevelPlay> play_;
    std::unique_ptr<BaseCollectPlayManager> board;
    int curLevelIndex = 0, leftContinueCount = 3, aimsLeft_ = 0, stepsLeft_ = 0;
    bool isSkipped_ = false, isEnding_ = false;
    Lock turn_;                                         // something moves
};
