/*
 * Keeps a count between a minimum and what is owned, changed by slider, single clicks and held
 * buttons. All of them go through Set, which clamps, redraws the controls and raises onChange,
 * even when the count stays the same. Holding is timed in OnFrame, from the press until the
 * release or the limit.
 */
#include "game/activity/extend/CountControl.h"

#include <algorithm>
#include <utility>

#include "engine/Controls.h"
#include "engine/Time.h"
#include "ui/widgets/MyButton.h"

namespace {
constexpr std::pair<float, float> stages[] = {{2.0f, 0.01f}, {1.5f, 0.03f}, {1.0f, 0.05f}, {0.6f, 0.08f}};  // from then on, a step each so often
}

void CountControl::OnCreate() {
    for (const auto& [button, step] : {std::pair("AddBtn", 1), std::pair("SubBtn", -1)}) {
        Need<Button>(button).OnClick(this, [this, step = step] { Set(count_ + step); });
        MyEventTrigger::AddTriggersListener(Need(button), PointerEvent::Kind::Down, this, [this, step = step](const PointerEvent&) {
            held_ = step;
            heldFor_ = due_ = 0;
        });
        MyEventTrigger::AddTriggersListener(Need(button), PointerEvent::Kind::Up, this, [this](const PointerEvent&) { held_ = 0; });
    }
    // The part is cut down to a whole number: half of 7 gives 3.
    Need<Slider>("CountSlider").onChange.Add(this, [this](float part) { Set(static_cast<int>(static_cast<float>(owned_) * part)); });
}

void CountControl::Show(int owned, int minimum, int count) {
    owned_ = owned;
    // std::clamp needs its lower bound no higher than the upper: with 0 owned, a minimum of 1
    // becomes 0.
    minimum_ = std::min(minimum, owned);
    Set(count);
}
void CountControl::Set(int count) {
    count_ = std::clamp(count, minimum_, owned_);
    auto& slider = Need<Slider>("CountSlider");
    // Set silently, so that the slider's handler does not call Set again in turn.
    slider.SetSilently(owned_ > 0 ? static_cast<float>(count_) / static_cast<float>(owned_) : 0);
    slider.interactable = owned_ > 0;
    Need<Button>("AddBtn").interactable = count_ < owned_;
    Need<Button>("SubBtn").interactable = count_ > minimum_;
    Need<Text>("NowCount").SetText(std::to_string(count_));
    Need<Text>("MaxCount").SetText("/" + std::to_string(owned_));
    onChange.Raise();
}

// The stages add up: a later one goes on beside the earlier ones.
void CountControl::OnFrame() {
    if (!held_) return;
    heldFor_ += Time::Delta();
    for (const auto& [from, pause] : stages) {
        // At 1.2 seconds two stages apply, so due_ gains the frame's time twice, and each of them
        // can take off its pause and step once.
        if (heldFor_ < from) continue;
        due_ += Time::Delta();
        if (due_ <= pause) continue;
        due_ -= pause;
        Set(count_ + held_);
    }
    // At the limit the press ends by itself, and IsHeld turns false.
    if (count_ == (held_ > 0 ? owned_ : minimum_)) held_ = 0;
}
