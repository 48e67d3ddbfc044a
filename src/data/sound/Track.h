// Where a sound is put together: sines that die away, air, and the room around them.
#pragma once
#include <cmath>
#include <cstdint>
#include <numbers>
#include <vector>

#include "engine/Audio.h"

namespace Sound {
constexpr int rate = Audio::Rate / 2;  // Finish fills in between
constexpr float turn = 2 * std::numbers::pi_v<float>;
inline float Hertz(float note) { return 440 * std::exp2((note - 69) / 12); }  // 60 is the middle C
std::size_t Place(double seconds);
float Swell(std::size_t i, std::size_t length, float up, float down);  // from 0 up to 1 within the first seconds of a sound, and down again within the last

class Noise {
public:
    explicit Noise(std::uint32_t seed = 7) : state_(seed * 2654435761u + 1) {}
    float Next() {
        state_ = state_ * 1664525u + 1013904223u;
        return static_cast<float>(static_cast<std::int32_t>(state_)) / 2147483648.0f;
    }

private:
    std::uint32_t state_;
};

// Tails run on beyond the end; in a loop they come back at its beginning.
class Track {
public:
    Track(double seconds, bool looping) : pairs_(Place(seconds)), looping_(looping), left_(pairs_), right_(pairs_), far_(pairs_) {}
    // far: how much of it the room gives back.
    void Put(std::size_t at, float value, float pan, float far) {
        if (at >= pairs_) {
            if (!looping_) return;
            at %= pairs_;
        }
        left_[at] += value * (1 - pan);
        right_[at] += value * (1 + pan);
        far_[at] += value * far;
    }
    void Room(float seconds);
    std::vector<std::int16_t> Finish(float loudness);

private:
    float Loudness() const;
    std::size_t pairs_;
    bool looping_;
    std::vector<float> left_, right_, far_;
};

// The same struck with something soft: one that dies at once is taken away.
void Ring(Track& track, double at, float hertz, float seconds, float volume, float pan = 0, float far = 0.2f, float felt = 0.012f);
// Air: between two heights, given as notes.
void Puff(Track& track, double at, float from, float to, float seconds, float volume, float pan = 0, float far = 0.1f);
}  // namespace Sound
