/*
 * Plays the street against a test server and checks that guests gather with time, that their money
 * reaches the purse once, and that the menus and the line show what happened. Each test begins
 * with Open, which logs in and empties the street, and then moves time on with Advance. A claim
 * made by ReciveAllMoney is settled while time advances, so a short Advance leaves it half done
 * and the game can be ended or cut off right there. The sum of Gold and Income is what a repeated
 * or resumed claim must not raise.
 */
#include <set>

#include "core/GameTimeManager.h"
#include "core/SceneManager.h"
#include "engine/Text.h"
#include "game/guests/CustomManager.h"
#include "game/guests/CustomerQueueManager.h"
#include "game/hotel/HotelMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/messages/EntryQueue.h"
#include "support/ServerGame.h"

class StreetTest : public ServerGame {
protected:
    static CustomPlayerData& Street() { return Data<CustomPlayerData>(); }
    static CustomManager& Guests() { return Manager<CustomManager>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    void Open() {
        // Login comes first because the street and the clock used below belong to the player who
        // is logged in. With lastRefresh set to now, the time before the test brings no guests.
        Login();
        Street().reciveCatCount = Street().reciveMoney = 0;
        Street().lastRefresh = GameTimeManager::Now();
    }
};

TEST_F(StreetTest, GuestsComeOnTheClockUntilTheStreetIsFull) {
    Open();
    const std::int64_t start = Street().lastRefresh;
    // A guest takes 8 seconds, but they are not let in one by one: after 34 seconds nobody is
    // there, after 37 there are four. lastRefresh moves by 4 * 8 = 32 and not to the present, so
    // the 5 seconds left over count towards the next guest.
    Advance(34);
    EXPECT_EQ(Street().reciveCatCount, 0);
    Advance(3);
    EXPECT_EQ(Street().reciveCatCount, 4);
    EXPECT_EQ(Street().lastRefresh, start + 32);
    EXPECT_GT(Guests().Income(), 0);

    Street().reciveCatCount = CustomManager::maxCatCount - 2;
    // At 8 seconds each, an hour would be 450 guests for two free places. The count has to stop at
    // maxCatCount, and the rest of the hour must be used up too, or the street would fill again
    // right after the claim.
    Street().lastRefresh -= 3600;                 // an hour away
    Advance(0.1);
    EXPECT_EQ(Street().reciveCatCount, CustomManager::maxCatCount);
    Guests().ReciveAllMoney();
    Advance(1);
    EXPECT_EQ(Street().reciveCatCount, 0);        // the hour before a full street brings nobody
    EXPECT_GE(Street().lastRefresh, GameTimeManager::Now() - 1);
}

TEST_F(StreetTest, TheMoneyIsPaidOnceWheneverTheGameEnds) {
    Open();
    Advance(70);
    const int before = Gold(), income = Guests().Income();
    ASSERT_GT(income, 0);
    // Two claims with no time between them: the second is made before the first is answered.
    // Income keeps its value meanwhile, so the sum may go down only when the gold arrives.
    Guests().ReciveAllMoney();
    Guests().ReciveAllMoney();
    EXPECT_EQ(Guests().Income(), income);         // until the server has said so
    Advance(0.3);
    EXPECT_EQ(Gold(), before + income);
    EXPECT_EQ(Guests().Income(), 0);
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Gold() + Guests().Income(), before + income);

    // 0.0 ends the game before time has moved at all, the others a few hundredths of a second into
    // the exchange. The bound is an upper one, because what matters here is that the claim is not
    // paid a second time after the next login.
    for (const double playedOn : {0.0, 0.02, 0.05}) {  // killed in the middle of it
        Open();
        Advance(70);
        const int all = Gold() + Guests().Income();
        Guests().ReciveAllMoney();
        Advance(playedOn);
        RelaunchAtServer();
        Login();
        EXPECT_LE(Gold() + Guests().Income(), all) << playedOn;
    }
}

TEST_F(StreetTest, AFullStreetIsPaidOnce) {
    Open();
    Street().reciveCatCount = CustomManager::maxCatCount - 1;
    // Ten hours for a single free place. If the unused hours survived the claim or were saved with
    // the account, the login below would find new guests and the sum would exceed the gold already
    // paid.
    Street().lastRefresh -= 10 * 3600;
    Advance(0.1);
    ASSERT_EQ(Street().reciveCatCount, CustomManager::maxCatCount);
    Guests().ReciveAllMoney();
    Advance(0.3);
    const int gold = Gold();
    RelaunchAtServer();
    Login();
    Advance(1);
    EXPECT_EQ(Gold() + Guests().Income(), gold);
}

TEST_F(StreetTest, AStreetThatWasServedTomorrowIsPaidOnce) {
    Open();
    Advance(70);
    // The server's record is moved a day (86400 seconds) ahead and given guests and money of its
    // own, so it differs from what the client claims. After the claim neither side may bring that
    // money up again at the next login.
    server->For(KbeConfigConst::playerID, [](Json& account) {
        Json& trade = account.at("pages").at("3").at("customerPlayerData");
        trade.set("lastCreateTime", trade["lastCreateTime"].i64() + 86400).set("reciveCatCount", 8).set("reciveMoney", 160);
    });
    Guests().ReciveAllMoney();
    Advance(0.3);
    const int gold = Gold();
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Gold() + Guests().Income(), gold);
}

TEST_F(StreetTest, TheMoneyIsPaidOnceWheneverTheConnectionIsCut) {
    Open();
    for (const double playedOn : {0.0, 0.02, 0.05, 0.3}) {
        // 80 seconds at 8 each make the ten. Every round can start from the street as it is, since
        // the one before ended with an income of 0.
        Street().lastRefresh -= 80;               // ten guests
        Advance(0.1);
        const int income = Guests().Income(), gold = Gold();
        ASSERT_GT(income, 0);
        Guests().ReciveAllMoney();
        Advance(playedOn);
        server->Drop();
        // Unlike a relaunch, a cut leaves the client running, and it has these 8 seconds to
        // connect again and finish the claim. That is why the sum is expected exactly and not just
        // as an upper bound.
        Advance(8);
        EXPECT_EQ(Gold(), gold + income) << playedOn;
        EXPECT_EQ(Guests().Income(), 0) << playedOn;
    }
}

TEST_F(StreetTest, ThePurseAndTheBubbleFollowTheCollection) {
    Open();
    Street().reciveCatCount = 20;
    Street().reciveMoney = 600;
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(1);
    const auto text = [](const char* path) { return GameObject::FindInScenes("HotelMenu/" + std::string(path))->Need<Text>().text; };
    EXPECT_EQ(text("BG/Street/Button/Text"), "600");
    const int before = Gold();
    // Both values are read before the tap, as the claim changes the purse and the turnover alike.
    const std::string turnover = text("BtnList/INFOBar/Fame/Money/Text");
    Tap("HotelMenu/BG/Street/Button");
    Advance(0.4);
    EXPECT_EQ(text("BG/Street/Button/Text"), "") << "only the coin";
    EXPECT_EQ(text("BG/Street/Button/EffectSpawn/StreetGain/Text"), "+600");
    EXPECT_EQ(text("BtnList/INFOBar/Money/Text"), std::to_string(before + 600));
    EXPECT_NE(text("BtnList/INFOBar/Fame/Money/Text"), turnover);
}

TEST_F(StreetTest, TheLineMovesUpWithoutTwoOnOnePlace) {
    Open();
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    const auto& line = GameObject::FindInScenes("HotelMenu/BG/Street/LineQueueView")->Need<CustomerQueueManager>();
    EXPECT_GE(line.customers.size(), 3u);
    // Guests are told apart by address. An address used again would only make this number smaller,
    // so at least five different guests have stood here when the check at the end holds.
    std::set<const void*> seen;
    for (int second = 0; second < 180; ++second) {
        Advance(1);
        std::set<int> places;
        for (const auto& guest : line.customers) {
            seen.insert(guest.Get());
            // insert reports false in second if the place is already in the set, which means two
            // guests on one place in the same second. Those not in the line are left out.
            if (guest->InLine()) EXPECT_TRUE(places.insert(guest->CurrPosId()).second) << second;
        }
    }
    EXPECT_GE(seen.size(), 5u);
    EXPECT_LT(line.customers.size(), 12u);        // whoever has left is gone
}

TEST_F(StreetTest, WhoComesHomeSeesOneThingAtATime) {
    Open();
    std::string order;
    bool daily = true;
    EntryQueue::Next answer;
    EntryQueue::Set(EntryQueue::Step::DailyReward, [&](const auto&) {
        // A step answers true when it has taken its turn and false to let the queue go on.
        // exchange hands back the old value, so the first call shows the menu and later ones pass.
        // The steps behind it wait until that menu is popped.
        if (!std::exchange(daily, false)) return false;
        order += "daily ";
        SceneManager::GetInstance().PushUIPanel("Announcement/AnnouncementMenu");
        return true;
    });
    EntryQueue::Set(EntryQueue::Step::RankReward, [&](const EntryQueue::Next& next) {
        // Keeping next instead of calling it holds the queue at this step until answer() is called
        // below. Once it is kept the step has had its turn and passes.
        if (answer) return false;
        order += "rank ";
        answer = next;                            // a request is on its way
        return true;
    });
    EntryQueue::Set(EntryQueue::Step::BoughtReward, [&](const auto&) {
        order += "bought ";
        return true;
    });
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(1);
    EXPECT_EQ(order, "daily ");
    SceneManager::GetInstance().PopUIPanel();
    Advance(1);
    EXPECT_EQ(order, "daily rank ");
    answer();
    Advance(1);
    EXPECT_TRUE(order.starts_with("daily rank ")) << order;
    // Set is static and the steps refer to local variables of this test, so they must be taken out
    // before those variables are gone.
    for (const auto step : {EntryQueue::Step::DailyReward, EntryQueue::Step::RankReward, EntryQueue::Step::BoughtReward}) EntryQueue::Set(step, nullptr);
}

TEST_F(StreetTest, APlaceIsLitUpOnceWhenItOpens) {
    Open();
    GameManager::flag_OppenAllStory = true;
    constexpr const char *locked = "NewConvenientMenu/Content/Detail/BtnList/Btn_3/Icon_2", *open = "NewConvenientMenu/Content/Detail/BtnList/Btn_3/Icon_1";
    // At the first opening the locked icon is still seen after half a second and gives way to the
    // open one within two. At the second it must not appear again, though the menu is built up the
    // same way.
    for (const bool isNew : {true, false}) {
        SceneManager::GetInstance().PushUIPanel("NewConvenientMenu");
        Advance(0.5);
        EXPECT_EQ(Shown(locked), isNew);
        Advance(1.5);
        EXPECT_TRUE(Shown(open) && !Shown(locked));
        Tap("NewConvenientMenu/Content/Arrow");
        Advance(1);
    }
}
