// The month's turnover: what counts, who stands where, and what a month's end brings, once.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Text.h"
#include "engine/Time.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/rank/RankPlayerData.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/UIManager.h"

class RankTest : public ServerGame {
protected:
    static RankPlayerData& Mine() { return Data<RankPlayerData>(); }
    static int Crystals() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal); }
    // The turnover is known only after the server's reply, so it is asked for and waited for each
    // time; the reply also refreshes the rank.
    std::int64_t Grade() {
        Mine().ReqMyRankData(nullptr);
        Advance(0.3);
        return Mine().myRank.grade;
    }
    // Noon of a day in 2027. After a relaunch this belongs before Login, so that the login already
    // happens on that day.
    void At(int month, int day) { Time::UseManualClock(DateUtils::DateTimeToUnix({2027, month, day, 12, 0, 0}) * 1000); }
};

TEST(RankTypeTest, NamesARankingByThreeNumbers) {
    EXPECT_EQ(RankType("1_1_1"), RankType(RankMenuShowType::T111));
    EXPECT_EQ(RankType("2_3_4_9").ToString(), "2_3_4");
    EXPECT_EQ(RankType(RankMenuShowType::None).ToString(), "-1_-1_-1");
    EXPECT_FALSE(RankType(1, 1, 1) == RankType(1, 1, 2));
    // Too few numbers, a letter in place of one and an empty text throw, while a fourth number, as
    // above, is dropped.
    for (const char* none : {"1_1", "a_1_1", ""}) EXPECT_ANY_THROW((void)RankType(std::string(none))) << none;
}

TEST_F(RankTest, WhatTheHotelEarnsCountsAndTheListShowsEverybody) {
    Login();
    const std::int64_t before = Grade();
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, 70, &listener, nullptr, nullptr, false);
    // 70 earned and 50 spent raise the turnover by 70, not by 20.
    Data<CurrencyPlayerData>().ReduceCurrency(CurrencyKind::Gold, 50, &listener, nullptr, nullptr, false);
    Advance(0.5);
    EXPECT_EQ(Grade(), before + 70) << "what is spent doesn't count";
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2; tap HotelMenu/BtnList/INFOBar/Fame/Money; wait 2"));
    auto& list = Need("RankMenu/Board/List").Need<LoopScroll>();
    list.ScrollToCell(list.totalCount - 1, 20000);               // flung over the pages between
    Advance(2);
    const int last = list.totalCount - 1;
    // Ranks begin at 1 and the list at 0.
    EXPECT_EQ(Mine().ranking.GetDataAt(Mine().myRank.rank - 1)->userId, std::atoi(KbeConfigConst::playerID.c_str()));
    EXPECT_NE(list.CellAt(last)->Need<Text>("Content/UserId").GetText(), "");
    // Having been at the end, the list goes back to the middle, and each row shown there must have
    // its name, though its page was passed in flight before.
    list.ScrollToCell(last / 2, 20000);
    Advance(2);
    for (int i = last / 2; i < list.ShownEnd(); ++i) EXPECT_NE(Mine().ranking.GetDataAt(i)->hotelName, "") << i;
}

TEST_F(RankTest, TheShortMonthIsSettledAsItStood) {
    // The ranking's month turns between the 14th and the 15th: what is sold on the last day has to
    // count in the result.
    At(3, 14);
    Login();
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, 15000, &listener, nullptr, nullptr, false);
    Advance(0.5);
    Grade();
    // Grade has just refreshed the rank, so this is the place at which the month closes.
    const int place = Mine().myRank.rank;
    RelaunchAtServer();
    At(3, 15);
    Login();
    Mine().Req_ReceiveRwd(nullptr);
    Advance(0.5);
    ASSERT_TRUE(Mine().HasRwd());
    EXPECT_EQ(Mine().TryGetRankRwdData_UnChecked()->position, place);
}

TEST_F(RankTest, AShortVisitInTheMonthBetweenTakesNoRewardAway) {
    At(1, 20);
    Login();
    for (const int month : {2, 3}) {                             // two good months, then one visit that ends early
        RelaunchAtServer();
        At(month, 20);
        Login();
        Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, 2'000'000, &listener, nullptr, nullptr, false);
        Advance(0.5);
    }
    RelaunchAtServer();
    At(4, 20);
    Login();
    Grade();
    // Taken after the April login and before any reward is asked for, so the whole payment shows
    // in the difference.
    const int before = Crystals();
    int paid = 0;
    // May comes twice and June once: the first visit pays, and neither the same month nor the next
    // may pay again.
    for (const int month : {5, 5, 6}) {
        RelaunchAtServer();
        At(month, 20);
        Login();
        Mine().Req_ReceiveRwd(nullptr);
        Advance(0.5);
        const RankRwdData* reward = Mine().TryGetRankRwdData_UnChecked();
        ASSERT_TRUE(reward);
        if (month == 5) EXPECT_EQ(std::tuple(reward->rwdType, reward->position), std::tuple(int{RankRwdData::Place}, 1));
        // Set by the first visit only; the later ones are compared with it.
        if (!paid) paid = Crystals();
        EXPECT_EQ(Crystals(), paid) << "once";
    }
    // Two months at 400 each and 30 more make 830 above the sum of April.
    EXPECT_EQ(paid, before + 2 * 400 + 30) << "the title comes once";
}

TEST_F(RankTest, AWrongDateLeavesTheMonthsTurnover) {
    At(1, 20);
    Login();
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Gold, 70, &listener, nullptr, nullptr, false);
    const std::int64_t sold = Grade();
    // The turnover must not be 0, or the wrong month couldn't be told from the right one.
    ASSERT_GE(sold, 70);
    for (const std::int64_t wrong : {-400, 400}) {
        RelaunchAtServer();
        At(1, 20);
        // At sets the right day first, and 400 days are then added or taken off, which lands in
        // another ranking month either way.
        Time::UseManualClock(Time::DeviceMilliseconds() + wrong * DateUtils::Day * 1000);
        Login();
        EXPECT_EQ(Grade(), 0) << "another month";
        RelaunchAtServer();
        // Back at the right date, the old turnover must be there, neither cleared nor replaced by
        // the visit to the other month.
        At(1, 21);
        Login();
        EXPECT_EQ(Grade(), sold) << wrong;
    }
}

class RankWeekTest : public RankTest {
protected:
    RankWeekTest() { account = "week"; }
};

TEST_F(RankWeekTest, AMonthIsPaidOnceAndToldUntilThePlayerHasSeenIt) {
    At(3, 17);
    Login();
    const int before = Crystals();
    Mine().Req_ReceiveRwd(nullptr);
    Advance(0.5);
    ASSERT_TRUE(Mine().HasRwd());
    // A copy, as the game that holds the reward is relaunched below.
    const RankRwdData reward = *Mine().TryGetRankRwdData_UnChecked();
    EXPECT_EQ(reward.rwdType, RankRwdData::Place);
    const int paid = Crystals();
    EXPECT_GT(paid, before);
    RelaunchAtServer();                                          // killed before it was seen
    At(3, 18);
    Login();
    Mine().Req_ReceiveRwd(nullptr);
    Advance(0.5);
    // Paying and showing are separate: the reward is still announced after the relaunch, but the
    // crystals don't grow.
    ASSERT_TRUE(Mine().HasRwd());
    EXPECT_EQ(Crystals(), paid);
    // First back to January, then to March again: neither change of the date may pay March a
    // second time.
    for (const int month : {1, 3}) {                             // the date was wrong for a while
        RelaunchAtServer();
        At(month, 18);
        Login();
        Mine().Req_ReceiveRwd(nullptr);
        Advance(0.5);
        EXPECT_EQ(Crystals(), paid) << month;
    }
    // Only this tap ends the announcement, and the next day's login must not bring it back.
    ASSERT_TRUE(Steps::Run("open RankRewardMenu; wait 1; tap RankRewardMenu/Content1/Receive; wait 1"));
    EXPECT_FALSE(Mine().HasRwd());
    RelaunchAtServer();
    At(3, 19);
    Login();
    Mine().Req_ReceiveRwd(nullptr);
    Advance(0.5);
    EXPECT_FALSE(Mine().HasRwd());
    RelaunchAtServer();                                          // nothing sold since: a new month begins, while the player is at home
    At(4, 14);
    Login();
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2"));
    UIManager& menus = *SceneManager::GetInstance().GetCurrentSceneManager();
    const auto next = [&] {
        menus.PopUntilPanel("HotelMenu", false);
        Advance(2);
    };
    // Windows that came with the login are closed one by one; ten rounds at most, so a window that
    // won't close fails the test and doesn't hang it.
    for (int i = 0; i < 10 && !menus.IsTopUIBase("HotelMenu"); ++i) next();
    ASSERT_TRUE(menus.IsTopUIBase("HotelMenu"));
    // One second before midnight: the five seconds that follow carry the open game over into the
    // 15th without a login.
    Time::UseManualClock((DateUtils::DateTimeToUnix({2027, 4, 15, 0, 0, 0}) - 1) * 1000);
    Advance(5);
    EXPECT_FALSE(menus.IsTopUIBase("HotelMenu")) << "the new day's reward comes by itself";
    for (int i = 0; i < 10 && !menus.IsTopUIBase("RankRewardMenu"); ++i) next();
    ASSERT_TRUE(menus.IsTopUIBase("RankRewardMenu"));
    // Nothing was sold in this month, so there is a notice without a place, and no crystals come
    // with it.
    EXPECT_EQ(Mine().TryGetRankRwdData_UnChecked()->rwdType, RankRwdData::Notice);
    EXPECT_EQ(Crystals(), paid);
}
