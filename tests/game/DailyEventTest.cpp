/*
 * Plays the daily event through the screen and through direct requests, against a test server
 * whose account can be read and altered. A test logs in, gets an event by tapping a card or
 * through the fixture's shortcut, and then compares the client's data with the server's record and
 * with what is on screen. Requests and windows need game time, so each action is followed by an
 * advance before its result is read. The later tests move a manual clock over midnight or relaunch
 * the client, to see that the state outlives both.
 */
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "support/ServerGame.h"

class DailyEventTest : public ServerGame {
protected:
    const std::string card = "DailyEventMenu/Content/CardPage/Cards/Card2", paper = "NewPaperMenu/Content", due = paper + "/GetRewardBtn/BtnState_0";
    DailyEventTest() { account = "new"; }
    static DailyEventPlayerData& Day() { return Data<DailyEventPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    void Open(const std::string& menu) {
        ASSERT_TRUE(Steps::Run("open " + menu));
        Advance(1.5);
    }
    // The day's event is this one, which brings 240 gold.
    void Draw() {
        // The request runs first so that server and client both have a choice made today. The id
        // is then overwritten on both sides, because altering one alone would leave them
        // disagreeing about the reward.
        Day().ChooseADEType(2, &listener);
        Advance(0.5);
        server->For("10001", [](Json& account) { account.at("pages").at("3").at("dailyEventPlayerData").set("eventId", "2_4"); });
        Day().EventToday = "2_4";
    }
};

TEST_F(DailyEventTest, ACardGivesTheDayItsEvent) {
    Login();
    Open("DailyEventMenu");
    Tap(card);
    Advance(3);
    EXPECT_TRUE(Day().EventToday.starts_with("2_")) << Day().EventToday;
    EXPECT_FALSE(Shown("DailyEventMenu"));
    Open("DailyEventMenu");               // now it shows the scene
    EXPECT_FALSE(Shown(card));
    EXPECT_TRUE(Shown("DailyEventMenu/Content/eBoard"));
}

TEST_F(DailyEventTest, TheCardsCanBeLeftWhenTheServerRefuses) {
    Login();
    // Answers request 2901 with -1 whatever it holds, so the choice fails while the connection
    // stays up.
    GameServer::On(2901, [](Json&, const Json&, Json&) { return -1; });
    Open("DailyEventMenu");
    Tap(card);
    Advance(1);
    EXPECT_NE(LineTip(), "");
    EXPECT_FALSE(Day().HadChoosenEventToday());
    Tap("DailyEventMenu/Content/Exit");
    Advance(1);
    EXPECT_FALSE(Shown("DailyEventMenu"));
}

TEST_F(DailyEventTest, TheNewspaperPaysOnceAlsoWhenTheConnectionDrops) {
    Login();
    Draw();
    const int gold = Gold();
    Open("NewPaperMenu");
    EXPECT_TRUE(Shown(due));
    Tap(paper + " 0 -250");
    Advance(0.3);
    // Comes 0.3 seconds after the tap, so the reply may be lost. The eight seconds leave room to
    // reconnect, and gold must then be up by 240 exactly, not 0 or 480.
    server->Drop();                       // the request is on its way
    Advance(8);
    EXPECT_EQ(Gold(), gold + 240);
    EXPECT_FALSE(Day().OpenDailyEvent());
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(2);
    EXPECT_FALSE(Shown("NewPaperMenu"));
    Open("NewPaperMenu");
    EXPECT_FALSE(Shown(due));
    Tap(paper + " 0 -250");
    Advance(2);
    EXPECT_FALSE(Shown("NewPaperMenu"));
    EXPECT_EQ(Gold(), gold + 240);
}

TEST_F(DailyEventTest, TheHotelLeadsToThePaperAndThePaperToItsCards) {
    Login();
    Open("HotelMenu");
    Tap("HotelMenu/BtnList/PaperBtn");
    Advance(1.5);
    EXPECT_FALSE(Shown(due));
    Tap(paper + "/DailyRewardEvent/Frame");
    Advance(1.5);
    Tap(card);
    Advance(3);
    EXPECT_TRUE(Day().HadChoosenEventToday());
    EXPECT_TRUE(Shown(due));
}

// Played without a pause: each midnight the server draws anew, and the client hears of it.
TEST_F(DailyEventTest, AWeekHasSevenDays) {
    // Counted in seconds, while the manual clock takes milliseconds, hence the factor of 1000 at
    // each use.
    std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    Time::UseManualClock((midnight - 3) * 1000);
    Login();
    for (int day = 1; day <= 7; ++day, midnight += DateUtils::Day) {
        SCOPED_TRACE(day);
        // The type cycles within 1 to 3: day 1 gives 2, day 2 gives 3, day 3 gives 1.
        Day().ChooseADEType(day % 3 + 1, &listener);
        Day().reqEventEnd(&listener);
        Advance(1);
        EXPECT_TRUE(Day().GetTodaysEvent());
        EXPECT_FALSE(Day().OpenDailyEvent());
        // Stops one second short of midnight, and the three seconds that follow cross it while the
        // game runs.
        Time::UseManualClock((midnight - 1) * 1000);
        Advance(3);
        EXPECT_FALSE(Day().HadChoosenEventToday());
        EXPECT_TRUE(Day().OpenDailyEvent());
        const Json& drawn = (*server->Account("10001"))["pages"]["3"]["dailyEventPlayerData"];
        EXPECT_EQ(Day().customDailyEventID, drawn["customEventId"].str());
        EXPECT_EQ(Day().today.subCustom, std::atoi(drawn["customEventData"].str().c_str()));
    }
    // A copy, because the relaunch below replaces the data it is read from.
    const CustomerMix mix = Day().today;
    RelaunchAtServer();
    // The loop has already moved midnight on to one that was not crossed, so this is an hour into
    // the day after the last one played. The mix kept as today's must now be found as the last
    // one.
    Time::UseManualClock((midnight + 3600) * 1000);
    Login();
    EXPECT_EQ(Day().last.mainCustom, mix.mainCustom) << "whoever came in the hours away came from the last day that was played";
    EXPECT_EQ(Day().last.subCustom, mix.subCustom);
}

TEST_F(DailyEventTest, AStoryThatBeginsAnewShowsThePaperAndGoesOnBehindIt) {
    Login();
    Draw();
    Open("HotelMenu");
    ASSERT_TRUE(Steps::Run("story 50_13; wait 2"));
    // Taps through the story until the paper appears, for sixty rounds at most, so a story that
    // gets stuck fails at the assertion below and doesn't hang.
    for (int second = 0; second < 60 && !Shown(paper); ++second) {
        if (Shown("NewStoryMenu/Next")) Tap("NewStoryMenu/Next");
        Advance(1);
    }
    for (const bool isLast : {false, true}) {  // it asks for the card, which is known, and for the paper
        ASSERT_TRUE(Shown(paper));
        EXPECT_FALSE(Shown("NewStoryMenu/Next"));
        Tap(paper + " 0 -250");
        Advance(3);
        // Closing the paper may pay a reward, whose window has to go before the next state can be
        // seen.
        if (Shown("CommonShowRwdMenu/CloseBtn")) Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
        Advance(3);
        // After the first round the paper is up again, and after the second it stays away.
        EXPECT_EQ(Shown(paper), !isLast);
    }
    EXPECT_TRUE(Shown("NewStoryMenu/Next"));
}
