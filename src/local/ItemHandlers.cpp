// What the player owns: the purse, the bag, the refill of tickets. Nobody spends what they don't have.
#include "core/Const.h"
#include "core/JsonReaders.h"
#include "game/battlepass/BattlePassTask.h"
#include "game/items/ItemPlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;

// All of a list, or nothing of it. The reply names the items; its totals come when it leaves.
int ChangeAll(Json& pages, const Json& request, Json& reply, int sign) {
    // A sign of 1 gives the items and -1 takes them.
    Json ids = Json::array();
    for (const auto& [type, items] : MyJsonUtils::GetItemFromServerItemData(request["itemList"]))
        for (const auto& [itemID, count] : items) {
            // A negative count is refused because the sign would turn it round: taking -5 would
            // give 5.
            if (count < 0 || !ChangeItem(pages, itemID, std::int64_t{sign} * count)) return refused;
            ids.push(itemID);
        }
    reply.set("itemList", ids);
    // The reply must name as many items as were sent. If reading the list dropped an entry or
    // joined two into one, the sizes differ and the request is refused.
    return ids.size() == request["itemList"].size() ? 1 : refused;
}

bool IsFor(const Json& request, ItemUsage usage) { return request["src"].str() == std::to_string(static_cast<int>(usage)); }

// Tickets of the last level that was paid come back once, and no more than there were.
bool TakeRefund(Json& pages, const Json& request) {
    const auto paid = MyJsonUtils::GetItemFromServerItemData(pages["ticketsPaid"]);
    // Emptied before the list is compared, so a second request finds nothing left to give back.
    pages.set("ticketsPaid", Json::array());
    for (const auto& [type, items] : MyJsonUtils::GetItemFromServerItemData(request["itemList"]))
        for (const auto& [itemID, count] : items) {
            const auto* had = paid.Find(type);
            const int* most = had ? had->Find(itemID) : nullptr;
            // After paying 5, a return of 5 or 3 passes and 6 doesn't; nor does an item that
            // wasn't paid with.
            if (!most || count > *most) return false;
        }
    return true;
}

// "5_12", perhaps with an older count behind it.
void TellItems(const Json& pages, Json& reply) {
    for (Json& item : reply.at("itemList").items()) {
        // An older count is cut off first: with 9 in the bag, both "5_12" and "5_12#3" become
        // "5_12#9".
        const std::string itemID = item.str().substr(0, item.str().find('#'));
        item = itemID + "#" + std::to_string(Owned(pages, itemID));
    }
}

Json& Tickets(Json& pages) { return pages.at("2").at("restorePlayerData").at("ticketData"); }

void InstallTotals() {
    GameServer::Totals(1, [](const Json& pages, Json& reply) { reply.set("number", Owned(pages, "2_" + std::to_string(reply["currencyType"].i32()))); });
    GameServer::Totals(2, [](const Json& pages, Json& reply) { reply.set("crystal", Owned(pages, Const::CrystalId)).set("snapper", Owned(pages, Const::SnapperId)); });
    GameServer::Totals(602, TellItems);
    GameServer::Totals(603, TellItems);
    // Both requests answer with one field of the ticket data, so they share a function and differ
    // only in the field's name.
    for (const auto& [type, field] : {std::pair(1001, "lastUpdateTime"), std::pair(1002, "maxTicket")})
        GameServer::Totals(type, [field](const Json& pages, Json& reply) { reply.set(field, pages["2"]["restorePlayerData"]["ticketData"][field]); });
}
}  // namespace

void InstallItemHandlers(GameServer& game) {
    InstallTotals();
    GameServer::On(1, [](Json& pages, const Json& request, Json& reply) {
        reply.set("currencyType", request["currencyType"]);
        const std::string money = "2_" + std::to_string(request["currencyType"].i32());
        // Only gold coming in is turnover; spending it takes nothing away.
        if (money == Const::GoldId && request["number"].i32() > 0) CountTurnover(pages, request["number"].i32());
        return ChangeItem(pages, money, request["number"].i32()) ? 1 : refused;
    });
    GameServer::On(2, [](Json& pages, const Json& request, Json&) {
        const int number = request["number"].i32();
        // The order matters: a number below 1 would turn the exchange round, and the snappers are
        // given only once the crystals are taken. 5 crystals make 5 snappers.
        return number > 0 && ChangeItem(pages, Const::CrystalId, -number) && ChangeItem(pages, Const::SnapperId, number) ? 1 : refused;
    });
    GameServer::On(602, [](Json& pages, const Json& request, Json& reply) {
        // The refund is checked against what was paid before anything reaches the bag.
        if (IsFor(request, ItemUsage::TicketBack) && !TakeRefund(pages, request)) return refused;
        // With the payment forgotten, a later TicketBack finds nothing to return.
        if (IsFor(request, ItemUsage::CollectGameCollected)) pages.set("ticketsPaid", Json::array());  // the level is won
        return ChangeAll(pages, request, reply, 1);
    });
    GameServer::On(603, [&game](Json& pages, const Json& request, Json& reply) {
        // Kept for TakeRefund. A new payment replaces the one before, so only the latest level can
        // be refunded.
        if (IsFor(request, ItemUsage::CollectGameTicket)) pages.set("ticketsPaid", request["itemList"]);
        if (IsFor(request, ItemUsage::Adventure)) pages.set("gameTicketPaid", 1);  // a prize may be taken for it
        if (IsFor(request, ItemUsage::Turntable)) pages.set("wheelTicket", request["itemList"]);
        const int state = ChangeAll(pages, request, reply, -1);
        // Feeding counts for the pass only if the food was really taken.
        if (state == 1 && IsFor(request, ItemUsage::Feed)) CountPassTask(game, pages, BattlePassTask::FeedCat, 1);
        return state;
    });
    GameServer::On(604, [&game](Json& pages, const Json& request, Json&) {  // a gift pack
        const std::string& pack = request["item"].str();
        const Json& content = GameServer::Table("AdvBonus")[pack]["content"];
        // The pack itself is the price. One that is unknown or empty is refused before it is used
        // up.
        return !content.empty() && Trade(game, pages, {pack, 1}, content) ? 1 : refused;
    });
    GameServer::On(1001, [](Json& pages, const Json& request, Json&) {
        // The earlier of the stored time and now is the lowest one allowed. With 100 stored and
        // the clock at 80, 80 passes and 79 is refused; with the clock at 150, anything below 100
        // is refused.
        if (request["lastUpdateTime"].i64() < std::min(Tickets(pages)["lastUpdateTime"].i64(), GameServer::Now())) return refused;  // the clock may have been set back
        Tickets(pages).set("lastUpdateTime", request["lastUpdateTime"].i64());
        return 1;
    });
    GameServer::On(1002, [](Json& pages, const Json& request, Json&) {
        // The number is added to the maximum, it doesn't replace it.
        Tickets(pages).set("maxTicket", Tickets(pages)["maxTicket"].i32() + request["number"].i32());
        return 1;
    });
    // A decoration of the profile is one in the bag.
    OnReward(RewardType::PerDeco, [&game](Json& pages, const RewardItem& reward, bool given) {
        // One that is owned already isn't put in the bag again, and the reward still succeeds.
        return given && (Owned(pages, reward.rewardItemID) || Trade(game, pages, {}, {reward.rewardItemID, 1}));
    });
}
