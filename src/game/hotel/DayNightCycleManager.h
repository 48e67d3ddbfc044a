// Day and night over the hotel, by the game's clock.
#pragma once
#include "core/DateUtils.h"

namespace DayNightCycleManager {
constexpr int earlyMorning = 6, lateDusk = 19;  // hours
inline bool NeedLight() {                       // it is night
    const int hour = DateUtils::GetNowTimeDateTime().hour;
    return hour < earlyMorning || hour >= lateDusk;
}
}  // namespace DayNightCycleManager
