#include "engine/Time.h"

#include <chrono>

namespace {
float delta = 0, scale = 1;
double manualSeconds = 0;
std::int64_t manualStart = 0;  // Unix milliseconds; 0: the device's clocks

double Monotonic() {
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
}  // namespace

float Time::Delta() { return delta * scale; }
float Time::UnscaledDelta() { return delta; }
double Time::SinceStart() { return manualStart ? manualSeconds : Monotonic(); }
float Time::Scale() { return scale; }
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
