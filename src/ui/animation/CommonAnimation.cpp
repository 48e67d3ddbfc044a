/*
 * Builds the ready-made scale, fade, slide and rotation animations for panels, tips, buttons and
 * mini-games. Many are lists of steps that Scales chains into one sequence, and Panel, Jump and
 * Shake add a start value and an ending. Done is told in one of two ways: by the sequence itself,
 * or by a separate timer from After whose length has to match the steps. Whoever changes the times
 * of a timed animation must change its timer as well.
 */
#include "ui/animation/CommonAnimation.h"

#include <optional>
#include <vector>

#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "engine/Graphic.h"
#include "ui/fitting/ScreenFit.h"

namespace {
using CommonAnimation::Done;
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr float beat = 1 / 15.0f;  // of the mini-games' jumps

// One target scale and the time to reach it. Without an ease the tween keeps its default.
struct Step {
    Vec2 scale;
    float seconds;
    std::optional<Ease> ease = std::nullopt;
};

Tween Scaled(GameObject& obj, const Step& step) {
    Tween tween = Tween::Scale(obj, step.scale, step.seconds);
    return step.ease ? std::move(tween).With(*step.ease) : std::move(tween);
}

// From a first scale through the steps, one after the other.
Sequence Scales(GameObject& obj, const std::vector<Step>& steps) {
    Sequence sequence(&obj);
    for (const Step& step : steps) sequence.Append(Scaled(obj, step));
    return sequence;
}

Sequence Panel(GameObject& content, Vec2 start, const std::vector<Step>& steps, Done done) {
    // Ends a running animation before the start scale is set; in the other order its end value
    // would replace that scale.
    Tweens::Kill(content, true);
    content.SetLocalScale(start);
    return Scales(content, steps).AppendCall(std::move(done));
}

// Pops tell their end on game time, whatever happens to the tween.
std::string After(GameObject& obj, float seconds, Done done) {
    // Without a callback no timer is made and the key is empty. Otherwise the key can cancel the
    // callback through RemoveInterval.
    return done ? TimeUtils::GetInstance().AddOnceInterval(&obj, std::move(done), seconds) : "";
}

// Swells, dips to 0.8 and settles at `rest`, which is an absolute scale and not a factor of the
// present one. The steps take 0.37 s, so the timer of 0.4 s fires after the element has settled.
void Jump(GameObject& obj, float swell, Done done, Vec2 rest) {
    Scales(obj, {{rest * swell, 0.15f}, {rest * 0.8f, 0.12f}, {rest, 0.1f}});
    After(obj, 0.4f, std::move(done));
}

// Shakes one axis, y if `vertical`, and holds the other at `rest`. Setting both axes first gives a
// defined start, whatever the killed tween left behind. The long step lists add up to exactly the
// 0.4 s of the timer; a quick one is over after 0.2 s, but its callback still comes at 0.4 s.
void Shake(GameObject& obj, bool vertical, const std::vector<std::pair<float, float>>& steps, float from, float rest, Done done) {
    Tweens::Kill(obj);
    obj.SetLocalScale(vertical ? Vec2{rest, from} : Vec2{from, rest});
    Sequence sequence(&obj);
    for (const auto& [to, seconds] : steps) sequence.Append(vertical ? Tween::ScaleY(obj, to, seconds) : Tween::ScaleX(obj, to, seconds));
    After(obj, 0.4f, std::move(done));
}
std::vector<std::pair<float, float>> ShowSteps(float e, bool quick) {
    if (quick) return {{e, 0.2f}};
    // The swings about e die down: for e = 1 they go to 1.2, 0.8, 1.1, 0.9 and 1.
    return {{1.2f * e, 2 / 15.0f}, {0.8f * e, 0.1f}, {1.1f * e, 1 / 15.0f}, {0.9f * e, 1 / 15.0f}, {e, 1 / 30.0f}};
}
std::vector<std::pair<float, float>> HideSteps(float e, bool quick) {
    if (quick) return {{0, 0.2f}};
    // The reverse of showing: the swings grow from 0.9 to 1.2 before the axis drops to 0.
    return {{0.9f * e, 2 / 15.0f}, {1.1f * e, 0.1f}, {0.8f * e, 1 / 15.0f}, {1.2f * e, 1 / 15.0f}, {0, 1 / 30.0f}};
}
}  // namespace

// --- panels ---

Sequence CommonAnimation::DoShowFade(GameObject& content, Done done) {
    Tweens::Kill(content, true);
    CanvasGroup& group = content.GetOrAdd<CanvasGroup>();
    group.alpha = 0.3f;
    return Sequence(&content).Append(Tween::Alpha(group, 1, 4 * frame)).AppendCall(std::move(done));
}
Sequence CommonAnimation::DoHideFade(GameObject& content, Done done) {
    Tweens::Kill(content, true);
    CanvasGroup& group = content.GetOrAdd<CanvasGroup>();
    group.alpha = 1;
    return Sequence(&content).With(Ease::OutCubic).Append(Tween::Alpha(group, 0, 4 * frame)).AppendCall([&group, done = std::move(done)] {
        done();
        // Alpha is back at 1 once the callback has run, so an element that the callback leaves
        // active is seen again in full.
        group.alpha = 1;
    });
}
Sequence CommonAnimation::DoShowEx(GameObject& content, Done done) {
    // From nothing to 1.02, back to 0.96 and to 1, in 8 frames altogether.
    return Panel(content, {0, 0}, {{{1.02f, 1.02f}, 3 * frame, Ease::OutCubic}, {{0.96f, 0.96f}, 2 * frame, Ease::OutCubic}, {{1, 1}, 3 * frame}}, std::move(done));
}
Sequence CommonAnimation::DoShowEx_ei(GameObject& content, Done done) {
    // The first step goes from 0 to 0 and is simply a wait of 3 frames.
    return Panel(content, {0, 0}, {{{0, 0}, 3 * frame}, {{1.02f, 1.02f}, 4 * frame, Ease::OutCubic}, {{1, 1}, 3 * frame}}, std::move(done));
}
Sequence CommonAnimation::DoHideIn(GameObject& content, Done done) {
    return Panel(content, {1, 1}, {{{1.02f, 1.02f}, 2 * frame, Ease::OutCubic}, {{0, 0}, 3 * frame}}, {&content, [&content, done = std::move(done)] {
        done();
        // Restores the size for the next use. If the callback leaves the element active, it
        // reappears at full size.
        content.SetLocalScale(1);
    }});
}
Sequence CommonAnimation::DoShowMoveX(GameObject& content, float x, Done done) {
    Tweens::Kill(content, true);
    // Starts from where the element stands, so the caller places it first. For x = 100 it runs to
    // 120, back to 90 and rests at 100; called with its own x it only sways in place.
    return Sequence(&content)
        .Append(Tween::MoveX(content, x + 20, 3 * frame).With(Ease::OutCubic))
        .Append(Tween::MoveX(content, x - 10, 2 * frame).With(Ease::OutCubic))
        .Append(Tween::MoveX(content, x, frame))
        .AppendCall(std::move(done));
}
Sequence CommonAnimation::DoHideMoveX(GameObject& content, float x, bool needOffset, Done done) {
    Tweens::Kill(content, true);
    content.SetLocalScale(1);
    const Vec4 lost = needOffset ? ScreenFit::GetScreenOffset() : Vec4{};
    // Pulls the target inwards by the screen offset of its side: with an offset of 40 for x, a
    // target of -500 becomes -460, and with 30 for z, 500 becomes 470. Without needOffset both are
    // 0.
    x += x <= 0 ? lost.x : -lost.z;
    return Sequence(&content).Append(Tween::MoveX(content, x - 20, 5 * frame).With(Ease::OutCubic)).Append(Tween::MoveX(content, x, frame)).AppendCall(std::move(done));
}
Sequence CommonAnimation::DoShowScaleX(GameObject& content, Done done) {
    return Panel(content, {0, 1}, {{{1.02f, 1}, 3 * frame, Ease::OutCubic}, {{0.96f, 1}, 2 * frame, Ease::OutCubic}, {{1, 1}, frame}}, std::move(done));
}
// Ends at the scale e on both axes, while the version without e ends at 1.
Sequence CommonAnimation::DoShowScaleX(GameObject& content, float e, Done done) {
    return Panel(content, {0, e}, {{{e * 1.02f, e}, 3 * frame, Ease::InOutCubic}, {{e * 0.96f, e}, 2 * frame, Ease::InOutCubic}, {{e, e}, frame}}, std::move(done));
}
// Leaves the x scale at 0, unlike DoHideIn, which restores it. Whatever shows the element next has
// to set the scale, as Panel does.
Sequence CommonAnimation::DoHideScaleX(GameObject& content, Done done) {
    return Panel(content, {1, 1}, {{{1.02f, 1}, frame, Ease::OutCubic}, {{0, 1}, 5 * frame}}, std::move(done));
}
Sequence CommonAnimation::DoHideScaleX(GameObject& content, float from, Done done) {
    return Panel(content, {from, from}, {{{from * 1.02f, from}, frame, Ease::InOutCubic}, {{0, from}, 5 * frame, Ease::InOutCubic}}, std::move(done));
}
Sequence CommonAnimation::DoShowScaleY(GameObject& content, Done done) {
    return Panel(content, {1, 0}, {{{1, 1.02f}, 3 * frame, Ease::OutCubic}, {{1, 0.96f}, 2 * frame, Ease::OutCubic}, {{1, 1}, frame}}, std::move(done));
}
Sequence CommonAnimation::DoHideScaleY(GameObject& content, Done done) {
    return Panel(content, {1, 1}, {{{1, 1.02f}, frame, Ease::OutCubic}, {{1, 0}, 5 * frame}}, std::move(done));
}
Sequence CommonAnimation::DoShowScaleXFade(GameObject& content, GameObject& back, Done done) {
    back.Need<Image>().SetAlpha(0);
    // The ground is a sequence of its own beside the panel's. Its 6 frames equal the panel's 5 and
    // 1, so a change to one needs the same change to the other.
    Sequence(&back).Append(Tween::Alpha(back.Need<Image>(), 0.65f, 6 * frame).With(Ease::OutCubic));
    return Panel(content, {0, 1}, {{{1.02f, 1}, 5 * frame, Ease::InCubic}, {{1, 1}, frame}}, std::move(done));
}
Sequence CommonAnimation::DoHideScaleXFade(GameObject& content, GameObject& back, Done done) {
    back.Need<Image>().SetAlpha(0.65f);
    Sequence(&back).Append(Tween::Alpha(back.Need<Image>(), 0, 6 * frame).With(Ease::InCubic));
    return Panel(content, {1, 1}, {{{1.02f, 1}, frame, Ease::OutCubic}, {{0, 1}, 5 * frame}}, std::move(done));
}

// --- tips, rewards, cards ---

Sequence CommonAnimation::DoTipEnterAni(GameObject& obj, Done done) {
    // The present scale counts as the normal one, so the element has to be at rest when this is
    // called.
    const Vec2 rest = obj.LocalScale();
    obj.SetLocalScale({rest.x, 0});
    return Scales(obj, {{{rest.x, rest.y * 1.2f}, 2 * frame}, {rest, 2 * frame}}).OnComplete(std::move(done));
}
Sequence CommonAnimation::DoTipExitAni(GameObject& obj, Done done) {
    const Vec2 rest = obj.LocalScale();
    // Ends with a y scale of 0 and does not restore it. DoTipEnterAni would then take 0 as the
    // normal height, so the scale has to be put back between the two.
    return Scales(obj, {{{rest.x, rest.y * 1.2f}, 2 * frame}, {{rest.x, 0}, 2 * frame}}).OnComplete(std::move(done));
}
Sequence CommonAnimation::DoRewardEnterAni(GameObject& obj, Done done) {
    // The y scale serves for both axes, so an element at 2 by 1 ends at 1 by 1.
    const float rest = obj.LocalScale().y;
    obj.SetLocalScale(0);
    return Scales(obj, {{Vec2{rest, rest} * 1.2f, 2 * frame}, {{rest, rest}, 2 * frame}}).OnComplete(std::move(done));
}
Sequence CommonAnimation::DoFilpAniX(GameObject& obj, float frames, Done done) {
    const Vec2 rest = obj.LocalScale();
    obj.SetLocalScale({0, rest.y});
    // The time is given in frames of the animation art, so 6 means 6 times `frame`.
    return Scales(obj, {{rest, frames * frame}}).OnComplete(std::move(done));
}

// --- buttons ---

Sequence CommonAnimation::DoBtnShak(GameObject& tf, Sequence running) {
    // A caller that hands back the sequence it got before restarts that one, rather than laying a
    // second loop over the same button.
    if (running.Active()) {  // another animation of the button may have ended it
        running.Restart();
        return running;
    }
    return Sequence(&tf)
        .Keep()
        .Append(Tween::Rotate(tf, -10, 3 * frame).With(Ease::OutCubic))
        .Append(Tween::Rotate(tf, 6.5f, 3 * frame).With(Ease::OutCubic))
        .Append(Tween::Rotate(tf, 0, 3 * frame).With(Ease::OutCubic))
        .Wait(18 * frame)
        .Loops(-1);
}
bool CommonAnimation::StopBtnShak(Sequence& running) {
    if (!running) return false;
    // An endless loop has no end to jump to, so it is first cut to one round, whose last rotation
    // is 0.
    running.Loops(1).Complete();  // at rest
    // Emptied, so that a second stop finds nothing and returns false.
    running = {};
    return true;
}
Sequence CommonAnimation::DoYaw(GameObject& tf, Sequence running) {
    // The steps are relative moves. Finishing the old sway brings the element back to where that
    // began; cut off midway, each new sway would start from a shifted place and the element would
    // wander.
    running.Kill(true);
    Sequence sway(&tf);
    const std::pair<float, float> steps[] = {{-31.25f, 2}, {46.05f, 3}, {-46.05f, 2}, {46.05f, 3}, {-24.7f, 2}, {9.9f, 2}};  // their sum is 0
    for (const auto& [offset, frames] : steps) sway.Append(Tween::MoveBy(tf, {offset, 0}, frames * frame));
    return sway;
}

// --- jumps ---

void CommonAnimation::DoJumpAni(GameObject& obj, Done done, float x, float y) { Jump(obj, 1.2f, std::move(done), {x, y}); }
void CommonAnimation::DoSmallJumpAni(GameObject& obj, Done done, float x, float y) { Jump(obj, 1.1f, std::move(done), {x, y}); }
void CommonAnimation::DoBigJumpAni(GameObject& obj, Done done, float x, float y) { Jump(obj, 1.5f, std::move(done), {x, y}); }
void CommonAnimation::DoJumpXAni(GameObject& obj, Done done, float x) {
    // Only x moves, so a y scale set elsewhere survives.
    Sequence(&obj).Append(Tween::ScaleX(obj, 1.2f * x, 0.15f)).Append(Tween::ScaleX(obj, 0.8f * x, 0.12f)).Append(Tween::ScaleX(obj, x, 0.1f));
    After(obj, 0.4f, std::move(done));
}
void CommonAnimation::DoLittleQuickJumpAni(GameObject& obj, Done done, float x, float y) {
    // The sequence itself reports the end here, after 0.28 s, and not a timer.
    Scales(obj, {{Vec2{x, y} * 1.2f, 0.1f}, {Vec2{x, y} * 0.8f, 0.1f}, {{x, y}, 0.08f}}).OnComplete(std::move(done));
}
void CommonAnimation::DoQuickJumpAni(GameObject& obj, Done done) {
    Scales(obj, {{{1.2f, 1.2f}, 0.08f}, {{0.8f, 0.8f}, 0.06f}, {{1, 1}, 0.05f}}).OnComplete(std::move(done));
}
std::string CommonAnimation::DOJumpAndHideAni(GameObject& obj, Done done) {
    Scales(obj, {{{1.2f, 1.2f}, 0.15f}, {{0.8f, 0.8f}, 0.12f}, {{1, 1}, 0.1f}, {{0, 0}, 0.1f}});
    // The four steps add up to the same 0.47 s. The element is left at scale 0.
    return After(obj, 0.47f, std::move(done));
}
// Alpha is not touched: the element hops and ends at scale 0.
std::string CommonAnimation::DOFadeToShowAni(GameObject& obj, Done done) { return DOJumpAndHideAni(obj, std::move(done)); }
void CommonAnimation::DOQiuckJumpAndHideAni(GameObject& obj, Done done) {
    Scales(obj, {{{1.2f, 1.2f}, 0.1f}, {{0, 0}, 0.05f}});
    After(obj, 0.2f, std::move(done));
}
void CommonAnimation::DoBoinJumpAni(GameObject& obj) {
    // Width and height go opposite ways, which gives the squashed look. It ends at scale 1,
    // whatever the scale was before.
    Scales(obj, {{{0.7f, 1.2f}, 0.2f}, {{1.1f, 0.7f}, 0.08f}, {{0.85f, 1.05f}, 0.08f}, {{1, 1}, 0.05f}});
}
void CommonAnimation::DoDaruVodaVovResultMenuJumpAni(GameObject& obj, Done done, float x, float y) {
    obj.SetLocalScale({1, 0});
    // Three beats of 1/15 s, 0.2 s in all; the timer counts the same beats.
    Scales(obj, {{{x, 1.1175f * y}, beat}, {{x, 0.9664f * y}, beat}, {{x, y}, beat}});
    After(obj, 3 * beat, std::move(done));
}
void CommonAnimation::DoDaruVodaVovScoreJumpAni(GameObject& obj, Done done, float x, float y) {
    obj.SetLocalScale(1);
    // The first step brings the element from 1 to its scale and is a plain pause of 2.5 beats when
    // x and y are 1. Four more beats make the 6.5 of the timer.
    Scales(obj, {{{x, y}, 2.5f * beat}, {{x, 2.129f * y}, beat}, {{x, 0.9f * y}, beat}, {{x, 1.07f * y}, beat}, {{x, y}, beat}});
    After(obj, 6.5f * beat, std::move(done));
}
void CommonAnimation::DoDaruVodaVovBtnJumpAni(GameObject& obj, Done done, float x, float y) {
    obj.SetLocalScale({1, 0});
    // Stays flat for 2.5 beats, then rises, dips and settles in three more.
    Scales(obj, {{{x, 0}, 2.5f * beat}, {{x, 1.1175f * y}, beat}, {{x, 0.9664f * y}, beat}, {{x, y}, beat}});
    After(obj, 5.5f * beat, std::move(done));
}

// --- coming and going ---

Sequence CommonAnimation::DoShow(GameObject& obj, Done done) {
    const Vec2 rest = obj.LocalScale();
    obj.SetLocalScale(0);
    Sequence show(&obj);
    const struct {
        float at, x, y, seconds;
    } steps[] = {{0, 0.56f, 1.26f, 0.3f}, {0.3f, 1.1f, 0.63f, 0.2f}, {0.5f, 0.75f, 1, 0.2f}, {0.7f, 1.08f, 0.9f, 0.2f}, {0.9f, 1, 1, 0.1f}};
    // The steps are factors of the scale found at the call: at a scale of 2 the first goes to 1.12
    // by 2.52. Each start is the previous start plus its time, and the last step ends at 1 s,
    // where the callback is inserted; these numbers have to change together.
    for (const auto& step : steps) show.Insert(step.at, Tween::Scale(obj, rest * Vec2{step.x, step.y}, step.seconds));
    return show.RealTime().With(Ease::OutCubic).InsertCall(1, std::move(done));
}
std::string CommonAnimation::DoShowAni(GameObject& obj, Done done, float seconds, Vec2 to) {
    obj.SetLocalScale(0);
    Scales(obj, {{to, seconds}});
    // Tween and timer get the same time. The key lets a caller call off the callback.
    return After(obj, seconds, std::move(done));
}
std::string CommonAnimation::DoHideAni(GameObject& obj, Done done, float seconds, Vec2 from) {
    obj.SetLocalScale(from);
    Scales(obj, {{{0, 0}, seconds}});
    return After(obj, seconds, std::move(done));
}
std::string CommonAnimation::DOShowToFadeAni(GameObject& obj, Done done) {
    CanvasGroup& group = obj.GetOrAdd<CanvasGroup>();
    group.alpha = 1;
    // Inserted at 0, the rise runs beside the fade. Afterwards the element is transparent and 25
    // units higher; neither is put back, so a repeated call climbs further.
    Sequence(&obj).Append(Tween::Alpha(group, 0, 0.8f).With(Ease::Linear)).Insert(0, Tween::LocalMoveY(obj, obj.LocalPosition().y + 25, 0.8f));
    return After(obj, 0.8f, std::move(done));
}
Sequence CommonAnimation::DoFlyAni(GameObject& obj, Vec2 size) {
    obj.SetLocalScale(size);
    obj.SetLocalPosition({obj.LocalPosition().x, -5});
    // Each Join runs beside the Append before it. A round of 2.8 s ends at the width and height
    // where it began, so the loop has no seam.
    return Sequence(&obj)
        .Append(Tween::ScaleX(obj, 0.95f * size.x, 1.4f))
        .Join(Tween::LocalMoveY(obj, 10.58f, 1.4f))
        .Append(Tween::ScaleX(obj, size.x, 1.4f))
        .Join(Tween::LocalMoveY(obj, -5, 1.4f))
        .Loops(-1);
}
// The X versions hold x at e and shake y; the Y versions hold y and shake x. Showing starts the
// shaken axis at 0, hiding starts it at e and ends at 0.
void CommonAnimation::DoShowShakeWithX(GameObject& obj, Done done, float e, bool quick) { Shake(obj, true, ShowSteps(e, quick), 0, e, std::move(done)); }
void CommonAnimation::DoHideShakeWithX(GameObject& obj, Done done, float e, bool quick) { Shake(obj, true, HideSteps(e, quick), e, e, std::move(done)); }
void CommonAnimation::DoShowShakeWithY(GameObject& obj, Done done, float e, bool quick) { Shake(obj, false, ShowSteps(e, quick), 0, e, std::move(done)); }
void CommonAnimation::DoHideShakeWithY(GameObject& obj, Done done, float e, bool quick) { Shake(obj, false, HideSteps(e, quick), e, e, std::move(done)); }
