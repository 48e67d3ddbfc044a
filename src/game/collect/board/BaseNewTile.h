// One square of the board: what covers it, what sits on it, and what it hides.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/collect/board/CollectMapData.h"

struct BaseNewTile;

enum class OpenTileEnum { None = 0, Click, Hint, Boom, Win, FailOpen, Boss, Boss_Hint };  // who opened it
constexpr bool IsBossOpen(OpenTileEnum cause) { return cause == OpenTileEnum::Boss || cause == OpenTileEnum::Boss_Hint; }
enum class OccupationType { None = 0, Player, BOSS };

// --- what is hidden ---
enum class TileResultEnum { None = 0, CatFoot, Chest, Hint, Item, Ghost, Count };
enum class TwoWayDirEnum { UP_Down = 0, Left_Right, Left_Up_Right_Down, Right_Up_Left_Down };
enum class OneWayDirEnum { UP = 0, Down, Left, Right, Left_Up, Right_Down, Right_Up, Left_Down };  // axis k has the ways 2k and 2k + 1
constexpr Cell wayStep[] = {{0, -1}, {0, 1}, {-1, 0}, {1, 0}, {-1, -1}, {1, 1}, {1, -1}, {-1, 1}};

struct TwoWayHint {                      // points along an axis at the feet that are still hidden there
    TwoWayDirEnum twoWayDirEnum{};
    std::vector<BaseNewTile*> dirTileList;  // the tiles of the axis
    int left = 0;                        // feet that it shows
    BaseNewTile* specialTile = nullptr;  // the only one, right beside it: an arrow points there
    OneWayDirEnum oneWayDirEnum{};
};
struct ResultData {
    TileResultEnum kind{};
    std::string itemID{};                // of an item; of a foot, once it is found: what it gives
    TwoWayHint hint{};
};

// --- what sits on it ---
enum class TileTypeEnum { Normal = 0, Ball, Monster, Mummy, Train, Count };
struct TileTypeData {
    TileTypeEnum kind{};
    int id = 0;                          // of the creature, wherever it goes
    int layer = 0;                       // taps that a balloon still takes
    int pattern = 0;                     // how a creature moves
    int updateStep = 1, nowStep = 0;     // its turns to the next move
    int moveStep = 1;                    // tiles that a mummy walks
    Cell moveDirection{};
    int trainIndex = 0;
};

struct BaseNewTile {
    int id = 0;                          // the order in which the board was laid; the tile keeps it wherever it moves
    int col = 0, row = 0;
    int groupID = -1;
    int tileLayer = 1;
    bool isOpen = false, isGhostTile = false;
    OpenTileEnum openTileEnum{};
    OccupationType occupationTypeEnum{};
    std::unique_ptr<ResultData> resultData;
    std::vector<std::unique_ptr<TileTypeData>> tileTypeList;

    Cell At() const { return {col, row}; }
    TileResultEnum Result() const { return resultData ? resultData->kind : TileResultEnum::None; }
    bool Hides(TileResultEnum kind) const { return !isOpen && Result() == kind; }
    TileTypeData* Type(TileTypeEnum kind) const {
        for (const auto& type : tileTypeList)
            if (type->kind == kind) return type.get();
        return nullptr;
    }
    bool IsGuarded() const { return Type(TileTypeEnum::Monster) || Type(TileTypeEnum::Mummy); }
    bool IsBare() const { return tileTypeList.empty(); }
};
