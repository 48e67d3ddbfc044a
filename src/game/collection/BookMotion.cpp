/*
 * Adds tweens to a sequence the caller owns, while the starting pose is set at once, before the
 * sequence gets to them.
 */
#include "game/collection/BookMotion.h"

void BookMotion::SlideIn(Sequence& sequence, GameObject& object, Vec2 away, float start, float seconds, float over) {
    constexpr float settles = 0.4f;  // of the time
    Tweens::Kill(object, true);
    // This is taken as the place of rest, so no slide may still be under way: a place read halfway
    // would become the new one.
    const Vec2 rest = object.AnchoredPosition();
    object.SetAnchoredPosition(rest + away);
    // Coming from -130 with 0.15 too far, the object passes its place by 19.5 and then returns.
    sequence.Insert(start, Tween::Move(object, rest - away * over, seconds).With(Ease::OutCubic));
    sequence.Insert(start + seconds, Tween::Move(object, rest, seconds * settles).With(Ease::OutCubic));
}

void BookMotion::PopIn(Sequence& sequence, GameObject& object, float start, float frame) {
    object.SetLocalScale({0, 1});
    sequence.Insert(start, Tween::Scale(object, {1.2f, 1}, 3 * frame).With(Ease::OutCubic));
    sequence.Insert(start + 3 * frame, Tween::Scale(object, {0.8f, 1}, 2 * frame).With(Ease::OutCubic));
    sequence.Insert(start + 5 * frame, Tween::Scale(object, {1, 1}, 2 * frame).With(Ease::OutCubic));
}

void BookMotion::Unfold(Sequence& sequence, GameObject& panel, float start, float frame, float swing) {
    panel.SetLocalScale({1, 0});
    sequence.Insert(start, Tween::Scale(panel, {1, 1 + swing}, 3 * frame).With(Ease::OutCubic));
    sequence.Insert(start + 3 * frame, Tween::Scale(panel, {1, 1 - swing}, 2 * frame).With(Ease::OutCubic));
    sequence.Insert(start + 5 * frame, Tween::Scale(panel, {1, 1}, 2 * frame).With(Ease::OutCubic));
}
