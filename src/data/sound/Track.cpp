/*
 * Builds up a piece of sound at half the output rate and turns it into 16-bit stereo. Ring and
 * Puff compute their samples one by one and hand them to Track::Put, which adds them to both sides
 * and, by their share, to what the room hears. Room must come after all of these, since it reads
 * that share and adds its echoes to the sides. Finish comes last: it measures the sum with
 * Loudness, then scales, bends and fades the sides in place, so it is meant to run once.
 */
#include "data/sound/Track.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Sound {
std::size_t Place(double seconds) { return static_cast<std::size_t>(std::max(seconds, 0.0) * rate); }
// Both ramps follow 3x² - 2x³, which is flat at either end, so no corner is heard: a quarter of
// the way in gives 0.16, half gives 0.5. Neither up nor down may be 0, and i may not exceed
// length, as the unsigned difference would wrap round.
float Swell(std::size_t i, std::size_t length, float up, float down) {
    const float in = std::min(static_cast<float>(i) / (up * rate), 1.0f), out = std::min(static_cast<float>(length - i) / (down * rate), 1.0f);
    return in * in * (3 - 2 * in) * out * out * (3 - 2 * out);
}

// Four echoes that feed each other and lose their highs on the way. A loop's end is heard before its beginning.
void Track::Room(float seconds) {
    // All four are primes, so that the echoes seldom fall on the same sample.
    constexpr std::array<std::size_t, 4> lengths{709, 863, 997, 1151};
    constexpr float dull = 0.38f;
    std::array<std::vector<float>, 4> lines;
    std::array<float, 4> keep{}, soft{};
    for (std::size_t k = 0; k < 4; ++k) {
        lines[k].resize(lengths[k]);
        // A line is passed seconds * rate / length times in the given time, so these factors
        // multiply to 10^-3, a fall of 60 dB, whatever its length.
        keep[k] = std::pow(10.0f, -3 * static_cast<float>(lengths[k]) / (seconds * rate));
    }
    float low = 0;
    // A loop is entered this many samples before its end, only to fill the lines: with 10 samples
    // and 3 before, at runs 7, 8, 9 and then 0 to 9, and just the last ten are heard.
    const std::size_t before = looping_ ? std::min(Place(seconds), pairs_) : 0;
    for (std::size_t i = 0; i < before + pairs_; ++i) {
        const std::size_t at = (i + pairs_ - before) % pairs_;
        low += 0.06f * (far_[at] - low);
        const float in = far_[at] - low;  // no bass: that would be mud
        std::array<float, 4> out{};
        float sum = 0;
        // Each slot still holds what was written one length ago. All four are read here before the
        // next loop overwrites them, as every line is fed from the sum of all.
        for (std::size_t k = 0; k < 4; ++k) {
            soft[k] += (1 - dull) * (lines[k][i % lengths[k]] * keep[k] - soft[k]);
            sum += out[k] = soft[k];
        }
        // Taking half the sum from each mixes the lines without adding energy: 1, 0, 0, 0 becomes
        // 0.5, -0.5, -0.5, -0.5, whose squares again make 1.
        for (std::size_t k = 0; k < 4; ++k) lines[k][i % lengths[k]] = in + out[k] - sum / 2;
        if (i < before) continue;
        left_[at] += 0.7f * out[0] - 0.5f * out[2];
        right_[at] += 0.7f * out[1] - 0.5f * out[3];
    }
}

// Of the loudest 0.4 seconds, in a loop of all. The ear hardly counts the lows.
float Track::Loudness() const {
    const std::size_t block = Place(0.1);
    // Three empty blocks stand in front, so that the first window of four needs no special case.
    std::vector<float> blocks(pairs_ / block + 4);
    float low = 0;
    for (std::size_t i = 0; i < pairs_; ++i) {
        const float both = left_[i] + right_[i];
        low += 0.07f * (both - low);
        blocks[i / block + 3] += (both - low) * (both - low) / static_cast<float>(block);
    }
    // The tiny floor keeps Finish from dividing by zero when a sound that doesn't loop is silent.
    float most = 1e-9f, all = 0;
    for (std::size_t i = 3; i < blocks.size(); ++i) {
        most = std::max(most, (blocks[i] + blocks[i - 1] + blocks[i - 2] + blocks[i - 3]) / 4);
        all += blocks[i] / static_cast<float>(blocks.size() - 3);
    }
    return std::sqrt(looping_ ? all : most);
}

// As loud as asked for to the ear; what stands out is bent, not cut. Between two samples goes a curve through four.
std::vector<std::int16_t> Track::Finish(float loudness) {
    constexpr float most = 0.6f;
    // Division by most here and multiplication after tanh cancel out for quiet samples: one meant
    // to be 0.1 becomes 0.099, one meant to be 3 stays just under 0.6.
    const float scale = loudness / Loudness() / most;
    std::size_t end = pairs_;
    for (std::vector<float>* side : {&left_, &right_})
        for (float& value : *side) value = std::tanh(value * scale) * most;
    if (!looping_) {
        while (end > 1 && std::abs(left_[end - 1]) + std::abs(right_[end - 1]) < 0.001f) --end;
        const std::size_t fade = std::min(end, Place(0.01));
        for (std::size_t i = 0; i < fade; ++i)
            for (std::vector<float>* side : {&left_, &right_}) (*side)[end - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
    }
    std::vector<std::int16_t> samples(end * 4);
    for (std::size_t i = 0; i < end; ++i)
        for (std::size_t side = 0; side < 2; ++side) {
            const std::vector<float>& from = side ? right_ : left_;
            const float before = from[(i + end - 1) % end], now = from[i], next = from[(i + 1) % end], later = from[(i + 2) % end];
            samples[i * 4 + side] = static_cast<std::int16_t>(now * 32767);
            // The weights 9, 9, -1, -1 over 16 can overshoot their neighbours: at worst 0.6 * 20 /
            // 16 = 0.75, which still fits 16 bits.
            samples[i * 4 + side + 2] = static_cast<std::int16_t>((9 * (now + next) - before - later) / 16 * 32767);
        }
    return samples;
}

namespace {
// A sine that dies away: two multiplications a sample.
void Die(Track& track, double at, float hertz, float seconds, float volume, float pan, float far) {
    if (hertz > rate / 2.3f) return;
    // e^-6.9 is about a thousandth, so seconds is the time to fall by 60 dB.
    const float damping = std::exp(-6.9f / (seconds * rate)), step = turn * hertz / rate;
    // With these two factors, the next value made from the last two is exactly damping^n * sin(n *
    // step), without calling sin again.
    const float first = 2 * damping * std::cos(step), second = damping * damping;
    float before = 0, now = volume * damping * std::sin(step);
    const std::size_t start = Place(at), length = Place(seconds * 0.8);  // what comes then can't be heard
    for (std::size_t i = 0; i < length; ++i) {
        track.Put(start + i, now, pan, far);
        before = std::exchange(now, first * now - second * before);
    }
}
}  // namespace
void Ring(Track& track, double at, float hertz, float seconds, float volume, float pan, float far, float felt) {
    Die(track, at, hertz, seconds, volume, pan, far);
    // Both sines start in step and cancel at first, so the tone swells up as the short one dies. A
    // felt of 0 leaves the hard stroke.
    if (felt > 0) Die(track, at, hertz, felt, -volume, pan, far);
}
void Puff(Track& track, double at, float from, float to, float seconds, float volume, float pan, float far) {
    // The seed comes from the time in milliseconds: a puff at 1.5 s gets 1503 and sounds the same
    // on every run, while its neighbours differ.
    Noise noise(static_cast<std::uint32_t>(at * 1000) + 3);
    // Each is the step of a simple low-pass; the cap below 1 keeps it from overshooting at high
    // notes.
    const float open = std::min(turn * Hertz(to) / rate, 0.95f), shut = std::min(turn * Hertz(from) / rate, 0.95f);
    float high = 0, low = 0;
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        const float left = 1 - static_cast<float>(i) / static_cast<float>(length);
        high += open * (noise.Next() - high);
        low += shut * (high - low);
        track.Put(start + i, volume * (high - low) * left * left * std::min(static_cast<float>(i) / 40, 1.0f), pan, far);
    }
}
}  // namespace Sound
