/*
 * Builds the store's catalogue from its JSON tables and answers what is sold on which page, for
 * how much and until when. Loading files each row under a page number, sorts the pages, and fills
 * the tables for time gifts, tiers, furniture sales, groups and rules; the queries read from
 * these. Check goes over the loaded tables and logs mistakes in the content without changing it.
 * Lookups go either by page and id or by the number alone, and they skip products that are not
 * enabled. Where it matters what the player has, the static helpers ask StorePlayerData or the
 * items.
 */
#include "game/store/StoreLoader.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/store/StorePlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

namespace {
std::shared_ptr<BaseShopItemDataRef> NewItem(ShopPageDataType page) {
    switch (page) {
        case ShopPageDataType::Subscribe_Page_1: return std::make_shared<SubscribeShopItemDataRef>();
        case ShopPageDataType::Gift_Page_Gift: return std::make_shared<GiftShopItemDataRef>();
        case ShopPageDataType::Gift_Page_Crystal: return std::make_shared<CrystalShopItemDataRef>();
        case ShopPageDataType::Gift_Page_Ticket: return std::make_shared<TicketShopItemDataRef>();
        case ShopPageDataType::Gift_Page_Limit: return std::make_shared<LimitShopItemDataRef>();
        case ShopPageDataType::Item_Page_Furn: return std::make_shared<FurnShopItemDataRef>();
        // The item pages share this kind, and so does a page number that has no case of its own.
        default: return std::make_shared<ItemShopItemDataRef>();
    }
}
bool IsSold(const ShopItemPtr& item) { return item->enable; }

std::vector<RewardTier> ReadTiers(const Json& rows, const char* need) {
    std::vector<RewardTier> tiers;
    // refId is read twice, as the text that names the tier and as the number that CheckTiers
    // compares with its place.
    for (const auto& [key, row] : rows.members())
        tiers.push_back({readInt(row, need), readString(row, "refId"), readString(row, "name"), readInt(row, "refId"), ReadRewardItemList(row, "rewardList")});
    // Sorted by what is needed, so the place in the list follows the threshold and not the order
    // of the table.
    std::ranges::sort(tiers, {}, &RewardTier::need);
    return tiers;
}
void CheckTiers(const char* what, const std::vector<RewardTier>& tiers) {
    // After the sort by need, the numbers have to run 1, 2, 3 without a gap; a tier with a higher
    // number but a lower threshold shows up here.
    for (std::size_t i = 0; i < tiers.size(); ++i)
        if (tiers[i].index != static_cast<int>(i) + 1) Log::Error(std::string("Store, ") + what + ": tier " + tiers[i].refID + " should be number " + std::to_string(i + 1));
}

// Whoever buys all ingredients for gold must not earn by cooking them, even with the best recipe.
void CheckCooking(const std::vector<ShopItemPtr>& goods) {
    std::map<std::string, float> prices;                   // of one, in gold
    for (const ShopItemPtr& item : goods) {
        const auto* good = dynamic_cast<const ItemShopItemDataRef*>(item.get());
        const RewardItem* bought = good ? good->GetFirstRwdItem() : nullptr;
        // 30 gold for a bundle of 5 makes 6 for one. Goods sold for anything but gold are left
        // out, and if two goods bring the same ingredient, the later one sets the price.
        if (bought && good->GetPrice().rewardItemID == Const::GoldId) prices[bought->rewardItemID] = static_cast<float>(good->GetPrice().rewardItemNum) / static_cast<float>(bought->rewardItemNum);
    }
    // The highest cooking level that the last hotel level allows, so the comparison uses the best
    // price a dish can reach.
    const int best = Table<HotelLevelLoader>().GetRule(Table<HotelLevelLoader>().GetLastLevel()).maxCookLevel;
    for (const std::string& id : Table<AdvBonusLoader>().GetAllOfType(ItemType::FoodProduct)) {
        const FoodProductItem& dish = *Table<AdvBonusLoader>().getFoodProductInfoByRefId(id);
        float cost = 0;
        // An ingredient that gold can't buy makes the cost infinite, so such a dish is never
        // reported.
        for (const CookItem& need : dish.itemList) cost += prices.contains(need.itemID) ? prices[need.itemID] * static_cast<float>(need.itemNum) : INFINITY;
        if (cost < static_cast<float>(dish.GetItemPrice(best))) Log::Error("Store: what " + id + " needs costs less than it sells for");
    }
}
}  // namespace

// --- reading ---

void StoreLoader::LoadGameObjectData(const Json& data) {
    // Files one row under its page, which is created when its first row comes. The kind of product
    // follows from the page number.
    const auto add = [this](int page, const std::string& id, const Json& row) {
        const auto type = static_cast<ShopPageDataType>(page);
        auto& place = pages[type];
        if (!place) place = std::make_shared<ShopPageDataRef>(ShopPageDataRef{type, {}});
        const auto item = NewItem(type);
        Guard([&] { return "Store, " + std::to_string(page) + ", " + id; }, [&] {
            // The product joins the page only after its columns are read, so a row that throws
            // leaves no half-filled product behind. Guard gets the page and id to name the row.
            item->InitData(row, id, type);
            place->items.push_back(item);
        });
    };
    const auto idOf = [](const Json& row) { return MyStringUtil::SplitByFirst(readString(row, "refId"), "_"); };
    pages.clear();
    for (const auto& [key, row] : Rows(data, "shopTab_1").members()) add(101, idOf(row).front(), row);
    // The second part of the page's refId is added to 200, so "2_4" leads to page 204, the limited
    // gifts.
    for (const auto& [key, page] : Rows(data, "shopTab_2").members())
        for (const auto& [id, row] : page["configData"].members()) add(200 + ParseInt(idOf(page).at(1)), idOf(row).front(), row);
    // Here the page and the product stand in one refId: "2_5" is product 5 on page 302.
    for (const auto& [key, row] : Rows(data, "shopTab_3").members()) add(300 + ParseInt(idOf(row).front()), idOf(row).at(1), row);
    for (const auto& [key, row] : Rows(data, "shopTab_4").members()) add(401, idOf(row).front(), row);
    // Equal showIndex values are settled by the number, which keeps the order the same on each
    // load. Products that are not enabled are sorted too and filtered out only when asked for.
    for (auto& [type, page] : pages) std::ranges::sort(page->items, {}, [](const ShopItemPtr& item) { return std::pair(item->showIndex, item->IntId()); });

    // GetTimeGift and GetStoreShowGroupConfig hand out pointers into these tables, so none of them
    // may be kept across a new load.
    timeGiftDic.clear();
    for (const auto& [key, row] : Rows(data, "timeGift").members()) {
        TimeGift gift(row);
        timeGiftDic[gift.triggerType].push_back(std::move(gift));
    }
    // By weight, so the gifts of one trigger stand in the order of their series, whatever the
    // order of the rows.
    for (auto& [type, gifts] : timeGiftDic) std::ranges::sort(gifts, {}, &TimeGift::weight);
    accruingAmountsDataList = ReadTiers(Rows(data, "accruingAmounts"), "cost");
    socialRwdDataList = ReadTiers(Rows(data, "social"), "count");

    furnGoodsList.clear();
    // try_emplace keeps the first row if a refId comes twice.
    for (const auto& [key, row] : Rows(data, "activitySale").members())
        furnGoodsList.try_emplace(readInt(row, "refId"), FurnStoreGood{readInt(row, "refId"), readInt(row, "suitId"), readPrice(row, "priceData"), readString(row, "startTime"), readString(row, "endTime")});
    showGroup.clear();
    // Several rows may share a refId, one for each period of the group; GetStoreShowGroupConfig
    // chooses among them.
    for (const auto& [key, row] : Rows(data, "showGroup").members()) showGroup.emplace(readInt(row, "refId"), StoreShowGroupConfig(row));
    storeRules.clear();
    for (const auto& [tab, row] : Rows(data, "rules").members()) storeRules[ParseInt(std::string(tab))] = CommonTip(row["rules"]);
}

void StoreLoader::Check(const ContentCheck& check) const {
    CheckTiers("accruingAmounts", accruingAmountsDataList);
    CheckTiers("social", socialRwdDataList);
    // Cooking is compared with the food page only, and skipped if the table has no such page.
    if (const auto food = pages.find(ShopPageDataType::Item_Page_Food); food != pages.end()) CheckCooking(food->second->items);
    for (const auto& [type, page] : pages)
        for (const ShopItemPtr& item : page->items) {
            const std::string where = "Store, " + item->id;
            if (const auto* set = dynamic_cast<const FurnShopItemDataRef*>(item.get()))
                for (const RewardItem& piece : set->rwdList) check.Reward(where, piece);
            // Goods for the game's own money are not looked up by number, so only their price is
            // checked. An enabled product of another page, furniture aside, must be found again by
            // its number: one numbered 2xx on the gift page would be sought among the crystals.
            if (const auto* good = dynamic_cast<const ItemShopItemDataRef*>(item.get())) check.Reward(where, good->GetPrice());
            else if (item->enable && type != ShopPageDataType::Item_Page_Furn && FindShopItem(item->id) != item) Log::Error(where + ": its number belongs to another page");
        }
    for (const auto& [group, config] : showGroup) check.Item("Store, showGroup " + config.refId, config.iconItemId);
    for (const char* named : {"1", "3", "4", "302", "444", "462", "467", "469"})  // screens sell these by name
        if (!FindShopItem(named)) Log::Error(std::string("Store: there is no product ") + named);
}

int FurnStoreGood::PriceOf(std::size_t pieces) const {
    // The pieces of the whole suit, by which its price is divided.
    const int all = static_cast<int>(ItemPlayerData::GetDecoSuit(suitId).size());
    // Rounds up, so that single pieces are never cheaper than their share: with 100 for nine
    // pieces, four cost (400 + 8) / 9 = 45, and all nine come to exactly 100.
    return (price.amount * static_cast<int>(pieces) + all - 1) / all;
}
namespace {
std::int64_t DayOf(const std::string& time) {            // "2026#12#1_0"
    // Only the date before the '_' counts. Fewer than three numbers make at() throw.
    const std::vector<int> date = MyStringUtil::SplitString2Int(time.substr(0, time.find('_')), '#');
    return DateUtils::DateTimeToUnix({date.at(0), date.at(1), date.at(2)});
}
}  // namespace
// 0 on the last day itself, below 0 once it is over.
int FurnStoreGood::GetActivityLastDays() const { return static_cast<int>((DayOf(endTime) - DateUtils::GetCurrDayStart()) / DateUtils::Day); }
bool FurnStoreGood::IsOpen(std::int64_t moment) const {
    // Compares whole days, so the sale is open from the start of its first day to the end of its
    // last, at whatever hour.
    const std::int64_t day = DateUtils::GetDayStart(moment);
    return DayOf(startTime) <= day && day <= DayOf(endTime);
}
// The title and the icon fall back to fixed ones when their columns are missing. The end is kept
// as text besides the base's copy because GetEndDesc needs it.
StoreShowGroupConfig::StoreShowGroupConfig(const Json& row)
    : BaseTimeChecker(readString(row, "start"), readString(row, "end")), refId(readString(row, "refId")), title(row.has("title") ? readString(row, "title") : "新年我超甜 限时礼包"),
      iconItemId(row.has("iconItemId") ? readString(row, "iconItemId") : "7_19"), end_(readString(row, "end")) {}
std::string StoreShowGroupConfig::GetEndDesc() const {
    if (end_.empty()) return "长期有效";
    // One second more turns an end at 23:59:59 on 31 January into 1 February 00:00, which reads
    // better than 23:59.
    const GameDate end = DateUtils::UnixToDataTime(DateUtils::GetTimeStampFromString(end_) + 1);
    char text[64];
    std::snprintf(text, sizeof text, "截止时间为%d月%d日 %02d:%02d", end.month, end.day, end.hour, end.minute);
    return text;
}

// --- products ---

ShopItems ShopPageDataRef::GetShopItemDic() const {
    ShopItems sold;
    std::ranges::copy_if(items, std::back_inserter(sold), IsSold);
    return sold;
}
ShopItemPtr ShopPageDataRef::Find(const std::string& id) const {
    // A product that is not enabled is treated as if it did not exist.
    const auto found = std::ranges::find_if(items, [&id](const ShopItemPtr& item) { return item->enable && item->id == id; });
    return found == items.end() ? nullptr : *found;
}

ShopItemPtr StoreLoader::GetBaseShopItem(ShopPageDataType page, const std::string& id) const {
    const ShopPagePtr known = GetShopPageData(page);
    return known ? known->Find(id) : nullptr;
}

// A product's number tells its page.
ShopItemPtr StoreLoader::FindShopItem(const std::string& itemID) const {
    // Takes the number with or without what StoreProductId strips. Only positive whole numbers of
    // up to three digits go on, so the id of a time gift such as "1_3" finds nothing here.
    const std::string id = StoreProductId(itemID);
    if (!MyStringUtil::IsStrPositiveInteger(id) || id.size() > 3) return nullptr;
    constexpr ShopPageDataType byHundred[] = {ShopPageDataType::Subscribe_Page_1, ShopPageDataType::Gift_Page_Gift, ShopPageDataType::Gift_Page_Crystal, ShopPageDataType::Gift_Page_Ticket, ShopPageDataType::Gift_Page_Limit};
    // The hundreds choose the page: "7" gives 0, the subscriptions, and "405" gives 4, the limited
    // gifts. From 500 on there is none.
    const auto hundred = static_cast<std::size_t>(ParseInt(id) / 100);
    if (hundred >= std::size(byHundred)) return nullptr;
    // Furniture shares the hundred from 100 to 199 with the plain gifts, so it has to be sorted
    // out before the table is used.
    if (hundred == 1 && IsShopItemType_Furn(id)) return GetBaseShopItem(ShopPageDataType::Item_Page_Furn, id);
    return GetBaseShopItem(byHundred[hundred], id);
}
const BaseShopItemInfo* StoreLoader::GetBaseShopItem(const std::string& itemID) const {
    // "consume_" has an underscore of its own, so the search starts behind its 8 characters. One
    // found there means a time gift, as in "consume_1_3"; "consume_007" is a product. The bare
    // pointer outlives the temporary shared one because the page still holds the product.
    return itemID.find('_', itemID.starts_with("consume_") ? 8 : 0) != std::string::npos ? static_cast<const BaseShopItemInfo*>(GetTimeGift(StoreProductId(itemID))) : FindShopItem(itemID).get();
}

// Goods for the game's own money are no business of theirs.
std::map<std::string, int> StoreLoader::ProductPrices() const {
    std::map<std::string, int> prices;
    // Keyed by PayId. Products that are not enabled, and those without a price in money, are left
    // out.
    for (const auto& [type, page] : pages)
        for (const ShopItemPtr& item : page->GetShopItemDic())
            if (!dynamic_cast<const ItemShopItemDataRef*>(item.get()) && item->GetYuan() > 0) prices[item->PayId()] = item->GetYuan();
    for (const auto& [type, gifts] : timeGiftDic)
        for (const TimeGift& gift : gifts)
            if (gift.GetYuan() > 0) prices[gift.PayId()] = gift.GetYuan();
    return prices;
}

// --- pages ---

ShopPagePtr StoreLoader::GetShopPageData(ShopPageDataType page) const {
    const auto found = pages.find(page);
    return found == pages.end() ? nullptr : found->second;
}

// Those limited gifts of a group that are on sale now.
ShopPagePtr StoreLoader::GetLimitPage(int group) const {
    const ShopPagePtr all = GetShopPageData(ShopPageDataType::Gift_Page_Limit);
    if (!all) return nullptr;
    // A new page each time, which shares the products with the full one; filtering it leaves the
    // loaded page untouched.
    auto page = std::make_shared<ShopPageDataRef>(ShopPageDataRef{all->shopPageType, {}});
    std::ranges::copy_if(all->items, std::back_inserter(page->items), [group](const ShopItemPtr& item) {
        // The cast to a reference throws on another kind, but NewItem makes only limited gifts for
        // this page.
        const auto& gift = dynamic_cast<const LimitShopItemDataRef&>(*item);
        return static_cast<int>(gift.showGroup) == group && gift.IsUnlock();
    });
    return page;
}
ShopPagePtr StoreLoader::GetShopPageData(ShopPageShowType page, int group) const {
    switch (page) {
        case ShopPageShowType::Gift_Page_DayLimit: return GetLimitPage(static_cast<int>(ShopGift_ShowGroupType::Day));
        case ShopPageShowType::Gift_Page_WeekLimitGift: return GetLimitPage(static_cast<int>(ShopGift_ShowGroupType::Week));
        case ShopPageShowType::Gift_Page_ActivityLimitGift: {
            // An activity group must have a row that is open now. Without a row there is no page,
            // whereas IsShowGroupUnlock takes a missing row as open.
            const StoreShowGroupConfig* config = GetStoreShowGroupConfig(group);
            return config && config->IsUnlock() ? GetLimitPage(group) : nullptr;
        }
        default: return GetShopPageData(GetShopPageDataType(page));
    }
}
ShopPageDataType StoreLoader::GetShopPageDataType(ShopPageShowType page) {
    switch (page) {
        case ShopPageShowType::Gift_Page_LimitGift: return ShopPageDataType::Gift_Page_Gift;
        // The three limited views share one page of data and differ only in the group that
        // GetLimitPage filters by.
        case ShopPageShowType::Gift_Page_DayLimit:
        case ShopPageShowType::Gift_Page_WeekLimitGift:
        case ShopPageShowType::Gift_Page_ActivityLimitGift: return ShopPageDataType::Gift_Page_Limit;
        default: return static_cast<ShopPageDataType>(page);
    }
}
ShopPageShowType StoreLoader::GetShopPageShowType(ShopTabShowType tab, int place) {
    constexpr ShopPageShowType limited[] = {ShopPageShowType::Gift_Page_Gift, ShopPageShowType::Gift_Page_DayLimit, ShopPageShowType::Gift_Page_WeekLimitGift, ShopPageShowType::Gift_Page_ActivityLimitGift};
    switch (tab) {
        case ShopTabShowType::Item:
        case ShopTabShowType::Furn: return static_cast<ShopPageShowType>(static_cast<int>(tab) * 100 + place);
        // A place beyond the last view shows the last one, the activity gifts.
        case ShopTabShowType::Limit: return limited[std::min(place, 3)];
        default: return place == 1 ? ShopPageShowType::Gift_Page_Ticket : ShopPageShowType::Gift_Page_Crystal;
    }
}

// What the player has enough of comes last.
void StoreLoader::SortShopItemDic(ShopItems& items, ShopPageDataType page) {
    const int tab = static_cast<int>(page) / 100;
    // Other tabs keep the order they were loaded in.
    if (tab != static_cast<int>(ShopTabDataType::Gift) && tab != static_cast<int>(ShopTabDataType::Item)) return;
    std::ranges::sort(items, {}, [](const ShopItemPtr& item) {
        const auto* good = dynamic_cast<const ItemShopItemDataRef*>(item.get());
        const RewardItem* reward = good ? good->GetFirstRwdItem() : nullptr;
        // false sorts before true, so goods still of use come first, each part by showIndex and
        // number. Products that are not item goods have false here and go by those two alone.
        return std::tuple(reward && reward->rewardType == RewardType::Item && !IsOfUse(*reward), item->showIndex, item->IntId());
    });
}

// --- offers, groups, rules ---

const std::vector<TimeGift>& StoreLoader::GetTimeGifts(TimeGiftTriggerType type) const {
    // Static, so that the reference returned for a trigger without gifts stays valid.
    static const std::vector<TimeGift> none;
    const auto found = timeGiftDic.find(type);
    return found == timeGiftDic.end() ? none : found->second;
}
const TimeGift* StoreLoader::GetTimeGift(const std::string& id) const {
    for (const auto& [type, gifts] : timeGiftDic)
        for (const TimeGift& gift : gifts)
            if (gift.refId == id) return &gift;
    return nullptr;
}

// Nor does anybody pay for clothes that all hang in the wardrobe.
bool StoreLoader::CheckGiftBuyOver(const BaseShopItemDataRef& item) {
    // A limit of 0 or below means there is none, and then only what the player owns can close the
    // offer.
    if (item.GetMaxBuyCount() > 0 && Data<StorePlayerData>().GetGiftBuyCount(item.id) >= item.GetMaxBuyCount()) return true;
    return item.IsAllOwned(Holder::Player());
}
// 0 also stands for a product without a limit, so ask CheckGiftBuyOver whether it can still be
// bought.
int StoreLoader::GetGiftLeftBuyCount(const BaseShopItemDataRef& item) { return item.GetMaxBuyCount() < 1 ? 0 : item.GetMaxBuyCount() - Data<StorePlayerData>().GetGiftBuyCount(item.id); }
bool StoreLoader::IsShopItemForContinousBuyCount(const std::string& id) const {
    const auto gift = std::dynamic_pointer_cast<const LimitShopItemDataRef>(GetBaseShopItem(ShopPageDataType::Gift_Page_Limit, id));
    return gift && gift->continuous;
}
ShopItems StoreLoader::GetAllFreeGiftItemID() const {
    ShopItems free;
    // Limited gifts come before the plain ones. Only the price is looked at: gifts already taken
    // or not open now are in the list too.
    for (const auto type : {ShopPageDataType::Gift_Page_Limit, ShopPageDataType::Gift_Page_Gift})
        if (const ShopPagePtr page = GetShopPageData(type)) std::ranges::copy_if(page->GetShopItemDic(), std::back_inserter(free), [](const ShopItemPtr& item) { return item->CheckGiftFree(); });
    return free;
}

const CommonTip* StoreLoader::GetStoreRule(int tab) const {
    const auto found = storeRules.find(tab);
    return found == storeRules.end() ? nullptr : &found->second;
}
const StoreShowGroupConfig* StoreLoader::GetStoreShowGroupConfig(int group) const {
    const StoreShowGroupConfig* last = nullptr;
    // Stops at the first period that is not over, be it running or still to come. If all are over
    // the last one is returned, and null only for a group without rows.
    for (auto [row, end] = showGroup.equal_range(group); row != end && (!last || last->IsOutDate()); ++row) last = &row->second;
    return last;
}
bool StoreLoader::IsShowGroupUnlock(int group) const {
    const StoreShowGroupConfig* config = GetStoreShowGroupConfig(group);
    // A group without a row has no time limit and counts as open.
    return !config || config->IsUnlock();
}
std::int64_t StoreLoader::GetSubmitTmLmtRwdTime() const {
    // Product 3 is the card whose time for new players counts; without it the 0 means that there
    // is no such extra.
    const auto card = GetShopItem<SubscribeShopItemDataRef>("3");
    return card ? card->tmLmtRwdTime : 0;
}
