/*
 * Turns the tables of guests, publicity, invitations and orders into records that are looked up by
 * kind, page or level. LoadGameObjectData resets the loader and fills it; after that the queries
 * read it, joined where needed with what the player has met or owns. Percentages are divided by
 * 100 while reading, so the cost methods only multiply and cut off the fraction. Lookups that find
 * nothing answer with null, zero or an empty value, while TurnCustomContent throws. Check goes
 * over the loaded records and logs content that doesn't fit together.
 */
#include "game/guests/CustomLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/collect/CollectGameLoader.h"
#include "game/guests/GuestPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::ParseFloat;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// Added to the weight of each liked good, which evens them out: 10 and 30 in the table become 60
// and 80.
constexpr float baseWeight = 50;

int FirstPrice(const Json& row, const char* name) {
    const std::vector<RewardItem> price = MyJsonUtils::ReadRewardItemList(row, name);
    return price.empty() ? 0 : price[0].rewardItemNum;
}
}  // namespace

// --- the records ---

std::string CustomData::GetRandomSpeak(const std::string& last) const {
    // Works on a copy, since the last line is struck out before the draw and the table must keep
    // it.
    OrderedMap<std::string, float> lines = allSpeakDic;
    lines.Erase(last);
    return CommonUtils::GetRandomDataFromWeightList(lines).value_or("");
}
int CustomData::GetCost(const std::string& itemID, int price) const {
    const ShoppingPow* liked = shoppingPowDic.Find(itemID);
    // With a share of 0.2 and a price of 99, 19.8 becomes 19.
    return liked ? static_cast<int>(liked->itemPercent * static_cast<float>(price)) : 0;
}
std::vector<std::string> CustomData::GetOrderList() const {
    std::vector<std::string> goods;
    for (const auto& [itemID, liked] : shoppingPowDic) goods.push_back(itemID);
    return goods;
}
int PublicityData::GetCost(int customType, int cost) const {
    const auto share = customPowDic.find(customType);
    return share == customPowDic.end() ? 0 : static_cast<int>(share->second * static_cast<float>(cost));
}

// --- the table ---

const CustomData* CustomLoader::Find(int type) {
    const auto* table = FindTable<CustomLoader>();
    return table ? table->GetCustomData(type) : nullptr;
}

// The reset comes first because orderPools is only appended to: a second load would otherwise keep
// the old pools beside the new ones.
void CustomLoader::LoadGameObjectData(const Json& data) {
    *this = CustomLoader();
    ReadGuests(Rows(data, "custom"));
    for (const auto& [key, row] : Rows(data, "publicityItem").members()) {
        const auto type = MyJsonUtils::ReadEnum<PublicityTypeEnum>(row, "refId");
        PublicityData& publicity = publicityDataDic[type];
        // The whole record is replaced, with no shares, so a repeated refId doesn't inherit those
        // of the earlier row.
        publicity = {type, readInt(row, "resID"), readString(row, "name"), readString(row, "describe"), {}};
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "customPow")) {  // "3#20": a kind of guest, percent
            const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
            publicity.customPowDic[MyJsonUtils::ParseInt(fields[0])] = ParseFloat(fields.at(1)) / 100;
        }
    }
    ReadOrders(data);
    // Only the first row is used; with no row the three values stay 0.
    if (const Json& invite = Rows(data, "invite"); !invite.empty()) {
        const Json& row = invite.members().front().value;
        InviteSkipWinReq = readInt(row, "quickChallengeWinReq");
        InviteSkipCost = FirstPrice(row, "quickChallenge");
        InviteRefreshCost = FirstPrice(row, "refreshCost");
    }
}

void CustomLoader::ReadGuests(const Json& rows) {
    for (const auto& [key, row] : rows.members()) {
        CustomData guest;
        guest.customType = readInt(row, "refId");
        guest.resID = readInt(row, "resID");
        guest.name = readString(row, "name");
        guest.describe = readString(row, "describe");
        guest.baseCost = readInt(row, "baseCost");
        guest.level = MyStringUtil::GetCommonLevelByString(readString(row, "level"));
        guest.isMan = readInt(row, "gender") == 0;
        guest.allDesList = MyJsonUtils::ReadStringList(row, "descibeList");
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "shoppingList")) {  // "8_5#20#10": an item, percent, weight
            const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
            // "8_5#20#10" gives item 8_5 a share of 0.2 and a weight of 60.
            guest.shoppingPowDic.Set(fields[0], {ParseFloat(fields.at(1)) / 100, ParseFloat(fields.at(2)) + baseWeight});
        }
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "speakList")) {     // "你好#3": a line, and perhaps its weight
            const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
            guest.allSpeakDic.Set(fields[0], fields.size() > 1 ? ParseFloat(fields[1]) : 1);
        }
        // Kept above the highest kind: after kind 12 it is at least 13. It lives outside the
        // loader, so the reset doesn't lower it.
        CommonUtils::MaxCustomTypeNum = std::max(CommonUtils::MaxCustomTypeNum, guest.customType + 1);
        customDataDic.Set(guest.customType, std::move(guest));
    }
}

// The level text of an orderItem row is the key that GetOrderItemReqNum later takes from the item,
// so both must be written alike. The pools keep the order of their rows, which decides between
// pools of equal reach.
void CustomLoader::ReadOrders(const Json& data) {
    for (const auto& [key, row] : Rows(data, "customerOrder").members())
        dic_customerOrder[MyJsonUtils::ReadEnum<CustomerOrderType>(row, "refId")] = MyJsonUtils::ReadRewardItemList(row, "rwd");
    for (const auto& [key, row] : Rows(data, "orderPool").members())
        orderPools.push_back({readInt(row, "refId"), readInt(row, "capter"), readInt(row, "materialPercent"), MyJsonUtils::ReadStringList(row, "pool"),
                              MyJsonUtils::ReadStringList(row, "materialPool")});
    for (const auto& [key, row] : Rows(data, "orderItem").members())
        orderCounts[readString(row, "level")] = {{CustomerOrderType::S, readInt(row, "num_S")}, {CustomerOrderType::L, readInt(row, "num_L")},
                                                 {CustomerOrderType::C, readInt(row, "num_C")}, {CustomerOrderType::M, readInt(row, "num_M")}};
}

const PublicityData* CustomLoader::GetPublicityData(PublicityTypeEnum type) const {
    const auto found = publicityDataDic.find(type);
    return found == publicityDataDic.end() ? nullptr : &found->second;
}
std::vector<int> CustomLoader::GetAllUnlockCustomData() const {
    const auto& met = Data<GuestPlayerData>();
    std::vector<int> types;
    for (const auto& [type, guest] : customDataDic)
        if (met.IsGuestUnlock(type)) types.push_back(type);
    return types;
}
std::string CustomLoader::GetAnUnsaleOrder(const std::vector<std::string>& onSale, int type) const {
    const auto& bag = Data<ItemPlayerData>();
    // A good counts as missing when it isn't on sale or when none is left in the bag. If A is on
    // sale with 3 left and B on sale with 0, the answer is B. An unknown kind falls through to the
    // empty text.
    if (const CustomData* guest = GetCustomData(type))
        for (const std::string& good : guest->GetOrderList())
            if (std::find(onSale.begin(), onSale.end(), good) == onSale.end() || bag.GetItemAmount(good) == 0) return good;
    return "";
}

// The first one that reaches that far (of equal ones the later), else the one that reaches farthest.
const CustomerOrderLimitConfigData* CustomLoader::GetOrderPoolPoolAtPage(int page) const {
    const CustomerOrderLimitConfigData *reaching = nullptr, *farthest = nullptr;
    for (const auto& pool : orderPools) {
        // With pools that reach to 5, 10 and 10, page 3 gets the first and page 7 the last. No
        // pool reaches page 12, so it gets the first of the two tens, as only a greater capter
        // replaces farthest.
        if (!farthest || pool.capter > farthest->capter) farthest = &pool;
        if (pool.capter >= page && (!reaching || pool.capter <= reaching->capter)) reaching = &pool;
    }
    return reaching ? reaching : farthest;
}
int CustomLoader::GetOrderItemReqNum(CustomerOrderType order, const std::string& itemID) const {
    const Item* item = Table<AdvBonusLoader>().Find(itemID);
    const auto counts = orderCounts.find(item ? item->GetLevelString() : "");
    // The comma logs the warning and then returns 0; a known level that lacks this kind of order
    // gives 0 silently below.
    if (counts == orderCounts.end()) return Log::Warning("Custom: orders don't know the level of " + itemID), 0;
    const auto count = counts->second.find(order);
    return count == counts->second.end() ? 0 : count->second;
}
const std::vector<RewardItem>& CustomLoader::GetOrderReward(CustomerOrderType order) const {
    // Returned by reference, so the empty answer has to outlive the call.
    static const std::vector<RewardItem> none;
    const auto found = dic_customerOrder.find(order);
    return found == dic_customerOrder.end() ? none : found->second;
}

void CustomLoader::Check(const ContentCheck& check) const {
    for (const auto& [type, guest] : customDataDic) {
        if (guest.shoppingPowDic.Size() < 2) Log::Error("Custom: guest " + guest.name + " likes less than two goods");
        for (const std::string& good : guest.GetOrderList()) check.Item("Custom, " + guest.name, good);
    }
    // Tries each page and compares addresses, so the pool must be the element of orderPools
    // itself, not a copy. Of two pools with the same capter the earlier one is reported, unless it
    // reaches farthest and there are pages beyond it.
    const auto isReached = [this, pages = Table<CollectGameLoader>().GetPageLength(CollectType::Main)](const CustomerOrderLimitConfigData& pool) {
        for (int page = 1; page <= pages; ++page)
            if (GetOrderPoolPoolAtPage(page) == &pool) return true;
        return false;
    };
    for (const auto& pool : orderPools)
        if (!isReached(pool)) Log::Error("Custom: no page of the collect game asks for order pool " + std::to_string(pool.refId));
    for (const auto& pool : orderPools)
        for (const auto* items : {&pool.pool, &pool.materialPool})
            for (const std::string& itemID : *items) {
                check.Item("Custom, order pool " + std::to_string(pool.refId), itemID);
                if (GetOrderItemReqNum(CustomerOrderType::S, itemID) < 2) Log::Error("Custom: an order of " + itemID + " would be free for new players");
            }
}

std::string CommonUtils::TurnCustomContent(std::string content, int subCustomer, int atkType, int atkVal) {
    constexpr const char* attributes[] = {" 魅力 ", " 力量 ", " 敏捷 ", " 智慧 "};
    const CustomData* customer = CustomLoader::Find(subCustomer);
    if (!customer) throw std::runtime_error("there is no customer " + std::to_string(subCustomer));
    MyStringUtil::ReplaceAll(content, "$$$", " " + customer->name + " ");
    // Type 1 with value 5 becomes " 力量 5 "; a type outside 0 to 3 leaves only the number and the
    // space after it.
    MyStringUtil::ReplaceAll(content, "&&&", (atkType >= 0 && atkType < 4 ? attributes[atkType] : "") + std::to_string(atkVal) + " ");
    return content;
}
