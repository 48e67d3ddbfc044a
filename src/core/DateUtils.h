// Dates and times. A moment is its Unix time in seconds; its date is that of the fixed zone UTC+8, whatever the device's.
#pragma once
#include <cstdint>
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

std::int64_t GetNowTimeUnix();                          // by the game clock
int GetWeekDay(std::int64_t unix);                      // 0 is Sunday
std::string GetWeekDayNowToString();                    // 星期日
bool isSameDay(std::int64_t a, std::int64_t b);
std::int64_t GetDayStart(std::int64_t unix);
std::int64_t GetTheDayLeftTime(std::int64_t unix);
int GetMonthLastDate(int year, int month);

std::string getFormatTime(std::int64_t unix);           // 2023-09-10 23:59:59
std::string getFormatLeftTime(std::int64_t start, std::int64_t end);   // 1时2分5秒
std::string getFormatDeltaTime(std::int64_t seconds);   // 01:02:05
std::string FormatDate(std::int64_t unix, const std::string& dateMode);  // "0" to "9"
std::string GetLastLoginTime_Day_Desc(std::int64_t lastLoginTime);
int GetActivityLastDay_DateFormat(const std::string& start, const std::string& end, bool fromNow = true);  // "2023#9#10_..."
int GetActivityLastDay_WeekDayFormat(int startWD, int endWD, bool fromNow = true);
}  // namespace DateUtils

// What is open between two moments of a table; an empty text is no limit.
struct BaseTimeChecker {
    std::string start, end;
    bool IsStart() const;
    bool IsOutDate() const;
    bool IsUnlock() const { return IsStart() && !IsOutDate(); }
};

enum class CountMode { Padded = 0, Plain = 1 };
namespace DayTimeConfig {
std::string GetTimeStr(std::int64_t seconds, CountMode countMode = CountMode::Padded);  // 1天2小时, 05秒, 已结束
}
