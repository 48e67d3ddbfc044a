/*
 * Mixes clips of 16-bit stereo into blocks of sound, either in the device's callback or, without a
 * device, for as much time as each frame took. An AudioSource hands its calls to the one mixer,
 * which keeps the sources in play in a list; Mix adds them up, glides their volumes and drops
 * those that have ended. One lock guards clips, groups and sources alike and can't be taken twice
 * by a thread, so what runs inside Mix doesn't lock again.
 */
#include "engine/Audio.h"

#include <SDL_mixer.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <map>
#include <mutex>

#include "lib/Log.h"

namespace {
constexpr float glide = 0.25f;   // seconds from silence to full volume, for groups
constexpr float dimmed = 0.3f;
std::size_t Pairs(double seconds) { return static_cast<std::size_t>(std::max(seconds, 0.0) * Audio::Rate + 0.5); }
}  // namespace

// Mixes on the device's thread: whatever it shares with the game is touched under the lock only.
struct Mixer {
    std::mutex lock;
    // Holds a source exactly as long as its state is not Stopped. The reference here keeps a sound
    // going that the game has let go of.
    std::vector<AudioSourcePtr> playing;
    std::map<std::string, AudioGroup> groups;
    std::vector<float> sum;
    std::int64_t clock = 0;
    bool paused = false;

    // Adds to what out already holds. A pause leaves out as it is and stops clock, glides, delays
    // and fades together.
    void Mix(std::int16_t* out, std::size_t pairs) {
        const std::lock_guard guard(lock);
        if (paused) return;
        clock += static_cast<std::int64_t>(pairs);
        for (auto& [name, group] : groups) Glide(group, static_cast<float>(pairs) / Audio::Rate / glide);
        if (playing.empty()) return;
        sum.assign(pairs * 2, 0);
        // A use count of 1 means that only this list still holds the source; Add then lets a loop
        // end with its clip instead of beginning again.
        std::erase_if(playing, [&](const AudioSourcePtr& source) { return !Add(*source, pairs, source.use_count() == 1); });
        for (std::size_t i = 0; i < sum.size(); ++i) out[i] = static_cast<std::int16_t>(Bent((static_cast<float>(out[i]) + sum[i]) / 32768) * 32767);
    }

    // Too much at once is bent, not cut.
    static float Bent(float value) {
        // Both parts meet at 0.7 with the same slope, and tanh keeps the result within 1, so the
        // cast to 16 bits can't overflow: 1.0 becomes about 0.93.
        constexpr float straight = 0.7f;
        const float loud = std::abs(value);
        return loud <= straight ? value : std::copysign(straight + (1 - straight) * std::tanh((loud - straight) / (1 - straight)), value);
    }

    void Glide(AudioGroup& group, float step) const {
        // A source that fades out no longer dims, so the group rises again while the other still
        // dies away.
        const bool dim = std::any_of(playing.begin(), playing.end(), [&](const AudioSourcePtr& source) {
            return source->use_.dims == &group && source->state_ == AudioSource::State::Playing;
        });
        const float target = dim ? group.volume_ * dimmed : group.volume_;
        group.heard_ += std::clamp(target - group.heard_, -step, step);
    }

    static bool Has(const AudioClip& clip) {
        if (!clip.coming.valid()) return true;
        // A future gives its value only once, so the samples move into the clip at the first look
        // after they are ready.
        if (clip.coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
        clip.samples = clip.coming.get();
        return true;
    }

    // False once the source has ended.
    bool Add(AudioSource& source, std::size_t pairs, bool forgotten) {
        if (!Has(*source.clip_)) {
            if (source.state_ == AudioSource::State::Playing) return true;
            source.state_ = AudioSource::State::Stopped;  // stopped before it was heard
            return false;
        }
        const std::vector<std::int16_t>& samples = source.clip_->samples;
        const std::size_t length = samples.size() / 2;
        // A sound can begin inside a block: with 300 pairs of delay left and a block of 1024, the
        // first 300 stay silent.
        std::size_t at = std::min(source.delay_, pairs);
        source.delay_ -= at;
        source.fade_ = std::max(source.fade_ - source.fadeStep_ * static_cast<float>(pairs), 0.0f);
        const float before = source.heard_;
        source.heard_ = source.volume_ * source.fade_ * (source.use_.group ? source.use_.group->heard_ : 1);
        // The volume runs in a straight line from the last block's value to the new one, since a
        // jump between blocks would click.
        const float step = (source.heard_ - before) / static_cast<float>(pairs);
        for (float volume = before; at < pairs && length > 0; ++at, volume += step) {
            if (source.position_ >= length) {
                if (!source.use_.looping || forgotten) break;
                source.position_ = 0;
            }
            sum[at * 2] += volume * samples[source.position_ * 2];
            sum[at * 2 + 1] += volume * samples[source.position_ * 2 + 1];
            ++source.position_;
        }
        // A clip that ends just with the block is kept here and dropped with the next one.
        if (at == pairs && source.fade_ > 0) return true;
        source.state_ = AudioSource::State::Stopped;
        return false;
    }

    void Play(AudioSource& source, double from, double delay) {
        const std::lock_guard guard(lock);
        if (paused && !source.use_.looping) return;  // else all of them would sound at once when it is over
        if (source.state_ == AudioSource::State::Stopped) playing.push_back(source.shared_from_this());
        source.state_ = AudioSource::State::Playing;
        source.position_ = Pairs(from);
        source.delay_ = Pairs(delay);
        source.fade_ = 1;
        source.fadeStep_ = 0;
        // A loop begins in the middle of its own tails: it glides up.
        source.heard_ = source.use_.looping ? 0 : source.volume_ * (source.use_.group ? source.use_.group->heard_ : 1);
    }
    void Stop(AudioSource& source, double fade) {
        const std::lock_guard guard(lock);
        // Without this a source outside the list would be marked as fading, and Play would then
        // not put it in.
        if (source.state_ == AudioSource::State::Stopped) return;
        source.state_ = AudioSource::State::FadingOut;
        // At least one pair, so that a fade of 0 doesn't divide by 0; the source then falls silent
        // across the next block.
        source.fadeStep_ = 1 / static_cast<float>(std::max<std::size_t>(Pairs(fade), 1));
    }
    void StopAll() {
        const std::lock_guard guard(lock);
        for (const AudioSourcePtr& source : playing) source->state_ = AudioSource::State::Stopped;
        playing.clear();
        paused = false;
    }
    std::vector<std::string> Names() {
        const std::lock_guard guard(lock);
        std::vector<std::string> names;
        for (const AudioSourcePtr& source : playing) names.push_back(source->clip_->name);
        return names;
    }
};

namespace {
Mixer mixer;
bool open = false, device = false;
double owed = 0;  // pairs, when the frames drive the mixing
std::vector<std::int16_t> unheard;

// The library opens the device and decodes; the mixing is ours.
bool Open() {
    // No changes to the format are allowed, so the library converts for the device and Mix can
    // count on 16-bit stereo.
    if (!open) open = Mix_OpenAudioDevice(Audio::Rate, AUDIO_S16SYS, 2, 1024, nullptr, 0) == 0;
    if (!open) Log::Warning(std::string("no sound: ") + Mix_GetError());
    return open;
}
}  // namespace

// Takes the samples itself if Mixer::Has hasn't yet, under the same lock, since only one of the
// two can get them from the future.
double AudioClip::Length() const {
    const std::lock_guard guard(mixer.lock);
    if (coming.valid()) samples = coming.get();
    return static_cast<double>(samples.size() / 2) / Audio::Rate;
}

void AudioGroup::SetVolume(float volume) {
    const std::lock_guard guard(mixer.lock);
    volume_ = std::clamp(volume, 0.0f, 1.0f);
    if (mixer.playing.empty()) heard_ = volume_;
}

AudioSourcePtr AudioSource::Create(AudioClipPtr clip, const Use& use) { return std::make_shared<AudioSource>(std::move(clip), use); }
void AudioSource::Play(double from, double delay) { mixer.Play(*this, from, delay); }
void AudioSource::Stop(double fade) { mixer.Stop(*this, fade); }
bool AudioSource::Playing() const {
    const std::lock_guard guard(mixer.lock);
    return state_ == State::Playing;
}
void AudioSource::SetVolume(float volume) {
    const std::lock_guard guard(mixer.lock);
    volume_ = volume;
}

void Audio::Start(bool withDevice) {
    device = withDevice && Open();
    if (device) Mix_SetPostMix([](void*, Uint8* out, int bytes) { mixer.Mix(reinterpret_cast<std::int16_t*>(out), static_cast<std::size_t>(bytes) / 4); }, nullptr);
}

void Audio::Frame(double seconds) {
    if (device) return;
    owed += seconds * Rate;
    // The part of a pair left over waits for the next frame: 1/64 s is 689.0625 pairs, so 689 are
    // mixed and 0.0625 stay owed.
    const auto pairs = static_cast<std::size_t>(owed);
    owed -= static_cast<double>(pairs);
    unheard.assign(pairs * 2, 0);
    if (pairs > 0) mixer.Mix(unheard.data(), pairs);
}

void Audio::Stop() {
    // The device goes first, so that its callback no longer runs when the sources are dropped.
    if (std::exchange(open, false)) Mix_CloseAudio();
    device = false;
    mixer.StopAll();
}

AudioClipPtr Audio::Read(std::string_view file, const std::string& name) {
    // Decoding needs the library open even where the frames drive the mixing, as it converts to
    // the format set there.
    if (!Open()) return nullptr;
    const std::unique_ptr<Mix_Chunk, decltype(&Mix_FreeChunk)> chunk(Mix_LoadWAV_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1), Mix_FreeChunk);
    if (!chunk) {
        Log::Error("the sound " + name + " can't be read: " + Mix_GetError());
        return nullptr;
    }
    const auto* samples = reinterpret_cast<const std::int16_t*>(chunk->abuf);
    // Four bytes make a pair; dividing first drops a torn one at the end, so 10 bytes give 4
    // samples.
    return std::make_shared<AudioClip>(AudioClip{name, {samples, samples + chunk->alen / 4 * 2}});
}

AudioGroup& Audio::Group(const std::string& name) {
    const std::lock_guard guard(mixer.lock);
    // Makes the group when it is first asked for. None is removed and a map's elements stay where
    // they are, so sources can keep the pointer.
    return mixer.groups[name];
}
void Audio::PauseAll(bool paused) {
    const std::lock_guard guard(mixer.lock);
    mixer.paused = paused;
}
double Audio::Clock() {
    const std::lock_guard guard(mixer.lock);
    return static_cast<double>(mixer.clock) / Rate;
}
std::vector<std::string> Audio::Playing() { return mixer.Names(); }
float Audio::Loudness() {
    int highest = 0;
    for (const std::int16_t sample : unheard) highest = std::max(highest, std::abs(static_cast<int>(sample)));
    return static_cast<float>(highest) / 32768;
}
