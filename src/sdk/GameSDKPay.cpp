// Purchases: the web service makes the order, the platform takes the money, the game server delivers.
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/HttpUtil.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"

namespace {
using Type = SDKEventConstant;

// The results that the game gives by itself. OrderFailed means that no usable order was obtained,
// UnFinishedOrder that a verification is still running, and Failed that the platform layer didn't
// take the payment. The platform's own answers are passed on unchanged and may carry other values.
enum PayState { Failed = 0, OrderFailed = -2, UnFinishedOrder = -3 };
// That is 9999.98 yuan. PayOrder refuses only what lies above it, so this very price still passes.
constexpr int highestPrice = 999998;  // in fen

// Uses the keys of a platform answer, so the caller reads a refusal and a real result in the same
// way. There is no "orderId" in it.
Json Refused(const std::string& productId, PayState result, const std::string& errmsg) {
    return Json::object({{"productId", productId}, {"result", static_cast<int>(result)}, {"errmsg", errmsg}});
}


// Builds the address that asks the web service for an order; all the details travel in the query.
// The item's cost is in yuan and is sent in fen, so a cost of "6" becomes a productPrice of "600".
std::string getOrderURL(const GameSDKManager::Wish& wish, const std::string& riskControlInfo) {
    const GamePlayerData& player = Data<GamePlayerData>();
    std::vector<std::pair<std::string, std::string>> fields{
        {"playerId", player.GetPlayerID()}, {"playerName", player.GetPlayerName()}, {"accountId", GameKbeManager::GetInstance().getUserId()}};
    // Filled only for Douyin, since ReqBuyItem passes an empty text for the other payment types
    // and the field is then left out.
    if (!riskControlInfo.empty()) fields.emplace_back("riskControlInfo", Web::Escape(riskControlInfo));  // the service takes it so: escaped twice
    fields.insert(fields.end(), {{"channel", std::to_string(static_cast<int>(GameSDKManager::curSDKChannel))},
                                 {"payType", std::to_string(static_cast<int>(wish.payType))},
                                 {"productId", wish.productId},
                                 {"productName", wish.item.describe},
                                 {"productPrice", std::to_string(MyJsonUtils::ParseInt(wish.item.cost) * 100)},
                                 {"currencyCode", "CNY"},
                                 {"cVersion", GamePlayerData::GetClientVersion()},
                                 {"sVersion", player.GetServerVersion()},
                                 {"sIP", KbeConfigConst::Server_Current.Server_IP}});
    return GameSDKConstant::GetChannelConfig().Url_Game_Pay_Order() + "?" + Web::Form(fields);
}

// Reports the click with the product id from the order, but with the name and price from the
// offered item. The report of a first purchase is sent before `entry` is set, so only the general
// one names the place of the offer.
void TellClick(const GameSDKManager::Wish& wish, const Json& order) {
    StatisticsHelper::Purchase purchase;
    purchase.payType = wish.payType;
    purchase.orderId = order["orderId"].str();
    purchase.refId = StoreProductId(CommonUtils::ReadProductId(order, "productId"));
    purchase.productName = wish.item.describe;
    purchase.price = wish.item.GetYuan() * 100;
    if (wish.isFirstBuy) StatisticsHelper::SendPayClick_First(purchase);
    purchase.entry = wish.source;
    StatisticsHelper::SendPayClick(purchase);
}
}  // namespace

void GameSDKManager::ReqBuyItem(const Wish& wish, const Owner& owner, Answer call) {
    Log::Info("GameSDKManager::ReqBuyItem, payType = " + std::to_string(static_cast<int>(wish.payType)) + " " + wish.productId);
    // The count covers the whole store and not one product: while PayVerify is busy with any
    // purchase, every new Huawei purchase is refused.
    if (wish.payType == PayType::Huawei && productCount_OnReq_Huawei > 0) return call(Refused(wish.productId, UnFinishedOrder, "检测到存在未完成的订单"));
    if (wish.payType != PayType::Douyin) return CreateOrder(wish, "", owner, std::move(call));
    // Douyin needs risk control information from the platform before the order can be made.
    // Without it the purchase ends here and the web service isn't asked.
    const auto informed = [=, this](const Json& answer) {
        const std::string& info = answer["risk_control_info"].str();
        if (info.empty()) call(Refused(wish.productId, OrderFailed, "订单参数生成失败"));
        else CreateOrder(wish, info, owner, call);
    };
    // When the platform layer doesn't take the request, the handler is run with an empty Json. It
    // finds no information in it and answers OrderFailed, so the caller still gets its one result.
    if (!SDKManager::GetInstance().DoSDKAPI(Json::object({{"type", static_cast<int>(Type::Pay_GetOrderPreInfo)}}), owner, informed)) informed(Json());
}

void GameSDKManager::CreateOrder(const Wish& wish, const std::string& riskControlInfo, const Owner& owner, Answer call) {
    const auto made = [=](const std::string& text) {
        const Json reply = MyJsonUtils::stringToJson(text);
        // A reply without a code counts as -1 and fails. Code 0 alone isn't enough either: "data"
        // has to be an object, because PayOrder adds its own fields to a copy of it.
        const bool good = MyJsonUtils::NumberOr(reply, "code", -1) == 0 && reply["data"].isObject();
        if (good) PayOrder(wish, reply["data"], owner, call);
        else call(Refused(wish.productId, OrderFailed, reply["errmsg"].str()));
    };
    Web::Request request;
    request.url = getOrderURL(wish, riskControlInfo);
    HttpUtil::StartHttpReq(owner, request, made, [=](const std::string& error) { call(Refused(wish.productId, OrderFailed, error)); });
}

// The platform gets the whole order. Whichever comes first is the result: its answer, or the delivery.
void GameSDKManager::PayOrder(const Wish& wish, const Json& order, const Owner& owner, const Answer& call) {
    if (MyJsonUtils::NumberOr(order, "productPrice") > highestPrice) return call(Refused(wish.productId, OrderFailed, "错误的订单数据"));
    Json request = order;
    request.set("type", static_cast<int>(Type::PaySever));
    if (wish.payType == PayType::Huawei) request.set("orderVerifierURL", GameSDKConstant::GetChannelConfig().Url_Game_Pay_Order_Verifier_Huawei());
    // The click is reported only after the platform layer has taken the request, so a repeated tap
    // that is turned away isn't counted as another one.
    if (!SDKManager::GetInstance().DoSDKAPI(request, owner, call, SDKManager::playersPatience)) return call(Refused(wish.productId, Failed, "支付中 请勿重复点击"));
    TellClick(wish, order);
}

// A store that leaves it to us to have a purchase verified, and to tell it then that the goods are used up. Until then it sells no
// more of them.
void GameSDKManager::PayVerify(const Json& answer) {
    // The purchase arrives as JSON text inside the JSON answer and has to be parsed a second time.
    const Json purchase = MyJsonUtils::stringToJson(answer["inAppPurchaseData"].str());
    const std::string token = purchase["purchaseToken"].str(), productId = purchase["productId"].str();
    // Each way out below must lower the count exactly once through `end`. With two purchases under
    // verification it stands at 2, and ReqBuyItem sells again only when both have ended. A path
    // that missed it would keep Huawei purchases blocked.
    ++productCount_OnReq_Huawei;
    const auto end = [this] { --productCount_OnReq_Huawei; };
    const auto verified = [=, this](const std::string& text) {
        const int code = MyJsonUtils::NumberOr(MyJsonUtils::stringToJson(text), "code");
        // Only these two codes lead on to the store being told that the goods are used up. With
        // others the purchase stays unconsumed and only the count is lowered.
        if (code != 2 && code != -4) return end();
        const Json request = Json::object({{"type", static_cast<int>(Type::PayConsumePurchase)},
                                           {"payType", static_cast<int>(PayType::Huawei)},
                                           {"productId", productId},
                                           {"purchaseToken", token}});
        // Once the request is taken, the count waits for the store's answer, whatever it says. If
        // it isn't taken, the count is lowered below, even when there is no scene to show the tip.
        if (SDKManager::GetInstance().DoSDKAPI(request, this, [end](const Json&) { end(); })) return;
        if (SceneManager* scene = SceneManager::Current()) scene->ShowCommonLineTip("核销商品失败");
        end();
    };
    Web::Request request;
    request.url = GameSDKConstant::GetChannelConfig().Url_Game_Pay_Order_Verifier_Huawei();
    request.form = {{"productId", productId}, {"purchaseToken", token}};
    HttpUtil::StartHttpReq(this, request, verified, [end](const std::string&) { end(); });
}

void GameSDKManager::ReqCheckLostOrder() {
    // The flag is set before the request goes out and its outcome isn't looked at, so a request
    // that fails isn't repeated by the next call.
    if (std::exchange(IsReqCheckLostOrder, true)) return;
    Log::Info("GameSDKManager::ReqCheckLostOrder, 检查丢单情况 ");
    SDKManager::GetInstance().DoSDKAPI(Json::object({{"type", static_cast<int>(Type::CheckLostOrder)},
                                                     {"playerId", Data<GamePlayerData>().GetPlayerID()},
                                                     {"cVersion", GamePlayerData::GetClientVersion()},
                                                     {"sVersion", Data<GamePlayerData>().GetServerVersion()},
                                                     {"orderVerifierURL", GameSDKConstant::GetChannelConfig().Url_Game_Pay_Order_Verifier_Huawei()}}));
}

// What the platform's store needs to know of ours, once a run.
void GameSDKManager::TellProducts() {
    // Without a price list the flag stays unset, so a later call can still hand the products over
    // once the game has supplied `productPrices`.
    if (isLoad || !productPrices) return;
    isLoad = true;
    SDKManager::GetInstance().RequestProductList(productPrices());
}
