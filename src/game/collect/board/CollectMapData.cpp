/*
 * Turns level files into board data and checks them. CollectMapData::Read builds the level and
 * calls CollectMapOnceLevelData::Read for each board; both read through Members, which throws on a
 * name that nobody asked for. LoadFile catches that, logs it and keeps the result, a level or
 * null, in a cache for the rest of the run. Check goes through the listed files and logs boards
 * that break the rules of play, but it doesn't reject them.
 */
#include "game/collect/board/CollectMapData.h"

#include <algorithm>
#include <map>
#include <stdexcept>

#include "engine/Files.h"
#include "game/collect/CollectGameLevel.h"
#include "lib/Log.h"

namespace {
// Reads the members of an object by name; one that nobody has read is a slip of the pen.
class Members {
public:
    // Refers to the object without copying it, so the Json has to outlive this reader.
    explicit Members(const Json& object) : object_(object) {}
    // Belongs after the last read: a name that is read later would count as unknown.
    void Done() const {
        for (const auto& [name, value] : object_.members())
            if (std::ranges::find(read_, name) == read_.end()) throw std::runtime_error("unknown: " + name);
    }
    // Notes the name even when the value turns out to be null. The readers below leave the field
    // at its default in that case.
    const Json& At(const char* name) {
        read_.emplace_back(name);
        return object_[name];
    }
    Members& operator()(const char* name, int& value) {
        if (const Json& found = At(name); !found.isNull()) value = found.i32();
        return *this;
    }
    Members& operator()(const char* name, bool& value) {
        if (const Json& found = At(name); !found.isNull()) value = found.boolean();
        return *this;
    }
    // The value is made as soon as the member is there, even if it sets nothing, and a null leaves
    // the optional empty. Has goes by that for the train, ghosts and others.
    template <class T, class Fill>
    Members& operator()(const char* name, std::optional<T>& value, Fill fill) {
        if (const Json& found = At(name); !found.isNull()) Whole(found, value.emplace(), fill);
        return *this;
    }
    // Runs fill and then Done, so each nested object is checked against its own names.
    template <class T, class Fill>
    static void Whole(const Json& object, T& value, Fill fill) {
        Members members(object);
        fill(members, value);
        members.Done();
    }

private:
    const Json& object_;
    std::vector<std::string> read_;
};

// A space is a cell for mapList, a dot adds nothing, and another sign is a part of the train's
// path. The rows "ab." and "dc" give the path (0,0), (1,0), (1,1), (0,1), and (2,1) goes to
// mapList because the short row is filled up with a space.
void ReadMap(const Json& rows, CollectMapOnceLevelData& board, std::vector<Cell>& train) {
    board.row = static_cast<int>(rows.size());
    board.col = 0;
    for (const Json& row : rows) board.col = std::max(board.col, static_cast<int>(row.str().size()));
    // Sorted by character, so the letters set the order of the path wherever they stand. A letter
    // used twice keeps the last cell.
    std::map<char, Cell> parts;
    for (int y = 0; y < board.row; ++y) {
        std::string row = rows[y].str();
        row.resize(static_cast<std::size_t>(board.col), ' ');
        for (int x = 0; x < board.col; ++x) {
            const char tile = row[x];
            if (tile == ' ') board.mapList.push_back({x, y});
            else if (tile != '.') parts[tile] = {x, y};
        }
    }
    for (const auto& [letter, cell] : parts) train.push_back(cell);
}

const char* Folder(CollectType type) {
    switch (type) {
        case CollectType::Main: return "Main/";
        case CollectType::Challenge_Normal: return "NormalChallenge/";
        case CollectType::Challenge_Hard: return "HardChallenge/";
        case CollectType::Activity: return "Active/";
    }
    return "";
}
// The place in the list plus one is the type number that goes into the data, so a new order would
// turn one movement into another. The lists differ: "slant" is 4 for monsters and 3 for mummies.
constexpr const char *monsterNames[] = {"leftAndRight", "upAndDown", "cross", "slant", "around", "random"},
                     *mummyNames[] = {"leftAndRight", "upAndDown", "slant", "around", "aroundRandom"};

void CheckBoard(const std::string& where, const CollectMapOnceLevelData& board) {
    const auto need = [&](bool holds, const char* what) {
        if (!holds) Log::Error(where + ": " + what);
    };
    int guards = board.ball ? board.ball->ballCount : 0;
    for (const auto& monster : board.monsters) guards += monster.monsterNum;
    for (const auto& mummy : board.mummies) guards += mummy.mummyNum;
    int feet = 0;
    for (const auto& group : board.groupList) feet += std::max(1, group.groupResultCountSetting);
    need(board.col >= 3 && board.col <= 9 && board.row >= 3 && board.row <= 7, "a board has 3 to 9 columns and 3 to 7 rows");
    need(guards < board.TileCount() - 1, "balloons, monsters and mummies fill it");
    // With 20 tiles and 3 ghosts, up to 16 feet pass: 16 + 3 + 1 = 20.
    need(std::max(feet, board.aimCount) + (board.ghost ? board.ghost->ghostNum : 0) + 1 <= board.TileCount(), "more is hidden than there are tiles");
    // A board of groups without a boss needs at least one step per group; any other needs one.
    need(board.maxStep >= (board.IsBossLevel() ? 1 : board.IsGroupLevel() ? static_cast<int>(board.groupList.size()) : 1), "too few steps");
    need(!board.IsGroupLevel() || board.IsBossLevel() || (board.occupationNum > 0 && board.occupationNum <= board.TileCount() - 3), "so much can't be occupied");
    need(!board.ghost || board.ghost->ghostTileNum >= board.ghost->ghostNum, "each ghost is marked");
    need(board.groupList.size() <= 6, "a board has at most six groups");
    need(!board.train || board.train->trainPosList.size() >= 3, "the train is no loop");
    // The direction decides whether rows or columns have to be even: for left and right, 6 columns
    // pass and 7 don't.
    if (board.seesaw)
        need((board.seesaw->seesawType == SeesawType::UpAndDown ? board.row : board.col) % 2 == 0,
             board.seesaw->seesawType == SeesawType::UpAndDown ? "开启了上下跷跷板玩法，但是行数不为偶数！" : "开启了左右跷跷板玩法，但是列数不为偶数！");
}
}  // namespace

CollectMapOnceLevelData CollectMapOnceLevelData::Read(const Json& json) {
    CollectMapOnceLevelData board;
    // Filled by ReadMap and copied into the train's data further down, so "map" has to be read
    // before "train". Letters without a "train" member make no train.
    std::vector<Cell> train;
    Members::Whole(json, board, [&](Members& read, CollectMapOnceLevelData&) {
        ReadMap(read.At("map"), board, train);
        read("aims", board.aimCount)("steps", board.maxStep)("hp", board.playerHpNum)("occupy", board.occupationNum);
        read("hint", board.tileToHintRarity)("item", board.tileToItemRarity)("secret", board.secretRarity);
        read("back", board.tileCardBackRes)("background", board.levelBG)("frame", board.mapBG)("scene", board.levelSpineBG);
        if (const Json& hints = read.At("hints"); !hints.isNull())
            Members::Whole(hints, board.hintType_TwoWay, [](Members& in, TwoWayHintData& hint) {
                in("open", hint.open)("cross", hint.openCross)("slant", hint.openSlant)("boom", hint.isBoom)("max", hint.maxCount)("oneWay", hint.openCrossOne);
            });
        for (const Json& group : read.At("groups")) board.groupList.push_back({group[0].i32(), group[1].i32()});
        read("flips", board.filp, [](Members& in, FilpCollectData& flip) { in("every", flip.updateStep)("one", flip.openOneFilp); });
        read("mice", board.mouse, [](Members& in, MoveMouseCollectData& mouse) { in("every", mouse.updateStep)("move", mouse.moveType); });
        read("swaps", board.swap, [](Members& in, SwapCollectData& swap) { in("every", swap.updateStep)("pairs", swap.swapCount); });
        read("ghosts", board.ghost, [](Members& in, GhostCollectData& ghost) { in("number", ghost.ghostNum)("marked", ghost.ghostTileNum); });
        read("seesaw", board.seesaw, [](Members& in, SeesawCollectData& seesaw) {
            bool rows = false;
            in("rows", rows)("first", seesaw.leftOrUpUpdataStep)("second", seesaw.rightOrDownUpdataStep);
            seesaw.seesawType = rows ? SeesawType::UpAndDown : SeesawType::LeftAndRight;
        });
        read("balls", board.ball, [](Members& in, BallTypeData_Normal& ball) { in("number", ball.ballCount)("layers", ball.layer); });
        read("train", board.train, [&](Members& in, TrainTypeData& data) {
            in("every", data.updateTrainStep);
            data.trainPosList = train;
        });
        read("boss", board.boss, [](Members& in, BossCollectData& boss) {
            in("cat", boss.bossID)("steps", boss.bossStep)("ai", boss.bossAI)("skip", boss.skipTargetPercent)("hp", boss.bossHpNum);
            in("player", boss.usePlayerAI, [](Members& mind, BossAIType& ai) { mind("ai", ai.aiLevel)("ghosts", ai.ghostAILevel); });
        });
        // These two readers are used across the loops and aren't run by Whole, so Done has to be
        // called on them by hand below.
        Members monsters(read.At("monsters")), mummies(read.At("mummies"));
        // "cross": [2, 1] is third in the list and becomes {3, 2, 1}.
        for (int i = 0; i < 6; ++i)               // [every so many turns, how many]
            if (const Json& data = monsters.At(monsterNames[i]); !data.isNull()) board.monsters.push_back({i + 1, data[0].i32(), data[1].i32()});
        for (int i = 0; i < 5; ++i)               // [every so many turns, so many tiles, how many]
            if (const Json& data = mummies.At(mummyNames[i]); !data.isNull()) board.mummies.push_back({i + 1, data[0].i32(), data[1].i32(), data[2].i32()});
        monsters.Done();
        mummies.Done();
    });
    return board;
}

CollectMapData CollectMapData::Read(const Json& json) {
    CollectMapData map;
    Members::Whole(json, map, [](Members& read, CollectMapData& data) {
        read("slider", data.collectGameSliderLevel)("extra", data.collectGameExtraSliderLevel);
        for (const Json& cat : read.At("cats")) data.enemyCatIDs.push_back(cat.i32());
        for (const Json& board : read.At("boards")) data.mapDataList.push_back(CollectMapOnceLevelData::Read(board));
    });
    return map;
}

// The train counts by its settings, not by letters on the map. Count is no rule and gives false.
bool CollectMapData::Has(const CollectMapOnceLevelData& board, LevelRule rule) {
    switch (rule) {
        case LevelRule::Train: return board.train.has_value();
        case LevelRule::Group: return board.IsGroupLevel();
        case LevelRule::Ball: return board.ball.has_value();
        case LevelRule::Monster: return !board.monsters.empty();
        case LevelRule::Mummy: return !board.mummies.empty();
        case LevelRule::Wind: return board.filp.has_value();
        case LevelRule::Swap: return board.swap.has_value();
        case LevelRule::Seesaw: return board.seesaw.has_value();
        case LevelRule::Ghost: return board.ghost.has_value();
        case LevelRule::Mouse: return board.mouse.has_value();
        case LevelRule::Boss: return board.IsBossLevel();
        case LevelRule::Count: break;
    }
    return false;
}
bool CollectMapData::Has(LevelRule rule) const {
    return std::ranges::any_of(mapDataList, [&](const CollectMapOnceLevelData& board) { return Has(board, rule); });
}
// The first board with a boss decides; -1 if there is none.
int CollectMapData::GetBossLevelID() const {
    const auto found = std::ranges::find_if(mapDataList, &CollectMapOnceLevelData::IsBossLevel);
    return found == mapDataList.end() ? -1 : found->boss->bossID;
}

std::shared_ptr<const CollectMapData> CollectMapData::LoadFile(const std::string& name) {
    static std::map<std::string, std::shared_ptr<const CollectMapData>> known;  // also those that are missing: said once
    // The null entry goes in before the file is read. A failed load therefore leaves null behind,
    // and later calls return it without reading or logging again.
    const auto [found, isNew] = known.try_emplace(name);
    if (!isNew) return found->second;
    const auto text = Files::ReadContent("levels/" + name + ".json");
    if (text) {
        try {
            found->second = std::make_shared<const CollectMapData>(Read(Json::parse(*text)));
        } catch (const std::runtime_error& error) {
            Log::Error("levels/" + name + ".json: " + error.what());
            // Returns here because the error is already logged; going on would add the message
            // below for the same file.
            return nullptr;
        }
    }
    if (!found->second || found->second->mapDataList.empty()) {
        found->second = nullptr;
        Log::Error("关卡数据不存在！！，请检查" + name + "的关卡配置！");
    }
    return found->second;
}
std::shared_ptr<const CollectMapData> CollectMapData::Load(const CollectGameLevel& level) {
    if (!level) return nullptr;
    // Page 1, level 3 of Main gives Main/1_3, to which LoadFile adds the levels folder and .json.
    return LoadFile(Folder(level.collectType) + std::to_string(level.collectPage) + "_" + std::to_string(level.collectLevel));
}

void CollectMapData::Check() {
    for (const std::string& file : Files::ListContent("levels")) {
        // LoadFile adds the ending itself, so it is cut off here. A file that can't be loaded is
        // logged there and skipped.
        const std::string name = file.substr(0, file.rfind('.'));
        if (const auto map = LoadFile(name))
            for (std::size_t i = 0; i < map->mapDataList.size(); ++i) CheckBoard("levels/" + name + ", board " + std::to_string(i + 1), map->mapDataList[i]);
    }
}
