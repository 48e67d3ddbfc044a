/*
 * Checks how interface elements adapt to the size and notch of a screen, and how sliding panels,
 * picture series and rows of tweens run in time. The tests build objects under TopCanvas or from a
 * template, change the screen, the notch or a component, let time pass with Advance and then
 * compare positions, sizes or sprites. Where a moment matters, one Advance stops shortly before it
 * and the next shortly after it, so a changed duration makes a test fail. CustomerTest adds one
 * customer, loaded from a file it writes itself, whose numbers and name the last two tests expect.
 */
#include "ui/fitting/ScreenFit.h"

#include "core/GameManager.h"
#include "core/TextMarks.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Files.h"
#include "engine/Template.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/MyAnimation.h"
#include "sdk/SDKManager.h"
#include "support/TestGame.h"
#include "ui/animation/AnimComponents.h"
#include "ui/animation/CommonPanelUIAnim.h"

using ScreenFitTest = TestGame;

// A notch pushes away only what stands on its own side: the left element answers to the first
// number of the notch, the right one to the second. BesideNotch adds its shift to the offsets an
// element already has, so the element's own margins must survive each change.
TEST_F(ScreenFitTest, ElementsAtTheEdgeLeaveRoomForTheNotch) {
    Resize(2048, 1152);
    GameManager::GetInstance().InitLogicData();
    GameObject& canvas = Need("TopCanvas");
    std::vector<GameObject*> elements;
    for (const auto side : {SideUIFit::AnchorsType::Left, SideUIFit::AnchorsType::Right, SideUIFit::AnchorsType::Top}) {
        GameObject& element = *elements.emplace_back(&GameObject::Create("e", &canvas));
        // The side is set while the element is switched off, so it is already in place when the
        // element becomes active.
        element.SetActive(false);
        element.Add<SideUIFit>().side = side;
        element.SetActive(true);
    }
    GameObject& between = GameObject::Create("between", &canvas);
    between.SetAnchors({0, 0}, {1, 1});
    between.SetOffsets({20, 0}, {-10, 0});
    between.Add<BesideNotch>();
    BaseSDK phone;
    // The manager gets the address of the test's own object, so a later write to phone.notch
    // counts without registering the phone again.
    SDKManager::GetInstance().baseSDK = &phone;
    phone.notch = {100, 0};
    Advance(1.2);
    // The margin of 20 stays and the 50 units of the notch come on top.
    EXPECT_EQ(between.OffsetMin().x, 70);
    EXPECT_EQ(elements[0]->AnchoredPosition().x, 50);  // 100 pixels are 50 units here
    EXPECT_EQ(elements[1]->AnchoredPosition().x, 0);
    EXPECT_EQ(elements[2]->AnchoredPosition(), (Vec2{0, 0}));
    phone.notch = {0, 200};
    Advance(1.2);
    EXPECT_EQ(elements[0]->AnchoredPosition().x, 0);
    EXPECT_EQ(elements[1]->AnchoredPosition().x, -100);
    // The left offset must fall back from 70 to 20 while the right one goes from -10 to -110,
    // since 200 pixels are 100 units.
    EXPECT_EQ((Vec2{between.OffsetMin().x, between.OffsetMax().x}), (Vec2{20, -110}));
}

// The template names no component for the notch, so the shift has to follow from the anchors
// alone. Exit and Help stand at a side of the screen and must move; Tab stands at the left of a
// centred board and must not.
TEST_F(ScreenFitTest, WhatStandsAtTheSideMovesBesideTheNotchByItself) {
    BaseSDK phone;
    SDKManager::GetInstance().baseSDK = &phone;
    GameObject& page = OpenPage("<Node name='Page' anchor='fill'><Node name='Bar' anchor='top wide' margin='10 0 0 0' size='0 60'><Node name='Exit' anchor='left' at='4 0'/></Node>"
                                      "<Node name='Board' anchor='center' size='400 300'><Node name='Tab' anchor='left'/></Node><Node name='Help' anchor='right'/></Node>");
    // The order is Exit, Tab, Help and the width of the bar. All four are read anew at each call,
    // so one comparison also proves that nothing else has moved.
    const auto places = [&] { return Vec4{page.Need("Bar/Exit").WorldPosition().x, page.Need("Board/Tab").WorldPosition().x, page.Need("Help").WorldPosition().x, page.Need("Bar").Size().x}; };
    const Vec4 before = places();
    phone.notch = {40, 0};
    Advance(0.05);
    // The bar already keeps 10 units from the edge, so Exit needs only 40 - 10 = 30 more. The bar
    // itself keeps its width.
    EXPECT_EQ(places(), (Vec4{before.x + 30, before.y, before.z, before.w})) << "the bar's margin counts";
    phone.notch = {0, 40};  // the phone was turned round
    Advance(0.05);
    EXPECT_EQ(places(), (Vec4{before.x, before.y, before.z - 40, before.w}));
    // The shift belongs to the place within the page, not to a fixed spot on the screen: Help must
    // follow at once, with no Advance between, and still keep its 40 units.
    page.SetAnchoredPosition({1000, 0});
    EXPECT_EQ(places().z, before.z - 40 + 1000) << "it slides along with its page";
}

TEST_F(ScreenFitTest, APictureCoversItsFrameInItsProportions) {
    GameObject& frame = GameObject::Create("frame", &Need("TopCanvas"));
    frame.SetSize({400, 100});
    GameObject& picture = GameObject::Create("picture", &frame);
    picture.Add<Image>();
    frame.Add<FitImage>().SetImage(Pictures::Find("ui/cat_head"));  // a square
    // The side that needs more decides: a square that covers 400 x 100 has to be 400 x 400 and
    // sticks out in height. The size is right before any time has passed.
    EXPECT_EQ(picture.Size(), (Vec2{400, 400}));
    Advance(0.05);
    // SetImage is not called again, so the fit has to notice the new frame by itself; now the
    // height decides and gives 500 x 500.
    frame.SetSize({100, 500});
    Advance(0.05);
    EXPECT_EQ(picture.Size(), (Vec2{500, 500}));
}

TEST_F(ScreenFitTest, ABackgroundGrowsWithTheScreen) {
    // The room measures 1408 x 768. The first two screens fit into it, so it keeps its scale
    // instead of shrinking; the third is higher, and 960 / 768 = 1.25.
    for (const auto& [width, height, scale] : {std::tuple(1408, 576, 1.0f), std::tuple(1024, 768, 1.0f), std::tuple(1024, 960, 1.25f)}) {
        Resize(width, height);
        const GameObject& page = OpenPage("<Node name='Page' anchor='fill'><Image name='Room' anchor='center' size='1408 768'><With component='Backdrop'/></Image></Node>");
        EXPECT_EQ(page.Need("Room").LocalScale(), (Vec2{scale, scale})) << width << " x " << height;
    }
}

TEST_F(ScreenFitTest, TheStartScreenLeavesNoEdgeBare) {
    for (const Vec2 size : {Vec2{1024, 768}, Vec2{1024, 576}, Vec2{1800, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        const GameObject& street = Need("UIStart/BG/Picture");
        // The size alone does not tell what is drawn, as the picture may be scaled too. The
        // comparison below allows 0.01 for rounding.
        const Vec2 picture = street.Size() * street.LocalScale();
        EXPECT_TRUE(picture.x >= size.x - 0.01f && picture.y >= size.y - 0.01f) << size.x << " x " << size.y;
        Picture("start " + std::to_string(static_cast<int>(size.x)) + "x" + std::to_string(static_cast<int>(size.y)));
    }
}

TEST_F(ScreenFitTest, BandsFillWhatLiesOutsideAndStandAroundTheElementShownLast) {
    const struct {
        int width, height;
        // Here side is the expected size of each band at the left and right, level that of each
        // band above and below. A screen 1152 wide still expects a width of 0 and one of 1448
        // expects 100, so being wider than 1024 is not enough for a band.
        Vec2 side, level;
    } cases[] = {{1024, 576, {0, 0}, {1024, 0}}, {1024, 968, {0, 0}, {1024, 100}}, {1448, 576, {100, 576}, {0, 0}}, {1152, 576, {0, 576}, {0, 0}}};
    for (const auto& one : cases) {
        Resize(one.width, one.height);
        GameObject &below = GameObject::Create("below", &Need("TopCanvas")), &above = GameObject::Create("above", &Need("TopCanvas"));
        // The bands become children of this element and have to undo its scale: 1 / 0.5 = 2, which
        // is checked below.
        below.SetLocalScale(0.5f);
        below.Add<OutSideUIFitCreater>();
        above.Add<OutSideUIFitCreater>();
        EXPECT_TRUE(Shown("above/OutSideUIFit"));
        // With the newer element switched off, the bands have to stand around the older one again.
        above.SetActive(false);
        EXPECT_EQ(Need("below/OutSideUIFit").LocalScale(), (Vec2{2, 2}));
        const Vec2 side = Need("below/OutSideUIFit/L").Size(), level = Need("below/OutSideUIFit/T").Size();
        // Lengths are never negative, so their sum is near zero only if both sizes are right.
        EXPECT_NEAR((side - one.side).Length() + (level - one.level).Length(), 0, 0.01f) << one.width << " x " << one.height;
        const Vec2 edge = Screen::CanvasSize() * 0.5f - Vec2{1, 1};  // just inside the screen
        // Sizes do not prove places. A band with an expected extent must reach the point at the
        // edge, and one without must not cover it.
        EXPECT_EQ(Need("below/OutSideUIFit/L").ContainsWorldPoint({-edge.x, 0}), one.side.x > 0);
        EXPECT_EQ(Need("below/OutSideUIFit/R").ContainsWorldPoint({edge.x, 0}), one.side.x > 0);
        EXPECT_EQ(Need("below/OutSideUIFit/T").ContainsWorldPoint({0, edge.y}), one.level.y > 0);
        EXPECT_EQ(Need("below/OutSideUIFit/B").ContainsWorldPoint({0, -edge.y}), one.level.y > 0);
    }
}

TEST_F(ScreenFitTest, APanelSlidesAndASeriesStopsAtItsEnd) {
    GameObject& panel = GameObject::Create("panel", &Need("TopCanvas"));
    auto& slide = panel.Add<DoShowHideAnimUtil>();
    slide.HideAnchorPos = -300;
    slide.DOUIShowOrHide(false);
    Advance(0.2);
    // Showing starts from the hidden position wherever the hiding has got to, so x is -300 before
    // any further time passes.
    slide.DOUIShowOrHide(true);  // from its end
    EXPECT_EQ(panel.AnchoredPosition().x, -300);
    Advance(0.5);
    EXPECT_EQ(panel.AnchoredPosition().x, 0);
    // This call gets the canvas instead of the panel and still has to move the slide of the panel
    // beneath it.
    CommonPanelUIAnim::DOUIShowOrHide(Need("TopCanvas"), false, 1);
    Advance(0.3);
    EXPECT_EQ(panel.AnchoredPosition().x, -300);

    panel.Add<Image>();
    auto& series = panel.Add<DoSerieAnim>();
    for (const char* name : {"ui/paw", "ui/check", "ui/close", "ui/back"}) series.anim.push_back(Pictures::Find(name));
    series.speed = 2;
    series.StartOneTime();
    // Four pictures need three changes, and at a speed of 2 these take 1.5 seconds: the series
    // still runs at 1.4 and has paused at 1.6, on its last picture.
    Advance(1.4);
    EXPECT_FALSE(series.PauseAnim);
    Advance(0.2);
    EXPECT_TRUE(series.PauseAnim);
    EXPECT_EQ(panel.Get<Image>()->sprite->name, "ui/back");
}

TEST_F(ScreenFitTest, HalfHidingGoesOutOfSightFirst) {
    GameObject& panel = GameObject::Create("panel", &Need("TopCanvas"));
    auto& slide = panel.Add<DoShowHideAnimUtil>();
    slide.HideAnchorPos = -300;
    slide.HalfHideAnchorPos = -200;
    int heard = 0;
    slide.DOHalfUIShowOrHide(false, {&slide, [&] { ++heard; }});
    // While CanBeHalfHide is not set, the call moves nothing and drops its callback. If the
    // callback were only kept back, heard would be 2 at the end.
    Advance(1);
    EXPECT_EQ(panel.AnchoredPosition().x, 0);
    EXPECT_EQ(heard, 0);
    slide.CanBeHalfHide = true;
    slide.DOHalfUIShowOrHide(false, {&slide, [&] { ++heard; }});
    // The way to -200 leads past it: the panel first goes almost to HideAnchorPos and then comes
    // back to the half hidden place, where the callback is due once.
    Advance(0.4);
    EXPECT_LT(panel.AnchoredPosition().x, -290);
    Advance(0.5);
    EXPECT_EQ(panel.AnchoredPosition().x, -200);
    EXPECT_EQ(heard, 1);
}

TEST_F(ScreenFitTest, ASwingingSeriesUsesThreePicturesAndTheirMirrorImages) {
    GameObject& cat = GameObject::Create("cat", &Need("TopCanvas"));
    cat.Add<Image>();
    auto& series = cat.Add<DoSerieAnim>();
    for (const char* name : {"ui/paw", "ui/check", "ui/close", "ui/back", "ui/tip"}) series.anim.push_back(Pictures::Find(name));
    series.MyAnimType = DoSerieAnim::AnimType::Yoyo;
    std::set<std::pair<std::string, float>> seen;
    // Seven seconds in steps of 0.05 are short enough to catch each picture in both directions;
    // the set drops what is seen again.
    for (int i = 0; i < 140; ++i) {
        Advance(0.05);
        // The sprite may still be empty before the series has set its first picture.
        if (const SpritePtr& sprite = cat.Get<Image>()->sprite) seen.emplace(sprite->name, cat.LocalScale().x);
    }
    for (const char* name : {"ui/paw", "ui/check", "ui/close"}) EXPECT_TRUE(seen.contains({name, 1}) && seen.contains({name, -1})) << name;
    // Three pictures times two directions make six, so the fourth and fifth picture must never
    // have appeared.
    EXPECT_EQ(seen.size(), 6u);
}

TEST_F(ScreenFitTest, TweensInARowStartWhereTheFormerEnds) {
    GameObject& object = GameObject::Create("object", &Need("TopCanvas"));
    Sequence row(&object);
    // Repeats count in the length: 0.2 + 2 * 0.1 + 0.2 = 0.6, and the start at 0.5 makes 1.1. At
    // 0.45 nothing may have moved yet, and at 1.15 the last target is reached.
    MyDoTweenUtil::Insert(row, {Tween::MoveX(object, 10, 0.2f), Tween::MoveX(object, 20, 0.1f).Loops(2), Tween::MoveX(object, 30, 0.2f)}, 0.5f);
    EXPECT_NEAR(row.Duration(), 1.1f, 1e-4f);
    Advance(0.45);
    EXPECT_EQ(object.AnchoredPosition().x, 0);
    Advance(0.7);
    EXPECT_EQ(object.AnchoredPosition().x, 30);
}

TEST_F(ScreenFitTest, TemplatesSetMovesAndCurves) {
    struct Entrance : Component {
        std::vector<TweenMoveConfig> moves;
        // This binds the attribute "moves" of a template to the vector; the type must be
        // registered under its tag before a page that uses it is opened.
        void Fields(FieldVisitor& field) override { field("moves", moves); }
    };
    Templates::Register<Entrance>("Entrance");
    const GameObject& page = OpenPage("<Entrance name='Page' moves='A/B -40 0 120 10 10 30, C 0 5 0 0 0 4'><Node name='A'><Node name='B'/></Node>"
                                      "<ScaleBreath name='C' curve='0 1, 0.5 2, 1 1' duration='2'/></Entrance>");
    const auto& moves = page.Get<Entrance>()->moves;
    ASSERT_EQ(moves.size(), 2u);
    // The path in the attribute names a child that stands further on in the template, so it has to
    // be resolved once the children exist.
    EXPECT_EQ(moves[0].transform, page.Find("A/B"));
    // The start is the sum of the first two pairs of numbers: -40 + 120 = 80 and 0 + 10 = 10.
    EXPECT_EQ(moves[0].GetStartPos(), (Vec2{80, 10}));
    EXPECT_FLOAT_EQ(moves[0].GetStarTime(), 0.5f);
    EXPECT_FLOAT_EQ(moves[0].GetDuration(), 1);
    // The curve runs over 2 seconds, so each step of 0.5 covers a quarter of it: halfway up to 2,
    // at the peak, halfway down, and back at 1.
    for (const float scale : {1.5f, 2.0f, 1.5f, 1.0f}) {
        Advance(0.5);
        EXPECT_NEAR(page.Need("C").LocalScale().x, scale, 0.05f);
    }
}

TEST_F(ScreenFitTest, AShakeKeepsTheFootInPlaceAndGoesRoundWithoutAJump) {
    GameObject& bell = GameObject::Create("bell", &Need("TopCanvas"));
    bell.Add<ShakingObj>();
    // The extremes start beyond what is expected, so the first frame replaces them. The rotation
    // is read after the component was added, which means the bell must already be tilted then:
    // from 0, the first frame could not reach 7 within the 5 degrees allowed.
    float least = 99, most = 0, largest = 0, before = bell.Rotation();
    for (int frame = 0; frame < 160; ++frame) {  // two rounds
        Advance(1.0 / 60);
        EXPECT_EQ(bell.WorldPosition(), (Vec2{0, -50}));
        // The limit holds for each frame, including the one where the second round begins, so the
        // end of the curve has to meet its start.
        EXPECT_LT(std::abs(bell.Rotation() - before), 5) << frame;
        before = bell.Rotation();
        least = std::min(least, before);
        most = std::max(most, before);
        largest = std::max(largest, bell.LocalScale().x);
    }
    EXPECT_NEAR(least, 7.4f, 0.5f);
    EXPECT_NEAR(most, 29.4f, 0.5f);
    EXPECT_NEAR(largest, 1.3f, 0.02f);
}

TEST_F(ScreenFitTest, APagesBackgroundFillsTheScreenBehindTheBars) {
    for (const Vec2 size : {Vec2{1024, 768}, Vec2{1408, 576}, Vec2{1024, 576}}) {
        Resize(static_cast<int>(size.x), static_cast<int>(size.y));
        EXPECT_EQ(Shown("FitCanvas/Bar/TopBar"), size.y > 576);
        EXPECT_EQ(Shown("FitCanvas/Bar/LeftBar"), size.x > 1024);
        if (size.x > 1024) {
            for (const float side : {-1.0f, 1.0f}) {  // from the edge of the screen to that of the design
                const GameObject& bar = Need(side < 0 ? "FitCanvas/Bar/LeftBar" : "FitCanvas/Bar/RightBar");
                // Half the screen is 704 and half the design 512, so 703 and 513 lie just inside
                // the two edges of the bar, and 511 already belongs to the page.
                EXPECT_TRUE(bar.ContainsWorldPoint({side * 703, 280}) && bar.ContainsWorldPoint({side * 513, -280}));
                EXPECT_FALSE(bar.ContainsWorldPoint({side * 511, 0}));
            }
        }
        GameObject& page = Need("UIStart");
        Image &first = *page.Find<Image>("BG/Picture"), &second = GameObject::Create("second", &page).Add<Image>();
        second.SetSprite(Pictures::Find("ui/cat_head"));
        const auto shown = [&] { return Need("FitCanvas/BG").Get<Image>()->sprite; };
        // Pictures handed over are stacked: the newest one is shown, and the object it came from
        // is switched off meanwhile.
        GameManager::FitCanvasImg(&first);
        GameManager::FitCanvasImg(&second);
        EXPECT_EQ(shown(), second.sprite);
        EXPECT_FALSE(second.Object().ActiveSelf());
        // From here on the reference second is dead and must not be used. FitCanvasWithBar has to
        // cope with the vanished picture and go back to the one below.
        second.Object().DestroyNow();  // a page that ends need not give it back first
        GameManager::FitCanvasWithBar();
        EXPECT_EQ(shown(), first.sprite);
        const Vec2 picture = Need("FitCanvas/BG").Size();
        EXPECT_TRUE(picture.x >= size.x - 0.01f && picture.y >= size.y - 0.01f);
        Advance(0.05);
        Picture("border");
        // The first of these calls gives the last picture back. The second finds none left and
        // must change nothing, so first is active again and FitCanvas stays hidden.
        GameManager::FitCanvasWithBar();
        GameManager::FitCanvasWithBar();
        EXPECT_TRUE(first.Object().ActiveSelf());
        EXPECT_FALSE(Shown("FitCanvas"));
    }
}

TEST_F(ScreenFitTest, StepsOfSeveralRowsBeginTogether) {
    GameObject &a = GameObject::Create("a", &Need("TopCanvas")), &b = GameObject::Create("b", &Need("TopCanvas"));
    Sequence rows(&a);
    // Each inner list is a row, and a step begins when the longest one of the step before has
    // ended. So b reaches 10 at 0.1, waits until 0.3 and reaches 20 at 0.4; the whole takes 0.3 +
    // 0.3.
    MyDoTweenUtil::Join(rows, {{Tween::MoveX(a, 10, 0.3f), Tween::MoveX(a, 20, 0.3f)}, {Tween::MoveX(b, 10, 0.1f), Tween::MoveX(b, 20, 0.1f)}}, 0);
    Advance(0.25);
    EXPECT_EQ(b.AnchoredPosition().x, 10);
    Advance(0.2);
    EXPECT_EQ(b.AnchoredPosition().x, 20);
    EXPECT_NEAR(rows.Duration(), 0.6f, 1e-4f);
}

// A game that knows exactly one customer: number 3, whose pictures carry the number 12. Number 4
// serves the tests as one that does not exist.
class CustomerTest : public TestGame {
protected:
    void SetUp() override {
        TestGame::SetUp();
        // The loader has to be installed and its file written before LoadAll, which reads the
        // data.
        GameDataManager::Install<CustomLoader>(LoaderType::Custom);
        Files::Write(Files::Persistent() + "Custom.json", R"({"data":{"custom":{"configData":{"3":{"refId":3,"resID":12,"name":"鱼店老板"}}}}})");
        Manager<GameDataManager>().LoadAll();
    }
    void TearDown() override {
        TestGame::TearDown();
        // The loader was installed by a static call, so it is taken out by hand, after the game
        // itself has ended.
        GameDataManager::Uninstall(LoaderType::Custom);
    }
};

TEST_F(CustomerTest, AFigureGoesThroughItsPicturesAndIdlesInTheEnd) {
    GameObject& figure = GameObject::Create("figure", &Need("TopCanvas"));
    figure.Add<Image>();
    auto& animation = figure.Add<MyAnimation>();
    // The first number is the time at which a picture ends, counted from the start of the round,
    // not its length: picture 1 is shown from 0.2 to 0.4.
    animation.happyAniList = {{0.2f, 0}, {0.4f, 1}, {0.6f, 2}};
    animation.idleAniList = {{1, 7}};
    animation.InitData(MyAniTypeEnum::Happy, 3);
    for (const char* name : {"C12_Happy_0", "C12_Happy_1", "C12_Happy_2", "C12_Happy_0"}) {
        // Looking in the middle of each span, at 0.1, 0.3, 0.5 and 0.7, keeps clear of the
        // changes. The last look falls into the second round and finds picture 0 again.
        Advance(0.1);
        EXPECT_EQ(animation.GetSpriteName(), name);
        EXPECT_EQ(figure.Get<Image>()->sprite, ResManager::GetSprite(ResType::Customer, name));
        Advance(0.1);
    }
    int heard = 0;
    // Two rounds of 0.6 make 1.2 seconds, so the callback is due between 1.1 and 1.3. After it the
    // figure idles with picture 7, the only one in the idle list.
    animation.SetAnimation(MyAniTypeEnum::Happy, 2, {&animation, [&] { ++heard; }});
    Advance(1.1);
    EXPECT_EQ(heard, 0);
    Advance(0.2);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(animation.GetSpriteName(), "C12_Idle_7");
    // The error has to be announced before the call that causes it. The time that passes
    // afterwards shows that the figure survives an unknown customer.
    ExpectError("there is no customer 4");
    animation.InitData(MyAniTypeEnum::Happy, 4);
    Advance(0.3);
}

TEST_F(CustomerTest, TextsNameTheCustomerAndItsAttribute) {
    // Both marks are replaced with a space on either side, and the attribute is followed by its
    // value.
    EXPECT_EQ(CommonUtils::TurnCustomContent("$$$的&&&", 3, 3, 5), " 鱼店老板 的 智慧 5 ");
    // Attribute 4 has no name to insert, so only the value and the space after it remain.
    EXPECT_EQ(CommonUtils::TurnCustomContent("&&&", 3, 4, 5), "5 ");
    EXPECT_ANY_THROW(CommonUtils::TurnCustomContent("$$$", 4, 0, 5));
}
