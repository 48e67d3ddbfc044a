// Whoever dozes beside the gift: sleeps, stirs, looks around, and sleeps on or only naps.
#pragma once
#include "game/hub/NewMiniGameLoader.h"

enum class WoodenMenMiniGameCatState { Sleeping = 0, Tiping = 1, Facing = 2, Catnaping = 3 };

class Sleeper {
public:
    explicit Sleeper(const NewMiniGameType_1& rules, float stirTime);  // it has just fallen asleep
    WoodenMenMiniGameCatState State() const { return state_; }
    bool Step(float seconds);                            // true: it does something else now
    bool Disturb();                                      // something is pulled past it: true when that ends a nap

private:
    void Enter(WoodenMenMiniGameCatState state);
    float TryGetRandomSleepTime();                       // never the same kind of sleep twice in a row
    const NewMiniGameType_1& rules_;
    float stirTime_, left_ = 0;
    bool isSleep_ = true;                                // after looking around
    int lastRandomIndex = -1;
    WoodenMenMiniGameCatState state_{};
};
