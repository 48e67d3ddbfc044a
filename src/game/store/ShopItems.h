// The products of the store, one class for each kind of page. They never change; how often the player has bought one is known to
// StorePlayerData.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "game/items/Fitting.h"
#include "game/items/RewardItem.h"
#include "sdk/ShopItemInfo.h"
#include "game/store/ShopRefresh.h"
#include "ui/popups/CommonTipMenu.h"

enum class ShopTabDataType { Activity = 0, Subscribe = 1, Gift = 2, Item = 3, Furn = 4 };
enum class ShopPageDataType {  // a page's tab is its number / 100
    Activity_Page_1 = 1, Subscribe_Page_1 = 101, Gift_Page_Gift = 201, Gift_Page_Crystal = 202, Gift_Page_Ticket = 203, Gift_Page_Limit = 204,
    Item_Page_Func = 301, Item_Page_Ticket = 302, Item_Page_Food = 303, Item_Page_Voice = 304, Item_Page_Furn = 401
};
enum class ShopGift_ShowGroupType { Day = 1, Week = 2, Anniversary = 3, Spring = 4, Activity = 5 };
enum class SubscribeType { BaseMonth = 1, SuperMonth = 2 };
enum class TimeGiftTriggerType { Crystal = 1, Ticket = 2 };  // what the player is short of

constexpr int crystalsAYuan = 10;                        // what money is worth that comes back

struct BaseShopItemDataRef : BaseShopItemInfo {
    std::string id, icon, mark;
    int showIndex = 0;
    bool enable = true;
    ShopTabDataType shopTabType{};
    ShopPageDataType shopPageType{};

    void InitData(const Json& row, std::string itemId, ShopPageDataType page);
    std::string FullId() const;                          // "2#405", as the server counts it
    std::string PayId() const;                           // "consume_007"
    int IntId() const;
    bool CheckGiftFree() const;
    int GetCostCrystal() const;
    virtual std::string Id_SubActivity() const { return id; }
    virtual int GetMaxBuyCount() const { return -1; }    // -1: no limit
    virtual std::vector<RewardItem> GetRwdList() const { return {}; }
    virtual std::vector<RewardItem> GetCostItem() const { return {}; }
    virtual ShopGift_RefreshType GetRefreshType() const { return ShopGift_RefreshType::Never; }
    virtual bool IsOnSale() const { return true; }

    // Things that one can own once, or a few of, are sold no more when all are there. Other things beside them keep a pack open, but crystals only when they are worth its price.
    bool IsAllOwned(const Holder& holder) const;
    int WorthOfOwned() const;                            // in crystals, for each thing in it that is of no more use: its part of the price
    int GetCrystalsInstead(const Holder& holder) const;  // of all that; 0: everything in it is of use

protected:
    virtual void _InitData(const Json& row) = 0;         // the columns of its kind
};

using ShopItemPtr = std::shared_ptr<const BaseShopItemDataRef>;
using ShopItems = std::vector<ShopItemPtr>;

struct GiftShopItemDataRef : BaseShopItemDataRef {
    int buyNum = 0;
    ShopGift_RefreshType refreshType{};
    std::vector<RewardItem> rwdList;
    int GetMaxBuyCount() const override { return buyNum; }
    std::vector<RewardItem> GetRwdList() const override { return rwdList; }
    ShopGift_RefreshType GetRefreshType() const override { return refreshType; }
    void _InitData(const Json& row) override;
};

// Crystals, or tickets: so many, and something on top, more of it the first time.
struct PackShopItemDataRef : BaseShopItemDataRef {
    std::string nameIconID;
    std::vector<RewardItem> firstRwdList, othersRwdList;
    virtual RewardItem GetMainGood() const = 0;
    void _InitData(const Json& row) override;
};
struct CrystalShopItemDataRef : PackShopItemDataRef {
    int crystalNum = 0;
    RewardItem GetMainGood() const override;
    void _InitData(const Json& row) override;
};
struct TicketShopItemDataRef : PackShopItemDataRef {
    int ticketNum = 0;
    RewardItem GetMainGood() const override;
    void _InitData(const Json& row) override;
};

// What a limited gift holds while that activity runs.
struct LimitGiftSubActivityConfig : BaseTimeChecker {
    std::string refId, activityId, describe;
    std::vector<RewardItem> rewardList;
    explicit LimitGiftSubActivityConfig(const Json& row);
};
struct LimitShopItemDataRef : BaseShopItemDataRef {
    int buyNum = 0;
    ShopGift_ShowGroupType showGroup{};
    ShopGift_RefreshType refreshType{};
    std::vector<LimitGiftSubActivityConfig> subActivities;
    bool continuous = false;                             // one of the days' series
    std::vector<RewardItem> costItem, rwdList;

    bool IsSubActivityGift() const { return !subActivities.empty(); }
    const LimitGiftSubActivityConfig* GetEnableSubActivity() const;
    bool IsUnlock() const;
    std::string GetDescribe() const override;
    std::string Id_SubActivity() const override;
    int GetMaxBuyCount() const override { return buyNum; }
    std::vector<RewardItem> GetRwdList() const override;
    std::vector<RewardItem> GetCostItem() const override { return costItem; }
    ShopGift_RefreshType GetRefreshType() const override { return refreshType; }
    bool IsOnSale() const override { return IsUnlock(); }
    void _InitData(const Json& row) override;
};

struct ItemShopItemDataRef : BaseShopItemDataRef {       // for the game's own money: "2_2#30"
    std::vector<RewardItem> rwdList;
    const RewardItem* GetFirstRwdItem() const { return rwdList.empty() ? nullptr : &rwdList.front(); }
    RewardItem GetPrice() const;                         // of one
    void _InitData(const Json& row) override;
};

struct FurnShopItemDataRef : BaseShopItemDataRef {       // the nine pieces of a suit, and a title
    int resId = 0, suitId = 0, catId = 0, crystal = 0;   // the last: of each piece
    std::string titleId;
    std::vector<RewardItem> rwdList;
    void _InitData(const Json& row) override;
};

struct SubscribeShopItemDataRef : BaseShopItemDataRef {  // a card that pays each day
    SubscribeType subscribeType{};
    int addDay = 0, maxDay = 0;
    std::vector<RewardItem> firstRwdList, rewardList;    // on the purchase, and daily
    std::vector<RewardItem> tmLmtRwdList;                // extra for new players
    std::int64_t tmLmtRwdTime = 0;                       // seconds since their start; below 0: always, 0: never
    CommonTip rules;
    void _InitData(const Json& row) override;
};

// Offered once, to who is short of something.
struct TimeGift : BaseShopItemInfo {
    std::string refId;                                   // "1_3": of that trigger the third
    TimeGiftTriggerType triggerType{};
    int weight = 0;                                      // its place in the series
    std::vector<RewardItem> rewardList;
    int time = 0;                                        // seconds; 0: without end
    std::string rightIconIndex, bgIndex;
    int leftIconIndex = 0;
    explicit TimeGift(const Json& row);
    std::string PayId() const { return "consume_" + refId; }
    static TimeGiftTriggerType TriggerOf(const std::string& id);
    static int WeightOf(const std::string& id);
};
