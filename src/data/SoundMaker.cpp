/*
 * Computes the game's sounds from notes and noise. MakeSound takes the last part of a path in
 * lower case: a name that counts as music goes to PlayMusic, and for any other EffectOf picks a
 * row of the effects table, whose function writes into a Track that then gets its room and
 * loudness. These functions keep nothing between calls; a take only chooses a variant. IsLooping
 * and TakesOf read the same table, so their answers fit the clip that MakeSound gives.
 */
#include "data/SoundMaker.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <initializer_list>
#include <string>
#include <utility>

#include "data/sound/Instruments.h"
#include "data/sound/Score.h"
#include "lib/Utf8.h"

using namespace Sound;

namespace {
// --- effects. Their notes are C D E G A only: these belong to every key the music has. Of its takes a different one is heard each time. ---
float Chosen(int take, std::initializer_list<float> values) { return values.begin()[static_cast<std::size_t>(take) % values.size()]; }

void Tap(Track& track, int take) {  // a fingertip on a wooden box
    // Chosen wraps the take, so take 5 gives the second of these four. It must not be negative:
    // the cast would make it a huge number. The last value is the first one again, slightly out of
    // tune.
    const float note = Chosen(take, {76, 74, 79, 76.3f});
    Ring(track, 0, Hertz(note - 12), 0.07f, 0.7f, 0, 0.06f, 0.002f);
    Ring(track, 0.004, Hertz(note), 0.09f, 0.5f, 0.1f, 0.06f, 0.002f);
    Puff(track, 0, 70, 100, 0.012f, 0.5f);
}
void Back(Track& track, int take) {  // the same box, closed
    const float note = Chosen(take, {67, 69, 67.2f});
    Ring(track, 0, Hertz(note), 0.06f, 0.5f, 0, 0.06f, 0.002f);
    // The second knock is 7 half-tones lower and 50 ms later, and the puff falls together with it.
    Ring(track, 0.05, Hertz(note - 7), 0.11f, 0.8f, 0, 0.06f, 0.003f);
    Puff(track, 0.05, 55, 85, 0.02f, 0.5f);
}
void Clink(Track& track, double at, float note, float volume, float pan) {  // a round piece of metal
    // Each row is a multiple of the pitch, a loudness and a length. The multiples are not whole
    // numbers, which is what makes it ring like metal and not like a string.
    constexpr std::array<std::array<float, 3>, 4> tones{{{1, 0.5f, 0.2f}, {1.83f, 0.55f, 0.26f}, {2.71f, 0.5f, 0.16f}, {3.9f, 0.3f, 0.09f}}};
    for (const auto& [tone, loud, seconds] : tones) Ring(track, at, Hertz(note) * tone, seconds, volume * loud, pan, 0.12f, 0.001f);
}
void Coin(Track& track, int take) {  // it falls into a dish, and once more; of many at once each is a take higher
    const float note = Chosen(take, {84, 86, 88, 91, 93, 96, 98, 100});
    Clink(track, 0, note, 0.5f, -0.2f);
    // The take also shifts the bounces, so coins do not fall in step: take 5 bounces at 0.074 and
    // 0.120 seconds, take 0 at 0.062 and 0.112.
    Clink(track, 0.062 + 0.006 * (take % 3), note - 5, 0.32f, 0.2f);
    Clink(track, 0.112 + 0.008 * (take % 2), note, 0.14f, 0.1f);
    Ring(track, 0, Hertz(64), 0.07f, 0.5f, 0, 0.1f, 0.002f);
}
void Reward(Track& track, int take) {  // the first notes of the hall's tune, on a harp, with a glint
    double at = 0;
    for (const float note : {67.0f, 72.0f, 76.0f, 79.0f}) {
        Pluck(track, at, note, 0.5f, 0.5f, static_cast<float>(at) * 2 - 0.3f);
        MusicBox(track, at, note + 12, 0, 0.12f, 0.2f);
        at += 0.07;
    }
    // The four notes have moved the time on to 0.28, so the glint comes at 0.30.
    MusicBox(track, at + 0.02, Chosen(take, {88, 91, 93}), 0, 0.22f, 0.3f);
    Ring(track, 0, Hertz(48), 0.5f, 0.35f);
}
void Win(Track& track, int) {  // the hall's tune in a hurry, and a chord to stand on
    double at = 0;
    for (const float note : {67.0f, 72.0f, 71.0f, 72.0f, 76.0f}) {
        Marimba(track, at, note, 0, 0.45f, 0);
        MusicBox(track, at, note + 12, 0, 0.25f, 0.2f);
        // Only the second 72 is held: the first is played at 0.12, which is not above 0.2. The
        // notes fall at 0, 0.12, 0.24, 0.36 and 0.60, and the chord at 0.72.
        at += note == 72 && at > 0.2 ? 0.24 : 0.12;
    }
    for (const float note : {60.0f, 64.0f, 67.0f, 72.0f}) Piano(track, at, note, 0.9f, 0.3f, 0);
    MusicBox(track, at, 84, 0, 0.4f, 0.2f);
    Bass(track, at, 48, 0.9f, 0.5f, 0);
    // The time is moved on inside the call, before it is used, so the glints run from 0.77 to
    // 1.02, the higher three on the other side from the lower.
    for (const float glint : {88.0f, 91.0f, 96.0f, 93.0f, 98.0f, 100.0f})
        Ring(track, at += 0.05, Hertz(glint), 0.3f, 0.05f, glint > 94 ? 0.6f : -0.6f, 0.5f);
}

// One call of a voice, as Speak takes it. The tables below fill it by position, so the order of
// the fields matters. A negative rise starts above the note, and a negative fall ends above it.
struct Cat {
    float note, seconds, rise, fall;  // in half-tones: up to the note, and down from it
    float open;                       // how wide the mouth gets: 0 is "mew", 1 is "miaow"
    float rough = 0.15f, flutter = 0;  // breath; beats of the tongue a second
    float throat = 1;                  // how long it is, in cats'
    float begins = 3000, ends = 1700;  // the vowel, by its second height: from "i" to "u"
};
// How much of a tone a cat's throat lets through. It is half as long as ours, so what stands out lies twice as high.
float Throat(float hertz, float first, float second) {
    // Three peaks: at first, at second and at a fixed 4700 Hz, with heights of 1, 0.55 and 0.16. A
    // tone 320 Hz away from the first peak gets half of its height.
    const float a = (hertz - first) / 320, b = (hertz - second) / 520, c = (hertz - 4700) / 900;
    return 1 / (1 + a * a) + 0.55f / (1 + b * b) + 0.16f / (1 + c * c);
}
void Speak(Track& track, const Cat& cat, double at = 0) {
    constexpr std::size_t overtones = 16;
    std::array<float, overtones> loud{};
    // Seeded by the note, so the same cat sounds the same each time it is made.
    Noise noise(static_cast<std::uint32_t>(cat.note * 10));
    float angle = 0, wobble = 0, air = 0;
    const std::size_t start = Place(at), length = Place(cat.seconds);
    for (std::size_t i = 0; i < length; ++i) {
        // The mouth goes from closed to open and back. The power puts the widest point at about
        // 0.4 of the length instead of the middle.
        const float along = static_cast<float>(i) / static_cast<float>(length), mouth = std::sin(std::pow(along, 0.75f) * turn / 2);
        // The first 35 percent lead up to the note and the rest leads away from it. Squared below,
        // both bend gently around the note: 73 with a rise of 3 and a fall of 5 starts at 70,
        // touches 73 and ends near 68.
        const float up = std::max(1 - along / 0.35f, 0.0f), down = std::max((along - 0.35f) / 0.65f, 0.0f);
        // Follows the noise by a hundredth of the way per sample, which leaves a slow drift of the
        // pitch instead of a hiss.
        wobble += 0.01f * (noise.Next() - wobble);
        const float hertz = Hertz(cat.note - cat.rise * up * up - cat.fall * down * down + 6 * cat.rough * wobble);
        // Throat is costly for 16 overtones, and the mouth moves slowly, so the loudnesses are
        // renewed every 64 samples. The first sample fills them before they are used.
        if (i % 64 == 0)
            for (std::size_t k = 0; k < overtones; ++k) {
                const float count = static_cast<float>(k + 1), tone = hertz * count;
                // Overtones close to half the sample rate are silenced, since above it they would
                // fold back as false tones. A longer throat lowers the peaks: with 1.8, the one at
                // 600 is met by a tone of 333 Hz.
                loud[k] = tone > rate / 2.3f ? 0 : Throat(tone * cat.throat, 600 + 750 * cat.open * mouth, cat.begins + (cat.ends - cat.begins) * along) / std::sqrt(count);
            }
        angle += turn * hertz / rate;
        // Kept within one turn, as a float that grows loses the fine steps of the angle.
        if (angle > turn) angle -= turn;
        // Each overtone follows from the two before it: twice the cosine times the last sine, less
        // the one before that. So one sine and one cosine serve all 16. The exchange computes the
        // new value while before still holds the old one.
        const float twice = 2 * std::cos(angle);
        float before = 0, now = std::sin(angle), sum = 0;
        for (const float part : loud) {
            sum += part * now;
            before = std::exchange(now, twice * now - before);
        }
        air += 0.5f * (noise.Next() - air);
        // Swings between 0.1 and 1, so the voice dips with each beat but does not break off.
        const float tongue = cat.flutter > 0 ? 0.55f + 0.45f * std::cos(turn * cat.flutter * static_cast<float>(i) / rate) : 1;
        track.Put(start + i, (sum + cat.rough * air) * tongue * Swell(i, length, 0.03f, cat.seconds * 0.45f), 0, 0.12f);
    }
}
void Miaow(Track& track, int take) {
    constexpr std::array<Cat, 4> cats{{{73, 0.42f, 3, 5, 0.8f}, {75, 0.34f, 4, 3, 0.6f}, {72, 0.52f, 2, 6, 1}, {76, 0.27f, 5, 1, 0.4f}}};
    Speak(track, cats[static_cast<std::size_t>(take) % cats.size()]);
}
void Tomcat(Track& track, int take) {
    constexpr std::array<Cat, 3> cats{{{65, 0.46f, 3, 5, 0.9f, 0.3f}, {63, 0.54f, 2, 4, 1, 0.35f}, {66, 0.32f, 4, 2, 0.6f, 0.3f}}};
    Speak(track, cats[static_cast<std::size_t>(take) % cats.size()]);
}
void Trill(Track& track, int take) {  // "prrt?": what a cat says to a hand; it rises, and the tongue flutters
    const float note = Chosen(take, {69, 71, 67, 72});
    // The fall of -6 makes it a question: 69 starts at 67 and ends near 75.
    Speak(track, {note, 0.22f, 2, -6, 0.3f, 0.2f, 27});
}
void Angry(Track& track, int take) {  // a hiss over a growl
    // The rise of -2 starts the growl above its note: 59 begins at 61 and sinks towards 55.
    Speak(track, {Chosen(take, {59, 57}), 0.5f, -2, 4, 0.7f, 1.2f, 31});
    Puff(track, 0, 92, 122, 0.45f, 1.6f, 0, 0.1f);
}
void Protest(Track& track, int which) {  // of a guest, who is no cat: "喂！", or "哎哎！"
    constexpr float throat = 1.8f;
    // The number comes from the end of the event's name. 1 is the single long word; any other
    // number gives two short ones, 0.2 seconds apart and the second 2 half-tones lower.
    if (which == 1) return Speak(track, {66, 0.36f, 1, 9, 0.7f, 0.1f, 0, throat, 1300, 3700});
    for (int word = 0; word < 2; ++word) Speak(track, {67 - 2 * static_cast<float>(word), 0.18f, 0, 5, 1, 0.1f, 0, throat, 2300, 3500}, word * 0.2);
}
// A cat at rest: pulses of dark air, 25 a second, deeper as it breathes in. Two breaths are a loop.
void Purr(Track& track, int) {
    // 60 beats of 0.04 seconds fill the 2.4 seconds that the effects table gives the loop, so a
    // change here needs one there. 28 beats go in and 32 out, and the breath is weakest at both
    // turns, where the loop closes.
    for (int beat = 0; beat < 60; ++beat) {
        const bool in = beat < 28;
        const float along = in ? static_cast<float>(beat) / 28 : static_cast<float>(beat - 28) / 32;
        const float breath = 0.25f + 0.75f * std::sin(along * turn / 2);
        Ring(track, beat * 0.04, in ? 118.0f : 96.0f, 0.05f, 0.35f * breath, 0, 0.05f, 0.004f);
        Puff(track, beat * 0.04, 50, in ? 79.0f : 74.0f, 0.036f, 1.1f * breath, 0, 0.05f);
    }
}

void Talk(Track& track, int take) {  // a syllable of somebody who reads a story
    Blow(track, 0, Chosen(take, {60, 62, 57, 64, 55}), 0.02f, 0.5f, 0, {1, 0.7f, 0.5f, 0.2f, 0.08f}, 0.05f);
}

// --- places: loops without a beat, under the music ---
void Wave(Track& track, double at, float seconds, float dark, float bright, float volume, float pan) {
    // Seeded by the start time, so the waves of one place differ from each other.
    Noise noise(static_cast<std::uint32_t>(at * 100) + 9);
    float once = 0, twice = 0;
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        // The power brings the crest early, at about a third of the length: the wave comes in fast
        // and runs out slowly.
        const float along = static_cast<float>(i) / static_cast<float>(length), swell = std::sin(std::pow(along, 0.6f) * turn / 2);
        // The share of the noise let through at each sample, rising with the crest so that the
        // wave brightens. The cap keeps the filter below from overshooting.
        const float open = std::min(turn * Hertz(dark + (bright - dark) * swell) / rate, 0.9f);
        once += open * (noise.Next() - once);
        twice += open * (once - twice);
        // The wave crosses over: a pan of 0.5 is 0 in the middle and -0.5 at the end.
        track.Put(start + i, volume * swell * swell * twice, pan * (1 - 2 * along), 0.05f);
    }
}
void Sea(Track& track, int) {
    // The waves overlap, from 0 to 7, from 4.1 to 10.1 and from 7.9 on, so there is no silence
    // between them.
    Wave(track, 0, 7, 62, 98, 1, 0.5f);
    Wave(track, 4.1, 6, 60, 92, 0.7f, -0.5f);
    Wave(track, 7.9, 7.5f, 62, 101, 0.9f, 0.3f);
}
void Crickets(Track& track, int) {
    // One source of chance for all three singers, so changing one of them changes those after it
    // as well.
    Noise chance;
    const auto sing = [&](float note, double gap, int chirps, float pan) {
        // Every seventh group is a rest. With a gap of 0.75 there are 16 groups, of which the 7th
        // and the 14th are silent.
        for (int i = 0; i * gap < 11.9; ++i)
            for (int k = 0; k < chirps && i % 7 != 6; ++k)
                Ring(track, i * gap + k * 0.027 + 0.01 * (1 + chance.Next()), Hertz(note), 0.04f, 0.3f + 0.1f * chance.Next(), pan, 0.5f, 0.012f);
    };
    sing(107, 0.75, 3, -0.7f);
    sing(104.5f, 1.2, 4, 0.6f);
    sing(109.5f, 0.6, 2, 0.1f);
    for (int i = 0; i < 3; ++i) Wave(track, i * 4, 6.5f, 55, 74, 0.25f, 0.4f);
}
void Crowd(Track& track, int) {  // people at other tables: tunes of speech without words
    Noise chance;
    for (int who = 0; who < 5; ++who) {
        const float voice = 45 + 4 * static_cast<float>(who), pan = 0.35f * static_cast<float>(who) - 0.7f;
        // A high draw makes a pause of 1.3 seconds between phrases; otherwise the next syllable
        // follows after 0.19. The voices start 0.7 seconds apart, so they do not speak in step.
        for (double at = who * 0.7; at < 11.5; at += chance.Next() > 0.6f ? 1.3 : 0.19)
            Blow(track, at, voice + 3 * chance.Next(), 0.11f, 0.2f + 0.1f * chance.Next(), pan, {1, 0.8f, 0.6f, 0.35f, 0.2f, 0.1f}, 0.3f);
    }
}

// --- small things: what appears, is put down, goes wrong ---
void Appear(Track& track, int take) { Marimba(track, 0, Chosen(take, {79, 81, 76}), 0, 0.5f, 0); }
void WoodHit(Track& track, int take) { Marimba(track, 0, Chosen(take, {55, 57, 52}), 0, 0.6f, 0); }
void PutDown(Track& track, int) {
    Bass(track, 0, 48, 0.1f, 0.7f, 0);
    Puff(track, 0, 50, 84, 0.06f, 0.5f);
}
void Failure(Track& track, int) {
    double at = 0;
    // The exchange passes the old time and moves it on, so the notes fall at 0, 0.18 and 0.36.
    for (const float note : {67.0f, 64.0f, 60.0f}) Clarinet(track, std::exchange(at, at + 0.18), note, 0.18f, 0.5f, 0);
}
void Slide(Track& track, double at, float note, float by, float seconds, float volume) {  // by so many half-tones
    float angle = 0;
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        // The angle is summed up step by step because the pitch changes all the time; computed
        // from the time alone, it would bend wrongly.
        angle += turn * Hertz(note + by * static_cast<float>(i) / static_cast<float>(length)) / rate;
        track.Put(start + i, volume * std::sin(angle) * Swell(i, length, 0.01f, seconds * 0.6f), 0, 0.1f);
    }
}
void Spring(Track& track, int) { Slide(track, 0, 60, 5, 0.12f, 0.5f); }
void Hop(Track& track, int take) { Slide(track, 0, Chosen(take, {67, 69, 64}), 14, 0.16f, 0.5f); }
void Bubbles(Track& track, int take) {
    double at = 0;
    for (const float note : {72.0f, 76.0f, 69.0f, 79.0f, 74.0f}) Slide(track, std::exchange(at, at + 0.1), note + static_cast<float>(take), 9, 0.07f, 0.4f);
}
void Boil(Track& track, int) {
    // Eight bubbles of 0.13 seconds make the 1.04 seconds of the loop, so the rhythm runs on over
    // its end.
    double at = 0;
    for (const float note : {67.0f, 72.0f, 64.0f, 74.0f, 69.0f, 71.0f, 62.0f, 76.0f}) Slide(track, std::exchange(at, at + 0.13), note, 9, 0.08f, 0.4f);
}
void Munch(Track& track, int take) {
    // Adding the take turns the list: take 1 bites at 99, 106, 97 and 104.
    for (int bite = 0; bite < 4; ++bite) Puff(track, bite * 0.15, 76, Chosen(bite + take, {104, 99, 106, 97}), 0.07f, 0.8f, bite % 2 ? 0.1f : -0.1f);
}
void Scoop(Track& track, int take) { Puff(track, 0, 70, Chosen(take, {98, 102, 94}), 0.3f, 0.7f); }
void Dig(Track& track, int) {  // into gravel: the shovel's edge, then what it moves
    PutDown(track, 0);
    Ring(track, 0, Hertz(79), 0.08f, 0.4f, 0, 0.1f, 0.001f);
    Puff(track, 0.03, 76, 106, 0.22f, 0.7f);
}
void Breath(Track& track, int take) { Puff(track, 0, 60, Chosen(take, {92, 96, 89}), 0.35f, 0.6f); }
void Shutter(Track& track, int) {
    Puff(track, 0, 90, 118, 0.03f, 0.9f);
    Puff(track, 0.09, 80, 106, 0.05f, 0.8f);
}
void Paws(Track& track, int) {  // four feet on boards
    // Four steps of 0.11 seconds make up the 0.44 seconds of the loop.
    for (int foot = 0; foot < 4; ++foot) {
        Ring(track, foot * 0.11, Hertz(Chosen(foot, {52, 55, 50, 57})), 0.06f, 0.5f, foot % 2 ? 0.3f : -0.3f);
        Puff(track, foot * 0.11, 60, 88, 0.02f, 0.4f);
    }
}
// The gap has to be half the loop's length, 0.5 of 1 second or 0.25 of 0.5, or the ticking limps
// where it starts again.
void Ticks(Track& track, double gap) {
    for (int i = 0; i < 2; ++i) Ring(track, i * gap, Hertz(i ? 79.0f : 84.0f), 0.05f, 0.5f, 0, 0.1f, 0.001f);
}
void SlowClock(Track& track, int) { Ticks(track, 0.5); }
void FastClock(Track& track, int) { Ticks(track, 0.25); }
void Beat(Track& track, int) { Marimba(track, 0, 76, 0, 0.6f, 0); }
void ThreeBeats(Track& track, int) {
    // The index is the time in seconds: one beat at 0, 1 and 2.
    for (int i = 0; i < 3; ++i) Marimba(track, i, 76, 0, 0.6f, 0);
}
void LastBeat(Track& track, int) { MusicBox(track, 0, 88, 0, 0.6f, 0); }
void TimeOver(Track& track, int) {
    for (int i = 0; i < 3; ++i) MusicBox(track, i * 0.16, i < 2 ? 79.0f : 72.0f, 0, 0.5f, 0);
}
void LikeTip(Track& track, int) {
    MusicBox(track, 0, 84, 0, 0.5f, -0.2f);
    MusicBox(track, 0.09, 88, 0, 0.5f, 0.2f);
}
void Glint(Track& track, int take) {
    double at = 0;
    // The take shifts the whole run, while the side is chosen by the unshifted note and so stays
    // the same in every take.
    for (const float note : {84.0f, 88.0f, 91.0f, 96.0f}) Ring(track, std::exchange(at, at + 0.06), Hertz(note + Chosen(take, {0, 3, -5})), 0.5f, 0.3f, note > 90 ? 0.4f : -0.4f, 0.5f);
}
void Ladder(Track& track, int) {
    double at = 0;
    for (const float note : {60.0f, 62.0f, 64.0f, 67.0f, 69.0f, 72.0f, 74.0f, 76.0f}) Marimba(track, std::exchange(at, at + 0.11), note, 0, 0.4f, 0);
}
void Greeting(Track& track, int take) {
    Trill(track, take);
    MusicBox(track, 0.2, Chosen(take, {84, 86, 88}), 0, 0.2f, 0.2f);
}
// Here the take is the number at the event's name: steps of a scale that fits whatever plays.
float Raised(int step) { return Chosen(step, {0, 2, 4, 7, 9, 12, 14, 16, 19, 21}); }
// There are ten steps, one for each digit: a name that ends in 7 gives 16 and so note 88.
void Key(Track& track, int step) { MusicBox(track, 0, 72 + Raised(step), 0, 0.6f, 0); }
void Gain(Track& track, int step) {
    Marimba(track, 0, 72 + Raised(step), 0, 0.4f, 0);
    MusicBox(track, 0.08, 79 + Raised(step), 0, 0.35f, 0.1f);
}
void Mumble(Track& track, int step) {  // the two in the house who are no cats
    // The digit is reduced to three heights: 5 becomes 2, which raises 67 to 71, and the second
    // syllable is 69.
    for (int syllable = 0; syllable < 2; ++syllable)
        Blow(track, syllable * 0.12, 67 + Raised(step % 3) - 2 * static_cast<float>(syllable), 0.05f, 0.5f, 0, {1, 0.7f, 0.5f, 0.2f, 0.08f}, 0.05f);
}

// The first line with a word that the event's name holds. Takes: 0 is one for each number at the name's end.
struct Effect {
    std::initializer_list<std::string_view> words;
    void (*make)(Track&, int take);
    // Normally as many as the function has variants. Chosen wraps, so a higher number only repeats
    // some, and a lower one leaves some unheard.
    int takes;
    double seconds;
    float loudness, room = 0.5f;
    bool looping = false;
};
// Order decides, as words may hold one another: countdown_end must stand before countdown,
// satisfiedmale before satisfied, and customer_tapangry before angry. Put a new line above any
// line whose words its names also contain.
const Effect effects[] = {
    {{"talking"}, Talk, 5, 0.3, 0.035f, 0.3f},
    {{"scene_night", "cd_travel_2"}, Crickets, 1, 12, 0.011f, 1, true},
    {{"cd_travel_1"}, Sea, 1, 12, 0.03f, 1, true},
    {{"cd_travel_3"}, Crowd, 1, 12, 0.025f, 1.5f, true},
    {{"readytoupgrade"}, Spring, 1, 0.2, 0.02f, 0.3f},
    {{"tapbutton", "button_enter", "buttonjump", "dialog"}, Tap, 4, 0.3, 0.07f},
    {{"tapexit", "button_back", "backtoroom", "close", "cancel", "wrongbutton"}, Back, 3, 0.35, 0.065f},
    {{"cat_runing", "voice_run", "voice_walk"}, Paws, 1, 0.44, 0.03f, 0.3f, true},
    {{"tik_1"}, SlowClock, 1, 1, 0.03f, 0.3f, true},
    {{"tik_2"}, FastClock, 1, 0.5, 0.035f, 0.3f, true},
    {{"cooking", "hotspring"}, Boil, 1, 1.04, 0.025f, 0.4f, true},
    {{"sleep"}, Purr, 1, 2.4, 0.04f, 0.3f, true},
    {{"countdown_short"}, Beat, 1, 0.6, 0.08f},
    {{"countdown_end"}, LastBeat, 1, 1.4, 0.09f, 1},
    {{"countdown"}, ThreeBeats, 1, 2.8, 0.08f},
    {{"timeover", "timesup"}, TimeOver, 1, 1.6, 0.1f, 1},
    {{"cleanshit_1"}, Dig, 1, 0.4, 0.08f, 0.3f},
    {{"cleanshit"}, Scoop, 3, 0.4, 0.06f, 0.3f},
    {{"eat", "food", "hungry"}, Munch, 3, 0.7, 0.06f, 0.3f},
    {{"drink", "water"}, Bubbles, 3, 0.6, 0.06f},
    {{"satisfiedmale", "catmale", "cathurt_0"}, Tomcat, 3, 0.8, 0.105f},  // hurt: it comes for food
    {{"satisfied", "catfemale", "cat_voice", "cathurt_1"}, Miaow, 4, 0.8, 0.105f},
    {{"customer_tapangry"}, Protest, 0, 0.6, 0.09f, 0.4f},
    {{"angry", "hurt"}, Angry, 2, 0.8, 0.1f},
    {{"buytip"}, Trill, 4, 0.5, 0.042f},
    {{"liketip"}, LikeTip, 1, 1.2, 0.06f, 1},
    {{"levelactivity_tap_1", "levelactivity_tap_2", "levelactivity_tap_5", "bean_voice"}, Mumble, 0, 0.5, 0.06f, 0.3f},
    {{"touchcat", "taponcat", "customer_tapon", "cat_notice", "bean_s"}, Trill, 4, 0.5, 0.085f},
    {{"findcat", "catappear", "invitecat", "cake_notice"}, Greeting, 3, 1.2, 0.09f, 0.8f},
    {{"jump", "biu", "balloon", "pickup", "catchcat", "run", "tool_play"}, Hop, 3, 0.3, 0.05f},
    {{"fail", "wrong", "bad"}, Failure, 1, 0.9, 0.09f, 0.6f},
    {{"levelwin", "passlevel", "levelcompleted", "getcat", "hotel_upgrade", "levelup", "lvup", "mng_r_end"}, Win, 1, 3.2, 0.16f, 1.4f},
    {{"minigamekey"}, Key, 0, 1.4, 0.07f, 0.8f},
    {{"coin", "sell", "bonus"}, Coin, 8, 0.7, 0.075f},
    {{"stareffect", "toucheffect", "mood", "perfect", "wow", "lucky", "love", "photo_get"}, Glint, 3, 1, 0.06f, 1},
    {{"getitem", "numup", "numadd", "good", "right", "combine", "pass", "collect"}, Gain, 0, 1.2, 0.08f, 0.8f},
    {{"reward", "claimed", "collected", "mission", "goal", "unlock", "chest", "achi", "finish", "succe", "completed", "cheer", "yeah", "allcollect", "upgrade", "win",
      "dailyeventstart"}, Reward, 3, 1.8, 0.125f, 1.2f},
    {{"loading", "waiting", "progress"}, Ladder, 1, 1.4, 0.05f},
    {{"put"}, PutDown, 1, 0.3, 0.06f, 0.3f},
    {{"smoke", "page", "flip", "overturn", "curtain", "switch", "searching"}, Breath, 3, 0.5, 0.04f, 0.4f},
    {{"photo", "light"}, Shutter, 1, 0.3, 0.05f, 0.3f},
    {{"tap", "block"}, WoodHit, 3, 0.7, 0.06f},
    {{""}, Appear, 3, 0.7, 0.06f},  // whatever appears or opens
};

std::string LowerName(std::string_view path) { return Utf8::Lower(std::string(path.substr(path.rfind('/') + 1))); }
const Effect& EffectOf(const std::string& name) {
    // The search stops before the last row and returns that one when nothing fits, so the result
    // can always be used.
    return *std::find_if(std::begin(effects), std::end(effects) - 1, [&](const Effect& effect) {
        return std::ranges::any_of(effect.words, [&](std::string_view word) { return name.find(word) != std::string::npos; });
    });
}
}  // namespace

bool IsMusic(std::string_view path) {
    if (path.find("/MainBGM/") != std::string_view::npos) return true;
    const std::string name = LowerName(path);
    if (name == "cd_invite" || name == "cd_cleanshit" || name == "hoteldialog" || name.starts_with("cd_shop_")) return true;
    // Names with achi or upgrade stay effects even when they hold bgm. The folder test above looks
    // at the path as written, while these look at the name in lower case.
    return name.find("bgm") != std::string::npos && name.find("achi") == std::string::npos && name.find("upgrade") == std::string::npos;
}

bool IsLooping(std::string_view path) { return IsMusic(path) || EffectOf(LowerName(path)).looping; }
// A row with 0 still has one sound for its name, so the caller gets 1.
int TakesOf(std::string_view path) { return IsMusic(path) ? 1 : std::max(1, EffectOf(LowerName(path)).takes); }

AudioClip MakeSound(std::string_view path, int take) {
    const std::string name = LowerName(path);
    if (IsMusic(path)) return {std::string(path), PlayMusic(name)};
    const Effect& effect = EffectOf(name);
    // The digit replaces the caller's take. The cast is needed because isdigit must not get a
    // negative value, as a byte outside ASCII can be. An empty name falls to the last row, which
    // has takes, so back is not called on it.
    if (effect.takes == 0) take = std::isdigit(static_cast<unsigned char>(name.back())) ? name.back() - '0' : 0;
    Track track(effect.seconds, effect.looping);
    effect.make(track, take);
    // Follows the notes, since it works on what the track holds by now; the loudness is set last.
    track.Room(effect.room);
    return {std::string(path), track.Finish(effect.loudness)};
}
