#include "ui/UITools.h"

#include "core/TextMarks.h"
#include "engine/Text.h"
#include "support/TestGame.h"

using UIToolsTest = TestGame;

TEST_F(UIToolsTest, APivotMovesWithoutMovingTheElement) {
    GameObject& element = GameObject::Create("e");
    element.SetSize({100, 50});
    CommonUtils::SetPivot(element, {0, 0});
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
    EXPECT_NEAR(bubble.Size().x, 11 * label.font + 60, 1);
    CommonUtils::SetTextSize(bubble, "一二三四五六七八九十一二");
    EXPECT_EQ(bubble.Size().x, 280);
    EXPECT_FALSE(label.Spills());
}

TEST(TextMarks, BecomeRichText) {
    EXPECT_EQ(CommonUtils::TurnContent("[b]猫[/b][n][cr]a[/cr]", 0), "<b>猫</b>\n  <color=#ea6b61>a</color>");
    EXPECT_EQ(CommonUtils::TurnContent("[n][cr]", 3), "\n<color=#ea6b61>");
    EXPECT_EQ(CommonUtils::TurnContent("[cr]", 1), "<color=#c72f00>");
    const std::string name = "鱼";
    EXPECT_EQ(CommonUtils::GetTaskDescribe("收集#个@", 3, &name), "收集3个鱼");
    EXPECT_EQ(CommonUtils::GetTaskDescribe("@#", 3, nullptr), "@3");
}
