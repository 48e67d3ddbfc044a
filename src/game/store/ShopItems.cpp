/*
 * Reads the columns of each kind of product and answers what it costs, what it holds and whether
 * it is still worth selling. The common InitData reads what all products share and then hands the
 * row to the _InitData of its kind. The rules about owned things work on GetRwdList, so they
 * follow whatever the kind returns there. For a limited gift that list, the description and the id
 * depend on which of its activities is running at the moment of the call.
 */
#include "game/store/ShopItems.h"

#include <algorithm>
#include <functional>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/ItemType.h"
#include "core/JsonReaders.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"
#include "game/store/StoreLoader.h"

using namespace MyJsonUtils;

namespace {
bool IsCrystals(const RewardItem& reward) { return reward.rewardItemID == Const::CrystalId; }
// Adds up amounts, while ThingsIn counts entries: 60 crystals and 5 of one thing give 60 and 1.
int CrystalsIn(const std::vector<RewardItem>& rewards) {
    int sum = 0;
    for (const RewardItem& reward : rewards) sum += IsCrystals(reward) ? reward.rewardItemNum : 0;
    return sum;
}
int ThingsIn(const std::vector<RewardItem>& rewards) { return static_cast<int>(std::ranges::count_if(rewards, std::not_fn(IsCrystals))); }
}  // namespace

void BaseShopItemDataRef::InitData(const Json& row, std::string itemId, ShopPageDataType page) {
    id = std::move(itemId);
    shopPageType = page;
    // Page 204 / 100 gives tab 2, so the numbers of the two enums must keep fitting together.
    shopTabType = static_cast<ShopTabDataType>(static_cast<int>(page) / 100);
    cost = readString(row, "cost");
    describe = readString(row, "describe");
    icon = readString(row, "icon");
    mark = readString(row, "mark");
    showIndex = readInt(row, "showIndex");
    enable = readBool(row, "enable", true);
    // Comes last, so the columns of the kind can rely on id, page and cost being set.
    _InitData(row);
}
std::string BaseShopItemDataRef::FullId() const { return std::to_string(static_cast<int>(shopTabType)) + "#" + id; }
// Pads to three digits: "7" becomes "consume_007", "405" stays as it is. The min keeps the
// unsigned subtraction from wrapping round for an id of more than three characters.
std::string BaseShopItemDataRef::PayId() const { return "consume_" + std::string(3 - std::min<std::size_t>(id.size(), 3), '0') + id; }
int BaseShopItemDataRef::IntId() const { return std::atoi(id.c_str()); }
bool BaseShopItemDataRef::CheckGiftFree() const { return GetYuan() < 1 && GetCostCrystal() < 1; }
int BaseShopItemDataRef::GetCostCrystal() const { return CrystalsIn(GetCostItem()); }

bool BaseShopItemDataRef::IsAllOwned(const Holder& holder) const {
    const std::vector<RewardItem> rewards = GetRwdList();
    const int crystals = CrystalsIn(rewards);
    const auto isThere = [&holder](const RewardItem& reward) {
        const Item* item = reward.GetRwdItem();
        // Counts as there only if it is a thing of which one can have a single one, or a garden
        // decoration, and no room is left for more.
        return item && (item->maxCount == 1 || item->itemType == ItemType::GardenDeco) && RoomFor(*item, holder) == 0;
    };
    // A pack of crystals alone never counts as owned. With things in it, 6 yuan are worth 60
    // crystals: a pack with 50 closes once the things are there, one with 60 stays open because
    // the crystals alone pay for it.
    return ThingsIn(rewards) > 0 && (crystals == 0 || crystals < GetYuan() * crystalsAYuan) && std::ranges::all_of(rewards, [&](const RewardItem& reward) { return IsCrystals(reward) || isThere(reward); });
}
int BaseShopItemDataRef::WorthOfOwned() const {
    const std::vector<RewardItem> rewards = GetRwdList();
    const int things = ThingsIn(rewards);
    // Spreads the part of the price that the crystals don't cover: 30 yuan with 100 crystals and
    // two things gives (300 - 100) / 2 = 100 for each. worthOfOwned is the least, also when the
    // crystals exceed the price, and the check for no things avoids a division by zero.
    return things == 0 ? worthOfOwned : std::max(worthOfOwned, (GetYuan() * crystalsAYuan - CrystalsIn(rewards)) / things);
}
// Fitting puts crystals in place of what is of no use; taking away those that the pack holds
// anyway leaves only the replacement.
int BaseShopItemDataRef::GetCrystalsInstead(const Holder& holder) const { return CrystalsIn(Fitting(GetRwdList(), holder, WorthOfOwned())) - CrystalsIn(GetRwdList()); }

void GiftShopItemDataRef::_InitData(const Json& row) {
    buyNum = readInt(row, "buyNum");
    refreshType = ReadEnum<ShopGift_RefreshType>(row, "refreshType");
    rwdList = ReadRewardItemList(row, "rewardList");
}

void PackShopItemDataRef::_InitData(const Json& row) {
    firstRwdList = ReadRewardItemList(row, "firstBuyRwd");
    othersRwdList = ReadRewardItemList(row, "othersBuyRwd");
    nameIconID = readString(row, "nameIconID");
}
void CrystalShopItemDataRef::_InitData(const Json& row) {
    PackShopItemDataRef::_InitData(row);
    crystalNum = readInt(row, "crystalNum");
}
void TicketShopItemDataRef::_InitData(const Json& row) {
    PackShopItemDataRef::_InitData(row);
    ticketNum = readInt(row, "ticketNum");
}
RewardItem CrystalShopItemDataRef::GetMainGood() const { return {RewardType::Item, Const::CrystalId, crystalNum}; }
RewardItem TicketShopItemDataRef::GetMainGood() const { return {RewardType::Item, Const::NormalTicketId, ticketNum}; }

LimitGiftSubActivityConfig::LimitGiftSubActivityConfig(const Json& row)
    : BaseTimeChecker(readString(row, "startTime"), readString(row, "endTime")), refId(readString(row, "refId")), activityId(readString(row, "activityId")),
      describe(readString(row, "describe")), rewardList(ReadRewardItemList(row, "rewardList")) {}

void LimitShopItemDataRef::_InitData(const Json& row) {
    buyNum = readInt(row, "buyNum");
    showGroup = ReadEnum<ShopGift_ShowGroupType>(row, "showGroup");
    refreshType = ReadEnum<ShopGift_RefreshType>(row, "refreshType");
    continuous = readInt(row, "continuous") != 0;
    costItem = ReadRewardItemList(row, "costItem");
    rwdList = ReadRewardItemList(row, "rewardList");
    for (const auto& [key, config] : row["activityGiftConfig"].members()) subActivities.emplace_back(config);
}
const LimitGiftSubActivityConfig* LimitShopItemDataRef::GetEnableSubActivity() const {
    // The first open one in the order of the table wins if several run at once. The pointer leads
    // into this product's own list, so it is valid only as long as the product is.
    const auto open = std::ranges::find_if(subActivities, &LimitGiftSubActivityConfig::IsUnlock);
    return open == subActivities.end() ? nullptr : &*open;
}
// A gift with activities goes by their times alone; its showGroup is asked only when it has none.
bool LimitShopItemDataRef::IsUnlock() const { return IsSubActivityGift() ? GetEnableSubActivity() != nullptr : Table<StoreLoader>().IsShowGroupUnlock(static_cast<int>(showGroup)); }
std::string LimitShopItemDataRef::GetDescribe() const {
    const auto* running = GetEnableSubActivity();
    return running ? running->describe : describe;
}
std::string LimitShopItemDataRef::Id_SubActivity() const {
    const auto* running = GetEnableSubActivity();
    // Gift "405" during activity "12" becomes "405_12"; with none running it is the plain id.
    return running ? id + "_" + running->activityId : id;
}
std::vector<RewardItem> LimitShopItemDataRef::GetRwdList() const {
    if (!IsSubActivityGift()) return rwdList;
    const auto* running = GetEnableSubActivity();
    // Between its activities such a gift holds nothing, and rwdList is not used in its place.
    return running ? running->rewardList : std::vector<RewardItem>();
}

void ItemShopItemDataRef::_InitData(const Json& row) { rwdList = ReadRewardItemList(row, "rewardList"); }
RewardItem ItemShopItemDataRef::GetPrice() const {
    const std::size_t cut = cost.find('#');
    // "2_2#30" is split into item "2_2" and amount 30. Without a '#' the whole text is the item
    // and the amount is 0.
    return {RewardType::Item, cost.substr(0, cut), cut == std::string::npos ? 0 : ParseInt(cost.substr(cut + 1))};
}

void FurnShopItemDataRef::_InitData(const Json& row) {
    resId = readInt(row, "resId");
    crystal = readInt(row, "crystal");
    catId = readInt(row, "catId");
    suitId = readInt(row, "suitId");
    titleId = readString(row, "titleId");
    constexpr int pieces = 9;
    const std::string furniture = std::to_string(static_cast<int>(ItemType::Furniture)) + "_";
    // Suit 12 gets the pieces 121 to 129, each behind the number of the furniture type. The last
    // digit is the piece, which leaves room for nine at most.
    for (int piece = 1; piece <= pieces; ++piece) rwdList.emplace_back(RewardType::Item, furniture + std::to_string(suitId * 10 + piece), 1);
    rwdList.emplace_back(RewardType::Item, titleId, 1);
}

void SubscribeShopItemDataRef::_InitData(const Json& row) {
    subscribeType = ReadEnum<SubscribeType>(row, "subscribe");
    addDay = readInt(row, "addDay");
    maxDay = readInt(row, "maxDay");
    firstRwdList = ReadRewardItemList(row, "firstRewardList");
    rewardList = ReadRewardItemList(row, "rewardList");
    tmLmtRwdList = ReadRewardItemList(row, "tmLmtRwdList");
    tmLmtRwdTime = readLong(row, "tmLmtRwdTime");
    rules = CommonTip(row["rules"]);
}

// triggerType and weight are worked out from the member refId, so refId has to stay declared
// before them in the struct.
TimeGift::TimeGift(const Json& row)
    : BaseShopItemInfo(readString(row, "cost"), readString(row, "describe")), refId(readString(row, "refId")), triggerType(TriggerOf(refId)), weight(WeightOf(refId)),
      rewardList(ReadRewardItemList(row, "rewardList")), time(readInt(row, "time")), rightIconIndex(readString(row, "rightIconIndex")), bgIndex(readString(row, "BGIndex")),
      leftIconIndex(readInt(row, "leftIconIndex")) {}
// For "1_3" this gives trigger 1, and WeightOf gives 3.
TimeGiftTriggerType TimeGift::TriggerOf(const std::string& id) { return static_cast<TimeGiftTriggerType>(ParseInt(id.substr(0, id.find('_')))); }
int TimeGift::WeightOf(const std::string& id) { return ParseInt(id.substr(id.find('_') + 1)); }
