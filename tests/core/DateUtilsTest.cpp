/*
 * Checks date arithmetic, the texts made from it and a countdown that runs on server time. Plain
 * conversions need no game; what depends on the present runs in ClockTest, where the clock is
 * either set by hand or fed a login snapshot and moved on with Advance. Expected numbers rest on a
 * zone eight hours ahead of UTC.
 */
#include "core/DateUtils.h"

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "support/TestGame.h"
#include "ui/widgets/TimeRemain.h"

class ClockTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        Manager<GameDataManager>().LoadAll();  // whoever hears of a new day may read them
    }
};

TEST(DateUtils, TheGamesDayBeginsAtMidnightOfItsZone) {
    using namespace DateUtils;
    EXPECT_EQ(UnixToDataTime(0), (GameDate{1970, 1, 1, 8, 0, 0}));
    // Midnight in the zone is 16:00 UTC, 16 * 3600 = 57600. That day runs to 57600 + 86400 - 1 =
    // 143999, which is why one second is left there.
    EXPECT_EQ(DateTimeToUnix({1970, 1, 2}), 57600);
    EXPECT_FALSE(isSameDay(57599, 57600));
    EXPECT_TRUE(isSameDay(57600, 143999));
    EXPECT_EQ(GetTheDayLeftTime(143999), 1);
    EXPECT_EQ(GetTimeStampFromString("1970-01-02 00:00:05"), 57605);
    // Nothing is rounded to a near date: a day or hour that does not exist and a trailing letter
    // are refused like an empty text.
    for (const char* text : {"", "2023-02-30", "2023-02-03 25:00:00", "2023-02-03x", "yesterday"}) EXPECT_THROW(GetTimeStampFromString(text), std::runtime_error) << text;
    EXPECT_EQ(GetMonthLastDate(2024, 2), 29);
    EXPECT_EQ(FormatDate(DateTimeToUnix({2024, 3, 5}), "3"), "2024年03月05日");
    EXPECT_EQ(getFormatTime(0), "1970-01-01 08:00:00");
    EXPECT_EQ(getFormatLeftTime(0, 3725), "1时2分5秒");
    // Hours are not folded into days: 360000 / 3600 = 100.
    EXPECT_EQ(getFormatDeltaTime(360000), "100:00:00");
    // The week wraps round from day 5 to day 1: 1 - 5 + 7 = 3.
    EXPECT_EQ(GetActivityLastDay_WeekDayFormat(5, 1, false), 3);
    EXPECT_EQ(GetActivityLastDay_DateFormat("2023#9#1_x", "2023#9#11", false), 10);
}

// Without server time the game clock is the device's.
TEST_F(ClockTest, WhatTheDateUtilsSayNow) {
    using namespace DateUtils;
    GameTimeManager::ForgetServerTime();
    const std::int64_t now = DateTimeToUnix({2024, 3, 3, 18, 0, 0});  // a Sunday
    // The manual clock takes milliseconds, the date functions seconds.
    Time::UseManualClock(now * 1000);
    // Sunday is 0 in one count and 7 in the other.
    EXPECT_EQ(GetWeekDayNow(), 0);
    EXPECT_EQ(GetWeekDayNowToInt(), 7);
    EXPECT_EQ(GetWeekDayNowToString(), "星期日");
    EXPECT_EQ(GetTodayPassSecond() + GetTodayLeftSecond(), Day);
    // This one keeps the fraction, the next cuts down to whole days: 86399 seconds are 0.
    EXPECT_EQ(GetDayToNow(now - Day / 2), 0.5);
    EXPECT_EQ(GetDay_NowToDateTime(now - Day + 1), 0);
    // Days are spans of 24 hours, not calendar days: 0.9 of a day before 18:00 is 20:24 the
    // evening before, and still reads as today. From 30 on the number stays at 30.
    const std::pair<double, const char*> logins[] = {{0.9, "|今天"}, {1.5, "|1天前"}, {30.9, "|30天前"}, {31, "|30天前"}, {400, "|30天前"}};
    for (const auto& [days, text] : logins) EXPECT_EQ(GetLastLoginTime_Day_Desc_1(now - static_cast<std::int64_t>(days * Day)), text);
    EXPECT_EQ(GetLastLoginTime_Day_Desc(now - 2 * Day), "（2天前登录）");
    EXPECT_EQ(GetLastLoginTime_Day_Desc(0), "");
    EXPECT_EQ(GetLastDay_CatLot("2024-03-01 00:00:00", "2024-03-06 23:59:59"), 2);
    // The 2019 in the text does not count. From 18:00 on 3 March to the start of 11 March 2024
    // there are 7 whole days and 6 hours.
    EXPECT_EQ(GetActivityLastDay_RecycleDateFormat("2019#3#1_x", "2019#3#11_x"), 7);
    EXPECT_EQ(GetActivityLastDay_RecycleDateFormat("2019#2#28", "2019#3#1", false), 2);  // this year has a 29th
}

TEST(DateUtils, DurationsAsPlayersReadThem) {
    // At most two units are shown and the rest is dropped. 365 days are still counted, 366 read as
    // unlimited, and a negative span has ended.
    const std::pair<std::int64_t, const char*> texts[] = {{-1, "已结束"}, {5, "05秒"}, {65, "01分05秒"}, {3900, "1时05分"}, {86400, "1天0小时"}, {365 * 86400, "365天0小时"}, {366 * 86400, "长期有效"}};
    for (const auto& [seconds, text] : texts) EXPECT_EQ(DayTimeConfig::GetTimeStr(seconds), text);
    EXPECT_EQ(DayTimeConfig::GetTimeStr(3900, CountMode::Plain), "1时5分");
}

TEST_F(ClockTest, ServerTimeRunsOnAndACountdownFollowsIt) {
    auto& clock = Manager<GameTimeManager>();
    const auto snapshot = [](std::int64_t now) { return Json::object({{"timePlayerData", Json::object({{"nowTime", std::to_string(now)}})}}); };
    const std::int64_t start = DateUtils::DateTimeToUnix({2026, 5, 1, 23, 59, 50});
    clock.ReadNowTime(snapshot(start), true);
    // In the very second of its opening it is still locked; the check after 5.5 seconds finds it
    // open.
    BaseTimeChecker open{"2026-05-01 23:59:50", "2026-05-02 00:00:00"};
    EXPECT_FALSE(open.IsUnlock());
    int over = 0;
    TimeRemain& label = GameObject::Create("Countdown").Add<TimeRemain>();
    label.Object().Add<Text>();
    label.OnTimeOver = [&] { ++over; };
    // The @ gives way to the time left. After 5.5 seconds the clock shows start + 5, so 30 - 5 =
    // 25 remain.
    label.SetRemain(start + 30, "剩余时间 @");
    Advance(5.5);
    EXPECT_NEAR(DateUtils::GetNowTimeMinSecond(), 0.5, 0.02);
    EXPECT_TRUE(open.IsUnlock());
    EXPECT_EQ(label.Get<Text>()->GetText(), "剩余时间 25秒");
    clock.ReadNowTime(Json::object(), false);  // nothing came
    EXPECT_EQ(GameTimeManager::Now(), start + 5);
    // 35.5 seconds in all, past the end at 30; the callback must have come once, though frames
    // went on after it.
    Advance(30);
    EXPECT_TRUE(open.IsOutDate());
    EXPECT_EQ(label.Get<Text>()->GetText(), "已结束");
    EXPECT_EQ(over, 1);
}
