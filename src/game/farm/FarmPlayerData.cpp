/*
 * Keeps the client's copy of the farm in line with the server. A snapshot fills it through ToRead;
 * afterwards each Req method sends its request through Ask, together with an `apply` that changes
 * the copy once the reply's state allows it. Orders store only their start and how often they were
 * sped up, and everything about time is worked out from these and the clock on demand. Whatever
 * adds, removes or shortens an order after the snapshot must end with RefreshRd, because the red
 * dot follows the earliest end.
 */
#include "game/farm/FarmPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"

namespace {
constexpr int LvUp = 3108, OrderStart = 3141, OrderFinish = 3142, OrderSpeedUp = 3143, OrderCancel = 3144, OrderFinishAll = 3145, DealInventory = 3151;
constexpr int attemptFailed = 2;                             // of a level-up: the chance was against it

}  // namespace

// --- a running order ---

FarmPlayerData::ProgressOrderData::ProgressOrderData(const FarmLoader::OrderData& order, std::vector<int> members, std::int64_t start, int accelerated)
    : refData(&order), cats(std::move(members)), startTime(start), accAmount(accelerated) {
    // One walk for each cat, at the same index. The loop counts `cats`, since `members` has been
    // moved from by now.
    for (std::size_t i = 0; i < cats.size(); ++i)
        walks.push_back({static_cast<float>(Random::Range(-200, 200)), static_cast<float>(Random::Range(10, 50)), Random::Range(0, 10) > 5});
}
// Each speed-up takes accTime off, so raising accAmount is enough to bring the end forward. With a
// costTime of 3600, an accTime of 1800 and three speed-ups the result is -1800. The product is
// made in 64 bits so that it can't overflow an int.
std::int64_t FarmPlayerData::ProgressOrderData::Duration() const { return refData->costTime - std::int64_t{accAmount} * Table<FarmLoader>().speedUp.accTime; }
// Strictly later than the end: started at 1000 with a duration of 600, an order isn't complete at
// 1600 but is at 1601.
bool FarmPlayerData::ProgressOrderData::IsComplete() const { return DateUtils::GetNowTimeUnix() - startTime > Duration(); }
int FarmPlayerData::ProgressOrderData::Progress() const {
    const std::int64_t passed = DateUtils::GetNowTimeUnix() - startTime;
    // A duration of zero would divide by zero and a negative one would turn the sign, so both
    // count as 100. The clamp covers a clock behind the start and an order long done: 900 of 600
    // gives 150, cut to 100. At exactly 600 this says 100 while IsComplete is still false.
    return Duration() <= 0 ? 100 : static_cast<int>(std::clamp<std::int64_t>(passed * 100 / Duration(), 0, 100));
}

// --- the snapshot ---

void FarmPlayerData::InitData() {
    TellCatsAtWork(PlayerDataKind::Farm, [this](CatStates& states) {
        for (const ProgressOrderData& order : progressOrders)
            for (const int catId : order.cats) states[catId] = GetCatOrderStatus(order.refData->area);
    });
}

// Replaces what was there rather than merging: both level maps start anew with the camp alone,
// then areaData adds its areas, and the warehouse and the orders are emptied before they are read.
// Pointers from FindProgress don't survive this.
void FarmPlayerData::ToRead(const Json& snapshot) {
    const Json &farm = snapshot["farmPlayerData"], &camp = farm["farmData"];
    areaLvDic = {{FarmAreaType::Camp, camp["farmLevel"].i32()}};
    areaExLvUpRateDic = {{FarmAreaType::Camp, camp["farmExLvUpRate"].i32()}};
    MyJsonUtils::EachRecord(farm["areaData"], [this](const Json& record) {
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        const auto area = static_cast<FarmAreaType>(fields.at(0));
        areaLvDic[area] = fields.at(1);
        areaExLvUpRateDic[area] = fields.at(2);
    });
    inventory.Clear();
    MyJsonUtils::EachRecord(camp["farmInventory"], [this](const Json& record) {
        const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
        inventory[fields.at(0)] = MyJsonUtils::ParseInt(fields.at(1));
    });
    progressOrders.clear();
    MyJsonUtils::EachRecord(farm["catsOnDuty"], [this](const Json& record) { ReadOrder(record.str()); });
    currOrderSpeedUpTicket = farm["accChance"].i32();
}
void FarmPlayerData::ReadOrder(const std::string& record) {  // "1_3#5_12#1700000000#1"
    // '#' has to be split first, because '_' occurs within the id and between the cats: the sample
    // is order 1_3 with cats 5 and 12, sped up once.
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    const FarmLoader::OrderData* order = Table<FarmLoader>().GetOrder(fields.at(0));
    if (!order) return Log::Warning("Farm: an order that the table doesn't know: " + record);
    progressOrders.emplace_back(*order, MyStringUtil::SplitString2Int(fields.at(1), '_'), std::stoll(fields.at(2)), MyJsonUtils::ParseInt(fields.at(3)));
}
void FarmPlayerData::ResetDayilyData() {
    if (const auto* table = FindTable<FarmLoader>()) currOrderSpeedUpTicket = table->speedUp.maxTicket;
}

void FarmPlayerData::Ask(const Json& request, ReplyChange apply, const Owner& owner, ReplyCall success, ReplyCall fail) {
    ReqForModule(this, request, std::move(apply), owner, std::move(success), std::move(fail));
}

// --- levels ---

int FarmPlayerData::Of(const Levels& levels, FarmAreaType area) {
    const auto found = levels.find(area);
    return found == levels.end() ? 0 : found->second;
}
const FarmLoader::LvUpReqData* FarmPlayerData::GetLvUpReq(FarmAreaType area) const { return Table<FarmLoader>().GetLvUpReq(area, GetLevel(area)); }
bool FarmPlayerData::IsAtCampLimit(FarmAreaType area) const {
    // The camp's level sets the limit for the others, so the camp itself is exempt. With an
    // areaLvMax of 5, an area at 5 has reached it.
    return area != FarmAreaType::Camp && GetLevel(area) >= Table<FarmLoader>().GetCampLvData(GetLevel(FarmAreaType::Camp)).areaLvMax;
}
bool FarmPlayerData::CanLvUp(FarmAreaType area) const {
    const FarmLoader::LvUpReqData* req = GetLvUpReq(area);
    return req && req->HasMaterials() && !IsAtCampLimit(area);
}
int FarmPlayerData::GetMaxOrderAmount() const { return Table<FarmLoader>().GetCampLvData(GetLevel(FarmAreaType::Camp)).orderMax; }

void FarmPlayerData::ReqLvUp(FarmAreaType area, const std::vector<RewardItem>& exMat, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json materials = Json::array();
    for (const RewardItem& material : exMat) materials.push(material.GetRewardStr());
    // State 1 stores the new level and rate; a failed attempt stores only the rate, and other
    // states change nothing. The camp's level must be in the map before UnlockAreas, which reads
    // it from there.
    const auto apply = [this, area](const Json& reply, int state) {
        if (state == 1) areaLvDic[area] = reply["lv"].i32();
        if (state == 1 || state == attemptFailed) areaExLvUpRateDic[area] = reply["returnRate"].i32();
        if (state == 1 && area == FarmAreaType::Camp) UnlockAreas();
    };
    Ask(Json::object({{"type", LvUp}, {"areaId", static_cast<int>(area)}, {"exMat", materials}}), apply, owner, std::move(success), std::move(fail));
}
// An area opens at once; the server may still say no. For one that is open already the same request would buy a level.
void FarmPlayerData::UnlockAreas() {
    for (const FarmAreaType area : farmAreas) {
        if (GetLevel(area) > 0 || !Table<FarmLoader>().IsUnlockedAt(area, GetLevel(FarmAreaType::Camp))) continue;
        // Set before the request goes out, so that another call meanwhile passes over this area.
        areaLvDic[area] = 1;
        // The level may have risen before this reply comes: at 2 it stays 2. A refusal puts it
        // back to 0, and the next call tries again.
        const auto apply = [this, area](const Json&, int state) { areaLvDic[area] = state == 1 ? std::max(1, areaLvDic[area]) : 0; };
        Ask(Json::object({{"type", LvUp}, {"areaId", static_cast<int>(area)}}), apply, this, nullptr, nullptr);
    }
}

// --- the warehouse ---

std::vector<RewardItem> FarmPlayerData::InventoryList() const {
    std::vector<RewardItem> goods;
    for (const auto& [itemID, count] : inventory)
        if (count > 0) goods.emplace_back(RewardType::Item, itemID, count);
    return goods;
}
int FarmPlayerData::GetItemAmountInv(const std::string& itemID) const {
    const int* count = inventory.Find(itemID);
    return count ? *count : 0;
}
int FarmPlayerData::GetInvCountOfArea(FarmAreaType area) const {
    int sum = 0;
    for (const auto& [itemID, count] : inventory)
        if (FarmRefUtils::AreaOf(itemID) == area) sum += count;
    return sum;
}
int FarmPlayerData::GetAreaMatMax(FarmAreaType area) const { return Table<FarmLoader>().GetAreaMatMax(area, GetLevel(FarmAreaType::Camp), GetLevel(area)); }

void FarmPlayerData::AddInv(const Json& rewards) {
    // The reply lists what was gained, not the new totals: 5 in store and 3 in the reply make 8.
    for (const RewardItem& goods : MyJsonUtils::ReadRewardItemList(rewards))
        if (goods.rewardItemNum > 0) inventory[goods.rewardItemID] += goods.rewardItemNum;
}
void FarmPlayerData::ReqDealInv(ItemDealMode mode, const std::vector<RewardItem>& items, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json list = Json::array();
    for (const RewardItem& item : items) list.push(item.rewardItemID + "#" + std::to_string(item.rewardItemNum));
    const auto apply = [this, items](const Json&, int state) {
        if (state != 1) return;
        // Selling and taking lower the stock alike. An item that falls to 0 is erased, and `left`
        // refers into the map, so it mustn't be used after that.
        for (const RewardItem& item : items)
            if (int& left = inventory[item.rewardItemID]; (left -= item.rewardItemNum) < 1) inventory.Erase(item.rewardItemID);
    };
    Ask(Json::object({{"type", DealInventory}, {"mode", static_cast<int>(mode)}, {"itemsList", list}}), apply, owner, std::move(success), std::move(fail));
}

// --- orders ---

FarmPlayerData::ProgressOrderData* FarmPlayerData::FindProgress(const FarmLoader::OrderData& order) {
    // Compares addresses, so `order` has to be the table's own object, not a copy. The result
    // points into the vector and goes stale when orders are added or removed.
    const auto found = std::find_if(progressOrders.begin(), progressOrders.end(), [&](const ProgressOrderData& running) { return running.refData == &order; });
    return found == progressOrders.end() ? nullptr : &*found;
}
std::vector<std::string> FarmPlayerData::GetFinishedOrders() const {
    std::vector<std::string> finished;
    for (const ProgressOrderData& order : progressOrders)
        if (order.IsComplete()) finished.push_back(order.refData->id);
    return finished;
}
void FarmPlayerData::RefreshRd() const {
    MessageManager::GetInstance().RemoveRedDotMessageKey(RD_10());
    if (progressOrders.empty()) return;
    // Only the earliest end matters: that order keeps the dot on until it is removed, and
    // RemoveOrder comes back here. The extra second matches IsComplete: an end at 1600 gives 1601,
    // while an order already complete gives 0.
    const auto next = std::min_element(progressOrders.begin(), progressOrders.end(), [](const auto& a, const auto& b) { return a.EndTime() < b.EndTime(); });
    MessageManager::GetInstance().AddRedDotMessageKey(RD_10(), next->IsComplete() ? 0 : next->EndTime() + 1);
}
void FarmPlayerData::RemoveOrder(const std::string& orderId) {
    std::erase_if(progressOrders, [&](const ProgressOrderData& order) { return order.refData->id == orderId; });
    RefreshRd();
}

void FarmPlayerData::ReqOrderStart(const FarmLoader::OrderData& order, const std::vector<int>& cats, const Owner& owner, ReplyCall success, ReplyCall fail) {
    std::string members;
    for (const int catId : cats) members += (members.empty() ? "" : "_") + std::to_string(catId);
    // `order` is held by reference past this call and then kept as refData, so it must outlive the
    // running order. The start is the server's, not the moment of the tap.
    const auto apply = [this, &order, cats](const Json& reply, int state) {
        if (state != 1) return;
        progressOrders.emplace_back(order, cats, MyJsonUtils::readLong(reply, "startTime"), 0);
        RefreshRd();
    };
    Ask(Json::object({{"type", OrderStart}, {"orderId", order.id}, {"memberList", members}}), apply, owner, std::move(success), std::move(fail));
}
void FarmPlayerData::ReqOrderFinish(const std::string& orderId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, orderId](const Json& reply, int state) {
        // Every positive state brings goods, but only 1 ends the order; with another one it goes
        // on running.
        if (state > 0) AddInv(reply["inventory"]);
        if (state == 1) RemoveOrder(orderId);
    };
    Ask(Json::object({{"type", OrderFinish}, {"orderId", orderId}}), apply, owner, std::move(success), std::move(fail));
}
void FarmPlayerData::ReqOrderFinishAll(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // The list is fixed when the request is sent. An order that completes while the reply is on
    // its way wasn't asked for and must stay, so `apply` doesn't collect the ids again.
    const std::vector<std::string> finished = GetFinishedOrders();
    Json ids = Json::array();
    for (const std::string& id : finished) ids.push(id);
    const auto apply = [this, finished](const Json& reply, int state) {
        if (state != 1) return;
        AddInv(reply["inventory"]);
        for (const std::string& id : finished) RemoveOrder(id);
    };
    Ask(Json::object({{"type", OrderFinishAll}, {"orderIdList", ids}}), apply, owner, std::move(success), std::move(fail));
}
void FarmPlayerData::ReqOrderSpeedUp(const std::string& orderId, bool useMoney, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, orderId](const Json& reply, int state) {
        if (state != 1) return;
        // Looked up by id once the reply is in, since the vector may have changed meanwhile; if
        // the order has gone, no speed-up is counted.
        for (ProgressOrderData& order : progressOrders)
            if (order.refData->id == orderId) ++order.accAmount;
        currOrderSpeedUpTicket = reply["accChance"].i32();
        RefreshRd();
    };
    Ask(Json::object({{"type", OrderSpeedUp}, {"orderId", orderId}, {"accType", useMoney ? 1 : 0}}), apply, owner, std::move(success), std::move(fail));
}
void FarmPlayerData::ReqOrderCancel(const std::string& orderId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, orderId](const Json&, int state) {
        if (state == 1) RemoveOrder(orderId);
    };
    Ask(Json::object({{"type", OrderCancel}, {"orderId", orderId}}), apply, owner, std::move(success), std::move(fail));
}

CatState FarmPlayerData::GetCatOrderStatus(FarmAreaType area) {
    if (area < FarmAreaType::Crop || area > FarmAreaType::FarmAnimal) return CatState::DutyType_Farm;
    // Carries the distance from Crop over to the cat states: the area two after Crop gives the
    // state two after DutyType_Farm_1. Both enums must therefore keep the same order without gaps.
    return static_cast<CatState>(static_cast<int>(CatState::DutyType_Farm_1) + static_cast<int>(area) - static_cast<int>(FarmAreaType::Crop));
}
