/*
 * Builds the short movements of the story screen from lists of keys, each with a target and the
 * frames it takes. A movement first stops what still runs on its node, then sets a starting pose
 * and appends one tween for each key, so a new one can break in at any time. The optional call at
 * the end runs when the movement is complete. Endless movements take no such call and run until
 * another one takes over the node.
 */
#include "game/story/CommonNewStoryAni.h"

#include <initializer_list>

#include "engine/Graphic.h"

namespace {
struct ScaleKey {
    Vec2 scale;
    float frames;                       // to get there; 0: at once
};
struct TurnKey {
    float degrees, frames;
};

Sequence Anew(GameObject& node) {
    Tweens::Kill(node, true);
    return Sequence(&node).RealTime();
}
Sequence Scale(GameObject& node, float rate, std::initializer_list<ScaleKey> keys, float side = 1) {
    Sequence movement = Anew(node);
    for (const ScaleKey& key : keys) {
        // Only the width is multiplied, so a side of -1 mirrors the figure and keeps its height.
        const Vec2 scale{key.scale.x * side, key.scale.y};
        // This pose is set while the sequence is being built, not in its turn. A key with 0 frames
        // therefore belongs only at the front of a list.
        if (key.frames == 0) node.SetLocalScale(scale);
        else movement.Append(Tween::Scale(node, scale, key.frames / rate));
    }
    return movement;
}
Sequence Turn(GameObject& node, float rate, std::initializer_list<TurnKey> keys) {
    Sequence movement = Anew(node);
    // Starts upright whatever angle the broken-off movement left. Lists should end at 0 degrees,
    // or the node stays tilted.
    node.SetRotation(0);
    for (const TurnKey& key : keys) movement.Append(Tween::Rotate(node, key.degrees, key.frames / rate));
    return movement;
}
void Then(Sequence movement, CommonNewStoryAni::Done done) {
    if (done) movement.OnComplete(std::move(done));
}
// Key frames are divided by these: 4 frames take 0.2 seconds at quick and 0.4 at slow.
constexpr float quick = 20, calm = 15, slow = 10;  // frames a second
}  // namespace

void CommonNewStoryAni::DoHint(GameObject& tip, Done done) { Then(Scale(tip, slow, {{{1, 0}, 0}, {{1, 1.2f}, 4}, {{1, 1}, 1}}), std::move(done)); }
void CommonNewStoryAni::DoImageAnim(GameObject& picture, Done done) {
    Then(Scale(picture, quick, {{{0, 1}, 0}, {{1, 1}, 8}, {{1.05f, 1.05f}, 2}, {{1, 1}, 1}}), std::move(done));
}

void CommonNewStoryAni::DoImageShow(GameObject& frame, Done done) {
    // Overshoots in width and swings back in smaller steps; the 10 frames take half a second.
    Then(Scale(frame, quick, {{{0, 1}, 0}, {{1.14f, 1}, 4}, {{0.92f, 1}, 2}, {{1.03f, 1}, 2}, {{1, 1}, 2}}), std::move(done));
}
void CommonNewStoryAni::DoImageChange(GameObject& frame, Done done) { Then(Turn(frame, quick, {{-2, 2}, {1.83f, 2}, {0, 2}}), std::move(done)); }
void CommonNewStoryAni::DoImageQuit(GameObject& frame, Done done) { Then(Scale(frame, quick, {{{1, 1}, 0}, {{1.08f, 1}, 2}, {{0, 1}, 2}}), std::move(done)); }

void CommonNewStoryAni::DoRoleShow(GameObject& role, float side, Done done) {
    Then(Scale(role, calm, {{{1, 0}, 0}, {{0.9f, 1.4f}, 4}, {{1.1f, 0.8f}, 2}, {{1, 1.1f}, 2}, {{1, 1}, 2}}, side), std::move(done));
}
void CommonNewStoryAni::DoRoleChange(GameObject& role, float side, Done done) {
    Then(Scale(role, calm, {{{1, 1}, 0}, {{0.89f, 1.28f}, 2}, {{1.09f, 0.97f}, 2}, {{1, 1}, 2}}, side), std::move(done));
}
void CommonNewStoryAni::DoRoleIdle(GameObject& role, float side) {
    // First and last pose are the same, so the loop closes without a jump. One breath is 6 frames
    // at slow, 0.6 seconds.
    Scale(role, slow, {{{1, 1}, 0}, {{1, 1.02f}, 2}, {{1.01f, 0.995f}, 2}, {{1, 1}, 2}}, side).Loops(-1);
}
void CommonNewStoryAni::DoRoleFade(GameObject& group, bool grey) {
    constexpr float seconds = 0.25f;
    constexpr Color silent{0.82f, 0.80f, 0.82f, 1};
    for (const char* part : {"Role", "Mood", "Mood/Image"}) {
        Graphic& image = group.Need<Graphic>(part);
        // The colour is reset at once; only the way to grey is a fade, and it starts from this
        // default.
        image.color = Color();
        if (grey) Sequence(&image).Append(Tween::Colour(image, silent, seconds)).RealTime();
    }
}

void CommonNewStoryAni::DoDialogShow(GameObject& box, Done done) {
    // The second key repeats the first on purpose: 3 frames at size 0 hold the box back for 0.15
    // seconds.
    Then(Scale(box, quick, {{{0, 0}, 0}, {{0, 0}, 3}, {{1.05f, 1}, 3}, {{0.95f, 1}, 2}, {{1, 1}, 2}}), std::move(done));
}
void CommonNewStoryAni::DoDialogEnd(GameObject& box, Done done) { Then(Scale(box, quick, {{{1, 1}, 0}, {{0, 0}, 2}}), std::move(done)); }
void CommonNewStoryAni::DoNone(GameObject& box, Done done) { Then(Turn(box, quick, {{2.5f, 2}, {-1, 2}, {0, 1}}), std::move(done)); }
void CommonNewStoryAni::DoShock1(GameObject& box, bool isShow, Done done) {
    // The sizes are inserted into the turning sequence, because Scale would begin with Anew and
    // kill the turn on the same node.
    Sequence jolt = Turn(box, quick, {{2.5f, 2}, {1, 2}, {0, 2}});
    box.SetLocalScale(isShow ? 0.0f : 1.0f);
    // The times are absolute: 0.1, 0.1, 0.05 and 0.05 seconds end at 0.3, together with the 6
    // frames of the turn.
    jolt.Insert(0, Tween::Scale(box, 1.6f, 0.1f)).Insert(0.1f, Tween::Scale(box, 0.7f, 0.1f)).Insert(0.2f, Tween::Scale(box, 1.1f, 0.05f)).Insert(0.25f, Tween::Scale(box, 1, 0.05f));
    Then(jolt, std::move(done));
}
void CommonNewStoryAni::DoKeepShaking(GameObject& box) { Scale(box, quick, {{{1, 1}, 0}, {{1.015f, 1.015f}, 2}, {{0.99f, 0.99f}, 2}, {{1, 1}, 2}}).Loops(-1); }

void CommonNewStoryAni::DoTapHintShow(GameObject& hint, float side, float after) {
    Sequence coming = Anew(hint);
    GameObject& light = hint.Need("Light");
    hint.SetLocalScale({side, 0});
    // The side turns the angle as well as the width, so a mirrored hint swings the opposite way:
    // from -15 to 16.3 degrees.
    hint.SetRotation(15 * side);
    light.SetActive(false);
    coming.Wait(after).Append(Tween::Scale(hint, {side, 1.1f}, 0.1f)).Append(Tween::Scale(hint, {side, 0.9f}, 0.1f)).Append(Tween::Scale(hint, {side, 1}, 0.1f));
    coming.OnComplete([&hint, &light, side] {
        // Begins once the hint has grown to full size. Each round ends at the angle where the next
        // begins and takes 1.15 seconds: 0.15 out, 0.4 rest, 0.2 back, 0.4 with the light on. It
        // holds references, so hint and light must outlive the movement.
        Sequence(&hint).AppendCall([&light] { light.SetActive(false); }).Append(Tween::Rotate(hint, -16.3f * side, 0.15f)).Wait(0.4f)
            .Append(Tween::Rotate(hint, 15 * side, 0.2f)).AppendCall([&light] { light.SetActive(true); }).Wait(0.4f).Loops(-1).RealTime();
    });
}
