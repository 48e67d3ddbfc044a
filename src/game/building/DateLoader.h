// The hotel's calendar: when it gets dark, holidays, star signs, and the skies of the seasons.
#pragma once
#include <array>
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"

enum class DayNight { Night = 1, Day, Twilight };
using SkyByTime = std::array<int, 3>;           // in that order
inline std::string InLight(std::string picture, DayNight time) { return picture + (time == DayNight::Night ? "_Night" : time == DayNight::Twilight ? "_Dusk" : ""); }
inline int SkyAt(const SkyByTime& skies, DayNight time) { return skies.at(static_cast<std::size_t>(time) - 1); }

struct HolidayRef {
    std::string name;
    std::int64_t day = 0;                       // its first second
    int resId = 0;                              // of that night's sky
};
struct ConstellationRef {
    std::string name;
    int start = 0, end = 0;                     // 1222 is the 22nd of December; a span may go over New Year
    static constexpr SkyByTime skies{3, 15, 16};
    bool Holds(int day) const { return start <= end ? start <= day && day <= end : start <= day || day <= end; }
};
struct HotelOutSideConfig {
    int id = 0;                                 // the season, 0 is spring
    std::string name;
    SkyByTime resId{};
};

class DateLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Date;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    DayNight GetDayNightState(const GameDate& now) const;
    // Null when there is none. Moments are Unix seconds.
    const HolidayRef* CheckHolidays(std::int64_t now) const;
    const ConstellationRef* CheckConstellationChange(std::int64_t now) const;  // the one that ends today
    const HotelOutSideConfig* GetOutSideConfig_Season(int season) const { return Of(seasons, season); }
    const HotelOutSideConfig* GetOutSideConfig_Weather(int season) const { return Of(weathers, season); }
    std::string GetStarName(std::int64_t date) const;

private:
    static const HotelOutSideConfig* Of(const std::vector<HotelOutSideConfig>& rows, int season);
    std::int64_t earlyMorning = 0, earlyDusk = 0, lateDusk = 0;                // seconds of the day
    std::vector<HolidayRef> holidayRefs;
    std::vector<ConstellationRef> constellationRefs;
    std::vector<HotelOutSideConfig> seasons, weathers;
};
