/*
 * Drives the menu stacks through SceneManager with menus that write each step they go through into
 * one shared string. Comparing that string checks the order of entering, pausing, resuming and
 * leaving, while Shown checks what the player sees. The same menus can be told to throw at a
 * chosen step or to close themselves on entering. Templates come from the test folder; tests that
 * need the game's own message boxes switch the folder back first. Animations take time, so a check
 * before an Advance sees a menu still on its way.
 */
#include "ui/menus/UIManager.h"

#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "lib/Log.h"
#include "support/TestGame.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
// Shared by the menus of a test and kept between tests, so SetUp must clear it together with the
// two switches below.
std::string told;
std::string failing;  // the step at which a menu fails
bool nothingToShow;

class TestMenu : public UIBase {
public:
    // A missing argument and one of another type both count as 0, so {"no number"} is told as
    // "in0". The step is told before DoExit, which keeps "in" ahead of "out" when the menu closes
    // itself while entering.
    void DoOnEntering(const Args& args) override {
            Tell("in" + std::to_string(Arg<int>(args, 0).value_or(0)));
        if (nothingToShow) DoExit();
    }
    void DoOnPausing(UIBase* by) override {
        // The base class goes first because Tell may throw; its part of the pausing is then
        // already done. Resuming keeps the same order.
        UIBase::DoOnPausing(by);
        Tell("pause");
    }
    void DoOnResuming() override {
        UIBase::DoOnResuming();
        Tell("resume");
    }
    void DoOnExiting() override { Tell("out"); }
    void DoBeforeExit() override { Fail("before exit"); }
    void DoExitAnim(std::function<void()> onComplete) override {
        Fail("exit animation");
        UIBase::DoExitAnim(std::move(onComplete));
    }
    void DoEnteringAnimation(std::function<void()> onComplete) override {
        Fail("animation");
        UIBase::DoEnteringAnimation(std::move(onComplete));
    }

private:
    // Writes before it may throw, so a step that fails still appears in the text.
    void Tell(const std::string& what) {
        told += Name() + ":" + what + " ";
        Fail(what);
    }
    static void Fail(const std::string& step) {
        // No step has an empty name, so an empty string switches the failing off.
        if (step == failing) throw std::runtime_error("failed in " + step);
    }
};
}  // namespace

class UIManagerTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        Templates::Register<TestMenu>("TestMenu");
        Templates::SetFolder("tests/templates/");
        told.clear();
        failing.clear();
        nothingToShow = false;
    }
    void TearDown() override {
        Templates::SetFolder("");
        TestGame::TearDown();
    }
    SceneManager& Facade() { return SceneManager::GetInstance(); }
};

TEST_F(UIManagerTest, AMainPanelHidesTheOneBelowUntilItIsClosed) {
    Facade().PushUIPanel("PanelA", {1});
    Facade().PushUIPanel("PanelB", {"no number"});
    EXPECT_FALSE(Shown("PanelA"));
    Facade().PopUIPanel();
    EXPECT_TRUE(Shown("PanelA"));
    // The panel that closes is told "out" before the one below is told "resume".
    EXPECT_EQ(told, "PanelA:in1 PanelA:pause PanelB:in0 PanelB:out PanelA:resume ");
    Facade().PopUIPanel();  // the last one stays
    EXPECT_TRUE(Shown("PanelA"));
}

TEST_F(UIManagerTest, AnOverlayIsLockedWhileItComesInAndClosesItselfByItsButton) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestOverlay");
    EXPECT_TRUE(Shown("PanelA"));
    EXPECT_EQ(Facade().PushUIPanel("TestOverlay"), menu);  // open already: nothing happens
    // The group takes no input until the entering animation has ended, so a tap cannot hit a
    // half-open menu.
    EXPECT_FALSE(menu->Get<CanvasGroup>()->interactable);
    Advance(0.7);
    EXPECT_TRUE(menu->Get<CanvasGroup>()->interactable);
    EXPECT_NEAR(menu->Need("Board").LocalPosition().y, 0, 0.01);
    std::string after;
    menu->AddEvent_AfterExit(menu, [&] { after += "1"; });
    Tap("TestOverlay/Board/Close");
    EXPECT_FALSE(Shown("TestOverlay"));
    menu->AddEvent_AfterExit(menu, [&] { after += "2"; });
    Facade().PushUIPanel("TestOverlay");
    // An exit asked for during the entering animation is kept and carried out. The result "123"
    // also shows that an after-exit action is used up: "1" is not heard again at the second exit.
    menu->DoExit_WithAction([&] { after += "3"; });  // it is still coming in
    Advance(0.7);
    EXPECT_EQ(after, "123");
}

TEST_F(UIManagerTest, WhatBelongsToAShowingEndsWithIt) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestOverlay");
    Advance(0.7);
    int late = 0;
    // A sequence tied to Showing() dies with that showing. The three cases are one running at the
    // exit, one started after it, and one started just before the next opening; none may run, not
    // even in the new showing.
    Sequence(menu->Showing()).Wait(0.2f).AppendCall([&] { ++late; });
    menu->DoExit();
    Sequence(menu->Showing()).Wait(0.2f).AppendCall([&] { ++late; });  // too late: it is closed
    Advance(1);
    EXPECT_EQ(late, 0);
    Sequence(menu->Showing()).Wait(0.2f).AppendCall([&] { ++late; });
    Facade().PushUIPanel("TestOverlay");
    Advance(1);
    EXPECT_EQ(late, 0);
}

TEST_F(UIManagerTest, AMenuWithoutMusicHearsAgainWhatPlayedWhenItWasCovered) {
    auto& music = FmodSoundManager::GetInstance();
    Facade().PushUIPanel("PanelA");
    music.ChangeBgmEvent("event:/MainBGM/hotelMainMenu");
    Facade().PushUIPanel("TestOverlay");
    Facade().PushUIPanel("PanelB");
    music.ChangeBgmEvent("event:/MainBGM/kitchen");
    // The overlay brings no music, so what played when PanelB covered it must return, not the
    // kitchen event that PanelB left behind.
    Facade().PopUIPanel();
    EXPECT_EQ(music.PlayingBgm(), "event:/MainBGM/hotelMainMenu");
}

TEST_F(UIManagerTest, AMenuThatStandsTwiceInTheStackBeginsAnewWhenItsUpperPlaceIsClosed) {
    Facade().PushUIPanel("PanelA", {1});
    Facade().PushUIPanel("PanelB");
    // There is one PanelA for both places in the stack. It leaves the lower place ("out") before
    // it enters the upper one with {2}.
    Facade().PushUIPanel("PanelA", {2});
    Facade().PopUIPanel();
    // When the lower place is reached again, PanelA enters with the arguments kept for that place,
    // {1}, and is then resumed.
    Facade().PopUIPanel();
    ASSERT_TRUE(Shown("PanelA"));
    EXPECT_EQ(told, "PanelA:in1 PanelA:pause PanelB:in0 PanelA:out PanelB:pause PanelA:in2 PanelA:out PanelB:resume PanelB:out PanelA:in1 PanelA:resume ");
    int answers = 0;
    // Shows that the renewed panel has a living showing: work tied to it runs, and runs once.
    Sequence(Facade().GetUIBase("PanelA")->Showing()).Wait(0.2f).AppendCall([&] { ++answers; });
    Advance(0.5);
    EXPECT_EQ(answers, 1);
}

TEST_F(UIManagerTest, AMenuThatIsStillOpenBelowOpensAnewInThePlaceOfAllAboveIt) {
    Facade().PushUIPanel("PanelA");
    Facade().PushUIPanel("TestOverlay", {1});
    Facade().PushUIPanel("PanelB");
    // Closes PanelB and the old overlay from the top down, then opens the overlay with {2}. The
    // pop that follows reaches PanelA, so the old place is gone from the stack.
    Facade().OpenAnew("TestOverlay", {2});
    EXPECT_TRUE(told.ends_with("PanelB:out TestOverlay:out PanelA:resume PanelA:pause TestOverlay:in2 ")) << told;
    Facade().PopUIPanel();
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("PanelA"));
}

TEST_F(UIManagerTest, AMenuThatIsCoveredComesToTheFrontWhateverStandsBetween) {
    Facade().PushUIPanel("PanelA", {1});
    Facade().PushUIPanel("TestOverlay");
    Facade().PushUIPanel("PanelB");
    // The stack is now PanelA, TestOverlay, PanelB, PanelA. Two pops take away the upper two.
    Facade().PushUIPanel("PanelA", {2});
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("PanelA"));
    Facade().PopUIPanel();
    Facade().PopUIPanel();
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("TestOverlay"));
    EXPECT_TRUE(Shown("PanelA"));
    // PanelA was brought to the front for its upper place and has to go back behind the overlay,
    // or it would cover the menu that is on top of the stack.
    EXPECT_LT(Need("PanelA").SiblingIndex(), Need("TestOverlay").SiblingIndex());
}

TEST_F(UIManagerTest, TheAssistStackIsPoppedFirstAndMayBecomeEmpty) {
    Facade().PushUIPanel("PanelA");
    Facade().PushUIPanel("Assist");
    EXPECT_TRUE(Shown("AssistCanvas/Assist"));
    Facade().PopUIPanelWithName("PanelB");  // not on top: nothing
    // The assist stack goes before the main one and may give up its last menu, while the main
    // stack keeps its last panel.
    Facade().PopUIPanel();
    EXPECT_FALSE(Shown("Assist"));
    Facade().PushUIPanel("PanelB");
    Facade().PushUIPanel("TestOverlay");
    Facade().PopUntilPanel("PanelA", false);
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("PanelA"));
    // PanelB was popped a moment ago. With true, a panel that is not in the stack is opened
    // instead.
    Facade().PopUntilPanel("PanelB", true);
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("PanelB"));
}

TEST_F(UIManagerTest, TheStoryMenuPlaysBelowOthersAndIsOnNoStack) {
    UIManager& menus = *Facade().GetCurrentSceneManager();
    menus.PopTutorial();  // not there yet
    Facade().PushUIPanel("PanelA");
    Facade().PushUIPanel("Assist");
    told.clear();
    menus.PauseByTutorial();
    EXPECT_TRUE(Shown("AssistCanvas/NewStoryMenu"));
    // Index 0 puts it behind Assist on the same canvas. The pop below then closes Assist and
    // leaves the story menu, since it is on no stack.
    EXPECT_EQ(Need("NewStoryMenu").SiblingIndex(), 0);
    Facade().PopUIPanel();
    EXPECT_TRUE(Shown("NewStoryMenu"));
    menus.PopTutorial();
    EXPECT_FALSE(Shown("NewStoryMenu"));
    menus.PauseByTutorial();
    // PanelA is told neither "pause" nor "resume", so the story menu does not disturb the main
    // stack.
    EXPECT_EQ(told, "NewStoryMenu:in0 Assist:out NewStoryMenu:out NewStoryMenu:in0 ");
}

TEST_F(UIManagerTest, APopUpPausesTheTopMenuWhileItShows) {
    Facade().PushUIPanel("PanelA");
    told.clear();
    // The message box is one of the game's own templates and is not looked for in the test folder.
    Templates::SetFolder("");
    Facade().ShowCommonMSGBox("公告", "x");
    EXPECT_TRUE(Shown("PanelA"));
    EXPECT_EQ(told, "PanelA:pause ");
    PopUp<CommonMSGBox>().HideView();
    EXPECT_EQ(told, "PanelA:pause PanelA:resume ");
}

TEST_F(UIManagerTest, AMenuOfALaterVersionIsAnnouncedAndItsButtonHides) {
    Facade().PushUIPanel("PanelA");
    Templates::Instantiate("MenuButtons", &Need("Canvas"));
    // The button for a menu that cannot be opened is hidden as soon as the template is created;
    // its neighbour works.
    EXPECT_FALSE(Shown("MenuButtons/Later"));
    Need("MenuButtons/Now").Get<Button>()->Press();
    EXPECT_TRUE(Shown("PanelB"));
    told.clear();
    Templates::SetFolder("");
    EXPECT_EQ(Facade().PushUIPanel("Nowhere"), nullptr);
    Advance(0.1);
    EXPECT_TRUE(Shown("CommonLineTip/Warning"));
    // The failed push returns null and shows a tip, but must not pause the panel that stays on
    // top.
    EXPECT_EQ(told, "");
}

TEST_F(UIManagerTest, TheFirstExitWinsAndItsActionRunsOnceWhateverComesOverTheMenu) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestDialog");
    Advance(0.6);
    std::string after;
    menu->DoExit_WithAction([&] { after += "first"; });
    // The dialog is already leaving, so this action is dropped, and the tap below starts no second
    // exit either.
    menu->DoExit_WithAction([&] { after += "second"; });
    Tap("TestDialog/Content/Close");
    EXPECT_TRUE(Shown("TestDialog"));
    EXPECT_EQ(after, "");
    // Another menu opens in the middle of the exit animation. The exit must still finish and run
    // its action once.
    Facade().PushUIPanel("TestOverlay");
    Advance(0.6);
    EXPECT_EQ(after, "first");
    EXPECT_FALSE(Shown("TestDialog"));
    EXPECT_TRUE(Shown("PanelA") && Shown("TestOverlay"));
    menu = Facade().PushUIPanel("TestDialog");
    Advance(0.6);
    menu->DoExit();
    // Asking for the menu while it leaves returns the same object and turns the exit around, so it
    // is still shown after the time an exit would take.
    EXPECT_EQ(Facade().PushUIPanel("TestDialog"), menu);  // wanted again while it leaves
    Advance(0.6);
    EXPECT_TRUE(Shown("TestDialog"));
}

TEST_F(UIManagerTest, ATappedButtonBouncesAndActsOnceAndAnExitWaitsForIt) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestDialog");
    Advance(0.6);
    std::string heard;
    menu->OnTap("Content/Close", [&] { heard += "acts "; });
    // The action waits for the button's bounce, and the second tap falls into that bounce and is
    // ignored. The exit then waits for the action, which gives "acts left" in this order.
    for (int i = 0; i < 2; ++i) Tap("TestDialog/Content/Close");
    menu->DoExit_WithAction([&] { heard += "left"; });
    EXPECT_EQ(heard, "");
    Advance(1);
    EXPECT_EQ(heard, "acts left");
    EXPECT_FALSE(Shown("TestDialog"));
}

TEST_F(UIManagerTest, AButtonRestsWhileItsLockIsHeldAndNoLongerThanTheLockLives) {
    Facade().PushUIPanel("PanelA");
    // The lock lives inside its owner, and RestWhile also gets the owner so that it can notice
    // when that is gone.
    struct Shop : Living {
        Lock buying;
    };
    auto shop = std::make_unique<Shop>();
    Button& button = *Templates::Instantiate("MenuButtons", &Need("Canvas"))->Find<Button>("Now");
    button.RestWhile(shop->buying, shop.get());
    EXPECT_TRUE(button.Usable());
    Lock::Hold hold = shop->buying.Take();
    EXPECT_FALSE(button.Usable());
    hold.reset();
    EXPECT_TRUE(button.Usable());
    hold = shop->buying.Take();
    // Destroys the shop while the hold is still taken. A button that waited only for the release
    // would rest for good.
    shop.reset();
    EXPECT_TRUE(button.Usable());
}

TEST_F(UIManagerTest, AMenuThatFindsNothingToShowIsNotSeen) {
    Facade().PushUIPanel("PanelA");
    nothingToShow = true;
    Facade().PushUIPanel("PanelB");
    EXPECT_FALSE(Shown("PanelB"));
    // PanelA was paused before PanelB entered, so the early exit has to resume it as well.
    EXPECT_EQ(told, "PanelA:in0 PanelA:pause PanelB:in0 PanelB:out PanelA:resume ");
}

TEST_F(UIManagerTest, AnOverlayInPlaceOfAMainPanelStandsBeforeTheOneBelow) {
    for (const char* menu : {"PanelA", "PanelB"}) Facade().PushUIPanel(menu);
    // PanelB had hidden PanelA. The overlay that takes its place does not, so the panel below must
    // be shown again.
    Facade().PopUIAndOpen("PanelB", "TestOverlay");
    EXPECT_TRUE(Shown("PanelA") && Shown("TestOverlay"));
}

TEST_F(UIManagerTest, AMenuThatFailsOnItsWayCanStillBeClosed) {
    Facade().PushUIPanel("PanelA");
    // The first two steps fail during the push and the others during the exit; "resume" is the
    // step of PanelA below. In each case the error is reported and does not reach the caller.
    for (const std::string step : {"in0", "animation", "before exit", "exit animation", "out", "resume"}) {
        SCOPED_TRACE(step);
        ExpectError("failed in " + step);
        failing = step;
        UIBase* menu = Facade().PushUIPanel("PanelB");
        EXPECT_FALSE(Shown("PanelA"));
        // A failed entering animation must still unlock the menu, or nobody could press its exit.
        EXPECT_TRUE(menu->Get<CanvasGroup>()->interactable);
        bool answered = false;
        menu->DoExit_WithAction([&] { answered = true; });
        failing.clear();
        // Checked without an Advance: the exit finishes within the call, and its action runs
        // despite the failure.
        EXPECT_TRUE(answered);
        EXPECT_FALSE(Shown("PanelB"));
        EXPECT_TRUE(Shown("PanelA"));
    }
}

TEST_F(UIManagerTest, AClickMayLeaveTheScene) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestOverlay");
    Advance(0.7);
    Button& button = menu->Need<Button>("Board/Close");
    button.OnClick(menu, [menu] {
        // Leaves the scene from inside the button's own handler. The menu must outlive the call,
        // since the next two lines still use it.
        Scenes::Load(0);
        menu->DoExit();
        menu->UIType = UIBase::Type::Overlay;  // it is still there
    });
    for (const char* missing : {"UIStart.xml: missing", "CommonErrorMenu"}) ExpectError(missing);  // this test's folder has neither
    Tap("TestOverlay/Board/Close");
    EXPECT_FALSE(Shown("PanelA"));
}

// What comes by itself waits until the player is with the menu.
TEST_F(UIManagerTest, AMenuKnowsWhetherThePlayerIsWithIt) {
    UIBase& lower = *Facade().PushUIPanel("PanelA");
    Advance(1);
    EXPECT_TRUE(lower.InFront());
    {
        // Work in progress counts as the player being busy; the braces end the hold before the
        // next step.
        const Lock::Hold work = lower.Work();
        EXPECT_FALSE(lower.InFront());
    }
    Templates::SetFolder("");
    bool holds = true;
    BaseCommonMSGType question(&lower, [] { told += "yes "; });
    // The open box keeps asking this condition and closes by itself once it turns false.
    question.stillTrue = [&] { return holds; };
    PopUp<CommonMSGBox>().ShowView("还在吗", "要叫它回来吗？", question);
    EXPECT_FALSE(lower.InFront());
    holds = false;                                 // time has answered
    Advance(0.1);
    EXPECT_FALSE(Shown("CommonMSGBox"));
    EXPECT_TRUE(lower.InFront());
    Templates::SetFolder("tests/templates/");
    Facade().PushUIPanel("PanelB");
    EXPECT_FALSE(lower.InFront());
}

TEST_F(UIManagerTest, ThePhonesBackButtonPressesTheTopMenusExit) {
    Facade().PushUIPanel("PanelA");
    Facade().PushUIPanel("TestOverlay");
    Advance(0.7);
    // The back button goes through the exit of the top menu, so the overlay leaves with its
    // animation and needs time.
    App::onBack();
    Advance(0.7);
    EXPECT_FALSE(Shown("TestOverlay"));
    Templates::SetFolder("");
    // Only the last panel is left and it cannot be closed, so the press leads to the question
    // about ending the game.
    App::onBack();
    EXPECT_TRUE(Shown("CommonMSGBox")) << "it asks before it ends the game";
    EXPECT_TRUE(Shown("PanelA"));
    Advance(0.6);
    App::onBack();
    EXPECT_FALSE(Shown("CommonMSGBox")) << "and takes it for a no";
    EXPECT_FALSE(App::Quitting());
}
