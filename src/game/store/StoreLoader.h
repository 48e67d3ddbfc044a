// The store's goods, by tab and page, and what surrounds them: offers for who is short of something, the prizes for all that was ever
// paid and for friends who were invited, the times of groups of gifts, the rules.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/CurrencyUnit.h"
#include "data/GameDataManager.h"
#include "game/store/ShopItems.h"

enum class ShopTabShowType { Activity = 0, Subscribe = 1, Gift = 2, Item = 3, Furn = 4, Limit = 5 };
enum class ShopPageShowType {  // a page as screens show it: limited gifts stand on several
    Subscribe = 101, Gift_Page_Gift = 201, Gift_Page_Crystal = 202, Gift_Page_Ticket = 203, Gift_Page_LimitGift = 2040, Gift_Page_DayLimit = 2041, Gift_Page_WeekLimitGift = 2042,
    Gift_Page_ActivityLimitGift = 2043, Item_Page_Func = 301, Item_Page_Ticket = 302, Item_Page_Food = 303, Item_Page_Voice = 304, Gift_Page_Furn = 401
};

enum PayState {                // how a payment has ended
    PayState_Cuccess_Default = 4, PayState_Cuccess_WaitServer = 3, PayState_Faile_Default = 0, PayState_Faile_Cancle = -1, PayState_Faile_CreaTeOrder = -2,
    PayState_Faile_UnFinishedOrder = -3, PayState_ServerFaile_Default = -11, PayState_ServerFaile_Cost = -12, PayState_ServerFaile_UnkownId = -13,
    PayState_ServerFaile_Limit = -14, PayState_ServerFaile_UnActivite = -15
};

struct ShopPageDataRef {
    ShopPageDataType shopPageType{};
    ShopItems items;                                     // as they are shown
    ShopItems GetShopItemDic() const;                    // those that are sold
    ShopItemPtr Find(const std::string& id) const;
};
using ShopPagePtr = std::shared_ptr<const ShopPageDataRef>;

struct FurnStoreGood {                                   // a suit of the furniture lottery
    int refId = 0, suitId = 0;
    CurrencyUnit price;                                  // of all its pieces
    std::string startTime, endTime;                      // "2026#12#1_0"
    int PriceOf(std::size_t pieces) const;               // of those that the player lacks
    int GetActivityLastDays() const;                     // 0: today is the last one
    bool IsOpen(std::int64_t moment) const;
};
struct RewardTier {
    int need = 0;                                        // yuan, or friends
    std::string refID, name;
    int index = 0;                                       // refID: from 1, without gaps
    std::vector<RewardItem> rewardList;
};
struct StoreShowGroupConfig : BaseTimeChecker {
    std::string refId, title, iconItemId;
    explicit StoreShowGroupConfig(const Json& row);
    std::string GetEndDesc() const;

private:
    std::string end_;
};
struct LocaQuickStoreData {                              // what the store recommends
    int refId = 2;
    std::string fullGiftId = "1#3";
    std::string GetgiftId() const { return fullGiftId.substr(fullGiftId.find('#') + 1); }
    ShopTabDataType GetGiftType() const { return static_cast<ShopTabDataType>(std::atoi(fullGiftId.c_str())); }
};

class StoreLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Store;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // Everything that can be paid for with money, by its id in either form; null when there is none, or it isn't sold.
    const BaseShopItemInfo* GetBaseShopItem(const std::string& itemID) const;
    template <class T>
    std::shared_ptr<const T> GetShopItem(const std::string& itemID) const { return std::dynamic_pointer_cast<const T>(FindShopItem(itemID)); }
    ShopItemPtr FindShopItem(const std::string& itemID) const;                 // the same without gifts for who is short of something
    ShopItemPtr GetBaseShopItem(ShopPageDataType page, const std::string& id) const;
    std::map<std::string, int> ProductPrices() const;    // in yuan, as payment services know it

    ShopPagePtr GetShopPageData(ShopPageDataType page) const;                  // null when there is none
    ShopPagePtr GetShopPageData(ShopPageShowType page, int group) const;       // and when its time is not now
    static ShopPageDataType GetShopPageDataType(ShopPageShowType page);
    static ShopPageShowType GetShopPageShowType(ShopTabShowType tab, int place);
    static void SortShopItemDic(ShopItems& items, ShopPageDataType page);

    const TimeGift* GetTimeGift(const std::string& id) const;
    const std::vector<TimeGift>& GetTimeGifts(TimeGiftTriggerType type) const; // as they follow each other

    // Against what the player has bought.
    static bool CheckGiftBuyOver(const BaseShopItemDataRef& item);
    static int GetGiftLeftBuyCount(const BaseShopItemDataRef& item);           // 0 without a limit
    bool IsShopItemType_Furn(const std::string& id) const { return GetBaseShopItem(ShopPageDataType::Item_Page_Furn, id) != nullptr; }
    bool IsShopItemForContinousBuyCount(const std::string& id) const;
    ShopItems GetAllFreeGiftItemID() const;

    const CommonTip* GetStoreRule(int tab) const;
    const std::map<int, FurnStoreGood>& GetFurnStoreList() const { return furnGoodsList; }
    const std::vector<RewardTier>& GetAccruingAmounsData() const { return accruingAmountsDataList; }  // for all that was ever paid
    const std::vector<RewardTier>& GetLocalSocialRwdData() const { return socialRwdDataList; }        // for friends who were invited
    const StoreShowGroupConfig* GetStoreShowGroupConfig(int group) const;
    bool IsShowGroupUnlock(int group) const;
    std::int64_t GetSubmitTmLmtRwdTime() const;
    const LocaQuickStoreData& GetRecommendGift() const { return locaQuickStoreDatas; }

private:
    ShopPagePtr GetLimitPage(int group) const;
    std::map<ShopPageDataType, std::shared_ptr<ShopPageDataRef>> pages;
    std::map<TimeGiftTriggerType, std::vector<TimeGift>> timeGiftDic;
    std::vector<RewardTier> accruingAmountsDataList, socialRwdDataList;
    std::map<int, FurnStoreGood> furnGoodsList;
    std::multimap<int, StoreShowGroupConfig> showGroup;    // one that returns has a row for each time, in their order
    std::map<int, CommonTip> storeRules;
    LocaQuickStoreData locaQuickStoreDatas;
};
