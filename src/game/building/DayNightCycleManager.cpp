/*
 * Works out what is seen outside the hotel: the time of day, the sky for it and the light that
 * tints it. Loading reads the week's weather and the last look, then starts a timer that tells the
 * screens when the time of day has changed. A request for the present look takes the day's special
 * sky if there is one, else the player's choice, and saves the result. The last look has to be
 * read before the first such request, which overwrites it.
 */
#include "game/building/DayNightCycleManager.h"

#include <cstdio>
#include <cstdlib>

#include "core/ChinaDate.h"
#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/TimeUtils.h"
#include "engine/Random.h"
#include "game/building/HotelLevelLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr float checkEvery = 5;                 // seconds

OutSideBgType ChosenFor(DayNight time) { return time == DayNight::Night ? OutSideBgType::night : time == DayNight::Day ? OutSideBgType::dayTime : OutSideBgType::twilight; }

Color LightOf(DayNight time) {
    constexpr Color dusk{0.9528f, 0.6782f, 0.2292f, 1}, pumpkin{0.2075f, 0.1343f, 0.0519f, 1};
    constexpr Color snow{0.0314f, 0.1065f, 0.1608f, 1}, holiday{0.0849f, 0.0385f, 0.0252f, 1};
    if (time == DayNight::Twilight) return dusk;
    // Holidays colour the night alone, so the calendar is not asked at other times, nor before its
    // table is loaded. Day gets usualNight too, but with a rate of 0.
    const HolidayRef* today = time == DayNight::Night && FindTable<DateLoader>() ? Table<DateLoader>().CheckHolidays(DateUtils::GetNowTimeUnix()) : nullptr;
    return !today ? DayNightCycleManager::usualNight : today->name == "万圣节" ? pumpkin : today->name == "圣诞节" ? snow : holiday;
}
}  // namespace

std::string HotelOutSideEFData::ToString() const { return std::to_string(resId) + "_" + std::to_string(static_cast<int>(time)); }
std::optional<HotelOutSideEFData> HotelOutSideEFData::FromString(const std::string& text) {
    int sky = 0, time = 0;
    // Both numbers must be read, so an empty text gives nothing. The range is tested before the
    // cast: "12_3" gives sky 12 and time 3, while "12_4" is refused.
    if (std::sscanf(text.c_str(), "%d_%d", &sky, &time) != 2 || time < 1 || time > 3) return {};
    return HotelOutSideEFData{sky, static_cast<DayNight>(time), 0, DayNightCycleManager::usualNight};
}

DayNightCycleManager& DayNightCycleManager::GetInstance() { return Manager<DayNightCycleManager>(); }

void DayNightCycleManager::InitData() {
    ReadWeatherReporter();
    lastHotelOutSide = HotelOutSideEFData::FromString(PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_LastHotelOutSideData));
    // Set before the timer starts, so that the first tick reports only a change that came after
    // loading.
    told = NowDayNightState();
    // Removed first, so that loading again does not leave two timers.
    TimeUtils::GetInstance().RemoveInterval(this);
    TimeUtils::GetInstance().AddInterval(this, [this](int) {
        if (const DayNight now = NowDayNightState(); now != std::exchange(told, now)) QEventSystem::GetInstance().Send(ClientMessageConst::DayNightStateChanged);
    }, {.time = checkEvery});
}

DayNight DayNightCycleManager::NowDayNightState() {
    if (!FindTable<DateLoader>() || storyHooks.isLocked(UIConstant::Func_ChangeDayNight)) return DayNight::Day;
    return Table<DateLoader>().GetDayNightState(DateUtils::GetNowTimeDateTime());
}

HotelOutSideEFData DayNightCycleManager::GetHotelOutSideEFData() const {
    const DayNight time = NowDayNightState();
    const int special = GetSpOutSideResId(time);
    const int sky = special >= 0 ? special : Data<HotelLevelPlayerData>().NowDiyOutSide(ChosenFor(time));
    HotelOutSideEFData look{sky, time, time == DayNight::Night ? 0.85f : time == DayNight::Twilight ? 0.18f : 0, LightOf(time)};
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_LastHotelOutSideData, look.ToString());
    return look;
}
bool DayNightCycleManager::HasSkyOfItsOwn(OutSideBgType time) const {
    return GetSpOutSideResId(time == OutSideBgType::night ? DayNight::Night : time == OutSideBgType::dayTime ? DayNight::Day : DayNight::Twilight) >= 0;
}
std::optional<HotelOutSideEFData> DayNightCycleManager::TakeLastHotelOutSide() {
    // Emptied here, so a second call gets nothing. The comparison is by sky alone: the same
    // picture at another time of day counts as no change. Asking for the present look also saves
    // it.
    auto last = std::exchange(lastHotelOutSide, std::nullopt);
    if (last && last->resId == GetHotelOutSideEFData().resId) last.reset();
    return last;
}

int DayNightCycleManager::GetSpOutSideResId(DayNight time) const {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    if (!FindTable<DateLoader>()) return -1;
    // A star sign's change goes before a holiday, and that before the week's weather. The holiday
    // counts at night; by day and at dusk the search goes on to the weather.
    if (Table<DateLoader>().CheckConstellationChange(now)) return SkyAt(ConstellationRef::skies, time);
    if (const HolidayRef* today = time == DayNight::Night ? Table<DateLoader>().CheckHolidays(now) : nullptr) return today->resId;
    for (const WeekWeatherReporterData& day : weekWeather)
        if (day.dayOfWeek == DateUtils::GetWeekDayNowToInt()) {
            const int season = ChinaDate::GetSeasonIdx(now);
            const HotelOutSideConfig* row = day.wetherType == 0 ? Table<DateLoader>().GetOutSideConfig_Season(season) : Table<DateLoader>().GetOutSideConfig_Weather(season);
            return row ? SkyAt(row->resId, time) : -1;
        }
    return -1;
}

// A working day and one of the weekend, for seven days: "1700000000#3_0,6_1".
void DayNightCycleManager::ReadWeatherReporter() {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    long long made = 0;
    auto& [work, weekend] = weekWeather;
    const std::string saved = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefab_WeekWeatherReporter);
    // All five numbers must be there and the draw at most a week away. The absolute value also
    // discards a draw dated more than a week ahead, as after the clock was set back.
    if (std::sscanf(saved.c_str(), "%lld#%d_%d,%d_%d", &made, &work.dayOfWeek, &work.wetherType, &weekend.dayOfWeek, &weekend.wetherType) == 5 &&
        std::abs(now - made) <= DateUtils::Seconds_AWeek) return;
    const auto draw = [](int from, int to) { return WeekWeatherReporterData{Random::Range(from, to + 1), Random::Range(0.0f, 1.0f) < 0.2f ? 1 : 0}; };
    // work and weekend are references into weekWeather, so this replaces what a failed reading may
    // have left in them, and the text below is made from the new values.
    weekWeather = {draw(1, 5), draw(6, 7)};
    char text[96];
    std::snprintf(text, sizeof text, "%lld#%d_%d,%d_%d", static_cast<long long>(now), work.dayOfWeek, work.wetherType, weekend.dayOfWeek, weekend.wetherType);
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefab_WeekWeatherReporter, text);
}
