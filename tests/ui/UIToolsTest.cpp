/*
 * Checks the helpers that place, scale and search interface elements and turn marked text into
 * what the player reads. The fixture tests build small elements in a test game and compare exact
 * numbers. The last test needs no game and calls the text functions directly. Names in spoken text
 * come from shared game data, which the tests fill in first where a name matters.
 */
#include "ui/widgets/UITools.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "engine/Clipboard.h"
#include "engine/RichText.h"
#include "engine/Text.h"
#include "game/building/RoomsData.h"
#include "game/social/SocialPlayerData.h"
#include "game/story/StoryRole.h"
#include "support/TestGame.h"
#include "ui/widgets/GOExtentionUtil.h"

using UIToolsTest = TestGame;

TEST_F(UIToolsTest, APivotMovesWithoutMovingTheElement) {
    GameObject& element = GameObject::Create("e");
    element.SetSize({100, 50});
    CommonUtils::SetPivot(element, {0, 0});
    // Moving the pivot from the middle to a corner shifts the position by half the size, 100 / 2
    // and 50 / 2, so the rectangle itself stays put.
    EXPECT_EQ(element.AnchoredPosition(), (Vec2{-50, -25}));
    element.SetRotation(30);
    element.SetLocalScale({2, 3});
    const Vec2 middle = CommonUtils::Clear_Pivot_Offset(element);
    CommonUtils::SetPivotUnMove(middle, element);
    EXPECT_NEAR(element.Pivot().x, 0.5, 0.001);
    EXPECT_NEAR(element.WorldPosition().x, middle.x, 0.01);
    EXPECT_NEAR(CommonUtils::Clear_Pivot_Offset(element).y, middle.y, 0.01);
}

TEST_F(UIToolsTest, ABubbleFitsWhatIsSaid) {
    GameObject& bubble = GameObject::Create("bubble");
    GameObject::Create("BG_1", &bubble);
    Text& label = GameObject::Create("Text", &bubble).Add<Text>();
    CommonUtils::SetTextSize(bubble, "一二三四五六七八九十一");
    // With eleven characters the width follows the font, plus 60; with twelve it is 280, and the
    // label must still hold the text.
    EXPECT_NEAR(bubble.Size().x, 11 * label.font + 60, 1);
    CommonUtils::SetTextSize(bubble, "一二三四五六七八九十一二");
    EXPECT_EQ(bubble.Size().x, 280);
    EXPECT_FALSE(label.Spills());
}

TEST_F(UIToolsTest, ElementsFollowTheShapeOfTheScreen) {
    Resize(1536, 576);  // half as wide again as the design
    // The screen ratios are 1.5 for width and 1 for height. From a scale of 2, replacing gives
    // 1.5, multiplying 3 and dividing 4/3. The base case ignores the screen: 100 * 512 / 1024 =
    // 50.
    const struct {
        const char* name;
        void (*apply)(GameObject&, bool, bool);
        bool width, height;
        Vec2 scale, size;
    } cases[] = {{"SetScaleWithWidthScale", CommonUtils::SetScaleWithWidthScale, true, false, {1.5f, 2}, {100, 40}},
                 {"SetSizeWithScale", CommonUtils::SetSizeWithScale, true, true, {3, 2}, {100, 40}},
                 {"UnSetSizeWithScale", CommonUtils::UnSetSizeWithScale, true, false, {4 / 3.0f, 2}, {100, 40}},
                 {"UnSetScaleWithScalePower", CommonUtils::UnSetScaleWithScalePower, true, true, {2 / 3.0f, 2 / 3.0f}, {100, 40}},
                 {"SetScaleWithHeightScale", CommonUtils::SetScaleWithHeightScale, false, true, {2, 1}, {100, 40}},
                 {"SetSizeWithWidthScale", CommonUtils::SetSizeWithWidthScale, true, true, {2, 2}, {150, 60}},
                 {"UnSetSizeWithScalePower", CommonUtils::UnSetSizeWithScalePower, true, false, {2, 2}, {200 / 3.0f, 40}},
                 {"SetSizeWithBase", [](GameObject& e, bool w, bool h) { CommonUtils::SetSizeWithBase(e, Vec2{512, 576}, w, h); }, true, true, {2, 2}, {50, 40}}};
    for (const auto& one : cases) {
        GameObject& element = GameObject::Create("e", &Need("TopCanvas"));
        element.SetSize({100, 40});
        element.SetLocalScale(2);
        one.apply(element, one.width, one.height);
        EXPECT_NEAR((element.LocalScale() - one.scale).Length() + (element.Size() - one.size).Length(), 0, 0.001) << one.name;
    }
}

TEST_F(UIToolsTest, SearchesGoByTagAndAncestor) {
    GameObject &a = GameObject::Create("a"), &b = GameObject::Create("b", &a), &c = GameObject::Create("c", &b);
    b.tag = c.tag = "Cat";
    a.Add<Image>();
    b.Add<Image>();
    Image& own = c.Add<Image>();
    // Order is part of the result: the tag search lists the deeper c first, the child collection
    // lists b first.
    EXPECT_EQ(GOExtentionUtil::FindGameObjectsWithTagRecursive(a, "Cat"), (std::vector{&c, &b}));
    EXPECT_EQ(GOExtentionUtil::GetAllChildCollection(a), (std::vector{&b, &c}));
    EXPECT_EQ(&GOExtentionUtil::GetRootParent(c), &a);
    // The numbers count steps up from the object, the first included and the second not: b is 1
    // and a is 2, so 2 to 3 finds a while 2 to 2 is empty.
    EXPECT_EQ(GOExtentionUtil::GetComponentInParent<Image>(own, 1, 5), b.Get<Image>());
    EXPECT_EQ(GOExtentionUtil::GetComponentInParent<Image>(own, 2, 3), a.Get<Image>());
    EXPECT_EQ(GOExtentionUtil::GetComponentInParent<Image>(own, 2, 2), nullptr);
    EXPECT_EQ(GOExtentionUtil::GetComponentInParent<Image>(own, 1, 1), nullptr);
}

TEST_F(UIToolsTest, WhatIsSaidNamesTheHotelAndThePlayer) {
    EXPECT_EQ(CommonUtils::TurnSayContent("欢迎来到@，$！"), "欢迎来到澜岫旅馆，！");
    // Inserted names are not searched again: the $ in the hotel name and the @ in the nickname
    // stay as typed, and the nickname's angle brackets are escaped.
    Data<RoomsData>().ToRead(Json::parse(R"({"buildPlayerData": {"hotelName": "$家"}})"));
    Data<SocialPlayerData>().nickName = "a@<b>";
    EXPECT_EQ(CommonUtils::TurnSayContent("@ $"), "$家旅馆 a@" + Text::Escape("<b>"));
}

TEST_F(UIToolsTest, ANameWithMarksIsShownWhole) {
    Data<RoomsData>().ToRead(Json::parse(R"({"buildPlayerData": {"hotelName": "[cr]喵>_<"}})"));
    const std::string line = Spoken("[cb]欢迎[/cb]来到@！");
    // Marks in the sentence do not count, but the one in the name does: 4 for the greeting, 8 for
    // the name, 2 for 旅馆 and 1 for the final mark.
    EXPECT_EQ(RichText::CountCharacters(line), 15) << line;
    EXPECT_NE(line.find("[cr]喵"), std::string::npos);
}

TEST_F(UIToolsTest, ACopiedTextIsOnTheClipboard) {
    CommonUtils::Copy("猫 7");
    EXPECT_EQ(Clipboard::Get(), "猫 7");
}

TEST(TextMarks, BecomeRichText) {
    EXPECT_EQ(CommonUtils::TurnContent("[b]猫[/b][n][cr]a[/cr]", 0), "<b>猫</b>\n  <color=#ea6b61>a</color>");
    // The second argument picks the style: 0 indents after a line break, 3 does not, and 1 gives
    // [cr] another colour.
    EXPECT_EQ(CommonUtils::TurnContent("[n][cr]", 3), "\n<color=#ea6b61>");
    EXPECT_EQ(CommonUtils::TurnContent("[cr]", 1), "<color=#c72f00>");
    const std::string name = "鱼";
    EXPECT_EQ(CommonUtils::GetTaskDescribe("收集#个@", 3, &name), "收集3个鱼");
    EXPECT_EQ(CommonUtils::GetTaskDescribe("@#", 3, nullptr), "@3");
}
