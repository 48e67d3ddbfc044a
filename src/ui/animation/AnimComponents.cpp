/*
 * Moves elements in two ways. LightAnim, SimpleMovementUtil and DoShowHideAnimUtil build a tween
 * sequence and let it run, while DoSerieAnim, IconRotate, ScaleBreath and BreathTremble advance in
 * OnFrame and set the element from there. Fields gives the names under which a component's values
 * are visited. The helpers at the top lay lists of tweens into a sequence by adding up their
 * durations.
 */
#include "ui/animation/AnimComponents.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "engine/Random.h"
#include "engine/Time.h"
#include "lib/Log.h"
#include "ui/widgets/UITools.h"

void MyDoTweenUtil::Insert(Sequence& seq, const std::vector<Tween>& list, float atPosition) {
    for (const Tween& tween : list) {
        seq.Insert(atPosition, tween);
        // The start time moves on by each duration: tweens of 0.2 s and 0.3 s inserted at 1 begin
        // at 1 and 1.2.
        atPosition += tween.Duration();
    }
}

void MyDoTweenUtil::Join(Sequence& seq, const std::vector<std::vector<Tween>>& list, float atPosition) {
    if (list.empty()) return;
    for (std::size_t step = 0; step < list[0].size(); ++step) {
        // The first row sets the number of steps. A shorter row makes at() throw, and what a
        // longer row has beyond that is not played.
        for (const auto& row : list) seq.Insert(atPosition, row.at(step));
        atPosition += list[0][step].Duration();
    }
}

void FieldKind<TweenMoveConfig>::Read(TweenMoveConfig& value, const std::string& text, FieldContext& context) {
    std::istringstream in(text);
    std::string path;
    in >> path >> value.offset.x >> value.offset.y >> value.endPos.x >> value.endPos.y >> value.startFrame >> value.endFrame;
    // Fewer than six numbers, or a word among them, end here. The path is read up to the first
    // blank, so it can hold no spaces itself.
    if (!in) throw std::runtime_error("\"" + text + "\" is no move");
    FieldKind<Ref<GameObject>>::Read(value.transform, path, context);
}
void FieldKind<TweenMoveConfig>::Copy(TweenMoveConfig& to, const TweenMoveConfig& from, FieldContext& context) {
    to = from;
    // This must follow the assignment, which would overwrite the reference that is made here with
    // the context.
    FieldKind<Ref<GameObject>>::Copy(to.transform, from.transform, context);
}

void DoShowHideAnimUtil::Fields(FieldVisitor& field) {
    field("CanBeHalfHide", CanBeHalfHide);
    field("IsHorizontal", IsHorizontal);
    field("HideAnchorPos", HideAnchorPos);
    field("ShowAnchorPos", ShowAnchorPos);
    field("HalfHideAnchorPos", HalfHideAnchorPos);
    field("AnimSpeed", AnimSpeed);
}
Vec2 DoShowHideAnimUtil::Place(float wanted) const {
    const Vec2 now = Object().AnchoredPosition();
    return IsHorizontal ? Vec2{wanted, now.y} : Vec2{now.x, wanted};
}
Tween DoShowHideAnimUtil::Slide(float wanted) const { return Tween::Move(Object(), Place(wanted), AnimSpeed * 0.2f); }
void DoShowHideAnimUtil::QuickHideOrShow(bool isShow) { Object().SetAnchoredPosition(Place(isShow ? ShowAnchorPos : HideAnchorPos)); }
void DoShowHideAnimUtil::DOUIShowOrHide(bool isShow) {
    Seq.Kill(true);
    Seq = Sequence(this);
    Seq.RealTime().Append(Slide(isShow ? ShowAnchorPos : HideAnchorPos));
}
void DoShowHideAnimUtil::DOHalfUIShowOrHide(bool isShow, CommonAnimation::Done completeCall) {
    if (!CanBeHalfHide) return;
    Seq = Sequence(this);
    // Both slides are built now, so the other axis keeps its present value throughout. With
    // AnimSpeed 2 each slide lasts 0.4 s, 0.8 s together.
    Seq.Append(Slide(HideAnchorPos)).Append(Slide(isShow ? ShowAnchorPos : HalfHideAnchorPos)).OnComplete(std::move(completeCall));
}

void DoSerieAnim::Fields(FieldVisitor& field) {
    field("MyAnimType", MyAnimType);
    field("anim", anim);
    field("speed", speed);
    field("PauseAnim", PauseAnim);
    field("YoyoFlip", YoyoFlip);
}
// Kept from the start, because Swing later turns the sign of the x scale.
void DoSerieAnim::OnCreate() { initScale = Object().LocalScale(); }
void DoSerieAnim::Show(int index) {
    const int last = static_cast<int>(anim.size()) - 1;
    // An index out of range shows the nearest picture. Without pictures or without an image
    // nothing happens.
    if (Image* image = Get<Image>(); image && last >= 0) image->SetSprite(anim[std::clamp(index, 0, last)]);
}
void DoSerieAnim::StartOneTime() {
    MyAnimType = AnimType::OneTime;
    curNum = 0;
    PauseAnim = false;
}
void DoSerieAnim::ResetOneTime() {
    StartOneTime();
    // StartOneTime has just lifted the pause, so it is set after that call.
    PauseAnim = true;
    Show(0);
}
void DoSerieAnim::ResetCustomCatAniData(float newSpeed) {
    MyAnimType = AnimType::Restart;
    curNum = 0;
    speed = newSpeed;
}
// Upright, leaning, far over, and back: three pictures, the other side is their mirror image.
void DoSerieAnim::Swing() {
    const double swing = std::sin(Time::SinceStart() * static_cast<double>(speed));
    // With three pictures a swing of 0.5 gives 1.5 and so picture 1; a full swing of 1 would give
    // 3 and is held at 2.
    const int index = std::min(static_cast<int>(std::abs(swing) * static_cast<double>(anim.size())), 2);
    // lastCatId is the index of the last swing picture. The swing crosses the middle at index 0,
    // so the mirroring is set anew when the figure leans out on the other side.
    if (std::exchange(lastCatId, index) == index) return;
    Show(index);
    if (YoyoFlip) Object().SetLocalScale({swing < 0 ? -initScale.x : initScale.x, initScale.y});
}
void DoSerieAnim::OnFrame() {
    if (anim.empty() || PauseAnim) return;
    if (MyAnimType == AnimType::Yoyo) return Swing();
    const auto count = static_cast<float>(anim.size());
    curNum += Time::UnscaledDelta() * speed;
    // The remainder wraps the counter: with 4 pictures, 5.5 shows picture 1.
    if (MyAnimType == AnimType::Restart) return Show(static_cast<int>(std::fmod(curNum, count)));
    Show(static_cast<int>(curNum));
    // Stops once the last picture is up, with 4 pictures at a counter of 3.
    PauseAnim = curNum >= count - 1;
}

void LightAnim::OnEnable() {
    Graphic* graphic = Get<Graphic>();
    if (!graphic) return;
    constexpr float half = 41 / MyDoTweenUtil::FrameRate;
    // Full alpha is also where a round ends, so the repeats join without a jump.
    graphic->SetAlpha(1);
    sequence = Sequence(this);
    sequence.Append(Tween::Alpha(*graphic, 0.5f, half).With(Ease::OutCubic)).Append(Tween::Alpha(*graphic, 1, half).With(Ease::InCubic)).Loops(-1);
}

// A rotSpeed of 1 turns 60 degrees a second at any frame rate; the remainder keeps the angle from
// growing without end.
void IconRotate::OnFrame() { Object().SetRotation(std::fmod(Object().Rotation() + rotSpeed * Time::Delta() * 60, 360.0f)); }

void SimpleMovementUtil::Fields(FieldVisitor& field) {
    field("StartAnchorPos", StartAnchorPos);
    field("EndAnchorPos", EndAnchorPos);
    field("duration", duration);
}
void SimpleMovementUtil::OnStart() {
    // The two places are read at every step, so a change to them shows at once, whereas the
    // duration is fixed when the component starts.
    Sequence(this).Append(Tween::Value(this, 0, 1, duration, [this](float part) {
        Object().SetAnchoredPosition(StartAnchorPos + (EndAnchorPos - StartAnchorPos) * part);
    })).Loops(-1);
}

void ScaleBreath::Fields(FieldVisitor& field) {
    field("curve", curve);
    field("duration", duration);
}
void ScaleBreath::OnFrame() {
    // A duration of 0 would make both the remainder and the division below meaningless.
    if (duration <= 0) return;
    countingTime = std::fmod(countingTime + Time::Delta(), duration);
    // The curve is read from 0 to 1: with a duration of 2 s, 0.5 s reads it at 0.25.
    Object().SetLocalScale(ValueOf(curve, countingTime / duration));
}

void ShakingObj::OnCreate() { CommonAnimation::StartIdleShake2(Object(), {0.5f, 0}, 27.4f); }

void BreathTremble::Fields(FieldVisitor& field) {
    field("target", target);
    field("freq", freq);
}
void BreathTremble::OnFrame() {
    counting -= Time::Delta();
    // The counter begins at 0, so the first hop comes with the first frame and the random wait
    // applies from then on.
    if (counting > 0) return;
    counting = Random::Range(freq.x, freq.y);
    CommonAnimation::DoBoinJumpAni(target ? *target : Object());
}
