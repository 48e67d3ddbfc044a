// Day, dusk and night over the hotel by the game's clock, and the sky of the day: that of a star sign's end or a holiday, of two days in
// each week, or the one that the player has chosen.
#pragma once
#include <optional>
#include <string>

#include "core/BaseManager.h"
#include "engine/Geometry.h"
#include "game/building/DateLoader.h"

enum class OutSideBgType;

struct HotelOutSideEFData {                     // how it looks outside
    int resId = 0;                              // of the sky
    DayNight time = DayNight::Day;
    float nightRate = 0;                        // how strongly the light colours what stands in it
    Color nightColor;
    std::string ToString() const;
    static std::optional<HotelOutSideEFData> FromString(const std::string& text);
};

struct WeekWeatherReporterData {
    int dayOfWeek = 0;                          // 7 is Sunday
    int wetherType = 0;                         // 0: the season's sky, 1: its weather
};

class DayNightCycleManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::DayNight;
    static DayNightCycleManager& GetInstance();
    void InitData() override;

    static constexpr Color usualNight{0.051f, 0.1255f, 0.1725f, 1};
    static DayNight NowDayNightState();
    static bool NeedLight() { return NowDayNightState() == DayNight::Night; }
    // For now. The next visit begins with what was asked for last.
    HotelOutSideEFData GetHotelOutSideEFData() const;
    bool HasSkyOfItsOwn(OutSideBgType time) const;  // today, then: the player's comes tomorrow
    // The sky of the last visit, once, when there is another one now.
    std::optional<HotelOutSideEFData> TakeLastHotelOutSide();

private:
    void ReadWeatherReporter();
    int GetSpOutSideResId(DayNight time) const; // -1: an ordinary day
    std::optional<HotelOutSideEFData> lastHotelOutSide;
    std::array<WeekWeatherReporterData, 2> weekWeather;
    DayNight told = DayNight::Day;              // to the screens
};
