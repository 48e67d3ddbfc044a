/*
 * Plays the animation presets on bare elements under the top canvas and looks at them both midway
 * and after their end. Sequence handles are kept and passed back in, since much of what is tested
 * is how a preset treats a running, ended or interrupted one. The checks midway matter as much as
 * the last ones: without them a preset that does nothing would pass.
 */
#include "ui/animation/CommonAnimation.h"

#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "support/TestGame.h"

class CommonAnimationTest : public TestGame {
protected:
    GameObject& Element() { return GameObject::Create("E", &Need("TopCanvas")); }
};

TEST_F(CommonAnimationTest, AButtonShakesAgainAfterAnotherAnimationEndedItsShake) {
    GameObject& button = Element();
    Sequence shake = CommonAnimation::DoBtnShak(button);
    Advance(0.1);
    EXPECT_LT(button.Rotation(), -1);
    CommonAnimation::DoShowEx(button);
    // The handle's shake was ended by DoShowEx, so passing it back must start the button shaking
    // again.
    shake = CommonAnimation::DoBtnShak(button, shake);
    const int running = Tweens::Running();
    shake = CommonAnimation::DoBtnShak(button, shake);  // restarts it, never a second one
    EXPECT_EQ(Tweens::Running(), running);
    Advance(0.1);
    EXPECT_LT(button.Rotation(), -1);
    // Returns whether there was a shake to stop, and straightens the button at once, without
    // another frame.
    EXPECT_TRUE(CommonAnimation::StopBtnShak(shake));
    EXPECT_NEAR(button.Rotation(), 0, 0.001);
    EXPECT_FALSE(CommonAnimation::StopBtnShak(shake));
}

TEST_F(CommonAnimationTest, ACallbackCanBeTakenBackByItsKey) {
    int done = 0;
    GameObject& element = Element();
    const std::string key = CommonAnimation::DOJumpAndHideAni(element, {&element, [&] { ++done; }});
    TimeUtils::GetInstance().RemoveInterval(key);
    // Without a callback there is nothing to take back, so no key is given.
    EXPECT_EQ(CommonAnimation::DOJumpAndHideAni(Element()), "");
    Advance(1);
    EXPECT_EQ(done, 0);
}

TEST_F(CommonAnimationTest, SquashAndStretchGivesBackPivotPlaceAndScale) {
    using namespace CommonAnimation;
    const struct {
        const char* name;
        void (*play)(GameObject&, Sequence&);
        double seconds;
    } presets[] = {{"DoDuang", [](GameObject& o, Sequence& s) { DoDuang(o, {0.5f, 0}, s, 0.2f, 0.5f); }, 0.55},
                   {"DoShow", [](GameObject& o, Sequence& s) { DoShow(o, {0.5f, 0}, s, 0.5f, 0.2f); }, 1.25},
                   {"DoSpineDuang", [](GameObject& o, Sequence& s) { DoSpineDuang(o, 20, s, 0.2f, 0.5f); }, 0.55}};
    for (const auto& preset : presets) {
        GameObject& element = Element();
        // Uneven values on purpose: a preset that ended at scale 1, 1 or at the origin, instead of
        // where it began, would be found out.
        element.SetLocalPosition({30, 40});
        element.SetLocalScale({1, 2});
        Sequence sequence(&element);
        preset.play(element, sequence);
        Advance(preset.seconds / 2);
        EXPECT_GT((element.LocalScale() - Vec2{1, 2}).Length(), 0.05) << preset.name;
        // Goes 0.05 s past the end. For DoDuang that is 0.275 s to the middle, then 0.325 s.
        Advance(preset.seconds / 2 + 0.05);
        EXPECT_NEAR((element.LocalScale() - Vec2{1, 2}).Length(), 0, 0.001) << preset.name;
        EXPECT_EQ(element.Pivot(), (Vec2{0.5f, 0.5f})) << preset.name;
        EXPECT_NEAR((element.LocalPosition() - Vec2{30, 40}).Length(), 0, 0.001) << preset.name;
    }
}

TEST_F(CommonAnimationTest, LightTurnsOnAndPulsesUntilItIsKilled) {
    GameObject &beam = Element(), &flash = Element(), &button = Element();
    Sequence turning = CommonAnimation::DoLightBeamRotate(beam, 0.1f, 90);
    std::vector<Sequence> light = CommonAnimation::DoLightFlash(flash, 0.1f);
    Sequence jump = CommonAnimation::GetLoopJumpAni(button, 1);
    Advance(0.4);
    EXPECT_LT(flash.LocalScale().x, 0.95f);
    Advance(0.2);
    // The beam turns 90 degrees in 1.2 s, so after 0.6 s it stands at 45. At 3 s it is halfway
    // through the third round: 2.5 times 90 is 225.
    EXPECT_NEAR(beam.Rotation(), 45, 1.5);
    // The flash consists of several sequences; killing one must leave the other pulsing.
    light[0].Kill();
    Advance(2.4);  // the third round
    EXPECT_NEAR(beam.Rotation(), 225, 3);
    EXPECT_TRUE(light[1].Playing());
    // The jump has had 3 s and not moved: GetLoopJumpAni only builds it, and Play sets it going.
    EXPECT_EQ(button.LocalScale(), (Vec2{1, 1}));
    jump.Play();
    Advance(0.2);
    EXPECT_GT(button.LocalScale().x, 1.05f);
}

TEST_F(CommonAnimationTest, AnElementThatMovesMeanwhileStaysWhereItWent) {
    GameObject& element = Element();
    Sequence hit = CommonAnimation::DoDuang(element, {0.5f, 0});
    Advance(0.3);
    // Moved relative to where the animation has it right now. If the preset put back a remembered
    // place at its end, the 80 would be lost.
    element.SetLocalPosition(element.LocalPosition() + Vec2{80, 0});
    Advance(0.5);
    EXPECT_NEAR((element.LocalPosition() - Vec2{80, 0}).Length(), 0, 0.001);
    CommonAnimation::DoShow(element, {0.5f, 0}, hit, 0.1f);  // the handle of one that has ended: a new one begins
    Advance(0.3);
    EXPECT_EQ(element.LocalScale(), (Vec2{1, 1}));
}

TEST_F(CommonAnimationTest, APanelComesAndGoesWhoeverInterrupts) {
    GameObject& panel = Element();
    panel.SetActive(false);
    std::string heard;
    // Each callback leaves its mark, so the string shows which ones came, how often and in what
    // order.
    const auto hear = [&](const char* mark) { return CommonAnimation::Done{&panel, [&heard, mark] { heard += mark; }}; };
    const auto touchable = [&] { return panel.Get<CanvasGroup>()->interactable; };
    for (const auto& [show, hide] : {std::pair("DoShowEx", "DoHideIn"), {"DoShowAni", "DoHideAni"}, {"DoTipEnterAni", "DoTipExitAni"}, {"DoShowFade", "DOShowToFadeAni"}}) {
        CommonAnimation::ShowPanel(panel, hear("1"), show);
        // The panel is visible at once but takes no touches until it has fully come in.
        EXPECT_TRUE(panel.ActiveSelf() && !touchable());
        Advance(1);
        EXPECT_TRUE(touchable());
        CommonAnimation::HidePanel(panel, hear("2"), hide);
        Advance(0.1);
        CommonAnimation::ShowPanel(panel, hear("3"), show);  // asked for again while it leaves
        // The hide that was cut short has still reported its 2, while the 3 waits until the panel
        // is in.
        EXPECT_EQ(heard, "12");
        Advance(1);
        EXPECT_TRUE(panel.ActiveSelf() && touchable());
        EXPECT_EQ(panel.LocalScale(), (Vec2{1, 1}));
        CommonAnimation::HidePanel(panel, hear("4"), hide);
        // A second hide finishes the first on the spot: the panel is off without another frame,
        // and both 4 and 5 have been called.
        CommonAnimation::HidePanel(panel, hear("5"), hide);
        EXPECT_FALSE(panel.ActiveSelf());
        // Emptied here, so that the next pair of presets starts with a clean record.
        EXPECT_EQ(std::exchange(heard, ""), "12345") << show;
    }
}
