/*
 * Holds the state of the street, the goods selected for the shop and the finished orders, and
 * sends changes to the server. ToRead replaces all of it from a snapshot. Publicity changes here
 * before the server answers, while goods and orders change only on success. The record of sales
 * goes another way: it is kept by day, saved through PlayerPrefabsUtil and trimmed by CheckDate on
 * saving and loading.
 */
#include "game/guests/CustomPlayerData.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/guests/GuestManager.h"
#include "game/items/RewardItem.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/ModuleRequest.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int SubmitCustomData = 3201, SelectPublicity = 3202, UnlockNewPublicity = 3203, SubmitShoppingItem = 3205, SubmitCustomerOrder = 3211;
constexpr const char* SaveLocalKey = "Save_Local_CustomSellItem";
constexpr int reqingTime = 30;              // seconds between two reports of the street
constexpr std::int64_t keptDays = 3;

// Puts "#" between the parts and none after the last: a, b and c give "a#b#c", no parts an empty
// text.
std::string Join(const auto& parts, const auto& text) {
    std::string joined;
    for (const auto& part : parts) joined += text(part) + "#";
    if (!joined.empty()) joined.pop_back();
    return joined;
}
std::string TextOf(const CustomCatData& guest) {
    return std::to_string(guest.customType) + "_" + std::to_string(guest.leftTime) + "_" + std::to_string(guest.lastDealTime);
}
}  // namespace

void CustomPlayerData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["customerPlayerData"];
    customDataDic.clear();
    // A time ahead of the clock is pulled back to now. submitted starts equal, so what was just
    // read isn't reported back.
    lastRefresh = submitted = std::min(data["lastCreateTime"].i64(), GameTimeManager::Now());
    reciveCatCount = data["reciveCatCount"].i32();
    reciveMoney = data["reciveMoney"].i32();
    lastSubmit = 0;
    selectPublicityType = PublicityTypeEnum::Type_1;
    unlockPublicityList.clear();
    for (const std::string& type : MyStringUtil::Split(data["unlockType"].str(), '#'))
        if (!type.empty()) unlockPublicityList.insert(static_cast<PublicityTypeEnum>(std::atoi(type.c_str())));
    shoppingSelectItemList = {};
    const std::vector<std::string> goods = MyStringUtil::Split(data["shoppingSelectItem"].str(), '#');
    // The list has a fixed size: surplus goods are dropped, and slots without one keep the empty
    // value set above.
    std::copy_n(goods.begin(), std::min(goods.size(), shoppingSelectItemList.size()), shoppingSelectItemList.begin());
    List_FinishedCustomerOrder.clear();
    for (const std::string& order : MyStringUtil::Split(data["finishedOrder"].str(), '_'))
        if (!order.empty()) MyJsonUtils::ReadOne("order", [&] { List_FinishedCustomerOrder.push_back(MyJsonUtils::ParseInt(order)); });
    LoadLocalSellData();
}
void CustomPlayerData::InitOver() { GuestManager::GetInstance().ReadLocalCustomOrder(); }

MergetMessageData* CustomPlayerData::SubimtCustomData(const Owner& owner, ReplyCall success, ReplyCall fail, bool isMergetMessage) {
    // An ordinary report needs a moved lastRefresh and 30 seconds since the last one; 20 seconds
    // after it the call does nothing, and a later one sends the newer state. Money and count alone
    // don't pass as a change, so whoever alters them without moving lastRefresh has to ask for a
    // merged message.
    if (!isMergetMessage && (submitted == lastRefresh || GameTimeManager::Now() - lastSubmit < reqingTime)) return nullptr;
    submitted = lastRefresh;
    lastSubmit = GameTimeManager::Now();
    const Json request = Json::object({{"type", SubmitCustomData}, {"customList", Join(customDataDic, TextOf)}, {"lastCreateTime", lastRefresh},
                                       {"reciveCatCount", reciveCatCount}, {"reciveMoney", reciveMoney}});
    // Only a merged message is returned, for binding to another; null doesn't tell whether an
    // ordinary report went out.
    if (isMergetMessage) return GameKbeManager::GetInstance().ReqMergetMessage(request, owner, std::move(success), std::move(fail));
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail), false);
    return nullptr;
}
void CustomPlayerData::SubimtSelectPublicityData(PublicityTypeEnum type, const Owner& owner, ReplyCall success, ReplyCall fail) {
    selectPublicityType = type;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", SelectPublicity}, {"selectType", static_cast<int>(type)}}), owner, std::move(success),
                                                      std::move(fail));
}
void CustomPlayerData::UnlockPublicity(PublicityTypeEnum type, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // A type that is already unlocked ends here: no request, and neither callback is called.
    if (!unlockPublicityList.insert(type).second) return;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", UnlockNewPublicity}, {"unlockType", static_cast<int>(type)}}), owner, std::move(success),
                                                      std::move(fail));
}

void CustomPlayerData::ReqSubmitShoppingSelectItemData(const Counter& goods, const Owner& owner, ReplyCall answered) {
    const Json request = Json::object({{"type", SubmitShoppingItem}, {"shoppingSelectItem", Join(goods, [](const std::string& item) { return item; })}});
    // Holds its own copy of the goods, since the answer may come after the call has returned. Only
    // state 1 puts them into the list; otherwise the old selection stays.
    const auto change = [this, goods](const Json&, int state) {
        if (state != 1) return SceneManager::ShowCommonLineTip("这些商品没能摆上柜台，换一种试试吧~");
        shoppingSelectItemList = goods;
        QEventSystem::GetInstance().Send(ClientMessageConst::OnModefineProductList);
    };
    ReqForModule(this, request, change, owner, answered, answered);
}

void CustomPlayerData::Req_SubmitCustomerOrder(int orderId, CustomerOrderType type, const std::vector<RewardItem>& items, const Owner& owner,
                                               std::function<void(const std::vector<RewardItem>&)> success, std::function<void()> fail) {
    Json list = Json::array();
    for (const RewardItem& item : items) list.push(item.GetRewardStr());
    const Json request = Json::object({{"type", SubmitCustomerOrder}, {"id", orderId}, {"orderType", static_cast<int>(type)}, {"itemList", list}});
    // The order is recorded even if the caller is gone; only its callback asks whether owner is
    // alive. This works because the request below belongs to this data and not to owner.
    const auto done = [=, this](const Json& reply) {
        List_FinishedCustomerOrder.push_back(orderId);
        if (success && owner.Alive()) success(MyJsonUtils::ReadRewardItemList(reply, "rwd"));
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, done, [=](const Json& reply) {
        Log::Warning("Submit customer order fail:" + std::to_string(reply["state"].i32()));
        if (fail && owner.Alive()) fail();
    });
}

// --- what was sold ---

RecordSellingData& CustomPlayerData::RecordOf(std::int64_t time) { return recordSellingDataDic.try_emplace(DateUtils::GetDayStart(time), time).first->second; }
void CustomPlayerData::AddNewSellItemData(std::int64_t time, const std::string& itemID, int count) {
    // RecordOf uses the day's start as key, so sales at 9 and at 17 o'clock share one record; the
    // time itself only reaches a record that is newly created.
    RecordOf(time).sellItemDic[itemID] += count;
    SaveLocalSellData();
}
void CustomPlayerData::AddNewCustomData(std::int64_t time, int customType, int amount) {
    RecordOf(time).customDic[customType] += amount;
    SaveLocalSellData();
}
// Stays in memory only until a sale or a guest is recorded or SaveLocalSellData is called.
void CustomPlayerData::AddNewTipDataWithoutSave(std::int64_t time, int waiterId, int amount) { RecordOf(time).waiterTipDic[waiterId] += amount; }

// Trims first, so that dropped days aren't written. Entry by entry, keyList and valList belong
// together.
void CustomPlayerData::SaveLocalSellData() {
    CheckDate();
    Json days = Json::array(), records = Json::array();
    for (const auto& [day, record] : recordSellingDataDic) {
        days.push(day);
        records.push(record.GetSaveData());
    }
    PlayerPrefabsUtil::SavePlayerData(SaveLocalKey, Json::object({{"keyList", days}, {"valList", records}}).dump());
}
void CustomPlayerData::LoadLocalSellData() {
    recordSellingDataDic.clear();
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalKey).value_or(Json::object());
    for (const Json& text : saved["valList"]) {
        // Caught for each day, so one unreadable record costs only itself.
        try {
            RecordSellingData record(text.str());
            // The day comes from the record's own time, so keyList isn't needed here; of two
            // records for one day the later stays.
            recordSellingDataDic.insert_or_assign(DateUtils::GetDayStart(record.sellingTimeStamp), std::move(record));
        } catch (const Json::ParseError&) {
            Log::Warning("CustomPlayerData: a day's sales can't be read");
        }
    }
    CheckDate();
}
void CustomPlayerData::CheckDate() {
    const std::int64_t now = GameTimeManager::Now(), oldest = now - keptDays * DateUtils::Day;
    // Keys are starts of days. At noon the key from three days ago is older than oldest, which
    // leaves today and the two days before; exactly at midnight it equals oldest and stays, so the
    // loop below takes the fourth record from the front.
    std::erase_if(recordSellingDataDic, [&](const auto& record) { return record.first < oldest || record.first > now; });  // the date may have been wrong
    while (recordSellingDataDic.size() > keptDays) recordSellingDataDic.erase(recordSellingDataDic.begin());
}
