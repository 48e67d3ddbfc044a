// A level's boards, as their maker wrote them: content/levels/<kind>/<page>_<level>.json. A board names only what it uses:
//
//     {"slider": 2, "cats": [3, 8, 19], "boards": [{
//         "map": ["..ab.",                        a tile; a letter: the train's tiles in their order; a blank: no tile
//                 "..dc.", "  ..."],
//         "aims": 4, "steps": 12, "hints": {"slant": true}, "mice": {"every": 2, "move": 3}, "monsters": {"cross": [3, 2]}}]}
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "lib/Json.h"

struct CollectGameLevel;

struct Cell {                            // or a step between two: x to the right, y down
    int x = 0, y = 0;
    friend bool operator==(const Cell&, const Cell&) = default;
    friend Cell operator+(Cell a, Cell b) { return {a.x + b.x, a.y + b.y}; }
    friend Cell operator-(Cell a, Cell b) { return {a.x - b.x, a.y - b.y}; }
};

enum class MonsterTypeEnum { LeftAndRight = 1, UpAndDown, Cross, Slant, Around, Random };
enum class MummyTypeEnum { LeftAndRight = 1, UpAndDown, Slant, Around, AroundRandom };
enum class SeesawType { LeftAndRight = 0, UpAndDown = 1 };

// --- what moves by itself; `updateStep`: every so many turns ---
struct FilpCollectData {                 // opened tiles are covered again
    int updateStep = 1;
    bool openOneFilp = true;             // one at a time, else all
};
struct MoveMouseCollectData {            // what is hidden runs
    int updateStep = 1, moveType = 1;    // 1 to 5: to which neighbours; 6: anywhere
};
struct SwapCollectData {                 // covered tiles change places
    int updateStep = 1, swapCount = 1;
};
struct SeesawCollectData {               // one half lies under water
    SeesawType seesawType = SeesawType::LeftAndRight;
    int leftOrUpUpdataStep = 10, rightOrDownUpdataStep = 10;
};
struct TrainTypeData {
    int updateTrainStep = 3;
    std::vector<Cell> trainPosList;      // a loop
};
struct BaseMonsterTypeData {
    int type = 0, moveUpdateStep = 1, monsterNum = 0;
};
struct BaseMummyTypeData {
    int type = 0, moveUpdateStep = 1, moveNum = 1, mummyNum = 0;
};

// --- what lies there ---
struct GhostCollectData {
    int ghostNum = 5, ghostTileNum = 10;  // the second: tiles that look as if
};
struct BallTypeData_Normal {
    int ballCount = 5, layer = 1;
};
struct GroupSettingData {
    int groupTileSetting = 0, groupResultCountSetting = 0;  // tiles; feet. 0: a share of the rest
};
struct TwoWayHintData {
    bool open = true, openCross = true, openSlant = false, isBoom = true;
    int maxCount = -1, openCrossOne = 100;
};
struct BossAIType {                      // plays as the automatic player does
    int aiLevel = 1, ghostAILevel = 0;
};
struct BossCollectData {
    int bossID = 34, bossStep = -1, bossAI = 0, skipTargetPercent = 0, bossHpNum = 3;  // steps: -1, as many as the player
    std::optional<BossAIType> usePlayerAI;
};

struct CollectMapOnceLevelData {         // one board
    int row = 5, col = 5;
    std::vector<Cell> mapList;           // holes
    int aimCount = 5, maxStep = 10, playerHpNum = 3, occupationNum = 0;
    int tileToHintRarity = 100, tileToItemRarity = 50, secretRarity = 10;  // chances in percent
    int tileCardBackRes = 1, levelBG = 1, mapBG = -1, levelSpineBG = 0;

    TwoWayHintData hintType_TwoWay;
    std::vector<GroupSettingData> groupList;
    std::optional<FilpCollectData> filp;
    std::optional<MoveMouseCollectData> mouse;
    std::optional<SwapCollectData> swap;
    std::optional<GhostCollectData> ghost;
    std::optional<SeesawCollectData> seesaw;
    std::optional<BallTypeData_Normal> ball;
    std::optional<TrainTypeData> train;
    std::vector<BaseMonsterTypeData> monsters;
    std::vector<BaseMummyTypeData> mummies;
    std::optional<BossCollectData> boss;  // who plays against the player

    bool IsGroupLevel() const { return !groupList.empty(); }
    bool IsBossLevel() const { return boss.has_value(); }
    int TileCount() const { return row * col - static_cast<int>(mapList.size()); }
    static CollectMapOnceLevelData Read(const Json& board);  // throws for what nobody knows
};

enum class LevelRule { Train, Group, Ball, Monster, Mummy, Wind, Swap, Seesaw, Ghost, Mouse, Boss, Count };

struct CollectMapData {
    int collectGameSliderLevel = 1, collectGameExtraSliderLevel = 1;  // of the game that follows a won level, from 1 to 7
    std::vector<int> enemyCatIDs;
    std::vector<CollectMapOnceLevelData> mapDataList;

    bool Has(LevelRule rule) const;                                   // on any board
    static bool Has(const CollectMapOnceLevelData& board, LevelRule rule);
    int GetBossLevelID() const;                                       // -1: nobody
    static CollectMapData Read(const Json& map);
    static std::shared_ptr<const CollectMapData> Load(const CollectGameLevel& level);  // null, and an error, when there is none. Kept
    static std::shared_ptr<const CollectMapData> LoadFile(const std::string& name);    // "Main/1_1"
    static void Check();                                              // every map: can it be laid out, and won?
};
