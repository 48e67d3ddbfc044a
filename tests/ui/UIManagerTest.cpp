#include "ui/menus/UIManager.h"

#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "engine/Tween.h"
#include "lib/Log.h"
#include "support/TestGame.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
std::string told;
std::string failing;  // the step at which a menu fails

class TestMenu : public UIBase {
public:
    void DoOnEntering(const Args& args) override {
        UIBase::DoOnEntering(args);
        Tell("in" + std::to_string(Arg<int>(args, 0).value_or(0)));
    }
    void DoOnPausing(UIBase* by) override {
        UIBase::DoOnPausing(by);
        Tell("pause");
    }
    void DoOnResuming() override {
        UIBase::DoOnResuming();
        Tell("resume");
    }
    void DoOnExiting() override { Tell("out"); }
    void DoEnteringAnimation(std::function<void()> onComplete) override {
        if (failing == "animation") throw std::runtime_error("failed in animation");
        UIBase::DoEnteringAnimation(std::move(onComplete));
    }

private:
    void Tell(const std::string& what) {
        told += Name() + ":" + what + " ";
        if (what == failing) throw std::runtime_error("failed in " + what);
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
    }
    void TearDown() override {
        Templates::SetFolder("");
        TestGame::TearDown();
    }
    SceneManager& Facade() { return SceneManager::GetInstance(); }
};

TEST_F(UIManagerTest, AMainPanelHidesTheOneBelowUntilItIsClosed) {
    Facade().PushUIPanel("PanelA", {1});
    Facade().PushUIPanel("PanelB", {std::string("no number")});
    EXPECT_FALSE(Shown("PanelA"));
    Facade().PopUIPanel();
    EXPECT_TRUE(Shown("PanelA"));
    EXPECT_EQ(told, "PanelA:in1 PanelA:pause PanelB:in0 PanelB:out PanelA:resume ");
    Facade().PopUIPanel();  // the last one stays
    EXPECT_TRUE(Shown("PanelA"));
}

TEST_F(UIManagerTest, AnOverlayIsLockedWhileItComesInAndClosesItselfByItsButton) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestOverlay");
    EXPECT_TRUE(Shown("PanelA"));
    EXPECT_EQ(Facade().PushUIPanel("TestOverlay"), menu);  // open already: nothing happens
    EXPECT_FALSE(menu->Get<CanvasGroup>()->interactable);
    Advance(0.7);
    EXPECT_TRUE(menu->Get<CanvasGroup>()->interactable);
    EXPECT_NEAR(menu->Need("Board").LocalPosition().y, 0, 0.01);
    std::string after;
    menu->AddEvent_AfterExit([&] { after += "1"; });
    Tap("TestOverlay/Board/Close");
    EXPECT_FALSE(Shown("TestOverlay"));
    menu->AddEvent_AfterExit([&] { after += "2"; });
    Facade().PushUIPanel("TestOverlay");
    menu->DoExit_WithAction([&] { after += "3"; });
    EXPECT_EQ(after, "123");
}

TEST_F(UIManagerTest, WhatBelongsToAShowingEndsWithIt) {
    Facade().PushUIPanel("PanelA");
    UIBase* menu = Facade().PushUIPanel("TestOverlay");
    int late = 0;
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

TEST_F(UIManagerTest, AMenuThatStandsTwiceInTheStackWorksAgainWhenItsUpperPlaceIsClosed) {
    for (const char* menu : {"PanelA", "PanelB", "PanelA"}) Facade().PushUIPanel(menu);
    Facade().PopUIPanel();
    Facade().PopUIPanel();
    ASSERT_TRUE(Shown("PanelA"));
    int answers = 0;
    Sequence(Facade().GetUIBase("PanelA")->Showing()).Wait(0.2f).AppendCall([&] { ++answers; });
    Advance(0.5);
    EXPECT_EQ(answers, 1);
}

TEST_F(UIManagerTest, TheAssistStackIsPoppedFirstAndMayBecomeEmpty) {
    Facade().PushUIPanel("PanelA");
    Facade().PushUIPanel("Assist");
    EXPECT_TRUE(Shown("AssistCanvas/Assist"));
    Facade().PopUIPanelWithName("PanelB");  // not on top: nothing
    Facade().PopUIPanel();
    EXPECT_FALSE(Shown("Assist"));
    Facade().PushUIPanel("PanelB");
    Facade().PushUIPanel("TestOverlay");
    Facade().PopUntilPanel("PanelA", false);
    EXPECT_TRUE(Facade().GetCurrentSceneManager()->IsTopUIBase("PanelA"));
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
    EXPECT_EQ(Need("NewStoryMenu").SiblingIndex(), 0);
    Facade().PopUIPanel();
    EXPECT_TRUE(Shown("NewStoryMenu"));
    menus.PopTutorial();
    EXPECT_FALSE(Shown("NewStoryMenu"));
    menus.PauseByTutorial();
    EXPECT_EQ(told, "NewStoryMenu:in0 Assist:out NewStoryMenu:out NewStoryMenu:in0 ");
}

TEST_F(UIManagerTest, APopUpPausesTheTopMenuWhileItShows) {
    Facade().PushUIPanel("PanelA");
    told.clear();
    Templates::SetFolder("");
    Facade().ShowCommonMSGBox("公告", "x");
    EXPECT_TRUE(Shown("PanelA"));
    EXPECT_EQ(told, "PanelA:pause ");
    PopUp<CommonMSGBox>().HideView();
    EXPECT_EQ(told, "PanelA:pause PanelA:resume ");
}

TEST_F(UIManagerTest, AMissingMenuIsLoggedAndNothingIsPaused) {
    ExpectError("Nowhere.xml: missing");
    ExpectError("there is no menu \"Nowhere\"");
    Facade().PushUIPanel("PanelA");
    EXPECT_EQ(Facade().PushUIPanel("Nowhere"), nullptr);
    EXPECT_EQ(told, "PanelA:in0 ");
}

TEST_F(UIManagerTest, AMenuThatFailsOnItsWayCanStillBeClosed) {
    Facade().PushUIPanel("PanelA");
    for (const std::string step : {"in0", "animation", "out"}) {
        SCOPED_TRACE(step);
        ExpectError("failed in " + step);
        failing = step;
        Guard("push", [&] { Facade().PushUIPanel("PanelB"); });
        EXPECT_FALSE(Shown("PanelA"));
        EXPECT_TRUE(Need("PanelB").Get<CanvasGroup>() && Need("PanelB").Get<CanvasGroup>()->interactable);
        Guard("pop", [&] { Facade().PopUIPanel(); });
        failing.clear();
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
        Scenes::Load(0);
        menu->DoExit();
        menu->baseAning = true;
    });
    for (const char* missing : {"UIStart.xml: missing", "CommonErrorMenu"}) ExpectError(missing);  // this test's folder has neither
    Tap("TestOverlay/Board/Close");
    EXPECT_FALSE(Shown("PanelA"));
}
