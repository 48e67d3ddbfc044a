/*
 * Holds the last frame's seconds and the scale, which is applied on reading, and answers clock
 * queries from the device or, after a nonzero manual start, from the seconds that Advance has
 * added up.
 */
#include "engine/Time.h"

#include <time.h>

#include <chrono>

namespace {
float delta = 0, scale = 1;
double manualSeconds = 0;
std::int64_t manualStart = 0;  // Unix milliseconds; 0: the device's clocks

double SinceBoot() {  // counts the device's sleep, unlike the standard library's clocks
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}
double Monotonic() {
    // Set by the first call, so the clock starts at 0 then, not at boot.
    static const double start = SinceBoot();
    return SinceBoot() - start;
}
}  // namespace

float Time::Delta() { return delta * scale; }
float Time::UnscaledDelta() { return delta; }
double Time::SinceStart() { return manualStart ? manualSeconds : Monotonic(); }
float Time::Scale() { return scale; }
// Negative scales become 0: time can stop but not run backwards.
void Time::SetScale(float value) { scale = value < 0 ? 0 : value; }
std::int64_t Time::DeviceMilliseconds() {
    if (manualStart) return manualStart + static_cast<std::int64_t>(manualSeconds * 1000);
    return std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}
void Time::Advance(double seconds) {
    delta = static_cast<float>(seconds);
    manualSeconds += seconds;
}
void Time::UseManualClock(std::int64_t unixMilliseconds) {
    manualStart = unixMilliseconds;
    manualSeconds = 0;
}
