/*
 * Turns the farm's table into maps that the farm's panels look things up in. Loading starts from
 * an empty loader and goes through the table section by section, with a small reader for the
 * larger kinds of row. The lists of orders by area hold pointers into orders, so they are built
 * after all orders are in. Check goes over the loaded maps and logs gaps, while the getters answer
 * a failed lookup with null, zero or an empty object.
 */
#include "game/farm/FarmLoader.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;
using MyStringUtil::SplitString2Int;

namespace {
constexpr std::size_t catsOfOrder = 3, rewardsOfOrder = 4;  // as many as a card has room for

FarmLoader::LvUpReqData ReadLvUpReq(const Json& row) {
    // The key joins area and level: "1_3" is what area 1 needs to get from level 3 to level 4. A
    // key without both parts throws.
    const std::vector<int> key = SplitString2Int(readString(row, "refId"), '_');
    FarmLoader::LvUpReqData req{static_cast<FarmAreaType>(key.at(0)), key.at(1), readInt(row, "upLvRate"),
                                MyJsonUtils::ReadRewardItemList(row, "materialReq"), {}};
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "lvUpMaterial")) {
        // Each entry joins an item and its rate with "#". It is matched with the required
        // materials to carry their amount along; an item that isn't required is passed over.
        const std::vector<std::string> more = MyStringUtil::Split(text, '#');
        for (const RewardItem& material : req.upLevelMatReqs)
            if (material.rewardItemID == more[0]) req.upLevelMatRateReqs.push_back({material, MyJsonUtils::ParseInt(more.at(1))});
    }
    return req;
}

FarmLoader::OrderData ReadOrder(const Json& row) {
    FarmLoader::OrderData order;
    order.id = readString(row, "refId");
    order.name = readString(row, "name");
    order.area = MyJsonUtils::ReadEnum<FarmAreaType>(row, "area");
    order.level = MyStringUtil::GetCommonLevelByString(readString(row, "rank"));
    order.rwd = MyJsonUtils::ReadRewardItemList(row, "rwd");
    order.costTime = DayTimeConfig::GetTimeSpan(readString(row, "costTime"));
    order.costMoney = readInt(row, "costMoney");
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "catReq")) {
        const std::vector<int> req = SplitString2Int(text, '#');
        order.catReqs.push_back({req.at(0), req.at(1)});
    }
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "lvReq")) {
        // The first number tells whose level is meant: 0 is the camp, anything else the order's
        // own area. So "0#3" asks for camp level 3, and a level that isn't named stays 0.
        const std::vector<int> req = SplitString2Int(text, '#');
        (req.at(0) == 0 ? order.campLvReq : order.areaLvReq) = req.at(1);
    }
    return order;
}

FarmLoader::CampLvData ReadCamp(const Json& row) {
    FarmLoader::CampLvData camp;
    camp.orderMax = readInt(row, "ordersAmount");
    camp.exMoney = readInt(row, "exMoney");
    camp.areaLvMax = readInt(row, "areaLvMax");
    camp.areaUnlock = MyJsonUtils::ReadEnum<FarmAreaType>(row, "areaUnlock");
    const std::vector<int> more = SplitString2Int(readString(row, "exReward"), '#');
    camp.exReward_min = more.at(0);
    camp.exReward_max = more.at(1);
    for (const std::string& text : MyJsonUtils::ReadStringList(row, "areaMatAmount")) {
        // Area and amount. An area that isn't named gets no entry and counts as 0 in
        // GetAreaMatMax.
        const std::vector<int> share = SplitString2Int(text, '#');
        camp.matMax[static_cast<FarmAreaType>(share.at(0))] = share.at(1);
    }
    return camp;
}
}  // namespace

// Replaces all that was loaded before. Pointers handed out earlier, such as those of GetLvUpReq,
// are dead afterwards.
void FarmLoader::LoadGameObjectData(const Json& data) {
    *this = FarmLoader();
    for (const auto& [key, row] : Rows(data, "upLvReqData").members()) {
        const LvUpReqData req = ReadLvUpReq(row);
        lvUpReqDic[{req.area, req.lv}] = req;
    }
    const Json& ticket = Rows(data, "ordersTicket")["1"];
    speedUp = {readInt(ticket, "maxTicket"), readInt(ticket, "accTime"), MyJsonUtils::ReadRewardItemList(ticket, "accCost")};
    for (const auto& [key, row] : Rows(data, "orders").members()) orders.Set(std::string(key), ReadOrder(row));
    // A pass of its own: the pointers are taken when no further insert can move the orders.
    for (const auto& [id, order] : orders) orderDataDic[order.area].push_back(&order);
    for (const auto& [key, row] : Rows(data, "campLvData").members()) {
        const int lv = readInt(row, "lv");
        const CampLvData& camp = campLvDataDic[lv] = ReadCamp(row);
        // A row that names the camp unlocks nothing. If two levels name the same area, the row
        // read later counts.
        if (camp.areaUnlock != FarmAreaType::Camp) areaUnlockLvDic[camp.areaUnlock] = lv;
    }
    for (const auto& [key, row] : Rows(data, "areaLvData").members()) {
        // The key is area and level again: "2_5" is area 2 at level 5.
        const std::vector<int> place = SplitString2Int(std::string(key), '_');
        areaMatMax[{static_cast<FarmAreaType>(place.at(0)), place.at(1)}] = readInt(row, "areaMatAmount");
    }
}

void FarmLoader::Check(const ContentCheck& check) const {
    const auto missing = [](const std::string& what) { Log::Error("Farm: " + what); };
    for (const FarmAreaType area : farmAreas) {
        const std::string name = FarmRefUtils::GetName(area);
        // The top level is left out, as nothing has to lead further from there.
        for (int lv = 1; lv < CampMaxLv(); ++lv)
            if (!GetLvUpReq(area, lv)) missing(name + " can't leave level " + std::to_string(lv));
        // The camp needs neither a level that unlocks it nor room of its own.
        if (area == FarmAreaType::Camp) continue;
        if (!areaUnlockLvDic.contains(area)) missing("nothing unlocks " + name);
        for (int lv = 1; lv <= CampMaxLv(); ++lv)
            if (!areaMatMax.contains({area, lv})) missing(name + " has no level " + std::to_string(lv));
    }
    // CampMaxLv is only the highest level found, so there may be gaps below it.
    for (int lv = 1; lv <= CampMaxLv(); ++lv)
        if (!campLvDataDic.contains(lv)) missing("the camp has no level " + std::to_string(lv));
    // An order needs one to three cats, one to four rewards and at least one second.
    for (const auto& [id, order] : orders)
        if (order.catReqs.empty() || order.catReqs.size() > catsOfOrder || order.rwd.empty() || order.rwd.size() > rewardsOfOrder || order.costTime < 1)
            missing("order " + id + " doesn't fit on its card");
    for (const RewardItem& cost : speedUp.accCost) check.Reward("Farm, accCost", cost);
}

const FarmLoader::CampLvData& FarmLoader::GetCampLvData(int lv) const {
    // Static, because a reference to it is returned.
    static const CampLvData none;
    const auto found = campLvDataDic.find(lv);
    return found == campLvDataDic.end() ? none : found->second;
}
const FarmLoader::LvUpReqData* FarmLoader::GetLvUpReq(FarmAreaType area, int lv) const {
    const auto found = lvUpReqDic.find({area, lv});
    return found == lvUpReqDic.end() ? nullptr : &found->second;
}
const FarmLoader::OrderData* FarmLoader::GetOrder(const std::string& id) const { return orders.Find(id); }
const std::vector<const FarmLoader::OrderData*>& FarmLoader::GetOrders(FarmAreaType area) const {
    static const std::vector<const OrderData*> none;
    const auto found = orderDataDic.find(area);
    return found == orderDataDic.end() ? none : found->second;
}
bool FarmLoader::IsUnlockedAt(FarmAreaType area, int campLv) const {
    // An area that no level unlocks is never open here. That includes the camp, which loading
    // keeps out of this map.
    const auto found = areaUnlockLvDic.find(area);
    return found != areaUnlockLvDic.end() && campLv >= found->second;
}
int FarmLoader::GetAreaMatMax(FarmAreaType area, int campLv, int areaLv) const {
    const CampLvData& camp = GetCampLvData(campLv);
    const auto share = camp.matMax.find(area);
    const auto own = areaMatMax.find({area, areaLv});
    // Two parts are added: 100 from the camp's level and 50 from the area's own make 150. A
    // missing part counts as 0.
    return (share == camp.matMax.end() ? 0 : share->second) + (own == areaMatMax.end() ? 0 : own->second);
}

bool FarmLoader::LvUpReqData::HasMaterials() const {
    const auto& bag = Data<ItemPlayerData>();
    // Each material is compared by itself; with none required the answer is yes.
    return std::all_of(upLevelMatReqs.begin(), upLevelMatReqs.end(),
                       [&](const RewardItem& need) { return bag.GetItemAmount(need.rewardItemID) >= need.rewardItemNum; });
}

std::string FarmRefUtils::GetName(FarmAreaType area) {
    // The order must be that of FarmAreaType, whose value is the index. A value outside gives an
    // empty name.
    constexpr const char* names[] = {"营地", "采集区", "钓鱼区", "采矿区", "畜牧区"};
    const auto index = static_cast<std::size_t>(area);
    return index < std::size(names) ? names[index] : "";
}
FarmAreaType FarmRefUtils::AreaOf(const std::string& itemID) {
    // Reads the digits in front, so an ID such as "7_12" gives 7. The item types from Crop to
    // FarmAnimal become the areas from 1 on, which needs both enums to keep the same order; any
    // other type gives the camp.
    const int type = std::atoi(itemID.c_str()), first = static_cast<int>(ItemType::Crop);
    return type < first || type > static_cast<int>(ItemType::FarmAnimal) ? FarmAreaType::Camp : static_cast<FarmAreaType>(type - first + 1);
}
