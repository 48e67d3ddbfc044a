#include "core/SceneManager.h"
#include "engine/Text.h"
#include "support/TestGame.h"

using PopUpTest = TestGame;

TEST_F(PopUpTest, ALineTipShowsAndEveryCallbackRunsAtItsEnd) {
    SceneManager& facade = SceneManager::GetInstance();
    std::string heard;
    facade.ShowCommonLineTip("欢迎回来", [&] { heard += "1"; });
    facade.ShowCommonLineTip("another", [&] { heard += "2"; });
    Advance(0.5);
    EXPECT_EQ(Need("CommonLineTip/Warning/Text").Get<Text>()->GetText(), "欢迎回来");
    EXPECT_EQ(heard, "");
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
    SceneManager::GetInstance().ShowCommonMSGBox("公告", "旅馆今天休息。", options);
    EXPECT_FALSE(Shown("CommonMSGBox/ButtonTypeList/ButtonType_1/BtnCancle"));
    Advance(0.1);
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
