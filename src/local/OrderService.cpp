#include "core/Const.h"
#include "core/JsonReaders.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/store/StoreLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"
#include "local/WebServer.h"

namespace {
// The server's own price and goods: what the client says of them counts for nothing.
Json Product(const std::string& id) {
    for (const auto& [tab, sheet] : GameServer::Table("Store").members())
        for (const auto& [key, entry] : sheet["configData"].members()) {
            if (MyJsonUtils::readString(entry, "refId") == id && !entry.has("configData")) return entry;
            if (const Json* row = entry["configData"].find(id)) return *row;
        }
    return {};
}

// The crystals of a product and those that come on top make one reward.
Json Content(const Json& product, bool first) {
    MyJsonUtils::ItemCounts items;
    Json rewards = Json::array();
    if (const int crystals = product["crystalNum"].i32()) items[Const::CrystalId] += crystals;
    for (const char* list : {"rewardList", first ? "firstBuyRwd" : "othersBuyRwd"})
        for (const Json& text : product[list])
            if (const RewardItem reward(text.str()); reward.rewardType == RewardType::Item) items[reward.rewardItemID] += reward.rewardItemNum;
            else rewards.push(text);
    for (const auto& [itemID, count] : items) rewards.push("1#" + itemID + "#" + std::to_string(count));
    return rewards;
}

int ReplyType(const std::string& productId) { return productId.find('_') != std::string::npos ? 1241 : productId.size() < 3 ? 1213 : 1212; }

Json Order(GameServer& game, std::map<std::string, std::string> fields) {
    const auto refuse = [](const char* why) { return Json::object({{"code", 1}, {"errmsg", why}}); };
    Json* account = game.Account(fields["playerId"]);
    if (!account) return refuse("玩家不存在");
    const std::string productId = StoreProductId(fields["productId"]);
    const Json product = Product(productId);
    const int cost = MyJsonUtils::readInt(product, "cost");
    if (cost < 1) return refuse("商品不存在");
    const std::string orderId = std::to_string(static_cast<std::int64_t>(Time::DeviceMilliseconds())) + std::to_string(Random::Range(1000, 10000));
    const Json order = Json::object({{"orderId", orderId},
                                     {"productId", fields["productId"]},
                                     {"productName", product["describe"]},
                                     {"productPrice", cost * 100},
                                     {"payType", std::atoi(fields["payType"].c_str())}});
    account->at("orders").set(orderId, order);
    game.Save();
    return Json::object({{"code", 0}, {"errmsg", ""}, {"data", order}});
}
}  // namespace

void InstallOrderService(GameServer& game) {
    WebServer::On("/pay/reqCreateOrder/", [&game](const WebServer::Request& request) { return WebServer::Reply{200, Order(game, request.fields).dump()}; });
    game.onLogin.push_back([&game](const std::string& player) { DeliverOrders(game, player); });
    GameServer::On(1253, [](Json&, const Json&, Json&) { return 1; });  // the client has seen it
}

void PayOrder(GameServer& game, const std::string& player, const std::string& orderId) {
    Json* account = game.Account(player);
    if (!account || !(*account)["orders"].has(orderId)) return;
    account->at("orders").at(orderId).set("paid", 1);
    game.Save();
    DeliverOrders(game, player);
}

// The goods, and the note that they were given, go into the file in one piece.
void DeliverOrders(GameServer& game, const std::string& player) {
    if (!game.IsOnline(player)) return;
    game.For(player, [&](Json& account) {
        for (const auto& [orderId, known] : account.at("orders").members()) {
            if (!known["paid"].i32() || known["delivered"].i32()) continue;
            const std::string productId = StoreProductId(known["productId"].str());
            Json& bought = account.at("bought");
            const int before = bought[productId].i32();
            const Json goods = Content(Product(productId), before == 0);
            if (!Trade(game, account.at("pages"), {}, goods)) continue;
            bought.set(productId, before + 1);
            account.at("orders").at(orderId).set("delivered", 1);
            game.Push(player, Json::object({{"type", ReplyType(productId)}, {"key", 0}, {"state", 1}, {"rwdList", goods},
                                            {"itemID", productId}, {"orderId", orderId},
                                            {"createTime", static_cast<std::int64_t>(Time::DeviceMilliseconds() / 1000)}}));
        }
    });
}
