#include "data/SoundMaker.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <initializer_list>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

#include "lib/Utf8.h"

namespace {
constexpr int rate = Audio::Rate / 2;  // none of these tones is so high that it needs more; Finish fills in between
constexpr float turn = 2 * std::numbers::pi_v<float>;
float Hertz(float note) { return 440 * std::exp2((note - 69) / 12); }  // 60 is the middle C

// Where a sound is put together. Tails run on beyond the end; in a loop they come back at its beginning.
class Track {
public:
    Track(double seconds, bool looping) : pairs_(static_cast<std::size_t>(seconds * rate)), looping_(looping), sum_(pairs_ * 2) {}
    void Put(std::size_t at, float value, float pan) {
        if (at >= pairs_) {
            if (!looping_) return;
            at %= pairs_;
        }
        sum_[at * 2] += value * (1 - pan);
        sum_[at * 2 + 1] += value * (1 + pan);
    }
    // As loud as asked for at its loudest. One that does not loop ends where it can't be heard any more.
    std::vector<std::int16_t> Finish(float peak) {
        float highest = 1e-6f;
        for (const float value : sum_) highest = std::max(highest, std::abs(value));
        if (!looping_)
            while (!sum_.empty() && std::abs(sum_[sum_.size() - 2]) + std::abs(sum_.back()) < highest / 300) sum_.resize(sum_.size() - 2);
        const float scale = peak / highest * 32767;
        std::vector<std::int16_t> samples(sum_.size() * 2);
        for (std::size_t i = 0, next = 2; i < sum_.size(); ++i, ++next) {
            if (next == sum_.size()) next = 0;
            const std::size_t at = i / 2 * 4 + i % 2;
            samples[at] = static_cast<std::int16_t>(sum_[i] * scale);
            samples[at + 2] = static_cast<std::int16_t>((sum_[i] + sum_[next]) / 2 * scale);
        }
        return samples;
    }

private:
    std::size_t pairs_;
    bool looping_;
    std::vector<float> sum_;
};

std::size_t Place(double seconds) { return static_cast<std::size_t>(seconds * rate); }

class Noise {
public:
    float Next() {
        state_ = state_ * 1664525u + 1013904223u;
        return static_cast<float>(static_cast<std::int32_t>(state_)) / 2147483648.0f;
    }

private:
    std::uint32_t state_ = 7;
};

// A sine that dies away: two multiplications a sample.
void Ring(Track& track, double at, float hertz, float seconds, float volume, float pan = 0) {
    if (hertz > rate / 2.2f) return;
    const float damping = std::exp(-6.9f / (seconds * rate)), step = turn * hertz / rate;
    const float first = 2 * damping * std::cos(step), second = damping * damping;
    float before = 0, now = volume * damping * std::sin(step);
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        track.Put(start + i, now, pan);
        before = std::exchange(now, first * now - second * before);
    }
}

// --- voices: each plays one note ---
void Wood(Track& track, double at, float note, float volume) {
    Ring(track, at, Hertz(note), 0.3f, volume);
    Ring(track, at, Hertz(note) * 3.93f, 0.08f, volume * 0.3f);
}
void Bell(Track& track, double at, float note, float volume) {
    Ring(track, at, Hertz(note), 0.9f, volume, -0.2f);
    Ring(track, at, Hertz(note) * 2.01f, 0.6f, volume * 0.35f, 0.3f);
    Ring(track, at, Hertz(note) * 4.1f, 0.25f, volume * 0.12f);
}
// A tone that slides by so many half-tones.
void Slide(Track& track, double at, float note, float by, float seconds, float volume) {
    float angle = 0;
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(length);
        angle += turn * Hertz(note + by * along) / rate;
        track.Put(start + i, volume * std::sin(angle) * std::sin(along * turn / 2) * (1 - along * 0.5f), 0);
    }
}
void Jump(Track& track, double at, float note, float volume) { Slide(track, at, note, 14, 0.16f, volume); }
void Bubble(Track& track, double at, float note, float volume) { Slide(track, at, note, 9, 0.07f, volume); }
// Air, sand, paper: the note is how bright it is.
void Puff(Track& track, double at, float note, float seconds, float volume) {
    Noise noise;
    float low = 0, lower = 0;
    const float open = std::min(turn * Hertz(note) / rate, 0.9f);
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(length);
        low += open * (noise.Next() - low);
        lower += open * (low - lower);
        track.Put(start + i, volume * 3 * lower * std::sin(std::sqrt(along) * turn / 2), along * 0.6f - 0.3f);
    }
}
void Breath(Track& track, double at, float note, float volume) { Puff(track, at, note, 0.35f, volume); }
void Crunch(Track& track, double at, float note, float volume) { Puff(track, at, note, 0.06f, volume); }

// A throat: overtones, of which those near the vowel's two tones stand out. The mouth opens and closes: "mi-a-u".
void Voice(Track& track, double at, float note, float seconds, float volume) {
    constexpr int overtones = 12;
    std::array<float, overtones + 1> loud{};
    float angle = 0;
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(length), open = std::sin(std::pow(along, 0.8f) * turn / 2);
        const float hertz = Hertz(note) * (0.88f + 0.22f * open - 0.12f * along + 0.008f * std::sin(along * seconds * turn * 6));
        if (i % 128 == 0) {
            const float one = 420 + 560 * open, two = 2300 - 1300 * along;
            for (int k = 1; k <= overtones; ++k) {
                const float tone = hertz * static_cast<float>(k), a = (tone - one) / 330, b = (tone - two) / 450;
                loud[static_cast<std::size_t>(k)] = std::exp(-a * a) + 0.45f * std::exp(-b * b);
            }
        }
        angle += turn * hertz / rate;
        const float twice = 2 * std::cos(angle);
        float before = 0, now = std::sin(angle), sum = 0;
        for (int k = 1; k <= overtones; ++k) {
            sum += now * loud[static_cast<std::size_t>(k)];
            before = std::exchange(now, twice * now - before);
        }
        track.Put(start + i, volume * sum * std::sqrt(open), 0);
    }
}
void Meow(Track& track, double at, float note, float volume) { Voice(track, at, note, 0.48f, volume); }
void Mew(Track& track, double at, float note, float volume) { Voice(track, at, note, 0.2f, volume); }
void Purr(Track& track, double at, float note, float volume) {
    for (int beat = 0; beat < 22; ++beat) {
        const float swell = std::sin(static_cast<float>(beat + 1) / 23 * turn / 2);
        Ring(track, at + beat * 0.042, Hertz(note), 0.06f, volume * swell);
        Puff(track, at + beat * 0.042, note + 24, 0.04f, volume * swell * 0.5f);
    }
}

void Twitter(Track& track, double at, float note, float volume) {
    Mew(track, at, note, volume);
    Mew(track, at + 0.19, note + 3, volume * 0.8f);
}

// --- effects: the first line with a word that the event's name holds. A number at the name's end raises the notes. ---
struct Effect {
    std::initializer_list<std::string_view> words;
    void (*voice)(Track&, double at, float note, float volume);
    std::initializer_list<float> notes;
    double gap = 0.09;
    float volume = 0.45f;
    bool looping = false;
};
const Effect effects[] = {
    {{"talking"}, Wood, {79}, 0, 0.14f},
    {{"tapbutton", "button_enter", "dialog"}, Wood, {76, 83}, 0.03, 0.32f},
    {{"tapexit", "button_back", "backtoroom", "close", "cancel", "wrongbutton"}, Wood, {76, 69}, 0.06, 0.32f},
    {{"cat_runing", "voice_run", "voice_walk"}, Wood, {52, 55, 52, 57}, 0.11, 0.22f, true},
    {{"tik_1"}, Wood, {84, 79}, 0.5, 0.22f, true},
    {{"tik_2"}, Wood, {88, 84}, 0.25, 0.28f, true},
    {{"cooking", "hotspring"}, Bubble, {67, 72, 65, 74, 69, 71, 64, 76}, 0.13, 0.2f, true},
    {{"sleep"}, Purr, {43}, 1.1, 0.25f, true},
    {{"countdown_short"}, Wood, {76}},
    {{"countdown_end"}, Bell, {88}},
    {{"countdown"}, Wood, {76, 76, 76}, 1},
    {{"timeover", "timesup"}, Bell, {79, 79, 72}, 0.16},
    {{"eat", "food", "hungry"}, Crunch, {104, 100, 106, 99}, 0.13, 0.35f},
    {{"cleanshit"}, Crunch, {96, 92, 97}, 0.16, 0.35f},
    {{"drink", "water"}, Bubble, {72, 76, 71, 79, 74}, 0.1, 0.35f},
    {{"angry", "hurt"}, Meow, {64, 61}, 0.3, 0.38f},
    {{"satisfiedmale", "catmale"}, Meow, {67}, 0, 0.38f},
    {{"satisfied", "catfemale", "cat_voice"}, Meow, {73}, 0, 0.38f},
    {{"touchcat", "taponcat", "customer_tapon", "cat_notice", "bean_s"}, Mew, {75}, 0, 0.35f},
    {{"findcat", "catappear", "invitecat", "cake_notice"}, Twitter, {74}, 0, 0.38f},
    {{"jump", "biu", "balloon", "pickup", "catchcat", "run", "tool_play"}, Jump, {67}, 0, 0.25f},
    {{"fail", "wrong", "bad"}, Wood, {67, 63, 60}, 0.13},
    {{"getcat", "win", "passlevel", "completed", "finish", "succe", "cheer", "goal", "achi", "levelup", "lvup", "upgrade", "unlock",
      "yeah", "allcollect", "mng_r_end", "dailyeventstart", "chestopen"}, Bell, {67, 72, 76, 79, 84}, 0.1},
    {{"minigamekey"}, Bell, {72}},
    {{"stareffect", "toucheffect", "mood", "perfect", "wow", "lucky", "love", "photo_get"}, Bell, {84, 88, 91, 96}, 0.06, 0.3f},
    {{"coin", "sell", "buytip", "bonus"}, Bell, {83, 88}, 0.07, 0.35f},
    {{"reward", "claimed", "collect", "getitem", "numup", "numadd", "good", "right", "pass", "combine", "liketip"}, Bell, {76, 83}, 0.09, 0.4f},
    {{"loading", "waiting", "progress"}, Wood, {60, 62, 64, 67, 69, 72, 74, 76}, 0.11, 0.3f},
    {{"smoke", "page", "flip", "overturn", "curtain", "switch", "searching"}, Breath, {88}, 0, 0.3f},
    {{"photo", "light"}, Crunch, {110, 100}, 0.08, 0.35f},
    {{"vesparo"}, Bell, {72, 79, 76, 84}, 0.2},
    {{""}, Wood, {72, 79}, 0.05, 0.35f},  // taps, and whatever appears or opens
};

constexpr std::array majorScale{0, 2, 4, 5, 7, 9, 11};
float Step(int degree) {  // 1 is the key's own note, 8 the one above
    return static_cast<float>(majorScale[static_cast<std::size_t>((degree - 1) % 7)] + 12 * ((degree - 1) / 7));
}

std::string LowerName(std::string_view path) { return Utf8::Lower(std::string(path.substr(path.rfind('/') + 1))); }
template <class Line, std::size_t count>
const Line& Fitting(const Line (&lines)[count], const std::string& name) {
    return *std::find_if(std::begin(lines), std::end(lines) - 1, [&](const Line& line) {
        return std::any_of(line.words.begin(), line.words.end(), [&](std::string_view word) { return name.find(word) != std::string::npos; });
    });
}
// "tap_3" is three steps of a scale without half-tones above "tap_0".
float Raised(const std::string& name) {
    constexpr std::array<float, 10> steps{0, 2, 4, 7, 9, 12, 14, 16, 19, 21};
    return std::isdigit(static_cast<unsigned char>(name.back())) ? steps[static_cast<std::size_t>(name.back() - '0')] : 0;
}

std::vector<std::int16_t> MakeEffect(const std::string& name) {
    const Effect& effect = Fitting(effects, name);
    const double notes = effect.gap * static_cast<double>(effect.notes.size());
    Track track(effect.looping ? notes : notes + 0.9, effect.looping);
    double at = 0;
    for (const float note : effect.notes) {
        effect.voice(track, at, note + Raised(name), 1);
        at += effect.gap;
    }
    return track.Finish(effect.volume);
}

// --- music: a tune of eight bars, with its chords. A character is an eighth, a digit a step of the scale (A is the tenth). ---
struct Tune {
    const char* chords;
    std::array<const char*, 8> bars;
};
constexpr Tune home{"16451651", {"5.3.5.8.", "6...5.3.", "4.6.8.6.", "5.......", "5.3.5.8.", "9.8.6.5.", "4.3.2.5.", "1......."}};
constexpr Tune lullaby{"13414125", {"5...3...", "5...7.5.", "6...4.6.", "5.......", "4.5.6.8.", "5...3...", "2.3.4.6.", "5......."}};
constexpr Tune paws{"14151451", {"1.35.5.3", "4.68.8.6", "5.31.3.5", "2.2.5...", "1.35.5.3", "4.68.9.8", "7.5.2.7.", "8...8..."}};
constexpr Tune journey{"64156456", {"6.68.7.6", "4.6.8...", "5.3.5.8.", "7...5...", "6.68.9.A", "9.8.6...", "7.5.7.9.", "8.7.6..."}};
constexpr Tune party{"45364511", {"6.8.6.8.", "7.9.7.5.", "5.7.5.3.", "6..6.8..", "6.8.6.8.", "7.9.A.9.", "8..5..3.", "8......."}};

struct Style {
    std::initializer_list<std::string_view> words;
    const Tune& tune;
    int beats;              // a minute
    float key;
    void (*voice)(Track&, double at, float note, float volume);
    bool lively = false;    // with a light beat
};
const Style styles[] = {
    {{"login", "welcome"}, home, 92, 60, Bell},
    {{"mainmenu"}, home, 100, 62, Wood},
    {{"dialog"}, paws, 88, 60, Bell},
    {{"night"}, lullaby, 66, 58, Bell},
    {{"hotspring"}, lullaby, 72, 63, Bell},
    {{"room_1", "garden"}, lullaby, 88, 65, Wood},
    {{"room_2", "shop", "redbean"}, lullaby, 104, 60, Wood, true},
    {{"trip", "travel"}, journey, 96, 60, Wood},
    {{"map", "chest"}, journey, 112, 62, Wood, true},
    {{"minig_fg_2"}, journey, 152, 59, Wood, true},
    {{"minig_fg"}, journey, 126, 57, Wood, true},
    {{"kitchen"}, paws, 112, 65, Wood, true},
    {{"mng_r"}, paws, 132, 60, Wood, true},
    {{"minigame", "mng", "activity"}, paws, 124, 62, Wood, true},
    {{"disco", "fever"}, party, 126, 60, Wood, true},
    {{"levelup", "iapd"}, party, 108, 62, Bell, true},
    {{"invite", "sc_"}, party, 100, 57, Bell},
    {{""}, home, 104, 64, Wood},
};

// A tone that comes and goes softly, under everything else.
void Hum(Track& track, double at, float note, double seconds, float volume) {
    const float twice = 2 * std::cos(turn * Hertz(note) / rate);
    float before = 0, now = std::sin(turn * Hertz(note) / rate);
    const std::size_t start = Place(at), length = Place(seconds);
    for (std::size_t i = 0; i < length; ++i) {
        const float along = static_cast<float>(i) / static_cast<float>(length);
        track.Put(start + i, now * volume * 4 * along * (1 - along), 0);
        before = std::exchange(now, twice * now - before);
    }
}

std::vector<std::int16_t> MakeMusic(const std::string& name) {
    const Style& style = Fitting(styles, name);
    const double eighth = 30.0 / style.beats, bar = eighth * 8;
    Track track(bar * 8, true);
    for (std::size_t i = 0; i < 8; ++i) {
        const double start = static_cast<double>(i) * bar;
        const int root = style.tune.chords[i] - '0';
        const float tones[] = {Step(root), Step(root + 2), Step(root + 4)};
        Ring(track, start, Hertz(style.key - 24 + tones[0]), 1.2f, 0.32f);
        Ring(track, start + bar / 2, Hertz(style.key - 24 + tones[2]), 1.0f, 0.24f);
        for (const float tone : tones) Hum(track, start, style.key - 12 + tone, bar * 1.15, 0.07f);
        for (int beat = 0; beat < 8; ++beat) {
            const double at = start + beat * eighth;
            constexpr std::size_t broken[] = {0, 1, 2, 1};
            Ring(track, at, Hertz(style.key + tones[broken[beat % 4]]), 0.35f, 0.13f, beat % 2 ? 0.5f : -0.5f);
            if (style.lively && beat % 2) Puff(track, at, 118, 0.04f, 0.12f);
            const char step = style.tune.bars[i][beat];
            if (step == '.') continue;
            const float note = style.key + 12 + Step(step == 'A' ? 10 : step - '0');
            style.voice(track, at, note, 0.42f);
            Ring(track, at + eighth * 1.5, Hertz(note), 0.3f, 0.07f, 0.7f);  // an echo
        }
    }
    return track.Finish(0.4f);
}
}  // namespace

bool IsMusic(std::string_view path) {
    if (path.find("/MainBGM/") != std::string_view::npos) return true;
    const std::string name = LowerName(path);
    if (name == "cd_invite" || name == "scene_night" || name == "hoteldialog" || name.starts_with("cd_shop_")) return true;
    return name.find("bgm") != std::string::npos && name.find("achi") == std::string::npos && name.find("upgrade") == std::string::npos;
}

bool IsLooping(std::string_view path) { return IsMusic(path) || Fitting(effects, LowerName(path)).looping; }

AudioClip MakeSound(std::string_view path) {
    const std::string name = LowerName(path);
    return {std::string(path), IsMusic(path) ? MakeMusic(name) : MakeEffect(name)};
}
