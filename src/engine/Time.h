// Time of the frame loop. One source for all, so that a test can set it.
#pragma once
#include <cstdint>

namespace Time {
constexpr float FixedStep = 0.02f;
float Delta();                // seconds of the last frame, scaled
float UnscaledDelta();
double SinceStart();          // the real-time clock: never scaled, monotonic, runs on in the background and while the device sleeps
float Scale();
void SetScale(float scale);
std::int64_t DeviceMilliseconds();  // the device's calendar clock, Unix time

void Advance(double seconds);       // by the application's loop, once a frame
// Tests: from now on both clocks move only with Advance. 0 gives them back to the device.
void UseManualClock(std::int64_t unixMilliseconds);
}  // namespace Time
