/*
 * Adds single notes to a Track. Piano, Marimba, MusicBox and Bass are put together from calls to
 * Ring, mostly with a Puff for the stroke; Pluck, Blow and Strings compute their samples one by
 * one. Flute, Clarinet and Whistle only choose overtones, loudness and air, and leave the rest to
 * Blow. The instruments share one signature, so that a score can name them in its tables, and some
 * leave the length or the pan unused.
 */
#include "data/sound/Instruments.h"

#include <algorithm>
#include <utility>

namespace Sound {
// A felt piano: two strings a little apart, whose overtones die sooner the higher they are.
void Piano(Track& track, double at, float note, float seconds, float volume, float pan) {
    // Low notes ring longer, twice as long for each 30 half-tones down. One second at note 60
    // gives 1.5 seconds, at note 30 it gives 3, as the limit of 2.6 applies before the stretching.
    const float whole = std::min(seconds + 0.5f, 2.6f) * std::exp2((60 - note) / 30);
    for (int k = 1; k <= 6; ++k) {
        // Overtones of a stiff string lie a little too high: the sixth by about 0.9 percent.
        const float tone = static_cast<float>(k), stretched = Hertz(note) * tone * std::sqrt(1 + 0.0005f * tone * tone);
        const float lasts = whole / (0.6f + 0.4f * tone), loud = volume * 0.5f / std::pow(tone, 1.45f);
        // The two strings differ by 0.09 percent, which beats slowly, about once in 2.5 seconds at
        // 440 hertz. Above the third overtone one string stands for both, at twice the loudness.
        Ring(track, at, stretched * 0.9996f, lasts, k > 3 ? 2 * loud : loud, pan - 0.25f);
        if (k <= 3) Ring(track, at, stretched * 1.0005f, lasts, loud, pan + 0.25f);
    }
    Puff(track, at, 40, 74, 0.03f, volume * 0.35f, pan);
}
void Marimba(Track& track, double at, float note, float, float volume, float pan) {
    // A struck bar rings for its own time, whatever the length of the note: 0.75 seconds at note
    // 67, twice that two octaves lower.
    Ring(track, at, Hertz(note), 0.75f * std::exp2((67 - note) / 24), volume, pan, 0.25f, 0.004f);
    Ring(track, at, Hertz(note) * 3.93f, 0.12f, volume * 0.22f, pan, 0.25f, 0.002f);
    Puff(track, at, 60, 90, 0.015f, volume * 0.2f, pan);
}
void MusicBox(Track& track, double at, float note, float, float volume, float pan) {
    Ring(track, at, Hertz(note), 1.7f, volume * 0.6f, pan - 0.15f, 0.4f, 0.003f);
    Ring(track, at, Hertz(note) * 1.002f, 1.4f, volume * 0.25f, pan + 0.3f, 0.4f, 0.003f);
    // Not a whole multiple of the tone, which is what makes it sound of metal.
    Ring(track, at, Hertz(note) * 2.76f, 0.25f, volume * 0.1f, pan, 0.4f, 0.002f);
}
// A plucked string: its bent shape runs round a line as long as one swing, and is smoothed at each turn.
void Pluck(Track& track, double at, float note, float seconds, float volume, float pan) {
    constexpr float smooth = 0.26f, where = 0.18f;
    // One round of the line must last exactly one swing. Smoothing delays by about 0.26 samples,
    // the line by whole samples, and the tuning filter by the rest. A swing of 100.5 samples
    // leaves 100.24: a line of 100 and a rest of 0.24. The 0.1 keeps the rest from coming near 0.
    const float swing = rate / Hertz(note) - smooth, whole = std::floor(swing - 0.1f), rest = swing - whole;
    // Each round loses so much that a thousandth is left after 1.5 seconds at any pitch, before
    // smoothing takes its share.
    const float keep = std::pow(10.0f, -3 / (Hertz(note) * 1.5f)), tune = (1 - rest) / (1 + rest);
    std::vector<float> line(static_cast<std::size_t>(whole));
    Noise noise(static_cast<std::uint32_t>(note));
    for (std::size_t i = 0; i < line.size(); ++i) {
        const float along = static_cast<float>(i) / whole;
        // A triangle with its peak at 0.18 of the line, lowered by half so that it swings about
        // zero, with some noise for the touch.
        line[i] = volume * 2.5f * ((along < where ? along / where : (1 - along) / (1 - where)) - 0.5f + 0.12f * noise.Next());
    }
    float before = 0, in = 0, out = 0;
    const std::size_t start = Place(at), length = Place(std::min(seconds + 0.25f, 1.8f));
    for (std::size_t i = 0; i < length; ++i) {
        float& now = line[i % line.size()];
        const float bent = keep * ((1 - smooth) * now + smooth * std::exchange(before, now));
        // An all-pass filter: it shifts by a part of a sample and leaves the loudness of each
        // overtone alone.
        out = tune * (bent - out) + std::exchange(in, bent);
        track.Put(start + i, now * Swell(i, length, 0.001f, 0.08f), pan, 0.18f);
        // Only after the old value was put into the track; the new one is heard a round later.
        now = out;
    }
}
// The second and third overtone are what a telephone lets one hear of it.
void Bass(Track& track, double at, float note, float seconds, float volume, float) {
    const float lasts = std::min(seconds + 0.15f, 1.3f);
    Ring(track, at, Hertz(note), lasts, volume, 0, 0, 0.02f);
    Ring(track, at, Hertz(note) * 2, lasts * 0.7f, volume * 0.5f, 0, 0.03f);
    Ring(track, at, Hertz(note) * 3.01f, lasts * 0.4f, volume * 0.22f, 0, 0.03f);
    Puff(track, at, 50, 80, 0.02f, volume * 0.15f);
}

void Blow(Track& track, double at, float note, float seconds, float volume, float pan, std::initializer_list<float> overtones, float air) {
    Noise noise;
    float angle = 0, wind = 0;
    // Short notes run a little into the next, while those over 1.25 seconds end early, as if for
    // breath.
    const std::size_t start = Place(at), length = Place(seconds * 0.96 + 0.05);
    for (std::size_t i = 0; i < length; ++i) {
        // The shake starts after 0.22 seconds and is full at 0.47, so quick notes stay plain.
        const float time = static_cast<float>(i) / rate, shake = std::clamp((time - 0.22f) * 4, 0.0f, 1.0f);
        const float bend = 0.1f * shake * std::sin(turn * 5.1f * time) - 0.5f * std::exp(-time * 45);
        // One half-tone is about 5.78 percent of the pitch. The angle is summed up step by step,
        // so that a changing pitch makes no jump in the wave.
        angle += turn * Hertz(note) * (1 + bend * 0.0578f) / rate;
        if (angle > turn) angle -= turn;
        const float twice = 2 * std::cos(angle);
        float before = 0, now = std::sin(angle), sum = 0;
        for (const float loud : overtones) {
            sum += loud * now;
            // The next overtone's sine from the last two: sin((n+1)x) = 2 cos(x) sin(nx) -
            // sin((n-1)x). One sine and one cosine serve however many overtones there are.
            before = std::exchange(now, twice * now - before);
        }
        wind += 0.3f * (noise.Next() - wind);
        track.Put(start + i, volume * (sum + air * wind) * (1 - 0.12f * shake) * Swell(i, length, 0.035f, 0.07f), pan, 0.32f);
    }
}
void Flute(Track& track, double at, float note, float seconds, float volume, float pan) {
    Blow(track, at, note, seconds, volume * 0.42f, pan, {1, 0.25f, 0.12f, 0.03f}, 0.05f);
}
void Clarinet(Track& track, double at, float note, float seconds, float volume, float pan) {
    // The odd overtones are the strong ones, as in a tube closed at one end; that gives the hollow
    // tone.
    Blow(track, at, note, seconds, volume * 0.36f, pan, {1, 0.04f, 0.4f, 0.05f, 0.14f, 0.02f, 0.05f}, 0.02f);
}
void Whistle(Track& track, double at, float note, float seconds, float volume, float pan) {
    Blow(track, at, note, seconds, volume * 0.42f, pan, {1, 0.08f, 0.03f}, 0.09f);
}
// Strings far behind: each tone twice, a little apart, one on each side.
void Strings(Track& track, double at, float note, float seconds, float volume, float) {
    // Half a second longer than asked, so that one chord melts into the next.
    const std::size_t start = Place(at), length = Place(seconds + 0.5);
    for (const float side : {-0.7f, 0.7f}) {
        const float step = turn * Hertz(note + side * 0.08f) / rate;
        float angle = 0;
        for (std::size_t i = 0; i < length; ++i) {
            angle += step;
            if (angle > turn) angle -= turn;
            // Sines of the double and triple angle, derived from the first without further calls
            // for them.
            const float one = std::sin(angle), two = 2 * one * std::cos(angle), three = one * (3 - 4 * one * one);
            track.Put(start + i, volume * (one + 0.35f * two + 0.2f * three) * Swell(i, length, 0.45f, 0.6f), side, 0.25f);
        }
    }
}
}  // namespace Sound
