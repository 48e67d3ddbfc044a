// The rules of one board. A tap is carried out at once, with all that follows until the player must choose again: other tiles, the
// board's own turn, the boss. What happened lies in a list then, for the screen that shows it (see BoardEvent.h). So the automatic
// player, a recorded game and a test play by the very same rules, without a screen.
//
// Each way to play (swaps, monsters, a train, …) is a `BaseCollectPlayMethon` of its own.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/collect/board/BoardEvent.h"
#include "game/collect/board/CGRecodingManager.h"
#include "game/collect/board/CollectLevelRun.h"

class BaseCollectPlayManager;
class GroupMethon;
class MonsterMethon;
class SeesawMethon;

enum class CollectGameEndStateEnum { Normal = 0, Win, Lose };
enum class BoomType { Cross = 0, Ver, Hor };
enum class Shape { LeftAndRight = 1, UpAndDown, Cross, Slant, Around };  // of a tile's neighbours

class BaseCollectPlayMethon {
public:
    explicit BaseCollectPlayMethon(BaseCollectPlayManager& manager);
    virtual ~BaseCollectPlayMethon() = default;
    virtual void CreatePre() {}                       // a new board
    virtual void EnterMethon(BaseNewTile*) {}         // its part of the board's turn; the tile that was opened, if any

protected:
    // True every so many turns.
    bool CountTurn(int& step, int updateStep, LevelRule rule);
    BaseCollectPlayManager& board;
    const CollectMapOnceLevelData& map;
};

class BaseCollectPlayManager {
public:
    using TileList = std::vector<BaseNewTile*>;
    static std::unique_ptr<BaseCollectPlayManager> Create(const CollectMapOnceLevelData& map, CollectLevelRun& run);
    virtual ~BaseCollectPlayManager();
    void InitData();                                  // lays it out; then somebody begins
    virtual void Begin(bool isBossFirst) { (void)isBossFirst; }

    struct Opening {
        BaseNewTile* tile = nullptr;
        int power = 1;                                // above 1: whatever covers it
        OpenTileEnum cause{};
        bool create = true;                           // an empty tile may turn out to be a hint, or an item
    };

    // --- what the player does ---
    bool CheckStep() const { return leftStep >= 1 && playerHP > 0; }
    bool CanTap(const BaseNewTile& tile) const;       // it would cost a step
    bool OnClickTile(BaseNewTile& tile);              // false: refused, or it only woke a creature
    static constexpr const char *StepItem = "11_1", *XRayItem = "11_2", *BoomItem = "11_3";
    void Poke(BaseNewTile& tile);                     // its guard only twitches
    void UseItem(const std::string& itemID, BaseNewTile* tile);  // costs no step; some need a tile
    void Continue(int steps, int hp);                 // after a loss
    bool PlayBack();                                  // the next move of a recorded game; false: there is none
    TileList BoomTiles(BaseNewTile& tile, BoomType type) const;

    // --- the end ---
    bool CheckGameOver() const { return nowGameEndState != CollectGameEndStateEnum::Normal; }
    CollectGameEndStateEnum EndState() const { return nowGameEndState; }
    TileList WinCollectBonusMoney();                  // steps that are left become gold, on these tiles
    void OpenAll(const TileList& tiles, OpenTileEnum cause);  // shows what was hidden

    // --- the board ---
    const CollectMapOnceLevelData& Map() const { return curLevelData; }
    CollectLevelRun& Run() const { return run; }
    BaseNewTile* GetTile(Cell cell) const;            // null: outside, or a hole
    BaseNewTile* GetTileById(int id) const { return tiles[id].get(); }
    TileList Tiles() const { return Tiles([](const BaseNewTile&) { return true; }); }
    template <class Wanted>
    TileList Tiles(Wanted wanted) const {
        TileList list;
        for (const auto& tile : tiles)
            if (wanted(*tile)) list.push_back(tile.get());
        return list;
    }
    TileList Closed() const { return Tiles([](const BaseNewTile& tile) { return !tile.isOpen; }); }
    TileList Hidden(TileResultEnum kind) const { return Tiles([=](const BaseNewTile& tile) { return tile.Hides(kind); }); }
    TileList OpenHints() const { return Tiles([](const BaseNewTile& tile) { return tile.isOpen && tile.Result() == TileResultEnum::Hint; }); }
    TileList Neighbours(const BaseNewTile& tile, Shape shape) const;  // without itself
    TileList GetDirTileList(const BaseNewTile& tile, OneWayDirEnum way) const;  // to the edge
    bool CheckTileInWater(const BaseNewTile& tile) const;
    int WaterHalf() const;                            // 0 left, 1 right, 2 up, 3 down; -1: it is dry

    bool isShowTurnLog = false;                       // for developers: each phase of a turn is a line of the log
    int leftStep = 0, leftCatFoot = 0, comboCount = 0, playerHP = 0, playerMaxHp = 0;
    int FoundFeet(bool byBoss) const;                 // open ones, but for those that were only shown at the end
    BoardCounts Count() const;
    int GetLeftOccupationNum() const;                 // of a board of groups: tiles still to be won
    int Area(OccupationType owner, int groupID = -1) const;

    std::vector<BoardEvent> TakeEvents() {
        ShowCounts();
        return std::exchange(events_, {});
    }

    // --- for the rules ---
    CGRecodingManager& Draws() const { return CGRecodingManager::Instance(); }
    BaseNewTile* DrawTile(const TileList& list, const char* source) const;  // null: of nothing
    void Show(BoardEvent event);
    void NextBeat() {
        ShowCounts();
        ++beat_;
    }
    void SetResult(BaseNewTile& tile, ResultData result) { tile.resultData = std::make_unique<ResultData>(std::move(result)); }
    bool TryAddTileType(BaseNewTile& tile, std::unique_ptr<TileTypeData> type);  // false: it can't stand there
    void RemoveType(BaseNewTile& tile, TileTypeEnum kind);
    void Kill(BaseNewTile& tile);                     // the creature on it
    void FilpTile(BaseNewTile& tile);                 // covers it again; what it showed is gone
    void RefreshAllHint();                            // something has moved
    void CheckMonsterKill();                          // and guards may have to go
    void PlaceAt(BaseNewTile& tile, Cell cell);
    void Arrange();                                   // after tiles have moved
    void UpdatePlayerHP(int change);
    int NewCreature() { return ++creatures_; }
    static constexpr int anyPower = 100;

protected:
    BaseCollectPlayManager(const CollectMapOnceLevelData& map, CollectLevelRun& run);
    virtual CollectGameEndStateEnum Judge();          // as it stands
    virtual void EndTilesTurn() {}                    // the player's turn follows, unless somebody else is in between
    virtual void OnGhost(const BaseNewTile& tile, OpenTileEnum cause);
    void UseBoom(BaseNewTile& tile, BoomType type);
    void AddStep(int number);
    void CheckGameState();
    void EnterTilesTurn(BaseNewTile* tile);
    void LogTurn(const std::string& phase) const;
    void Open(std::vector<Opening> wave);             // and whatever that opens in turn
    CollectGameEndStateEnum nowGameEndState{};

private:
    bool Hit(const Opening& opening);
    void Uncover(const Opening& opening);
    void CreatePreResult();
    void TryCreateHint(BaseNewTile& tile);
    void GuideTutorial(const BaseNewTile& tile);
    void Aim(BaseNewTile& tile);                      // a hint, at the feet on its lines
    void UpdateHint(BaseNewTile& hint, OpenTileEnum cause, std::vector<Opening>& next);
    BoardEvent LookOf(const BaseNewTile& tile, BoardEventKind kind) const;
    TileList LinesOf(const BaseNewTile& tile, TwoWayDirEnum axis) const;
    void FreeTheWay();
    void ShowCounts();                                // when they have changed

    const CollectMapOnceLevelData& curLevelData;
    CollectLevelRun& run;
    std::vector<std::unique_ptr<BaseNewTile>> tiles;
    std::vector<BaseNewTile*> grid_;                  // by place
    std::vector<std::unique_ptr<BaseCollectPlayMethon>> allMethons;
    GroupMethon* groupMethon = nullptr;
    MonsterMethon* monsterMethon = nullptr;
    SeesawMethon* seesawMethon = nullptr;
    std::vector<BoardEvent> events_;
    BoardCounts shown_;
    int beat_ = 0, creatures_ = 0, hintCount_ = 0;
};
