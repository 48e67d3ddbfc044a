#include "ui/ScreenFit.h"

#include "core/GameManager.h"
#include "engine/Canvas.h"
#include "support/TestGame.h"
#include "ui/AnimComponents.h"
#include "ui/CommonPanelUIAnim.h"

using ScreenFitTest = TestGame;

TEST_F(ScreenFitTest, ElementsAtTheEdgeLeaveRoomForTheNotch) {
    Resize(2048, 1152);
    GameManager::GetInstance().InitLogicData();
    GameObject& canvas = Need("TopCanvas");
    std::vector<GameObject*> elements;
    for (const auto side : {SideUIFit::AnchorsType::Left, SideUIFit::AnchorsType::Right, SideUIFit::AnchorsType::Top}) {
        GameObject& element = *elements.emplace_back(&GameObject::Create("e", &canvas));
        element.SetActive(false);
        element.Add<SideUIFit>().side = side;
        element.SetActive(true);
    }
    Screen::SetSafeArea({100, 0, 1948, 1152});
    Advance(1.2);
    EXPECT_EQ(elements[0]->AnchoredPosition().x, 50);  // 100 pixels are 50 units here
    EXPECT_EQ(elements[1]->AnchoredPosition().x, 0);
    EXPECT_EQ(elements[2]->AnchoredPosition(), (Vec2{0, 0}));
    Screen::SetSafeArea({0, 0, 1848, 1152});
    Advance(1.2);
    EXPECT_EQ(elements[0]->AnchoredPosition().x, 0);
    EXPECT_EQ(elements[1]->AnchoredPosition().x, -100);
}

TEST_F(ScreenFitTest, APictureCoversItsParentInItsProportions) {
    GameObject& frame = GameObject::Create("frame", &Need("TopCanvas"));
    frame.SetSize({400, 100});
    GameObject& picture = GameObject::Create("picture", &frame);
    picture.Add<Image>().sprite = Pictures::Find("ui/cat_head");  // a square
    picture.Add<FitImage>();
    Advance(0.05);
    EXPECT_EQ(picture.Size(), (Vec2{400, 400}));
    frame.SetSize({100, 500});
    Advance(0.05);
    EXPECT_EQ(picture.Size(), (Vec2{500, 500}));
}

TEST_F(ScreenFitTest, APanelSlidesAndASeriesStopsAtItsEnd) {
    GameObject& panel = GameObject::Create("panel", &Need("TopCanvas"));
    auto& slide = panel.Add<DoShowHideAnimUtil>();
    slide.HideAnchorPos = -300;
    slide.DOUIShowOrHide(false);
    Advance(0.2);
    slide.DOUIShowOrHide(true);  // from its end
    EXPECT_EQ(panel.AnchoredPosition().x, -300);
    Advance(0.5);
    EXPECT_EQ(panel.AnchoredPosition().x, 0);
    CommonPanelUIAnim::DOUIShowOrHide(Need("TopCanvas"), false, 1);
    Advance(0.3);
    EXPECT_EQ(panel.AnchoredPosition().x, -300);

    panel.Add<Image>();
    auto& series = panel.Add<DoSerieAnim>();
    for (const char* name : {"ui/paw", "ui/check", "ui/close", "ui/back"}) series.anim.push_back(Pictures::Find(name));
    series.speed = 2;
    series.StartOneTime();
    Advance(1.4);
    EXPECT_FALSE(series.PauseAnim);
    Advance(0.2);
    EXPECT_TRUE(series.PauseAnim);
    EXPECT_EQ(panel.Get<Image>()->sprite->name, "ui/back");
}
