/*
 * Keeps a cat's diary, one page a day with today's in front, and the queue and records of its
 * stories. Saved text enters through CopyAndFillDiary, which lays the pages out by date;
 * UpdateDiary later moves them on as days pass. Both hand over to FillDiary, which merges what
 * GetDailyEvent works out from the table into the pages and returns the indexes of those that
 * gained notes, and GetDiaryRecord turns a page back into text. Gifts, quests and choices have one
 * text record each, parsed anew at every question. Rows are looked up by id each time, so the
 * table must be loaded first.
 */
#include <algorithm>
#include <map>
#include <random>
#include <set>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/cathouse/CatHouses.h"

using MyJsonUtils::ParseInt;
using MyStringUtil::Split;

namespace {
// Place and thought get no part of the seeded dice in GetDailyEvent, so nothing here makes them
// repeat for the same row. FillDiaryEventList keeps the note that is already on the page, and so
// what was told once stays.
NoteEvent NoteOf(const CatHouseLoader::DailyInfo& row, std::int64_t time) {
    const auto& event = Table<CatHouseLoader>().id2EventDic.At(row.eventId);
    return {time, row.id, event.RandomPlace(), event.id, event.RandomThink()};
}

// The midnight of that day: this year's, or last year's where this one has still to come.
std::int64_t DateOf(int month, int day) {
    // A record holds no year. Read on 3 January, "12_30" would first give 30 December of this
    // year, which is later than now, so last year's is taken; "1_2" stays in this year.
    const int year = DateUtils::GetNowTimeDateTime().year;
    const std::int64_t date = DateUtils::DateTimeToUnix({year, month, day});
    return date > DateUtils::GetNowTimeUnix() ? DateUtils::DateTimeToUnix({year - 1, month, day}) : date;
}

// "12_5#7_2_205_14_1": the date, then the notes; throws.
CatHouseData::Diary ReadDiary(const std::string& record) {
    const std::vector<std::string> parts = Split(record, '#');
    const std::vector<int> monthDay = MyStringUtil::SplitString2Int(parts.front(), '_');
    CatHouseData::Diary diary{DateOf(monthDay.at(0), monthDay.at(1)), {}};
    Json notes = Json::array();
    for (std::size_t i = 1; i < parts.size(); ++i) notes.push(parts[i]);
    std::int64_t time = 0;                           // of the day; a note whose row has gone keeps the one before
    MyJsonUtils::EachRecord(notes, [&](const Json& note) {
        // The fields are row, place, event, thought and comment. "7_2_205_14_1" takes its time
        // from actTime of row 7, so a change of that row in the table moves old notes too.
        const std::vector<int> fields = MyStringUtil::SplitString2Int(note.str(), '_');
        const auto* row = Table<CatHouseLoader>().id2DailyDic.Find(fields.at(0));
        // Row 0 marks a note that came from no table row, so it carries its hour as a sixth field:
        // "0_3_205_14_0_16" lies 16 hours after midnight. Without that field at(5) throws.
        if (fields[0] == 0) time = fields.at(5) * DateUtils::Hour;
        else if (row) time = row->actTime;
        diary.eventList.push_back({diary.date + time, fields[0], fields.at(1), fields.at(2), fields.at(3), fields.at(4)});
    });
    return diary;
}

// "1700000000#12#11#0": from when it counts, the story, the one that it follows, whether it is over.
struct StoryRecord {
    std::int64_t time = 0;
    int story = 0;
    bool isDone = false;
};
// Fewer than four fields make no record, which callers must tell apart from a record that is over.
// The third field is not read, and isDone takes exactly "1".
std::optional<StoryRecord> ReadStoryRecord(const std::string& text) {
    const std::vector<std::string> fields = Split(text, '#');
    if (fields.size() < 4) return std::nullopt;
    return StoryRecord{std::strtoll(fields[0].c_str(), nullptr, 10), std::atoi(fields[1].c_str()), fields[3] == "1"};
}
bool IsDue(const std::string& text) {
    const auto record = ReadStoryRecord(text);
    return record && DateUtils::GetNowTimeUnix() > record->time;
}
// Null has three causes: no record, a story that is over, or an id that the table lacks.
const CatHouseLoader::CatStoryInfo* Pending(const std::string& text) {
    const auto record = ReadStoryRecord(text);
    return record && !record->isDone ? Table<CatHouseLoader>().GetStory(record->story) : nullptr;
}
const CatHouseLoader::CatStoryInfo* AnyStory(CHstoryType kind) {
    const auto stories = Table<CatHouseLoader>().storyType2StoryList.find(kind);
    return stories == Table<CatHouseLoader>().storyType2StoryList.end() ? nullptr : Table<CatHouseLoader>().GetStory(CommonUtils::GetRandomOf(stories->second));
}
}  // namespace

// --- notes ---

// What the table lets happen on that day, up to now: one event an hour.
std::vector<NoteEvent> CatHouseData::GetDailyEvent(std::int64_t date) const {
    // Compared with the start of the first day, so that day itself passes here and loses only its
    // hours before startLiveTime further down.
    if (date < DateUtils::GetDayStart(startLiveTime)) return {};
    // actTime 30600 falls under hour 8, together with 28800. The map walks the hours from early to
    // late, and both the dice and `told` depend on that order.
    std::map<std::int64_t, std::vector<const CatHouseLoader::DailyInfo*>> byHour;
    const int weekDay = DateUtils::GetWeekDay(date);
    for (const auto& [id, row] : Table<CatHouseLoader>().id2DailyDic)
        if (row.RightCat(catId) && row.RightDay(weekDay) && row.RightLv(kizunaLv)) byHour[row.actTime / DateUtils::Hour].push_back(&row);
    std::vector<NoteEvent> notes;
    std::mt19937 dice(static_cast<unsigned>(date / DateUtils::Hour * 1000 + catId));  // the same whenever it is asked for: the day fills up hour by hour
    std::set<int> told;
    for (auto& [hour, rows] : byHour) {
        // Read before the shuffle, so the note has the time of the first row collected for the
        // hour, whichever row is picked.
        const std::int64_t time = date + rows.front()->actTime;
        // Hours still to come are the last of the walk and draw nothing, so a later call repeats
        // the earlier draws and goes on from there. This holds while the same rows fit; a new
        // kizunaLv can change the picks.
        if (time < startLiveTime || time > DateUtils::GetNowTimeUnix()) continue;
        std::shuffle(rows.begin(), rows.end(), dice);
        // insert both tests and remembers, and find_if stops at the first new event, so only the
        // one that is told gets marked. If all events of the hour were told already, the first
        // shuffled row repeats one, and the hour does not stay empty.
        const auto fresh = std::find_if(rows.begin(), rows.end(), [&](const auto* row) { return told.insert(row->eventId).second; });
        notes.push_back(NoteOf(fresh == rows.end() ? *rows.front() : **fresh, time));
    }
    return notes;
}

// Merges a day's notes into its page in three steps: add what is missing, drop notes of equal
// time, add the invite if asked. The result says whether notes from `fresh` were added; the invite
// does not count, as GetDiaryRecord leaves invites out anyway.
bool CatHouseData::FillDiaryEventList(std::vector<NoteEvent>& old, const std::vector<NoteEvent>& fresh, bool addInvite) {
    if (old.size() == fresh.size() && !addInvite) return false;
    const std::size_t before = old.size();
    for (const NoteEvent& note : fresh) {
        // A fresh note gives way to one of the same row or the same hour: with 09:10 on the page,
        // a fresh 09:50 stays out. Notes added by this loop count as well, since old is searched
        // anew each time.
        const auto isSame = [&](const NoteEvent& other) {
            return other.dailyId == note.dailyId || other.time / DateUtils::Hour == note.time / DateUtils::Hour;
        };
        // Row 0 would match every other note without a row, so it goes in untested.
        if (note.dailyId == 0 || std::none_of(old.begin(), old.end(), isSame)) old.push_back(note);
    }
    const bool isChanged = old.size() > before;
    haveNewDiary |= isChanged;
    // From the back, so that an erase shifts no note still to be visited and the earlier of two
    // stays: times 10, 10, 20 lose index 1. Invites are exempt on both sides, so one may share its
    // second with another note.
    for (std::size_t i = old.size(); i-- > 0;) {      // one note a moment
        const auto isEarlier = [&](const NoteEvent& other) { return !CatHouseLoader::IsInviteId(other.thinkId) && other.time == old[i].time; };
        const auto place = old.begin() + static_cast<std::ptrdiff_t>(i);
        if (!CatHouseLoader::IsInviteId(old[i].thinkId) && std::any_of(old.begin(), place, isEarlier)) old.erase(place);
    }
    if (!addInvite) return isChanged;
    // The invite is due while its secret is locked and none stands on the page. As it is not
    // saved, this step brings it back after loading, at the next UpdateDiary.
    const auto* cat = Table<CatHouseLoader>().id2CatDic.Find(catId);
    const bool hasInvite = std::any_of(old.begin(), old.end(), [](const NoteEvent& note) { return CatHouseLoader::IsInviteId(note.thinkId); });
    if (cat && !hasInvite && !houses_.IsUnlockedSecret(cat->inviteSecretId)) old.push_back({DateUtils::GetNowTimeUnix(), 0, 0, 0, cat->inviteThinkId});
    return isChanged;
}

// Lays the saved pages on the last DiaryAmount days, index 0 being today. They may come in any
// order or with gaps: each day looks for its own midnight, a missing one gets an empty page, and
// older pages are dropped.
std::vector<int> CatHouseData::CopyAndFillDiary(const Json& saved) {
    std::vector<Diary> days;
    MyJsonUtils::EachRecord(saved, [&](const Json& record) {
        if (!record.str().empty()) days.push_back(ReadDiary(record.str()));
    });
    diary.clear();
    for (int day = 0; day < DiaryAmount; ++day) {
        const std::int64_t date = DateUtils::GetCurrDayStart() - day * DateUtils::Day;
        const auto kept = std::find_if(days.begin(), days.end(), [&](const Diary& page) { return page.date == date; });
        diary.push_back(kept == days.end() ? Diary{date, {}} : *kept);
    }
    return FillDiary(false);
}
// An empty diary has no front page to count from, so nothing happens until CopyAndFillDiary or
// BuildAsNew has made the pages.
std::vector<int> CatHouseData::UpdateDiary() {
    if (diary.empty()) return {};
    const std::int64_t today = DateUtils::GetCurrDayStart();
    // After a long absence no more than DiaryAmount new pages are needed. A clock set back makes
    // this negative, and the loop then adds nothing.
    const auto over = std::min<std::int64_t>(DiaryAmount, (today - diary.front().date) / DateUtils::Day);
    // The oldest goes in first, each next one before it. Two days on, `over` is 2: yesterday is
    // put in front, then today in front of that.
    for (std::int64_t day = over; day-- > 0;) diary.insert(diary.begin(), {today - day * DateUtils::Day, {}});
    diary.resize(DiaryAmount);
    return FillDiary(true);
}
// Indexes without a check, so the diary must hold DiaryAmount pages; both callers see to that.
// Past days are gone through too, as some of their hours may have gone by since the last call.
std::vector<int> CatHouseData::FillDiary(bool addInvite) {
    std::vector<int> changed;
    for (int day = 0; day < DiaryAmount; ++day) {
        Diary& page = diary[day];
        if (FillDiaryEventList(page.eventList, GetDailyEvent(page.date), addInvite && day == 0)) changed.push_back(day);
    }
    return changed;
}

// The reverse of ReadDiary for one page, with the index that FillDiary returns; at throws if there
// is no such page. The year is left out, and DateOf works it out again.
std::string CatHouseData::GetDiaryRecord(int day) const {
    const Diary& page = diary.at(day);
    const GameDate date = DateUtils::UnixToDataTime(page.date);
    std::string record = std::to_string(date.month) + "_" + std::to_string(date.day);
    for (const NoteEvent& note : page.eventList) {
        if (note.dailyId < 0 || CatHouseLoader::IsInviteId(note.thinkId)) continue;
        // exchange hands out the old separator and leaves '_' behind, so 7, 2, 205, 14, 1 become
        // "#7_2_205_14_1".
        char separator = '#';
        for (const int number : {note.dailyId, note.placeId, note.eventId, note.thinkId, note.comment})
            record += std::exchange(separator, '_') + std::to_string(number);
        // There is no row to give the time back, so the hour is added. Minutes are lost: a note of
        // 16:25 ends in "_16" and is read as 16:00.
        if (note.dailyId == 0) record += "_" + std::to_string(DateUtils::UnixToDataTime(note.time).hour);
    }
    return record;
}

// Puts the house in its first state but leaves catId and startLiveTime alone. catId must be set
// before, since the first note is made from it: cat 12 gets thought -10012, which IsInviteId
// recognises.
void CatHouseData::BuildAsNew() {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    for (StateValue& stock : stateValues) {
        stock.value_Cat = CatValueMax / 2;
        stock.value_Inv = stock.Value_invMax() / 2;
    }
    buffs.clear();
    kizunaLv = KizunaLvBase;
    SetMood(MoodBase);
    health = Hpmax;
    eatAmount = drinkAmount = shitAmount = ansAmount = tripUpdateAmount = playAmount = brushAmount = 0;
    lastValueUpdateTime = lastVisitTime = now;
    lastTripTime = 0;
    myNickName = giftInfo = questInfo = chooseInfo = "";
    storyList.clear();
    // Only 0 is replaced; a wall or ground already chosen stays.
    if (wallId == 0) wallId = 9;
    if (groundId == 0) groundId = 8;
    firstEnter = haveNewDiary = true;
    diary.clear();
    for (int day = 0; day < DiaryAmount; ++day) diary.push_back({DateUtils::GetDayStart(now) - day * DateUtils::Day, {}});
    diary.front().eventList.push_back({now, 0, 0, -1, CatHouseLoader::CatInviteNoteId(catId)});
}

// --- notes that come by other ways ---

void CatHouses::AddTempDiary(int thinkId, bool force) {
    CatHouseData* house = NowCatHouseData();
    // Without `force` nothing is written. With it, the same thinkId goes on today's page just
    // once.
    if (!force || !house || house->diary.empty()) return;
    auto& notes = house->diary.front().eventList;
    if (std::none_of(notes.begin(), notes.end(), [&](const NoteEvent& note) { return note.thinkId == thinkId; }))
        notes.push_back({DateUtils::GetNowTimeUnix(), 0, 0, -1, thinkId});
}
void CatHouses::AddRandomDiary() {
    CatHouseData* house = NowCatHouseData();
    const auto* event = house ? Table<CatHouseLoader>().id2EventDic.Find(Table<CatHouseLoader>().GetRandomEventId(house->catId)) : nullptr;
    // An event is looked up only for an existing house, so finding one also proves that `house` is
    // not null.
    if (event && !house->diary.empty())
        house->diary.front().eventList.push_back({DateUtils::GetNowTimeUnix(), 0, event->RandomPlace(), event->id, event->RandomThink()});
}
void CatHouses::AddAllSecretDiary() {
    CatHouseData* house = NowCatHouseData();
    if (!house || house->diary.empty()) return;
    // A 0 in these lists names no secret, so a list of zeros leads nowhere.
    const auto leadsOn = [](const std::vector<int>& secrets) { return std::any_of(secrets.begin(), secrets.end(), [](int id) { return id != 0; }); };
    for (const auto& [id, event] : Table<CatHouseLoader>().id2EventDic) {
        if (!event.Suits(house->catId)) continue;
        // Drawn once per event, so all its notes share one place.
        const int place = event.RandomPlace();
        for (const int thinkId : event.thinkId)
            if (const auto& think = Table<CatHouseLoader>().id2ThinkDic.at(thinkId); leadsOn(think.secretAns) || leadsOn(think.secretSay))
                house->diary.front().eventList.push_back({DateUtils::GetNowTimeUnix(), 0, place, id, thinkId});
    }
}

// --- stories ---

std::string* CatHouseData::StoryMark(CHstoryType kind) {
    // The pointer leads into this house, so a record can be written through it. Other kinds keep
    // no record and give null.
    switch (kind) {
        case CHstoryType::礼物: return &giftInfo;
        case CHstoryType::任务: return &questInfo;
        case CHstoryType::决定: return &chooseInfo;
        default: return nullptr;
    }
}
const CatHouseLoader::CatStoryInfo* CatHouseData::NowTriggeredEvent() const {
    // The front of storyList is the story to show now; RemoveNowStory takes it off so that the
    // next one moves up.
    return storyList.empty() ? nullptr : Table<CatHouseLoader>().GetStory(storyList.front());
}
void CatHouseData::AddStory(const CatHouseLoader::CatStoryInfo* story) {
    if (story) CommonUtils::TryAddListItem(storyList, story->id);
}
void CatHouseData::RemoveStory(int storyId) { CommonUtils::TryRemoveListItem(storyList, storyId); }
void CatHouseData::RemoveNowStory() {
    if (!storyList.empty()) storyList.erase(storyList.begin());
}
bool CatHouseData::ContainStory(CHstoryType kind) const {
    return std::any_of(storyList.begin(), storyList.end(), [&](int id) {
        // An id that the table lacks is passed over, not counted as a match.
        const auto* story = Table<CatHouseLoader>().GetStory(id);
        return story && story->storyType == kind;
    });
}

bool CatHouseData::CanGetSpEvent(CHstoryType kind) const {
    if (kind != CHstoryType::礼物 && kind != CHstoryType::任务 && kind != CHstoryType::决定) return false;
    // A new one is allowed if there is no record, or if the last is over and its time has passed.
    // "1700000000#12#11#0" blocks for as long as it stands; with "#1" at the end it frees the kind
    // from 1700000001 on.
    const auto last = ReadStoryRecord(kind == CHstoryType::礼物 ? giftInfo : kind == CHstoryType::任务 ? questInfo : chooseInfo);
    return !last || (last->isDone && DateUtils::GetNowTimeUnix() > last->time);
}
const CatHouseLoader::CatStoryInfo* CatHouseData::NowGiftEvent() const {
    return IsDue(giftInfo) ? Pending(giftInfo) : nullptr;
}
// A quest does not wait for its time as gifts and choices do: it is open from when it is recorded
// until it is over.
const CatHouseLoader::CatStoryInfo* CatHouseData::NowQuestEvent() const { return Pending(questInfo); }
const CatHouseLoader::CatStoryInfo* CatHouseData::NowChooseEvent() const { return IsDue(chooseInfo) ? Pending(chooseInfo) : nullptr; }
// Only draws a story and records nothing, so the caller has to keep the result; a second call may
// give another.
const CatHouseLoader::CatStoryInfo* CatHouseData::GetNewQuestStory() const { return AnyStory(CHstoryType::任务); }
const CatHouseLoader::CatStoryInfo* CatHouseData::GetNewGiftStory() const { return AnyStory(CHstoryType::礼物); }
