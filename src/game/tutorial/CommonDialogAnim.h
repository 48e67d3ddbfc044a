// The curtain of the tutorial's acts: its children "Black" and "Black1" stand outside the screen, and come to its edges. By real time.
#pragma once
#include <functional>

#include "engine/Tween.h"

class CommonDialogAnim : public Component {
public:
    float curtainSpeed = 0.5f;                   // seconds for a way
    void Fields(FieldVisitor& field) override { field("curtainSpeed", curtainSpeed); }
    void OnCreate() override;

    bool IsRaised() const { return isRaised_; }  // it frames the screen
    // At once when it is there already.
    void RiseCurtain(std::function<void()> done) { Move(true, std::move(done)); }
    void LowerCurtain(std::function<void()> done) { Move(false, std::move(done)); }
    void Reset();                                // lowered, at once

private:
    void Move(bool raise, std::function<void()> done);
    Ref<GameObject> b1, b2;
    Vec2 oldposY;                                // where they were laid out
    bool isRaised_ = false;
    Sequence movement_;
};
