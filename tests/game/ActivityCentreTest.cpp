// The centre with its tabs and pages: each opens, pays, and follows the clock.
#include "game/activity/centre/ActivityMenu.h"

#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/centre/BaseActivityPageType.h"
#include "game/activity/quiz/GardenQuizStage.h"
#include "game/activity/shop/ActivityPageType_25.h"
#include "game/activity/shop/ActivityPageType_33.h"
#include "game/activity/shop/CommonRewardPoolPlayerData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/EntryQueue.h"
#include "game/messages/MessageManager.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/tables/ContentCheck.h"
#include "support/ServerGame.h"

// Shared steps for tests that log in, open the centre on a page and compare what the player owns
// before and after a press. What a page does with time, replies or animations needs an Advance
// before it can be checked.
class ActivityCentreTest : public ServerGame {
protected:
    const std::string page = "ActivityMenu/Content/PageParent/Page_";
    // An empty id leaves the choice of the page to the centre. The panel pushed has to be an
    // ActivityMenu, and the reference returned is good only while that panel exists.
    ActivityMenu& Open(const std::string& id = "", int group = 0) {
        auto* menu = dynamic_cast<ActivityMenu*>(SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {id, group}));
        Advance(0.6);
        return *menu;
    }
    // Reward windows can follow one another, so they are closed in a loop until none is left;
    // otherwise one would cover the next button. Tests that want to see the window itself use Tap.
    void Press(const std::string& path) {                // and what it brings has been seen
        Tap(path);
        Advance(1);
        while (Shown("CommonShowRwdMenu/CloseBtn")) {
            Advance(1);
            Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
            Advance(1);
        }
    }
    static int Owned(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    static void ClockTo(std::int64_t seconds) { Time::UseManualClock(seconds * 1000); }
};

TEST_F(ActivityCentreTest, TheBackKeyClosesAWindowOnAPageBeforeTheCentre) {
    Login();
    for (const auto& [id, button, window] : {std::tuple("203", "/Packs/0", "/Pop"), {"224", "/carousel/View/1/Titles/0", "/SourceMenu"}}) {
        Open(id, 2);
        Press(page + id + button);
        ASSERT_TRUE(Shown(page + id + window));
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown(page + id + window));
        EXPECT_TRUE(Shown("ActivityMenu"));
        App::onBack();
        Advance(1);
        EXPECT_FALSE(Shown("ActivityMenu"));
    }
}

TEST_F(ActivityCentreTest, EachTabShowsItsPageOnEveryCanvas) {
    for (const Vec2 size : {Vec2{1024, 768}, Vec2{1024, 576}, Vec2{1408, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        Choose();
        Login();
        for (const int group : {0, 2}) {
            ActivityMenu& menu = Open("", group);
            EXPECT_GT(menu.Tabs().size(), 3u);
            for (const std::string& id : menu.Tabs()) {
                ASSERT_TRUE(menu.TryOpenActivityByActivityID(id));
                Advance(0.7);
                ASSERT_TRUE(Shown(page + id)) << id;
                for (const Text* text : Need(page + id).GetInChildren<Text>()) EXPECT_FALSE(text->Object().ActiveInHierarchy() && text->Spills()) << text->Object().Path();
                Picture("activity " + std::to_string(group) + " " + id);
            }
            menu.ExitWithoutAnim();
        }
    }
}

TEST_F(ActivityCentreTest, AFriendWhoHasJustComeByInvitationCounts) {
    Login();
    // The count is set at the server after the login, so the page can show 3 only if it asks again
    // when it opens.
    server->For("10001", [](Json& account) { account.at("pages").at("social").set("invited", 3); });
    Open("113");
    EXPECT_EQ(Need(page + "113/Tip").Need<Text>().GetText(), "已邀请好友: 3名");
    EXPECT_EQ(Need(page + "113/ItemList/ItemView/Viewport/Content/1/ItemName").Need<Text>().GetText(), "金枪鱼、猫咪邀请券") << "all that comes";
}

TEST_F(ActivityCentreTest, TheHotelLeadsToBothCentresAndTheFirstComesByItselfOnceADay) {
    Login();
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(1);
    for (const auto& [button, group] : {std::pair("GoActivity", 0), std::pair("GoActivity_2", 2)}) {
        Tap(std::string("HotelMenu/BtnList/LeftBar/") + button);
        Advance(1);
        ASSERT_TRUE(Shown("ActivityMenu"));
        EXPECT_EQ(static_cast<int>(Need("ActivityMenu").Need<ActivityMenu>().Group()), group);
        // The flag is raised only on the way out of the second centre: going back to the hotel
        // then brings the first centre up by itself. Raised in the first round, it would cover the
        // hotel before the second button could be tapped. It is static, so it is lowered again at
        // the end.
        EntryQueue::opensActivities = group == 2;
        Press("ActivityMenu/ReturnBtn");
    }
    EXPECT_TRUE(Shown("ActivityMenu"));
    Press("ActivityMenu/ReturnBtn");
    EXPECT_FALSE(Shown("ActivityMenu"));
    EntryQueue::opensActivities = false;
}

TEST_F(ActivityCentreTest, ADotLeadsToSomethingThatCanBeTaken) {
    server->accountKind = "month";                       // the first days are over, and what they paid for a look
    Login();
    Advance(1);
    const auto& messages = MessageManager::GetInstance();
    auto& store = Data<StorePlayerData>();
    EXPECT_FALSE(messages.CheckRedDotMessageKey(RD_24("110")));
    EXPECT_TRUE(messages.CheckRedDotMessageKey(RD_31("456"))) << "on the tabs that have it, though the store has gifts, too";
    EXPECT_TRUE(messages.CheckRedDotMessageKey(RD_14()));
    // Takes every free gift that can be had now except 456. The store's own dot has to go out,
    // while the dot of the tab with 456 stays lit; if the store counted 456 as well, its dot would
    // lead to a store with nothing to take.
    for (const ShopItemPtr& gift : Table<StoreLoader>().GetAllFreeGiftItemID())
        if (gift->id != "456" && store.CanBuyNow(*gift)) store.ReqBuyFree(*gift, &listener, nullptr);
    Advance(1);
    EXPECT_FALSE(messages.CheckRedDotMessageKey(RD_14())) << "the store doesn't have it";
    EXPECT_TRUE(messages.CheckRedDotMessageKey(RD_31("456")));
}

TEST_F(ActivityCentreTest, AStoreOpenedFromAPageLeadsToAnotherOne) {
    Login();
    ActivityMenu& menu = Open("1000", 2);
    Press(page + "1000/btn_GetMore");
    Press("NewStoreMenu/Board/BtnList/GoAccru");
    EXPECT_EQ(menu.Selected(), "9");
}

TEST_F(ActivityCentreTest, TheGuideOffersTheCardThatTheHotelRecommends) {
    server->accountKind = "new";
    Login();
    ASSERT_TRUE(Data<StorePlayerData>().NeedShowQuickSubcribe());
    Open("110");
    Press(page + "110/TopBar/PayRwdTip/Button");
    EXPECT_TRUE(Shown("QuickSubscribeStoreMenu"));
}

TEST_F(ActivityCentreTest, PagesPayWhatTheyShow) {
    Login();
    Open("102");
    const int gold = Owned("2_1");
    Press(page + "102/Btn");
    EXPECT_EQ(Owned("2_1"), gold + 300);
    EXPECT_FALSE(Shown(page + "102/Btn")) << "one day, one reward";

    Press("ActivityMenu/ReturnBtn");
    Open("101");
    Press(page + "101/ItemList/ItemView/Viewport/Content/0");
    // The 900 are counted from the first reading: 300 from page 102 and 600 from this page.
    EXPECT_EQ(Owned("2_1"), gold + 900);
    // Tap instead of Press, because the window that opens here tells about the item and is popped
    // by hand below.
    Tap(page + "101/ItemList/ItemView/Viewport/Content/0");
    Advance(1);
    EXPECT_EQ(Owned("2_1"), gold + 900) << "a taken one only tells what it was";

    SceneManager::GetInstance().PopUIPanel();
    Press("ActivityMenu/ReturnBtn");
    Open("1000", 2);
    const int tuna = Owned("2_2");
    Press(page + "1000/Gifts/456/Buy");
    EXPECT_EQ(Owned("2_2"), tuna + 10);
    EXPECT_TRUE(Shown(page + "1000/Gifts/456/Bought"));
}

TEST_F(ActivityCentreTest, ATaskThatWasPaidMakesWayForTheNext) {
    Login();
    Open("51");
    const GameObject& rows = Need(page + "51/BottomBar/TaskView/Scroll View/Viewport/Content");
    // The names are copied before the payment, because afterwards the same places hold other rows:
    // the paid one goes to the end and the second moves up.
    const std::string first = rows.Child(0).name, second = rows.Child(1).name;
    Press(rows.Path() + "/" + first + "/Content/GetRwd");
    EXPECT_EQ(rows.Child(0).name, second);
    EXPECT_EQ(rows.Child(rows.ChildCount() - 1).name, first);
}

// One activity's window is moved over the clock: no code knows it by its date.
TEST_F(ActivityCentreTest, WhatBeginsOrEndsMeanwhileIsSeenWithinASecond) {
    Login();
    ActivityMenu& menu = Open("101");
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // The table hands out const rows; the cast lets the test move this one's window around the
    // present second. Counted from now, the checks come after 3 seconds (before the end at 5), 9
    // (ended, but held), 10.1 (released) and 18.1 (begun again at 15). An end of 0 stands for no
    // end.
    auto& row = const_cast<ActivityData&>(*Table<ActivityLoader>().GetActivityData("101", ActivityGroupTypeEnum::Normal));
    row.activityEndTime = now + 5;
    Advance(3);
    EXPECT_EQ(menu.Selected(), "101");
    {
        // While the hold lives, the centre neither changes its page nor shows the way out. The
        // braces end it, and the next look at the clock leaves the expired page.
        const Lock::Hold game = menu.Play();
        Advance(6);
        EXPECT_EQ(menu.Selected(), "101") << "the player is in the middle of something";
        EXPECT_FALSE(Shown("ActivityMenu/ReturnBtn"));
    }
    Advance(1.1);
    EXPECT_NE(menu.Selected(), "101");
    EXPECT_FALSE(menu.TryOpenActivityByActivityID("101"));
    EXPECT_TRUE(Shown("ActivityMenu/ReturnBtn"));
    row.activityStartTime = now + 15;
    row.activityEndTime = 0;
    Advance(8);
    EXPECT_TRUE(menu.TryOpenActivityByActivityID("101"));
}

TEST_F(ActivityCentreTest, AnActivityThatBeginsDuringTheDayHasItsRecords) {
    Login();
    auto& row = const_cast<ActivityData&>(*Table<ActivityLoader>().GetActivityData("118", ActivityGroupTypeEnum::Normal));
    row.activityStartTime = DateUtils::GetNowTimeUnix() + 5;
    // Reading an empty reply after the start was moved gives the client a state without records
    // for the turntable. They must appear by themselves once the start, 5 seconds ahead, has
    // passed: none after 1 second, there after 8.
    Data<ActivityPlayerData>().ReconnectionRead({});
    Advance(1);
    EXPECT_FALSE(Data<ActivityPlayerData>().GetTurntableServerData(1));
    Advance(7);
    EXPECT_TRUE(Data<ActivityPlayerData>().GetTurntableServerData(1));
}

TEST_F(ActivityCentreTest, ARowThatLostItsContentIsNamedAndHasNoTab) {
    Login();
    for (const auto& [group, rows] : Table<ActivityLoader>().AllRows())
        for (const auto& row : rows) row->content = nullptr;
    for (const int group : {0, 2}) {
        ActivityMenu& menu = Open("", group);
        // Every row has lost its content, so the tabs that remain belong to pages that need none,
        // and each of them still has to open.
        EXPECT_FALSE(menu.Tabs().empty());
        for (const std::string& id : menu.Tabs()) {
            EXPECT_TRUE(menu.TryOpenActivityByActivityID(id)) << id;
            Advance(0.3);
        }
        menu.ExitWithoutAnim();
    }
    ExpectError("Activity, page 104 (前台之星): its \"content\" is missing");
    ExpectError("its \"content\" is missing");
    Table<ActivityLoader>().Check(ContentCheck());
}

TEST_F(ActivityCentreTest, ACatThatIsSoldInPiecesCanBeBoughtToTheLastOne) {
    constexpr int cat = 57;
    const std::string first = "ActivityConvertMenu/Content/ItemView/Viewport/Content";
    Login();
    auto& cats = Data<PlayerCatsData>();
    ASSERT_FALSE(cats.CheckCat(cat));
    Data<ItemPlayerData>().AddItem("7_50", 2000, ItemUsage::Debug, &listener);
    Advance(0.5);
    SceneManager::GetInstance().PushUIPanel("Activity/ActivityConvertMenu", {std::string("103"), 0});
    Advance(1);
    // Looks the card up anew on each call, because a purchase may rebuild the list and a kept
    // reference would point to an old card. It throws when no name matches, which ends the test
    // instead of returning nothing.
    const auto offer = [&]() -> GameObject& {
        for (GameObject* card : Need(first).Children())
            if (card->Need<Text>("Name").GetText().find("敦敦") != std::string::npos) return *card;
        throw std::runtime_error("nobody sells it");
    };
    // The button goes dead once no more pieces are needed; the limit of 50 ends the loop should it
    // never do so.
    for (int i = 0; i < 50 && offer().Need<Button>("Btn").interactable; ++i) {
        offer().Need<Button>("Btn").Press();
        Advance(1);
        while (Shown("CommonShowRwdMenu/CloseBtn")) {
            Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
            Advance(0.5);
        }
    }
    EXPECT_EQ(cats.GetPiecesCount(cat), cats.GetNeedPiecesCount(cat));
    EXPECT_EQ(offer().Need<Text>("ConverTip").GetText(), "达到兑换上限");
    cats.UnlockACat(cat, false, &listener);
    Advance(0.5);
    EXPECT_TRUE(cats.CheckCat(cat));
}

TEST_F(ActivityCentreTest, ADayThatBeginsBringsTheNextSignIn) {
    account = "week";
    server->accountKind = account;
    // Twenty seconds before midnight, set before the login. The first reward is taken in those
    // seconds, Advance(25) crosses into the next day, and the page, still open, has to offer its
    // button again. Two rewards leave currentIndex at 2.
    ClockTo(DateUtils::GetDayStart(Time::DeviceMilliseconds() / 1000) + DateUtils::Day - 20);
    Login();
    Open("102");
    Press(page + "102/Btn");
    EXPECT_FALSE(Shown(page + "102/Btn"));
    Advance(25);
    EXPECT_TRUE(Shown(page + "102/Btn"));
    Press(page + "102/Btn");
    EXPECT_EQ(Data<ActivityPlayerData>().GetSignInActivityServerData("1")->currentIndex, 2);
}

// Over a whole year there is something to do, and nothing goes wrong.
TEST_F(ActivityCentreTest, EachMonthHasItsActivities) {
    for (int month = 1; month <= 12; ++month) {
        ClockTo(DateUtils::DateTimeToUnix({2027, month, 1, 12, 0, 0}));
        Login();
        EXPECT_FALSE(Open().Tabs().empty()) << month;
        RelaunchAtServer();
    }
}

// --- the garden quiz ---

TEST_F(ActivityCentreTest, AQuestionAboutTheGardenHasOneTrueAnswer) {
    Login();
    const auto& pools = *Table<ActivityLoader>().GetActivityData("230", ActivityGroupTypeEnum::SubActivity)->Content<ActivityType_30>();
    for (int kind = GardenQuizStage::firstKind; kind <= GardenQuizStage::lastKind; ++kind)
        for (int i = 0; i < 30; ++i) {
            const auto question = GardenQuizStage::Ask(pools, kind, 4);
            // A set drops duplicates, so a size of 4 proves that no two choices are alike; one
            // repeated choice would leave 3. Each kind is asked thirty times, because one question
            // alone would say little.
            EXPECT_EQ(std::set(question.choices.begin(), question.choices.end()).size(), 4u) << question.text;
            for (const std::string& choice : question.choices) EXPECT_FALSE(choice.starts_with("-")) << question.text;
        }
}

TEST_F(ActivityCentreTest, OnlyARightAnswerCostsATicketAndItBringsWhatItTakesFromTheShop) {
    Login();
    ActivityMenu& menu = Open("230", 2);
    Advance(1);
    const std::string quiz = page + "230/";
    const int tickets = Owned("7_53");
    int left = tickets, wins = 0, losses = 0;
    // The answers are blind guesses, place 0 to 3 in turn, so the rounds go on until both a win
    // and a loss have been seen, twelve at most. A loss must leave the tickets as they were; a win
    // takes one.
    for (int round = 0; round < 12 && (wins == 0 || losses == 0); ++round) {
        Tap(quiz + "store/btn_start");
        Advance(3);
        EXPECT_TRUE(menu.IsPlaying());
        Data<CommonRewardPoolPlayerData>().ReconnectionRead(Json());  // midnight, or the connection was lost
        Advance(0.3);
        EXPECT_FALSE(Shown(quiz + "store")) << "it leads into a second game";
        Picture("quiz");
        Tap(quiz + "bubble/ChooseBar/" + std::to_string(round % 4));
        Advance(0.5);
        const bool isRight = Shown(quiz + "bubble/ChooseBar/" + std::to_string(round % 4) + "/SignRight");
        Advance(2);
        if (isRight) {
            EXPECT_TRUE(Shown("CommonShowRwdMenu/CloseBtn"));
            Advance(1);
            Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
            --left;
            ++wins;
        } else {
            ++losses;
        }
        Advance(3);
        EXPECT_EQ(Owned("7_53"), left);
        EXPECT_FALSE(menu.IsPlaying());
    }
    // An empty slot stands for a prize that was won, so the pool must have exactly as many of them
    // as there were wins.
    EXPECT_EQ(std::ranges::count_if(Data<CommonRewardPoolPlayerData>().Find(2)->rwdList, [](const auto& slot) { return !slot; }), wins);
    EXPECT_GT(wins, 0);
}

// --- what is sold and given ---

TEST_F(ActivityCentreTest, WhatIsTickedIsBoughtTogetherAndIsOwnedThen) {
    Login();
    Open("203", 2);
    const std::string pop = page + "203/Pop", cards = pop + "/Board/View/Viewport/Content/1";
    Tap(page + "203/Packs/0");
    Advance(1);
    const auto card = [&](int place) -> GameObject& { return Need(cards).Child(place); };
    const int money = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), prices = std::stoi(card(0).Need<Text>("Cost").GetText()) + std::stoi(card(2).Need<Text>("Cost").GetText());
    // Card 1 is pressed twice and so ends unticked; only 0 and 2 count towards the total and are
    // owned after the purchase. Their costs were read before, as text that has to begin with a
    // number for stoi.
    for (const int place : {0, 1, 2, 1}) card(place).Need<Button>().Press();
    EXPECT_EQ(Need(pop + "/Board/Total/Text").Need<Text>().GetText(), std::to_string(prices));
    Picture("barter");
    Tap(pop + "/Board/Buy");
    Advance(1);
    Press("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    EXPECT_EQ(Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), money - prices);
    EXPECT_TRUE(card(0).Need("Owned").ActiveSelf() && !card(1).Need("Owned").ActiveSelf() && card(2).Need("Owned").ActiveSelf());
}

TEST_F(ActivityCentreTest, WallsForTheDormitoryHangThere) {
    for (const BarterNodeRef* offer : Table<Activity_33Loader>().Offers("room437")) {
        // The cast gives null for a reward that is no furniture, and the check then fails before
        // decoPartId is touched.
        const auto* wall = dynamic_cast<const FurnitureItem*>(offer->GetFirdtRwd()->GetRwdItem());
        EXPECT_TRUE(wall && wall->decoPartId == DecoratePart::Wall) << offer->GetFirdtRwd()->rewardItemID;
    }
}

TEST_F(ActivityCentreTest, WhoNamesTheFriendThatInvitedIsPaidWhenTheFirstTasksAreDone) {
    server->accountKind = "new";
    Login();
    Open("23");
    const std::string board = page + "23/Boards/Content/Bound/";
    for (const auto& [code, answer] : {std::pair("", "先输入好友的邀请码吧~"), {"10001", "这是你自己的邀请码哦~"}, {"喵喵", "邀请码不存在"}}) {
        Need(board + "Unbound/InviteCode").Need<InputField>().SetText(code);
        Need(board + "Unbound/Bind").Need<Button>().Press();
        EXPECT_EQ(LineTip(), answer);
    }
    Need(board + "Unbound/InviteCode").Need<InputField>().SetText("20001");
    Press(board + "Unbound/Bind");
    ASSERT_TRUE(Shown(board + "Bound/Jump"));
    // Only the client is told that the tasks are done. UpdateInfo makes the page take note of it,
    // but the server goes by its own record and pays nothing, so Rwded stays hidden. Once the
    // server's processData has been set, the same press is paid.
    Data<NewGuidePlayerData>().processPoint = ActivityLoader::Act23_source;  // the server knows better
    Need(page + "23").Need<BaseActivityPageType>().UpdateInfo();
    Press(board + "Bound/GetRwd");
    EXPECT_FALSE(Shown(board + "Bound/Rwded"));
    server->Account("10001")->at("pages").at("4").at("newGuidePD").set("processData", "1500#");
    Press(board + "Bound/GetRwd");
    EXPECT_TRUE(Shown(board + "Bound/Rwded"));
}

// --- the concert ---

TEST_F(ActivityCentreTest, ATuneThatIsRepeatedToItsEndWinsAndThreeMistakesCostNothing) {
    Login();
    ActivityMenu& menu = Open("225", 2);
    Advance(1);
    ASSERT_TRUE(Shown("CommonTipMenu")) << "the rules, the first time";
    SceneManager::GetInstance().PopUIPanel();
    Advance(1);
    const std::string concert = page + "225/";
    const int tickets = Owned("7_53");
    // The round of mistakes comes first, since each result is compared with the tickets counted at
    // the start: it must leave them all, and the round that is won takes one.
    for (const bool isRight : {false, true}) {
        Tap(concert + "store/btn_start");
        // Looks in once a second until the game is over, at most 240 times. Keys are tapped only
        // while Steps is shown; in other seconds the loop just waits.
        for (int seconds = 0; seconds < 240 && menu.IsPlaying(); ++seconds) {
            Advance(1);
            if (!Shown(concert + "Tune/Steps")) continue;
            Advance(0.8);
            Picture("concert");
            const std::vector<int> tune = Need(page + "225").Need<ActivityPageType_25>().Tune();
            for (const int key : tune) {
                // A mistake can end the turn in the middle of the tune; tapping on would then hit
                // keys that are no longer asked for.
                if (!Shown(concert + "Tune/Steps")) break;
                // (key + 1) % 5 is a wrong key for each of 0 to 4: 2 becomes 3, and 4 becomes 0.
                Tap(concert + "Tune/Keys/" + std::to_string(isRight ? key : (key + 1) % 5));
                Advance(0.3);
            }
            Advance(1);
            if (Shown("CommonShowRwdMenu/CloseBtn")) Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
        }
        EXPECT_FALSE(menu.IsPlaying());
        EXPECT_EQ(Owned("7_53"), tickets - (isRight ? 1 : 0));
        Advance(1);
    }
}
