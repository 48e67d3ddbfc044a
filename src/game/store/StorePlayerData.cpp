/*
 * Holds what the server knows of the player's purchases and leads each delivery through its menus.
 * The request functions only send, through Ask; the handlers that InitData registers write what
 * replies bring into the state. A delivery enters through OnDelivery or OnShowReward and is either
 * shown or kept in allShowRewardList until ShowDelivered takes it, while shownOrders_ keeps both
 * ways from showing one order twice. When a show of rewards closes, DoAfterShowRwd opens the menu
 * of accrued prizes if DoShowReward asked for it, and otherwise runs OnFinishPopMenuAfterBuy.
 */
#include "game/store/StorePlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Fitting.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/StoreLoader.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/menus/UIConstant.h"

namespace {
// A reply comes back as the event Client_Start plus the number of its request, so OnDelivery
// subtracts Client_Start to learn what was bought. DeliveredOrders is only listened for here,
// never sent.
constexpr int BuyFurnGood = 1201, BuyFurnAll = 1202, BuyCount = 1210, BuyShopItem = 1211, BuyGift = 1212, BuySubscribe = 1213, GetSubscribeRwd = 1214, GetContinuousRwd = 1221,
              BuyTimeGift = 1241, AccruingData = 1251, GetAccruingRwd = 1252, DoneOrder = 1253, DeliveredOrders = 1254;
constexpr RewardShowType lateGoods{1, 1};

// The text that goes to the payment with a refused order. States without a sentence of their own,
// such as -1, get the general one.
const char* Why(int state) {
    switch (state) {
        case -5: return "下发奖励发生错误:商品未生效";
        case -4: return "下发奖励发生错误:购买次数已达上限";
        case -3: return "下发奖励发生错误:商品Id不存在";
        case -2: return "下发奖励发生错误:货币不足";
        default: return "下发奖励发生错误";
    }
}

// One of those stores wants to hear that the goods have come. Nothing depends on its answer.
void TellStore(const std::string& orderId) {
    if (GameSDKManager::IsSDKChannel(SDKChannel::Android_Vivo))
        SDKManager::GetInstance().DoSDKAPI(Json::object({{"type", static_cast<int>(SDKEventConstant::Pay_ComplateOrder)}, {"orderId", orderId}}));
}
}  // namespace

// "1#28#0" becomes card 1 with 28 days left and today's reward still to take. All three fields
// have to be there, since at() throws on a shorter record.
SubscribeData::SubscribeData(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    subscribeType = static_cast<SubscribeType>(MyJsonUtils::ParseInt(fields.at(0)));
    leftSubscribeDay = MyJsonUtils::ParseInt(fields.at(1));
    // Anything but "0" counts as taken.
    isGetRwd = fields.at(2) != "0";
}

void StorePlayerData::InitData() {
    // Passes on every reply, failures too. The inner lambda captures by copy, because the handlers
    // live on after InitData has returned.
    const auto on = [this](int request, auto&& apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [=](int event, const Json& reply) { apply(event, reply); });
    };
    // Drops replies whose state is not above 0, so these handlers never write the data of a failed
    // request into the state.
    const auto onSuccess = [on](int request, auto&& apply) {
        on(request, [=](int, const Json& reply) {
            if (reply["state"].i32() > 0) apply(reply);
        });
    };
    CommonShowRewardMenu::onClosed.Add(this, [this] { DoAfterShowRwd(); });
    onSuccess(BuyCount, [this](const Json& reply) { UpdateGiftBuyCountData(reply["countList"]); });
    // This reply carries a single card, so it replaces that one and leaves the others, unlike
    // ReadCards.
    onSuccess(GetSubscribeRwd, [this](const Json& reply) {
        const SubscribeData card(reply["subscribeData"].str());
        subscribeDataDic.insert_or_assign(card.subscribeType, card);
    });
    onSuccess(GetContinuousRwd, [this](const Json& reply) {
        IsGetContinuousRwd = true;
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]));
    });
    onSuccess(AccruingData, [this](const Json& reply) {
        const AccruingAmountsData now(reply["accruingAmounts"].str());
        // Must come before the old total is replaced, as it adds the difference: from 30 to 98
        // adds 68. Several payments add up here until they are shown. With no total known yet, it
        // counts from 0.
        lastPayAmount += now.accruing - (accruingAmountsData ? accruingAmountsData->accruing : 0);
        accruingAmountsData = now;
    });
    onSuccess(GetAccruingRwd, [this](const Json& reply) { OnGetAccruingRwd(reply); });
    // These use the handler without a filter, because OnDelivery also has to tell the payment of a
    // failure.
    for (const int purchase : {BuyGift, BuySubscribe, BuyTimeGift}) on(purchase, [this](int event, const Json& reply) { OnDelivery(event, reply); });
    on(DeliveredOrders, [this](int, const Json& push) { OnShowReward(push); });
}

// --- the snapshot ---

void StorePlayerData::ToRead(const Json& snapshot) {
    // A snapshot replaces the purchase state, but not allShowRewardList, shownOrders_ or
    // lastPayAmount: deliveries that wait to be shown outlast a reconnection.
    const Json& store = snapshot["storePlayerData"];
    ActivityId = store["activityId"].str();
    ReadCards(store["subscribeData"]);
    isCardOffered_ = false;
    // UpdateGiftBuyCountData only overwrites the ids that it is given, so counts that the server
    // no longer lists have to be cleared first.
    dic_StoreGoodsBuyCount.clear();
    UpdateGiftBuyCountData(store["giftBuyCount"]);
    hadBuyTimeGiftItemList.clear();
    for (const std::string& id : MyJsonUtils::ReadStringList(store, "timeGift")) hadBuyTimeGiftItemList.insert(id);
    accruingAmountsData = AccruingAmountsData(store["accruingAmounts"].str());
    isOldReward = store["isOldRwd"].i32() != 0;
    // Needs the set of bought offers, so it comes after the loop that fills it.
    localTimeGiftData.ToLoad(hadBuyTimeGiftItemList);
    // The start of the window, the days with a purchase, whether the series' prize is taken, and
    // whether today already counts. "S#3#0#1" is a window from S with three days done, the prize
    // open and today counted. Missing fields read as 0, and a start of 0 means a closed series.
    const std::vector<std::string> series = MyStringUtil::Split(store["limitData"].str(), '#');
    const auto field = [&series](std::size_t i) { return i < series.size() ? std::atoll(series[i].c_str()) : 0; };
    LimitGiftStartTime = field(0);
    ContinuousBuyLimitGiftProcess = static_cast<int>(field(1));
    IsGetContinuousRwd = field(2) != 0;
    IsContinuousToday = field(3) != 0;
    ShowAccruProcessJustHaveRwd = PlayerPrefabsUtil::GetPlayerDataInt(Const::Player_Prefab_ShowAccruProcessJustHaveRwd) == 1;
}
// ToRead leaves the red dots alone, so they are worked out again here from the new counts. On the
// first load InitOver does this.
void StorePlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    CheckGiftRD();
}
void StorePlayerData::InitOver() {
    TimeGiftManager::GetInstance().InitData();
    CheckGiftRD();
}

// The records are the full list: a card that is missing from them is gone, and GetLeftMonthRwdDays
// then gives 0 for it.
void StorePlayerData::ReadCards(const Json& records) {
    subscribeDataDic.clear();
    MyJsonUtils::EachRecord(records, [this](const Json& record) {
        const SubscribeData card(record.str());
        subscribeDataDic.insert_or_assign(card.subscribeType, card);
    });
}

// "2#405-A7#3": the tab, the product, perhaps the activity that it was a gift of, and how often. What was bought while another activity
// ran doesn't count for this one.
void StorePlayerData::UpdateGiftBuyCountData(const Json& records) {
    // Products up to this number are stored without a look at activities. With "2#405-A7#3", 405
    // is above it, so the record counts only while A7 is the activity running for that gift; then
    // 405 is stored with 3.
    constexpr int lastWithoutActivity = 400;
    MyJsonUtils::EachRecord(records, [this](const Json& record) {
        const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
        // Read from the end, so that a record without the tab works as well. At least two fields
        // are needed.
        const std::vector<std::string> product = MyStringUtil::SplitByFirst(fields.at(fields.size() - 2), "-");
        if (std::atoi(product[0].c_str()) > lastWithoutActivity) {
            const auto gift = Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>(product[0]);
            const auto* running = gift ? gift->GetEnableSubActivity() : nullptr;
            // Leaves this record only, the others are still read. A record without an activity
            // counts only while none is running for the gift.
            if ((product.size() > 1 ? product[1] : "") != (running ? running->activityId : "")) return;
        }
        // The server sends totals, so the count is set and not added. The key is the bare id,
        // which is what GetGiftBuyCount looks for.
        dic_StoreGoodsBuyCount[product[0]] = MyJsonUtils::ParseInt(fields.back());
    });
}

// --- requests ---

void StorePlayerData::Ask(Json request, const Owner& owner, Call success, Call fail, bool waiting) {
    // All requests of this class leave through here. Only the DoneOrder reports pass false for
    // waiting.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail), waiting);
}
void StorePlayerData::DoBuy(int activity, const Owner& owner, Call success, Call fail) {
    Ask(Json::object({{"type", BuyFurnGood}, {"shopList", Json::array({std::to_string(activity) + "#1"})}}), owner, std::move(success), std::move(fail));
}
void StorePlayerData::ReqBuyFurnAll(const std::string& id, const Owner& owner, Call success, Call fail) {
    Ask(Json::object({{"type", BuyFurnAll}, {"itemID", id}}), owner, std::move(success), std::move(fail));
}
// The counts are stored by the BuyCount handler in InitData, so success doesn't have to do it.
void StorePlayerData::Req_BuyCount(const std::vector<std::string>& fullIds, const Owner& owner, Call success, Call fail) {
    Json list = Json::array();
    for (const std::string& id : fullIds) list.push(id);
    Ask(Json::object({{"type", BuyCount}, {"itemList", list}}), owner, std::move(success), std::move(fail));
}
void StorePlayerData::ReqBuyShopItem(int page, const std::string& id, int count, const Owner& owner, Call success, Call fail) {
    Ask(Json::object({{"type", BuyShopItem}, {"itemID", std::to_string(page) + "#" + id}, {"buyCount", count}}), owner, std::move(success), std::move(fail));
}
// An item must be a TimeGift or a BaseShopItemDataRef, since the id is read from one or the other.
// The card is tested before falling back to BuyGift. Replies to all three requests are handled by
// OnDelivery, like those for paid goods.
void StorePlayerData::ReqBuyFree(const BaseShopItemInfo& item, const Owner& owner, Call success, Call fail) {
    const auto* offer = dynamic_cast<const TimeGift*>(&item);
    const auto* product = dynamic_cast<const BaseShopItemDataRef*>(&item);
    const int request = offer ? BuyTimeGift : dynamic_cast<const SubscribeShopItemDataRef*>(&item) ? BuySubscribe : BuyGift;
    Ask(Json::object({{"type", request}, {"itemID", offer ? offer->refId : product->id}}), owner, std::move(success), std::move(fail));
}
void StorePlayerData::ReqGetSubscribeRwdKey(SubscribeType card, const Owner& owner, Call success, Call fail) {
    Ask(Json::object({{"type", GetSubscribeRwd}, {"subScribeType", static_cast<int>(card)}}), owner, std::move(success), std::move(fail));
}
void StorePlayerData::ReqGetContinuousRwdtKey(const Owner& owner, Call success, Call fail) { Ask(Json::object({{"type", GetContinuousRwd}}), owner, std::move(success), std::move(fail)); }
void StorePlayerData::ReqGetAccruingRwd(const Owner& owner, Call success, Call fail) { Ask(Json::object({{"type", GetAccruingRwd}}), owner, std::move(success), std::move(fail)); }

// --- limits and red dots ---

int StorePlayerData::GetGiftBuyCount(const std::string& id) const {
    const auto found = dic_StoreGoodsBuyCount.find(id);
    return found == dic_StoreGoodsBuyCount.end() ? 0 : found->second;
}
// Anything that isn't a PackShopItemDataRef gives false, even when it was never bought.
bool StorePlayerData::IsGiftFirstBuy(const BaseShopItemDataRef& item) const { return dynamic_cast<const PackShopItemDataRef*>(&item) && GetGiftBuyCount(item.id) == 0; }
// A gift of the continuous series needs its window open as well, on top of being on sale and below
// its limit.
bool StorePlayerData::CanBuyNow(const BaseShopItemDataRef& item) const {
    const auto* gift = dynamic_cast<const LimitShopItemDataRef*>(&item);
    return item.IsOnSale() && !StoreLoader::CheckGiftBuyOver(item) && (!gift || !gift->continuous || IsDayLimitGiftOpen());
}
// refreshType is the index into the periods, so its values have to stay within 0 to 3 and in this
// order.
std::string StorePlayerData::GetFreeGiftDes(const GiftShopItemDataRef& gift) {
    constexpr const char* periods[] = {"限购", "每日限购", "每周限购", "每月限购"};
    return periods[static_cast<std::size_t>(gift.refreshType)] + CommonUtils::TurnNum(gift.buyNum) + "次";
}

// The store shows no gifts that only an activity hands out. They come last: RD_31 keeps one alone, and the activity's tabs ask for theirs.
void StorePlayerData::CheckGiftRD() const {
    MessageManager& messages = MessageManager::GetInstance();
    const auto isInStore = [](const ShopItemPtr& gift) {
        const auto* limited = dynamic_cast<const LimitShopItemDataRef*>(gift.get());
        // Gifts without a show group always belong to the store.
        return !limited || limited->showGroup <= ShopGift_ShowGroupType::Activity;
    };
    ShopItems gifts = Table<StoreLoader>().GetAllFreeGiftItemID();
    std::ranges::partition(gifts, isInStore);
    bool any = false;
    for (const ShopItemPtr& gift : gifts) {
        // The dot is removed first and set again only if the gift can be bought now, so one that
        // has just been taken loses its dot.
        messages.RemoveRedDotMessageKey(RD_31(gift->id));
        if (!CanBuyNow(*gift)) continue;
        messages.AddRedDotMessageKey(RD_31(gift->id), 0);
        // Only the store's own gifts light the store's dot; those of an activity set nothing but
        // their RD_31.
        any |= isInStore(gift);
    }
    messages.Set(RD_14(), any);
}

// --- cards ---

int StorePlayerData::GetLeftMonthRwdDays(SubscribeType card) const {
    const auto found = subscribeDataDic.find(card);
    return found == subscribeDataDic.end() ? 0 : found->second.leftSubscribeDay;
}
bool StorePlayerData::CanGetTodayMonthRwd(SubscribeType card) const {
    const auto found = subscribeDataDic.find(card);
    return GetLeftSubscribeTime() > 0 && found != subscribeDataDic.end() && !found->second.isGetRwd;
}
// The order matters: the flag is set only if a reward really waits, so asking too early doesn't
// use up the one offer.
bool StorePlayerData::TakeCardOffer() { return CanGetTodayMonthRwd(SubscribeType::BaseMonth) && !std::exchange(isCardOffered_, true); }
// A window below 1 is passed on as it is, because 0 and negative values carry a meaning and are no
// moments.
std::int64_t StorePlayerData::GetSbuscribeLimitEnd() const {
    const std::int64_t window = Table<StoreLoader>().GetSubmitTmLmtRwdTime();
    return window < 1 ? window : Data<TimePlayerData>().registerTime + window;
}
// With a registration at 1000 and a window of 500 the extra stands up to 1499. An end of 0 fails
// both tests, so there is none.
bool StorePlayerData::IsSbuscribeLimitRwdEnable() const {
    const std::int64_t end = GetSbuscribeLimitEnd();
    return end < 0 || DateUtils::GetNowTimeUnix() < end;
}
// The strings are static because a reference to them is returned.
const std::string& StorePlayerData::GetRewardCard() const {
    static const std::string old = "1", usual = "3";
    return isOldReward ? old : usual;
}

// --- the recommended gift ---

ShopItemPtr StorePlayerData::GetCurrRecommendGiftData() const { return Table<StoreLoader>().FindShopItem(Table<StoreLoader>().GetRecommendGift().GetgiftId()); }
// The gift "101" is no longer offered once anything was paid. Other gifts and cards go by their
// count, so one purchase ends the offer; only the BaseMonth card comes back, as soon as its days
// have run out. A card that isn't found is not offered.
bool StorePlayerData::NeedShowQuickSubcribe() const {
    constexpr const char* firstRecharge = "101";
    const LocaQuickStoreData& gift = Table<StoreLoader>().GetRecommendGift();
    if (gift.GetgiftId() == firstRecharge && accruingAmountsData && accruingAmountsData->accruing > 0) return false;
    if (gift.GetGiftType() != ShopTabDataType::Subscribe) return GetGiftBuyCount(gift.GetgiftId()) == 0;
    const auto card = Table<StoreLoader>().GetShopItem<SubscribeShopItemDataRef>(gift.GetgiftId());
    return card && (card->subscribeType == SubscribeType::BaseMonth ? GetLeftSubscribeTime() < 1 : GetGiftBuyCount(card->id) == 0);
}
// That the key exists is enough, whatever its value.
bool StorePlayerData::NeedPopSubcribe() const { return !PlayerPrefabsUtil::HasPlayerDataKey(Const::Player_Prefab_CurrRecommendShopItem) && NeedShowQuickSubcribe(); }
// fail must be callable, as it is called at once when there is no gift; success may be empty. The
// id is copied into the callback, which runs after this function has returned, and the statistics
// are sent before success.
void StorePlayerData::DoBuyRecommendGift(const std::string& source, const Owner& owner, Call success, std::function<void(int)> fail, int mode) const {
    const ShopItemPtr gift = GetCurrRecommendGiftData();
    if (!gift) return fail(0);
    PopUp<CommonSelectPayTypeMenu>().DoShow(source, gift, {owner, [success = std::move(success), id = gift->id, mode](const Json& result) {
        StatisticsHelper::SendBuyRecommendGift(id, result["orderId"].str(), mode);
        if (success) success(result);
    }}, {owner, std::move(fail)});
}

// --- the days' series ---

std::int64_t StorePlayerData::LeftUntil(std::int64_t seconds) const { return std::max<std::int64_t>(LimitGiftStartTime + seconds - DateUtils::GetNowTimeUnix(), 0); }
// The window is eight days less one second. From a start S it is open at S + 691198, with one
// second left, and closed at S + 691199.
bool StorePlayerData::IsDayLimitGiftOpen() const { return LeftUntil(LimitGiftStayTime) > 0; }
// Asks whether the window reaches past the next midnight. With a start at midnight, the seventh
// day compares S + 604800 with S + 691199 and gives true; the eighth compares S + 691200 and gives
// false.
bool StorePlayerData::IsDayLimitGiftOpenTomorrow() const { return DateUtils::GetCurrDayStart() + DateUtils::Day < LimitGiftStartTime + LimitGiftStayTime; }

// --- prizes for all that was ever paid ---

std::vector<AccruingProcessShowConfig> StorePlayerData::GetAccruingProcessShowConfig() const {
    if (!accruingAmountsData) return {};
    // A copy on purpose: the rewards are fitted to this player below, and the table's own tiers
    // must stay as they are.
    std::vector<RewardTier> tiers = Table<StoreLoader>().GetAccruingAmounsData();
    for (RewardTier& tier : tiers) tier.rewardList = Fitting(tier.rewardList, Holder::Player());
    return AccruingSteps(tiers, *accruingAmountsData, lastPayAmount);
}
// While isShowAccruProcessRwd is set, DoAfterShowRwd and DoAfterShowAccruingProcess don't end the
// sequence; the callback clears it and ends the sequence itself. So the flag has to be up before
// the show starts.
void StorePlayerData::OnGetAccruingRwd(const Json& reply) {
    if (accruingAmountsData) accruingAmountsData->currentIndex = reply["currentRewardIndex"].i32();
    isShowAccruProcessRwd = true;
    PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]), this, [this] {
        isShowAccruProcessRwd = false;
        FinishPopMenuAfterBuy();
    });
}

// --- deliveries ---

// What a purchase has brought, whether it was asked for here or paid elsewhere.
void StorePlayerData::OnDelivery(int event, const Json& reply) {
    const int state = reply["state"].i32(), request = event - KbeConst::Client_Start;
    const std::string& orderId = reply["orderId"].str();  // of what was paid with money
    QEventSystem& events = QEventSystem::GetInstance();
    if (state < 0) {
        if (request == BuyGift && state == -5) SceneManager::ShowCommonLineTip("礼包未开放");
        // Subtracting 10 turns the server's state into a PayState: -3 becomes -13,
        // PayState_ServerFaile_UnkownId, and -5 becomes -15, PayState_ServerFaile_UnActivite.
        // Without an order id no payment waits for an answer.
        if (!orderId.empty()) events.Send(SDKEventConstant::PaySever, Json::object({{"result", state - 10}, {"errmsg", Why(state)}, {"orderId", orderId}}));
        return;
    }
    if (request == BuyGift) {
        UpdateGiftBuyCountData(reply["giftBuyCount"]);
        CheckGiftRD();
    } else if (request == BuySubscribe) {
        ReadCards(reply["subscribeData"]);
    } else {
        // The reply lists all offers bought so far, so the set is built anew.
        hadBuyTimeGiftItemList.clear();
        for (const std::string& id : MyJsonUtils::ReadStringList(reply, "timeGift")) hadBuyTimeGiftItemList.insert(id);
        TimeGiftManager::GetInstance().RemoveTimeGift(reply["itemID"].str());  // whoever waits for it
    }
    // Only the first such purchase of a day moves the series on: at 2 days, two purchases today
    // give 3, since the second finds IsContinuousToday set. ResetDayilyData clears it.
    if (request == BuyGift && !IsContinuousToday && Table<StoreLoader>().IsShopItemForContinousBuyCount(reply["itemID"].str())) {
        IsContinuousToday = true;
        ++ContinuousBuyLimitGiftProcess;
        events.Send(ClientMessageConst::ContinuousBuyLimitGiftProcessModify);
    }
    // Somebody can see the goods if the hotel has been reached or the payment menu is open. Only
    // then is the order reported as done here; for one that has to wait, ShowDelivered does it.
    const bool seen = isHome_ || FindPopUp<CommonSelectPayTypeMenu>();
    if (seen) Ask(Json::object({{"type", DoneOrder}, {"itemID", reply["itemID"]}, {"createTime", reply["createTime"]}}), this, nullptr, nullptr, false);
    if (!orderId.empty()) {
        TellStore(orderId);
        events.Send(SDKEventConstant::PaySever, Json::object({{"result", PayState_Cuccess_Default}, {"productId", reply["itemID"]}, {"orderId", orderId}}));
        // Comes after the report and the answer to the payment, so a repeated delivery still gets
        // both and is merely not shown again. Deliveries without an order id aren't checked for
        // repeats.
        if (!shownOrders_.insert(orderId).second) return;
    }
    if (seen) Deliver(event, reply);
    else allShowRewardList.push_back(reply);
}
// Furniture goes to the tab that asked for it with TakeFurnGifts, as long as that tab is alive. If
// it is gone, the usual show takes over, so the goods are shown either way.
void StorePlayerData::Deliver(int event, const Json& reply) {
    const bool isFurniture = event - KbeConst::Client_Start == BuyGift && Table<StoreLoader>().IsShopItemType_Furn(reply["itemID"].str());
    if (isFurniture && furnTab_ && furnTab_->Alive()) QEventSystem::GetInstance().Send(ClientMessageConst::DoStoreBuySuccess_Furn, reply);
    else DoShowReward(event, reply);
}

// Orders that were delivered before, and that nobody has seen. Without the way through a payment they wait for the hotel.
void StorePlayerData::OnShowReward(const Json& push) {
    // Orders are marked when they are queued, not when they are shown, so neither a second push
    // nor OnDelivery brings them again.
    for (const Json& order : push["dataList"])
        if (shownOrders_.insert(order["orderId"].str()).second) allShowRewardList.push_back(order);
    // This shows one order; further ones stay in the list until ShowDelivered is called again.
    if (isHome_ || FindPopUp<CommonSelectPayTypeMenu>()) ShowDelivered(nullptr);
}
// Shows one order per call, and next is the caller's chance to ask for another. When it returns
// false, next is not called and the caller has to go on by itself.
bool StorePlayerData::ShowDelivered(const std::function<void()>& next) {
    // Set even if nothing waits: from this call on, deliveries are shown as they come.
    isHome_ = true;
    if (allShowRewardList.empty()) return false;
    // Copied, because the erase below destroys the element.
    const Json order = allShowRewardList.front();
    allShowRewardList.erase(allShowRewardList.begin());
    // A single report with an empty id, sent along with the last order, stands for the whole list.
    if (allShowRewardList.empty()) Ask(Json::object({{"type", DoneOrder}, {"itemID", ""}, {"createTime", 0}}), this, nullptr, nullptr, false);
    PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(order["rwdList"]), this, [next] {
        if (next) next();
    }, lateGoods);
    return true;
}

void StorePlayerData::DoShowReward(int event, const Json& delivery) {
    const std::vector<RewardItem> rewards = MyJsonUtils::ReadRewardItemList(delivery["rwdList"]);
    QEventSystem& events = QEventSystem::GetInstance();
    // A card gets a panel of its own, and DoAfterStoreShowRwd is not sent from here for it. Other
    // goods send it through the callback of their show.
    if (event - KbeConst::Client_Start == BuySubscribe) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_SubscribeUnlock, {delivery["itemID"].str(), rewards});
    else PopUp<CommonShowRewardMenu>().DoShowAni(rewards, this, [&events, delivery] { events.Send(ClientMessageConst::DoAfterStoreShowRwd, delivery); });
    // Sent at once, without waiting for the show to end.
    events.Send(ClientMessageConst::DoStoreShowRwdSuccess, delivery);
    const auto& tiers = Table<StoreLoader>().GetAccruingAmounsData();
    // Nothing more to show when the last tier has been reached or nothing new was paid, for
    // example with currentIndex 8 and a last tier of 8.
    if (!accruingAmountsData || tiers.empty() || accruingAmountsData->currentIndex >= tiers.back().index || lastPayAmount < 1) return;
    // Only noted here; DoAfterShowRwd opens the menu once the goods' show is closed. A player who
    // wants to see only prizes gets it if at least one step has something in awd.
    needShowAccruProcessMenu = !ShowAccruProcessJustHaveRwd || std::ranges::any_of(GetAccruingProcessShowConfig(), [](const auto& step) { return !step.awd.empty(); });
}

// Clearing the flag while reading it makes the menu open once per purchase. The sequence then goes
// on in DoAfterShowAccruingProcess.
void StorePlayerData::DoAfterShowRwd() {
    if (std::exchange(needShowAccruProcessMenu, false)) SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_AccruingProcess);
    else if (!isShowAccruProcessRwd) FinishPopMenuAfterBuy();
}
void StorePlayerData::DoAfterShowAccruingProcess() {
    if (!isShowAccruProcessRwd) FinishPopMenuAfterBuy();
}
// The callback is taken out before it runs, so it runs once, and a new one that it sets meanwhile
// is kept.
void StorePlayerData::FinishPopMenuAfterBuy() { std::exchange(OnFinishPopMenuAfterBuy, nullptr)(); }
