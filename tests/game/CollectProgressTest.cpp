// The way through the chapters of the collect game: what is open, bought and paid, here and on the server.
#include <set>

#include "core/ClientMessageConst.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "net/KbeConfigConst.h"
#include "support/ServerGame.h"

using enum CollectType;

// Follows the player's progress from the written form of a level up to the requests that win
// levels, buy pages and take rewards. A request is sent with two callbacks that only count, one
// for success and one for refusal, and Advance lets the reply arrive before the counts are read.
// Many tests send the same request twice, or send it too early, and expect the server to refuse
// it. Where a test needs a certain point in the game, the stored account is rewritten after the
// login and fetched again.
TEST(CollectGameLevelTest, ReadsAndWritesItsForms) {
    EXPECT_EQ(CollectGameLevel("3_7"), CollectGameLevel(Main, 3, 7));
    // With three numbers the first is the type, 2 being Challenge_Normal; with two numbers the
    // type is Main.
    EXPECT_EQ(CollectGameLevel("2_3_7"), CollectGameLevel(Challenge_Normal, 3, 7));
    for (const char* none : {"3", "1_2_3_4", ""}) EXPECT_FALSE(CollectGameLevel(none)) << none;
    EXPECT_EQ(CollectGameLevel(Activity, 1, 3).GetHelpDescribe(), "周三挑战关卡");
    // The page is compared before the level, so 2-9 comes before 3-1 although 9 is greater than 1.
    EXPECT_LT(CollectGameLevel(Main, 2, 9), CollectGameLevel(Main, 3, 1));
    EXPECT_FALSE(CollectGameLevel(Main, 3, 1) < CollectGameLevel(Challenge_Normal, 3, 2)) << "of two sequences: no order";
}

// The test framework builds a new fixture for each test, so both counters start at zero. They add
// up over a whole test: a later expectation includes the refusals that came before it.
class CollectProgressTest : public ServerGame {
protected:
    CollectProgressTest() { account = "new"; }
    static CollectGamePlayerData& Progress() { return Data<CollectGamePlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    // Puts the stored account at a level with the given page records. Call it after Login, because
    // it changes an existing account and refreshes the running session. It replaces the whole list
    // of pages, so a page that isn't given counts as not bought.
    void At(const std::string& level, const std::vector<std::string>& pages) {  // the account's
        Json& main = server->Account(KbeConfigConst::playerID)->at("pages").at("2").at("collectGamePlayerData").at("main");
        Json records = Json::array();
        for (const std::string& page : pages) records.push(page);
        main.set("currentLevel", level).set("pageDataList", records);
        Session().RefreshSnapshot();
        Advance(0.5);
    }
    // The reply's content is ignored. The counter is held by reference and has to live until the
    // reply has come.
    ReplyCall Count(int& counter) {
        return [&counter](const Json&) { ++counter; };
    }
    int done = 0, refused = 0;
};

TEST_F(CollectProgressTest, WinningTheNewestLevelOpensTheNextOnce) {
    Login();
    int told = 0;
    QEventSystem::GetInstance().Register(ClientMessageConst::Key_5724_OnCollectGameModify, &listener, [&](int, const Json& message) {
        // Page and level are put into one number: page 1 and level 2 give 1 * 100 + 2 = 102.
        told = message["unlockPageID"].i32() * 100 + message["unlockLevelID"].i32();
    });
    EXPECT_FALSE(Progress().CheckPassLevel({Main, 1, 1}));
    // The hint for a locked level names the level before it, the one that has to be won.
    EXPECT_EQ(Progress().GetLockDescribe({Main, 1, 2}), "完成关卡1解锁");
    for (int i = 0; i < 2; ++i) {                       // the second time it is old news
        Progress().ReqPassMainLv(1, 1, &listener, Count(done), Count(refused));
        Advance(0.5);
    }
    EXPECT_EQ(std::pair(done, refused), std::pair(1, 1));
    EXPECT_EQ(told, 102);
    EXPECT_TRUE(Progress().CheckPassLevel({Main, 1, 1}));
    EXPECT_EQ(Progress().GetLatestUnlockLevel(Main), CollectGameLevel(Main, 1, 2));
}

TEST_F(CollectProgressTest, APageIsBoughtAfterTheOneBefore) {
    Login();
    At("1_15", {"1#1_15#0_0_0"});
    Data<ItemPlayerData>().AddItem("2_1", 5000, ItemUsage::Debug, &listener);
    Advance(0.5);
    // Read after the item has arrived, so the difference at the end is the price of the page
    // alone.
    const int gold = Gold();
    Progress().ReqUnlockPage(2, &listener, Count(done), Count(refused));
    Advance(0.5);
    EXPECT_EQ(refused, 1) << "page 1 isn't over";

    // Level 15 is the last of page 1. Winning it ends the page, which opens the first challenge
    // there but leaves page 2 to be bought.
    Progress().ReqPassMainLv(1, 15, &listener);
    Advance(0.5);
    EXPECT_TRUE(Progress().CheckPassPage(Main, 1));
    EXPECT_FALSE(Progress().CheckLevelUnlock({Main, 2, 1})) << "reached, but not bought";
    EXPECT_TRUE(Progress().CheckLevelUnlock({Challenge_Normal, 1, 1}));
    // The red dots are worked out by this call; the key for page 2 is looked up only after it.
    Progress().CheckCollectGamePageRD();
    EXPECT_TRUE(MessageManager::GetInstance().CheckRedDotMessageKey(RD_9(Main, 2)));
    Progress().ReqPassMainLv(2, 1, &listener, Count(done), Count(refused));
    Advance(0.5);
    EXPECT_EQ(refused, 2) << "nor can it be won";

    Progress().ReqUnlockPage(2, &listener, Count(done), Count(refused));
    Advance(0.5);
    // The first success of this test, after two refusals, and it costs 2000 gold.
    EXPECT_EQ(std::pair(done, gold - Gold()), std::pair(1, 2000));
    EXPECT_EQ(Progress().GetLatestUnlockLevel(Main), CollectGameLevel(Main, 2, 1));
}

TEST_F(CollectProgressTest, ThePageRewardIsPaidOnce) {
    Login();
    At("2_1", {"1#2_1#0_0_0"});
    // The state of a page's reward: 0 waits to be taken, 1 has been taken, and -1 means there is
    // none to take, as the levels aren't finished.
    EXPECT_EQ(Progress().CheckPageRDWithCollectType(Main, 1), 0);
    EXPECT_EQ(Progress().CheckPageRDWithCollectType(Challenge_Normal, 1), -1);
    EXPECT_EQ(Progress().CheckPageRDWithCollectType(Challenge_Hard, 1), -1) << "it has no levels";
    // A reference to the live data, so the amount read further down includes the reward.
    const auto& bag = Data<ItemPlayerData>();
    for (int i = 0; i < 2; ++i) {
        Progress().ReqPassRwdLv(1, CollectChallengeType::Easy, &listener, Count(done), Count(refused));
        Advance(0.5);
    }
    EXPECT_EQ(std::pair(done, refused), std::pair(1, 1));
    EXPECT_EQ(bag.GetItemAmount("17_3"), 1);
    EXPECT_EQ(Progress().CheckPageRDWithCollectType(Main, 1), 1);
}

TEST_F(CollectProgressTest, ChallengesOpenOneAfterTheOther) {
    Login();
    At("2_1", {"1#2_1#1_0_0"});
    // Challenge 2 is asked for while challenge 1 isn't won yet, which gives the single refusal.
    // The loop then goes in order, and its five requests succeed.
    Progress().ReqPassChallengeLv({Challenge_Normal, 1, 2}, &listener, nullptr, Count(refused));
    for (int level = 1; level <= 5; ++level) {
        Progress().ReqPassChallengeLv({Challenge_Normal, 1, level}, &listener, Count(done), Count(refused));
        Advance(0.3);
    }
    EXPECT_EQ(std::pair(done, refused), std::pair(5, 1));
    EXPECT_EQ(Progress().GetLevelCollectStar(Challenge_Normal, 1), 5);
    // The first flag of the record, set above, marks the easy reward as taken, and five won
    // challenges must not clear it.
    EXPECT_TRUE(Progress().CheckGetPageReward(Main, 1)) << "what was taken stays taken";
}

TEST_F(CollectProgressTest, ThreeDailyLevelsCanBeWonADay) {
    Login();
    // Three entries are allowed, so the fourth gives the one refusal and the count stays at 0
    // without going below.
    for (int i = 0; i < 4; ++i) {
        Progress().ReqEnterActivity(&listener, Count(done), Count(refused));
        Advance(0.3);
    }
    EXPECT_EQ(std::pair(done, refused), std::pair(3, 1));
    EXPECT_EQ(Progress().leftActivityCount, 0);
    Progress().ResetDayilyData();
    EXPECT_EQ(Progress().leftActivityCount, 3);
}

TEST_F(CollectProgressTest, EachWeekdayHasItsLevel) {
    Login();
    auto& tables = Table<CollectGameLoader>();
    // Builds the table of the week's levels, from which the current one is read below.
    tables.SetWeekLevelDataDic();
    std::set<int> played;
    for (int day = 0; day < 7; ++day) {
        const BaseCollectLevelData* level = tables.GetCurrentWeekLevelData();
        ASSERT_TRUE(level);
        EXPECT_TRUE(Progress().CheckLevelUnlock(level->collectGameLevel));
        played.insert(level->levelID);
        for (const auto& [other, row] : tables.GetWeekLevelDataDic())
            if (row != level) EXPECT_FALSE(Progress().CheckLevelUnlock(row->collectGameLevel));
        // The shift counts from the real date and isn't added to the one before, so the passes run
        // over the days 0 to 6 from today. The refresh brings the session onto the new date.
        GameTimeManager::DeltaDays = day + 1;
        Session().RefreshSnapshot();
        Advance(0.5);
    }
    // The shift is static and would otherwise move the date for the tests that follow.
    GameTimeManager::DeltaDays = 0;
    EXPECT_EQ(played.size(), 7u);
}
