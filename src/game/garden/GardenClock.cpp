/*
 * Maps the time of day onto a twelve-hour dial, as angles for the hand and the arcs and as a fill
 * for each arc's length. OnFrame takes the time once and hands it to every step, so hand, arcs and
 * day picture agree within a frame. Ahead does the arithmetic on wrapped seconds; ShowWindow draws
 * what it returns, and ShowDay acts only on a change of isDay_.
 */
#include "game/garden/GardenClock.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "engine/Figure.h"
#include "engine/Graphic.h"
#include "game/cathouse/CatHouseLoader.h"

namespace {
constexpr std::int64_t day = 86400, dial = day / 2;
// Negative, because positive angles turn counter-clockwise. 3:00 and 15:00 both give -90.
float Turn(std::int64_t seconds) { return -360.0f * static_cast<float>(seconds % dial) / static_cast<float>(dial); }
}  // namespace

std::optional<GardenClock::Window> GardenClock::Ahead(std::int64_t now, std::int64_t start, std::int64_t end) {
    // Adding a day before the remainder keeps the distance from 0 to below a day, even over
    // midnight: from 22:00 to 6:00 is 8 hours.
    const auto until = [](std::int64_t from, std::int64_t to) { return (to - from + day) % day; };
    const std::int64_t length = until(start, end), passed = until(start, now), wait = until(now, start);
    if (passed < length) return Window{now, std::min(length - passed, dial)};
    if (wait >= dial) return std::nullopt;
    // Cut off where the dial ends. At 15:00, a time from 22:00 to 6:00 is 7 hours away, so 5 of
    // its 8 hours are shown.
    return Window{start, std::min(length, dial - wait)};
}

void GardenClock::OnEnable() {
    // Must match the loop started below: at night OnFrame then sees a change and plays the way
    // into dusk.
    isDay_ = true;
    Need<SkeletonGraphic>("visual").Play(0, "Idle_1", true);
    OnFrame();
}
void GardenClock::OnFrame() {
    const std::int64_t now = DateUtils::GetTodayPassSecond();
    Need("arrow").SetRotation(Turn(now));
    ShowWindow("PreSleep", SleepStates::想睡觉, now);
    ShowWindow("Sleep", SleepStates::睡觉, now);
    constexpr int morning = 6, evening = 18;
    const auto hour = now / DateUtils::Hour;
    ShowDay(hour >= morning && hour <= evening);
}
void GardenClock::ShowWindow(const char* arc, SleepStates state, std::int64_t now) const {
    const auto* table = FindTable<CatHouseLoader>();
    const auto* row = table ? table->GetSleepInfo(state) : nullptr;
    const auto window = row ? Ahead(now, row->start, row->end) : std::nullopt;
    auto& image = Need<Image>(arc);
    image.Object().SetActive(window.has_value());
    if (!window) return;
    image.Object().SetRotation(Turn(window->start));
    image.fillAmount = static_cast<float>(window->length) / static_cast<float>(dial);
}
void GardenClock::ShowDay(bool isDay) {
    if (isDay == isDay_) return;
    isDay_ = isDay;
    auto& figure = Need<SkeletonGraphic>("visual");
    figure.Play(0, isDay ? "Switch" : "Dusk", false);
    figure.Queue(0, isDay ? "Idle_1" : "Idle_2", true);
}
