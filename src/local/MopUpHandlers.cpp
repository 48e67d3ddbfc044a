// Sweeps through chapters that are passed: counted a day, the first ones free.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "engine/Random.h"
#include "game/collect/mopup/MopUpPlayerData.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
Json& Sweeps(Json& pages) { return pages.at("4").at("mopUpPlayerData"); }
bool IsOpen(const Json& sweeps, const std::string& id) { return std::ranges::any_of(sweeps["curUnlockIDs"], [&](const Json& open) { return open.str() == id; }); }

// Levels of other kinds are taken as passed. A main level must be below the newest one; the newest
// itself doesn't count.
bool HasPassed(const Json& pages, const CollectGameLevel& level) {  // main levels: the newest one lies behind it
    return level.collectType != CollectType::Main || level < NewestLevel(pages);
}

int Unlock(Json& pages, const std::string& id, Json& reply) {
    constexpr int unknown = -1, already = -2;
    const auto row = Table<MopUpLoader>().mopUpRefDic.find(std::atoi(id.c_str()));
    // The row is tested before it is used. Every level it asks for must be valid and passed, and a
    // single failure gives the same answer as an unknown id.
    if (row == Table<MopUpLoader>().mopUpRefDic.end() || !std::ranges::all_of(row->second.allUnlockType, [&](const CollectGameLevel& level) { return level && HasPassed(pages, level); })) return unknown;
    Json& sweeps = Sweeps(pages);
    if (IsOpen(sweeps, id)) return already;
    sweeps.at("curUnlockIDs").push(id);
    reply.set("curUnlockIDs", sweeps.at("curUnlockIDs"));
    return 1;
}

int Sweep(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    constexpr int usedUp = -1, tooPoor = -2;
    Json& sweeps = Sweeps(pages);
    const int count = sweeps["curCount"].i32();
    // A chapter that isn't unlocked is answered like a day without sweeps left.
    if (!IsOpen(sweeps, id) || SweepsLeft(pages) < 1) return usedUp;
    const MopUpRef& entry = Table<MopUpLoader>().mopUpRefDic.at(std::atoi(id.c_str()));
    std::vector<RewardItem> extra;
    if (Random::Range(0, 100) < entry.extraPercent) {
        OrderedMap<std::string, float> weights;
        // Keyed by the reward's text, from which the drawn one is built again. Two rewards with
        // the same text share one entry, and the later weight stands.
        for (const RewardItem& reward : entry.extraRewardList) weights[RewardText(reward)] = reward.rewardItemWeight;
        if (const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights)) extra.emplace_back(*drawn);
    }
    std::vector<RewardItem> all = entry.baseRewardList;
    all.insert(all.end(), extra.begin(), extra.end());
    // The count is the one before this sweep: with a freeCount of 2, counts 0 and 1 are free, and
    // the third sweep, at count 2, pays. Price and rewards go through one trade.
    if (!Trade(game, pages, count < Table<MopUpLoader>().freeCount ? Goods() : Goods(entry.costItemID, entry.costItemNum), all)) return tooPoor;
    // Counted only after the trade has succeeded, so a player who can't pay loses no sweep.
    sweeps.set("curCount", count + 1);
    reply.set("curCount", count + 1).set("baseRwdList", RewardTexts(entry.baseRewardList));
    // Left out entirely when nothing extra was drawn.
    if (!extra.empty()) reply.set("extraRwdList", RewardTexts(extra));
    return 1;
}
}  // namespace

// The unlocked chapters share one allowance: each adds its own maximum, and the day's sweeps are
// taken off the sum. With chapters of 3 and 2 and 4 sweeps done, 1 is left. An id that the table
// doesn't know adds nothing.
int SweepsLeft(const Json& pages) {
    const Json& sweeps = pages["4"]["mopUpPlayerData"];
    int left = -sweeps["curCount"].i32();
    for (const Json& open : sweeps["curUnlockIDs"])
        if (const auto row = Table<MopUpLoader>().mopUpRefDic.find(std::atoi(open.str().c_str())); row != Table<MopUpLoader>().mopUpRefDic.end()) left += row->second.offerMaxCount;
    return left;
}

void InstallMopUpHandlers(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay& day) { Sweeps(pages).set("curCount", 0).set("lastRefreshTime", day.now); });
    GameServer::On(5201, [](Json& pages, const Json& request, Json& reply) { return Unlock(pages, request["ID"].str(), reply); });
    GameServer::On(5202, [&game](Json& pages, const Json& request, Json& reply) { return Sweep(game, pages, request["ID"].str(), reply); });
    GameServer::On(5203, [](Json& pages, const Json&, Json& reply) {
        // The time is written into the stored data first, and the reply then gets the whole record
        // with it.
        reply.set("mopUpPlayerData", Sweeps(pages).set("lastRefreshTime", GameServer::Now()));
        return 1;
    });
}
