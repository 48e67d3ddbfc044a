// Things for things. How often each offer was taken lies in "barter", by shop, and counts as long as the shop is there.
#include "core/GameManager.h"
#include "game/store/barter/BarterPlayerData.h"
#include "game/texts/VertifyUtils.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Since amounts are multiplied by the times asked for, atMost also bounds how large they grow in
// one request.
constexpr int noShop = -2, noBarter = -3, usedUp = -4, closed = -5, tooPoor = -6, atMost = 99;

// A phone has its present, whether it was bound later or the player began with it.
bool MayTake(const GameServer& game, const std::string& shop) { return shop != BarterPlayerData::SysShopKey || VertifyUtils::IsValidPhoneNumber_CN(game.NameOf(game.Asking())); }

// Carries out one offer, several times over if asked, as a single Trade. The count and the list of
// rewards are touched only once that has succeeded, so a failed barter leaves no trace in either.
int Barter(GameServer& game, Json& pages, const Json& request, Json& rewards) {
    const std::string &shopId = request["storeKey"].str(), &id = request["barterKey"].str();
    const int times = request["barterTimes"].i32();
    const BarterShopRef* shop = Table<BarterLoader>().GetShop(shopId);
    if (!shop) return noShop;
    const BarterNodeRef* offer = shop->GetBarterNode(id);
    if (!offer || times < 1 || times > atMost) return noBarter;
    if (!shop->IsUnlock() || !offer->IsUnlock() || !MayTake(game, shopId)) return closed;
    Json& taken = pages.at("barter").at(shopId);
    const int before = taken[id].i32();
    // Takes the list by value, so the table's own offer keeps its numbers: a reward of 5 taken 3
    // times becomes 15 in the copy alone.
    const auto multiplied = [times](std::vector<RewardItem> list) {
        for (RewardItem& item : list) item.rewardItemNum *= times;
        return list;
    };
    const std::vector<RewardItem> given = multiplied(offer->reward);
    // The last of these takings decides: with 2 before and 3 now, 4 have gone ahead of the last
    // one, and that is the number held against the limit.
    if (IsSoldOut(pages, given, offer->limit, before + times - 1)) return usedUp;
    if (!Trade(game, pages, multiplied(offer->cost), given)) return tooPoor;
    taken.set(id, before + times);
    for (const RewardItem& reward : given) rewards.push(RewardText(reward));
    return 1;
}

// Gives id and times in pairs, such as "3_2#7_1", and an empty text where nothing was taken.
std::string History(const Json& taken) {
    std::string text;
    for (const auto& [id, times] : taken.members()) text += (text.empty() ? "" : "#") + std::string(id) + "_" + std::to_string(times.i32());
    return text;
}
}  // namespace

void InstallBarterHandlers(GameServer& game) {
    GameServer::On(5601, [](Json& pages, const Json& request, Json& reply) {
        // The states follow the order of the keys asked for, while the histories are found by the
        // shop's key.
        for (const Json& shop : request["storeKeys"]) {
            reply.at("barterHis").set(shop.str(), History(pages["barter"][shop.str()]));
            reply.at("shopStates").push(Table<BarterLoader>().GetShop(shop.str()) ? 1 : noShop);
        }
        return 1;
    }, false);
    GameServer::On(5602, [&game](Json& pages, const Json& request, Json& reply) { return Barter(game, pages, request, reply.at("rewardList")); });
    GameServer::On(5603, [&game](Json& pages, const Json& request, Json& reply) {  // all of them, or none
        bool all = true;
        // Goes on after a failure, so that stateList has an entry for each barter asked for; a
        // single one other than 1 makes the whole answer -1.
        for (const Json& barter : request["batterList"]) {
            const int state = Barter(game, pages, barter, reply.at("rewardList"));
            reply.at("stateList").push(state);
            all &= state == 1;
        }
        return all ? 1 : -1;
    });
}
