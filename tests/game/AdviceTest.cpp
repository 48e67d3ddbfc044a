// The small acts in which the cats give advice: when they begin, how they end, and what the server hears of them.
#include "core/SceneManager.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/PlayerTempData.h"
#include "game/tutorial/TutorialManager.h"
#include "support/ServerGame.h"

// An act is started with Begin and played on with GoOnTo, which taps its way through the pages.
// The tests then compare three places: the player's store, the managers in the client and the
// record on the server.
class AdviceTest : public ServerGame {
protected:
    static TutorialManager& Tutorial() { return Manager<TutorialManager>(); }
    static NewStoryManager& Stories() { return Manager<NewStoryManager>(); }
    static int Snacks() { return Data<ItemPlayerData>().GetItemAmount("5_12"); }
    // The server's own copy of the progress, which shows what has really arrived there.
    Json& Record() { return server->Account("10001")->at("pages").at("1").at("tutorialPlayerData"); }

    // The scene is paused only if an act has begun; at a moment that has none, it is left as it
    // is.
    bool Begin(StoryBeginMark moment) {
        const bool begun = Tutorial().CheckActToPlay(moment);
        if (begun) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        return begun;
    }
    // Until something stands there, or for a minute.
    void GoOnTo(const std::string& path) {
        // 120 rounds of half a second. Next is tapped only while it shows, since some pages wait
        // for an answer instead.
        for (int i = 0; i < 120 && !Shown(path); ++i) {
            if (Shown("TutorialMenu/Next")) Tap("TutorialMenu/Next");
            Advance(0.5);
        }
        EXPECT_TRUE(Shown(path)) << path;
    }
    // The reward page can be there before its Next button, so the button is waited for as well.
    void SkipToReward() {                         // and past it
        ASSERT_TRUE(Begin(StoryBeginMark::BackToLivingRoom));
        GoOnTo("TutorialMenu/SkipButton");
        Tap("TutorialMenu/SkipButton");
        GoOnTo("TutorialMenu/PageParent/Awd");
        while (!Shown("TutorialMenu/Next")) Advance(0.5);
        Tap("TutorialMenu/Next");
    }
    static constexpr const char *right = "TutorialMenu/PageParent/Select/Content/But1", *wrong = "TutorialMenu/PageParent/Select/Content/But2";
};

TEST_F(AdviceTest, AnActBeginsAtItsMomentAsksAgainAndLeadsToTheNext) {
    Login();
    const int before = Snacks();
    EXPECT_FALSE(Begin(StoryBeginMark::AdvEnd));
    ASSERT_TRUE(Begin(StoryBeginMark::BackToLivingRoom));
    GoOnTo(wrong);
    // A wrong answer must lead back to the question, where the right one can still be given.
    Tap(wrong);
    Advance(2);
    GoOnTo(right);
    Tap(right);
    GoOnTo("TutorialMenu/PageParent/Awd");
    for (int i = 0; i < 60 && Stories().CurrentStory() == "1_1"; ++i) {
        if (Shown("TutorialMenu/Next")) Tap("TutorialMenu/Next");
        Advance(0.5);
    }
    EXPECT_EQ(Snacks(), before + 2);
    EXPECT_EQ(Record()["tutorialStep"], Json::array({"1_1"}));
    EXPECT_EQ(Stories().CurrentStory(), "1_2") << "it waits for the same moment";
    EXPECT_TRUE(Shown("TutorialMenu"));

    // From here on, requests of type 301 are refused, and the act must close all the same. After
    // the relaunch the story stands at 1_2: what was done before the refusal is kept.
    server->refuses = [](const Json& request) { return request["type"].i32() == 301; };
    for (int i = 0; i < 120 && Shown("TutorialMenu"); ++i) {
        if (Shown("TutorialMenu/Next")) Tap("TutorialMenu/Next");
        Advance(0.5);
    }
    EXPECT_FALSE(Shown("TutorialMenu")) << "whatever the server says, the player goes on";
    server->refuses = nullptr;
    RelaunchAtServer();
    Login();
    EXPECT_EQ(Tutorial().StoryPeriod, "1_2");
}

TEST_F(AdviceTest, WhoSkipsSeesTheRewardsOnly) {
    Login();
    const int before = Snacks();
    SkipToReward();
    // Either the next act has its turn or nothing is playing any more; both mean that 1_1 is over.
    EXPECT_FALSE(Stories().CurrentStory() == "1_1" && Stories().isPlayingStory);
    Advance(1);
    EXPECT_EQ(Snacks(), before + 2);
}

TEST_F(AdviceTest, AnActIsDoneTogetherWithItsReward) {
    Login();
    const int before = Snacks();
    const auto skip = [this] {
        SkipToReward();
        Advance(1);
    };
    // At each cut there are two valid states: the act is done and there are two more snacks, or
    // neither has happened.
    AtEachKill(skip, [&] { EXPECT_EQ(Snacks(), before + (Tutorial().CheckStoryDone("1_1") ? 2 : 0)); });
    EXPECT_TRUE(Tutorial().CheckStoryDone("1_1"));
}

TEST_F(AdviceTest, TheServerHearsOfAnActOnce) {
    Login();
    EXPECT_TRUE(Tutorial().AddDoneStory("1_1"));
    // The repeat is turned down, so the record below holds 1_1 a single time.
    EXPECT_FALSE(Tutorial().AddDoneStory("1_1"));
    Advance(1);
    EXPECT_EQ(Record()["tutorialStep"], Json::array({"1_1"}));
    EXPECT_EQ(Tutorial().StoryPeriod, "1_2");
    EXPECT_EQ(Tutorial().DoneStoryPeriod, Data<PlayerTempData>().DoneStoryPeriod);
}

TEST_F(AdviceTest, ATableTellsTheLastActOfEachChapter) {
    StoryLoader table;
    const auto row = [](const char* id, int mark) { return Json::object({{"refId", id}, {"BeginMark", mark}, {"BeginLP", "1_1"}}); };
    // Announced before loading, because the row with the id x is reported while the table is read.
    ExpectError("table StorySetting, row c");
    table.LoadGameObjectData(Json::object({{"a", row("1_1", 0)}, {"b", row("1_3", 6)}, {"c", row("x", 1)}, {"d", row("1_2", 5)}, {"e", row("3_1", 1)}}));
    // One entry per chapter, empty for chapter 2, which has no rows. The highest act counts and
    // not the last row: 1_2 stands after 1_3 in the table.
    EXPECT_EQ(table.getAllLastStoryRefId(), (std::vector<std::string>{"1_3", "", "3_1"}));
    EXPECT_EQ(table.GetStory("1_1")->BeginMark, StoryBeginMark::BackToLivingRoom);
    EXPECT_EQ(table.GetStory("1_3")->BeginMark, StoryBeginMark::BackToLivingRoom);
    EXPECT_EQ(table.GetStory("1_2")->BeginMark, StoryBeginMark::Special);
    // Four of the five rows, as the unreadable one is left out.
    EXPECT_EQ(table.GetCurrentLevelStoryInfo("1_1").size(), 4u);
}

TEST_F(AdviceTest, ComesInTheHallToThoseWhoHaveDoneTheFirstTasks) {
    Login();
    SceneManager::GetInstance().PushUIPanel("NewIndoor/NewUIIndoorMenu");
    Advance(3);
    EXPECT_FALSE(Shown("TutorialMenu")) << "who knows the game needs none";
    Json& pages = server->Account("10001")->at("pages");
    // Turns the account into one that is just far enough for the advice. The changes are made on
    // the server, so they reach the client with the relaunch and login below.
    pages.at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_4");
    pages.at("3").at("storyPlayerData").set("storyVersion", 0);
    pages.at("3").at("newPlayerTaskPlayerData").set("lastCompleteTaskIndex", 10);
    RelaunchAtServer();
    Login();
    SceneManager::GetInstance().PushUIPanel("NewIndoor/NewUIIndoorMenu");
    Advance(3);
    EXPECT_TRUE(Shown("TutorialMenu"));
    EXPECT_EQ(Stories().CurrentStory(), "1_1");
}
