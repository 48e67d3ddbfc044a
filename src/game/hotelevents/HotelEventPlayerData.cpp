/*
 * Keeps the player's record of events: endings reached, how often each event was completed, counts
 * of the day, the last draw of each pool and the events that wait. All but the waiting events come
 * from the server's snapshot; those are kept on the device and written at each change. ToRead must
 * run before InitOver, which builds the checkers anew from this state. A finished event is sent by
 * Req_ComplateEvent, and the record changes only when the server has agreed.
 */
#include "game/hotelevents/HotelEventPlayerData.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "engine/Preferences.h"
#include "game/hotelevents/HotelEventLoader.h"
#include "game/hotelevents/HotelEventManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/popups/UINewsBox.h"

namespace {
constexpr int ComplateEvent = 5001, UpdateTime = 5002;
// The key under which waiting events lie in the device's saved data; under another name, those
// already saved would no longer be found.
constexpr const char* hits = "dic_PolEventHit";


// Lists of texts such as "12_2#3".
void EachEntry(const Json& list, const std::function<void(const std::string& id, const std::string& value)>& read) {
    // "12_2#3" is read as id "12_2" and value "3". An entry without '#' makes at(1) throw.
    MyJsonUtils::EachRecord(list, [&read](const Json& record) {
        const std::vector<std::string> parts = MyStringUtil::Split(record.str(), '#');
        read(parts[0], parts.at(1));
    });
}
// States without a text of their own get the general one.
const char* Refusal(int state) {
    switch (state) {
        case -4: return "请求完成的事件池不存在";
        case -3: return "请求完成的事件结局不存在";
        case -2: return "请求完成的事件不存在";
        default: return "请求完成的事件发生错误";
    }
}
}  // namespace

// It runs again after each reconnect, so everything is emptied first; otherwise entries that the
// new snapshot lacks would stay.
void HotelEventPlayerData::ToRead(const Json& snapshot) {
    const Json& data = snapshot["hotelEventPD"];
    dic_ComplatedEnd.clear();
    dic_ComPleteCount_Group.clear();
    dic_PoolCompletedCount_Day.clear();
    dic_PoolLastUpdateTime.clear();
    dic_PoolEventHit.clear();
    // Several endings share one entry: "12_2#1_3" means that event 12_2 has reached the endings 1
    // and 3.
    EachEntry(data["complateEvent"], [this](const std::string& event, const std::string& ends) {
        for (const std::string& end : MyStringUtil::Split(ends, '_')) AddComplatedEnd(event, end);
    });
    EachEntry(data["eventCount"], [this](const std::string& event, const std::string& count) { CountOf(event) = MyJsonUtils::ParseInt(count); });
    EachEntry(data["poolCountDay"], [this](const std::string& pool, const std::string& count) { dic_PoolCompletedCount_Day[pool] = MyJsonUtils::ParseInt(count); });
    // Read as 64 bits, since the map holds Unix seconds as std::int64_t.
    EachEntry(data["lastUpdateTime"], [this](const std::string& pool, const std::string& time) { dic_PoolLastUpdateTime[pool] = std::stoll(time); });
    // Clearing the map above loses no waiting event, because AddPoolHitEvent and
    // RemovePoolHitEvent save each change. With no saved data, nothing waits.
    if (const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(GetPlayerDataKey()))
        for (const auto& [pool, event] : (*saved)[hits].members()) dic_PoolEventHit[pool] = event.str();
}
void HotelEventPlayerData::InitOver() { HotelEventManager::GetInstance().InitChackers(); }
// The checkers are rebuilt too, as they were made for the state before the connection broke.
void HotelEventPlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    InitOver();
}

bool HotelEventPlayerData::IsEventLeftCount(const std::string& poolId) const {
    const HotelEventPoolRef* pool = Table<HotelEventLoader>().GetEventPoolData(poolId);
    const auto today = dic_PoolCompletedCount_Day.find(poolId);
    return pool && pool->limit_Day >= 1 && (today == dic_PoolCompletedCount_Day.end() || today->second <= pool->limit_Day);
}
int HotelEventPlayerData::GetComPlateCount(const std::string& groupId, const std::string& eventId) const {
    const auto group = dic_ComPleteCount_Group.find(groupId);
    if (group == dic_ComPleteCount_Group.end()) return 0;
    const auto count = group->second.find(eventId);
    return count == group->second.end() ? 0 : count->second;
}
// Finds the first event of the chain that lags behind the one before it. Counts 1, 1, 0 give the
// third event, and 2, 1, 1 the second, as the chain is in its second round. If all are equal, a
// new round begins with the first. A chain without events gives an empty text.
std::string HotelEventPlayerData::GetCurrentShortEventId_GroupEvent(const std::string& groupId) const {
    const std::vector<std::string> events = Table<HotelEventLoader>().GetShortEventIdList_EventGroup(groupId);
    if (events.empty()) return "";
    int before = 0;
    for (const std::string& event : events) {
        const int count = GetComPlateCount(groupId, event);
        if (count == 0 || count < before) return event;
        before = count;
    }
    return events.front();
}
std::int64_t HotelEventPlayerData::GetLastUpdateTime(const std::string& poolId) const {
    const auto time = dic_PoolLastUpdateTime.find(poolId);
    return time == dic_PoolLastUpdateTime.end() ? 0 : time->second;
}

// The new time holds here at once; the server is told without waiting for its answer.
void HotelEventPlayerData::SetLastUpdateTime(const std::string& poolId, std::int64_t time) {
    dic_PoolLastUpdateTime[poolId] = time;
    Req_UpdatePoolLastUpdateTime(poolId, time);
}
void HotelEventPlayerData::AddPoolHitEvent(const std::string& poolId, const std::string& eventId) {
    dic_PoolEventHit[poolId] = eventId;
    SaveLoaclData();
    Preferences::Save();                          // before the server hears that the time has been used
}
void HotelEventPlayerData::RemovePoolHitEvent(const std::string& poolId) {
    // Written only if something was removed.
    if (dic_PoolEventHit.erase(poolId)) SaveLoaclData();
}
// The whole map is written each time, so a pool that has left the map is gone from the saved data
// as well.
void HotelEventPlayerData::SaveLoaclData() const {
    Json saved = Json::object();
    for (const auto& [pool, event] : dic_PoolEventHit) saved.set(pool, event);
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{hits, saved}}).dump());
}

void HotelEventPlayerData::AddComplatedEnd(const std::string& eventId, const std::string& end) { CommonUtils::TryAddListItem(dic_ComplatedEnd[eventId], end); }
// "12_2" is counted as event 2 of chain 12, and "7" as event "7" of chain "0". A missing count is
// created as 0, and the reference stays valid while other entries are added. To look without
// creating, use GetComPlateCount.
int& HotelEventPlayerData::CountOf(const std::string& eventId) {
    const std::vector<std::string> parts = MyStringUtil::Split(eventId, '_');
    return parts.size() > 1 ? dic_ComPleteCount_Group[parts[0]][parts[1]] : dic_ComPleteCount_Group["0"][eventId];
}

// Either callback may come long after the call, but `fail` can also run before this returns, when
// the check below refuses. The caller must have its own state ready by then.
void HotelEventPlayerData::Req_ComplateEvent(const std::string& eventId, const std::string& end, const Owner& owner, std::function<void(const Json&)> success,
                                             std::function<void()> fail) {
    const std::string poolId = HotelEventLoader::PoolOf(eventId);
    if (!IsEventLeftCount(poolId)) {
        PopUp<UINewsBox>().DoShowNews("无事件可完成次数");
        return fail();
    }
    // After a reconnect the snapshot may count it already when the reply comes.
    const int count = CountOf(eventId) + 1, today = dic_PoolCompletedCount_Day[poolId] + 1;
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(
        Json::object({{"type", ComplateEvent}, {"eventId", eventId}, {"poolId", poolId}, {"end", end}}), this,
        [this, eventId, poolId, end, count, today, done = OwnedCall<const Json&>(owner, std::move(success))](const Json& reply) {
            AddComplatedEnd(eventId, end);
            // Sets the number worked out when asking instead of adding 1. With 3 before, 4 is kept
            // for the reply; if a reconnect has read 4 meanwhile, it stays 4 and doesn't become 5.
            CountOf(eventId) = count;
            dic_PoolCompletedCount_Day[poolId] = today;
            // Comes last, so the caller already finds the new counts.
            done(reply);
        },
        [done = OwnedCall<>(owner, std::move(fail))](const Json& reply) {
            PopUp<UINewsBox>().DoShowNews(Refusal(reply["state"].i32()));
            done();
        });
}
void HotelEventPlayerData::Req_UpdatePoolLastUpdateTime(const std::string& poolId, std::int64_t time) {
    // No callbacks are given: whatever the server answers, the time set here stays.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", UpdateTime}, {"poolId", poolId}, {"time", time}}), this, nullptr, nullptr, false);
}
