// A sound event, known by its path: "event:/Common/tapButton". Its sound is content/sound/Common/tapButton.ogg or .wav, else one
// that is made for its name on first use. While a "snapshot:/..." plays, the music steps back.
//
// An instance is released by letting it go: it plays on to its end.
#pragma once
#include <string>

#include "engine/Audio.h"

struct SoundDescription;

struct FModEvent {
    explicit FModEvent(std::string path = "") : Name(std::move(path)) {}
    std::string Name;
    bool Init();                        // false: there is no such event
    bool IsValid() const { return _desc != nullptr; }
    AudioSourcePtr CreateInst() const;  // null when not valid
    bool PlayOneshot() const;
    AudioSourcePtr PlaySound() const;   // created and started
    float GetSoundSize() const;         // seconds

private:
    SoundDescription* _desc = nullptr;
};

namespace FModExtensions {
constexpr double fadeOut = 0.6;         // seconds
void StopThenRelease(AudioSourcePtr& instance, bool cut);
}  // namespace FModExtensions
