// How much is built in a frame: a sixtieth of a second for each thing. A slow frame takes several, but not so many that it gets slower still.
#pragma once
#include <algorithm>
#include <cmath>

#include "engine/Time.h"

class Pace {
public:
    bool IsEnough() {
        constexpr int most = 5;
        if (--left_ > 0) return false;
        left_ = std::clamp(static_cast<int>(std::lround(Time::UnscaledDelta() * 60)), 1, most);
        return true;
    }

private:
    int left_ = 0;
};
