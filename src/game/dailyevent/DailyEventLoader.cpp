/*
 * Turns the daily event tables into two maps by event id, one for general events and one for those
 * tied to a guest type. Texts lie in tables of their own and are joined by the same id. After
 * loading, the getters hand out pointers into the maps, and Check reports entries whose texts,
 * rewards, cats or guests don't hold up.
 */
#include "game/dailyevent/DailyEventLoader.h"

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/guests/CustomLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
DailyEventRole ReadRole(const std::string& text) {  // "c#Idle#12", "n#Walk"
    const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
    // "c#Idle#12" gives a cat, "Idle" and 12; "n#Walk" gives no cat, "Walk" and 0. A text without
    // a second field throws.
    return {fields[0] == "c", fields.at(1), fields.size() > 2 ? MyJsonUtils::ParseInt(fields[2]) : 0};
}
// The pointer leads into the map itself, null for an unknown id. It ends with the next load, which
// clears the maps, so don't keep it beyond that.
template <class Map>
auto Find(const Map& map, const std::string& id) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}
}  // namespace

void DailyEventLoader::LoadGameObjectData(const Json& data) {
    allEvents.clear();
    customDailyEvenDic.clear();
    const Json &texts = Rows(data, "language_1"), &guestTexts = Rows(data, "customEventLanguage");
    for (const auto& [id, row] : Rows(data, "eventList").members()) {
        DailyEventRef& event = allEvents[id];
        // Both lists start empty and are filled through the reference below.
        event = {id, readString(texts[id], "Title"), readString(texts[id], "Content"), readInt(row, "eventPic"), readInt(row, "withAudiences") == 1, {}, {}};
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "awd")) {  // "2_1#100"
            const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
            // "2_1#100" becomes 100 of item "2_1"; without an amount, at(1) throws.
            event.awdList.emplace_back(RewardType::Item, fields[0], MyJsonUtils::ParseInt(fields.at(1)));
        }
        for (const std::string& text : MyJsonUtils::ReadStringList(row, "role")) event.roleList.push_back(ReadRole(text));
    }
    for (const auto& [id, row] : Rows(data, "customEvent").members()) customDailyEvenDic[id] = {id, readInt(row, "MainCustom"), readString(guestTexts[id], "Content")};
}

const DailyEventRef* DailyEventLoader::GetDailyEvent(const std::string& eventId) const { return Find(allEvents, eventId); }
const CustomDailyEvent* DailyEventLoader::GetCustomDailyEvent(const std::string& eventId) const { return Find(customDailyEvenDic, eventId); }

// Logs each problem and goes on, so one run shows them all. Roles that are no cats are skipped, as
// their catId names none.
void DailyEventLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, event] : allEvents) {
        const std::string where = "DailyEvents, " + id;
        if (event.title.empty() || event.content.empty()) Log::Error(where + ": no text");
        for (const RewardItem& reward : event.awdList) check.Reward(where, reward);
        for (const DailyEventRole& role : event.roleList)
            if (role.isCat) check.Cat(where, role.catId);
    }
    for (const auto& [id, event] : customDailyEvenDic)
        if (!CustomLoader::Find(event.mainCustomType)) Log::Error("DailyEvents, " + id + ": no guest " + std::to_string(event.mainCustomType));
}
