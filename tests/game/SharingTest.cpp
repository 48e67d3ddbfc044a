/*
 * Checks player-written texts against the banned words, the signature of a request, the saving of
 * a part of the screen to the album and the sharing page. Text checks and signatures are judged
 * straight from the call, while pictures and pages need time to advance before their files, tips
 * and callbacks can be looked at. The picture tests read back the files written in the persistent
 * folder.
 */
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "game/sharing/ShareUtils.h"
#include "game/texts/TextCheckApi.h"
#include "support/SdkGame.h"
#include "ui/menus/Layers.h"
#include "ui/menus/UIManager.h"
#include "ui/popups/CommonLineTip.h"

class SharingTest : public SdkGame {};

TEST_F(SharingTest, ABannedWordIsFoundWhateverItsLettersSizeAndNoOtherTextIsRefused) {
    // Many of these hold a banned word only by accident, across the border of two harmless ones:
    // 迷药 is refused in 有人卖迷药 but passes in 昏迷药水.
    const struct {
        const char* text;
        bool passes;
    } cases[] = {{"毛毛的旅馆", true}, {"", true}, {"快来低价充值啦", false}, {"FuCk", false}, {"加QQ群领礼包", false},
                 {"妈妈的旅馆", true}, {"大麻薯", true}, {"今日你最棒", true}, {"海盗号", true}, {"门外挂灯笼", true}, {"特色情书", true}, {"你这混蛋", false},
                 {"消毒猫碗", true}, {"秒杀猫粮", true}, {"还完贷款啦", true}, {"每天点击领取奖励", true}, {"问问官方客服", true}, {"收到中奖通知啦", true},
                 {"在家赚钱", true}, {"节约炮弹", true}, {"昏迷药水", true}, {"时时彩虹", true}, {"有人卖迷药", false}};
    for (const auto& [text, passes] : cases) {
        // Exactly one of the two callbacks must come, and once. No time advances before the counts
        // are read, so the answer has to arrive within the call.
        int good = 0, bad = 0;
        TextCheckApi::TextCheck_Async(text, [&] { ++good; }, [&](TextCheckApi::RequestCall) { ++bad; });
        EXPECT_EQ(good, passes) << text;
        EXPECT_EQ(bad, !passes) << text;
    }
    BannedTextLoader table;
    // An empty entry would be found in every text, so it must count for nothing: 猫 passes although
    // the table holds one.
    table.LoadGameObjectData(Json::parse(R"({"banned":{"configData":{"1":{"text":""},"2":{"text":"SPAM"}}}})"));
    EXPECT_FALSE(table.FindIn("猫"));
    EXPECT_TRUE(table.FindIn("no Spam here"));
}

// The known answer of each digest for the text "abc".
TEST_F(SharingTest, SignaturesGoByTheSortedParameters) {
    using TextCheckApi::Utils::genSignature;
    // Given as b and a, the names are sorted, their empty values add nothing, and the secret c
    // comes last, which makes "abc". Unsorted it would be "bac" and another digest.
    EXPECT_EQ(genSignature("c", {{"b", ""}, {"a", ""}}), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(genSignature("c", {{"b", ""}, {"a", ""}}, "sm3"), "66c7f0f462eeedd9d1f2d46bdc10e4e24167c4875cf2f7a2297da02b8f4ba8e0");
}

TEST_F(SharingTest, APartOfTheScreenReachesTheAlbumAndNoPictureReplacesAnother) {
    GameObject& area = OpenPage(R"(<Node anchor="center" size="200 100"><Image name="Red" anchor="fill" plain="yes" color="#ff0000"/></Node>)");
    std::vector<bool> answers;
    const auto save = [&] {
        ShareUtils::ReqSavePNG_FromUI(area, {&listener, [&](bool saved) { answers.push_back(saved); }}, "cat.png");
        Advance(0.5);
    };
    area.SetParent(&Layers::Get(Layer::Menus));
    save();
    EXPECT_EQ(LineTip(), "已保存到相册");
    // The second picture is taken while a tip is showing, and must still equal the first one pixel
    // for pixel.
    PopUp<CommonLineTip>().DoShow("只是路过");
    Advance(0.3);
    save();
    LineTip();
    const Bitmap first = LoadBitmap(Files::Persistent() + "album/cat.png");
    // The area of 200 by 100 comes out two pixels smaller each way, and its very first pixel is
    // already pure red.
    EXPECT_EQ(first.width, 198);
    EXPECT_EQ(first.height, 98);
    EXPECT_EQ(first.rgba[0], 255);
    EXPECT_EQ(first.rgba[1], 0);
    EXPECT_EQ(LoadBitmap(Files::Persistent() + "album/cat 2.png").rgba, first.rgba) << "a tip that passes is no part of it";

    SDKManager::GetInstance().baseSDK->albumAllowed = false;
    save();
    EXPECT_EQ(LineTip(), "保存到相册失败，请检查是否授权存储权限");
    EXPECT_EQ(answers, (std::vector<bool>{true, true, false}));
}

TEST_F(SharingTest, TheSharePageGoesAgainAlsoWhenWhoeverAskedIsGone) {
    Login();
    ASSERT_TRUE(Steps::Run("open HotelMenu; wait 2"));
    int told = 0;
    {
        // Owns the callback and dies at the end of this block, before the sharing is over. So the
        // callback must never run, yet the page has to close and the effects have to return
        // without it.
        const Living screen;
        PopUp<SharePageMenu>().ReqShare({"Share_1", "猫咪旅馆", "来看看我的旅馆", ""}, {&screen, [&] { ++told; }});
        Advance(0.1);
        EXPECT_TRUE(Shown("SharePage/Rect"));
        SceneManager::GetInstance().GetCurrentSceneManager()->GoBack();
        EXPECT_FALSE(Shown("CommonMSGBox")) << "it goes by itself: nobody leaves the game";
        Picture("share");
        EXPECT_FALSE(Shown("TopCanvas/Effect"));
    }
    Advance(1);
    EXPECT_FALSE(Shown("SharePage/Rect"));
    EXPECT_TRUE(Shown("TopCanvas/Effect"));
    EXPECT_EQ(told, 0);
    EXPECT_GT(LoadBitmap(Files::Persistent() + "vesparo.png").width, 800);
}
