// The first hour of a real new player, who reads no manual: taps where the hand points, and on whatever else is offered.
#include <cmath>
#include <cstdlib>
#include <set>

#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "lib/Log.h"
#include "support/ServerGame.h"
#include "ui/lists/LoopScroll.h"

// The fixture plays by looking. DoNext picks one action from what is on the screen, and Play
// repeats that until a condition holds, so a test names goals and no taps. Which tap comes next is
// decided by the order of the checks in DoNext.
class FirstHourTest : public ServerGame {
protected:
    FirstHourTest() { account = "first"; }
    void SetUp() override {
        ServerGame::SetUp();
        // A logged text with "nothing to tap" in it fails the test from wherever it comes, and
        // Play then stops at its next round because it asks HasFailure.
        Log::Listen(&listener, [](Log::Level, const std::string& text) { EXPECT_EQ(text.find("nothing to tap"), std::string::npos) << text; });
    }
    static NewStoryManager& Stories() { return Manager<NewStoryManager>(); }
    static int TasksDone() { return Data<NewPlayerTaskPlayerData>().lastCompleteTaskIndex; }

    void EnterHotel() {
        Login();
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(3);
    }

    // One look at the screen, and what a player does then: nothing, when nothing is offered.
    std::string DoNext() {
        // Renewed at each look, since Play reads it after the action to decide whether this was a
        // lesson worth restarting in.
        followedHand_ = Shown("TutorialHand");
        if (followedHand_) return FollowHand();
        // While a story plays the counter menu is not filled here, and the look goes on to the
        // offers below.
        if (Shown("ModifySelectItemMenu") && !Stories().isPlayingStory) return FillCounter();
        // The order is the priority: the first path that is shown gets the tap.
        // "CommonOpenChest/SuccessEffect/Success" stands before its own parent, so the inner
        // object wins when both are shown.
        constexpr const char* offers[] = {"DailyEventMenu/Content/CardPage/Cards/Card2", "NewStoryMenu/Next", "NewStoryMenu/PageParent/Select/Content/But1", "SetNameMenu/Content/Board/BtnList/DoneBtn",
                                          "CommonOpenChest/SuccessEffect/Success", "CommonOpenChest/SuccessEffect", "ClearMenu/NewStory_Awd",
                                          "ClearMenu/Buttons/Return", "CommonWelcomeCat/SuccessEffect/Success", "CommonTicketBackMenu/Content/Btn_2",
                                          "NewStoryMenu/PageParent/OpenTask/BlackBG", "NewStoryMenu/PageParent/CompleteTask/BlackBG"};
        for (const char* ground : {"CommonShowRwdMenu/CloseBtn", "NewCustomMenu/BlackBG", "LevelUp/LevelUpRwd/CloseMark"})  // their middle lies below the cards
            if (Shown(ground)) return Steps::Press(Pointer::PlaceToTap(Need(ground)).value_or(Vec2{})), ground;
        // The sign is chosen first, but it only counts when DailyRwdMenu is shown. With
        // DoneBtn/BlackBG on the screen the menu is closed, otherwise DoneBtn/BG is tapped.
        if (const char* sign = Shown("DoneBtn/BlackBG") ? "DailyRwdMenu/CloseBtn" : "DoneBtn/BG"; Shown("DailyRwdMenu")) return Tap(sign), sign;
        for (const char* offer : offers)
            if (Shown(offer)) return Tap(offer), offer;
        // An empty answer means that nothing was done, and Play lets such a round count towards
        // its patience.
        return Shown("NewUICollectGrid") ? Search() : "";
    }
    std::string FillCounter() {
        // Takes the first cell of the list, confirms it, and then leaves the shop by DoExit
        // instead of by a tap. The waits let each menu react before the next step.
        Steps::Press(Need("ModifySelectItemMenu/Content/ItemBoard").Need<LoopScroll>().CellAt(0)->WorldPosition());
        Advance(0.5);
        Tap("ModifySelectItemMenu/Content/SelectItemInfo/DoneBtn");
        Advance(1);
        SceneManager::GetInstance().GetUIBase("ShoppingMenu")->DoExit();
        return "the counter";
    }
    std::string FollowHand() {
        const Vec2 place = Need("TutorialHand").WorldPosition();
        // What lies under the hand is looked up, and its path copied, before the press, because
        // the press may change or remove it.
        const GameObject* hit = Pointer::TakesTap(Pointer::ObjectUnder(place));
        // Pictures are taken only when SHOTS is set in the environment. The counter runs on across
        // stories, so a first picture in 50_3 is named "50_3_1" and the next one ends in 2,
        // whatever the story.
        if (std::getenv("SHOTS")) Picture(Stories().CurrentStory() + "_" + std::to_string(++pictures_));
        const std::string name = hit ? hit->Path() : "a place without a button";
        // The snack needs timing, so a plain press at the hand's place would not do while the feed
        // button is shown.
        if (Shown("SliderGame/Feed")) Throw();
        else Steps::Press(place);
        return name;
    }
    // Finds the paws at once, and throws the snack in time.
    std::string Search() {
        const auto& level = Need("NewUICollectGrid").Need<NewUICollectGrid>();
        if (Stories().isPlayingStory) return "";
        // Asked before the plain SliderGame check below: a slider with its feed button wants a
        // throw, while one without it is only waited for.
        if (Shown("SliderGame/Feed")) return Throw(), "the snack";
        const auto feet = level.Board().Hidden(TileResultEnum::CatFoot);
        // Besides the slider, another side's turn and a board without hidden paws also mean
        // waiting, and the last check keeps front() away from an empty list.
        if (Shown("SliderGame") || !level.IsPlayersTurn() || feet.empty()) return "";
        Steps::Press(level.Screen().TileNode(feet.front()->id).WorldPosition());
        return "a tile";
    }
    void Throw() {
        const GameObject &zone = Need("SliderGame/Slider/Success"), &marker = Need("SliderGame/Slider/Marker");
        // Waits at most 900 frames of a sixtieth, which is 15 seconds. If the marker never comes
        // close enough, the loop ends and the throw is made anyway.
        for (int frame = 0; frame < 900; ++frame) {
            Advance(1.0 / 60);
            // The aim is the zone's x plus half its width. With x 100 and width 60 the aim is 130,
            // and the wait ends once the marker is between 122 and 138.
            if (std::abs(marker.AnchoredPosition().x - zone.AnchoredPosition().x - zone.Size().x / 2) < 8) break;
        }
        if (Shown("SliderGame/Feed")) Steps::Press(Need("SliderGame/Feed").WorldPosition());  // else it was caught
    }

    void Play(const std::function<bool()>& until) {
        // Each round runs 16 frames of 0.05, so 0.8 seconds of play, and 400 idle rounds are 320
        // seconds.
        constexpr int patience = 400;                  // guests take their time
        std::string last;
        for (int idle = 0; idle < patience && !until() && !HasFailure(); ++idle) {
            if (const std::string done = DoNext(); !done.empty()) {
                // Only an action that differs from the last one renews the patience. Tapping the
                // same thing over and over therefore still runs out and is reported as standing
                // still.
                if (std::exchange(last, done) != done) idle = 0;
                // The set is asked last, so a story is entered only when the hand was really
                // followed in it. insert says true once for each story, which gives one restart in
                // each and no endless loop.
                if (restarts && followedHand_ && restartedIn_.insert(Stories().CurrentStory()).second) Restart();
            }
            for (int frame = 0; frame < 16; ++frame) App::Frame(0.05);
        }
        if (!until()) Picture("stands still");
        // ASSERT leaves only Play, not the test that called it, so the test goes on with its next
        // line after a failure.
        ASSERT_TRUE(until()) << "stands still in act " << Stories().CurrentStory() << " after " << last;
    }

    void Restart() {                                   // a lesson begins anew, for somebody who has done a part of it
        RelaunchAtServer();
        EnterHotel();
    }
    bool restarts = false;                             // once in the middle of each lesson

private:
    int pictures_ = 0;
    bool followedHand_ = false;
    std::set<std::string> restartedIn_;
};

// Goes to act 50_51, loses the connection there, and must still reach ten tasks. The second half
// rewrites the account at the server and restarts, so that the game starts from the changed pages.
TEST_F(FirstHourTest, LeadsThroughTheWholeBeginning) {
    EnterHotel();
    Play([] { return Stories().CurrentStory() == "50_51"; });
    server->Drop();
    Play([] { return TasksDone() == 10; });
    EXPECT_TRUE(Data<PlayerCatsData>().CheckCat(8));

    Json& pages = server->Account("10001")->at("pages");  // days later: only the bath and the adventures are still to come
    pages.at("2").at("collectGamePlayerData").at("main").set("currentLevel", "1_10");
    Json acts = Json::array();
    // Writes acts 50_1 to 50_63 as done, without 50_39 and 50_45, which are the two that the rest
    // of the test waits for.
    for (int act = 1; act < 64; ++act)
        if (act != 39 && act != 45) acts.push("50_" + std::to_string(act));
    pages.at("3").at("storyPlayerData").set("storyStep", acts);
    Restart();
    Play([] { return Stories().CheckStoryRefId("50_45"); });
    EXPECT_FALSE(Stories().CheckStoryRefId("50_39")) << "the adventures need no visit to the garden";
    Play([] { return Stories().CheckStoryRefId("50_39"); });  // the hand leads to the bath
}

TEST_F(FirstHourTest, LeadsAFingerThatSlipsThroughIt) {
    // Set before the hotel is entered, so the whole way is played with this hand.
    Steps::hand.slips = {4, 16};
    EnterHotel();
    Play([] { return TasksDone() == 10; });
}

TEST_F(FirstHourTest, LeadsASlowFingerThroughItAlsoWithARestartInEachLesson) {
    Steps::hand.stays = 1;                         // a long press
    restarts = true;
    EnterHotel();
    Play([] { return TasksDone() == 10; });
}

TEST_F(FirstHourTest, WhoLeavesBeforeTheFirstSaleSellsAllTheSame) {
    EnterHotel();
    Play([] { return TasksDone() == 1; });
    Restart();
    const CustomPlayerData::Counter nothing;
    EXPECT_NE(Data<CustomPlayerData>().shoppingSelectItemList, nothing) << "the bread was a gift, without a recipe";
    // Empties the counter again, so that the way to the second task has to begin without anything
    // on sale.
    Data<CustomPlayerData>().ReqSubmitShoppingSelectItemData(nothing, &listener);
    Advance(1);
    Play([] { return TasksDone() == 2; });
}

TEST_F(FirstHourTest, ThePracticeBoardComesBackUntilItIsWonAtEachKill) {
    EnterHotel();
    Play([] { return Stories().CurrentStory() == "50_3"; });
    const auto thanks = [] { return Data<ItemPlayerData>().GetItemAmount("1_3"); };
    ASSERT_EQ(thanks(), 0);
    int onTheBoard = 0, behindIt = 0;
    // The first function is the stretch that gets interrupted, the second looks at what a new
    // start finds. The stretch jumps to the last step of 50_3 and plays on until 50_54.
    AtEachKill([&] {
        Stories().GoIndex(Stories().Steps().rbegin()->first);
        Play([] { return Stories().CurrentStory() == "50_54"; });
    }, [&] {
        SceneManager::GetInstance().PushUIPanel("HotelMenu");
        Advance(3.5);
        const bool isThere = Shown("NewUICollectGrid");
        ++(isThere ? onTheBoard : behindIt);
        // Three places are allowed: the board with 50_50, 50_54 once 50_3 is written down as done,
        // or 50_3 again from its beginning.
        EXPECT_EQ(Stories().CurrentStory(), isThere ? "50_50" : Stories().CheckStoryRefId("50_3") ? "50_54" : "50_3");
        // The bool counts as 0 or 1, so item 1_3 must be there exactly once in 50_54 and not at
        // all before.
        EXPECT_EQ(thanks(), Stories().CurrentStory() == "50_54");
    });
    // Both outcomes must have come up at least once, or the checks above would have proved only
    // one of them.
    EXPECT_GT(onTheBoard, 0);
    EXPECT_GT(behindIt, 0);
}

TEST_F(FirstHourTest, ALessonThatBeginsAnewLeavesTheCounterFull) {
    EnterHotel();
    const CustomPlayerData::Counter nothing;
    // Stops at the first moment when something lies on the counter, which is in the middle of the
    // lesson, and the restart comes right there.
    Play([&] { return Data<CustomPlayerData>().shoppingSelectItemList != nothing; });
    EXPECT_FALSE(Shown("GoRichCat")) << "it would stand before the cat that the lesson points at";
    Restart();
    Play([] { return TasksDone() == 1; });
    EXPECT_NE(Data<CustomPlayerData>().shoppingSelectItemList, nothing);
}

TEST_F(FirstHourTest, LeadsToTheHungryCatAlsoWhoHidesAllCatsAndLosesTheLesson) {
    EnterHotel();
    Play([] { return Stories().CheckStoryRefId("50_18") && !Stories().isPlayingStory; });
    const std::string book = "CatsNoteBookMenu/Content/MainPage/";
    // Opens the book, sets the SS filter and closes it again. The lesson later opens the book with
    // this choice already made, and a cat must be listed all the same.
    for (const std::string& button : {std::string("HotelMenu/BtnList/LeftBar/GoCatsBook"), book + "FSBtns/Filter/Tags/SS", book + "Close"}) {
        Tap(button);
        Advance(1);
    }
    Play([] { return Stories().CurrentStory() == "50_56"; });
    EXPECT_TRUE(Shown(book + "Mine/Viewport/Content/CatItemNB"));
    // Jumps to the last step of the lesson, so the fourth task has to be reached without the rest
    // of its guidance.
    Stories().GoIndex(Stories().Steps().rbegin()->first);
    Play([] { return TasksDone() == 4; });
}
