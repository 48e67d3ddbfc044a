// So many of what the player holds: a slider, and a button on each side that goes on by itself, faster and faster, while it is pressed.
#pragma once
#include "engine/GameObject.h"
#include "lib/Signal.h"

class CountControl : public Component {
public:
    Signal<> onChange;
    void OnCreate() override;
    void OnFrame() override;
    void OnDisable() override { held_ = 0; }
    void Show(int owned, int minimum, int count);
    int Count() const { return count_; }
    bool IsHeld() const { return held_ != 0; }

private:
    void Set(int count);
    int owned_ = 0, minimum_ = 0, count_ = 0;
    int held_ = 0;                               // 1: more, -1: less, 0: nobody presses
    float heldFor_ = 0, due_ = 0;
};
