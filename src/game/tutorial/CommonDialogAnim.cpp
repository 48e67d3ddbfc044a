/*
 * Slides two bars between the places where they were laid out and height 0, with one movement at a
 * time.
 */
#include "game/tutorial/CommonDialogAnim.h"

void CommonDialogAnim::OnCreate() {
    b1 = &Need("Black");
    b2 = &Need("Black1");
    // x keeps the height of the first bar, y that of the second.
    oldposY = {b1->AnchoredPosition().y, b2->AnchoredPosition().y};
}

void CommonDialogAnim::Move(bool raise, std::function<void()> done) {
    // Asked again for the same side while still moving, it starts a new movement with the new
    // callback.
    if (std::exchange(isRaised_, raise) == raise && !movement_.Active()) return done();
    movement_.Kill();
    movement_ = Sequence(this).Append(Tween::MoveY(*b1, raise ? 0 : oldposY.x, curtainSpeed)).Join(Tween::MoveY(*b2, raise ? 0 : oldposY.y, curtainSpeed)).RealTime();
    movement_.OnComplete(std::move(done));
}

void CommonDialogAnim::Reset() {
    movement_.Kill();
    isRaised_ = false;
    b1->SetAnchoredPosition({0, oldposY.x});
    b2->SetAnchoredPosition({0, oldposY.y});
}
