// Lessons: what they point at can be tapped and nothing else, and none of them holds the player up.
#include <algorithm>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/cardbattle/CardGamePanel.h"
#include "game/cats/CatStates.h"
#include "game/cats/PlayerCatsData.h"
#include "game/story/NewStoryManager.h"
#include "game/story/NewStoryMenu.h"
#include "support/ServerGame.h"
#include "ui/menus/UIManager.h"
#include "ui/widgets/CommonTutorialReciver.h"

// Plays story acts up to a lesson, then feeds pointer events and passes time to see what ends it.
// Tests open the panel holding the target first, start the act, and ask IsLesson whether the
// lesson still stands. Begin walks through the talk before a lesson, while tests that need a
// particular step start the story themselves and jump with GoIndex. Time moves only through
// Advance or Time::Advance, so the waits decide which state a check meets.
class TutorialTest : public ServerGame {
protected:
    const std::string collect = "HotelMenu/BtnList/GoCollectBtn";
    static NewStoryManager& Stories() { return Manager<NewStoryManager>(); }

    void SetUp() override {
        ServerGame::SetUp();
        Login();
    }
    // The act up to its lesson.
    void Begin(const std::string& act) {
        // A failed ASSERT leaves only Begin, not the test that called it; the failure is recorded
        // and the caller runs on.
        ASSERT_TRUE(Stories().InitStory(act));
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        // At most 200 turns of half a second, so an act that never reaches its lesson fails after
        // 100 seconds instead of hanging.
        for (int second = 0; second < 200 && !IsLesson(); ++second) {
            if (Shown("NewStoryMenu/Next")) Tap("NewStoryMenu/Next");
            else if (Shown("NewStoryMenu/PageParent/OpenTask")) Tap("NewStoryMenu/PageParent/OpenTask/BlackBG");
            Advance(0.5);
        }
        ASSERT_TRUE(IsLesson());
    }
    // A lesson may use either of two panels, so both count.
    bool IsLesson() { return Shown("NewStoryMenu/PageParent/NewTutorial") || Shown("NewStoryMenu/PageParent/Tutorial"); }
    // Works on a place and not on a named object, so whatever lies on top there gets the touch.
    // The time between down and up makes it a tap or a long press, and the last 0.3 seconds let
    // the result show.
    void Press(Vec2 place, double seconds = 0.1) {
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(place));
        Advance(seconds);
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(place));
        Advance(0.3);
    }
    // Counts in steps of 0.1 and stops at about 60, so a lesson that never ends gives a number far
    // from any expected one. It returns 0 if no lesson is up.
    double EndsAfter() {
        double seconds = 0;
        for (; IsLesson() && seconds < 60; seconds += 0.1) Advance(0.1);
        return seconds;
    }
};

TEST_F(TutorialTest, OnlyTheTargetCanBeTappedAndATapCountsWhenTheButtonHasTakenIt) {
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    Begin("50_54");
    Advance(1);
    int taps = 0;
    Button& button = Need(collect).Need<Button>();
    // The counter joins whatever the button already does, so one press can be checked both as a
    // click and by the menu it opens.
    button.onClick.Add(&listener, [&taps] { ++taps; });
    // A neighbouring button is pressed while the lesson points elsewhere; had it taken the tap,
    // HotelMenu would no longer be on top.
    Press(Need("HotelMenu/BtnList/GoConvenient").WorldPosition());
    EXPECT_TRUE(SceneManager::GetInstance().GetCurrentSceneManager()->IsTopUIBase("HotelMenu"));
    button.interactable = false;                   // it rests for a moment
    Advance(0.1);
    // The right place at the wrong moment: a button that can't take the tap must neither click nor
    // let the lesson count it as done.
    Press(button.Object().WorldPosition());
    EXPECT_TRUE(IsLesson());
    EXPECT_EQ(taps, 0);
    button.interactable = true;
    Advance(0.1);
    Press(button.Object().WorldPosition());
    EXPECT_FALSE(IsLesson());
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(Shown("MinesLevelMenu"));
}

TEST_F(TutorialTest, OnAFoldedPhoneTheTeacherStaysOnTheScreen) {
    // The order matters: the teacher is placed on the wide screen and the screen narrows
    // afterwards, so a place worked out once would not do.
    Screen::SetSize(1408, 576);
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    Begin("50_54");
    Advance(1);
    GameObject& target = GameObject::Create("target", &Need("HotelMenu"));
    target.SetLocalPosition({160, 0});             // the last column is beside it
    Need("NewStoryMenu").Need<NewStoryMenu>().DoShowSpeakObj("喵", target, "");
    Screen::SetSize(1024, 768);
    Advance(0.1);
    const GameObject& teacher = Need("NewStoryMenu/TutorialEffectPanel/SpeakObj");
    // World x is counted from the middle, so the right edge of a screen 1024 wide is at 512. A
    // teacher 200 wide may stand at 412 at most.
    EXPECT_LE(teacher.WorldPosition().x + teacher.Size().x / 2, 512);
}

TEST_F(TutorialTest, WhateverStandsBeforeTheTargetTakesNoTap) {
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    ASSERT_TRUE(Stories().InitStory("50_1"));
    SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    Advance(0.5);
    // The steps are sorted by key, so the last entry is the final step; jumping there spares the
    // test all the earlier ones.
    Stories().GoIndex(Stories().Steps().rbegin()->first);  // the hotel's door
    Advance(1);
    // This button stands before the house, so the touch must be swallowed without opening anything
    // and without ending the lesson.
    Press(Need("HotelMenu/BG/Street/CatDormBtn").WorldPosition());
    EXPECT_TRUE(SceneManager::GetInstance().GetCurrentSceneManager()->IsTopUIBase("HotelMenu"));
    EXPECT_TRUE(IsLesson());
    Press(Need("HotelMenu/BG/Street/House").WorldPosition());
    EXPECT_FALSE(IsLesson());
}

TEST_F(TutorialTest, WhatIsGoneOrNeverComesIsPassedOver) {
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    // Hidden at once in the first round, and after a second of showing in the other.
    for (const double seen : {0, 1}) {             // with the hand on it, too
        Begin("50_54");
        Advance(seen);
        Need(collect).SetActive(false);
        // The clock jumps ten minutes without a frame. If the lesson measured its patience by the
        // clock, it would end at once and EndsAfter would give nearly 0, outside the 3 to 5
        // allowed.
        Time::Advance(600);                        // the phone rings: no frames
        EXPECT_NEAR(EndsAfter(), 4, 1);
        // The next round begins the same act and needs the button back.
        Need("HotelMenu").Need("BtnList/GoCollectBtn").SetActive(true);
    }
    Begin("50_50");                                // there is no board
    // A target that never appeared gets a longer wait, about 20 seconds, than one that vanished,
    // about 4.
    EXPECT_NEAR(EndsAfter(), 20, 1);
}

TEST_F(TutorialTest, ASlowServerEndsNoLesson) {
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    Begin("50_54");
    Advance(1);
    // With the server taken away the request below stays unanswered. Only EXPECT stands between
    // here and the line that puts it back, so a failed check doesn't skip that.
    const auto server = std::exchange(App::beside, nullptr);
    Session().ReqCommonMsgWithKey(Json::object({{"type", 302}}), &listener);
    Need(collect).SetActive(false);                // until the reply
    // Ten seconds is well past the 4 after which a missing target is given up, so only the open
    // request can be keeping the lesson.
    Advance(10);
    EXPECT_TRUE(IsLesson());
    App::beside = server;
    Advance(1);
    // Hidden again with no request open, the target is given up after the usual 4 seconds.
    Need(collect).SetActive(false);                // the hotel has shown it anew
    EXPECT_NEAR(EndsAfter(), 4, 1);
}

TEST_F(TutorialTest, OneOfSeveralTargetsIsEnough) {
    SceneManager::GetInstance().PushUIPanel("HotelMenu");
    Advance(2);
    // One round for each target: both are registered and both marked, but only the one named by
    // `key` is pressed.
    for (const char* key : {"Tile_4", "Tile_6"}) {
        CommonTutorialReciver::Register(Need(collect), "Tile_4");
        CommonTutorialReciver::Register(Need("HotelMenu/BtnList/GoConvenient"), "Tile_6");
        Begin("50_52");
        Advance(1);
        EXPECT_EQ(Need("NewStoryMenu/PageParent/NewTutorial").GetInChildren<SkeletonGraphic>(false).size(), 2u);
        Press(CommonTutorialReciver::Find(key)->WorldPosition());
        EXPECT_FALSE(IsLesson());
        // The pressed button also does its own work, so whatever it opened is closed before the
        // next round.
        SceneManager::GetInstance().GetCurrentSceneManager()->PopUntilPanel("HotelMenu", false);
        Advance(1);
    }
}

TEST_F(TutorialTest, ALongPressChoosesACatTooAndOneThatIsAtWorkAlreadyIsPassedOverWithItsLine) {
    ASSERT_TRUE(Steps::Run("open NewIndoor/NewUIIndoorMenu; wait 2"));
    const auto says = [this] { return Need("SpeakObj/SpeakBubble/SpeakContent/Content").Need<Text>().GetText(); };
    const auto openCats = [this] {
        ASSERT_TRUE(Stories().InitStory("50_7"));
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
        Advance(0.5);
        // Finds the first step of type NewTutorial by looking at the type in each key and step
        // pair. The act must have one, since the result is used unchecked.
        Stories().GoIndex(std::ranges::find(Stories().Steps(), ProgressType::NewTutorial, [](const auto& step) { return step.second.type; })->first);
        Advance(1);
        for (const char* button : {"UIIndoor/UIButton/GoCatArrange", "CatArrangeMenu/Board/Seats/Seat1"}) {
            Press(Need(button).WorldPosition());
            Advance(1.5);
        }
    };
    openCats();
    const std::string choose = says();
    const Vec2 card = CommonTutorialReciver::Find("chooseACat")->WorldPosition();
    // Held for a full second where Press normally takes 0.1, this must choose the cat and move the
    // lesson on to its next line.
    Press(card, 1);
    Advance(1);
    const std::string confirm = says();
    EXPECT_NE(confirm, choose);

    SceneManager::GetInstance().GetCurrentSceneManager()->PopTutorial();
    SceneManager::GetInstance().GetCurrentSceneManager()->PopUntilPanel("NewIndoor/NewUIIndoorMenu", false);
    Advance(2);
    // Every unlocked cat is put to work before the menus open, so whichever card the lesson points
    // at is already taken.
    TellCatsAtWork(PlayerDataKind::Room, [](CatStates& states) {
        for (const int cat : Data<PlayerCatsData>().GetUnlockedCatList()) states[cat] = CatState::DutyType_Farm;
    });
    openCats();
    TellCatsAtWork(PlayerDataKind::Room, nullptr);
    Advance(5);
    // Nobody chose a card this time; the lesson has to get from the choosing line to the
    // confirming one by itself.
    EXPECT_EQ(says(), confirm);
}

TEST_F(TutorialTest, ACardIsDraggedUntilItLiesWhereItShould) {
    SceneManager::GetInstance().PushUIPanel("Adventure/CardFightSample", {2, 4, std::vector{1, 2, 3}, 1});
    CardGamePanel& panel = *Need("CardPanel").Get<CardGamePanel>();
    for (int i = 0; i < 100 && !panel.Manager().CanChoose(); ++i) Advance(0.1);
    Begin("50_58");
    Advance(0.5);
    // Starts where the first card lies now and goes each leg in 20 steps of a twentieth, one per
    // frame. For {95, 0} that is 4.75 a frame, and the next leg goes on from where the last one
    // ended.
    const auto drag = [&](const std::vector<Vec2>& way) {
        Vec2 at = panel.CatCards().front()->WorldPosition();
        Pointer::Feed(0, PointerEvent::Kind::Down, Screen::FromWorld(at));
        for (const Vec2 by : way)
            for (int i = 0; i < 20; ++i) {
                Pointer::Feed(0, PointerEvent::Kind::Drag, Screen::FromWorld(at += by * 0.05f));
                Advance(0.017);
            }
        Pointer::Feed(0, PointerEvent::Kind::Up, Screen::FromWorld(at));
        Advance(0.5);
    };
    const std::size_t cards = panel.CatCards().size();
    // The card goes straight up without touching another, so it must come back: same number of
    // cards, lesson still there.
    drag({{0, 200}});                              // alone: that isn't it
    EXPECT_TRUE(IsLesson());
    EXPECT_EQ(panel.CatCards().size(), cards);
    // The card is let go 95 to the right and 170 up from its start, having crossed its neighbour
    // on the way; fewer cards afterwards show that the two were joined.
    drag({{95, 0}, {0, 170}});                     // onto its neighbour, and up
    EXPECT_FALSE(IsLesson());
    EXPECT_LT(panel.CatCards().size(), cards);
}

TEST_F(TutorialTest, WhoOnlyTapsOnACardPlaysItWhenTheLessonGivesUp) {
    SceneManager::GetInstance().PushUIPanel("Adventure/CardFightSample", {2, 4, std::vector{1, 2, 3}, 1});
    CardGameManager& battle = Need("CardPanel").Get<CardGamePanel>()->Manager();
    for (int i = 0; i < 100 && !battle.CanChoose(); ++i) Advance(0.1);
    Begin("50_58");
    // The lesson has to outlast five taps a second apart, and no tap may play a card meanwhile,
    // which CanChoose staying true shows.
    for (int tap = 0; tap < 5; ++tap) {
        Advance(1);
        ASSERT_TRUE(IsLesson());
        Tap("CardPanel/MyCards/CatsCard");
        EXPECT_TRUE(battle.CanChoose()) << "a tap joins no cards";
    }
    Advance(1);
    EXPECT_FALSE(IsLesson());
    // Talk that follows the lesson is tapped away first, with three seconds before each look; then
    // the same tap that did nothing before plays the card.
    for (Advance(3); Shown("NewStoryMenu/Next"); Advance(3)) Tap("NewStoryMenu/Next");
    Tap("CardPanel/MyCards/CatsCard");
    EXPECT_FALSE(battle.CanChoose());
}
