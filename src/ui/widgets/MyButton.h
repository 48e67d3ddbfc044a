// The game's own buttons: with a press animation and a long press; and one that repeats while it is held. Each press is heard, and each repeat that the ear can follow.
#pragma once
#include "engine/Controls.h"
#include "engine/Tween.h"
#include "lib/Lock.h"

class MyButton : public Button {
public:
    bool WithClickAnim = true;
    bool TurnSoundOff = false;
    bool atPress = false;             // acts as the finger comes down: for what moves on below it, or is a matter of the moment
    std::string OnClickFmodEvent;     // else what leads back sounds like closing, any other like a button
    Signal<> onLongClick, onLongUp, onMyClick;
    Lock onlyTaps;                    // while somebody holds it a long press is a tap
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnFrame() override;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    void SetInterable(bool active);   // a button that can't be used is not shown

private:
    void Act(const PointerEvent& event);
    GameObject& TF_Anim() const { return _tf_Anim ? *_tf_Anim : Object(); }
    Ref<GameObject> _tf_Anim;         // what the press moves; else the button itself
    Vec2 scale_Anim{1, 1};
    Sequence animSeq;
    double pressedAt = -1;            // real time; below 0: not pressed
    bool IsClicked = false;           // this press has become a long one
};

class HoldableButton : public Selectable {
public:
    float holdGap = 1;                // seconds until the first repeat
    float holdFreq = 0.5f;            // between repeats
    Signal<> onHoldStart, onHoldFreq, onHoldStop;
    void Fields(FieldVisitor& field) override;
    void OnFrame() override;
    void OnDisable() override { Stop(); }
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent&) override { Stop(); }
    void Stop();

private:
    bool pointingDown = false;
    float nowHoldTime = 0;
};

// Callbacks for single pointer events on any object.
namespace MyEventTrigger {
void AddTriggersListener(GameObject& obj, PointerEvent::Kind eventType, const Owner& owner, PointerTrigger::Callback callback);
void RemoveTriggerListener(GameObject& obj, PointerEvent::Kind eventType, const Owner& owner);  // the owner's
void RemoveAllTriggerListener(GameObject& obj, PointerEvent::Kind eventType);
void RemoveAllTriggerListener(GameObject& obj);
}  // namespace MyEventTrigger
