/*
 * Checks the lunar calendar against known days: the full text for a date, the two ends of the
 * supported range, and the solar terms with the seasons that they divide. Days are given in the
 * game's zone and turned into Unix seconds by On, at noon, well away from either midnight.
 */
#include "core/ChinaDate.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "core/DateUtils.h"

using namespace ChinaDate;

namespace {
std::int64_t On(int year, int month, int day) { return DateUtils::DateTimeToUnix({year, month, day, 12, 0, 0}); }
}  // namespace

TEST(ChinaDate, NamesDatesOfTheLunarCalendar) {
    const struct {
        int year, month, day;
        // The year in the text is the lunar one, which changes at the spring festival: 24 January
        // 2020 still belongs to 2019.
        const char* name;
    } dates[] = {{1901, 2, 19, "[牛]辛丑1901 正月初一 (雨水) 春节"},
                 {1954, 2, 3, "[马]甲午1954 正月初一 春节"},
                 {2020, 1, 24, "[猪]己亥2019 腊月三十 除夕"},
                 {2020, 1, 25, "[鼠]庚子2020 正月初一 春节"},
                 {2020, 5, 27, "[鼠]庚子2020 闰四月初五"},
                 {2020, 6, 25, "[鼠]庚子2020 五月初五 端午节"},
                 {2020, 10, 1, "[鼠]庚子2020 八月十五 国庆节 中秋节"},
                 {2022, 1, 31, "[牛]辛丑2021 腊月廿九 除夕"},  // a last month of 29 days
                 {2030, 2, 3, "[狗]庚戌2030 正月初一 春节"},
                 {2101, 1, 28, "[猴]庚申2100 腊月廿九 除夕"}};
    for (const auto& date : dates) EXPECT_EQ(GetChinaDate(On(date.year, date.month, date.day)), date.name);
    // One day before the first row above and one day after the last.
    EXPECT_THROW(GetChinaDate(On(1901, 2, 18)), std::out_of_range);
    EXPECT_THROW(GetChinaDate(On(2101, 1, 29)), std::out_of_range);
}

TEST(ChinaDate, SeasonsFollowTheSolarTerms) {
    EXPECT_EQ(GetSolarTerm(On(2024, 12, 21)), "冬至");
    // A term is named on its own day only; the day after gives -1.
    EXPECT_EQ(GetSolarTermIdx(On(2024, 12, 22)), -1);
    EXPECT_EQ(GetCurrentSolarTermIdx(On(2024, 1, 1)), -1);
    // 0 is spring. The first of February is still winter and the first of May still spring,
    // because those seasons begin with a term a few days later.
    const int seasons[] = {3, 3, 0, 0, 0, 1, 1, 1, 2, 2, 2, 3};  // on the first of each month
    for (int month = 1; month <= 12; ++month) EXPECT_EQ(GetSeasonIdx(On(2024, month, 1)), seasons[month - 1]) << month;
}
