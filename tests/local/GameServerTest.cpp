// What the local server does by itself: kinds of accounts, the turn of the day, the truth after a reconnect.
#include <unistd.h>

#include <filesystem>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameTimeManager.h"
#include "engine/Device.h"
#include "engine/Files.h"
#include "engine/Preferences.h"
#include "engine/Time.h"
#include "game/battlepass/BattlePassPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/dailyrwd/DailyRwdPlayerData.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "local/Handlers.h"
#include "net/clientApp.h"
#include "support/ServerGame.h"

class GameServerTest : public ServerGame {
protected:
    static ItemPlayerData& Bag() { return Data<ItemPlayerData>(); }
    static CurrencyPlayerData& Money() { return Data<CurrencyPlayerData>(); }
    // Reaches straight into the pages the local server keeps for the player, so a test can plant a
    // state without a request. The account is looked up at each call, because a new start replaces
    // the server.
    Json& Pages() { return server->Account(KbeConfigConst::playerID)->at("pages"); }
    // Ends the running world and starts another at the given time. The order counts: the old world
    // is gone before the clock jumps, the clock stands before the new LocalWorld is built, and
    // accountKind is set before Login, which may have to make the account.
    void StartAt(std::int64_t time, const std::string& user = "tuan") {
        world = nullptr;
        Relaunch();
        // Times in these tests are in seconds, the manual clock takes milliseconds.
        Time::UseManualClock(time * 1000);
        world = std::make_unique<LocalWorld>();
        server = &world->game;
        server->accountKind = "month";
        Choose();
        Login(user);
    }
};

TEST_F(GameServerTest, AccountsAreAsOldAsAskedFor) {
    int gold = 0;
    // The ages are in seconds. Gold is carried from pass to pass, so each older account must own
    // more than the one before, and the first more than nothing.
    for (const auto& [kind, age] : {std::pair("new", 0), {"hour", 3600}, {"month", 30 * 86400}}) {
        RelaunchAtServer();
        server->accountKind = kind;
        Login(kind);
        EXPECT_GT(Money().GetCurrency(CurrencyKind::Gold), gold) << kind;
        gold = Money().GetCurrency(CurrencyKind::Gold);
        EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - Data<TimePlayerData>().registerTime), age, 5) << kind;
        EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - Money().ticketLastDealTime), 0, 5) << kind;
        EXPECT_GT(Bag().GetItemAmount("18_1"), 0) << kind;
    }
}

TEST_F(GameServerTest, AnAccountFromBeforeAFeatureGetsWhatItLacks) {
    Login();
    // Leaves the account as one saved before there were rooms.
    Pages().at("1").erase("buildPlayerData");
    // The list now names a single item, with an amount of 0. What isn't named at all, such as
    // 5_12, has to be given at the next login, while a named 0 means used up and stays.
    Pages().at("1").set("itemPlayerData", Json::array({"4_1#0"}));
    RelaunchAtServer();
    Login();
    EXPECT_FALSE(Data<RoomsData>().HotelName.empty());
    EXPECT_GT(Bag().GetItemAmount("5_12"), 0);
    EXPECT_EQ(Bag().GetItemAmount("4_1"), 0) << "eaten is eaten";
}

TEST_F(GameServerTest, TheDayTurnsWhileOnePlays) {
    const std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    Time::UseManualClock((midnight - 5) * 1000);
    Login();
    auto& services = Data<OthersPlayerData>();
    const auto days = [] { return Data<AchievementPlayerData>().GetPlayerAchievementData(AchievementType::All, 2)->process; };
    const int before = days();
    // Uses one of the day's five, and the request below takes one drop, so both counts have
    // something to lose at midnight.
    services.ReqWatchADSToGetTicket(&listener, nullptr);
    services.ReqGetDailyDropOut("2", 1, &listener);
    Advance(1);
    EXPECT_EQ(services.leftWatchADSToGetTicketCount, 4);
    EXPECT_EQ(services.GetDropOutItemCount("2"), 1);
    server->onceADay.push_back([](Json& pages, const NewDay&) {  // what is new arrives after the reset
        // The new day brings 7, neither the 1 from yesterday nor the 0 of an empty count, so a
        // client that clears its counts too late would be noticed.
        pages.at("4").at("othersPlayerData").set("dailyDropOutItemData", Json::array({"2#7"}));
    });
    // The clock started five seconds before midnight and one has passed, so this ends one second
    // into the new day.
    Advance(5);
    EXPECT_EQ(services.leftWatchADSToGetTicketCount, 5);
    EXPECT_EQ(services.GetDropOutItemCount("2"), 7);
    EXPECT_EQ(days(), before + 1);
    RelaunchAtServer();
    Time::UseManualClock((midnight + 60) * 1000);
    Login();
    EXPECT_EQ(Data<OthersPlayerData>().leftWatchADSToGetTicketCount, 5) << "the server thinks so too";
    EXPECT_EQ(days(), before + 1) << "once a day";
}

// Networks put a phone's clock right at any time. The server's stands two seconds behind what it told at the login.
TEST_F(GameServerTest, ANewDayIsNotMissedWhenTheClientIsFirstAtMidnight) {
    const std::int64_t midnight = DateUtils::GetDayStart(GameTimeManager::Now()) + DateUtils::Day;
    Time::UseManualClock((midnight - 10) * 1000);
    Login();
    auto& services = Data<OthersPlayerData>();
    services.ReqWatchADSToGetTicket(&listener, nullptr);
    Advance(1);
    // One second after the login the clock stood at nine before midnight and now goes back to
    // twelve. Eleven seconds later a client counting from the login is at two past midnight, while
    // the server is still one second before it. Three more seconds bring the server over as well.
    Time::UseManualClock((midnight - 12) * 1000);
    Advance(11);
    EXPECT_EQ(services.leftWatchADSToGetTicketCount, 4) << "the old day lasts until the server says otherwise";
    Advance(3);
    EXPECT_EQ(services.leftWatchADSToGetTicketCount, 5);
}

// An empty battery starts phones in 2015, and players try next year's date.
TEST_F(GameServerTest, AWrongDateTakesNothingAwayAndPaysNothingTwice) {
    server->accountKind = "month";
    const std::int64_t today = GameTimeManager::Now();
    // Starts again with the same account at another date. The clock is set after the relaunch and
    // before Login, so the login already sees that date.
    const auto playAt = [this](std::int64_t time) {
        RelaunchAtServer();
        Time::UseManualClock(time * 1000);
        Login();
    };
    playAt(today);
    const auto& pass = Data<BattlePassPlayerData>();
    // Kept as plain numbers, because the logins below load these records again.
    const int days = Data<StorePlayerData>().GetLeftSubscribeTime(), level = pass.currLevel, season = pass.currSeason;
    ASSERT_GT(days, 0);
    ASSERT_GT(level, 0);
    playAt(today + DateUtils::Day);
    const char* gift = "111";
    // Takes what the second day has to give: the sign-in, a free gift and the month card's reward.
    // None of it may be open again after a detour to a wrong date.
    Data<DailyRwdPlayerData>().ReqSignToday(nullptr);
    Data<StorePlayerData>().ReqBuyFree(*Table<StoreLoader>().GetBaseShopItem(gift), &listener, nullptr);
    Data<StorePlayerData>().ReqGetSubscribeRwdKey(SubscribeType::BaseMonth, &listener, nullptr);
    Advance(1);
    // One date far in the past and one 400 days ahead, each followed by a return to the very day
    // on which the rewards were taken.
    for (const std::int64_t wrong : {std::int64_t{1420070400}, today + 400 * DateUtils::Day}) {
        playAt(wrong);
        playAt(today + DateUtils::Day);
        const auto& store = Data<StorePlayerData>();
        // One real day has passed since the first login, so one day of the subscription is used
        // up, whatever the clock said in between.
        EXPECT_EQ(store.GetLeftSubscribeTime(), days - 1) << wrong;
        EXPECT_FALSE(store.CanGetTodayMonthRwd(SubscribeType::BaseMonth)) << wrong;
        EXPECT_FALSE(Data<DailyRwdPlayerData>().CanGetToday()) << wrong;
        EXPECT_EQ(store.GetGiftBuyCount(gift), 1) << wrong;
        const auto& now = Data<BattlePassPlayerData>();
        EXPECT_EQ(std::tuple(now.currSeason, now.currLevel, now.isPass), std::tuple(season, level, true)) << wrong;
    }
}

// A phone that has lost its date: the server's day goes on.
TEST_F(GameServerTest, ADateBeforeTheGameIsNobodysDate) {
    std::int64_t now = GameTimeManager::Now();
    StartAt(now);
    const Json before = Pages();
    // Captures now by reference, so after the clock has moved on by an hour it compares with the
    // later time. The game must show that time within a minute, even when the phone's clock
    // doesn't.
    const auto expectAsBefore = [&] {
        EXPECT_NEAR(static_cast<double>(GameTimeManager::Now() - now), 0, 60);
        EXPECT_EQ(Pages()["2"]["storePlayerData"]["limitData"], before["2"]["storePlayerData"]["limitData"]);
        EXPECT_EQ(Pages()["rank"]["gold"], before["rank"]["gold"]);
        for (const auto& [number, house] : before["catHouses"].members()) EXPECT_EQ(Pages()["catHouses"][number]["startLiveTime"], house["startLiveTime"]) << number;
    };
    // The first is one hour after the start of 1970, the second is in 2015.
    for (const std::int64_t wrong : {3600, 1420070400}) {
        SCOPED_TRACE(wrong);
        StartAt(wrong);
        expectAsBefore();
        // A right date again, an hour later: the server has to follow it and not stay with the
        // time it remembered.
        StartAt(now += DateUtils::Hour);
        expectAsBefore();
    }
}

TEST_F(GameServerTest, WhatBeginsWithoutADateBeginsWithTheFirstOne) {
    const std::int64_t today = GameTimeManager::Now(), yearOfEmptyBatteries = 1420070400;
    // Without the file no earlier date is known, so the server has nothing to hold the wrong one
    // against.
    std::filesystem::remove(Files::Persistent() + "accounts.json");
    StartAt(yearOfEmptyBatteries);
    const int days = Data<StorePlayerData>().GetLeftSubscribeTime();
    // Hands over 30 paid days while the date is still wrong. They must count from the first right
    // date on: all 30 on that day, 29 on the next.
    server->For(KbeConfigConst::playerID, [&](Json& own) {
        Json reply;
        HandOverPaid(*server, own.at("pages"), "3", 30, GameServer::Now(), reply);
    });
    for (int day = 0; day < 2; ++day) {
        StartAt(today + day * DateUtils::Day);
        EXPECT_EQ(Data<StorePlayerData>().GetLeftSubscribeTime(), days + 30 - day);
        // The account began under the wrong date, so its beginning moves to the first right one
        // and stays there on the second day.
        EXPECT_EQ(Data<TimePlayerData>().registerTime, today);
        EXPECT_TRUE(Data<StorePlayerData>().IsDayLimitGiftOpen());
    }
}

TEST_F(GameServerTest, EachDayBringsItsCountsOnceHoweverOftenTheDateIsChanged) {
    const std::int64_t today = GameTimeManager::Now();
    // Each pass uses up one. Day 0 leaves 4 and day 1 starts with 5 again, but going back to day 0
    // continues with the 4 that day 1 left, and day 1 then with 3. Day 400 is new, and so is day
    // 2, on which nobody has played yet.
    for (const auto& [day, left] : {std::pair(0, 5), {1, 5}, {0, 4}, {1, 3}, {400, 5}, {2, 5}}) {
        StartAt(today + day * DateUtils::Day);
        EXPECT_EQ(Data<OthersPlayerData>().leftWatchADSToGetTicketCount, left) << day;
        // One roll is made for each ticket used, so this count rises as the other falls.
        EXPECT_EQ(Data<BattlePassPlayerData>().rollTaskCount_Today, 5 - left) << day;
        if (day > 1) EXPECT_EQ(Pages()["2"]["taskPlayerData"]["leftRefresh"].i32(), 3) << day;
        // Set to nothing directly at the server, so that a 3 at the next start can only come from
        // a new day.
        server->For(KbeConfigConst::playerID, [](Json& own) { own.at("pages").at("2").at("taskPlayerData").set("leftRefresh", 0); });
        Data<OthersPlayerData>().ReqWatchADSToGetTicket(&listener, nullptr);
        Data<BattlePassPlayerData>().ReqRollTask(1);
        Advance(0.5);
    }
}

TEST_F(GameServerTest, ADatePutBackBringsNoCardThatNobodyBought) {
    const std::int64_t today = GameTimeManager::Now();
    // Starts today first and then five days earlier, so the second pass meets an account that
    // began later than its own date.
    for (const int daysAgo : {0, 5}) {
        StartAt(today - daysAgo * DateUtils::Day);
        for (const Json& card : Pages()["2"]["storePlayerData"]["subscribeData"]) EXPECT_FALSE(card.str().starts_with("2#")) << card.str();
    }
}

// Played with the clock a year ahead.
TEST_F(GameServerTest, WhatBeganInTheFutureBeginsNow) {
    server->accountKind = "month";
    // A year ahead, written below into each record that keeps a beginning. Some hold it as a
    // number, others as one part of a text divided by #, and both forms have to be found.
    const std::int64_t today = GameTimeManager::Now(), ahead = today + 365 * DateUtils::Day;
    Login();
    const std::string began = std::to_string(ahead);
    Pages().at("1").at("buildPlayerData").set("buildRent", ahead).set("upgrade", Json::object({{"upgradeMode", 2}, {"startTime", ahead}}));
    Pages().at("2").at("restorePlayerData").at("ticketData").set("lastUpdateTime", ahead);
    Pages().at("4").at("hotelEventPD").set("lastUpdateTime", Json::array({"1#" + began}));
    Pages().at("3").at("farmPlayerData").set("catsOnDuty", Json::array({"1_3#29#" + began + "#0#0"}));
    // A span of 600 seconds lies between the two times. Moving the start to now has to move the
    // end along, so the building is ready at today + 600 and neither at once nor in a year.
    Pages().at("catHouses").set("9", Json::object({{"startBuildTime", ahead}, {"readyTime", ahead + 600}}));
    // Only one day ahead, which is a wait the game itself gives out, so this one must be left
    // alone.
    const std::string gift = "Player_Prefab_CathouseStoryMark_0_1", tomorrow = std::to_string(today + DateUtils::Day) + "#121#101#0";
    Pages().at("texts").set(gift, began + "#121#101#0").set("Player_Prefab_CathouseStoryMark_1_1", tomorrow);
    Pages().at("catStories").set("1", Json::array({ahead, 2, 3}));
    Pages().at("social").set("next", ahead).set("owed", Json::array({Json::object({{"by", 20004}, {"what", "accept"}, {"at", ahead}})}));
    Pages().at("guild").at("applications").push(Json::object({{"guild", 1001}, {"at", ahead}}));
    // The account's own beginning, which comes back to the client as registerTime.
    server->Account(KbeConfigConst::playerID)->set("since", ahead);
    RelaunchAtServer();
    // Back to the right date before Login, so that the times planted above lie in the future when
    // the account is loaded.
    Time::UseManualClock(today * 1000);
    Login();
    const std::string now = std::to_string(today);
    EXPECT_EQ(Pages()["1"]["buildPlayerData"]["buildRent"].i64(), today);
    EXPECT_EQ(Pages()["1"]["buildPlayerData"]["upgrade"]["startTime"].i64(), today);
    EXPECT_EQ(Data<CurrencyPlayerData>().ticketLastDealTime, today);
    EXPECT_EQ(Pages()["4"]["hotelEventPD"]["lastUpdateTime"][0].str(), "1#" + now);
    EXPECT_EQ(Pages()["3"]["farmPlayerData"]["catsOnDuty"][0].str(), "1_3#29#" + now + "#0#0");
    EXPECT_EQ(Pages()["catHouses"]["9"]["readyTime"].i64(), today + 600);
    EXPECT_EQ(Pages()["texts"][gift].str(), now + "#121#101#0");
    EXPECT_EQ(Pages()["texts"]["Player_Prefab_CathouseStoryMark_1_1"].str(), tomorrow) << "it waits until then";
    EXPECT_EQ(Pages()["catStories"]["1"], Json::array({today, 2, 3}));
    EXPECT_EQ(Pages()["social"]["next"].i64(), today);
    EXPECT_EQ(Pages()["social"]["owed"][0]["at"].i64(), today);
    EXPECT_EQ(Pages()["guild"]["applications"][0]["at"].i64(), today);
    EXPECT_EQ(Data<TimePlayerData>().registerTime, today);
}

TEST_F(GameServerTest, AReconnectBringsTheTruth) {
    Login();
    int told = 0;
    // Both signals add to the same count, so the 2 expected below allows for one from each.
    Money().ModifySuccess.Add(&listener, [&] { ++told; });
    Bag().ModifySuccess.Add(&listener, [&] { ++told; });
    server->Drop();
    // Changed after the connection is dropped and behind the client's back, so the new amounts can
    // arrive only through what the reconnect brings.
    Pages().at("1").at("currencyPlayerData").set("crystal", 4711);
    Pages().at("1").set("itemPlayerData", Json::array({"5_12#3"}));
    Advance(3);
    EXPECT_EQ(Money().GetCurrency(CurrencyKind::Crystal), 4711);
    EXPECT_EQ(Bag().GetItemAmount("5_12"), 3);
    EXPECT_GE(told, 2);
}

TEST_F(GameServerTest, ALostReplyThatComesAgainTellsTodaysTotals) {
    Login();
    const int gold = Money().GetCurrency(CurrencyKind::Gold);
    std::string heard;
    for (const int price : {10, 20}) Money().ReduceCurrency(CurrencyKind::Gold, price, &listener, [&](const Json& reply) { heard += reply["number"].dump() + " "; });
    // Lets the server carry out both payments. The link is cut right after, before the client has
    // heard the replies, so they have to come a second time.
    server->Poll();
    clientApp::GetInstance().link.Disconnect(true);
    Advance(3);
    const std::string total = std::to_string(gold - 30) + " ";
    // Both replies name gold - 30. If the first repeated its old total of gold - 10, the client
    // would show money that is already spent.
    EXPECT_EQ(heard, total + total);
}

TEST_F(GameServerTest, AKeyThatAnotherDeviceHasUsedDoesNotSwallowARequest) {
    Login();
    // GetKey tells the key that the next request will use without using it up, which is why the
    // reply to the first payment is found under it.
    const int gold = Money().GetCurrency(CurrencyKind::Gold), key = Session().Keys().GetKey();
    const auto pay = [this](int price) {
        Money().ReduceCurrency(CurrencyKind::Gold, price, &listener);
        Advance(0.3);
    };
    pay(10);
    Json& replies = server->Account(KbeConfigConst::playerID)->at("replies");
    const Json first = replies[std::to_string(key)];
    ASSERT_FALSE(first.isNull());
    // Puts the reply to the first payment under the key of the next request, as if another device
    // had already used that key. A server that goes by the key alone would repeat the old reply
    // and never take the 20.
    replies.set(std::to_string(Session().Keys().GetKey()), first);
    pay(20);
    EXPECT_EQ(Money().GetCurrency(CurrencyKind::Gold), gold - 30);
}

TEST_F(GameServerTest, WhatIsEarnedIsNotLostWhenALaterRequestOvertakesIt) {
    Login();
    const int gold = Money().GetCurrency(CurrencyKind::Gold);
    const auto earnAndPay = [this] {
        Lock::Hold kept = Session().Keep();
        Money().AddCurrency(CurrencyKind::Gold, 20, &listener, nullptr, nullptr, true);
        // Gives up the hold before the payment is asked for, so the earning is already on its way
        // or waiting when the later request is made.
        kept = nullptr;
        Money().ReduceCurrency(CurrencyKind::Gold, 5, &listener);
        Advance(0.3);
    };
    // After a kill the payment may be missing, which leaves more than gold + 15. Less would mean
    // that the 5 were taken and the earned 20 lost.
    AtEachKill(earnAndPay, [gold] { EXPECT_GE(Money().GetCurrency(CurrencyKind::Gold), gold + 15); });
    EXPECT_EQ(Money().GetCurrency(CurrencyKind::Gold), gold + 15);
}

// On a full disk nothing is paid that the next start would not know of.
TEST_F(GameServerTest, WhatCannotBeSavedHasNotHappened) {
    Login();
    const int gold = Money().GetCurrency(CurrencyKind::Gold);
    const std::string accounts = Files::Persistent() + "accounts.json";
    std::filesystem::remove(accounts);
    // A directory that isn't empty now stands where the file belongs, so saving fails until it is
    // removed.
    std::filesystem::create_directories(accounts + "/inTheWay");
    std::string heard;
    // Makes a callback that notes its word. The word is captured by value, because the parameter
    // is gone when the callback runs.
    const auto note = [&](const char* what) { return [&heard, what](const Json&) { heard += what; }; };
    Money().AddCurrency(CurrencyKind::Gold, 70, &listener, note("paid "), note("refused "));
    Advance(0.3);
    EXPECT_EQ(LineTip(), "手机没有空间了，这一步没能保存，清理一下再试吧");
    Session().ReqCommonMsgWithKey(Json::object({{"type", 5503}, {"funcKey", "any"}}), &listener, note("read "), note("not read "));
    Advance(0.3);
    EXPECT_EQ(LineTip(), "") << "who only looks is told all the same";
    std::filesystem::remove_all(accounts);
    Money().AddCurrency(CurrencyKind::Gold, 5, &listener, note("paid "), note("refused "));
    Advance(0.3);
    EXPECT_EQ(heard, "refused read paid ");
    // The refused 70 must not linger in the server's memory either, or the next save that works
    // would keep it.
    EXPECT_EQ(Money().GetCurrency(CurrencyKind::Gold), gold + 5);
}

// Another app holds the memory, or it answers late.
TEST_F(GameServerTest, AFileThatCannotBeReadJustNowIsWaitedFor) {
    Login();
    Money().AddCurrency(CurrencyKind::Gold, 70, &listener, nullptr);
    Preferences::SetText("diary", "a note");
    Advance(0.5);
    const int gold = Money().GetCurrency(CurrencyKind::Gold);
    const std::string device = Device::Id();
    for (const char* name : {"preferences.json", "accounts.json", "device.txt"}) {
        SCOPED_TRACE(name);
        const std::string file = Files::Persistent() + name;
        int asked = 0;
        // Returning true asks for another try. The first call changes nothing, the second puts the
        // real file back over the link, and the read after that succeeds, hence the count of 2.
        Files::OnUnreadable([&] {
            if (++asked < 2) return true;
            std::filesystem::rename(file + ".there", file);
            return true;
        });
        // The world ends and the preferences are saved before the file is moved away, so what is
        // moved is complete.
        world = nullptr;
        Preferences::Save();
        std::filesystem::rename(file, file + ".there");
        std::filesystem::create_symlink(file, file);  // reading it fails, though it isn't missing
        StartAt(GameTimeManager::Now());
        EXPECT_EQ(Device::Id(), device);
        EXPECT_EQ(Preferences::GetText("diary"), "a note");
        EXPECT_EQ(Money().GetCurrency(CurrencyKind::Gold), gold);
        EXPECT_EQ(asked, 2);
        // The handler refers to variables of this pass and has to be taken off before they go.
        Files::OnUnreadable(nullptr);
    }
}

TEST_F(GameServerTest, WhatTheMessagesDoNotKnowKeepsNobodyOut) {
    Login();
    const char* later = "ofALaterVersion";
    // Planted at two depths, as a whole record of the page and as a field inside a known one,
    // since either could stop the login from being encoded.
    Pages().at("1").set(later, Json::object({{"x", 1}})).at("currencyPlayerData").set(later, 1);
    const int gold = Money().GetCurrency(CurrencyKind::Gold);
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Money().GetCurrency(CurrencyKind::Gold), gold);
    EXPECT_GT(Bag().GetItemAmount("18_1"), 0);
    EXPECT_TRUE(Pages()["1"].has(later) && Pages()["1"]["currencyPlayerData"].has(later)) << "that version finds it again";
}

TEST_F(GameServerTest, ARecordOfALaterVersionKeepsNobodyWaiting) {
    Login();
    auto& tasks = Data<TaskPlayerData>();
    ASSERT_FALSE(tasks.errands.empty());
    // The unknown field goes into the last task on the server, while the request below is about
    // the first one the client shows.
    Pages().at("2").at("taskPlayerData").at("taskList").items().back().set("ofALaterVersion", 1);
    const std::string first = tasks.errands.front().taskId;
    bool done = false;
    tasks.ReqRefreshOneTask(first, {&listener, [&done](const Json&) { done = true; }}, nullptr);
    Advance(1);
    // The reply has to arrive at all: without it the player would go on waiting for the request.
    EXPECT_TRUE(done);
    EXPECT_NE(tasks.errands.front().taskId, first);
}

TEST_F(GameServerTest, AfterTheLossOfItsFileNobodyGetsAFormerNumber) {
    Login();
    // A second user, so the number to remember is the latest one given out and not the first.
    RelaunchAtServer();
    Login("other");
    const std::string former = KbeConfigConst::playerID;
    // The world is closed before the file is overwritten, so that it can't save its accounts over
    // it.
    world = nullptr;
    // Readable JSON, but no accounts in it. The next number must still be higher than the former
    // one, so it can't be derived from this file alone.
    Files::Write(Files::Persistent() + "accounts.json", "[]");
    StartAt(GameTimeManager::Now());
    EXPECT_GT(std::stoi(KbeConfigConst::playerID), std::stoi(former));
}

TEST(Accounts, ADamagedFileIsKeptAside) {
    // The process number keeps test runs that go on side by side out of each other's files.
    const std::string file = (std::filesystem::temp_directory_path() / ("accounts-" + std::to_string(getpid()))).string();
    // The first text is readable but has the wrong shape, the second breaks off in the middle.
    // Both must be found unchanged in the file set aside.
    for (const char* damaged : {"[1, 2]", "{\"tuan\": "}) {
        Files::Write(file, damaged);
        // The inner std::string matters: GameServer(file) alone would declare a variable called
        // file and start no server. The temporary one ends with the statement.
        GameServer(std::string(file));
        EXPECT_EQ(Files::Read(file + ".damaged"), damaged);
        std::filesystem::remove(file + ".damaged");
    }
}
