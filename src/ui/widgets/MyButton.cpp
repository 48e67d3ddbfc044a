/*
 * Adds sound, a bounce and a long press to the plain button, a button that repeats while held, and
 * listeners for single pointer events. In MyButton a press stores its time, OnFrame turns it into
 * a long press, and Act decides what the click does. HoldableButton counts its own time from
 * OnPointerDown until Stop.
 */
#include "ui/widgets/MyButton.h"

#include <algorithm>

#include "data/FMODSoundPlayer.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Time.h"

namespace {
constexpr double longPress = 0.9;  // many a tap lasts for 0.7 s
using namespace FmodSoundPathConst;
}

void MyButton::Fields(FieldVisitor& field) {
    Button::Fields(field);
    field("WithClickAnim", WithClickAnim);
    field("TurnSoundOff", TurnSoundOff);
    field("atPress", atPress);
    field("OnClickFmodEvent", OnClickFmodEvent);
    field("_tf_Anim", _tf_Anim);
}
// The resting scale is kept once, so that a press during a running bounce does not take a half-way
// size for the normal one.
void MyButton::OnCreate() { scale_Anim = TF_Anim().LocalScale(); }

void MyButton::OnPointerDown(const PointerEvent& event) {
    // A second finger is ignored while the first is down; pressedAt is -1 when nothing presses.
    if (!Usable() || pressedAt >= 0) return;
    pressedAt = Time::SinceStart();
    IsClicked = false;
    if (WithClickAnim) {
        GameObject& animated = TF_Anim();
        animSeq.Kill();
        animSeq = Sequence(&animated);
        // From a resting scale of 1 it goes to 1.21, then 0.87, and back to 1, in 0.4 s of real
        // time.
        animSeq.RealTime()
            .Append(Tween::Scale(animated, scale_Anim * 1.21f, 0.1f).With(Ease::OutCubic))
            .Append(Tween::Scale(animated, scale_Anim * 0.87f, 0.2f).With(Ease::InOutCirc))
            .Append(Tween::Scale(animated, scale_Anim, 0.1f).With(Ease::InCubic));
    }
    if (atPress) Act(event);
}

void MyButton::OnFrame() {
    // IsClicked makes the long press fire once for each press.
    if (pressedAt < 0 || IsClicked || onlyTaps.Busy() || Time::SinceStart() - pressedAt <= longPress) return;
    IsClicked = true;
    onLongClick.Raise();
}

// IsClicked stays set here, because Act still needs it if the click comes after the release; the
// next press clears it.
void MyButton::OnPointerUp(const PointerEvent&) { pressedAt = -1; }

void MyButton::OnPointerClick(const PointerEvent& event) {
    if (!atPress) Act(event);
}
// Where somebody listens for the long press, its release is no click.
void MyButton::Act(const PointerEvent& event) {
    if (!Usable()) return;
    // The button's own event comes first, then the exit sound for a back button, then the common
    // tap.
    if (!TurnSoundOff) FMODSoundPlayer::JustPlayOneShot(!OnClickFmodEvent.empty() ? OnClickFmodEvent : back ? fmodEvent_tapExit : fmodEvent_tapButton);
    if (IsClicked && !onLongClick.Empty()) return onLongUp.Raise();
    // The click handlers may destroy this button, so onMyClick is touched only if it still exists.
    const Ref<MyButton> alive(this);
    Button::OnPointerClick(event);
    if (alive) onMyClick.Raise();
}

void MyButton::SetInterable(bool active) {
    interactable = active;
    TF_Anim().SetActive(active);
}

void HoldableButton::Fields(FieldVisitor& field) {
    Selectable::Fields(field);
    field("holdGap", holdGap);
    field("holdFreq", holdFreq);
}
void HoldableButton::OnPointerDown(const PointerEvent&) {
    if (!Usable()) return;
    pointingDown = true;
    nowHoldTime = 0;
    FMODSoundPlayer::JustPlayOneShot(fmodEvent_tapButton);
    onHoldStart.Raise();
}
void HoldableButton::OnFrame() {
    if (!pointingDown) return;
    nowHoldTime += Time::Delta();
    if (nowHoldTime < holdGap) return;
    // Taking off holdFreq instead of resetting sets the pace: with a holdGap of 0.5 and a holdFreq
    // of 0.1 the time falls to 0.4 and the next repeat comes 0.1 s later. One frame gives at most
    // one repeat.
    nowHoldTime -= holdFreq;
    constexpr float rattles = 0.06f;               // what repeats faster is heard at the press only
    if (!onHoldFreq.Empty() && holdFreq > rattles) FMODSoundPlayer::JustPlayOneShot(fmodEvent_tapButton);
    onHoldFreq.Raise();
}
void HoldableButton::Stop() {
    // The flag is read and cleared in one step, so onHoldStop is raised once per hold, and not
    // without one.
    if (!std::exchange(pointingDown, false)) return;
    nowHoldTime = 0;
    onHoldStop.Raise();
}

void MyEventTrigger::AddTriggersListener(GameObject& obj, PointerEvent::Kind eventType, const Owner& owner, PointerTrigger::Callback callback) {
    auto& entries = obj.GetOrAdd<PointerTrigger>().entries;
    auto entry = std::find_if(entries.begin(), entries.end(), [&](const auto& one) { return one.kind == eventType; });
    // One entry per kind of event: the first listener creates it and later ones join its
    // callbacks. Adding the same owner twice keeps both.
    if (entry == entries.end()) entry = entries.insert(entries.end(), {eventType, {}});
    entry->callbacks.emplace_back(owner, std::move(callback));
}
void MyEventTrigger::RemoveTriggerListener(GameObject& obj, PointerEvent::Kind eventType, const Owner& owner) {
    if (auto* trigger = obj.Get<PointerTrigger>())
        for (auto& entry : trigger->entries)
            if (entry.kind == eventType) std::erase_if(entry.callbacks, [&](const auto& one) { return one.first.Identity() == owner.Identity(); });
}
void MyEventTrigger::RemoveAllTriggerListener(GameObject& obj, PointerEvent::Kind eventType) {
    if (auto* trigger = obj.Get<PointerTrigger>())
        for (auto& entry : trigger->entries)
            if (entry.kind == eventType) entry.callbacks.clear();
}
void MyEventTrigger::RemoveAllTriggerListener(GameObject& obj) {
    if (auto* trigger = obj.Get<PointerTrigger>())
        for (auto& entry : trigger->entries) entry.callbacks.clear();
}
