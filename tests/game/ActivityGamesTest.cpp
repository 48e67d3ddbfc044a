// Activities that are played, by taps: a wheel, balloons, votes, and the rewards of a score.
#include "core/DateUtils.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/activity/extend/CountControl.h"
#include "game/activity/extend/TurntableTable.h"
#include "game/collect/CollectGameLoader.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "local/Trade.h"
#include "support/ServerGame.h"

using State = ActivityTurntableTable::TableStateEnum;

// Plays activity pages as a player would: Open puts a page on screen and returns its path, Tap
// works on scene paths below it, and Has and SeeRewards tell what came of it. Where a case can't
// be reached by taps, a test edits a table row or the server's account instead. The client is
// logged in before a page is opened, and an account edited behind its back is read again through
// RelaunchAtServer and Login.
class ActivityGamesTest : public ServerGame {
protected:
    // The result ends in a slash, so a caller appends the rest of a path directly. It is a mere
    // string: it finds the page again after a relaunch, provided the page has been opened anew.
    // The second of waiting lets the panel arrive before anything is tapped.
    std::string Open(const std::string& id, int group = 0) {  // where its page stands
        SceneManager::GetInstance().PushUIPanel("Activity/ActivityMenu", {id, group});
        Advance(1);
        return "ActivityMenu/Content/PageParent/Page_" + id + "/Content/";
    }
    // Counts what the client holds, not what the server has booked, so a reply must have been
    // handled before the number means anything.
    static int Has(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
    static ActivityPlayerData& Mine() { return Data<ActivityPlayerData>(); }
    // Closes the reward menu as well as looking for it, so the next tap isn't caught by it. A miss
    // takes one second of game time, a hit four; tests that depend on the clock must count these
    // in.
    bool SeeRewards() {                           // false: there are none
        Advance(1);
        if (!Shown("CommonShowRwdMenu/CloseBtn")) return false;
        Advance(2);
        Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
        Advance(1);
        return true;
    }
};

TEST_F(ActivityGamesTest, WhatAPageOffersIsInTheBagAfterOneTap) {
    Login();
    // Shared middle parts of the paths below. A card's number follows at once, as in line +
    // "1/Card".
    const std::string line = "/RwdListMenu/Viewport/Content/Cards/", row = "/ItemList/ItemView/Viewport/Content/";
    const struct {
        std::string id;
        int group;
        std::string button, item;
        // What one tap adds, not the total: the amount is read after the page has opened and
        // compared after the rewards were closed.
        int count;
    } offers[] = {
        {"103", 0, "/DailyRwdBtn", "7_50", 8},
        {"113", 0, row + "0", "2_2", 50},                                              // a friend has come
        {"114", 0, "/Content/ActivitySpecialLineType_0" + line + "1/Card", "2_1", 400},
        {"2", 2, line + "1/Card", "2_1", 400},
        {"205", 2, "/Content/ActivityVoteType_2/DailyRwdBtn", "7_43", 2},
    };
    for (const auto& offer : offers) {
        Open(offer.id, offer.group);
        const int before = Has(offer.item);
        Tap("ActivityMenu/Content/PageParent/Page_" + offer.id + offer.button);
        EXPECT_TRUE(SeeRewards()) << offer.id;
        EXPECT_EQ(Has(offer.item), before + offer.count) << offer.id;
        // The menu is closed after each offer because the next one may belong to another group,
        // and Open pushes a menu of its own.
        Tap("ActivityMenu/ReturnBtn");
        Advance(1);
    }
}

// Whatever it does just then: its tab goes, another page takes its place, and it comes back as it was.
TEST_F(ActivityGamesTest, EachActivityCanEndWhileItIsShownAndBeginAgain) {
    Login();
    for (const char* story : {"0", "1", "2"}) PlayerPrefabsUtil::SavePlayerData(std::string("VoteActivity_Story_4_") + story, "1");
    for (const int group : {0, 2}) {
        // An empty id names no page, just the group, so the returned path is of no use here and is
        // dropped.
        Open("", group);
        auto& menu = dynamic_cast<ActivityMenu&>(*SceneManager::GetInstance().GetUIBase("Activity/ActivityMenu"));
        // The loop runs over a copy of the tabs. Ending an activity takes its tab away, and
        // walking the live list would then break the iteration.
        for (const std::string& id : std::vector(menu.Tabs())) {
            // The row is the one the game itself reads, so writing to it ends the activity for the
            // open menu too. The old end time is kept in end and must be put back before the next
            // tab, or later pages would be missing.
            auto& row = const_cast<ActivityData&>(*Table<ActivityLoader>().GetActivityData(id, static_cast<ActivityGroupTypeEnum>(group)));
            const std::int64_t end = row.activityEndTime;
            ASSERT_TRUE(menu.TryOpenActivityByActivityID(id)) << id;
            Advance(0.5);
            // Some pages open something above themselves on the first visit. It is popped so that
            // the menu is in front when its activity ends.
            if (!menu.InFront()) SceneManager::GetInstance().PopUIPanel();                  // its rules
            Advance(0.5);
            row.activityEndTime = DateUtils::GetNowTimeUnix() - 1;
            // The rule is asked with the changed row, and its answer decides what to expect: a row
            // that is now inactive must lose the selection, one that stays active must keep it.
            // The comparison below fails in both wrong directions.
            const bool hasEnd = !Table<ActivityLoader>().CheckActivityActive(row);  // some follow the player's own days
            Advance(1.5);
            EXPECT_EQ(menu.Selected() != id, hasEnd) << id;
            row.activityEndTime = end;
            // With the old end back, the menu gets time to notice, and opening by id must work as
            // it did before.
            Advance(1.5);
            EXPECT_TRUE(menu.TryOpenActivityByActivityID(id)) << id;
            Advance(0.3);
        }
        Tap("ActivityMenu/ReturnBtn");
        Advance(1);
    }
}

TEST_F(ActivityGamesTest, DailyLevelsBringStarsWhileTheirShopStands) {
    Login();
    // A function rather than a value, so that each call asks the loader anew and sees the end time
    // that was just written.
    const auto page = [] { return Table<CollectGameLoader>().GetCurActivityCollectSettingData()->pageID; };
    auto& shop = const_cast<ActivityData&>(*Table<ActivityLoader>().GetActivityData("103", ActivityGroupTypeEnum::Normal));
    EXPECT_EQ(page(), 2);
    // One second after the start of Unix time, so the shop is long over whatever the clock says.
    // The levels then fall back from page 2 to page 1.
    shop.activityEndTime = 1;
    EXPECT_EQ(page(), 1);
    shop.activityEndTime = 0;
}

TEST_F(ActivityGamesTest, TheWheelTurnsUntilItIsStoppedAndGivesWhatLiesUnderThePointer) {
    Login();
    const std::string page = Open("118") + "ActivityTurntableType_1/";
    auto& menu = dynamic_cast<ActivityMenu&>(*SceneManager::GetInstance().GetUIBase("Activity/ActivityMenu"));
    auto& disc = Need(page + "NormalTable").Need<ActivityTurntableTable>();
    const int tickets = Has("7_41");
    // Two paid rolls: the first is stopped with Btn_5, the second is left alone and has to come to
    // rest by itself. The same twelve seconds must be enough for both.
    for (const bool stops : {true, false}) {
        Tap(page + "Btn_4");
        // Long enough for the start to be over: the state has to be Roll here, since the panel
        // pushed below is meant to interrupt a wheel at full turn.
        Advance(3.5);
        ASSERT_EQ(disc.State(), State::Roll);
        EXPECT_TRUE(menu.IsPlaying());
        EXPECT_FALSE(Need(page + "Btn_7").Need<Button>().Usable());
        SceneManager::GetInstance().PushUIPanel("Activity/CommonTipMenu", {CommonTip("提示", {"……"})});  // something comes and goes above it
        Advance(0.5);
        SceneManager::GetInstance().PopUIPanel();
        Advance(0.5);
        ASSERT_EQ(disc.State(), State::Roll);
        const auto tiles = Mine().GetTurntableServerData(1)->normalTableList;
        if (stops) Tap(page + "Btn_5");
        Advance(12);
        EXPECT_EQ(disc.State(), State::Normal);
        EXPECT_TRUE(SeeRewards());
        EXPECT_FALSE(menu.IsPlaying());
    }
    // Two rolls, two tickets. Neither the panel in between nor the missing stop may change the
    // price.
    EXPECT_EQ(Has("7_41"), tickets - 2);
    Tap(page + "Btn_2");                          // for nothing
    Advance(1);
    // The trial is started with the same button as a paid roll. What tells them apart is the
    // outcome: no reward menu and the same number of tickets as before it.
    Tap(page + "Btn_4");
    Advance(16);
    EXPECT_FALSE(SeeRewards());
    EXPECT_EQ(Has("7_41"), tickets - 2);
    // Going to another page and back is what resets the trial; the button must then carry its
    // first label again.
    menu.TryOpenActivityByActivityID("101");
    menu.TryOpenActivityByActivityID("118");
    EXPECT_EQ(Need(page + "Btn_2/Text").Need<Text>().GetText(), "免费试玩") << "the trial has ended";
}

TEST_F(ActivityGamesTest, AfterATrialOverMidnightTheNewDaysGiftWaits) {
    // The text is turned into seconds and the clock wants milliseconds. It is set before Login so
    // that the session begins on the old day, ten seconds before midnight.
    Time::UseManualClock(DateUtils::GetTimeStampFromString("2026-06-10 23:59:50") * 1000);
    Login();
    const std::string page = Open("118") + "ActivityTurntableType_1/", gift = page + "DailyRwd/Day_0";
    // The old day's gift is taken first. Its mark proves that, and without it the missing mark at
    // the end would say nothing about the new day.
    Tap(gift);
    EXPECT_TRUE(SeeRewards());
    EXPECT_TRUE(Shown(gift + "/Mark"));
    Tap(page + "Btn_2");
    Advance(1);
    Tap(page + "Btn_4");
    // Opening the page, closing the rewards and starting the trial use up about six of the ten
    // seconds, so midnight passes while the wheel is turning. The page has to catch up with the
    // date once the trial is over.
    Advance(25);
    EXPECT_FALSE(Shown(gift + "/Mark"));
}

TEST_F(ActivityGamesTest, AfterARewardThatIsOwnedAlreadyTheWheelIsFreeHoweverItsBoxIsClosed) {
    Login();
    const std::string box = "CommonMSGBox/";
    // Each way is the rest of a path below the box: its one button, or a spot on the background
    // 400 to the left of the centre.
    for (const std::string way : {"ButtonTypeList/ButtonType_1/BtnDone", "BG -400 0"}) {
        const auto& wheel = Table<ActivityLoader>().allTurntableActivityDataDic.at(1);
        server->For("10001", [&](Json& account) {  // only what the player has lies on it
            Json& pages = account.at("pages");
            Json laid = Json::array();
            // Adds one tile for each place of the wheel, in the order of tableTypeList, because
            // the list of tiles is matched to the places by position. For each size the first
            // reward with a collectType is taken, so wherever the wheel stops it meets something
            // owned.
            for (const TurntableTileType size : wheel.tableTypeList)
                for (const auto& [index, reward] : wheel.allTurntableRwdDataDic.at(size))
                    if (reward.collectType != 0) {
                        const Item& piece = *reward.rewardItems.front().GetRwdItem();
                        // Fills up to the maximum instead of adding it. With a maximum of 1 and
                        // none owned this adds 1; when the same size comes round again the
                        // difference is 0.
                        ChangeItem(pages, reward.rewardItems.front().rewardItemID, piece.maxCount - Owned(pages, reward.rewardItems.front().rewardItemID));
                        laid.push(std::to_string(index) + "#0");
                        break;
                    }
            pages.at("activities").at("wheels").at("1").set("tiles", laid);
        });
        // The client still knows the old bag and the old tiles. It must start again and log in to
        // see the edited account, and this happens once for each way of closing the box.
        RelaunchAtServer();
        Login();
        const std::string page = Open("118") + "ActivityTurntableType_1/";
        Tap(page + "Btn_4");
        Advance(3.5);
        Tap(page + "Btn_5");
        Advance(12);
        // The box stands before the rewards do. It has no button to cancel, so both ways of
        // closing it must lead on to the reward menu and leave Btn_4 usable.
        ASSERT_TRUE(Shown(box + "Board")) << way;
        EXPECT_FALSE(Shown(box + "ButtonTypeList/ButtonType_1/BtnCancle"));
        Tap(box + way);
        EXPECT_TRUE(SeeRewards()) << way;
        EXPECT_TRUE(Need(page + "Btn_4").Need<Button>().Usable()) << way;
    }
}

TEST_F(ActivityGamesTest, TheRollThatIsPromisedToBringSomethingNewDoesWhereverTheWheelStops) {
    Login();
    // A copy, not a reference as elsewhere: it is used again after the relaunch, and so doesn't
    // depend on the table staying as it is. The pointers from Collectables are followed while the
    // copy lives.
    const TurntableActivityData wheel = Table<ActivityLoader>().allTurntableActivityDataDic.at(1);
    const std::string last = wheel.Collectables().back()->rewardItems.front().rewardItemID;  // a big one: eight tiles are smaller
    server->For("10001", [&](Json& account) {
        Json& pages = account.at("pages");
        // One of each missing collectible is added except the last, so a single reward is left
        // that can count as new. Pieces owned already are left alone.
        for (const TurntableRwdData* reward : wheel.Collectables())
            if (const std::string& piece = reward->rewardItems.front().rewardItemID; piece != last && Owned(pages, piece) == 0) ChangeItem(pages, piece, 1);
        // The countdown is set to its final step, which makes the very next roll the promised one.
        pages.at("activities").at("wheels").at("1").set("left", 1);
    });
    RelaunchAtServer();
    Login();
    int state = 0;
    // The position of the first small place. The missing piece is no small one, so stopping here
    // tests that the promise wins over the place.
    const auto small = std::ranges::find(wheel.tableTypeList, TurntableTileType::Small) - wheel.tableTypeList.begin();
    // The page is left out so that the place can be chosen. The ticket is used first and the
    // reward asked for after it, and state stays 0 unless the success callback runs.
    Data<ItemPlayerData>().UseItem(wheel.costItem.rewardItemID, wheel.costItem.rewardItemNum, ItemUsage::Turntable, &listener, nullptr);
    Mine().ReqGetTurntableRwd(1, static_cast<int>(small), {&listener, [&](const Json& reply) { state = reply["state"].i32(); }}, nullptr);
    Advance(1);
    EXPECT_EQ(state, 1);
    EXPECT_EQ(Has(last), 1);
    const std::string page = Open("118") + "ActivityTurntableType_1/";
    EXPECT_FALSE(Shown(page + "RewardCountTip")) << "nothing is missing any more";
}

TEST_F(ActivityGamesTest, ATicketWhoseWheelNeverStoppedComesBack) {
    Login();
    // The tiles serve as a sign of whether the server has booked the roll, read from the account
    // itself because the client may be gone at that moment.
    const auto tiles = [this] { return server->Account("10001")->at("pages")["activities"]["wheels"]["1"]["tiles"].dump(); };  // laid anew after each roll
    const int tickets = Has("7_41");
    std::string before;
    const auto roll = [&] {
        const std::string page = Open("118") + "ActivityTurntableType_1/";
        // Read inside the roll, after the page has opened and before Btn_4, so that each run
        // compares with the tiles it started from.
        before = tiles();
        Tap(page + "Btn_4");
        Advance(3.5);
        Tap(page + "Btn_5");
        Advance(12);
    };
    // Two outcomes are right: same tiles and all tickets, or new tiles and one ticket less. A
    // ticket gone without new tiles, or new tiles for nothing, fails.
    AtEachKill(roll, [&] { EXPECT_EQ(Has("7_41"), tiles() == before ? tickets : tickets - 1); });
    // Makes sure that a roll did get through in the end; otherwise the check above could pass with
    // nothing ever booked.
    EXPECT_NE(tiles(), before);
}

TEST_F(ActivityGamesTest, TheLastBalloonLetsItsGiftFall) {
    Login();
    std::string others;
    // Marks every tile above 3 as opened, joined by underscores: tiles 4, 5 and 6 become "4_5_6".
    // Tiles 1 to 3, the first bunch, are then the last ones left.
    for (const auto& [tile, data] : Table<ActivityLoader>().allActivityMiniGameDic.at(1).allTileDataDic)
        if (tile > 3) others += (others.empty() ? "" : "_") + std::to_string(tile);
    server->Account("10001")->at("pages").at("activities").at("tiles").set("1", others);
    RelaunchAtServer();
    Login();
    const std::string page = Open("116") + "ActivityMiniGame_1/", bunch = page + "GiftList/Gift_1";
    const int darts = Has("7_45"), crystals = Has("2_2");
    const char* places[] = {"-12 34", "-6 35", "0 36"};  // they lean to the sides
    for (int balloon = 1; balloon <= 3; ++balloon) {
        ASSERT_TRUE(Shown(bunch));
        // The two numbers after the path shift the tap from the middle of the ball, so each
        // balloon is hit where it is drawn.
        Tap(bunch + "/BallSpineList/BallObj_" + std::to_string(balloon) + "/Ball " + places[balloon - 1]);
        Advance(1);
        // Looks at the first two balloons. With the third one the whole bunch goes, and that is
        // checked once the gift has fallen.
        EXPECT_FALSE(Shown(bunch + "/BallSpineList/BallObj_" + std::to_string(balloon)) && balloon < 3);
    }
    EXPECT_FALSE(Shown(page + "AllDone")) << "it still falls";
    Advance(1);
    EXPECT_TRUE(SeeRewards());
    EXPECT_FALSE(Shown(bunch));
    EXPECT_TRUE(Shown(page + "AllDone"));
    // Three balloons for four darts, since one of them costs two. The gift is both things: 20 of
    // 2_2 and one 6_281.
    EXPECT_EQ(Has("7_45"), darts - 4);
    EXPECT_EQ(Has("2_2"), crystals + 20);
    EXPECT_EQ(Has("6_281"), 1);
}

TEST_F(ActivityGamesTest, AVoteIsCountedAndPaysForEachItem) {
    Login();
    const std::string page = Open("104") + "ActivityVoteType_1/";
    const int votes = Mine().GetVoteServerData(1)->Votes(VoteSide::Right), stamps = Has("7_52");
    Tap(page + "VoteRight/Icon");
    Advance(1);
    // The menu begins with one item, so two taps make three. They are worth 10 votes each, hence
    // 30 more on the bar, and one stamp each.
    for (int i = 0; i < 2; ++i) {
        Tap("ActivityVoteDoneMenu/Content/Item_1/AddBtn");
        Advance(0.6);
    }
    Tap("ActivityVoteDoneMenu/Content/DoneBtn");
    Advance(1);
    EXPECT_TRUE(SeeRewards());
    EXPECT_FALSE(Shown("ActivityVoteDoneMenu"));
    EXPECT_EQ(Need(page + "ProgressBar/RightCount").Need<Text>().GetText(), std::to_string(votes + 30));
    EXPECT_EQ(Has("7_52"), stamps + 3);
    // The name is changed on the client before the ranks are asked for, so finding it there shows
    // that the list was fetched again and not kept from before.
    Data<SocialPlayerData>().nickName = "新名字";
    Mine().ReqVoteToCharacter(1, {});              // as the page asks when it opens
    Mine().ReqVoteNewRank(1);
    Advance(1);
    EXPECT_TRUE(std::ranges::count(Mine().GetVoteServerData(1)->allRankDataDic.at(VoteSide::Right).allPlayerDataDic, "新名字", &VoteRankPlayerData::playerName));

    Tap(page + "ConversionBtn");                  // and the stamps buy something
    Advance(1);
    Need("ActivityVoteConvertMenu/Content/ItemView").Need<ScrollView>().content->Child(0).Need<Button>("Btn").Press();
    EXPECT_TRUE(SeeRewards());
    EXPECT_EQ(Has("6_212"), 1);
    // Three stamps came in and the purchase took 30: 3 - 30 = -27 against the number at the start.
    EXPECT_EQ(Has("7_52"), stamps - 27);
    Tap("ActivityVoteConvertMenu/Content/Close");
    Advance(1);

    Tap("ActivityMenu/ReturnBtn");
    Advance(1);
    const std::string over = Open("206", 2) + "ActivityVoteType_3/";
    // This vote is over, so the tap brings a line of text in place of the voting menu.
    Tap(over + "VoteLeft/Icon");
    Advance(0.6);
    EXPECT_EQ(LineTip(), "投票活动已经结束咯，敬请期待下一期活动");
}

TEST_F(ActivityGamesTest, ACountStaysWithinWhatThePlayerHolds) {
    // The control is built from markup without a login. It finds its parts by these names, so they
    // have to match what CountControl looks for.
    GameObject& page = OpenPage(R"(<CountControl size="400 100"><Button name="AddBtn" size="50 50" at="150 0"/><Button name="SubBtn" size="50 50" at="-150 0"/>
        <Slider name="CountSlider" size="100 20"/><Text name="NowCount"/><Text name="MaxCount"/></CountControl>)");
    auto& count = page.Need<CountControl>();
    const auto drag = [&](float part) {
        page.Need<Slider>("CountSlider").Set(part);
        return count.Count();
    };
    // Of 7, half would be 3.5, and the fraction is dropped. The far left gives 1 and not 0, and at
    // either end the button that would go further is switched off.
    count.Show(7, 1, 1);
    EXPECT_EQ(drag(0.5f), 3);
    EXPECT_EQ(drag(1), 7);
    EXPECT_FALSE(page.Need<Button>("AddBtn").interactable);
    EXPECT_EQ(drag(0), 1);
    EXPECT_FALSE(page.Need<Button>("SubBtn").interactable);
    PointerEvent press;
    // The press goes to the trigger itself and is never released, as if a finger stayed down.
    // Counting has to speed up from one step to the limit and let go there by itself.
    page.Need<PointerTrigger>("AddBtn").OnPointerDown(press);
    Advance(0.5);
    EXPECT_EQ(count.Count(), 1) << "a short press is one tap";
    Advance(2);
    EXPECT_EQ(count.Count(), 7);
    EXPECT_FALSE(count.IsHeld());
}

TEST_F(ActivityGamesTest, RewardsOfAScoreAreClaimedOneAfterTheOther) {
    Login();
    // Added before the page is opened, because the cards show what a reward would bring at that
    // moment: for a piece already owned it is the amount given in its place.
    Data<ItemPlayerData>().AddItem("6_202", 1, ItemUsage::Debug, &listener);
    Advance(0.5);
    const std::string page = Open("114") + "ActivitySpecialLineType_0/RwdListMenu/Viewport/Content/Cards/";
    EXPECT_EQ(Need(page + "11/Card/ItemNum").Need<Text>().GetText(), "30") << "the twelfth one is in the bag already";
    const int gold = Has("2_1"), fish = Has("5_12");
    // Cards count from 0. Tapping card 1 claims card 0 first, which is the gold; the second tap on
    // the same card then brings its own reward, the six 5_12.
    Tap(page + "1/Card");                         // the first one waits before it
    EXPECT_TRUE(SeeRewards());
    EXPECT_EQ(Has("2_1"), gold + 400);
    Tap(page + "1/Card");
    EXPECT_TRUE(SeeRewards());
    EXPECT_EQ(Has("5_12"), fish + 6);
    Tap(page + "2/Card");
    Advance(1);
    EXPECT_TRUE(Shown("CommonItemInfoView")) << "a locked one tells what it is";
    SceneManager::GetInstance().PopUIPanel();
    Advance(1);
    Tap("ActivityMenu/ReturnBtn");
    Advance(1);
    EXPECT_FALSE(Shown("ActivityMenu"));
}
