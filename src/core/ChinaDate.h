// Names of a date in the lunar calendar: year, month, day, solar term and holidays. From 1901 to 2100; other dates throw.
// A moment is its Unix time, its date that of the game.
#pragma once
#include <cstdint>
#include <string>

namespace ChinaDate {
std::string GetChinaDate(std::int64_t unix);      // [鼠]庚子2020 正月初一 春节
std::string GetYear(std::int64_t unix);
std::string GetMonth(std::int64_t unix);
std::string GetDay(std::int64_t unix);
std::string GetHoliday(std::int64_t unix);        // of the solar calendar; empty on other days, like the next two
std::string GetChinaHoliday(std::int64_t unix);
std::string GetSolarTerm(std::int64_t unix);

// The 24 solar terms count from 小寒 in early January. These know every year.
int GetSolarTermIdx(std::int64_t unix);           // the one that begins on this day, or -1
int GetCurrentSolarTermIdx(std::int64_t unix);    // the one that lasts; -1 before the year's first
int GetSeasonIdx(std::int64_t unix);              // 0 is spring
}  // namespace ChinaDate
