/*
 * Opens the game's shared pop-ups, through SceneManager or straight through PopUp, and checks what
 * the player sees and which callbacks run. The tests move the game on with Advance, tap objects by
 * their path and read texts and visibility back. Callbacks append to a string or raise a counter,
 * so one comparison shows both their order and their number. The pauses matter: a pop-up may
 * ignore a tap that comes just after it opens, and one that is still closing can be asked to open
 * again.
 */
#include "core/ErrorTools.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "net/KbeConfigConst.h"
#include "support/TestGame.h"
#include "ui/menus/Veil.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonErrorMenu.h"
#include "lib/Setting.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonTipMenu.h"

class PopUpTest : public TestGame {
protected:
    Life owner;
};

TEST_F(PopUpTest, ALineTipShowsAndEveryCallbackRunsAtItsEnd) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    facade.ShowCommonLineTip("欢迎回来", owner, [&] { heard += "1"; });
    // Asked for while the first tip is on screen, this one does not replace its text, but its
    // callback joins the first. Both run between 0.5 and 1.5 s, in the order they came, hence
    // "12".
    facade.ShowCommonLineTip("another", owner, [&] { heard += "2"; });
    Advance(0.5);
    EXPECT_EQ(Need("CommonLineTip/Warning/Text").Get<Text>()->GetText(), "欢迎回来");
    EXPECT_EQ(heard, "");
    Picture("filled line tip");
    Advance(1);
    EXPECT_EQ(heard, "12");
    EXPECT_FALSE(Shown("CommonLineTip"));
    facade.ShowCommonLineTip("again");
    Advance(0.1);
    EXPECT_EQ(Need("CommonLineTip/Warning/Text").Get<Text>()->GetText(), "again");
}

TEST_F(PopUpTest, ALineTipStaysUntilItIsReadAndMakesWayForTheNext) {
    SceneManager& facade = SceneManager::GetInstance();
    const std::string longText = "手机没有空间了，这一步没能保存，清理一下再试吧";  // five characters a second
    const auto says = [this] { return Shown("CommonLineTip/Warning") ? Need("CommonLineTip/Warning/Text").Need<Text>().GetText() : ""; };
    facade.ShowCommonLineTip(longText);
    Advance(1);
    facade.ShowCommonLineTip("太快了");
    Advance(3.5);
    EXPECT_EQ(says(), longText);
    facade.ShowCommonLineTip("后来的");
    EXPECT_EQ(says(), "后来的");
    Advance(2);
    EXPECT_EQ(says(), "");
    bool isOver = false;
    facade.ShowCommonLineTip(longText, owner, [&] { isOver = true; });
    // Three rounds of 1.8 s make 5.4 s, more than the 4.6 s the text needs. If each repeated
    // request started the time anew, the callback would still be waiting.
    for (int i = 0; i < 3; ++i) {
        Advance(1.8);
        facade.ShowCommonLineTip(longText);
    }
    EXPECT_TRUE(isOver) << "nobody puts off what waits for its end";
}

TEST_F(PopUpTest, AMessageBoxOffersWhatItIsGivenAndClosesFirst) {
    std::string heard;
    BaseCommonMSGType options(owner);
    // Records whether the box is still visible when the answer runs. The box has to hide first,
    // otherwise a callback that opened it again would see it closed right afterwards.
    options.successCall = [&] { heard += Shown("CommonMSGBox") ? "open" : "closed"; };
    SceneManager::GetInstance().ShowCommonMSGBox("公告", "亲爱的店长：\n旅馆今天晚上十点开始打扫，大约需要两个小时。打扫的时候猫咪们会在花园里等你，记得带上小鱼干哦！", options);
    EXPECT_FALSE(Shown("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle"));
    Advance(0.1);
    Picture("filled message box");
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    EXPECT_EQ(heard, "closed");

    options.autoClose = false;
    options.cancleCall = [&] { heard += "!"; };
    SceneManager::GetInstance().ShowCommonMSGBox("公告", "x", options);
    Advance(0.1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle");
    EXPECT_EQ(heard, "closed!");
    EXPECT_TRUE(Shown("CommonMSGBox"));
}

TEST_F(PopUpTest, TheTapThatOpensAQuestionDoesNotAnswerItToo) {
    SceneManager::GetInstance().ShowCommonMSGBox("公告", "x", BaseCommonMSGType(owner, [] {}));
    const auto tapVeil = [this] {
        Advance(0.1);
        Need("CommonMSGBox/BG").Need<Button>().Press();
    };
    // This press comes 0.1 s after opening and is ignored. The second one comes at 0.1 + 0.3 + 0.1
    // = 0.5 s and closes the box.
    tapVeil();
    EXPECT_TRUE(Shown("CommonMSGBox"));
    Advance(0.3);
    tapVeil();
    EXPECT_FALSE(Shown("CommonMSGBox"));
}

TEST_F(PopUpTest, WaitingBlocksFromTheFirstKeyToTheLastAndShowsItselfLate) {
    SceneManager& facade = SceneManager::GetInstance();
    const int first = facade.RegistWaitingEvent(), second = facade.RegistWaitingEvent();
    // The menu is there from the first key on, but its content appears somewhere between 0.5 and 1
    // s, so a short wait does not flash a picture.
    Advance(0.5);
    EXPECT_TRUE(Shown("WaitingMenu"));
    EXPECT_FALSE(Shown("WaitingMenu/Content"));
    Advance(0.5);
    EXPECT_TRUE(Shown("WaitingMenu/Content"));
    EXPECT_TRUE(facade.UnRegistWaitingEvent(first));
    // A key counts once. Giving it back again answers false and must not use up the second key,
    // which still holds the menu open.
    EXPECT_FALSE(facade.UnRegistWaitingEvent(first));
    EXPECT_TRUE(Shown("WaitingMenu"));
    facade.UnRegistWaitingEvent(second);
    EXPECT_FALSE(Shown("WaitingMenu"));
    // Unlike the keys, these calls are not counted: two shows are undone by one hide.
    facade.DoShowWaitingNetwork();
    facade.DoShowWaitingNetwork();
    facade.DoHideWaitingNetwork();
    EXPECT_FALSE(Shown("WaitingMenu"));
}

TEST_F(PopUpTest, AnErrorStaysAboveEverythingAndIsShownOnceAtATime) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    PopUp<CommonErrorMenu>().DoShow({.title = "哎呀，出错啦~", .content = "旅馆里出现了异常情况，请向客服反馈~", .button = "重新连接", .connectCall = [&] { heard += "1"; }, .playerID = "7", .time = 9, .needSupport = true});
    // Dropped, because the first error has not been answered yet; its text and code stay.
    PopUp<CommonErrorMenu>().DoShow({.title = "another", .content = "two", .button = "", .connectCall = nullptr, .playerID = "", .time = 0});
    EXPECT_EQ(Need("CommonErrorMenu/Content/Tip_1").Get<Text>()->GetText(), "旅馆里出现了异常情况，请向客服反馈~");
    EXPECT_EQ(Need("CommonErrorMenu/Content/FailCode").Get<Text>()->GetText(), "( 玩家ID 7 时间 9 )");
    facade.ShowCommonMSGBox("below", "it");
    Advance(1.2);
    Picture("filled error");
    Tap("CommonErrorMenu/Content/BtnList/Btn_0");
    Advance(0.5);
    EXPECT_TRUE(Shown("CommonErrorMenu"));
    Tap("CommonErrorMenu/Content/BtnList/Btn_1");
    PopUp<CommonErrorMenu>().DoShow({.title = "three", .content = "", .button = "", .connectCall = nullptr, .playerID = "", .time = 0});
    Advance(0.5);
    EXPECT_EQ(heard, "1");
    EXPECT_EQ(Need("CommonErrorMenu/Content/Title").Get<Text>()->GetText(), "three");
}

TEST_F(PopUpTest, AQuestionGetsOneAnswer) {
    std::string heard;
    for (const char* button : {"DoneBtn", "CancleBtn"}) {
        SceneManager::GetInstance().ShowCommonWarningTip("确认", "真的吗？", owner, [&] { heard += "yes "; }, [&] { heard += "no "; });
        Advance(0.5);
        Picture("filled question");
        Tap("CommonWarningTip/Content/ButtonList/" + std::string(button));
        Tap("CommonWarningTip/Content/ButtonList/" + std::string(button));  // too late: it is closing
        Advance(0.5);
    }
    EXPECT_EQ(heard, "yes no ");
}

TEST_F(PopUpTest, AQuestionAskedWhileTheLastOneClosesStaysOpen) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    facade.ShowCommonWarningTip("确认", "一？", owner, [&] { heard += "1"; });
    Advance(1);
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    // 0.05 s is too short for the closing to finish. The new question has to stop it, or the end
    // of the old closing would hide the new question too.
    Advance(0.05);
    facade.ShowCommonWarningTip("确认", "二？", owner, [&] { heard += "2"; });
    Advance(1);
    EXPECT_EQ(heard, "1");
    ASSERT_TRUE(Shown("CommonWarningTip"));
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    Advance(1);
    EXPECT_EQ(heard, "12");
}

// Whatever waits, and whenever it began to.
TEST_F(PopUpTest, WhatLeadsOutOfTheSessionCanBePressedWhileSomethingWaits) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    BaseCommonMSGType options(owner);
    options.successCall = [&] { heard += "box "; };
    facade.ShowCommonMSGBox("登陆失败", "x", options);
    PopUp<CommonErrorMenu>().DoShow({.title = "x", .content = "y", .button = "", .connectCall = [&] { heard += "error "; }, .playerID = "", .time = 0});
    // The key is not kept, so this wait lasts for the rest of the test. Together with the loading
    // screen it would swallow the taps if it lay above the pop-ups.
    facade.RegistWaitingEvent();
    facade.ShowUpLoading(true);
    facade.ShowCommonMSGBox("登陆失败", "x", options);  // below the error
    Advance(1.2);
    Tap("CommonErrorMenu/Content/BtnList/Btn_1");
    Advance(1);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    EXPECT_EQ(heard, "error box ");
}

TEST_F(PopUpTest, AnAnswerEndsWithWhoAsked) {
    int heard = 0;
    const auto hear = [&] { ++heard; };
    BaseCommonMSGType options(owner);
    options.successCall = hear;
    SceneManager::ShowCommonLineTip("小鱼干不够啦", owner, hear);
    SceneManager::ShowCommonMSGBox("公告", "x", options);
    SceneManager::ShowCommonWarningTip("确认", "真的吗？", owner, hear);
    // Ends while all three pop-ups are open. The buttons still close their boxes and the line tip
    // still runs out, but none of the three callbacks is called.
    owner.End();
    Advance(0.5);
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnDone");
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    Advance(2);
    EXPECT_EQ(heard, 0);
    EXPECT_FALSE(Shown("CommonMSGBox") || Shown("CommonWarningTip"));
}

TEST_F(PopUpTest, AnErrorWithoutACodeUsesTheRoomAndMayStayOpen) {
    int updates = 0;
    // With no player and a time of 0 there is no code to show, so the text goes to Tip_2 instead
    // of Tip_1. As exitAfterInteract is false, the button stays usable and two taps give two
    // updates.
    PopUp<CommonErrorMenu>().DoShow({.title = "有新版本推出咯~", .content = "新版本将提供更好的游戏体验！\n请点击按钮更新哦~", .button = "马上更新!",
                                                             .connectCall = [&] { ++updates; }, .playerID = "", .time = 0, .exitAfterInteract = false, .mark = 1, .icon = 1});
    Advance(1.2);
    Picture("filled update");
    EXPECT_TRUE(Shown("CommonErrorMenu/Content/Tip_2"));
    EXPECT_FALSE(Shown("CommonErrorMenu/Content/Tip_1"));
    for (int i = 0; i < 2; ++i) {
        Tap("CommonErrorMenu/Content/BtnList/Btn_1");
        Advance(0.5);
    }
    EXPECT_EQ(updates, 2);
}

TEST_F(PopUpTest, ALongWaitIsSpentWithMoreThanOneCat) {
    SceneManager::GetInstance().RegistWaitingEvent();
    Advance(1);
    const SpritePtr first = Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite;
    Picture("filled waiting");
    // The same cat is still there at 1 + 7 = 8 s and another one at 8.6 s, so the change falls
    // between the two.
    Advance(7);
    EXPECT_EQ(Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite, first);
    Advance(0.6);
    EXPECT_NE(Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite, first);
}

TEST_F(PopUpTest, ABlockingTipBlocksUntilItsEndEvenWithoutACallback) {
    SceneManager& facade = SceneManager::GetInstance();
    // The true makes the tip catch the pointer. The request for "more" on the next line must not
    // end the block early.
    PopUp<CommonLineTip>().DoShow("马上就好", true);
    facade.ShowCommonLineTip("more");
    const auto blocked = [tip = &Need("CommonLineTip")] { return Pointer::ObjectUnder({0, -200}) == tip; };
    Advance(1);
    EXPECT_TRUE(blocked());
    Advance(0.5);
    EXPECT_FALSE(blocked());
    facade.ShowCommonLineTip("旅馆里的每一位客人都收到了今天的小鱼干，明天早上请再来看看猫咪们有没有留下什么礼物给你哦");
    Advance(0.1);
    Picture("filled long line tip");
    EXPECT_FALSE(Need("CommonLineTip/Warning/Text").Get<Text>()->Spills());
}

TEST_F(PopUpTest, AReportIsSentFromTheBoxAndThenAnswers) {
    BuildSettings().erase("CATHOTEL_REPORTS");
    std::string heard;
    BaseCommonMSGType options(owner);
    // Runs when the player leaves the report page, not when they tap the report button, so heard
    // stays empty until QuitBtn.
    options.reportCall = [&] { heard += Shown("CommonMSGBox") ? "open" : "closed"; };
    options.cancleCall = [] {};
    SceneManager::GetInstance().ShowCommonMSGBox("出错了", "猫咪们正在想办法…", options);
    Advance(0.1);
    Picture("filled message box with report");
    Tap("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnReport");
    // There is no server for it: the player hears so, may try again, and can leave.
    EXPECT_EQ(Need("CommonMSGBox/BugView/View/Title").Get<Text>()->GetText(), "网络连接失败");
    EXPECT_TRUE(Shown("CommonMSGBox/BugView/View/UpBtn"));
    EXPECT_EQ(heard, "");
    Tap("CommonMSGBox/BugView/QuitBtn");
    EXPECT_EQ(heard, "closed");
}

TEST_F(PopUpTest, AReportShowsHowFarItIsAndCannotBeLeftMeanwhile) {
    BaseCommonMSGType options(owner);
    SceneManager::GetInstance().ShowCommonMSGBox("a", "b", options);
    auto& page = *GameObject::FindInScenes("CommonMSGBox")->Find<BugView>("BugView");
    int left = 0;
    page.ShowPage([&] { ++left; });
    for (const auto state : {BugView::State::Ready, BugView::State::Uploading, BugView::State::Sent, BugView::State::Failed}) {
        page.SetState(state);
        // 0.426 must read as 42%: the share is cut off, not rounded, which would give 43.
        if (state == BugView::State::Uploading) page.SetProgress(0.426f);
        Advance(0.05);
        Picture("filled report " + std::to_string(static_cast<int>(state)));
        if (state != BugView::State::Uploading) continue;
        EXPECT_NE(Need("BugView/View/Content").Get<Text>()->GetText().find("(42%)"), std::string::npos);
        // Leaving is refused during the upload. After the loop the last state is Failed, where the
        // same button works and calls back once.
        Tap("BugView/QuitBtn");
        EXPECT_EQ(left, 0);
    }
    Tap("BugView/QuitBtn");
    EXPECT_EQ(left, 1);
}

TEST_F(PopUpTest, ATipPageShowsItsLinesAndClosesOnce) {
    const CommonTip tip(Json::parse(R"({"title": "猫咪拼图", "content": ["[cr]每天[/cr]可以挑战三次。", "[b]拼图[/b]集齐后，猫咪会送你一份礼物。", "拼得越快，得到的小鱼干越多。[n]没有拼完的图会留到第二天。"]})"));
    // [cr] becomes the colour tag, [b] stays bold, and [n] starts a new line with two spaces
    // before it. The entries of the list are joined by line breaks.
    EXPECT_EQ(tip.GetAllTipDes(), "<color=#ea6b61>每天</color>可以挑战三次。\n<b>拼图</b>集齐后，猫咪会送你一份礼物。\n拼得越快，得到的小鱼干越多。\n  没有拼完的图会留到第二天。");
    EXPECT_EQ(CommonTip(Json::parse("{}")).GetAllTipDes(), "");
    SceneManager& facade = SceneManager::GetInstance();
    for (int i = 0; i < 2; ++i) {
        facade.PushUIPanel("Activity/CommonTipMenu", {tip});
        Need("CommonTipMenu/BG").Get<Button>()->Press();  // too early
        Advance(0.5);
        EXPECT_TRUE(Shown("CommonTipMenu"));
        Picture("filled tip page");
        Need("CommonTipMenu/BG").Get<Button>()->Press();
        Advance(0.5);
        EXPECT_FALSE(Shown("CommonTipMenu"));
    }
}

TEST_F(PopUpTest, AnErrorInTheLogReachesThePlayerWhoCanLeaveThoughItGoesOn) {
    ExpectError("broken");
    const Ref<GameObject> start(&Need("UIStart"));
    const auto fail = [](int frames, auto advance) {
        for (int i = 0; i < frames; ++i) {
            Log::Error("broken");
            advance();
        }
    };
    // 90 frames of 0.016 s are 1.44 s with an error in each. The repeated errors must not start
    // the dialog anew, or its button could not be tapped, nor may they keep the tap from leading
    // out while they go on.
    fail(90, [&] { Advance(0.016); });
    Tap("CommonErrorMenu/Content/BtnList/Btn_1");
    fail(60, [&] { Advance(0.016); });
    EXPECT_FALSE(start);
}

TEST_F(PopUpTest, AFaultIsShownOnceAndLeadsToANewStart) {
    Life listening;
    int logged = 0;
    Log::Listen(listening, [&](Log::Level, const std::string& text) {
        if (text.find("CommonErrorMenu::DoShow") == std::string::npos) return;
        ++logged;
        // Answers the dialog's own log entry with another error. If that opened the dialog again,
        // it would log again and the two would call each other without end; a count of 1 shows
        // that the chain stops.
        CommonUtils::ShowErr(ErrCode::Default, "a fault in the dialog itself");
    });
    CommonUtils::ShowErr(ErrCode::Default, "broken");
    EXPECT_EQ(logged, 1);
    Advance(1.2);
    EXPECT_EQ(Need("CommonErrorMenu/Content/Title").Get<Text>()->GetText(), "哎呀，出错啦~");
    const Ref<GameObject> start(&Need("UIStart"));
    Tap("CommonErrorMenu/Content/BtnList/Btn_1");
    Advance(3);
    EXPECT_FALSE(start);
    EXPECT_TRUE(Shown("UIStart"));
}

TEST_F(PopUpTest, OneVeilLiesOverTheScreenHoweverManyPopUpsAreOpen) {
    // Faded(1) gives 1 for a veil that is seen and 0 for one that gives way to a pop-up above it.
    const auto veil = [](const char* popUp) { return GameObject::FindInScenes(popUp)->GetInChildren<Veil>().front()->Faded(1); };
    BaseCommonMSGType options(owner);
    options.successCall = [] {};
    SceneManager::GetInstance().ShowCommonMSGBox("公告", "x", options);
    EXPECT_EQ(veil("CommonMSGBox"), 1);
    PopUp<CommonErrorMenu>().SetActive(true);
    EXPECT_EQ(veil("CommonMSGBox"), 0);
    EXPECT_EQ(veil("CommonErrorMenu"), 1);
    PopUp<CommonErrorMenu>().SetActive(false);
    EXPECT_EQ(veil("CommonMSGBox"), 1);
}
