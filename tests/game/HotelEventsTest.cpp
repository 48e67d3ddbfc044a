/*
 * Follows hotel events from the draw to the reward. A checker for each pool draws an event as time
 * passes, the entry in the street or garden offers it, the player's choice leads to an ending, and
 * the server pays and counts that ending. The first fixture works on data and a clock set by hand,
 * while the second one plays the event on its screen through taps. Several tests close the game on
 * the way, because a drawn event has to wait for the player and its reward may be paid once at
 * most.
 */
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "game/hotelevents/HotelEventManager.h"
#include "game/hotelevents/HotelEventPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "support/ServerGame.h"
#include "ui/popups/UINewsBox.h"

// Fixture on the account "new", with short ways to the player's event data, the checkers and the
// gold.
class HotelEventsTest : public ServerGame {
protected:
    HotelEventsTest() { account = "new"; }
    static HotelEventPlayerData& Player() { return Data<HotelEventPlayerData>(); }
    static HotelEventManager& Events() { return HotelEventManager::GetInstance(); }
    static int Gold() { return Data<ItemPlayerData>().GetItemAmount(Const::GoldId); }
    // The clock takes milliseconds and the time stamp is in seconds, hence the factor. The server
    // time is forgotten after the login, as the login may have set it anew.
    void LoginAt(const std::string& moment) {
        Time::UseManualClock(DateUtils::GetTimeStampFromString(moment) * 1000);
        Login();
        GameTimeManager::ForgetServerTime();      // by the clock of this machine, which can be set
    }
    // The result stays "?" if no reply has come within 0.3 seconds. The callbacks write to a local
    // variable, so they must have run before this returns.
    std::string End(const std::string& event, const std::string& end) {  // "+" and what it brings, or "-"
        std::string heard = "?";
        Player().Req_ComplateEvent(event, end, &listener, [&heard](const Json& reply) { heard = "+" + reply["rwd"].dump(); }, [&heard] { heard = "-"; });
        Advance(0.3);
        return heard;
    }
};

TEST_F(HotelEventsTest, AnEndingIsPaidAndCountedAndTheDayHasItsLimit) {
    Login();
    const int gold = Gold();
    // A reward reads as type, item and count: "1#2_1#200" is the 200 gold checked below.
    EXPECT_EQ(End("1", "knock"), R"(+["1#2_1#200","1#5_2#3"])");
    EXPECT_EQ(Gold(), gold + 200);
    EXPECT_EQ(End("1", "nonsense"), "-");
    EXPECT_EQ(End("4711", "knock"), "-");
    // The pool takes one ending more than its limit: with a limit of 3, four would pass and the
    // fifth would be refused.
    const int most = Table<HotelEventLoader>().GetEventPoolData("2")->limit_Day + 1;
    for (int i = 0; i < most; ++i) EXPECT_NE(End("1004", "candy"), "-") << i;
    EXPECT_EQ(End("1004", "candy"), "-");

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Player().dic_ComplatedEnd["1"], std::vector<std::string>{"knock"});
    EXPECT_EQ(Player().GetComPlateCount("0", "1004"), most);
    EXPECT_FALSE(Player().IsEventLeftCount("2"));
    // A new day empties the pool's count, so it has events to offer again.
    Player().ResetDayilyData();
    EXPECT_TRUE(Player().IsEventLeftCount("2"));
}

TEST_F(HotelEventsTest, AnEndingThatASnapshotBringsBeforeItsReplyCountsOnce) {
    Login();
    std::string heard;
    Player().Req_ComplateEvent("101_1", "run", &listener, [&heard](const Json&) { heard += "+"; }, [&heard] { heard += "-"; });
    // The snapshot arrives while the request is still under way and already contains its ending.
    // The reply must not add to it, so both counts are 1 and not 2.
    Player().ReconnectionRead(Json::parse(R"({"hotelEventPD": {"eventCount": ["101_1#1"], "poolCountDay": ["1#1"]}})"));
    Advance(0.3);
    EXPECT_EQ(heard, "+");
    EXPECT_EQ(Player().GetComPlateCount("101", "1"), 1);
    EXPECT_EQ(Player().dic_PoolCompletedCount_Day["1"], 1);
}

TEST_F(HotelEventsTest, AChainGoesOnInItsOrderAndBeginsAnew) {
    Login();
    std::string due;
    for (const char* end : {"run", "salad", "cake", "bowl"}) {
        // Read before the ending is reported, because the ending moves the chain on. In each round
        // just this event of the group is unlocked; after 1, 2 and 3 it is 1 again, which makes
        // "1231".
        const std::string now = Player().GetCurrentShortEventId_GroupEvent("101");
        for (const std::string& event : Table<HotelEventLoader>().GetShortEventIdList_EventGroup("101")) EXPECT_EQ(Table<HotelEventLoader>().GetEventData("101_" + event)->IsUnlock(), event == now);
        due += now;
        EXPECT_NE(End("101_" + now, end), "-");
    }
    EXPECT_EQ(due, "1231");
}

TEST_F(HotelEventsTest, AnEventComesInItsTimeWaitsThroughARestartAndBelongsToOnePlayer) {
    LoginAt("2026-05-05 10:00:00");
    HotelEventChecker* pool = Events().GetChecker("Hotel_1");
    EXPECT_EQ(pool->EventId_Hit(), "");
    // Steps of 20 minutes, each followed by a little more than a second for the checker to notice.
    // Forty of them are 13 hours and 20 minutes, so from 10:00 the search ends by 23:20 on the
    // same day.
    for (int i = 0; i < 40 && pool->EventId_Hit().empty(); ++i) {
        Time::UseManualClock(Time::DeviceMilliseconds() + 20 * 60 * 1000);
        Advance(1.1);
    }
    const std::string event = pool->EventId_Hit();
    ASSERT_NE(event, "");
    EXPECT_TRUE(Events().GetChecker("Hotel_1") == Events().GetCheckerOfPool("1"));

    RelaunchAtServer();
    Login();
    EXPECT_EQ(Events().GetChecker("Hotel_1")->EventId_Hit(), event);
    RelaunchAtServer();
    Login("another");
    EXPECT_EQ(Events().GetChecker("Hotel_1")->EventId_Hit(), "");
}

TEST_F(HotelEventsTest, ADrawnEventOutlivesAGameThatIsClosedAtThatMoment) {
    LoginAt("2027-01-15 16:10:00");               // after the time of the next starts: they draw nothing
    std::string event;
    std::int64_t drawnAt = 0;
    const auto draw = [&] {
        for (int i = 0; i < 40 && event.empty(); ++i) {
            Time::UseManualClock(Time::DeviceMilliseconds() + 20 * 60 * 1000);
            // Noted before the checker runs, so that at the end it holds the time at which the
            // event was drawn.
            drawnAt = DateUtils::GetNowTimeUnix();
            Advance(1.1);
            event = Events().GetChecker("Hotel_1")->EventId_Hit();
        }
        ASSERT_NE(event, "");
    };
    int used = 0;                                 // moments at which the server counts that time as used
    // If the server's last update lies before the draw, the draw has not reached it and nothing
    // needs to be there. Once that time counts as used, the event has to be there as well, or the
    // player would have lost it.
    AtEachKill(draw, [&] {
        if (Player().GetLastUpdateTime("1") < drawnAt) return;
        ++used;
        EXPECT_EQ(Events().GetChecker("Hotel_1")->EventId_Hit(), event);
    });
    // Without this the test would also pass if every moment took the early way out.
    EXPECT_GT(used, 0);
}

TEST_F(HotelEventsTest, TheGardenHasEventsToo) {
    account = "month";
    LoginAt("2026-05-05 10:00:00");
    Steps::Run("open Garden/GardenMenu; wait 1");
    for (int i = 0; i < 40 && Events().GetChecker("Garden_1")->EventId_Hit().empty(); ++i) {
        Time::UseManualClock(Time::DeviceMilliseconds() + 30 * 60 * 1000);
        Advance(1.1);
    }
    Picture("garden-event");
    Steps::Run("tap GardenMenu/Panels/View/LeftBar/EventBar/EventEnter; wait 1");
    EXPECT_TRUE(Shown("HotelEventMenu/Stage"));
}

TEST_F(HotelEventsTest, TimeAwayCountsForTodayAndWhatHasBegunGoesOn) {
    // 50 minutes hold two checks of 20, and the third began 10 minutes ago. After 19 minutes no
    // check is due, so the start stays. At 00:30 an absence of 180 minutes counts from midnight
    // alone: one check, and the next began 10 minutes ago.
    constexpr int away[][3] = {{15 * 60, 50, 10}, {15 * 60, 19, 19}, {30, 180, 10}};  // minutes: since midnight, away, begun; a check each 20
    for (const auto& [time, minutes, begun] : away) {
        SCOPED_TRACE(minutes);
        LoginAt("2026-05-05 00:00:00");
        Time::UseManualClock(Time::DeviceMilliseconds() / 60000 * 60000 + time * 60000LL);
        const std::int64_t now = DateUtils::GetNowTimeUnix();
        Player().RemovePoolHitEvent("1");
        Player().SetLastUpdateTime("1", now - minutes * DateUtils::Minute);
        // Sets the checkers up again, so that they make up for the absence written just above.
        Events().InitChackers();
        EXPECT_EQ(Player().GetLastUpdateTime("1"), now - begun * DateUtils::Minute);
        RelaunchAtServer();
    }
}

TEST_F(HotelEventsTest, AnEventAsksForItsTimeItsDayAndItsCats) {
    LoginAt("2026-05-05 09:30:00");               // a Tuesday
    // A span includes its start and excludes its end: at 09:30 the one from 09:30 is open and the
    // one until 09:30 is not. A time of day does not run past midnight, so 22:00 to 10:00 is
    // closed. The entries of a list must hold together, which is why two weekdays in one list
    // fail. A type that is not known does not stand in the way.
    const std::pair<const char*, bool> requirements[] = {
        {"[]", true},
        {R"([{"type": 4, "start": "09:30", "end": "10:00"}])", true},
        {R"([{"type": 4, "start": "08:00", "end": "09:30"}])", false},
        {R"([{"type": 4, "start": "22:00", "end": "10:00"}])", false},
        {R"([{"type": 5, "day": 2}])", true},
        {R"([{"type": 5, "day": 2}, {"type": 5, "day": 7}])", false},
        {R"([{"type": 6, "start": "2026-05-01 00:00:00", "end": "2026-05-05 09:30:00"}])", false},
        {R"([{"type": 6, "start": "2026-05-05 09:30:00", "end": "2026-05-06 00:00:00"}])", true},
        {R"([{"type": 3, "catID": [63]}])", false},
        {R"([{"type": 1, "reqLv": "1_1_1"}])", true},
        {R"([{"type": 1, "reqLv": "1_3_15"}])", false},
        {R"([{"type": 99}])", true}};
    HotelEventPoolRef pool;
    for (const auto& [text, open] : requirements) {
        pool.unlockReq = Json::parse(text);
        EXPECT_EQ(pool.IsUnlock(), open) << text;
    }
}

TEST_F(HotelEventsTest, SkippingStopsBeforeTheNextChoiceOrEnd) {
    const HotelEventData& event = *Table<HotelEventLoader>().GetEventData("1");
    const HotelEventProcessRef& first = *event.GetFirstProcess();
    // Skipping lands on the step before the choice, so the player still sees what the choice is
    // about; the step after it is the choice, which cannot be skipped.
    EXPECT_EQ(event.GetNextUnSkipProcess(first)->Key(), "1_1_4");
    const HotelEventProcessRef& choice = *event.GetNextProcess(*event.GetNextUnSkipProcess(first));
    EXPECT_FALSE(event.CanSkip(choice));
    EXPECT_EQ(event.GetSelectProcess(choice, 2)->Key(), "1_102_1");
    EXPECT_EQ(event.GetSelectProcess(choice, 9)->Key(), "1_1_1") << "an option that leads nowhere: the beginning";
    EXPECT_EQ(event.GetNextProcess(event.modeData[0].processData.back()), nullptr) << "other ways are reached by a choice alone";
}

// The player's way through one: from the entry on the street to the reward.
class HotelEventPlayTest : public HotelEventsTest {
protected:
    const std::string screen = "Canvas/HotelEventMenu/Stage/", entry = "Canvas/HotelMenu/BG/Street/EventBar/EventEnter";
    // Takes the whole path from Canvas. A node that exists but is switched off, or lies under one
    // that is, does not count as shown.
    static bool Shown(const std::string& path) {
        const GameObject* node = GameObject::FindInScenes(path, true);
        return node && node->ActiveInHierarchy();
    }
    // Writes the event into pool 1 and relaunches, so the menu has to offer what was kept and not
    // what was just set in memory.
    void Await(const std::string& event) {        // it has been drawn in an earlier run
        Login();
        Player().AddPoolHitEvent("1", event);
        RelaunchAtServer();
        Login();
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(2);
    }
    // Skip stops one step before the choice, and Next then opens it.
    void ToTheChoice() {
        Tap(entry);
        Advance(2);
        Tap(screen + "Skip");
        Advance(1);
        Tap(screen + "Next");
        Advance(1.2);
    }
    // After the option it taps through the story until an ending or a failure is shown, at most 12
    // times. The last second lets that scene finish before anything is checked.
    void Choose(int option) {
        Tap(screen + "Scene/HotelEventScene_Select/Options/" + std::to_string(option));
        Advance(1);
        for (int i = 0; i < 12 && !Shown(screen + "Scene/HotelEventScene_End") && !Shown(screen + "Scene/HotelEventScene_Fail"); ++i) {
            Tap(screen + "Next");
            Advance(1);
        }
        Advance(1);
    }
    // The end is complete when the stage is closed, the hotel is back, and neither the entry nor
    // the pool still holds the event.
    void ExpectOver() {
        Tap(screen + "Next");
        Advance(1.5);
        EXPECT_FALSE(Shown(screen));
        EXPECT_TRUE(Shown("Canvas/HotelMenu"));
        EXPECT_FALSE(Shown(entry));
        EXPECT_EQ(Events().GetCheckerOfPool("1")->EventId_Hit(), "");
    }
};

TEST_F(HotelEventPlayTest, AChoiceLeadsToItsEndingAndTheRewardIsThere) {
    Await("1");
    ASSERT_TRUE(Shown(entry));
    const int gold = Gold();
    ToTheChoice();
    ASSERT_TRUE(Shown(screen + "Scene/HotelEventScene_Select"));
    EXPECT_FALSE(Shown(screen + "Scene/HotelEventScene_Select/Options/3"));
    Choose(1);
    EXPECT_EQ(Gold(), gold + 200);
    // One entry for each of the two rewards that this ending brings.
    EXPECT_EQ(GameObject::FindInScenes(screen + "Scene/HotelEventScene_End/Rwds")->ChildCount(), 2);
    ExpectOver();
}

TEST_F(HotelEventPlayTest, RewardsThatAreInterruptedAsTheyTurnKeepNobodyThere) {
    Await("1");
    ToTheChoice();
    Tap(screen + "Scene/HotelEventScene_Select/Options/1");
    for (const std::string rewards = screen + "Scene/HotelEventScene_End/Rwds/HotelEventRwd"; !Shown(rewards); Advance(0.1)) Steps::Press({0, 0});
    // Stops the cards while they turn. The screen must not depend on the end of that movement to
    // let the player go.
    for (GameObject* card : Need(screen + "Scene/HotelEventScene_End/Rwds").Children()) Tweens::Kill(card->Need("Card"));
    Advance(1);
    ExpectOver();
}

TEST_F(HotelEventPlayTest, AGameThatEndsOnTheWayIsPaidOnceOrStillHasTheEvent) {
    Await("1");
    const int gold = Gold();
    const auto play = [this] {
        ToTheChoice();
        Choose(1);
    };
    // At whatever moment the game was closed, one of two states has to be found: the entry is
    // still there and the gold is unchanged, or the entry is gone and the 200 have been paid.
    AtEachKill(play, [&] {
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(2);
        EXPECT_EQ(Gold(), gold + (Shown(entry) ? 0 : 200));
    });
}

TEST_F(HotelEventPlayTest, AFailureOrARefusalEndsItToo) {
    Await("2");
    ToTheChoice();
    Choose(1);
    EXPECT_TRUE(Shown(screen + "Scene/HotelEventScene_Fail"));
    ExpectOver();

    Await("1");
    // Makes the server refuse the ending. The player is told in a box, and once that is closed the
    // event is over as usual and does not come back.
    GameServer::On(5001, [](Json&, const Json&, Json&) { return -3; });
    ToTheChoice();
    Choose(1);
    PopUp<UINewsBox>().Close();
    Advance(0.5);
    ExpectOver();
}

TEST_F(HotelEventPlayTest, AnEventThatIsGoneFromTheTableSaysSoAndLeavesNoEntry) {
    // An id that the table does not have, kept from an earlier run. The tap on the entry has to
    // lead to a message and not to an empty stage, and the entry then disappears.
    Await("4711");
    Tap(entry);
    Advance(1);
    PopUp<UINewsBox>().Close();
    Advance(0.5);
    EXPECT_TRUE(Shown("Canvas/HotelMenu"));
    EXPECT_FALSE(Shown(entry));
}
