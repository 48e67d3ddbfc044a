// The shops whose goods are won in games. Their rank goes by the cat that plays, what lies in them by chance; a win takes one of them.
#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "local/Activities.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Deals each shop a set of slots, written "size#index", and lets a paid game win one of them. A
// shop is made when it is first needed and kept in "rewardPools" with its cat, rank, slots and
// count of refreshes. The cat matters only while dealing: 5903 changes it, but rank and slots stay
// until the next refresh. The codes -2 and -3 mean one thing from Refresh and another from Take.
constexpr int refused = -1, usedUp = -2, tooPoor = -3, notPaid = -2, empty = -3;

const CommonRewardPoolRef* Asked(const Json& request) { return Table<CommonRewardPoolLoader>().FindPool(request["rewardPoolID"].i32()); }

CommonRewardPoolType RankOf(const CommonRewardPoolRef& pool, int cat) {
    const int best = static_cast<int>(CommonRewardPoolType::SR), rarity = static_cast<int>(Table<CatsInfoLoader>().IsCatSR(cat)) - 1;
    const bool isSpecial = std::ranges::find(pool.specialCatList, cat) != pool.specialCatList.end();
    // A value of 1 from IsCatSR gives rank 0, or 1 if the pool lists the cat as special. The clamp
    // keeps a special cat of the best rank from going beyond SR.
    return static_cast<CommonRewardPoolType>(std::clamp(rarity + (isSpecial ? 1 : 0), 0, best));
}

// So many of each size, each tile once, and nothing of which the player can't own more.
void Deal(const Json& pages, const CommonRewardPoolRef& pool, Json& shop) {
    const CommonRewardPoolType rank = RankOf(pool, shop["cat"].i32());
    Json slots = Json::array();
    for (const auto& [size, share] : pool.allShopDataDic.at(rank).shares) {
        OrderedMap<int, float> weights;
        // Weighed anew at each deal, since what the player owns changes in between.
        for (const auto& [index, tile] : pool.allRwdDataDic.at(size)) weights[index] = HasRoom(pages, tile.rewardItems) ? tile.weight : 0;
        for (int i = 0; i < share.num; ++i) {
            const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights);
            // With too few tiles left, a size gets fewer slots than its share asks for.
            if (!drawn) break;
            weights.Erase(*drawn);
            slots.push(std::to_string(static_cast<int>(size)) + "#" + std::to_string(*drawn));
        }
    }
    // The rank is kept beside the slots because Take looks up their weights by it, and the cat may
    // have changed by then.
    shop.set("rank", static_cast<int>(rank)).set("slots", slots);
}

// Made with the first visit: the player's first cat plays.
Json& Shop(Json& pages, const CommonRewardPoolRef& pool) {
    Json& shop = pages.at("rewardPools").at(std::to_string(pool.rewardPoolID));
    // A shop that is sold out still has its list, of empty texts, so coming back doesn't fill it
    // again.
    if (shop["slots"].isArray()) return shop;
    const Json& cats = pages["2"]["catPlayerData"];
    // The cat has to be set before Deal, which reads it. Without any cats, number 1 plays.
    shop.set("cat", cats.empty() ? 1 : ACatTempData::Read(cats.items().front().str()).catId).set("refreshed", 0);
    Deal(pages, pool, shop);
    return shop;
}
void Tell(const Json& shop, Json& reply) { reply.set("rwdList", shop["slots"]).set("refreshCount", shop["refreshed"]).set("shopRank", shop["rank"]); }

int Refresh(GameServer& game, Json& pages, const CommonRewardPoolRef& pool, Json& reply) {
    Json& shop = Shop(pages, pool);
    const int used = shop["refreshed"].i32();
    // A negative exRefreshCount means no limit. With 2 free and 3 extra, refreshes 1 and 2 cost
    // nothing, 3 to 5 are paid, and the sixth is refused.
    if (pool.exRefreshCount >= 0 && used >= pool.freeRefreshCount + pool.exRefreshCount) return usedUp;
    // Paid before anything changes, so a player who is too poor keeps both the count and the
    // slots.
    if (used >= pool.freeRefreshCount && !Trade(game, pages, pool.refreshCost, {})) return tooPoor;
    shop.set("refreshed", used + 1);
    Deal(pages, pool, shop);
    Tell(shop, reply);
    return 1;
}

// For a ticket that has just been spent.
int Take(GameServer& game, Json& pages, const CommonRewardPoolRef& pool, Json& reply) {
    if (pages["gameTicketPaid"].i32() < 1) return notPaid;
    Json& shop = Shop(pages, pool);
    OrderedMap<std::string, float> weights;
    for (const Json& slot : shop["slots"])
        if (!slot.str().empty()) weights[slot.str()] = pool.allShopDataDic.at(static_cast<CommonRewardPoolType>(shop["rank"].i32())).shares.at(static_cast<TurntableTileType>(std::atoi(slot.str().c_str()))).weight;
    const auto won = CommonUtils::GetRandomDataFromWeightList(weights);
    // Returns before the ticket is used up, so a sold-out shop doesn't cost it.
    if (!won) return empty;
    // For "2#7", atoi stops at the '#' and gives size 2; the text after it gives index 7.
    const TurntableRwdData* tile = pool.Tile(static_cast<TurntableTileType>(std::atoi(won->c_str())), std::atoi(won->substr(won->find('#') + 1).c_str()));
    for (Json& slot : shop.at("slots").items())
        if (slot.str() == *won) slot = "";
    // One ticket pays for one win; the next Take needs a new one.
    pages.set("gameTicketPaid", 0);
    reply.set("rwdList", shop["slots"]).set("getRwd", *won);
    // Fitted again, as the player may have come to own more since the deal. Only the tile's first
    // item is given.
    return tile && Trade(game, pages, {}, Fitting(pages, std::vector{tile->rewardItems.front()})) ? 1 : refused;
}
}  // namespace

void InstallRewardPoolHandlers(GameServer& game) {
    game.onceADay.push_back([](Json& pages, const NewDay&) {
        // A copy, because the loop writes to the shops whose ids it walks. Only the count starts
        // again; cat and slots stay.
        const Json shops = pages["rewardPools"];
        for (const auto& [id, shop] : shops.members()) pages.at("rewardPools").at(id).set("refreshed", 0);
    });
    const auto on = [](int type, auto answer, bool kept = true) {
        GameServer::On(type, [answer](Json& pages, const Json& request, Json& reply) {
            const CommonRewardPoolRef* pool = Asked(request);
            reply.set("rewardPoolID", request["rewardPoolID"]);
            // A pool that isn't known is refused here, so the answers below can rely on having
            // one.
            return pool ? answer(pages, *pool, request, reply) : refused;
        }, kept);
    };
    on(5901, [](Json& pages, const CommonRewardPoolRef& pool, const Json&, Json& reply) {
        const Json& shop = Shop(pages, pool);
        Tell(shop, reply);
        reply.set("curCatID", shop["cat"]);
        return 1;
    }, false);
    on(5902, [&game](Json& pages, const CommonRewardPoolRef& pool, const Json&, Json& reply) { return Refresh(game, pages, pool, reply); });
    on(5903, [](Json& pages, const CommonRewardPoolRef& pool, const Json& request, Json& reply) {
        if (!FindCat(pages, request["catID"].i32())) return refused;
        // On a first visit Shop deals for the player's first cat before this one takes its place.
        Shop(pages, pool).set("cat", request["catID"]);
        reply.set("curCatID", request["catID"]);
        return 1;
    });
    on(5904, [&game](Json& pages, const CommonRewardPoolRef& pool, const Json&, Json& reply) { return Take(game, pages, pool, reply); });
}
