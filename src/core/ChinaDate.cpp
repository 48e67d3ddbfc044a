/*
 * Names a moment in Chinese calendar terms along two separate routes. Lunar counts whole days
 * through a packed table of years, and the names of year, month, day and traditional holidays are
 * read off its result; it throws outside the table. TermDay computes the start of a solar term by
 * a linear formula, so terms and seasons need no table of years. GetChinaDate joins both routes,
 * and the range of the table therefore limits it too.
 */
#include "core/ChinaDate.h"

#include <cmath>
#include <cstdint>
#include <iterator>
#include <stdexcept>
#include <string_view>

#include "core/DateUtils.h"

namespace {
// The lunar year of the table's first entry. Lunar counts from that year's first day, 1901-02-19,
// so this number, that date and the first entry must change together.
constexpr int firstYear = 1901;

// A lunar year each. Bits 0 to 12: which of its months have 30 days, not 29. From bit 13: the place of its leap month, counted
// from 1; 0 when it has none.
constexpr std::uint32_t years[] = {
    0x00752, 0x00ea5, 0x0d64a, 0x0064b, 0x00a9b, 0x0b556, 0x0056a, 0x00b59, 0x07752, 0x00752,  // 1901
    0x0fb25, 0x00b25, 0x00a4b, 0x0d4ab, 0x002ad, 0x0056b, 0x06b69, 0x00da9, 0x11d92, 0x00e92,  // 1911
    0x00d25, 0x0da4d, 0x00a56, 0x002b6, 0x0b5b5, 0x006d4, 0x00ea9, 0x07e92, 0x00e92, 0x0ed26,  // 1921
    0x0052b, 0x00a57, 0x0d2b6, 0x00b5a, 0x006d4, 0x08ec9, 0x00749, 0x11693, 0x00a93, 0x0052b,  // 1931
    0x0ea5b, 0x00aad, 0x0056a, 0x0bb55, 0x00ba4, 0x00b49, 0x07a93, 0x00a95, 0x1152d, 0x00536,  // 1941
    0x00aad, 0x0d5aa, 0x005b2, 0x00da5, 0x09d4a, 0x00d4a, 0x12a95, 0x00a97, 0x00556, 0x0eab5,  // 1951
    0x00ad5, 0x006d2, 0x0aea5, 0x00ea5, 0x0064a, 0x08c97, 0x00a9b, 0x1155a, 0x0056a, 0x00b69,  // 1961
    0x0d752, 0x00b52, 0x00b25, 0x0b64b, 0x00a4b, 0x134ab, 0x002ad, 0x0056d, 0x0eb69, 0x00da9,  // 1971
    0x00d92, 0x0bd25, 0x00d25, 0x17a4d, 0x00a56, 0x002b6, 0x0e5b5, 0x006d5, 0x00ea9, 0x0de92,  // 1981
    0x00e92, 0x00d26, 0x08a56, 0x00a57, 0x134d6, 0x0035a, 0x006d5, 0x0d6c9, 0x00749, 0x00693,  // 1991
    0x0b52b, 0x0052b, 0x00a5b, 0x0755a, 0x0056a, 0x11b55, 0x00ba4, 0x00b49, 0x0da93, 0x00a95,  // 2001
    0x0052d, 0x0aaad, 0x00ab5, 0x155aa, 0x005d2, 0x00da5, 0x0fd4a, 0x00d4a, 0x00c95, 0x0b52e,  // 2011
    0x00556, 0x00ab5, 0x075b2, 0x006d2, 0x0eea5, 0x00725, 0x0064b, 0x0cc97, 0x00cab, 0x0055a,  // 2021
    0x08ad6, 0x00b69, 0x19752, 0x00b52, 0x00b25, 0x0fa4b, 0x00a4b, 0x004ab, 0x0c55b, 0x005ad,  // 2031
    0x00b6a, 0x07b52, 0x00d92, 0x11d25, 0x00d25, 0x00a55, 0x0d4ad, 0x004b6, 0x005b5, 0x08daa,  // 2041
    0x00ec9, 0x13e92, 0x00e92, 0x00d26, 0x0ea56, 0x00a57, 0x004d6, 0x0a6d5, 0x00755, 0x00749,  // 2051
    0x08e93, 0x00693, 0x1152b, 0x0052b, 0x00a5b, 0x0d55a, 0x0056a, 0x00b65, 0x0b74a, 0x00b4a,  // 2061
    0x13a95, 0x00a95, 0x0052d, 0x0eaad, 0x00ab5, 0x005aa, 0x0aba5, 0x00da5, 0x00d4a, 0x09c95,  // 2071
    0x00c96, 0x1194e, 0x00556, 0x00ab5, 0x0d5b2, 0x006d2, 0x00ea5, 0x0ae4a, 0x0068b, 0x12c97,  // 2081
    0x004ab, 0x0055b, 0x0ead6, 0x00b6a, 0x00752, 0x0b725, 0x00b45, 0x00a8b, 0x0749b, 0x004ab,  // 2091
};

// What Lunar finds. Places run from 1 to 13 in a year with a leap month, so a place is not yet the
// month's number: use Number() for names and holidays.
struct LunarDate {
    int year, month, day;  // month: its place in the year, a leap month included
    int leap;              // the place of the leap month; 0 when there is none
    bool last;             // day of the year
    // Places count from 1, so a leap of 0 matches no month.
    bool IsLeap() const { return month == leap; }
    // With the leap month at place 6, places 5 and 6 both give 5 and place 7 gives 6.
    int Number() const { return leap && month >= leap ? month - 1 : month; }  // a leap month has that of the one before
};

// Whatever lies above bit 12 is the leap month's place; when it is not 0 the year has one month
// more.
int MonthCount(std::uint32_t year) { return year >> 13 ? 13 : 12; }
// Month 1 is bit 0. For 1901, 0x00752 has bit 0 clear and bit 1 set: 29 days in the first month,
// 30 in the second.
int MonthDays(std::uint32_t year, int month) { return 29 + static_cast<int>(year >> (month - 1) & 1); }

LunarDate Lunar(std::int64_t unix) {
    // Both ends are starts of days, so the time of day drops out and 1901-02-19 is day 0.
    std::int64_t day = (DateUtils::GetDayStart(unix) - DateUtils::DateTimeToUnix({firstYear, 2, 19})) / DateUtils::Day;
    // Takes off month after month until the rest fits into one. Day 29, 1901-03-20, does not fit
    // into the 29 days of the first month; 0 is left, which is day 1 of the second. A date before
    // the table is negative and skips the loop.
    for (int i = 0; day >= 0 && i < static_cast<int>(std::size(years)); ++i)
        for (int month = 1; month <= MonthCount(years[i]); ++month) {
            const int days = MonthDays(years[i], month);
            if (day < days)
                return {firstYear + i, month, static_cast<int>(day) + 1, static_cast<int>(years[i] >> 13), month == MonthCount(years[i]) && day + 1 == days};
            day -= days;
        }
    // Reached from both sides: by a date before the first year and by one left over after the
    // last.
    throw std::out_of_range("日期超出范围！必须在1901-02-19到2101-01-28之间！");
}

// The character at a place of a text of Chinese ones, each of which takes three bytes.
std::string Character(std::string_view text, int place) { return std::string(text.substr(static_cast<std::size_t>(place) * 3, 3)); }

struct Holiday {
    int month, day;
    const char* name;
};
// A linear search; the empty text means no holiday. Which calendar month and day belong to depends
// on the table passed in.
template <std::size_t count>
std::string Find(const Holiday (&holidays)[count], int month, int day) {
    for (const Holiday& holiday : holidays)
        if (holiday.month == month && holiday.day == day) return holiday.name;
    return "";
}
constexpr Holiday gHoliday[] = {{1, 1, "元旦"}, {2, 14, "情人节"}, {3, 5, "雷锋日"}, {3, 8, "妇女节"}, {3, 12, "植树节"}, {3, 15, "消费者权益日"},
                                {4, 1, "愚人节"}, {5, 1, "劳动节"}, {5, 4, "青年节"}, {6, 1, "儿童节"}, {7, 1, "建党节"}, {8, 1, "建军节"},
                                {9, 10, "教师节"}, {10, 1, "国庆节"}, {12, 24, "平安夜"}, {12, 25, "圣诞节"}};
// Dates of the lunar calendar. New Year's Eve is not among them because its date moves: the last
// month has 29 or 30 days, so GetChinaHoliday asks LunarDate::last instead.
constexpr Holiday nHoliday[] = {{1, 1, "春节"}, {1, 15, "元宵节"}, {5, 5, "端午节"}, {8, 15, "中秋节"}, {9, 9, "重阳节"}, {12, 8, "腊八节"}};

constexpr const char* JQ[] = {"小寒", "大寒", "立春", "雨水", "惊蛰", "春分", "清明", "谷雨", "立夏", "小满", "芒种", "夏至",
                              "小暑", "大暑", "立秋", "处暑", "白露", "秋分", "寒露", "霜降", "立冬", "小雪", "大雪", "冬至"};
// Minutes from the first term of a year.
constexpr int JQData[] = {0,      21208,  43467,  63836,  85337,  107014, 128867, 150921, 173149, 195551, 218072, 240693,
                          263343, 285989, 308563, 331033, 353350, 375494, 397447, 419210, 440795, 462224, 483532, 504758};

std::int64_t TermDay(int year, int term) {  // its start
    // Each year adds the same 525948.76 minutes to the offset of the term. For 1900 and term 1
    // that leaves 21208 minutes, 14 days 17:28 after January 6 02:05: January 20 19:33, cut to the
    // start of that day.
    const double minutes = (year - 1900) * 525948.76 + JQData[term];
    // floor rounds down before 1900 too, where the minutes are negative and a plain cast would
    // round up.
    return DateUtils::GetDayStart(DateUtils::DateTimeToUnix({1900, 1, 6, 2, 5}) + static_cast<std::int64_t>(std::floor(minutes * 60)));
}
}  // namespace

// Counts the terms of the solar year whose first day has begun; the last of them is the current
// one. A term holds from the start of its day, not from its computed minute.
int ChinaDate::GetCurrentSolarTermIdx(std::int64_t unix) {
    const int year = DateUtils::UnixToDataTime(unix).year;
    int term = 0;
    while (term < 24 && TermDay(year, term) <= unix) ++term;
    return term - 1;
}
int ChinaDate::GetSolarTermIdx(std::int64_t unix) {
    const int term = GetCurrentSolarTermIdx(unix);
    // The check for -1 comes first, as it would index before the start of JQData.
    return term >= 0 && TermDay(DateUtils::UnixToDataTime(unix).year, term) == DateUtils::GetDayStart(unix) ? term : -1;
}
// Shifts the count so that 立春, term 2, becomes 0, then takes six terms to a season: term 8 gives
// 30 % 24 / 6 = 1, summer. The early days with -1 give 21 / 6 = 3, still winter.
int ChinaDate::GetSeasonIdx(std::int64_t unix) { return (GetCurrentSolarTermIdx(unix) + 22) % 24 / 6; }
std::string ChinaDate::GetSolarTerm(std::int64_t unix) {
    const int term = GetSolarTermIdx(unix);
    return term < 0 ? "" : JQ[term];
}

std::string ChinaDate::GetYear(std::int64_t unix) {
    // The year 4 starts both cycles, of ten and of twelve. For 2020 the rest is 2016: stem 6 is 庚,
    // branch 0 is 子 and 鼠. This is the lunar year, so January dates can still carry the year
    // before.
    const int year = Lunar(unix).year, stem = (year - 4) % 10, branch = (year - 4) % 12;
    return "[" + Character("鼠牛虎兔龙蛇马羊猴鸡狗猪", branch) + "]" + Character("甲乙丙丁戊己庚辛壬癸", stem) +
           Character("子丑寅卯辰巳午未申酉戌亥", branch) + std::to_string(year);
}
std::string ChinaDate::GetMonth(std::int64_t unix) {
    const LunarDate date = Lunar(unix);
    const int number = date.Number();
    // The text holds one character for each of the months 1 to 10; 11 needs two characters and 12
    // has a name of its own.
    const std::string name = number == 11 ? "十一" : number == 12 ? "腊" : Character("正二三四五六七八九十", number - 1);
    return (date.IsLeap() ? "闰" : "") + name + "月";
}
std::string ChinaDate::GetDay(std::int64_t unix) {
    const int day = Lunar(unix).day;
    // 20 and 30 do not fit the pattern below, which would give 十十 and 廿十. Day 10 does: 初 and 十.
    if (day == 20) return "二十";
    if (day == 30) return "三十";
    return Character("初十廿三", (day - 1) / 10) + Character("一二三四五六七八九十", (day - 1) % 10);
}
std::string ChinaDate::GetHoliday(std::int64_t unix) {
    const GameDate date = DateUtils::UnixToDataTime(unix);
    return Find(gHoliday, date.month, date.day);
}
std::string ChinaDate::GetChinaHoliday(std::int64_t unix) {
    const LunarDate date = Lunar(unix);
    if (date.last) return "除夕";
    // A leap month repeats the number of the month before, so without this check a leap fifth
    // month would bring 端午节 a second time.
    return date.IsLeap() ? "" : Find(nHoliday, date.Number(), date.day);
}
std::string ChinaDate::GetChinaDate(std::int64_t unix) {
    std::string text = GetYear(unix) + " " + GetMonth(unix) + GetDay(unix);
    if (const std::string term = GetSolarTerm(unix); !term.empty()) text += " (" + term + ")";
    // The holiday of the solar calendar comes before the lunar one when a day has both.
    for (const std::string& holiday : {GetHoliday(unix), GetChinaHoliday(unix)})
        if (!holiday.empty()) text += " " + holiday;
    return text;
}
