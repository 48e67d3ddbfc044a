#include "core/SceneManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "support/TestGame.h"
#include "ui/CommonErrorMenu.h"

using PopUpTest = TestGame;

TEST_F(PopUpTest, ALineTipShowsAndEveryCallbackRunsAtItsEnd) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    facade.ShowCommonLineTip("欢迎回来", [&] { heard += "1"; });
    facade.ShowCommonLineTip("another", [&] { heard += "2"; });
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

TEST_F(PopUpTest, AMessageBoxOffersWhatItIsGivenAndClosesFirst) {
    std::string heard;
    BaseCommonMSGType options;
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

TEST_F(PopUpTest, WaitingBlocksFromTheFirstKeyToTheLastAndShowsItselfLate) {
    SceneManager& facade = SceneManager::GetInstance();
    const int first = facade.RegistWaitingEvent(), second = facade.RegistWaitingEvent();
    Advance(0.5);
    EXPECT_TRUE(Shown("WaitingMenu"));
    EXPECT_FALSE(Shown("WaitingMenu/Content"));
    Advance(0.5);
    EXPECT_TRUE(Shown("WaitingMenu/Content"));
    EXPECT_TRUE(facade.UnRegistWaitingEvent(first));
    EXPECT_FALSE(facade.UnRegistWaitingEvent(first));
    EXPECT_TRUE(Shown("WaitingMenu"));
    facade.UnRegistWaitingEvent(second);
    EXPECT_FALSE(Shown("WaitingMenu"));
    facade.DoShowWaitingNetwork();
    facade.DoShowWaitingNetwork();
    facade.DoHideWaitingNetwork();
    EXPECT_FALSE(Shown("WaitingMenu"));
}

TEST_F(PopUpTest, AnErrorStaysAboveEverythingAndIsShownOnceAtATime) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    facade.GetCommonErrorMenu().DoShow({.title = "哎呀，出错啦~", .content = "旅馆里出现了异常情况，请向客服反馈~", .button = "重新连接", .connectCall = [&] { heard += "1"; }, .playerID = "7", .time = 9});
    facade.GetCommonErrorMenu().DoShow({.title = "another", .content = "two", .button = "", .connectCall = nullptr, .playerID = "", .time = 0});
    EXPECT_EQ(Need("CommonErrorMenu/Content/Tip_1").Get<Text>()->GetText(), "旅馆里出现了异常情况，请向客服反馈~");
    EXPECT_EQ(Need("CommonErrorMenu/Content/FailCode").Get<Text>()->GetText(), "( 玩家ID 7 时间 9 )");
    facade.ShowCommonMSGBox("below", "it");
    Advance(1.2);
    Picture("filled error");
    Tap("CommonErrorMenu/Content/Btn_1");
    Advance(0.5);
    EXPECT_EQ(heard, "1");
    EXPECT_FALSE(Shown("CommonErrorMenu"));
}

TEST_F(PopUpTest, AQuestionGetsOneAnswer) {
    std::string heard;
    for (const char* button : {"DoneBtn", "CancleBtn"}) {
        SceneManager::GetInstance().ShowCommonWarningTip("确认", "真的吗？", [&] { heard += "yes "; }, [&] { heard += "no "; });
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
    facade.ShowCommonWarningTip("确认", "一？", [&] { heard += "1"; });
    Advance(0.5);
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    Advance(0.05);
    facade.ShowCommonWarningTip("确认", "二？", [&] { heard += "2"; });
    Advance(0.5);
    EXPECT_EQ(heard, "1");
    ASSERT_TRUE(Shown("CommonWarningTip"));
    Tap("CommonWarningTip/Content/ButtonList/DoneBtn");
    Advance(0.5);
    EXPECT_EQ(heard, "12");
}

TEST_F(PopUpTest, WhatOpensOverTheWaitingOverlayStaysThereWhenMoreHoldersCome) {
    SceneManager& facade = SceneManager::GetInstance();
    facade.DoShowWaitingNetwork();
    facade.ShowCommonMSGBox("登陆失败", "x");
    facade.RegistWaitingEvent();
    EXPECT_GT(Need("CommonMSGBox").SiblingIndex(), Need("WaitingMenu").SiblingIndex());
}

TEST_F(PopUpTest, WhatCoversAnErrorCoversThePopUpsBelowItToo) {
    SceneManager& facade = SceneManager::GetInstance();
    facade.GetCommonErrorMenu().DoShow({.title = "x", .content = "y", .button = "", .connectCall = nullptr, .playerID = "", .time = 0});
    facade.RegistWaitingEvent();
    facade.ShowCommonMSGBox("a", "b");
    EXPECT_LT(Need("CommonMSGBox").SiblingIndex(), Need("CommonErrorMenu").SiblingIndex());
    EXPECT_LT(Need("CommonErrorMenu").SiblingIndex(), Need("WaitingMenu").SiblingIndex());
}

TEST_F(PopUpTest, AnErrorWithoutACodeUsesTheRoomAndMayStayOpen) {
    int updates = 0;
    SceneManager::GetInstance().GetCommonErrorMenu().DoShow({.title = "有新版本推出咯~", .content = "新版本将提供更好的游戏体验！\n请点击按钮更新哦~", .button = "马上更新!",
                                                             .connectCall = [&] { ++updates; }, .playerID = "", .time = 0, .exitAfterInteract = false, .mark = 1, .icon = 1});
    Advance(1.2);
    Picture("filled update");
    EXPECT_TRUE(Shown("CommonErrorMenu/Content/Tip_2"));
    EXPECT_FALSE(Shown("CommonErrorMenu/Content/Tip_1"));
    for (int i = 0; i < 2; ++i) {
        Tap("CommonErrorMenu/Content/Btn_1");
        Advance(0.5);
    }
    EXPECT_EQ(updates, 2);
}

TEST_F(PopUpTest, ALongWaitIsSpentWithMoreThanOneCat) {
    SceneManager::GetInstance().RegistWaitingEvent();
    Advance(1);
    const SpritePtr first = Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite;
    Picture("filled waiting");
    Advance(7);
    EXPECT_EQ(Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite, first);
    Advance(0.6);
    EXPECT_NE(Need("WaitingMenu/Content/BG/Cat").Get<Image>()->sprite, first);
}
