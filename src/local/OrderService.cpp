/*
 * Takes an order from its creation over HTTP to the delivery of the goods and the moment the
 * client has seen them. An order is kept under its ID in the account's "orders", and its state
 * lies in three values: paid, delivered and rwdList. Order writes the record, PayOrder marks it
 * paid, DeliverOrders hands over the goods and stores the rewards, and Seen empties the reward
 * list, after which ForgetOrders can drop the record. DeliverOrders also runs at each login, so an
 * order paid while its player was offline is made good then.
 */
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Device.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/store/StoreLoader.h"
#include "game/texts/VertifyUtils.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"
#include "sdk/AES.h"

namespace {

// Whoever is under age pays nothing, whatever the game around the player believes.
const char* WhyNobodyPays(const Json& pages) {
    // Null means that the player may pay; any other result is the text of the refusal. The record
    // is decrypted with the device ID as key, and the idNum inside it decides the age. The
    // conditional binds more loosely than ||, so null comes from an empty record as well as from
    // an adult's.
    const Json& identity = pages["identity"];
    if (identity["state"].i32(1) != 1) return "请先完成实名认证";
    const std::string& record = identity["record"].str();
    return record.empty() || VertifyUtils::IsAdult(Json::parse(AES::AESDecrypt(record, Device::Id()))["idNum"].str()) ? nullptr : "未满18岁，不能充值";
}

// What came and was looked at, and what nobody has paid for a month.
void ForgetOrders(Json& orders) {
    // The orders to keep are gathered in a new object, so nothing is removed from the one being
    // walked through.
    Json left = Json::object();
    for (const auto& [orderId, known] : orders.members()) {
        // A paid order goes only when it is delivered and its reward list is empty, however old it
        // is. An unpaid one goes by age: at exactly 30 days it still stays.
        const bool isOver = known["paid"].i32() ? known["delivered"].i32() && known["rwdList"].empty() : known["createTime"].i64() < GameServer::Now() - 30 * DateUtils::Day;
        if (!isOver) left.set(orderId, known);
    }
    orders = std::move(left);
}

// The server's own price: what the client says of it counts for nothing.
Json Order(GameServer& game, std::map<std::string, std::string> fields) {
    // The map comes by value because operator[] adds an empty string for a field that wasn't sent.
    // Refusals are ordinary replies with code 1 and a text, and they leave the account as it was.
    const auto refuse = [](const char* why) { return Json::object({{"code", 1}, {"errmsg", why}}); };
    Json* account = game.Account(fields["playerId"]);
    if (!account) return refuse("玩家不存在");
    if (const char* why = WhyNobodyPays((*account)["pages"])) return refuse(why);
    const std::string productId = StoreProductId(fields["productId"]);
    // Only 1 lets the sale go on. This has to come before the item is looked up below, since that
    // pointer is dereferenced without a further test.
    switch (CanSellForMoney((*account)["pages"], productId)) {
        case 1: break;
        case -4: return refuse("购买次数已达上限");
        case -5: return refuse("商品不在售卖期限内");
        default: return refuse("商品不存在");
    }
    const BaseShopItemInfo& item = *Table<StoreLoader>().GetBaseShopItem(productId);
    // The clock in milliseconds followed by a random number, so that two orders of the same
    // millisecond hardly get the same ID.
    const std::string orderId = std::to_string(static_cast<std::int64_t>(Time::DeviceMilliseconds())) + std::to_string(Random::Range(1000, 10000));
    // The price is kept in hundredths of a yuan: an item of 6 yuan is written as 600, and
    // DeliverOrders divides by 100 again.
    const Json order = Json::object({{"orderId", orderId},
                                     {"productId", fields["productId"]},
                                     {"productName", item.GetDescribe()},
                                     {"productPrice", item.GetYuan() * 100},
                                     {"payType", std::atoi(fields["payType"].c_str())}});
    ForgetOrders(account->at("orders"));
    // createTime goes only into the stored copy; the order sent back to the client doesn't have
    // it.
    account->at("orders").set(orderId, Json(order).set("createTime", GameServer::Now()));
    game.Save();
    return Json::object({{"code", 0}, {"errmsg", ""}, {"data", order}});
}

// A filled reward list on a delivered order stands for "not yet looked at". Seen empties the list
// to end that state.
bool IsUnseen(const Json& order) { return order["delivered"].i32() && !order["rwdList"].empty(); }

// What came and was never looked at, since the game was closed in between.
void ShowAgain(GameServer& game, const std::string& player) {
    const Json* account = game.Account(player);
    if (!account) return;
    // The rewards come from the stored list and nothing is handed over again. With no such order,
    // no message is sent.
    Json unseen = Json::array();
    for (const auto& [orderId, order] : (*account)["orders"].members())
        if (IsUnseen(order)) unseen.push(Json::object({{"orderId", std::string(orderId)}, {"itemID", StoreProductId(order["productId"].str())}, {"rwdList", order["rwdList"]}}));
    if (!unseen.empty()) game.Push(player, Json::object({{"type", 1254}, {"key", 0}, {"state", 1}, {"dataList", unseen}}));
}

// The client has shown one, or all that it was told of.
int Seen(GameServer& game, const Json& request) {
    Json& orders = game.Account(game.Asking())->at("orders");
    // An empty itemID means all unseen orders. Otherwise both product and createTime have to
    // match, because the same product may have been bought more than once.
    const std::string& product = request["itemID"].str();
    for (const auto& [orderId, known] : orders.members())
        if (IsUnseen(known) && (product.empty() || (StoreProductId(known["productId"].str()) == product && known["createTime"].i64() == request["createTime"].i64())))
            orders.at(orderId).set("rwdList", Json::array());
    // Orders whose list was just emptied count as over now, so they leave the account here.
    ForgetOrders(orders);
    return 1;
}
}  // namespace

void InstallOrderService(GameServer& game) {
    WebServer::On("/pay/reqCreateOrder/", [&game](const WebServer::Request& request) { return WebServer::Reply{200, Order(game, request.fields).dump()}; });
    game.onLogin.push_back([&game](const std::string& player) {
        // The older deliveries are shown first. The other way round, an order delivered at this
        // login would already have its reward list and be shown twice.
        ShowAgain(game, player);
        DeliverOrders(game, player);
    });
    GameServer::On(1253, [&game](Json&, const Json& request, Json&) { return Seen(game, request); });
}

// True means that the payment is on file, not that the goods have arrived: for a player who is
// offline the delivery waits for the next login. An unknown player or order gives false.
bool PayOrder(GameServer& game, const std::string& player, const std::string& orderId) {
    Json* account = game.Account(player);
    if (!account || !(*account)["orders"].has(orderId)) return false;
    account->at("orders").at(orderId).set("paid", 1);
    // The payment must be saved before any goods are given. If that fails, the mark is taken back
    // and the caller hears false.
    if (!game.Save()) return account->at("orders").at(orderId).set("paid", 0), false;
    DeliverOrders(game, player);
    return true;
}

// The goods, and the note that they were given, go into the file in one piece. The client hears first how much was paid by now: that
// decides what it shows after the goods.
void DeliverOrders(GameServer& game, const std::string& player) {
    // May be called at any time and repeatedly, as orders already delivered are passed over.
    if (!game.IsOnline(player)) return;
    game.For(player, [&](Json& account) {
        // A copy to walk through, since the loop changes the account's own orders.
        const Json orders = account["orders"];
        for (const auto& [id, known] : orders.members()) {
            if (!known["paid"].i32() || known["delivered"].i32()) continue;
            const std::string orderId(id);
            Json& pages = account.at("pages");
            Json reply = Json::object({{"key", 0}, {"state", 1}, {"orderId", orderId}, {"createTime", known["createTime"]}});
            // HandOverPaid works on the pages and fills the reply, whose rwdList is then stored
            // with the order and sent to the client.
            const bool given = game.Whole(pages, [&] {
                HandOverPaid(game, pages, StoreProductId(known["productId"].str()), known["productPrice"].i32() / 100, known["createTime"].i64(), reply);
                return true;
            });
            // The order stays paid and undelivered, so a later call tries it again.
            if (!given) continue;
            account.at("orders").at(orderId).set("delivered", 1).set("rwdList", reply["rwdList"]);
            game.Push(player, Json::object({{"type", 1251}, {"key", 0}, {"state", 1}, {"accruingAmounts", pages["2"]["storePlayerData"]["accruingAmounts"]}}));
            game.Push(player, reply);
        }
    });
}
