// The hotel's level, its skins and its fame.
#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelLoader.h"
#include "game/fame/FameLoader.h"
#include "game/items/Item.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;


int LevelUp(GameServer& game, Json& pages, Json& reply) {
    Json& hotel = pages.at("3").at("hotelPlayerData");
    const int level = hotel["hotelLv"].i32();
    // Set before the checks, so a refusal also tells the client the level that holds.
    reply.set("hotelLv", level);
    // The last level is checked first, because further down the rule of the next level is read as
    // well.
    if (level >= Table<HotelLevelLoader>().GetLastLevel() || !HasSuit(pages, Table<HotelLevelLoader>().GetRule(level).lvUpReq.suitId)) return refused;
    Goods material(Table<HotelLevelLoader>().GetRule(level).lvUpReq.material);
    material.resize(std::min<std::size_t>(material.size(), 1));  // that is what the player was told
    // The cost stands with the level being left and the reward with the one being reached: going
    // from 3 to 4 takes the material of rule 3 and gives the reward of rule 4.
    if (!Trade(game, pages, material, Table<HotelLevelLoader>().GetRule(level + 1).lvUpRwd)) return refused;
    pages.at("3").at("hotelPlayerData").set("hotelLv", level + 1);
    reply.set("hotelLv", level + 1);
    return 1;
}

// --- skins: "outside" and "building" hold the ids of those that were bought or given ---

bool Holds(const Json& list, const std::string& id) { return std::any_of(list.begin(), list.end(), [&](const Json& held) { return held.str() == id; }); }
Json& Skins(Json& pages, const char* kind) { return pages.at("skins").at(kind); }
// Sells one skin, for either kind: the caller passes the table to look in and the list to add to.
// The client can tell three failures apart: -1 not for sale, -2 owned already, -3 not enough
// money.
int BuySkin(GameServer& game, Json& pages, const std::string& id, const std::map<int, HotelItemData>& skins, const char* kind, Json& reply) {
    constexpr int owned = -2, tooPoor = -3;
    const auto skin = skins.find(std::atoi(id.c_str()));
    if (skin == skins.end() || skin->second.HavePage()) return refused;
    // A skin without a price counts as owned, so it is neither charged for nor added to the list.
    if (skin->second.cost < 1 || Holds(pages["skins"][kind], id)) return owned;
    if (!Trade(game, pages, {"2_" + std::to_string(static_cast<int>(skin->second.costType)), skin->second.cost}, {})) return tooPoor;
    // Added only after the payment went through.
    Skins(pages, kind).push(id);
    reply.set("unlockedId", Skins(pages, kind));
    return 1;
}
void InstallSkins(GameServer& game) {
    GameServer::On(3403, [](Json& pages, const Json&, Json& reply) {
        // Both lists are there from the start, so a player without skins gets empty ones.
        reply.set("unlockedId", Json::array()).set("unlockedIdBuilding", Json::array());
        for (const Json& id : pages["skins"]["outside"]) reply.at("unlockedId").push(id);
        for (const Json& id : pages["skins"]["building"]) reply.at("unlockedIdBuilding").push(id);
        return 1;
    });
    GameServer::On(3404, [&game](Json& pages, const Json& request, Json& reply) {
        return BuySkin(game, pages, request["id"].str(), Table<HotelLevelLoader>().id2outSideDic, "outside", reply);
    });
    GameServer::On(3405, [&game](Json& pages, const Json& request, Json& reply) {
        return BuySkin(game, pages, request["id"].str(), Table<HotelLevelLoader>().id2buildingDic, "building", reply);
    });
    for (const auto& [reward, kind] : {std::pair(RewardType::HotelOutSide, "outside"), std::pair(RewardType::HotelBuilding, "building")})
        OnReward(reward, [kind](Json& pages, const RewardItem& skin, bool given) {
            // A skin that is held already isn't listed twice, yet the reward still counts as
            // handed over.
            if (given && !Holds(pages["skins"][kind], skin.rewardItemID)) Skins(pages, kind).push(skin.rewardItemID);
            return given;
        });
}

// --- fame ---

// Of the cats that are here already.
int CountCats(const Json& pages, int level) {
    const Json& cats = pages["2"]["catPlayerData"];
    // The fifth field of a cat's record is its level: a 7 there counts for level 5 but not for
    // level 8. Level 0 is used to count them all. A record with fewer fields makes at() throw.
    return static_cast<int>(std::count_if(cats.begin(), cats.end(), [&](const Json& cat) { return std::atoi(MyStringUtil::Split(cat.str(), '#').at(4).c_str()) >= level; }));
}
// Makes the starting progress for a fame level, as "type_count" texts. An unknown level gives an
// empty list.
Json TasksOf(const Json& pages, int level) {
    Json tasks = Json::array();
    if (const FameRef* row = Table<FameLoader>().getFameRef(level))
        for (const auto& [type, task] : row->allFameTaskRefDict) {
            // Tasks about cats begin with what the player has already, since those cats arrived
            // before the task did. Anything else starts at 0.
            const int count = type == TaskFameType::CatCollect ? CountCats(pages, 0) : type == TaskFameType::CatLevel ? CountCats(pages, task.level) : 0;
            tasks.push(std::to_string(static_cast<int>(type)) + "_" + std::to_string(count));
        }
    return tasks;
}
int FameUp(GameServer& game, Json& pages, Json& reply) {
    const Json& fame = pages["1"]["famePlayerData"];
    const int level = fame["level"].i32();
    const FameRef* row = Table<FameLoader>().getFameRef(level);
    if (!row || Table<FameLoader>().isLastLevel(level)) return refused;
    for (const Json& record : fame["taskIdAndProgress"]) {
        const std::vector<int> task = MyStringUtil::SplitString2Int(record.str(), '_');
        const TaskFameRef* target = row->GetTaskFameRef(static_cast<TaskFameType>(task.at(0)));
        // One task below its target is enough to refuse. Recorded tasks that this level doesn't
        // ask for are passed over.
        if (target && task.at(1) < target->count) return refused;
    }
    if (!Trade(game, pages, {}, row->rewardItemList)) return refused;
    // Progress is built afresh for the next level, so what was done beyond a target isn't carried
    // over. The reward above still came from the level being left.
    pages.at("1").set("famePlayerData", Json::object({{"level", level + 1}, {"taskIdAndProgress", TasksOf(pages, level + 1)}}));
    reply.set("level", level + 1).set("taskIdAndProgress", pages["1"]["famePlayerData"]["taskIdAndProgress"]);
    return 1;
}
void SetFame(GameServer& game, Json& record, int type, int number) {
    const std::string text = std::to_string(type) + "_" + std::to_string(number);
    // No change, no push: counting cats again often gives the same number, and the client need not
    // hear of it.
    if (record.str() == text) return;
    record = text;
    game.Push(game.Asking(), Json::object({{"type", 101}, {"key", 0}, {"state", 1}, {"taskId", type}, {"number", number}}));
}
}  // namespace

bool HasSuit(const Json& pages, int suit) {
    // Below 1 there is no suit and so no pieces, and all_of is true for none: a hotel level that
    // names no suit asks for no furniture.
    const auto pieces = suit < 1 ? std::vector<const FurnitureItem*>() : DecoSuitLoader::GetFurnitureItemList(suit);
    return std::all_of(pieces.begin(), pieces.end(), [&](const FurnitureItem* piece) { return Owned(pages, piece->itemID) > 0; });
}

void CountFame(GameServer& game, Json& pages, TaskFameType type, int number) {
    // Adds to the running number, and only if the current fame level has such a task: 3 more turn
    // "4_2" into "4_5".
    for (Json& record : pages.at("1").at("famePlayerData").at("taskIdAndProgress").items())
        if (const std::vector<int> task = MyStringUtil::SplitString2Int(record.str(), '_'); task.at(0) == static_cast<int>(type)) SetFame(game, record, task[0], task.at(1) + number);
}
void CountCatFame(GameServer& game, Json& pages) {
    // Cats are counted anew instead of added up, because a cat that gains a level may or may not
    // reach the one the task asks for.
    const Json now = TasksOf(pages, pages["1"]["famePlayerData"]["level"].i32());
    for (Json& record : pages.at("1").at("famePlayerData").at("taskIdAndProgress").items())
        for (const Json& counted : now) {
            const std::vector<int> task = MyStringUtil::SplitString2Int(counted.str(), '_');
            const auto type = static_cast<TaskFameType>(task[0]);
            // The fresh list holds 0 for the other tasks, so without the check of the type their
            // progress would be wiped.
            if ((type == TaskFameType::CatCollect || type == TaskFameType::CatLevel) && record.str().starts_with(std::to_string(task[0]) + "_")) SetFame(game, record, task[0], task[1]);
        }
}

void InstallHotelHandlers(GameServer& game) {
    GameServer::On(3401, [](Json& pages, const Json&, Json& reply) {
        reply.set("hotelLv", pages["3"]["hotelPlayerData"]["hotelLv"].i32());
        return 1;
    });
    GameServer::On(3402, [&game](Json& pages, const Json&, Json& reply) { return LevelUp(game, pages, reply); });
    InstallSkins(game);
    GameServer::On(102, [&game](Json& pages, const Json&, Json& reply) { return FameUp(game, pages, reply); });
}
