// What the player owns: the purse, the bag, the refill of tickets. Nobody spends what they don't have.
#include "core/Const.h"
#include "core/JsonReaders.h"
#include "engine/Files.h"
#include "game/items/ItemType.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
constexpr int refused = -1;
constexpr std::int64_t most = 2'000'000'000;
constexpr const char* currencies[] = {"gold", "crystal", "snapper"};  // by kind, from 1

// The new total, or nothing when the balance doesn't allow the change.
std::optional<std::int64_t> Change(Json& pages, const std::string& itemID, std::int64_t number) {
    Json& page = pages.at("1");
    if (itemID.starts_with("2_")) {
        const int kind = itemID.size() == 3 ? itemID[2] - '0' : 0;
        if (kind < 1 || kind > 3) return std::nullopt;
        Json& purse = page.at("currencyPlayerData");
        const std::int64_t total = purse[currencies[kind - 1]].i64() + number;
        if (total < 0 || total > most) return std::nullopt;
        purse.set(currencies[kind - 1], total);
        return total;
    }
    Json& bag = page.at("itemPlayerData");
    for (Json& entry : bag.items()) {
        if (!entry.str().starts_with(itemID + "#")) continue;
        const std::int64_t total = std::atoll(entry.str().c_str() + itemID.size() + 1) + number;
        if (total < 0 || total > most) return std::nullopt;
        entry = itemID + "#" + std::to_string(total);
        return total;
    }
    if (number < 0) return std::nullopt;
    bag.push(itemID + "#" + std::to_string(number));
    return number;
}

// All of a list, or nothing of it.
int ChangeAll(Json& pages, const Json& request, Json& reply, int sign) {
    Json changed = pages, totals = Json::array();
    for (const auto& [type, items] : MyJsonUtils::GetItemFromServerItemData(request["itemList"]))
        for (const auto& [itemID, count] : items) {
            const auto total = count < 0 ? std::nullopt : Change(changed, itemID, static_cast<std::int64_t>(sign) * count);
            if (!total) return refused;
            totals.push(itemID + "#" + std::to_string(*total));
        }
    pages = std::move(changed);
    reply.set("itemList", totals);
    return 1;
}

// What a gift pack holds; nothing for what is none.
Json ContentOf(const std::string& itemID) {
    MyJsonUtils::ItemCounts counts;
    const Json catalogue = Json::parse(Files::Read(Files::Content() + "tables/AdvBonus.json").value_or("{}"));
    for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(catalogue["data"][itemID], "content")) counts[reward.rewardItemID] += reward.rewardItemNum;
    return MyJsonUtils::GetServerJsonArrayFromItem(counts);
}

// The pack goes and its content comes. The reply says only that it was opened: both changes follow as if they had been asked for.
int OpenPack(GameServer& game, Json& pages, const std::string& itemID) {
    const Json content = ContentOf(itemID);
    Json changed = pages, spent = Json::object({{"type", 603}, {"key", 0}, {"state", 1}}), given = Json::object({{"type", 602}, {"key", 0}, {"state", 1}});
    if (content.empty() || ChangeAll(changed, Json::object({{"itemList", Json::array({itemID + "#1"})}}), spent, -1) != 1 || GiveItems(changed, content, given) != 1)
        return refused;
    pages = std::move(changed);
    game.Then([&game, spent, given](const std::string& player) {
        game.Push(player, spent);
        game.Push(player, given);
    });
    return 1;
}
}  // namespace

int GiveItems(Json& pages, const Json& itemList, Json& reply) { return ChangeAll(pages, Json::object({{"itemList", itemList}}), reply, 1); }

void InstallItemHandlers(GameServer& game) {
    GameServer::On(1, [](Json& pages, const Json& request, Json& reply) {
        const std::string itemID = "2_" + std::to_string(request["currencyType"].i32());
        const auto total = Change(pages, itemID, request["number"].i32());
        reply.set("currencyType", request["currencyType"]).set("number", total.value_or(0));
        return total ? 1 : refused;
    });
    GameServer::On(2, [](Json& pages, const Json& request, Json& reply) {
        const int number = request["number"].i32();
        const auto crystal = number > 0 ? Change(pages, Const::CrystalId, -number) : std::nullopt;
        if (!crystal) return refused;
        reply.set("crystal", *crystal).set("snapper", *Change(pages, Const::SnapperId, number));
        return 1;
    });
    GameServer::On(602, [](Json& pages, const Json& request, Json& reply) { return ChangeAll(pages, request, reply, 1); });
    GameServer::On(603, [](Json& pages, const Json& request, Json& reply) { return ChangeAll(pages, request, reply, -1); });
    GameServer::On(604, [&game](Json& pages, const Json& request, Json&) { return OpenPack(game, pages, request["item"].str()); });
    GameServer::On(1001, [](Json& pages, const Json& request, Json& reply) {
        Json& tickets = pages.at("2").at("restorePlayerData").at("ticketData");
        if (request["lastUpdateTime"].i64() < tickets["lastUpdateTime"].i64()) return refused;
        tickets.set("lastUpdateTime", request["lastUpdateTime"]);
        reply.set("lastUpdateTime", request["lastUpdateTime"]);
        return 1;
    });
    GameServer::On(1002, [](Json& pages, const Json& request, Json& reply) {
        Json& tickets = pages.at("2").at("restorePlayerData").at("ticketData");
        tickets.set("maxTicket", tickets["maxTicket"].i32() + request["number"].i32());
        reply.set("maxTicket", tickets["maxTicket"]);
        return 1;
    });
}
