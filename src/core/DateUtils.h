// Dates and times. A moment is its Unix time in seconds; its date is that of the fixed zone UTC+8, whatever the device's.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

struct GameDate {
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    friend bool operator==(const GameDate&, const GameDate&) = default;
};

namespace DateUtils {
constexpr std::int64_t Minute = 60, Hour = 3600, Day = 86400, Seconds_AWeek = 604800;

GameDate UnixToDataTime(std::int64_t unix);
std::int64_t DateTimeToUnix(const GameDate& date);      // throws for a date that doesn't exist
std::int64_t GetTimeStampFromString(const std::string& text);  // "2023-09-10 23:59:59"; the time may be missing. Throws

std::int64_t GetNowTime(bool seconds = true);           // by the device's clock; else in milliseconds
std::int64_t GetNowTimeUnix();                          // by the game clock, like every "now" below
inline GameDate GetNowTimeDateTime() { return UnixToDataTime(GetNowTimeUnix()); }
float GetNowTimeMinSecond();                            // how much of the current second has passed, from 0 to 1
inline float GetNowTimeLeftMinSecond() { return 1 - GetNowTimeMinSecond(); }
inline std::int64_t AddSec(int seconds) { return GetNowTimeUnix() + seconds; }
int GetWeekDay(std::int64_t unix);                      // 0 is Sunday
inline int GetWeekDayNow() { return GetWeekDay(GetNowTimeUnix()); }
inline int GetWeekDayNowToInt() { return GetWeekDayNow() ? GetWeekDayNow() : 7; }  // 7 is Sunday
std::string GetWeekDayNowToString();                    // 星期日

// From the first to the second moment, in whole units; negative when the second is earlier.
inline std::int64_t UnixTimeAddSeconds(std::int64_t time, int sec) { return time + sec; }
inline int UnixTimeSubtractUnixTimeToSeconds(std::int64_t from, std::int64_t to) { return static_cast<int>(to - from); }
inline int UnixTimeSubtractUnixTimeToMinutes(std::int64_t from, std::int64_t to) { return static_cast<int>((to - from) / Minute); }
inline int UnixTimeSubtractUnixTimeToHour(std::int64_t from, std::int64_t to) { return static_cast<int>((to - from) / Hour); }
inline int UnixTimeSubtractUnixTimeToDay(std::int64_t from, std::int64_t to) { return static_cast<int>((to - from) / Day); }
inline int GetSecondsFrom1stTo2nd(std::int64_t first, std::int64_t second) { return first < second ? static_cast<int>(second - first) : 0; }
inline std::int64_t GetTimeSpanFromNow(std::int64_t unix) { return unix - GetNowTimeUnix(); }
inline int GetDay_NowToDateTime(std::int64_t unix) { return UnixTimeSubtractUnixTimeToDay(GetNowTimeUnix(), unix); }
double GetDayToNow(std::int64_t unix, bool fromNow = true);  // days passed since then, with their fraction; else days until then

bool isSameDay(std::int64_t a, std::int64_t b);
std::int64_t GetDayStart(std::int64_t unix);
inline bool IsToday(std::int64_t unix) { return isSameDay(unix, GetNowTimeUnix()); }
inline GameDate GetDateByDay(std::int64_t unix) { return UnixToDataTime(GetDayStart(unix)); }
inline std::int64_t GetCurrDayStart() { return GetDayStart(GetNowTimeUnix()); }
std::int64_t GetTheDayLeftTime(std::int64_t unix);
inline std::int64_t GetTodayLeftSecond() { return GetTheDayLeftTime(GetNowTimeUnix()); }
inline std::int64_t GetTodayPassSecond() { return GetNowTimeUnix() - GetCurrDayStart(); }
int GetMonthLastDate(int year, int month);

std::string getFormatTime(std::int64_t unix);           // 2023-09-10 23:59:59
std::string getFormatLeftTime(std::int64_t start, std::int64_t end);   // 1时2分5秒
std::string getFormatDeltaTime(std::int64_t seconds);   // 01:02:05
std::string FormatDate(std::int64_t unix, const std::string& dateMode);  // "0" to "9"
std::string GetLastLoginTime_Day_Desc(std::int64_t lastLoginTime);    // （3天前登录）
std::string GetLastLoginTime_Day_Desc_1(std::int64_t lastLoginTime);  // |3天前

// Whole days that something in a table still lasts: from now, or from its start.
std::int64_t GetLastDay_CatLot(const std::string& start, const std::string& end);  // "2023-09-10 23:59:59"
int GetActivityLastDay_DateFormat(const std::string& start, const std::string& end, bool fromNow = true);  // "2023#9#10_..."
int GetActivityLastDay_RecycleDateFormat(const std::string& start, const std::string& end, bool fromNow = true);  // the same in every year
int GetActivityLastDay_WeekDayFormat(int startWD, int endWD, bool fromNow = true);
}  // namespace DateUtils

// What is open between two moments of a table; an empty text is no limit.
class BaseTimeChecker {
public:
    BaseTimeChecker() = default;
    BaseTimeChecker(const std::string& start, const std::string& end);  // throws for a text that is no time
    bool IsStart() const { return !dt_Start || DateUtils::GetNowTimeUnix() > *dt_Start; }
    bool IsOutDate() const { return dt_End && DateUtils::GetNowTimeUnix() > *dt_End; }
    bool IsUnlock() const { return IsStart() && !IsOutDate(); }
    bool HasEndTimeSetting() const { return dt_End.has_value(); }
    std::int64_t Start() const { return dt_Start.value_or(0); }
    std::int64_t End() const { return dt_End.value_or(0); }  // 0: no limit

private:
    std::optional<std::int64_t> dt_Start, dt_End;
};

enum class CountMode { Padded = 0, Plain = 1 };
namespace DayTimeConfig {
std::int64_t GetTimeSpan(const std::string& text);  // seconds of "01:30:00"; hours may exceed 23. Throws
std::string GetTimeStr(std::int64_t seconds, CountMode countMode = CountMode::Padded);  // 1天2小时, 05秒, 已结束
}  // namespace DayTimeConfig
