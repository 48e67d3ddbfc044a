// Day, dusk and night over the hotel, by the game's clock.
#pragma once
#include "core/DateUtils.h"

enum class DayNight { Night = 1, Day, Twilight };

namespace DayNightCycleManager {
constexpr int earlyMorning = 6, earlyDusk = 17, lateDusk = 19;  // hours
inline DayNight NowDayNightState() {
    const int hour = DateUtils::GetNowTimeDateTime().hour;
    return hour < earlyMorning || hour >= lateDusk ? DayNight::Night : hour >= earlyDusk ? DayNight::Twilight : DayNight::Day;
}
inline bool NeedLight() { return NowDayNightState() == DayNight::Night; }
}  // namespace DayNightCycleManager
