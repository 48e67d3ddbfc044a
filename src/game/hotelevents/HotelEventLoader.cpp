/*
 * Reads the tables of events, pools and texts into the header's structures and answers where a
 * story goes next. Loading sorts sections and steps by index, because moving on takes the
 * neighbour in the list. A step knows its event and section only through its id, so each move
 * finds the section again by that id. Events and pools are open when their requirements hold
 * against the player's data and the clock. The check then goes through the loaded tables and logs
 * content on which these moves would fail.
 */
#include "game/hotelevents/HotelEventLoader.h"

#include <algorithm>
#include <set>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "data/ResManager.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "ui/menus/StoryHooks.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
constexpr int lastPlayedOn = 99;     // sections above it are reached by a choice alone
constexpr int mostOptions = 4;       // buttons of a choice

int NumberOf(const std::string& text) { return std::atoi(text.c_str()); }

// --- what must be true, so that an event or a pool is open ---

std::int64_t MinutesOf(const Json& requirement, const char* key) { return DayTimeConfig::GetTimeSpan(readString(requirement, key) + ":00") / DateUtils::Minute; }
// The start belongs to the window and the end doesn't: "08:30" to "09:00" holds at 08:30 and no
// longer at 09:00. Both are minutes of the same day, so the start has to come first.
bool CheckUnlock_Time_Day(const Json& requirement) {
    const std::int64_t now = DateUtils::GetTodayPassSecond() / DateUtils::Minute;
    return now >= MinutesOf(requirement, "start") && now < MinutesOf(requirement, "end");
}
bool CheckUnlock_Time(const Json& requirement) {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    return now >= DateUtils::GetTimeStampFromString(readString(requirement, "start")) && now < DateUtils::GetTimeStampFromString(readString(requirement, "end"));
}
// All listed cats are needed. An empty list holds; without any cat data a list with ids doesn't.
bool CheckUnlock_Cat(const Json& requirement) {
    const auto* cats = FindData<PlayerCatsData>();
    const std::vector<int> ids = MyJsonUtils::ReadIntList(requirement, "catID");
    return std::all_of(ids.begin(), ids.end(), [cats](int id) { return cats && cats->CheckCat(id); });
}
// A type outside 1 to 6 counts as fulfilled, so a new one in the data blocks nothing until it gets
// a case here.
bool Holds(const Json& requirement) {
    switch (readInt(requirement, "type")) {
        case 1: return Data<CollectGamePlayerData>().CheckCollectLevelUnlock(CollectGameLevel(readString(requirement, "reqLv")));
        case 2: return storyHooks.isDone(readString(requirement, "storyRefID"));
        case 3: return CheckUnlock_Cat(requirement);
        case 4: return CheckUnlock_Time_Day(requirement);
        case 5: return readInt(requirement, "day") == DateUtils::GetWeekDayNowToInt();
        case 6: return CheckUnlock_Time(requirement);
        default: return true;
    }
}
bool CheckIsUnlock(const Json& unlockReq) { return std::all_of(unlockReq.begin(), unlockReq.end(), Holds); }

// --- reading ---

HotelEventProcessData ReadContent(const Json& row, HotelEventProcessType type) {
    // Filled by position, so the order must stay that of the struct's fields. The 0 and the {}
    // keep the places of alignType and optionList, which are set below.
    HotelEventProcessData data{readInt(row, "backgroundID"), readInt(row, "night") == 1, readInt(row, "imageID"), readString(row, "role"), readString(row, "ani"),
                               readString(row, "oneShotAni"), readString(row, "effect"), 0, {}, readString(row, "endKey")};
    for (const Json& option : row["optionList"])
        data.optionList.push_back({MyJsonUtils::ReadEnum<HotelEventProcessOptionType>(option, "type"), readInt(option, "nextStep"), readString(option, "item"), readInt(option, "cat")});
    const bool isTalk = type == HotelEventProcessType::Talk, isChoice = type == HotelEventProcessType::Select;
    // The role comes before the animation because a choice's default animation depends on it: no
    // role becomes "Cat_1" and so "Idle_1", while "NPC_3" gets "Idle".
    if (data.role.empty() && (isTalk || isChoice)) data.role = "Cat_1";
    if (data.ani.empty() && isChoice) data.ani = HotelEventLoader::GetDefaultLoopAnim(data.role);
    if (data.effect.empty() && isTalk) data.effect = "Normal";
    if (const std::string align = readString(row, "align"); isTalk && !data.role.starts_with("aside")) data.alignType = align == "right" ? 1 : align == "left" ? -1 : 0;
    return data;
}
HotelEventModeRef ReadMode(const Json& row) {
    HotelEventModeRef mode{readInt(row, "modeIndex"), {}};
    MyJsonUtils::EachRecord(row["processData"], [&mode](const Json& step) {
        const auto type = MyJsonUtils::ReadEnum<HotelEventProcessType>(step, "type");
        mode.processData.push_back({readString(step, "refId"), readInt(step, "processIndex"), type, ReadContent(step["data"], type)});
    });
    // GetNextProcess takes the neighbour, so the table may list steps in any order, and gaps such
    // as 1, 2, 5 do no harm.
    std::ranges::sort(mode.processData, {}, &HotelEventProcessRef::processIndex);
    return mode;
}
HotelEventData ReadEvent(const std::string& id, const Json& row) {
    HotelEventData event{id, readString(row, "title"), row["unlockReq"], {}, {}, "0", id};
    // "12_2" becomes group "12" and short id "2". An id without "_" keeps the values set above.
    if (const std::vector<std::string> parts = MyStringUtil::Split(id, '_'); parts.size() > 1) event.groupId = parts[0], event.shortEventId = parts[1];
    for (const auto& [key, end] : row["endData"].members()) event.endData[key] = {MyJsonUtils::ReadRewardItemList(end, "cost"), MyJsonUtils::ReadRewardItemList(end, "passRwd")};
    for (const Json& mode : row["modeData"]) event.modeData.push_back(ReadMode(mode));
    // The story begins at the lowest index, and the sections above 99 end up behind those played
    // in order.
    std::ranges::sort(event.modeData, {}, &HotelEventModeRef::modeIndex);
    return event;
}
HotelEventPoolRef ReadPool(const Json& row) {
    const Json& checks = row["enterCheckerType"];
    // hasEvents is true for an empty list too; the manager makes a checker only for pools where it
    // is set.
    HotelEventPoolRef pool{readString(row, "refId"), readString(row, "enter"), row["unlockReq"], readInt(checks, "type") == 1, readInt(checks, "space"), readInt(checks, "hitRarity"),
                           readInt(checks, "backCheck") == 1, readInt(checks, "offLineCheckCount"), row["poolData"].isArray(), {}, readInt(row, "limit_Day")};
    for (const Json& event : row["poolData"]) pool.poolData.push_back({readString(event, "eventId"), readInt(event, "weight")});
    return pool;
}
}  // namespace

// --- steps ---

int HotelEventProcessData::GetSelectStept(int select) const {
    // A selection outside the list gives 0. GetSelectProcess then asks for section 0 and, where
    // there is none, lands on the first section.
    return select < 1 || select > static_cast<int>(optionList.size()) ? 0 : optionList[select - 1].nextStep;
}
// Of "12_2_1" the part after the last "_" is the section, 1. Cutting at the last one leaves a
// chain's id, "12_2", whole.
int HotelEventProcessRef::GetModeIdx() const { return NumberOf(refId.substr(refId.rfind('_') + 1)); }
std::string HotelEventProcessRef::GetEventId() const { return refId.substr(0, refId.rfind('_')); }

const HotelEventProcessRef* HotelEventModeRef::GetNextProcess(const HotelEventProcessRef& process) const {
    const auto found = std::ranges::find(processData, process.processIndex, &HotelEventProcessRef::processIndex);
    return found == processData.end() || found + 1 == processData.end() ? nullptr : &found[1];
}

const HotelEventModeRef* HotelEventData::GetNextMode(const HotelEventModeRef& mode) const {
    const auto found = std::ranges::find(modeData, mode.modeIndex, &HotelEventModeRef::modeIndex);
    // With sections 1, 2, 100 and 101, section 2 has no successor, and neither has 100: above 99
    // nothing runs on into the next section.
    return found == modeData.end() || found + 1 == modeData.end() || found[1].modeIndex > lastPlayedOn ? nullptr : &found[1];
}
const HotelEventModeRef* HotelEventData::GetMode(int modeId) const {
    const auto found = std::ranges::find(modeData, modeId, &HotelEventModeRef::modeIndex);
    // An unknown number gives the first section, so null means an event without sections. To learn
    // whether a number exists, compare modeIndex, as CheckEvent does.
    return found == modeData.end() ? GetFirstMode() : &*found;
}
const HotelEventModeRef* HotelEventData::GetMode(const HotelEventProcessRef& process) const {
    // No fallback here: for an unknown section GetNextProcess has to stop, not start the story
    // again.
    const auto found = std::ranges::find(modeData, process.GetModeIdx(), &HotelEventModeRef::modeIndex);
    return found == modeData.end() ? nullptr : &*found;
}
const HotelEventProcessRef* HotelEventData::GetNextProcess(const HotelEventProcessRef& process) const {
    const HotelEventModeRef* mode = GetMode(process);
    if (!mode) return nullptr;
    if (const HotelEventProcessRef* next = mode->GetNextProcess(process)) return next;
    // The section is used up, so the story goes on with the first step of the following one, or
    // with null if that one is empty.
    const HotelEventModeRef* nextMode = GetNextMode(*mode);
    return nextMode ? nextMode->GetFirstProcess() : nullptr;
}
const HotelEventProcessRef* HotelEventData::GetSelectProcess(const HotelEventProcessRef& choice, int select) const {
    const HotelEventModeRef* mode = GetMode(choice.data.GetSelectStept(select));
    return mode ? mode->GetFirstProcess() : nullptr;
}
const HotelEventProcessRef* HotelEventData::GetNextUnSkipProcess(const HotelEventProcessRef& process) const {
    // With three lines of talk before a choice, a call on the first line gives the third. The next
    // step can be dereferenced because CanSkip holds only if there is one. Null means that nothing
    // could be skipped.
    const HotelEventProcessRef* last = &process;
    while (CanSkip(*last)) last = GetNextProcess(*last);
    return last == &process ? nullptr : last;
}
bool HotelEventData::CanSkip(const HotelEventProcessRef& process) const {
    // Both steps must be talk, so skipping crosses from one section into the next but stops before
    // a choice, a jump or an end.
    const HotelEventProcessRef* next = GetNextProcess(process);
    return process.type == HotelEventProcessType::Talk && next && next->type == HotelEventProcessType::Talk;
}

bool HotelEventData::IsUnlock() const {
    const auto& player = Data<HotelEventPlayerData>();
    return CheckIsUnlock(unlockReq) && (!IsGroupEvent() || player.GetCurrentShortEventId_GroupEvent(groupId) == shortEventId);
}
bool HotelEventPoolRef::IsUnlock() const { return CheckIsUnlock(unlockReq); }

// --- the table ---

void HotelEventLoader::LoadGameObjectData(const Json& data) {
    // Groups and pools are appended to below, so a second load would double them. Pointers handed
    // out before a load must not be used after it.
    events_.Clear();
    groups_.clear();
    texts_.clear();
    pools_.clear();
    for (const auto& [id, row] : Rows(data, "eventData").members()) {
        const HotelEventData& event = events_[id] = ReadEvent(id, row);
        groups_[event.groupId].push_back(event.shortEventId);
    }
    // IsGroupStart and IsGroupEnd take front and back of this list. Sorting by number puts "2"
    // before "10", which text order wouldn't.
    for (auto& [id, events] : groups_) std::ranges::sort(events, {}, NumberOf);
    MyJsonUtils::EachRecord(Rows(data, "eventPool"), [this](const Json& row) { pools_.push_back(ReadPool(row)); });
    for (const auto& [key, row] : Rows(data, "language_1").members()) texts_[key] = readString(row, "Content");
}

const HotelEventPoolRef* HotelEventLoader::GetEventPoolData(const std::string& poolId) const {
    const auto found = std::ranges::find(pools_, poolId, &HotelEventPoolRef::refId);
    return found == pools_.end() ? nullptr : &*found;
}
std::string HotelEventLoader::PoolOf(const std::string& eventId) {
    // An id with "_" counts as 0 and so belongs to pool "1". Of the others, "999" gives "1",
    // "1500" gives "2" and "2000" gives "3".
    const int number = eventId.find('_') == std::string::npos ? NumberOf(eventId) : 0;
    return number < 1000 ? "1" : number < 2000 ? "2" : "3";
}
std::vector<std::string> HotelEventLoader::GetShortEventIdList_EventGroup(const std::string& groupId) const {
    const auto found = groups_.find(groupId);
    return found == groups_.end() ? std::vector<std::string>() : found->second;
}
// The event has to come from this table, since at() throws for a group that wasn't loaded.
bool HotelEventLoader::IsGroupStart(const HotelEventData& event) const { return !event.IsGroupEvent() || groups_.at(event.groupId).front() == event.shortEventId; }
bool HotelEventLoader::IsGroupEnd(const HotelEventData& event) const { return !event.IsGroupEvent() || groups_.at(event.groupId).back() == event.shortEventId; }

std::string HotelEventLoader::GetLang(const std::string& key) const {
    const auto found = texts_.find(key);
    // Without "【" find gives npos, and substr then keeps the whole text.
    return found == texts_.end() ? "" : found->second.substr(0, found->second.find("【"));
}
std::vector<std::string> HotelEventLoader::GetOptionLang(const std::string& key) const {
    const auto found = texts_.find(key);
    const std::size_t from = found == texts_.end() ? std::string::npos : found->second.find("【");
    if (from == std::string::npos) return {"", "", ""};
    // "【" takes several bytes in UTF-8, so its size is added and not 1. "去哪儿？【左边#右边】" gives "左边"
    // and "右边"; without the closing sign everything up to the end counts.
    const std::string options = found->second.substr(from + std::string_view("【").size());
    return MyStringUtil::Split(options.substr(0, options.find("】")), '#');
}

// --- its check: every way through a story leads to an end ---

void HotelEventLoader::CheckEvent(const ContentCheck& check, const HotelEventData& event) const {
    const std::string where = "HotelEvent, " + event.refId;
    if (event.title.empty() || !event.GetFirstProcess()) Log::Error(where + ": no title or no step");
    for (const HotelEventModeRef& mode : event.modeData)
        for (const HotelEventProcessRef& step : mode.processData) {
            const std::string at = where + ", " + step.Key();
            const bool isChoice = step.type == HotelEventProcessType::Select, isTalk = step.type == HotelEventProcessType::Talk;
            const std::size_t options = step.data.optionList.size();
            // Steps find their section through this id alone. With a wrong one the story would go
            // on somewhere else or stop.
            if (event.GetMode(step) != &mode) Log::Error(at + ": its id names another section");
            if (step.type == HotelEventProcessType::None || step.type == HotelEventProcessType::MiniGame) Log::Error(at + ": nothing can show it");
            if ((isTalk || isChoice) && GetLang(step.Key()).empty()) Log::Error(at + ": no text");
            if (isTalk && !event.GetNextProcess(step)) Log::Error(at + ": the story breaks off");
            if (isChoice && (options < 1 || options > mostOptions || GetOptionLang(step.Key()).size() != options)) Log::Error(at + ": 1 to 4 options, each with a text");
            if (step.type == HotelEventProcessType::Jump && options != 1) Log::Error(at + ": jumps nowhere");
            if (step.type == HotelEventProcessType::End && !event.endData.contains(step.data.endKey)) Log::Error(at + ": no ending " + step.data.endKey);
            for (const HotelEventProcessOption& option : step.data.optionList) {
                // GetMode can't give null here, because the event has at least the section being
                // checked. It answers an unknown number with the first section, so only comparing
                // the index reveals a missing one.
                if (event.GetMode(option.nextStep)->modeIndex != option.nextStep) Log::Error(at + ": no section " + std::to_string(option.nextStep));
                if (option.type == HotelEventProcessOptionType::Cat) check.Cat(at, option.cat);
            }
            if (step.data.role.starts_with("Cat")) check.Cat(at, NumberOf(step.data.role.substr(step.data.role.find('_') + 1)));
            // Number 1 stands for its whole kind: animations are looked up in the first NPC, or in
            // the first cat for other roles.
            const FigurePtr figure = ResManager::GetSpines(step.data.role.starts_with("NPC") ? SpineResType::NPC : SpineResType::CatSpine, 1);
            for (const std::string& animation : {step.data.ani, step.data.oneShotAni})
                if (!animation.empty() && !Figures::Has(*figure, animation)) Log::Error(at + ": nobody can " + animation);
            if (step.data.backgroundID) check.Picture(at, "HotelEventBG/" + std::to_string(step.data.backgroundID));
            if (step.data.imageID) check.Picture(at, "Event/" + std::to_string(step.data.imageID));
        }
}
void HotelEventLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, event] : events_) CheckEvent(check, event);
    // Pools and events are compared both ways. First, an event has to be in some pool, unless it
    // is a trip's story from the cat house.
    std::set<std::string> drawn;
    for (const HotelEventPoolRef& pool : pools_)
        for (const HotelEventPoolDataRef& entry : pool.poolData) drawn.insert(entry.eventId);
    for (const auto& [id, event] : events_)
        if (!drawn.contains(id) && !Table<CatHouseLoader>().IsTripStory(id)) Log::Error("HotelEvent, " + id + ": no pool draws it");
    // Now the other way: an entry needs an existing event whose id PoolOf assigns to this same
    // pool, so "1500" in pool "1" is reported.
    for (const HotelEventPoolRef& pool : pools_)
        for (const HotelEventPoolDataRef& entry : pool.poolData)
            if (!GetEventData(entry.eventId) || PoolOf(entry.eventId) != pool.refId) Log::Error("HotelEvent, pool " + pool.refId + ": event " + entry.eventId + " doesn't belong there");
}
