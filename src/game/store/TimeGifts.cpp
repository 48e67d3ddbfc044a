/*
 * Starts, times and retires limited offers, one at a time for each trigger type. LocalTimeGiftData
 * keeps the running offers and the used ids, and writes them to the device when an offer starts or
 * ends. TimeGiftManager drives it with a one-second interval that retires what has run out and
 * then signals the screens. ToLoad has to come before offers are asked for, since an empty memory
 * would let used ones begin again.
 */
#include "game/store/TimeGifts.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr const char* SaveLocalTimeGiftKey = "Save_Local_TimeGift";
// The manager has no offers of its own. It works through this reference on the player's data.
LocalTimeGiftData& Running() { return Data<StorePlayerData>().localTimeGiftData; }

// Of a gift that has left the table: nothing, it is over.
std::int64_t LeftOf(const TimeGifeTimeData& offer) {
    const TimeGift* gift = Table<StoreLoader>().GetTimeGift(offer.id);
    if (!gift) return 0;
    // -1 stands for a gift without a limit. One that started at 1000 and lasts 600 has 100 left at
    // 1500 and 0 from 1600 on. Without the clamp, a late check could yield -1 and make a finished
    // offer look unlimited.
    return gift->time < 1 ? -1 : std::max<std::int64_t>(offer.startTime + gift->time - DateUtils::GetNowTimeUnix(), 0);
}
}  // namespace

// --- the device's memory ---

void LocalTimeGiftData::ToLoad(const std::set<std::string>& bought) {
    // Emptied before the early return, so that nothing stays from an earlier load when the device
    // has no saved entry.
    currentTimeGiftDic.clear();
    timeOutGiftList.clear();
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalTimeGiftKey);
    if (!saved) return;
    for (const std::string& id : MyJsonUtils::ReadStringList(*saved, "timeOutGiftList")) timeOutGiftList.insert(id);
    for (const std::string& offer : MyJsonUtils::ReadStringList(*saved, "currentTimeGiftDicValList")) {
        // An entry reads id#start. Without a '#', `cut` becomes the length: the whole text is the
        // id and the start is read as 0, so a limited gift is retired at the next update.
        const std::size_t cut = std::min(offer.find('#'), offer.size());
        const std::string id = offer.substr(0, cut);
        // A start in the future would give the offer more than its full time, so it is capped at
        // now.
        const std::int64_t start = std::min<std::int64_t>(std::atoll(offer.c_str() + std::min(cut + 1, offer.size())), DateUtils::GetNowTimeUnix());  // the date may have been wrong
        // The type comes from the id. Gifts that were bought or have left the table are dropped,
        // and of two entries with the same type the later one wins.
        if (Table<StoreLoader>().GetTimeGift(id) && !bought.contains(id)) currentTimeGiftDic[TimeGift::TriggerOf(id)] = {id, start};
    }
}
void LocalTimeGiftData::ToSave() const {
    Json types = Json::array(), offers = Json::array(), used = Json::array();
    for (const auto& [type, offer] : currentTimeGiftDic) {
        types.push(static_cast<int>(type));
        offers.push(offer.id + "#" + std::to_string(offer.startTime));
    }
    for (const std::string& id : timeOutGiftList) used.push(id);
    PlayerPrefabsUtil::SavePlayerData(SaveLocalTimeGiftKey, Json::object({{"currentTimeGiftDicKeyList", types}, {"currentTimeGiftDicValList", offers}, {"timeOutGiftList", used}}).dump());
}
void LocalTimeGiftData::AddTimeData(const std::string& id) {
    if (CheckTimeOutGift(id)) return Log::Warning("该礼包已经超过时间！id:" + id);
    // The test goes by type, so a different gift of the same type is refused too, and a running
    // clock can't be started afresh.
    if (currentTimeGiftDic.contains(TimeGift::TriggerOf(id))) return Log::Warning("该礼包已经在倒计时！id:" + id);
    currentTimeGiftDic[TimeGift::TriggerOf(id)] = {id, DateUtils::GetNowTimeUnix()};
    ToSave();
}
void LocalTimeGiftData::RemoveTimeData(const std::string& id) {
    // The id is marked as used even when the gift isn't running, so it can't be started later.
    timeOutGiftList.insert(id);
    std::erase_if(currentTimeGiftDic, [&id](const auto& entry) { return entry.second.id == id; });
    ToSave();
}

// --- the offers ---

TimeGiftManager& TimeGiftManager::GetInstance() { return Manager<TimeGiftManager>(); }

void TimeGiftManager::InitData() {
    // Removes an interval from an earlier call, so that a second InitData doesn't leave two
    // running.
    OnClear();
    TimeUtils::GetInstance().AddInterval(this, [this](int) { UpdateInfo(); }, {.time = 1});
    // Offers that ran out while the game was closed go now, not a second later.
    UpdateInfo();
}
void TimeGiftManager::OnClear() { TimeUtils::GetInstance().RemoveInterval(this); }

void TimeGiftManager::UpdateInfo() {
    // Walks a copy, because RemoveTimeData erases from the map itself. The copy also keeps the id
    // it is given alive.
    for (const auto& [type, offer] : std::map(Running().currentTimeGiftDic))
        if (LeftOf(offer) == 0) Running().RemoveTimeData(offer.id);
    // Raised even when nothing ended, as the screens redraw their countdown on it.
    ModifySuccess.Raise();
}

const TimeGift* TimeGiftManager::GetCurrentTimeGift(TimeGiftTriggerType type, bool TryCreate) {
    const StoreLoader& store = Table<StoreLoader>();
    // For a running gift that has left the table this gives null, and no other is started until
    // the next update retires it.
    if (const auto running = Running().currentTimeGiftDic.find(type); running != Running().currentTimeGiftDic.end()) return store.GetTimeGift(running->second.id);
    if (!TryCreate) return nullptr;
    const auto& series = store.GetTimeGifts(type);
    // Takes the first in the table's order that is neither used up on this device nor recorded as
    // bought.
    const auto next = std::ranges::find_if(series, [](const TimeGift& gift) { return !Running().CheckTimeOutGift(gift.refId) && !Data<StorePlayerData>().CheckTimeGiftData(gift.refId); });
    if (next == series.end()) return nullptr;
    Running().AddTimeData(next->refId);
    return &*next;
}
int TimeGiftManager::GetLeftTime(TimeGiftTriggerType type) const {
    const auto running = Running().currentTimeGiftDic.find(type);
    return running == Running().currentTimeGiftDic.end() ? 0 : static_cast<int>(LeftOf(running->second));
}
void TimeGiftManager::RemoveTimeGift(const std::string& giftId) { Running().RemoveTimeData(giftId); }

// The offer begins also when the player first hears of the card.
void OfferTickets() {
    SceneManager& scene = SceneManager::GetInstance();
    constexpr int fromShortage = 1, gifts = 2, tickets = 3;
    // This call comes first because it may start the offer, whichever screen follows. With none
    // running and none left to start, the general store opens. Otherwise the subscription screen
    // goes ahead of the offer's menu as long as it is due.
    if (!TimeGiftManager::GetInstance().GetCurrentTimeGift(TimeGiftTriggerType::Ticket, true)) scene.PushUIPanel(UIConstant::UI_Menu_NewStore, {gifts, tickets});
    else if (Data<StorePlayerData>().NeedShowQuickSubcribe()) scene.PushUIPanel(UIConstant::UI_Menu_QuickSubscribeStore, {fromShortage});
    else scene.PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {static_cast<int>(TimeGiftTriggerType::Ticket)});
}
