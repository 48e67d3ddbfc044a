/*
 * Runs visual effects in a live game and judges them by the state of their objects or by the
 * pixels of a screenshot. The fixture builds plain coloured elements under TopCanvas, feeds raw
 * pointer events and counts exactly matching pixels. Most checks follow one path: create an
 * element, add the effect, let time pass with Advance, then look. The Advance matters, since
 * components and the picture are expected to change with the frames. Screen density, multi-touch
 * and the tap effect are global state, so the test that changes them also sets them again.
 */
#include "core/TimeUtils.h"
#include "engine/App.h"
#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "support/TestGame.h"
#include "ui/animation/AnimationPresets.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/effects/ColorUtil.h"
#include "ui/effects/ImageShaders.h"
#include "ui/effects/SceneEffects.h"
#include "ui/effects/SpecialGraphics.h"
#include "ui/effects/TapEffectManager.h"

namespace {
struct EffectsTest : TestGame {
    // With the default place the element lies in the middle of the screen, around pixel (512,
    // 288), which is where several tests look for its colour.
    GameObject& Element(Vec2 place = {}, Vec2 size = {100, 100}) {
        GameObject& element = GameObject::Create("E", &Need("TopCanvas"));
        element.SetLocalPosition(place);
        element.SetSize(size);
        return element;
    }
    static void Press(int finger, Vec2 pixel) { Pointer::Feed(finger, PointerEvent::Kind::Down, pixel); }
    // An Up carries an empty position, so whatever is expected at the place of a tap has to come
    // from its Down.
    static void Release(int finger) { Pointer::Feed(finger, PointerEvent::Kind::Up, {}); }
    static int Seen(Rect pixels, Color color) {  // pixels of that colour, y up
        const Bitmap part = Cut(App::Screenshot(), pixels);
        int count = 0;
        // Compares the three colour bytes exactly and skips alpha. A pixel that is blended or
        // rounded even one step away does not count.
        const auto wanted = BytesOf(color);
        for (std::size_t i = 0; i < part.rgba.size(); i += 4) count += std::equal(wanted.begin(), wanted.begin() + 3, part.rgba.begin() + static_cast<std::ptrdiff_t>(i));
        return count;
    }
    // One white pixel stretched over the element and tinted gives an even area of exactly this
    // colour, which Seen can then match.
    static Image& Plain(GameObject& element, Color color) {
        Image& image = element.Add<Image>();
        image.sprite = Pictures::FromBitmap({1, 1, {255, 255, 255, 255}}, "cell");
        image.color = color;
        return image;
    }
};
constexpr Color red{1, 0, 0, 1}, green{0, 1, 0, 1}, blue{0, 0, 1, 1};
}  // namespace

TEST_F(EffectsTest, TheFirstFingersTapIsAnsweredInEveryScene) {
    Pointer::SetMultiTouch(true);
    // This reference is still read after three scene loads further down, so the effect under
    // TopCanvas has to outlive the scenes.
    auto& effect = Need("TopCanvas").Need<SkeletonGraphic>("Effect");
    // Both fingers are down together, the second one far away. If the effect listened to it as
    // well, it would end up at (900, 500).
    const auto tap = [&](Vec2 pixel) {
        Press(0, pixel);
        Press(1, {900, 500});
        Advance(0.05);
        Release(0), Release(1);
        Advance(0.05);
    };
    // The fifth angle repeats the first: the four rotations come round in a fixed order rather
    // than at random.
    for (const float angle : {-60.0f, -25.0f, -90.0f, 0.0f, -60.0f}) {
        tap({200, 100});
        // The remainder compares angles across full turns: a rotation reported as 300 against -60
        // differs by 360, which leaves 0.
        EXPECT_NEAR(std::remainder(effect.Object().Rotation() - angle, 360.0f), 0, 0.01);
        // Pixels count from the corner and world positions from the centre of a 1024 by 576
        // screen, so pixel (200, 100) is (-312, -188).
        EXPECT_EQ(effect.Object().WorldPosition(), (Vec2{200 - 512, 100 - 288}));
    }
    Picture("tap");
    Press(1, {900, 500});  // the other one alone
    Advance(0.05);
    Release(1);
    EXPECT_EQ(effect.Object().WorldPosition().x, 200 - 512);
    Pointer::SetMultiTouch(false);

    Screen::SetDensity(480);
    // The second load catches a threshold that is multiplied from its current value: that would
    // give 9 times the usual one instead of 3.
    for (int i = 0; i < 2; ++i) {
        Scenes::Load(0);
        Advance(0.05);
        EXPECT_EQ(Pointer::DragThreshold(), 3 * Pointer::UsualDragThreshold) << "the same after every scene";
    }
    // A density of 0 means no usable value. The threshold must fall back to the usual one and not
    // become 0, which would turn every touch into a drag.
    Screen::SetDensity(0);
    Scenes::Load(0);
    Advance(0.05);
    EXPECT_EQ(Pointer::DragThreshold(), Pointer::UsualDragThreshold);
    Screen::SetDensity(160);

    TapEffectManager::GetInstance().SetActiveTapEffect(false);
    tap({300, 100});
    // The tap at 300 was ignored, so the effect still stands where the last answered tap left it.
    EXPECT_EQ(effect.Object().WorldPosition().x, 200 - 512);
    TapEffectManager::GetInstance().SetActiveTapEffect(true);
    tap({300, 100});
    EXPECT_EQ(effect.Object().WorldPosition().x, 300 - 512);
}

TEST_F(EffectsTest, ClosedInTheMiddleOfAPresetNothingRunsOn) {
    // The game may have tweens and timers of its own, so the counts are compared with these
    // starting values and not with zero.
    const int running = Tweens::Running();
    const std::size_t timers = TimeUtils::GetInstance().Count();
    for (const AnimationPreset& preset : AnimationPresets()) {
        GameObject& element = Element();
        Plain(element, red);
        preset.play(element, nullptr);
        // Without this a preset that starts nothing would pass the checks below for free.
        EXPECT_GT(Tweens::Running(), running) << preset.name;
        Advance(0.1);
        element.DestroyNow();
        Advance(0.05);
        EXPECT_EQ(Tweens::Running(), running) << preset.name;
        EXPECT_EQ(TimeUtils::GetInstance().Count(), timers) << preset.name;
    }
    Sequence screen(&Need("TopCanvas"));  // outlives what it moves
    GameObject& element = Element();
    // The steps belong to a sequence owned by TopCanvas, so destroying the element does not end
    // them. No expectation follows: getting through the next second without touching the dead
    // element is the test.
    CommonAnimation::DoDuang(element, {0.5f, 0}, screen);
    element.DestroyNow();
    Advance(1);
}

TEST_F(EffectsTest, AHeavyElementLandsAsFastAsALightOne) {
    GameObject& element = Element();
    CommonAnimation::DoDuang(element, {0.5f, 0.5f}, {}, 0, 2);
    Advance(0.79);
    EXPECT_LT(element.LocalScale().y, 0.95);
    // At 0.79 s the height is still under 0.95, at 0.92 s it has landed, while the width is still
    // below 1. The two axes do not finish together.
    Advance(0.13);
    EXPECT_NEAR(element.LocalScale().y, 1, 0.001);
    EXPECT_LT(element.LocalScale().x, 1);
}

TEST_F(EffectsTest, ColoursThereAndBack) {
    using namespace ColorUtil;
    // The orange gives 29.88 and not 30 because its green of 0.5 becomes the byte 127: 60 * 127 /
    // 255 = 29.88. Greys have no hue, and 0 is expected for them. The last one lies below a full
    // turn: 360 - 60 * 0.2 = 348.
    const struct {
        Color color;
        const char* hsv;
    } cases[] = {{red, "{0.00,1.00,1.00}"},         {green, "{120.00,1.00,1.00}"},          {blue, "{240.00,1.00,1.00}"}, {{1, 0.5f, 0, 1}, "{29.88,1.00,1.00}"},
                 {{0, 0, 0, 1}, "{0.00,0.00,0.00}"}, {{0.2f, 0.2f, 0.2f, 1}, "{0.00,0.00,0.20}"}, {{1, 0, 0.2f, 1}, "{348.00,1.00,1.00}"}};
    for (const auto& [color, text] : cases) {
        const HsvColor hsv = HSVUtil::ConvertRgbToHsv(color);
        EXPECT_EQ(hsv.ToString(), text);
        const Color back = HSVUtil::ConvertHsvToRgb(hsv.H, hsv.S, hsv.V, 1);
        EXPECT_NEAR(std::abs(back.r - color.r) + std::abs(back.g - color.g) + std::abs(back.b - color.b), 0, 0.01) << text;
    }
    EXPECT_EQ(HSVUtil::ConvertHsvToRgb(360, 1, 1, 0.5f), red.WithAlpha(0.5f));
    // A saturation above 1 counts as 1, and the result is opaque whatever alpha came in.
    EXPECT_EQ(GetColorOfSaturation(green.WithAlpha(0.3f), 2), green);
    // Below 0 it counts as 0, which leaves the grey of green's brightness. Unclamped, a linear
    // blend would give a green channel of about 0.43.
    EXPECT_EQ(GetColorOfSaturation(green, -1), (Color{0.7154f, 0.7154f, 0.7154f, 1}));
}

TEST_F(EffectsTest, AColourBreathes) {
    GameObject& element = Element();
    Image& image = Plain(element, green);
    ColorBreath& breath = element.Add<ColorBreath>();
    breath.image = &image;
    breath.from = {0, 0, 0, 0};
    breath.to = {1, 1, 1, 1};
    // The breath begins at `to` and runs towards `from`: the first frame is full white, after half
    // a second alpha is near 0.5, after a second near 0.
    Advance(1.0 / 60);
    EXPECT_EQ(image.color.r, 1);
    Advance(0.5);
    EXPECT_NEAR(image.color.a, 0.5, 0.02);
    Advance(0.49);
    EXPECT_NEAR(image.color.a, 0, 0.02);
    // A duration of zero leaves no phase to compute, so the colour has to rest at `to`.
    breath.durTime = 0;
    Advance(0.1);
    EXPECT_EQ(image.color.a, 1) << "at rest";
}

TEST_F(EffectsTest, LooksAreSwitchedByTheirFlags) {
    const Rect middle{512, 288, 1, 1};
    // The pointer argument is null and is never followed; it merely tells the lambda which
    // component type T to add.
    const auto look = [&]<class T>(T*, Color plain, Color changed, auto... calls) {
        GameObject& element = Element({}, {40, 40});
        Plain(element, plain);
        T& shader = element.Add<T>();
        // The size is set again here and after every switch, so that the middle pixel is covered
        // whatever size the component leaves.
        element.SetSize({40, 40});
        Advance(0.02);
        // With the flag on the plain colour is expected, with it off the changed one. The second
        // `true` shows that the way back works too.
        for (const bool on : {true, false, true}) {
            (calls(shader, on), ...);
            element.SetSize({40, 40});
            Advance(0.02);
            EXPECT_EQ(Seen(middle, on ? plain : changed), 1) << typeid(T).name() << on;
        }
        // The next element stands in the same place, so this one must be gone before its pixel is
        // read.
        element.DestroyNow();
    };
    look(static_cast<SetCatInBarShader*>(nullptr), blue, Color::Hex(0x983f18), [](auto& one, bool on) { one.SetShaderFlag(on); });
    look(static_cast<SetCatInDecPicShader*>(nullptr), blue, Color::Hex(0xa8673b), [](auto& one, bool on) { one.SetShaderFlag(on, 31); });
    look(static_cast<SetFloorPropity*>(nullptr), blue, Color::Hex(0xb59386), [](auto& one, bool on) { one.SetShaderEnable(on); });

    Image& picture = Plain(Element({}, {40, 40}), blue);
    SetFurnitureShader& furniture = picture.Object().Add<SetFurnitureShader>();
    picture.SetSprite(Pictures::Find("Part_Furniture/1"));
    Advance(0.02);
    const std::string outlined = EncodePng(App::Screenshot());
    furniture.SetShaderFlag(true);
    Advance(0.02);
    EXPECT_NE(EncodePng(App::Screenshot()), outlined);
}

TEST_F(EffectsTest, LightSweepsOverAPictureTwice) {
    GameObject& element = Element();
    Image& image = Plain(element, red);
    SetUVRect& look = element.Add<SetUVRect>();
    look.Flash();
    const auto at = [&](const char* property) { return image.material.Get(property).x; };
    // The waits add up to 0.125, 0.375 and 0.5 s. The light sinks from 0 to -0.5 and is near 0
    // again, which is the second sweep; by 0.8 s the flash has switched itself off.
    for (const auto& [seconds, y] : {std::pair{0.125, 0.0f}, {0.25, -0.5f}, {0.125, 0.0f}}) {
        Advance(seconds);
        EXPECT_NEAR(at("_FlashY"), y, 0.15);
        EXPECT_EQ(at("_EnableFlash"), 1);
    }
    Advance(0.3);
    EXPECT_EQ(at("_EnableFlash"), 0);
    look._FillColor = green;
    look._EnableFill = true;
    look.SetShader();
    Advance(0.02);
    // Red tinted with green would be black. A green pixel shows that the fill replaces the
    // picture's own colour.
    EXPECT_EQ(Seen({512, 288, 1, 1}, green), 1);
}

TEST_F(EffectsTest, TheWorldShakesAndComesToRest) {
    // Screenshots are compared byte for byte below, so whatever the canvases draw is taken out of
    // the picture first.
    for (const char* canvas : {"Canvas", "AssistCanvas", "TopCanvas", "BorderCanvas"})
        if (Shown(canvas)) Need(canvas).SetActive(false);
    GameObject& eye = GameObject::Create("Eye");
    eye.Add<Camera>();
    ShakeEffect& shake = eye.Add<ShakeEffect>();
    shake.m_duration = 2;
    // The wall hangs on the eye, so moving the eye would carry it along and change nothing on the
    // screen. The shake has to act on the picture itself.
    GameObject& wall = GameObject::Create("Wall", &eye);
    auto& renderer = wall.Add<SpriteRenderer>();
    renderer.sprite = Pictures::FromBitmap({1, 1, {255, 255, 255, 255}}, "cell");
    renderer.size = {4, 4};
    renderer.color = red;
    Advance(0.02);
    const std::string still = EncodePng(App::Screenshot());
    shake.Trigger();
    Advance(0.3);
    EXPECT_NE(EncodePng(App::Screenshot()), still);
    // The area holds 200 * 200 = 40000 pixels, so three quarters of it must stay red during the
    // shake.
    EXPECT_GT(Seen({400, 200, 200, 200}, red), 30000) << "it is still there";
    Advance(0.3);
    // Closed after 0.6 of its 2 seconds. The next screenshot follows without an Advance, so the
    // picture must be at rest at once, to the byte.
    EXPECT_TRUE(shake.CloseEffect());
    EXPECT_EQ(EncodePng(App::Screenshot()), still);

    auto& smoke = wall.Add<ShitSmokeVfx>();
    smoke.spr = &renderer;
    smoke.color = green;
    Advance(0.05);
    Picture("smoke");
    const std::string before = EncodePng(App::Screenshot());
    Advance(0.5);
    EXPECT_NE(EncodePng(App::Screenshot()), before) << "it rises";
}

TEST_F(EffectsTest, LinesBecomeColumnsFromTheRight) {
    GameObject& element = Element({}, {100, 200});
    // A white ground lies behind the text, so glyphs can be found as missing white whatever their
    // smoothed edges look like.
    Plain(GameObject::Create("ground", &element), {1, 1, 1, 1}).Object().SetSize({100, 200});
    GameObject& node = GameObject::Create("label", &element);
    node.SetSize({100, 200});
    VerticalText& label = node.Add<VerticalText>();
    label.text = "国国国\n国国";
    label.font = 25;
    label.lineSpacing = 1;
    label.color = red;
    Advance(0.02);
    Picture("vertical");
    const auto ink = [&](int column, int row) {  // around the middle of that cell
        // The first cell's middle is half a cell in from the top right corner: 50 - 12.5, about
        // 38, and 100 - 12.5, about 88. Of the 400 pixels around it more than 100 must be covered
        // to count as ink.
        return Seen({512 + 38 - 10 - static_cast<float>(column) * 25, 288 + 88 - 10 - static_cast<float>(row) * 25, 20, 20}, {1, 1, 1, 1}) < 300;
    };
    // Two rows and one column more than the text needs are checked, so stray glyphs show up as
    // well.
    for (int row = 0; row < 5; ++row) {
        EXPECT_EQ(ink(0, row), row < 3) << row;
        EXPECT_EQ(ink(1, row), row < 2) << row;
        EXPECT_FALSE(ink(2, row)) << row;
    }
    label.IsVirtical = false;
    Advance(0.02);
    EXPECT_FALSE(ink(0, 0));
}

TEST_F(EffectsTest, OnlyWithinTheOutlineOrTheClip) {
    auto& button = Element().Add<CustomButtonAreaMashedImage>();
    // A triangle with a notch cut in from the left. The point (-20, 0) would be inside without it,
    // since the left side passes y = 0 at x = -25. All three points lie within the element's
    // square.
    button._polygon = {{-50, -50}, {50, -50}, {0, 50}, {0, 0}};
    EXPECT_TRUE(button.Hit({20, -20}));
    EXPECT_FALSE(button.Hit({-20, 20}));
    EXPECT_FALSE(button.Hit({-20, 0})) << "in the notch";

    GameObject& window = Element({}, {40, 40});
    window.Add<Clip>();
    GameObject& lifted = GameObject::Create("lifted", &window);
    lifted.SetSize({200, 200});
    // A canvas of its own takes the picture out of the window's clip. The window ends at pixel
    // 532, so green at 560 is outside it, until ClipProxy passes the clip on.
    lifted.Add<Canvas>().order = 3;
    Plain(GameObject::Create("picture", &lifted), green).Object().SetSize({200, 200});
    Advance(0.02);
    EXPECT_GT(Seen({560, 288, 20, 20}, green), 0);
    lifted.Add<ClipProxy>();
    Advance(0.02);
    EXPECT_EQ(Seen({560, 288, 20, 20}, green), 0);
    EXPECT_GT(Seen({512, 288, 10, 10}, green), 0);
}
