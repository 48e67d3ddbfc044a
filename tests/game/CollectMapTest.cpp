// The map of the levels: it opens where the player is, sells the next chapter, and takes a level's price once.
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "net/KbeConfigConst.h"
#include "support/ServerGame.h"

using enum CollectType;

// Plays the map of the levels through its buttons, with the server's side run in the same test.
// The usual path is login, a change to the account that the server stores, RefreshSnapshot to
// bring that change to the client, then Open and presses on the panel. Replies and animations need
// game time, so Advance stands between a press and what is expected of it. The tests compare what
// the panel shows with the player data behind it, which both sides have to agree on.
class CollectMapTest : public ServerGame {
protected:
    // The panel has to be open, since the pointer is dereferenced at once. A panel of another
    // class under this name would make the cast throw std::bad_cast.
    static MinesLevelMenu& Map() { return dynamic_cast<MinesLevelMenu&>(*SceneManager::GetInstance().GetUIBase("MinesLevelMenu")); }
    static int Tickets() { return Data<ItemPlayerData>().GetItemAmount("1_1"); }
    static void Open(const Args& args = {}) { SceneManager::GetInstance().PushUIPanel("MinesLevelMenu", args); }
    // Opens the map with one request and closes it without the animation, so that the next call
    // starts from a newly opened panel. The request is printed on failure, because several calls
    // share these lines.
    void Chosen(const std::string& request, const CollectGameLevel& level) {
        Open({request});
        Advance(1);
        EXPECT_EQ(Map().nowSelectCollectGameLevel, level) << request;
        Map().ExitWithoutAnim();
    }
};

// A request is written as type@page_level, so 1@2_5 asks for level 5 of page 2 in the main
// sequence. Without a request, or with one that can't be met, the map falls back to the newest
// open level, 3-8. The last request, 11@, names a type but no level, so only the type is compared.
TEST_F(CollectMapTest, OpensWhereThePlayerMayPlay) {
    server->accountKind = "month";                       // has come to 3-8
    Login();
    Chosen("", {Main, 3, 8});
    Chosen("1@2_5", {Main, 2, 5});
    Chosen("1@3_12", {Main, 3, 8});                      // locked
    Chosen("2@9_9", {Main, 3, 8});                       // unknown
    Open({"11@"});
    Advance(1);
    EXPECT_EQ(Map().nowSelectCollectGameLevel.collectType, Activity);
}

TEST_F(CollectMapTest, TheNextChapterIsBoughtOnce) {
    server->accountKind = "new";
    Login();
    server->For(KbeConfigConst::playerID, [](Json& stored) {
        Json& main = stored.at("pages").at("2").at("collectGamePlayerData").at("main");
        // The player has reached 2_1, yet only page 1 has a record: chapter 2 is open to be bought
        // and not bought yet.
        main.set("currentLevel", "2_1").set("pageDataList", Json::array({"1#2_1#1_0_0"}));
        stored.at("pages").at("1").at("currencyPlayerData").set("gold", 2500);
    });
    // The account was changed in the server's store, and the client knows nothing of it until it
    // fetches the snapshot.
    Session().RefreshSnapshot();
    Advance(1);
    Open();
    Advance(1);
    ASSERT_TRUE(Shown("UnlockMenu/Content/BtnList/DoneBtn"));
    // Both presses come without an Advance between them, so the second arrives before the first
    // has been answered. One purchase leaves 2500 - 2000 = 500 gold.
    for (int finger = 0; finger < 2; ++finger) Need("UnlockMenu/Content/BtnList/DoneBtn").Need<Button>().onClick.Raise();
    Advance(1);
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold), 500);
    EXPECT_EQ(Map().nowSelectCollectGameLevel, CollectGameLevel(Main, 2, 1));
    EXPECT_FALSE(Shown("UnlockMenu"));
}

TEST_F(CollectMapTest, TheCounterShowsTheTicketsThatTheChapterTakes) {
    server->accountKind = "month";
    Login();
    server->For(KbeConfigConst::playerID, [](Json& stored) {
        Json& main = stored.at("pages").at("2").at("collectGamePlayerData").at("main");
        main.set("currentLevel", "4_1").set("pageDataList", Json::array({"1#4_1#1_1_1"}));
        // Three different amounts, so the number on the counter tells which ticket it reads: 7 is
        // 1_2 for chapter 3, and 3 is 1_4 for chapter 4.
        stored.at("pages").at("1").set("itemPlayerData", Json::array({"1_1#20", "1_2#7", "1_4#3"}));
    });
    Session().RefreshSnapshot();
    Advance(1);
    Open({"1@3_1"});
    Advance(1);
    const auto count = [this] { return Need("MinesLevelMenu/TopInfo/TicketInfo_2/Text").Need<Text>().GetText(); };
    EXPECT_EQ(count(), "7");
    // No Advance follows: the counter has to change together with the page.
    Map().ChangePage(4);
    EXPECT_EQ(count(), "3");
}

TEST_F(CollectMapTest, AGateSaysWhichHotelItWaitsFor) {
    server->accountKind = "month";                       // a hotel of level 9, and no newcomer's task any more
    Login();
    server->For(KbeConfigConst::playerID, [](Json& stored) {
        Json& main = stored.at("pages").at("2").at("collectGamePlayerData").at("main");
        main.set("currentLevel", "4_1").set("pageDataList", Json::array({"1#3_1#1_1_0", "2#2_4#1_0_0", "3#2_1#1_0_0", "4#1_1#0_0_0"}));
    });
    Session().RefreshSnapshot();
    Advance(1);
    Open();
    Advance(1);
    Map().ChangePage(4);
    Advance(1);
    // Objects on other pages may bear the same name, so only a gate that is active in the
    // hierarchy is pressed.
    for (Button* button : Need("MinesLevelMenu").GetInChildren<Button>())
        if (button->Object().name == "UnLockTip_1" && button->Object().ActiveInHierarchy()) button->onClick.Raise();
    Advance(0.5);
    EXPECT_EQ(Need("CommonLineTip/Warning/Text").Need<Text>().GetText(), "旅馆升到11级后开放");
}

TEST_F(CollectMapTest, AChapterThatTheHotelKeepsClosedIsNotSold) {
    server->accountKind = "month";
    Login();
    server->For(KbeConfigConst::playerID, [](Json& stored) {
        Json& main = stored.at("pages").at("2").at("collectGamePlayerData").at("main");
        main.set("currentLevel", "4_1").set("pageDataList", Json::array({"1#3_1#1_1_0", "2#2_4#1_0_0", "3#2_1#1_0_0"}));
        // Far more gold than a chapter needs, so a missing buy button can only come from the level
        // of the hotel.
        stored.at("pages").at("1").at("currencyPlayerData").set("gold", 50000);
    });
    Session().RefreshSnapshot();
    Advance(1);
    Open();
    Advance(1);
    EXPECT_FALSE(Shown("UnlockMenu"));
    // Page 4 has no record and the menu didn't open by itself, so it is opened by hand to see the
    // reason it gives.
    Map().OpenUnlockMenu(4);
    Advance(0.5);
    EXPECT_EQ(Need("UnlockMenu/Content/LevelTip").Need<Text>().GetText(), "旅馆升到11级后开放");
    EXPECT_FALSE(Shown("UnlockMenu/Content/BtnList/DoneBtn"));
}

TEST_F(CollectMapTest, TicketsOfALevelThatBrokeOffComeBeforeTheNextOneIsPaid) {
    Login();
    // Opens the map and presses the start button of the chosen level. The two seconds let the
    // level's panel come up, as Need looks for a button in it.
    const auto go = [this] {
        Open();
        Advance(2);
        Need("LevelInfo/Content/GoBtn").Need<Button>().onClick.Raise();
        Advance(0.5);
    };
    go();
    // Read after the first level was paid, so one ticket given back makes exactly this number plus
    // one.
    const int tickets = Tickets();
    RelaunchAtServer();
    Login();
    ASSERT_FALSE(Shown("CommonTicketBackMenu"));
    go();
    // The second start has only brought up the offer to return tickets. The number is unchanged,
    // so nothing was taken for the new level yet.
    EXPECT_EQ(Tickets(), tickets);
    Tap("CommonTicketBackMenu/Content/Btn_2");
    Advance(1);
    EXPECT_EQ(Tickets(), tickets + 1);
}

TEST_F(CollectMapTest, ALevelIsPaidOnceAndBegins) {
    Login();
    Open();
    Advance(2);
    // The price is taken from the map before the press, while the panel is sure to be there.
    const int tickets = Tickets(), price = Map().LevelData()->priceItemNum;
    for (int finger = 0; finger < 2; ++finger) Need("LevelInfo/Content/GoBtn").Need<Button>().onClick.Raise();
    Advance(0.3);
    EXPECT_EQ(Tickets(), tickets - price);
    // The paid level counts as interrupted from the moment of payment until it ends. That is how a
    // level that breaks off right after the start can still be made good.
    EXPECT_EQ(CollectGamePlayerData::InterruptedLevel(), CollectGamePlayerData::chooseCollectGameLevel) << "it would give tickets back from now on";
    Advance(6);
    EXPECT_TRUE(Shown("NewUICollectGrid"));
}
