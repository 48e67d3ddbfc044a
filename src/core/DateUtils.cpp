/*
 * Converts between Unix seconds and calendar dates at UTC+8, and builds day counts and display
 * texts on top of that. UnixToDataTime and DateTimeToUnix are the two ends: formatting and day
 * starts split a moment with the first, while texts from tables are parsed into fields and pass
 * through the second, which throws for a date that doesn't exist. Day counts are differences in
 * seconds divided by 86400, so they count periods of 24 hours, not changes of the calendar date.
 */
#include "core/DateUtils.h"

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <stdexcept>

#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Time.h"

namespace {
// Added before a moment is split into a date and taken off again on the way back, so both
// directions must use the same shift.
constexpr std::int64_t zone = 8 * DateUtils::Hour;

std::string Format(const char* form, int a, int b, int c = 0) {
    // snprintf cuts a longer text to 63 bytes and still ends it. Forms with two places simply
    // ignore the spare third argument.
    char text[64];
    std::snprintf(text, sizeof text, form, a, b, c);
    return text;
}
// Integer division drops the fraction towards zero, so 23 hours ahead and 23 hours back both give
// 0.
std::int64_t DaysBetween(std::int64_t from, std::int64_t to) { return (to - from) / DateUtils::Day; }  // whole ones

// "2023#9#10_...", or that day of another year.
std::int64_t ActivityDay(const std::string& text, int year = 0) {
    // Without an underscore find gives npos, and substr then keeps the whole text.
    const auto fields = MyStringUtil::Split(text.substr(0, text.find('_')), '#');
    if (fields.size() < 3) throw std::runtime_error("\"" + text + "\" is no date");
    // A given year replaces the first field, which must still be there for the count but is not
    // parsed. The result is the midnight that begins the day.
    return DateUtils::DateTimeToUnix({year ? year : MyJsonUtils::ParseInt(fields[0]), MyJsonUtils::ParseInt(fields[1]), MyJsonUtils::ParseInt(fields[2])});
}
int ActivityDays(const std::string& start, const std::string& end, bool fromNow, int year = 0) {
    // The start is parsed even when counting from now, so a malformed one throws either way.
    const std::int64_t first = ActivityDay(start, year);
    return static_cast<int>(DaysBetween(fromNow ? DateUtils::GetNowTimeUnix() : first, ActivityDay(end, year)));
}

std::string LastLogin(std::int64_t time, const std::string& before, const std::string& after) {
    if (time == 0) return "";
    // Counts full 24-hour periods: a login 47 hours ago reads 1天前, one 23 hours ago 今天, and from
    // 30 days on the number stays at 30.
    const std::int64_t days = DaysBetween(time, DateUtils::GetNowTimeUnix());
    return before + (days < 1 ? "今天" : std::to_string(std::min<std::int64_t>(days, 30)) + "天前") + after;
}
}  // namespace

GameDate DateUtils::UnixToDataTime(std::int64_t unix) {
    const std::chrono::sys_seconds moment{std::chrono::seconds(unix + zone)};
    // floor goes to the earlier midnight for moments before 1970 too, so the seconds within the
    // day stay from 0 to 86399. Unix time 0 gives 1970-01-01 08:00:00.
    const auto day = std::chrono::floor<std::chrono::days>(moment);
    const std::chrono::year_month_day date{day};
    const auto within = static_cast<int>((moment - day).count());
    return {static_cast<int>(date.year()), static_cast<int>(static_cast<unsigned>(date.month())), static_cast<int>(static_cast<unsigned>(date.day())),
            within / 3600, within / 60 % 60, within % 60};
}
std::int64_t DateUtils::DateTimeToUnix(const GameDate& d) {
    const std::chrono::year_month_day date{std::chrono::year(d.year), std::chrono::month(static_cast<unsigned>(d.month)), std::chrono::day(static_cast<unsigned>(d.day))};
    const bool time = d.hour >= 0 && d.hour < 24 && d.minute >= 0 && d.minute < 60 && d.second >= 0 && d.second < 60;
    if (!date.ok() || !time) throw std::runtime_error("there is no such date");
    return std::chrono::sys_days(date).time_since_epoch().count() * Day + d.hour * Hour + d.minute * Minute + d.second - zone;
}
std::int64_t DateUtils::GetTimeStampFromString(const std::string& text) {
    GameDate d;
    int read = 0;
    // Each %n notes how many characters were read and doesn't count as a field. "2023-09-10" stops
    // with 3 fields and read at 10, leaving the time at midnight; with a time it is 6 fields.
    // Comparing read with the length then refuses trailing text, and 4 or 5 fields mean a broken
    // time.
    const int fields = std::sscanf(text.c_str(), "%d-%d-%d%n %d:%d:%d%n", &d.year, &d.month, &d.day, &read, &d.hour, &d.minute, &d.second, &read);
    if ((fields != 3 && fields != 6) || static_cast<std::size_t>(read) != text.size()) throw std::runtime_error("\"" + text + "\" is no time");
    return DateTimeToUnix(d);
}

// Adding 500 rounds to the nearest second: 1499 ms gives 1, 1500 ms gives 2.
std::int64_t DateUtils::GetNowTime(bool seconds) { return seconds ? (Time::DeviceMilliseconds() + 500) / 1000 : Time::DeviceMilliseconds(); }
std::int64_t DateUtils::GetNowTimeUnix() { return GameTimeManager::Now(); }
float DateUtils::GetNowTimeMinSecond() { return GameTimeManager::GetMinSecond(); }
int DateUtils::GetWeekDay(std::int64_t unix) {
    return static_cast<int>(std::chrono::weekday(std::chrono::floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(unix + zone)))).c_encoding());
}
double DateUtils::GetDayToNow(std::int64_t unix, bool fromNow) {
    const double days = static_cast<double>(GetNowTimeUnix() - unix) / Day;
    return fromNow ? days : -days;
}
std::string DateUtils::GetWeekDayNowToString() {
    constexpr const char* names[] = {"星期日", "星期一", "星期二", "星期三", "星期四", "星期五", "星期六"};
    return names[GetWeekDayNow()];
}
std::int64_t DateUtils::GetDayStart(std::int64_t unix) {
    const GameDate date = UnixToDataTime(unix);
    return DateTimeToUnix({date.year, date.month, date.day});
}
bool DateUtils::isSameDay(std::int64_t a, std::int64_t b) { return GetDayStart(a) == GetDayStart(b); }
// Runs from 86400 at midnight exactly down to 1 at 23:59:59, never 0.
std::int64_t DateUtils::GetTheDayLeftTime(std::int64_t unix) { return GetDayStart(unix) + Day - unix; }
int DateUtils::GetMonthLastDate(int year, int month) {
    return static_cast<int>(static_cast<unsigned>((std::chrono::year(year) / std::chrono::month(static_cast<unsigned>(month)) / std::chrono::last).day()));
}

std::string DateUtils::getFormatTime(std::int64_t unix) { return FormatDate(unix, "1"); }
std::string DateUtils::getFormatLeftTime(std::int64_t start, std::int64_t end) {
    const std::int64_t left = end - start;
    return std::to_string(left / Hour) + "时" + std::to_string(left / Minute % 60) + "分" + std::to_string(left % 60) + "秒";
}
std::string DateUtils::getFormatDeltaTime(std::int64_t seconds) {
    return Format("%02d:%02d:%02d", static_cast<int>(seconds / Hour), static_cast<int>(seconds / Minute % 60), static_cast<int>(seconds % 60));
}
std::string DateUtils::FormatDate(std::int64_t unix, const std::string& mode) {
    const GameDate d = UnixToDataTime(unix);
    if (mode == "0") return Format("%04d-%02d-%02d", d.year, d.month, d.day);
    if (mode == "2") return Format("%04d/%02d/%02d", d.year, d.month, d.day);
    if (mode == "3") return Format("%04d年%02d月%02d日", d.year, d.month, d.day);
    if (mode == "4") return Format("%02d-%02d", d.month, d.day);
    if (mode == "5") return Format("%02d/%02d", d.month, d.day);
    if (mode == "6") return Format("%02d月%02d日", d.month, d.day);
    if (mode == "7") return Format("%04d-%02d", d.year, d.month);
    if (mode == "8") return Format("%04d/%02d", d.year, d.month);
    if (mode == "9") return Format("%04d年%02d月", d.year, d.month);
    // Mode "1" and any unknown mode end here, with the full date and time.
    return FormatDate(unix, "0") + " " + Format("%02d:%02d:%02d", d.hour, d.minute, d.second);
}
std::string DateUtils::GetLastLoginTime_Day_Desc(std::int64_t lastLoginTime) { return LastLogin(lastLoginTime, "（", "登录）"); }
std::string DateUtils::GetLastLoginTime_Day_Desc_1(std::int64_t lastLoginTime) { return LastLogin(lastLoginTime, "|", ""); }

std::int64_t DateUtils::GetLastDay_CatLot(const std::string& start, const std::string& end) {
    GetTimeStampFromString(start);  // a broken table shows, though only the end counts
    // The end is first brought back to its midnight, so at noon on the 8th an end late on the 10th
    // is 36 hours away and gives 1.
    return DaysBetween(GetNowTimeUnix(), GetDayStart(GetTimeStampFromString(end)));
}
int DateUtils::GetActivityLastDay_DateFormat(const std::string& start, const std::string& end, bool fromNow) { return ActivityDays(start, end, fromNow); }
int DateUtils::GetActivityLastDay_RecycleDateFormat(const std::string& start, const std::string& end, bool fromNow) {
    return ActivityDays(start, end, fromNow, UnixToDataTime(GetNowTime()).year);
}
int DateUtils::GetActivityLastDay_WeekDayFormat(int startWD, int endWD, bool fromNow) {
    if (fromNow) startWD = GetWeekDayNow();
    // Wraps over the week's end: from 5 to 2 is 2 - 5 + 7 = 4 days, and the same weekday gives 0.
    return endWD >= startWD ? endWD - startWD : endWD - startWD + 7;
}

BaseTimeChecker::BaseTimeChecker(const std::string& start, const std::string& end) {
    if (!start.empty()) dt_Start = DateUtils::GetTimeStampFromString(start);
    if (!end.empty()) dt_End = DateUtils::GetTimeStampFromString(end);
}

std::int64_t DayTimeConfig::GetTimeSpan(const std::string& text) {
    const auto fields = MyStringUtil::SplitString2Int(text, ':');
    if (fields.size() < 3) throw std::runtime_error("\"" + text + "\" is no length of time");
    return fields[0] * DateUtils::Hour + fields[1] * DateUtils::Minute + fields[2];
}
std::string DayTimeConfig::GetTimeStr(std::int64_t seconds, CountMode mode) {
    if (seconds < 0) return "已结束";
    const int days = static_cast<int>(seconds / DateUtils::Day), hours = static_cast<int>(seconds / DateUtils::Hour % 24);
    const int minutes = static_cast<int>(seconds / 60 % 60), rest = static_cast<int>(seconds % 60);
    const bool padded = mode == CountMode::Padded;
    if (days > 365) return "长期有效";
    // Only the two largest units are shown, and the mode matters only below a day: 3725 seconds
    // give 1时02分 padded and 1时2分 plain.
    if (days > 0) return Format("%d天%d小时", days, hours);
    if (hours > 0) return Format(padded ? "%d时%02d分" : "%d时%d分", hours, minutes);
    if (minutes > 0) return Format(padded ? "%02d分%02d秒" : "%d分%d秒", minutes, rest);
    return Format(padded ? "%02d秒" : "%d秒", rest, 0);
}
