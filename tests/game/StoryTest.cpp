// The story as a new player meets it: acts begin by themselves, unlock what they say, and count once.
#include <set>

#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "game/fame/FamePlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "game/story/BranchPlayerData.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/story/PlayerStoryData.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "support/ServerGame.h"
#include "ui/menus/UIManager.h"

// Plays the story through its real windows on a new or prepared account, and compares what the
// game believes with what the server has recorded. EnterHotel logs in and gives the story time to
// begin by itself, Begin starts an act by its trigger, and Play taps on until the act ends or a
// condition stops it. Record() is the server's side, while Progress() and Tasks() are the game's.
// The tests break in between the two with refused requests, dropped connections, relaunches and
// edited accounts, and expect the next login to bring both sides together.
class StoryTest : public ServerGame {
protected:
    // Set in the constructor, because the test framework runs it before SetUp.
    StoryTest() { account = "first"; }
    static NewStoryManager& Stories() { return Manager<NewStoryManager>(); }
    static PlayerStoryData& Progress() { return Data<PlayerStoryData>(); }
    static NewPlayerTaskPlayerData& Tasks() { return Data<NewPlayerTaskPlayerData>(); }
    static int Gold() { return Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Gold); }
    // A reference into the server's account, which must exist, so a login comes first. Tests that
    // write to it relaunch afterwards, so that the game reads the change.
    Json& Record() { return server->Account("10001")->at("pages").at("3").at("storyPlayerData"); }

    void EnterHotel() {
        Login();
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(3);
    }
    // Taps whatever leads on, until the act has ended, or as long as `going` says.
    void Play(const std::function<bool()>& going = [] { return true; }) {
        // Ends after 400 rounds of half a second, so an act that hangs leaves isPlayingStory true
        // instead of blocking the run. `going` is asked before each tap, so a window that a test
        // waits for is still untouched when Play returns.
        for (int second = 0; second < 400 && Stories().isPlayingStory && going(); ++second) {
            if (Shown("NewStoryMenu/Next")) Tap("NewStoryMenu/Next");
            else if (Shown("NewStoryMenu/PageParent/Select")) Tap("NewStoryMenu/PageParent/Select/Content/But1");
            else if (Shown("TutorialHand")) Stories().GoNext();  // FirstHourTest does what it wants
            else if (Shown("CommonShowRwdMenu")) Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();  // its middle lies below the cards
            else if (Shown("NewStoryMenu/PageParent/OpenTask")) Tap("NewStoryMenu/PageParent/OpenTask/BlackBG");
            else if (Shown("NewStoryMenu/PageParent/CompleteTask")) Tap("NewStoryMenu/PageParent/CompleteTask/BlackBG");
            else if (Shown("SetNameMenu/Content/Board/BtnList/DoneBtn")) Tap("SetNameMenu/Content/Board/BtnList/DoneBtn");
            else if (Shown("SetNickNameMenu/Content/Board/BtnList/DoneBtn")) Tap("SetNickNameMenu/Content/Board/BtnList/DoneBtn");
            // One tap at most in each round, then time for the next window to come up.
            Advance(0.5);
        }
    }
    bool Begin(const std::string& trigger) {
        const bool begun = Stories().CheckAndInitStory(trigger);
        // The scene is paused only if an act has begun. Tests that call InitStory themselves have
        // to do this step on their own.
        if (begun) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        return begun;
    }
};

TEST_F(StoryTest, TheFirstMorningBeginsByItselfAndOpensTheHall) {
    EnterHotel();
    ASSERT_TRUE(Stories().isPlayingStory);
    EXPECT_EQ(Stories().CurrentStory(), "50_1");
    // Asked before Play, since it is the act itself that opens this menu. The same question is
    // answered the other way below.
    EXPECT_FALSE(NewStoryLoader::CheckIsFuncUnlockWithKey("NewIndoor/NewUIIndoorMenu"));
    EXPECT_FALSE(Shown("HotelMenu/BtnList/GoCollectBtn"));
    Play();
    // The last requests of the act need a moment to reach the server before its record is read.
    Advance(1);
    EXPECT_FALSE(Data<RoomsData>().HotelName.empty());
    EXPECT_TRUE(NewStoryLoader::CheckIsFuncUnlockWithKey("NewIndoor/NewUIIndoorMenu"));
    // Compared as whole lists, so an act counted twice or a function unlocked too early would fail
    // as well.
    EXPECT_EQ(Record()["storyStep"], Json::array({"50_1"}));
    EXPECT_EQ(Record()["unlockFuncs"], Json::array({"1_4"}));

    RelaunchAtServer();                            // it doesn't come twice
    EnterHotel();
    EXPECT_FALSE(Stories().isPlayingStory);
    EXPECT_TRUE(NewStoryLoader::CheckIsFuncUnlockWithKey("NewIndoor/NewUIIndoorMenu"));
}

TEST_F(StoryTest, EachTapOfAQuickReaderLeadsOn) {
    EnterHotel();
    ASSERT_TRUE(Stories().isPlayingStory);
    // `meant` counts taps that landed on a button leading on, `heard` the clicks which those
    // buttons reported. A tap swallowed by an animation or by another window makes them differ.
    int meant = 0, heard = 0;
    std::set<const GameObject*> known;
    for (int tap = 0; tap < 25; ++tap) {
        // Looks up beforehand what the tap in the middle of the screen will hit, because the tap
        // may change the windows.
        const GameObject* taker = Pointer::TakesTap(Pointer::ObjectUnder({}));
        const bool leadsOn = taker && (taker->name == "Next" || taker->name == "SkipBtn");
        // One listener for each button, however often it is met; a second would count the same
        // click twice. It is added before the press, so the first click is heard too.
        if (leadsOn && known.insert(taker).second) taker->Need<Button>().onClick.Add(&listener, [&heard] { ++heard; });
        meant += leadsOn;
        for (const auto kind : {PointerEvent::Kind::Down, PointerEvent::Kind::Up}) Pointer::Feed(0, kind, Screen::FromWorld({}));
        Advance(0.2);
    }
    // Keeps the comparison below from passing with next to no taps.
    EXPECT_GT(meant, 10);
    EXPECT_EQ(heard, meant);
}

TEST_F(StoryTest, WhoQuitsInMidActBeginsItAnewAndGetsItsRewardsOnce) {
    EnterHotel();
    Play();
    ASSERT_TRUE(Begin("6"));
    ASSERT_EQ(Stories().CurrentStory(), "50_4");
    const auto bread = [] { return Data<ItemPlayerData>().GetItemAmount("8_1"); };
    // Stops at the page after the reward. The bread has been shown by then but is not yet owned,
    // because it is given when the act is finished.
    Play([this] { return !Shown("NewStoryMenu/PageParent/UnlockFunc"); });  // past the reward
    EXPECT_EQ(bread(), 0);
    RelaunchAtServer();
    Login();
    // The act was not counted, so the same trigger starts it again, and this time its end brings
    // the ten pieces.
    ASSERT_TRUE(Begin("6"));
    Play();
    Advance(1);
    EXPECT_EQ(bread(), 10);
    EXPECT_FALSE(Begin("6"));

    ASSERT_TRUE(Stories().InitStory("50_4", NewStoryManager::Kind::Main, true));  // from the book: all of it, and nothing is given
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    Play();
    Advance(1);
    EXPECT_EQ(bread(), 10);
}

TEST_F(StoryTest, TheBarsMakeWayForANewButtonAndComeBackWithTheNextLine) {
    EnterHotel();
    Play();
    // Opening this menu is what starts the act here; no Begin is needed.
    SceneManager::GetInstance().PushUIPanel("NewIndoor/NewUIIndoorMenu");
    Advance(2);
    ASSERT_EQ(Stories().CurrentStory(), "50_4");
    Play([this] { return !Shown("NewStoryMenu/PageParent/UnlockFunc"); });
    // The upper bar slides in from above: below 0 it is in the picture, at 0 or higher it is out.
    const auto barIsSeen = [this] { return Need("NewStoryMenu/BlackAni/BlackUp").AnchoredPosition().y < 0; };
    Advance(0.5);
    EXPECT_TRUE(barIsSeen());
    // Together with the half second before, 2.2 seconds have passed since the page appeared. By
    // then the bar must have given way to the new button.
    Advance(1.7);
    EXPECT_FALSE(barIsSeen());
    Picture("new button");
    while (!Shown("NewStoryMenu/PageParent/Talk")) Advance(0.1);
    Advance(1);
    EXPECT_TRUE(barIsSeen());

    // Finds the step that unlocks something in the running act, and through its key the button in
    // question. The act must contain such a step, since the result is dereferenced.
    const auto opened = std::ranges::find_if(Stories().Steps(), [](const auto& step) { return step.second.type == ProgressType::UnlockFunc; });
    const NewStoryUnlockFuncData& door = *Table<NewStoryLoader>().GetUnlockFuncData((*opened).second.funcKey);
    ASSERT_TRUE(door.TryGetButton()->ActiveSelf());
    server->Drop();                                 // what the player has is read anew, and the act isn't done yet
    Advance(5);
    ASSERT_TRUE(Stories().isPlayingStory);
    // Reading the player's data again must not hide a button that the running act has already
    // shown, though the server doesn't know of it yet.
    EXPECT_TRUE(door.TryGetButton()->ActiveSelf());
}

TEST_F(StoryTest, WhatAnEarlierRunLeftHalfDoneIsMendedAtTheNextLogin) {
    EnterHotel();
    Play();
    Advance(1);
    // Refuses two kinds of request, so neither the finished act nor the function it unlocks gets
    // into the record. The game plays on regardless.
    server->refuses = [](const Json& request) { return request["type"].i32() == 1701 || request["type"].i32() == 1703; };
    ASSERT_TRUE(Begin("6"));
    Play();
    Advance(1);
    // The server still knows the first act alone, while the game already counts the second. This
    // is the gap that the next login has to close.
    EXPECT_EQ(Record()["storyStep"].size(), 1u);
    EXPECT_TRUE(Stories().CheckStoryRefId("50_4")) << "the player has seen it";
    // Lifted before the relaunch, or the login couldn't deliver what is missing either.
    server->refuses = nullptr;
    RelaunchAtServer();
    Login();
    Advance(1);
    EXPECT_EQ(Record()["storyStep"], Json::array({"50_1", "50_4", "50_49"}));
    EXPECT_EQ(Record()["unlockFuncs"], Json::array({"1_4", "2_7"}));
}

TEST_F(StoryTest, ATaskPaysOnceHoweverOftenItIsAsked) {
    EnterHotel();
    Play();
    ASSERT_EQ(Tasks().currentTaskIndex, 1);
    EXPECT_TRUE(Shown("HotelMenu/NewPlayerTaskBar/Bar"));
    ASSERT_TRUE(Begin("6"));                       // and 50_2 follows in front of the house
    Play([this] { return !Shown("NewStoryMenu/PageParent/CompleteTask"); });
    const int gold = Gold();
    int refused = 0;
    // Refuses the first request of this kind and lets later ones through. `refused` goes on
    // counting them, so it also shows that the request was made.
    server->refuses = [&refused](const Json& request) { return request["type"].i32() == 3502 && refused++ == 0; };
    // Stops as soon as the refusal has happened, so that gold and task can be looked at before the
    // request is repeated.
    Play([&refused] { return refused == 0; });
    Advance(1);
    EXPECT_EQ(Gold(), gold);
    EXPECT_EQ(Tasks().currentTaskIndex, 1);
    server->Drop();                                // while it is asked again
    Play();
    Advance(1);
    EXPECT_EQ(Gold(), gold + 100);
    EXPECT_EQ(Tasks().lastCompleteTaskIndex, 1);
    EXPECT_EQ(Tasks().currentTaskIndex, 2);

    // Asks for the payment once more, although the next task isn't done. The gold must stay at the
    // single 100.
    Session().ReqCommonMsgWithKey(Json::object({{"type", 3502}}), &listener);
    NewPlayerTaskPlayerData::UpdateTask(NewPlayerTaskTypeEnum::CreateKitchenItem, 2);
    Advance(1);
    EXPECT_EQ(Gold(), gold + 100);
    EXPECT_FALSE(Begin("1")) << "nothing is sold yet";
    // Nine are reported, but the progress is expected to stand at 1: it stops at what the task
    // demands.
    NewPlayerTaskPlayerData::UpdateTask(NewPlayerTaskTypeEnum::SellItem, 9);
    Advance(1);
    EXPECT_EQ(Tasks().currentTaskProgress, 1);
    EXPECT_TRUE(Begin("1"));
}

TEST_F(StoryTest, AServerThatKeepsRefusingATaskDoesNotHoldTheStory) {
    EnterHotel();
    Play();
    ASSERT_TRUE(Begin("6"));
    // Here every request of this kind is refused, not just the first. The story must count its act
    // all the same and leave the task to the next login.
    server->refuses = [](const Json& request) { return request["type"].i32() == 3502; };
    Play([] { return !Stories().CheckStoryRefId("50_2"); });
    EXPECT_TRUE(Stories().CheckStoryRefId("50_2"));
    server->refuses = nullptr;
    RelaunchAtServer();
    Login();
    Advance(1);
    EXPECT_EQ(Tasks().lastCompleteTaskIndex, 1);
    EXPECT_EQ(Tasks().currentTaskIndex, 2);
}

TEST_F(StoryTest, WhatTasksTheStoryHasLeftBehindIsMadeUpForAtTheLogin) {
    // The first login creates the account that is then rewritten.
    Login();
    Json& pages = server->Account("10001")->at("pages");
    // The acts are further along than the tasks, of which the eighth is the last one done. The
    // login has to bring the tasks up to the tenth.
    Record().set("storyStep", Json::array({"50_32", "50_14", "50_15", "50_16"}));
    pages.at("3").at("newPlayerTaskPlayerData").set("currentTaskIndex", 9).set("lastCompleteTaskIndex", 8);
    pages.at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_3");
    // The second login starts from the mended account and must find nothing to do. Were something
    // paid again, the gold would exceed 500.
    for (int login = 0; login < 2; ++login) {
        RelaunchAtServer();
        Login();
        Advance(1);
        EXPECT_EQ(Tasks().lastCompleteTaskIndex, 10);
        // 0 means that no task is left.
        EXPECT_EQ(Tasks().currentTaskIndex, 0);
        EXPECT_TRUE(Data<PlayerCatsData>().CheckCat(8));
        EXPECT_EQ(Data<PlayerCatsData>().GetPiecesCount(8), 0);
        EXPECT_EQ(Gold(), 500);
    }
}

// Whoever closed the game in the middle of it has the dish, but not the act.
TEST_F(StoryTest, AfterACookingLessonThatBrokeOffTheStoryGoesOnInTheSameSession) {
    Login();
    Json& pages = server->Account("10001")->at("pages");
    // 50_21 is missing, though the dish in the kitchen shows that its lesson was completed. The
    // login must conclude the one from the other.
    Record().set("storyStep", Json::array({"50_1", "50_20", "50_35"}));
    pages.at("1").at("kitchenPlayerData").set("itemData", Json::array({"8_1#1"}));
    pages.at("3").at("hotelPlayerData").set("hotelLv", 3);
    RelaunchAtServer();
    Login();
    Advance(1);
    EXPECT_TRUE(Progress().CheckStoryRefId("50_21"));
    // Only the act with proof is made up for. The later ones must not be counted along with it, or
    // their scenes and unlocks would be lost.
    for (const char* later : {"50_24", "50_25", "50_43", "50_46"}) EXPECT_FALSE(Progress().CheckStoryRefId(later)) << later;
    EXPECT_EQ(Record()["storyStep"].items().back().str(), "50_21");
    ASSERT_TRUE(Begin("1"));
    EXPECT_EQ(Stories().CurrentStory(), "50_46") << "it unlocks something, so it is played";
}

TEST_F(StoryTest, PlayersOfANewerVersionHaveEverythingAndNoStory) {
    // Has to be set before the login, which fetches the account.
    server->accountKind = "hour";
    EnterHotel();
    EXPECT_FALSE(Stories().isPlayingStory);
    EXPECT_TRUE(Stories().CheckStoryRefId("50_21"));
    // Having everything doesn't mean a yes to whatever is asked: an act that isn't among those
    // done is still denied.
    EXPECT_FALSE(Stories().CheckStoryRefId("100_1"));
    EXPECT_FALSE(Stories().CheckStoryRefId(""));
    for (const char* key : {"KitchenMenu", "MinesLevelMenu", "LevelUpHotel"}) EXPECT_TRUE(NewStoryLoader::CheckIsFuncUnlockWithKey(key)) << key;
}

TEST_F(StoryTest, AChangeOfTheSceneEndsTheActWithoutCountingIt) {
    EnterHotel();
    ASSERT_TRUE(Stories().isPlayingStory);
    // Takes the window away as a change of scene would. The act must notice this by itself, and
    // since it isn't counted it can begin again.
    GameObject::FindInScenes("NewStoryMenu")->Destroy();
    Advance(0.1);
    EXPECT_FALSE(Stories().isPlayingStory);
    EXPECT_FALSE(Stories().CheckStoryRefId("50_1"));
}

TEST_F(StoryTest, AReplayOfTheOpeningAsksForNoNameAndComesToItsEnd) {
    server->accountKind = "month";
    EnterHotel();
    ASSERT_TRUE(Stories().InitStory("50_1", NewStoryManager::Kind::Main, true));
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    // Play stops either at the end or at the window that asks for a name. That no story is playing
    // afterwards therefore proves both halves of the test's name.
    Play([this] { return !Shown("SetNameMenu"); });
    EXPECT_FALSE(Stories().isPlayingStory);
}

// Who has one already keeps it, without a ticket.
TEST_F(StoryTest, BeforeTheRankingOpensThePlayerGetsANickname) {
    server->accountKind = "month";
    EnterHotel();
    const int tickets = Data<ItemPlayerData>().GetItemAmount("1_9");
    std::string name;
    // The first round gives the name, the second must leave it alone, and the third tries a new
    // one without a ticket.
    for (int i = 0; i < 3; ++i) {
        ASSERT_TRUE(Stories().InitStory("50_37"));
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        if (i == 2) {                              // a proposal that can't be paid ends in the old name
            // After two rounds no ticket has gone, so the first name was free.
            EXPECT_EQ(Data<ItemPlayerData>().GetItemAmount("1_9"), tickets);
            Data<ItemPlayerData>().UseItem("1_9", tickets, ItemUsage::Debug, &listener);
            Play([this] { return !Shown("SetNickNameMenu"); });
            // Proposes another name, which Play then confirms. With all tickets used up it can't
            // be paid for.
            Need("SetNickNameMenu/Content/Board/BtnList/RandomBtn").Need<Button>().Press();
        }
        Play();
        EXPECT_FALSE(Stories().isPlayingStory);
        if (i == 0) name = Data<SocialPlayerData>().nickName;
        EXPECT_FALSE(name.empty());
        EXPECT_EQ(Data<SocialPlayerData>().nickName, name);
    }
}

TEST_F(StoryTest, HasMusicOfItsOwnAndGivesBackThatOfTheScene) {
    const auto music = [] { return FmodSoundManager::GetInstance().PlayingBgm(); };
    EnterHotel();
    ASSERT_EQ(Stories().CurrentStory(), "50_1");
    EXPECT_EQ(music(), "event:/MainBGM/night");
    // Plays until the music changes, so the test doesn't depend on the number of lines spoken
    // before.
    Play([&music] { return music() == "event:/MainBGM/night"; });
    EXPECT_EQ(music(), "event:/Tutorial/hotelDialog");
    // Breaks the act off in the middle. The scene's music must return then too, not just after a
    // regular end.
    SceneManager::GetInstance().GetCurrentSceneManager()->PopTutorial();
    EXPECT_EQ(music(), FmodSoundPathConst::fmodEvent_hotelMainMenu);
}

TEST_F(StoryTest, LaterActsWaitUntilThePlayerHasComeThroughTheirLevels) {
    Login();
    Record().set("storyStep", Json::array({"50_1", "50_16"}));
    // The level named is the next one to play. With 1_5 ahead no act is ready, and with 1_6 ahead,
    // so once 1_5 is done, 50_26 is.
    for (const auto& [nextLevel, act] : {std::pair("1_5", ""), {"1_6", "50_26"}}) {
        server->Account("10001")->at("pages").at("2").at("collectGamePlayerData").at("main").set("currentLevel", nextLevel);
        RelaunchAtServer();
        Login();
        EXPECT_EQ(Stories().GetStoryLoaderRefID("1"), act) << nextLevel;
    }
}

TEST_F(StoryTest, ABranchGoesOnWhenThePlayerHasWhatItNeeds) {
    Login();
    auto& branches = Data<BranchPlayerData>();
    Data<FamePlayerData>().fameLevel = 1;
    // Raised in two stages to separate the conditions: here the fame is too low, and with 3 it
    // suffices but the acts that introduce the characters are missing.
    EXPECT_TRUE(branches.CheckIsAnyStoryReadyToBeUnlock().empty());
    Data<FamePlayerData>().fameLevel = 3;
    EXPECT_TRUE(branches.CheckIsAnyStoryReadyToBeUnlock().empty()) << "nobody knows those of whom they tell";
    for (const char* act : {"50_18", "50_10", "50_27"}) Progress().ReqAddStory(act, &listener);
    EXPECT_EQ(branches.CheckIsAnyStoryReadyToBeUnlock(), (std::vector<std::string>{"1_1", "2_1"}));
    ASSERT_TRUE(Stories().CheckAndInitBranchStory());
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    // Two branches are ready, and the first of the list is the one that begins.
    EXPECT_EQ(Stories().CurrentStory(), "1_1");
    Play();
    Advance(1);
    EXPECT_EQ(branches.CheckIsAnyStoryReadyToBeUnlock(), std::vector<std::string>{"2_1"}) << "1_2 needs boards";
    EXPECT_EQ(Record()["branchStep"], Json::array({"1_1"}));

    // The game's own memory has to outlive the relaunch and fill the server's list again at the
    // login.
    Record().set("branchStep", Json::array());     // as if the server had never heard of it
    RelaunchAtServer();
    Login();
    Advance(1);
    // Fetched anew, as `branches` comes from the run before the relaunch.
    EXPECT_TRUE(Data<BranchPlayerData>().CheckStoryRefId("1_1"));
    EXPECT_EQ(Record()["branchStep"], Json::array({"1_1"}));
}

TEST_F(StoryTest, ACatTellsItsTaleForAPriceAndEachEndingPaysMoreTheFirstTime) {
    server->accountKind = "month";
    Login();
    auto& tales = Manager<CatStoryManager>();
    const auto& heard = Data<CatStoryPlayerData>();
    const auto has = [](const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const int snacks = has("5_12"), crystals = has("2_2");
    // Four attempts with three allowed. The last one starts nothing, so Play returns at once and
    // no snacks are taken.
    for (int time = 0; time < 4; ++time) {
        tales.InitStory(5);
        Advance(0.5);
        Play();
        Advance(2);
        // Paid at the first ending. The check after the loop shows that hearing it again added
        // nothing.
        if (time == 0) EXPECT_EQ(has("2_2"), crystals + 10);
        if (Shown("CommonShowRwdMenu")) Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();  // its middle lies below the cards
        Advance(1);
        EXPECT_TRUE(heard.HasEnd("5_A"));
    }
    EXPECT_EQ(has("2_2"), crystals + 10);
    // Each of the three tellings costs two.
    EXPECT_EQ(has("5_12"), snacks - 3 * 2) << "three a day";
    EXPECT_EQ(heard.leftEnterCount, 0);
}

TEST_F(StoryTest, ATaleThatBrokeOffIsToldAgainForNothing) {
    server->accountKind = "month";
    Login();
    const auto has = [](const char* item) { return Data<ItemPlayerData>().GetItemAmount(item); };
    const int snacks = has("5_12"), crystals = has("2_2");
    const auto listen = [this] {
        Manager<CatStoryManager>().InitStory(5);
        Advance(0.5);
        Play();
        Advance(1);
    };
    AtEachKill(listen, [&] {
        // The kill may have come before the payment, after it or after the ending, so the check
        // works out from the amounts how far the tale had got.
        if (!Data<CatStoryPlayerData>().HasEnd("5_A")) {
            const bool isPaid = has("5_12") < snacks;
            ASSERT_TRUE(Steps::Run("open CatStory/CatStorySelectMenu; wait 1"));
            // The button to go on must be there exactly when the snacks are gone but the ending
            // hasn't been reached.
            EXPECT_EQ(Shown("Go/GoOn"), isPaid);
            SceneManager::GetInstance().GetCurrentSceneManager()->GoBack();
            Advance(1);
            listen();
        }
        // Whatever the moment of the kill, the tale has cost two snacks and paid its ten crystals
        // once.
        EXPECT_EQ(has("5_12"), snacks - 2);
        EXPECT_EQ(has("2_2"), crystals + 10);
    });
    listen();                                     // the next one costs something, and brings nothing new
    EXPECT_EQ(has("5_12"), snacks - 4);
}

TEST_F(StoryTest, AnAnswerWaitsUntilThePlayerKnowsTheEndingThatExplainsIt) {
    server->accountKind = "month";
    Login();
    auto& tales = Manager<CatStoryManager>();
    const char *first = "NewStoryMenu/PageParent/Select/Content/But1", *second = "NewStoryMenu/PageParent/Select/Content/But2";
    // Both questions use the same buttons, so the first is answered before waiting for the button
    // to appear again. Play stops before tapping it, which leaves the second answer to the test.
    const auto goToSecondQuestion = [&] {
        tales.InitStory(5);
        Advance(0.5);
        Play([&] { return !Shown(first); });
        Tap(first);
        Play([&] { return !Shown(first); });
    };
    goToSecondQuestion();
    // The ending that explains this answer isn't known yet. The tap must leave the question
    // standing, and neither end the tale nor count as the other answer.
    Tap(second);
    Advance(1);
    EXPECT_TRUE(Shown(first)) << "still asked";
    // Play takes the first answer at each question and so reaches the ending that unlocks the
    // second.
    Play();
    Advance(2);
    // The window with the reward is closed by hand, as Play stops once the tale is over.
    Need("CommonShowRwdMenu/CloseBtn").Need<Button>().Press();
    Advance(1);
    goToSecondQuestion();
    Tap(second);
    Play();
    Advance(1);
    EXPECT_TRUE(Data<CatStoryPlayerData>().HasEnd("5_B"));
}
