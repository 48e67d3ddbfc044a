// The longer choreographies: squash and stretch, idle shakes, beams of light.
#include "lib/Json.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
// From `at` on, in beats, to these parts of the scale at rest.
struct Step {
    float at, x, y, beats;
};

// One that has ended plays nothing that is added to it.
Sequence Or(const Sequence& given, GameObject& obj) { return given.Active() ? given : Sequence(&obj); }

// The scale at this call counts as the one at rest, so the element must not be in mid swell. With
// a start of 1 and a beat of 0.6, a step at 0.5 begins at 1.3 seconds.
void Stretch(Sequence& sequence, GameObject& obj, float start, float beat, const std::vector<Step>& steps) {
    const Vec2 rest = obj.LocalScale();
    for (const Step& step : steps) {
        sequence.Insert(start + step.at * beat, Tween::ScaleX(obj, step.x * rest.x, step.beats * beat));
        sequence.Insert(start + step.at * beat, Tween::ScaleY(obj, step.y * rest.y, step.beats * beat));
    }
}

// Scales and turns about the pivot from now on. Returns what gives the element its own back.
std::function<void()> SwapPivot(GameObject& obj, Vec2 pivot) {
    // Read before the swap, so that the shift is just what SetPivot added to the position. Only
    // that is taken off again later, and a move made in between survives.
    const Vec2 own = obj.Pivot(), place = obj.LocalPosition();
    CommonUtils::SetPivot(obj, pivot);
    return [element = Ref<GameObject>(&obj), own, shift = obj.LocalPosition() - place] {
        if (!element) return;  // the sequence may belong to the whole screen
        const Vec2 now = element->LocalPosition();  // it may have moved on
        element->SetPivot(own);
        element->SetLocalPosition(now - shift);
    };
}

const std::vector<Step> squash{{0, 1.4f, 0.7f, 0.2f}, {0.2f, 0.8f, 1.8f, 0.1f}};

// `landing`: the seconds in which the element finds its height again.
void Bounce(Sequence& sequence, GameObject& obj, float start, float beat, float landing) {
    const Vec2 rest = obj.LocalScale();
    Stretch(sequence, obj, start, beat, squash);
    Stretch(sequence, obj, start, beat, {{0.3f, 1.2f, 0.9f, 0.1f}});
    // Width and height part here: the width swings to 0.9 and is back at 0.6 beats, while the
    // height goes straight home within `landing`.
    sequence.Insert(start + 0.4f * beat, Tween::ScaleX(obj, 0.9f * rest.x, 0.1f * beat));
    sequence.Insert(start + 0.4f * beat, Tween::ScaleY(obj, rest.y, landing));
    sequence.Insert(start + 0.5f * beat, Tween::ScaleX(obj, rest.x, 0.1f * beat));
}

Sequence Burst(GameObject& obj, float swell, float beat) {
    Sequence burst(&obj);
    Stretch(burst, obj, 0, beat, {{0, swell, swell, 0.5f}, {0.5f, 0.75f, 0.75f, 0.2f}, {0.7f, 1.02f, 1.02f, 0.2f}, {0.9f, 1, 1, 0.1f}});
    // Only now, as Stretch has read the scale at rest; from 0 each step would aim at 0.
    obj.SetLocalScale(0);
    return burst.RealTime();
}
}  // namespace

Sequence CommonAnimation::DoDuang(GameObject& obj, Vec2 pivot, Sequence sequence, float start, float speed) {
    sequence = Or(sequence, obj);
    Bounce(sequence, obj, start, speed, 0.1f);
    // SwapPivot itself runs here, while the sequence is being built; only the function it returns
    // waits for 0.5 beats.
    return sequence.InsertCall(start + 0.5f * speed, SwapPivot(obj, pivot));
}
Sequence CommonAnimation::DoSpineDuang(GameObject& obj, float yDelta, Sequence sequence, float start, float speed) {
    sequence = Or(sequence, obj);
    Bounce(sequence, obj, start, speed, 0.1f * speed);
    const float ground = obj.LocalPosition().y;
    // With a yDelta of 40 the element dips 20 below its ground, shoots 40 above it as the body
    // stretches, and is down again at 0.4 beats.
    for (const auto& [at, height] : {std::pair{0.0f, -0.5f}, {0.2f, 1.0f}, {0.3f, 0.0f}})
        sequence.Insert(start + at * speed, Tween::LocalMoveY(obj, ground + height * yDelta, 0.1f * speed));
    return sequence;
}
Sequence CommonAnimation::DoShortDuang(GameObject& obj, Vec2 pivot, Sequence sequence, float start, float speed, Done done) {
    sequence = Or(sequence, obj);
    Stretch(sequence, obj, start, speed, squash);
    // The callback goes to the end of the whole sequence, so in one that was given it also waits
    // for what that already holds.
    return sequence.InsertCall(start + 0.2f * speed, SwapPivot(obj, pivot)).AppendCall(std::move(done));
}
void CommonAnimation::DoShow(GameObject& obj, Vec2 pivot, Sequence& sequence, float speed, float start) {
    sequence = Or(sequence, obj);
    Stretch(sequence, obj, start, speed,
            {{0, 0.56f, 1.26f, 0.4f}, {0.4f, 1.26f, 0.63f, 0.3f}, {0.7f, 0.64f, 1.1f, 0.3f}, {1, 1.33f, 0.74f, 0.3f},
             {1.3f, 0.97f, 1.07f, 0.2f}, {1.5f, 1.07f, 0.93f, 0.2f}, {1.7f, 0.97f, 1.03f, 0.2f}, {1.9f, 1, 1, 0.1f}});
    sequence.RealTime().With(Ease::OutCubic).InsertCall(start + 2 * speed, SwapPivot(obj, pivot));
    obj.SetLocalScale(0);
}

void CommonAnimation::StartIdleShake(GameObject& obj, Sequence& sequence, Vec2 pivot, float speed) {
    sequence = Or(sequence, obj);
    SwapPivot(obj, pivot);
    // Read after the swap, which may change the position. The function that gives the pivot back
    // is dropped, as an endless shake has no end to call it at; CommonAwdAnim restores its content
    // itself.
    const float ground = obj.LocalPosition().y, height = obj.Size().y;
    sequence.RealTime().Wait(0.6f * speed);
    for (const float hop : {0.04f, 0.0f, 0.05f, 0.0f}) sequence.Append(Tween::LocalMoveY(obj, ground + hop * height, 0.2f * speed));
    const struct {
        float at, angle, beats;
    } turns[] = {{0.6f, -12.2f, 0.4f}, {1, 7.56f, 0.4f}, {1.4f, 4.31f, 0.4f}, {1.8f, -2.13f, 0.2f}, {2, 0, 0.2f}};
    // Turns count from the start of the sequence while the hops are appended, so the two keep step
    // only in one that was empty. The hops end at 1.4 beats, the last turn at 2.2, back at angle 0
    // for the next round.
    for (const auto& turn : turns) sequence.Insert(turn.at * speed, Tween::Rotate(obj, turn.angle, turn.beats * speed));
    sequence.With(Ease::OutCubic).Loops(-1);
}
Sequence CommonAnimation::StartIdleShake2(GameObject& obj, Vec2 pivot, float orginZ, float speed, Sequence sequence) {
    sequence = Or(sequence, obj);
    SwapPivot(obj, pivot);
    const float rest = obj.LocalScale().x;
    obj.SetRotation(orginZ);
    sequence.RealTime().Wait(0.3f * speed).Append(Tween::Scale(obj, rest * 1.3f, 0.3f * speed)).Append(Tween::Scale(obj, rest, 0.2f * speed));
    // With an orginZ of 10 it swings to -10, to 12 and back to 10, where the next round starts.
    for (const auto& [angle, beats] : {std::pair{-20.0f, 0.2f}, {2.0f, 0.15f}, {0.0f, 0.1f}}) sequence.Append(Tween::Rotate(obj, orginZ + angle, beats * speed));
    return sequence.With(Ease::OutCubic).Loops(-1);
}

Sequence CommonAnimation::DoShowLightBeam(GameObject& obj, float speed, Sequence running) {
    running.Kill(true);
    return Burst(obj, 1.23f, speed);
}
std::vector<Sequence> CommonAnimation::DoLightFlash(GameObject& obj, float speed, Sequence running) {
    running.Kill(true);
    // Taken before Burst, which leaves the scale at 0; the pulse would otherwise shrink to nothing
    // and stay there.
    const Vec2 rest = obj.LocalScale();
    const Sequence burst = Burst(obj, 1.24f, speed);
    Sequence pulse(&obj);
    // The burst is over after 1 beat, so a wait of 2 keeps the two from scaling at once. It
    // belongs to each round, which lasts 6 beats.
    pulse.RealTime().Wait(2 * speed).Append(Tween::Scale(obj, rest * Vec2{0.9f, 0.93f}, 2 * speed)).Append(Tween::Scale(obj, rest, 2 * speed));
    return {burst, pulse.Loops(-1)};
}
Sequence CommonAnimation::DoLightBeamRotate(GameObject& obj, float speed, float aimAngle) {
    Log::Warning("rotate to: " + Json(aimAngle).dump());
    const Vec2 rest = obj.LocalScale();
    Sequence beam(&obj);
    beam.RealTime().Append(Tween::Scale(obj, rest * 0.93f, 6 * speed)).Append(Tween::Scale(obj, rest, 6 * speed));
    // Each round turns it on from where the last one ended.
    const auto turn = [&obj, aimAngle, last = 0.0f](float part) mutable {
        // A part smaller than the last one means that a new round has begun: from 0.98 to 0.01 it
        // turns by 0.03 of aimAngle, 2.7 degrees for 90.
        obj.SetRotation(obj.Rotation() + aimAngle * (part < last ? part + 1 - last : part - last));
        last = part;
    };
    return beam.Insert(0, Tween::Value(&obj, 0, 1, 12 * speed, turn).With(Ease::Linear)).Loops(-1);
}
Sequence CommonAnimation::GetLoopJumpAni(GameObject& obj, float speed) {
    Sequence jump(&obj);
    // These scales are fixed and not parts of the one at rest, so each round leaves the element at
    // 1.
    jump.Keep().Append(Tween::Scale(obj, 1.07f, 0.2f * speed)).Append(Tween::Scale(obj, 1, 0.2f * speed)).Wait(0.4f * speed).Loops(-1).Pause();
    return jump;
}
