/*
 * Builds the short animations of dialogs, pictures, roles and hints in the hotel's events. Most
 * are lists of poses or turns handed to Squash or Wobble, which clear earlier tweens, play the
 * steps in real time and report the end through done. The others assemble their sequences
 * directly. Sequences that loop with -1 have no end of their own, so whoever starts them has to
 * stop them.
 */
#include "game/hotelevents/CommonHotelEventAni.h"

#include <initializer_list>

namespace {
// Seconds per frame: steps are written in frames and multiplied by one of these. Roles run at 15
// frames a second, so their 4 frames last about 0.27 seconds.
constexpr float frame = 1 / CommonAnimation::frameRate, roleFrame = 1 / 15.0f;
constexpr float patience = 6, raised = 15, lowered = -16.3f;    // of the paw that shows what to do
constexpr Color grey = {0.82f, 0.80f, 0.82f, 1};

struct Pose {
    float frames;
    // A factor and not an absolute size: for an object scaled to 2, a pose of 1.05 leads to 2.1.
    Vec2 scale;                      // of the element's own
};
struct Turn {
    float frames, degrees;
};

Sequence Begin(GameObject& object) {
    // Tweens on the object are killed first, because Squash reads the scale right afterwards and
    // takes it for the object's own, and an old tween would pull against the new ones.
    Tweens::Kill(object, true);
    Sequence sequence(&object);
    return sequence.RealTime();
}
Sequence End(Sequence sequence, CommonHotelEventAni::Done done) {
    return sequence.OnComplete([done = std::move(done)] { done(); });
}
Sequence Squash(GameObject& object, float beat, Vec2 from, std::initializer_list<Pose> poses, CommonHotelEventAni::Done done = nullptr) {
    Sequence sequence = Begin(object);
    const Vec2 own = object.LocalScale();
    // The starting pose is set at once, outside the sequence, so the object does not flash up in
    // its full size before the first step.
    object.SetLocalScale({own.x * from.x, own.y * from.y});
    for (const Pose& pose : poses) sequence.Append(Tween::Scale(object, Vec2{own.x * pose.scale.x, own.y * pose.scale.y}, pose.frames * beat));
    return End(sequence, std::move(done));
}
Sequence Wobble(GameObject& object, std::initializer_list<Turn> turns, CommonHotelEventAni::Done done = nullptr) {
    Sequence sequence = Begin(object);
    // Starts upright whatever angle an earlier animation left; the lists passed in end on 0, so it
    // is upright again afterwards.
    object.SetRotation(0);
    for (const Turn& turn : turns) sequence.Append(Tween::Rotate(object, turn.degrees, turn.frames * frame));
    return End(sequence, std::move(done));
}
}  // namespace

Sequence CommonHotelEventAni::DoDialogShow(GameObject& box, Done done) {
    // The first pose equals the start, so the box stays invisible for three frames before it
    // opens; the whole takes 10 frames.
    return Squash(box, frame, {0, 0}, {{3, {0, 0}}, {3, {1.05f, 1}}, {2, {0.95f, 1}}, {2, {1, 1}}}, std::move(done));
}
Sequence CommonHotelEventAni::DoDialogEnd(GameObject& box, Done done) {
    // The box ends at scale 0. Its own scale is put back before done runs, since the next
    // DoDialogShow multiplies its poses by the scale it finds and would otherwise stay at 0.
    return Squash(box, frame, {1, 1}, {{2, {0, 0}}}, {&box, [&box, own = box.LocalScale(), done = std::move(done)] {
        box.SetLocalScale(own);
        done();
    }});
}
Sequence CommonHotelEventAni::DoNone(GameObject& box, Done done) { return Wobble(box, {{2, 2.5f}, {2, -1}, {1, 0}}, std::move(done)); }
Sequence CommonHotelEventAni::DoShock1(GameObject& box, bool isShow, Done done) {
    Sequence shock = Squash(box, frame, isShow ? Vec2{0, 0} : Vec2{1, 1}, {{2, {1.6f, 1.6f}}, {2, {0.7f, 0.7f}}, {1, {1.1f, 1.1f}}, {1, {1, 1}}}, std::move(done));
    // The turns are inserted at frames 0, 2 and 4 and so run alongside the scaling; both take 6
    // frames.
    for (float at = 0; const float degrees : {2.5f, 1.0f, 0.0f}) shock.Insert(at, Tween::Rotate(box, degrees, 2 * frame)), at += 2 * frame;
    return shock;
}
Sequence CommonHotelEventAni::DoKeepShaking(GameObject& object) {
    return Squash(object, frame, {1, 1}, {{2, {1.015f, 1.015f}}, {2, {0.99f, 0.99f}}, {2, {1, 1}}}).Loops(-1);
}
Sequence CommonHotelEventAni::DoImageShowAnim(GameObject& picture) {
    Tweens::Kill(picture, true);
    // Squash takes the scale it finds as the object's own, and DoImageQuitAnim leaves a width of
    // 0, so the picture is set back to 1 first. The kill comes before it, so that no running tween
    // changes the scale again.
    picture.SetLocalScale(1);
    return Squash(picture, frame, {0, 1}, {{4, {1.14f, 1}}, {2, {0.92f, 1}}, {2, {1.03f, 1}}, {2, {1, 1}}});
}
Sequence CommonHotelEventAni::DoImageShakeAnim(GameObject& picture) { return DoImageShowAnim(picture); }
Sequence CommonHotelEventAni::DoImageChangeAnim(GameObject& picture) { return Wobble(picture, {{2, -2}, {2, 1.83f}, {2, 0}}); }
Sequence CommonHotelEventAni::DoImageQuitAnim(GameObject& picture) { return Squash(picture, frame, {1, 1}, {{2, {1.08f, 1}}, {2, {0, 1}}}); }
Sequence CommonHotelEventAni::DoRoleShow(GameObject& role) {
    return Squash(role, roleFrame, {1, 0}, {{4, {0.9f, 1.4f}}, {2, {1.1f, 0.8f}}, {2, {1, 1.1f}}, {2, {1, 1}}});
}
Sequence CommonHotelEventAni::DoRoleChange(GameObject& role) { return Squash(role, roleFrame, {1, 1}, {{2, {0.89f, 1.28f}}, {2, {1.09f, 0.97f}}, {2, {1, 1}}}); }
Sequence CommonHotelEventAni::DoRoleSpineFade(SkeletonGraphic& role) {
    Sequence sequence(&role);
    return sequence.RealTime().Append(Tween::Colour(role, grey, 5 * frame));
}
void CommonHotelEventAni::DoRoleFade(GameObject& role) {
    for (const char* part : {"Role", "Mood", "Mood/Image"}) {
        auto& picture = role.Need<Image>(part);
        picture.color = Color();
        // Each picture gets a sequence of its own, so the three parts fade side by side.
        Sequence sequence(&picture);
        sequence.RealTime().Append(Tween::Colour(picture, grey, 5 * frame));
    }
}
Sequence CommonHotelEventAni::DoRoleIdle(GameObject& role) { return Squash(role, roleFrame, {1, 1}, {{2, {1, 1.02f}}, {2, {1.01f, 0.995f}}, {2, {1, 1}}}).Loops(-1); }
Sequence CommonHotelEventAni::DoShow(GameObject& box, GameObject* mood, Done done) {
    // The mood is optional and plays independently: it takes 18 frames, the box 12, so done is
    // called while the mood is still moving.
    if (mood) Squash(*mood, frame, {1.2f, 1.2f}, {{4, {0.9f, 0.9f}}, {2, {1.1f, 1.1f}}, {6, {1, 1}}, {4, {1.3f, 1.3f}}, {2, {1, 1}}});
    return Squash(box, frame, {0.5f, 0.5f}, {{4, {1.2f, 1.2f}}, {4, {0.9f, 0.9f}}, {2, {1.1f, 1.1f}}, {2, {1, 1}}}, std::move(done));
}
Sequence CommonHotelEventAni::DoHint(GameObject& tip) {
    tip.SetLocalScale({1, 0});
    Sequence sequence(&tip);
    return sequence.RealTime().Append(Tween::ScaleY(tip, 1.2f, 0.4f)).Append(Tween::ScaleY(tip, 1, 0.1f));
}
Sequence CommonHotelEventAni::DoImageAnim(GameObject& board) {
    board.SetLocalScale({0, 1});
    Sequence sequence(&board);
    return sequence.RealTime().Append(Tween::ScaleX(board, 1, 0.4f)).Append(Tween::Scale(board, 1.05f, 0.1f)).Append(Tween::Scale(board, 1, 0.05f));
}
Sequence CommonHotelEventAni::DoTapHintShow(GameObject& paw, Done done) {
    // Without height the paw is invisible through the wait of patience seconds, then pops up
    // within 0.3 seconds. It is already turned to raised, the angle from which DoTapHintShake
    // swings.
    paw.SetLocalScale({1, 0});
    paw.SetRotation(raised);
    paw.Need("Light").SetActive(false);
    Sequence sequence(&paw);
    sequence.RealTime().Wait(patience).Append(Tween::Scale(paw, {1, 1.1f}, 0.1f)).Append(Tween::Scale(paw, {1, 0.9f}, 0.1f)).Append(Tween::Scale(paw, 1, 0.1f));
    return End(sequence, std::move(done));
}
Sequence CommonHotelEventAni::DoTapHintShake(GameObject& paw) {
    GameObject& light = paw.Need("Light");
    Sequence sequence(&paw);
    // One round takes 23 frames: 3 down, 8 held, 4 up, 8 held. It ends at raised, where the next
    // begins, so the loop has no jump; the light is on only while the paw rests there.
    return sequence.RealTime().AppendCall([&light] { light.SetActive(false); }).Append(Tween::Rotate(paw, lowered, 3 * frame)).Wait(8 * frame)
        .Append(Tween::Rotate(paw, raised, 4 * frame)).AppendCall([&light] { light.SetActive(true); }).Wait(8 * frame).Loops(-1);
}
