/*
 * Reads the table of chest stories, decides whether one may come, and keeps count of how far the
 * player is. Each row's rules are parsed into variants, and an event is unlocked when all of them
 * hold. The player's side stores just the id of the last story seen, and the next one is that id
 * plus 1, so the table has to be numbered from 1 without gaps. The count moves only with what the
 * server sends.
 */
#include "game/collect/chest/ChestEventData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "engine/Random.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/fame/FamePlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

// Only 1 to 99 cause a draw, so for these two calls in a row may answer differently.
bool PercentChestEventUnlock::CheckUnlock() const { return percent >= 100 || (percent > 0 && Random::Range(0, 100) < percent); }
bool FameChestEventUnlock::CheckUnlock() const { return Data<FamePlayerData>().fameLevel >= aimFame; }
bool CollectLevelChestEventUnlock::CheckUnlock() const {
    const CollectGameLevel &from = minCollectGameLevel, &to = maxCollectGameLevel, &now = CollectGamePlayerData::chooseCollectGameLevel;
    // Without a chosen level, or with both ends open, the rule is not met.
    if (!now || (!from && !to)) return false;
    // Has to come before the range below: from a level up to the same level, with the upper end
    // left out, would hold nothing.
    if (from && from == to) return now == from;
    return (!from || now >= from) && (!to || now < to);
}
bool ChestEventData::CheckUnlock() const {
    // An event without rules is unlocked. all_of stops at the first rule that fails, so a percent
    // rule behind it isn't drawn.
    return std::ranges::all_of(unLockList, [](const ChestEventUnlock& rule) { return std::visit([](const auto& kind) { return kind.CheckUnlock(); }, rule); });
}

// --- the table ---

namespace {
// Text that is no level becomes an empty one, which CheckUnlock takes as an open end.
CollectGameLevel Bound(const std::string& text) { return CollectGameLevel::TrySetCollectGame(text) ? CollectGameLevel(text) : CollectGameLevel(); }
// "0#30" becomes a percent rule of 30 and "1#12" a fame rule of 12. A missing part makes at()
// throw, so kind 2 needs its second '#' even when the upper end is open. Other kinds add no rule.
void ReadRule(const std::string& text, std::vector<ChestEventUnlock>& rules) {  // "2#1_1_5#": main levels from 1-5 on
    const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
    const int kind = MyJsonUtils::ParseInt(parts.at(0));
    if (kind == 0) rules.emplace_back(PercentChestEventUnlock{MyJsonUtils::ParseInt(parts.at(1))});
    if (kind == 1) rules.emplace_back(FameChestEventUnlock{MyJsonUtils::ParseInt(parts.at(1))});
    if (kind == 2) rules.emplace_back(CollectLevelChestEventUnlock{Bound(parts.at(1)), Bound(parts.at(2))});
}
}  // namespace

void ChestEventLoader::LoadGameObjectData(const Json& data) {
    events.clear();
    for (const auto& [key, row] : data.members()) {
        ChestEventData event;
        event.eventID = MyJsonUtils::readInt(row, "refId");
        event.eventImgID = MyJsonUtils::readInt(row, "eventID");
        event.bgID = MyJsonUtils::readInt(row, "bgID");
        event.chestSkin = MyJsonUtils::readInt(row, "chestSkin");
        event.chestTitle = MyJsonUtils::readInt(row, "chestTitle");
        event.contentList = MyJsonUtils::ReadStringList(row, "contentList");
        for (const std::string& rule : MyJsonUtils::ReadStringList(row, "UnlockReq")) ReadRule(rule, event.unLockList);
        // The id comes from "refId", not from the key of the row. Of two rows with the same id the
        // later one stays.
        events[event.eventID] = std::move(event);
    }
}
void ChestEventLoader::Check(const ContentCheck& check) const {
    int next = 0;
    for (const auto& [id, event] : events) {
        const std::string where = "ChestEvent " + std::to_string(id);
        // `next` counts rows, so one gap is reported for each id behind it: with 1, 2, 4, 5 both 4
        // and 5 are logged.
        if (id != ++next) Log::Error(where + ": the one before it is missing");
        if (event.contentList.empty()) Log::Error(where + " says nothing");
        check.Picture(where, "ChestEvent/" + std::to_string(event.eventImgID));
        check.Picture(where, "ChestEventBG/BG_" + std::to_string(event.bgID));
    }
}
const ChestEventData* ChestEventLoader::GetChestEventData(int eventID) const {
    const auto found = events.find(eventID);
    return found == events.end() ? nullptr : &found->second;
}
bool ChestEventLoader::CheckEventUnlock(int eventID) const {
    const ChestEventData* event = GetChestEventData(eventID);
    return event && event->CheckUnlock();
}

// --- how many the player has seen ---

void ChestEventPlayerData::InitData() {
    constexpr int changed = 5001;
    QEventSystem::GetInstance().Register(changed, this, [this](int, const Json& reply) {
        // A negative state leaves the count as it was.
        if (reply["state"].i32() >= 0) chestEventId = reply["chestEventId"].i32();
    });
}
int ChestEventPlayerData::GetNowEventID() const {
    // With 4 stories in the table and 4 seen, id 5 isn't found and the answer is -1.
    return Table<ChestEventLoader>().GetChestEventData(chestEventId + 1) ? chestEventId + 1 : -1;
}
void ChestEventPlayerData::ReqChangeChestEvent(const Owner& owner, ReplyCall success, ReplyCall fail) const {
    // Asks for the next id but doesn't change the count here; that waits for the message InitData
    // listens to.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 3001}, {"chestEventId", chestEventId + 1}}), owner, std::move(success), std::move(fail));
}
