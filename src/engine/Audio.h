// Sound: clips that are made or decoded once, sources that play them, groups with one volume for all their sources.
//
// A source plays on when nobody holds it any more, to the end of its clip: a click needs no care. Without a sound device
// (tests, --headless) the frame loop drives the mixing, so that every sound takes the time it should.
#pragma once
#include <cstddef>
#include <cstdint>
#include <future>
#include <memory>
#include <string>
#include <vector>

struct AudioClip {
    std::string name;
    mutable std::vector<std::int16_t> samples;  // left and right in turn, Audio::Rate pairs a second
    mutable std::future<std::vector<std::int16_t>> coming = {};  // of a long one that is still being made: it plays as soon as it is there
    double Length() const;              // seconds; waits for it
};
using AudioClipPtr = std::shared_ptr<const AudioClip>;

class AudioGroup {
public:
    float Volume() const { return volume_; }
    void SetVolume(float volume);       // glides, so that nothing clicks

private:
    friend struct Mixer;
    float volume_ = 1, heard_ = 1;
};

class AudioSource : public std::enable_shared_from_this<AudioSource> {
public:
    struct Use {
        AudioGroup* group = nullptr;
        bool looping = false;
        AudioGroup* dims = nullptr;     // steps back while this one plays
    };
    static std::shared_ptr<AudioSource> Create(AudioClipPtr clip, const Use& use);
    AudioSource(AudioClipPtr clip, const Use& use) : clip_(std::move(clip)), use_(use) {}

    void Play(double from = 0, double delay = 0);  // seconds; one that plays begins anew
    void Stop(double fade = 0);
    bool Playing() const;               // not while it fades out
    void SetVolume(float volume);
    bool Looping() const { return use_.looping; }

private:
    friend struct Mixer;
    enum class State { Stopped, Playing, FadingOut };
    const AudioClipPtr clip_;
    const Use use_;
    State state_ = State::Stopped;
    std::size_t position_ = 0, delay_ = 0;  // pairs of samples
    float volume_ = 1, heard_ = 1, fade_ = 1, fadeStep_ = 0;
};
using AudioSourcePtr = std::shared_ptr<AudioSource>;

namespace Audio {
constexpr int Rate = 44100;
void Start(bool device);
void Frame(double seconds);             // by the application's loop
void Stop();
AudioClipPtr Read(std::string_view file, const std::string& name);  // null, and an error line, when it is no sound
AudioGroup& Group(const std::string& name);
void PauseAll(bool paused);
double Clock();                         // seconds that were mixed; stands still in a pause
std::vector<std::string> Playing();     // the names of what is heard now
float Loudness();                       // the highest sample of the last frame, 0 to 1: without a device only
}  // namespace Audio
