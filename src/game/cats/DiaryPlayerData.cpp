/*
 * Keeps a ten-day diary for each cat and fills it in lazily, when an update is asked for. InitData
 * loads the saved diaries. UpdateDiaryDataOfCat works out how many days have passed since the last
 * one written, ages the entries, draws an event and an attitude for each new day and saves
 * everything through ToWrite. GetDiaryContentListOfCat only turns what is stored into text, so a
 * caller who wants yesterday in it has to update first.
 */
#include "game/cats/DiaryPlayerData.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// A difference that comes to no full day still counts as one when midnight lies between: from
// 23:00 to 01:00 is two hours, but another day, so the result is 1. If today is not the later of
// the two, that case gives 0.
int NeedUpdateDiaryCount(std::int64_t lastUpdateTime, std::int64_t today) {
    const int days = DateUtils::UnixTimeSubtractUnixTimeToDay(lastUpdateTime, today);
    return days > 0 ? days : today > lastUpdateTime && !DateUtils::isSameDay(lastUpdateTime, today) ? 1 : 0;
}
std::vector<std::string> RoomMates(int catId) {
    const auto& cats = Data<PlayerCatsData>();
    const auto room = cats.GetRoomIdByCat.find(catId);
    const auto* here = room == cats.GetRoomIdByCat.end() ? nullptr : Data<RoomsData>().GetCatInRoom(room->second);
    std::vector<std::string> names;
    // A cat without a room gets an empty list here and so no names. The cat itself and ids without
    // base info are left out.
    for (const int other : here ? *here : std::vector<int>())
        if (const auto* cat = other == catId ? nullptr : Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(other))
            names.push_back(cat->name);
    return names;
}
}  // namespace

std::string DiaryPlayerData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Diary; }

// {"12": {"0": {"DiaryEvent": "3#5#", "DiaryAttitude": "1#2"}, …, "UpdateTime": 1614556800}, …}
void DiaryPlayerData::InitData() {
    AllCatsDiaryData.clear();
    UpdateDate.clear();
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(GetPlayerDataKey());
    if (!saved) return;
    for (const auto& [cat, days] : saved->members()) {
        try {
            ReadCat(MyJsonUtils::ParseInt(std::string(cat)), days);
        } catch (const std::exception& error) {    // it begins a new one
            Log::Warning("the diary of cat " + std::string(cat) + " is unreadable: " + error.what());
        }
    }
}
// The days are gathered in a local list first, so a day that throws leaves no half-read diary
// behind.
void DiaryPlayerData::ReadCat(int catId, const Json& days) {
    std::vector<DiaryData> diary;
    for (const auto& [key, entry] : days.members())
        if (key != "UpdateTime")
            diary.push_back({MyJsonUtils::ParseInt(std::string(key)), DiaryEventRef::Read(entry["DiaryEvent"].str()), DiaryAttitudeRef::Read(entry["DiaryAttitude"].str())});
    AllCatsDiaryData[catId] = std::move(diary);
    UpdateDate[catId] = days["UpdateTime"].i64();
}
void DiaryPlayerData::ToWrite() {
    Json all = Json::object();
    for (const auto& [catId, diary] : AllCatsDiaryData) {
        Json days = Json::object();
        for (const DiaryData& day : diary)
            days.set(std::to_string(day.key), Json::object({{"DiaryEvent", day.eventRef.Text()}, {"DiaryAttitude", day.attitudeRef.Text()}}));
        all.set(std::to_string(catId), std::move(days.set("UpdateTime", UpdateDate[catId])));
    }
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), all.dump());
}

void DiaryPlayerData::UpdateDiaryDataOfCat(int catId, std::int64_t catComeDate) {
    const std::int64_t yesterday = DateUtils::GetNowTimeUnix() - DateUtils::Day;
    // A cat without a date starts from the day before it came, which makes the day of its arrival
    // the first one missed.
    const auto last = UpdateDate.try_emplace(catId, catComeDate - DateUtils::Day).first;
    if (last->second > yesterday + DiaryCountForACat * DateUtils::Day) {  // the date was wrong then
        AllCatsDiaryData.erase(catId);
        last->second = catComeDate - DateUtils::Day;
    }
    const int missed = NeedUpdateDiaryCount(last->second, yesterday);
    last->second = std::max(last->second, yesterday);  // a clock that was set back writes no day twice
    std::vector<DiaryData>& diary = AllCatsDiaryData[catId];
    // Keys count back from yesterday, so after 3 missed days the keys 0 to 9 become 3 to 12, and
    // the next line drops 10 to 12.
    for (DiaryData& day : diary) day.key += missed;
    std::erase_if(diary, [](const DiaryData& day) { return day.key >= DiaryCountForACat; });
    const auto* character = Table<CatsInfoLoader>().GetCatCharacter(catId);
    const std::vector<std::string> mates = RoomMates(catId);
    // Counting down while inserting at the front keeps the newest first: 3 missed days add 2, 1
    // and 0. After 25 missed days only 9 to 0 are written. Every one of them draws from the cats
    // that share the room now.
    for (int daysAgo = std::min(missed, DiaryCountForACat) - 1; daysAgo >= 0; --daysAgo)
        diary.insert(diary.begin(), {daysAgo, Table<DiaryLoader>().GetRandomEvent(CommonUtils::GetRandomOf(mates)), Table<DiaryLoader>().GetRandomAttitude(character ? character->negativeRate : 0)});
    ToWrite();
}

std::map<int, std::string> DiaryPlayerData::GetDiaryContentListOfCat(int catId) const {
    std::map<int, std::string> entries;
    const auto diary = AllCatsDiaryData.find(catId);
    if (diary == AllCatsDiaryData.end()) return entries;
    // A day without text is skipped, so the keys of the result can have gaps.
    for (const DiaryData& day : diary->second)
        if (const std::string text = Table<DiaryLoader>().GetADescirbe(day.eventRef, day.attitudeRef); !text.empty()) entries[day.key] = text;
    return entries;
}
