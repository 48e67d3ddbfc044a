// What the server tells of the player's purchases: how often each offer was bought, the cards, all that was ever paid. Sends what the
// store's screens ask for, and follows each delivery to its end: the payment hears of it, the goods are shown, then the prizes for what
// was paid so far, and at last whatever the screen has left to do.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/store/AccruingProcess.h"
#include "game/store/ShopItems.h"
#include "game/store/TimeGifts.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct SubscribeData {                                   // "1#28#0": the card, its days, whether today's reward is taken
    SubscribeType subscribeType{};
    int leftSubscribeDay = 0;
    bool isGetRwd = false;
    explicit SubscribeData(const std::string& record);
};

class StorePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Store;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Store; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override;
    void ResetDayilyData() override { IsContinuousToday = false; }

    // --- requests ---
    using Call = ReplyCall;
    void DoBuy(int activity, const Owner& owner, Call success, Call fail);       // a suit of the furniture lottery
    void ReqBuyFurnAll(const std::string& id, const Owner& owner, Call success, Call fail = nullptr);
    void Req_BuyCount(const std::vector<std::string>& fullIds, const Owner& owner, Call success, Call fail = nullptr);
    void ReqBuyShopItem(int page, const std::string& id, int count, const Owner& owner, Call success, Call fail = nullptr);
    void ReqBuyFree(const BaseShopItemInfo& item, const Owner& owner, Call success, Call fail = nullptr);  // without money: a gift, a card or an offer
    void ReqGetSubscribeRwdKey(SubscribeType card, const Owner& owner, Call success, Call fail = nullptr);
    void ReqGetContinuousRwdtKey(const Owner& owner, Call success, Call fail = nullptr);
    void ReqGetAccruingRwd(const Owner& owner, Call success, Call fail = nullptr);

    // --- limits ---
    int GetGiftBuyCount(const std::string& id) const;
    bool IsGiftFirstBuy(const BaseShopItemDataRef& item) const;                  // of crystals or tickets
    bool CanBuyNow(const BaseShopItemDataRef& item) const;
    static std::string GetFreeGiftDes(const GiftShopItemDataRef& gift);          // 每日限购一次
    bool CheckTimeGiftData(const std::string& id) const { return hadBuyTimeGiftItemList.contains(id); }

    // --- cards ---
    int GetLeftSubscribeTime() const { return GetLeftMonthRwdDays(SubscribeType::BaseMonth); }
    int GetLeftMonthRwdDays(SubscribeType card) const;
    bool CanGetTodayMonthRwd(SubscribeType card) const;
    bool TakeCardOffer();                                // today's reward waits, and the player hasn't been told since the last snapshot
    std::int64_t GetSbuscribeLimitEnd() const;           // of a new player's extra; 0: there is none, below 0: it stays
    bool IsSbuscribeLimitRwdEnable() const;
    const std::string& GetRewardCard() const;            // whose daily reward the player gets

    // --- the recommended gift ---
    ShopItemPtr GetCurrRecommendGiftData() const;
    bool NeedShowQuickSubcribe() const;                  // it can still be sold
    bool NeedPopSubcribe() const;                        // and the player hasn't seen it yet
    void DoBuyRecommendGift(const std::string& source, const Owner& owner, Call success, std::function<void(int)> fail, int mode) const;

    // --- the days' series of limited gifts: open for eight days, then closed until the next window ---
    static constexpr std::int64_t LimitGiftStayTime = 691199, LimitGiftReStarTime = 3888001, LimitGiftReqDay = 7;
    bool IsDayLimitGiftOpen() const;
    bool IsDayLimitGiftOpenTomorrow() const;
    std::int64_t GetDayLimitGiftLeftTime_Close() const { return LeftUntil(LimitGiftStayTime); }      // seconds; 0 when it is over
    std::int64_t GetDayLimitGiftLeftTime_ReStart() const { return LeftUntil(LimitGiftReStarTime); }
    int ContinuousBuyLimitGiftProcess = 0;               // days with a purchase
    bool IsGetContinuousRwd = false, IsContinuousToday = false;

    // --- prizes for all that was ever paid ---
    std::optional<AccruingAmountsData> accruingAmountsData;
    int lastPayAmount = 0;                               // not yet shown
    bool ShowAccruProcessJustHaveRwd = false;            // the player wants to see only prizes
    std::vector<AccruingProcessShowConfig> GetAccruingProcessShowConfig() const;

    // --- after a purchase ---
    void DoShowReward(int event, const Json& delivery);
    void DoAfterShowRwd();                               // a show of rewards has been closed, anybody's
    void DoAfterShowAccruingProcess();
    OwnedCall<> OnFinishPopMenuAfterBuy;                 // once, at the end of all shows
    void TakeFurnGifts(const Owner& tab) { furnTab_ = tab; }  // shows pieces of furniture itself, and then calls DoShowReward
    bool ShowDelivered(const std::function<void()>& next);    // what came while nobody looked; false: nothing

    LocalTimeGiftData localTimeGiftData;
    std::string ActivityId;                              // of the furniture lottery

private:
    void Ask(Json request, const Owner& owner, Call success, Call fail, bool waiting = true);
    void ReadCards(const Json& records);
    void UpdateGiftBuyCountData(const Json& records);
    void CheckGiftRD() const;
    void OnDelivery(int event, const Json& reply);
    void Deliver(int event, const Json& reply);
    void OnShowReward(const Json& push);
    void OnGetAccruingRwd(const Json& reply);
    void FinishPopMenuAfterBuy();
    std::int64_t LeftUntil(std::int64_t seconds) const;

    std::map<SubscribeType, SubscribeData> subscribeDataDic;
    std::map<std::string, int> dic_StoreGoodsBuyCount;
    std::set<std::string> hadBuyTimeGiftItemList;
    bool isOldReward = false, isCardOffered_ = false;
    std::int64_t LimitGiftStartTime = 0;
    std::vector<Json> allShowRewardList;                 // deliveries that wait to be shown
    std::set<std::string> shownOrders_;                  // in this run
    bool isHome_ = false;                                // the hotel has been reached: shows are seen from then on
    bool needShowAccruProcessMenu = false, isShowAccruProcessRwd = false;
    std::optional<Owner> furnTab_;
};
