/*
 * Reads the calendar table and answers from it what light it is, which holiday or star sign a
 * moment falls on, and which sky a season has. Days of the year are kept as month * 100 + day,
 * which orders them correctly but is no count of days. Lookups of rows return pointers into the
 * loader's own vectors, so they hold only until the table is loaded again.
 */
#include "game/building/DateLoader.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
int DayOfYear(std::int64_t unix) {
    const GameDate date = DateUtils::UnixToDataTime(unix);
    return date.month * 100 + date.day;
}
int DayOfYear(const std::string& text) {        // "12-22"
    const std::vector<int> parts = MyStringUtil::SplitString2Int(text, '-');
    // at() throws when a part is missing.
    return parts.at(0) * 100 + parts.at(1);
}
// Seconds are added to the table's hours and minutes: "06:30" becomes "06:30:00".
std::int64_t TimeOfDay(const Json& row, const char* key) { return DayTimeConfig::GetTimeSpan(readString(row, key) + ":00"); }

std::vector<HotelOutSideConfig> ReadSkies(const Json& rows) {
    std::vector<HotelOutSideConfig> skies;
    MyJsonUtils::EachRecord(rows, [&](const Json& row) {
        const std::vector<int> ids = MyJsonUtils::ReadIntList(row, "resId");
        skies.push_back({readInt(row, "id"), readString(row, "name"), {ids.at(0), ids.at(1), ids.at(2)}});
    });
    return skies;
}
}  // namespace

void DateLoader::LoadGameObjectData(const Json& data) {
    *this = DateLoader();
    // The members have just been reset, so empty data leaves all three limits at 0, and
    // GetDayNightState then gives Night for any time.
    if (!data.isObject() || data.members().empty()) return;
    const Json& times = data["dayNight"];
    earlyMorning = TimeOfDay(times, "earlyMorning");
    earlyDusk = TimeOfDay(times, "earlyDusk");
    lateDusk = TimeOfDay(times, "lateDusk");
    MyJsonUtils::EachRecord(data["holidays"], [this](const Json& row) {
        holidayRefs.push_back({readString(row, "name"), DateUtils::GetTimeStampFromString(readString(row, "day")), readInt(row, "resId")});
    });
    MyJsonUtils::EachRecord(data["constellations"], [this](const Json& row) {
        constellationRefs.push_back({readString(row, "name"), DayOfYear(readString(row, "start")), DayOfYear(readString(row, "end"))});
    });
    seasons = ReadSkies(data["season"]);
    weathers = ReadSkies(data["weather"]);
}

DayNight DateLoader::GetDayNightState(const GameDate& now) const {
    const int second = now.hour * 3600 + now.minute * 60 + now.second;
    // Tested from the latest limit down, so the limits must rise through the day. With 6:00, 17:00
    // and 19:00, 18:30 is 66600 seconds, past 61200 but not 68400: Twilight. 5:00 reaches no limit
    // and is still Night.
    return second >= lateDusk ? DayNight::Night : second >= earlyDusk ? DayNight::Twilight : second >= earlyMorning ? DayNight::Day : DayNight::Night;
}

// The last row that fits counts.
const HolidayRef* DateLoader::CheckHolidays(std::int64_t now) const {
    const auto found = std::find_if(holidayRefs.rbegin(), holidayRefs.rend(), [&](const HolidayRef& holiday) { return DateUtils::isSameDay(holiday.day, now); });
    return found == holidayRefs.rend() ? nullptr : &*found;
}
const ConstellationRef* DateLoader::CheckConstellationChange(std::int64_t now) const {
    // Fits only on a sign's last day, not within its span.
    const auto found = std::find_if(constellationRefs.rbegin(), constellationRefs.rend(), [&](const ConstellationRef& sign) { return sign.end == DayOfYear(now); });
    return found == constellationRefs.rend() ? nullptr : &*found;
}
std::string DateLoader::GetStarName(std::int64_t date) const {
    // Here the first row that fits wins. A span from 1222 to 119 holds 105, as Holds lets it run
    // over New Year.
    const auto found = std::find_if(constellationRefs.begin(), constellationRefs.end(), [&](const ConstellationRef& sign) { return sign.Holds(DayOfYear(date)); });
    return found == constellationRefs.end() ? "未知星座" : found->name + "座";
}
const HotelOutSideConfig* DateLoader::Of(const std::vector<HotelOutSideConfig>& rows, int season) {
    const auto found = std::find_if(rows.begin(), rows.end(), [&](const HotelOutSideConfig& row) { return row.id == season; });
    return found == rows.end() ? nullptr : &*found;
}

void DateLoader::Check(const ContentCheck& check) const {
    const auto sky = [&](const std::string& where, int id) { check.Picture("Date, " + where, "HotelOutsideIcon/" + std::to_string(id)); };
    for (const HolidayRef& holiday : holidayRefs) sky(holiday.name, holiday.resId);
    // Seasons 0 to 3 are looked for in both lists; a missing row is logged and the rest still
    // checked.
    for (int season = 0; season < 4; ++season)
        for (const auto* rows : {&seasons, &weathers}) {
            const HotelOutSideConfig* row = Of(*rows, season);
            if (!row) Log::Error("Date: no sky for season " + std::to_string(season));
            else for (const int id : row->resId) sky(row->name, id);
        }
}
