// Plays clips on channels: a stack of music, of which the top is heard, and up to ten effects. Owns the player's volumes.
//
// All times are those of the audio clock, in seconds.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "engine/Audio.h"

class SoundManager : public BaseMonoManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Sound;
    enum class ChannelType { Default = 0, Replay = 1, Only = 2, Strong = 3 };  // what a new sound does to those that play
    static SoundManager& GetInstance();

    static constexpr float DefaultBGMVolume = 0.8f, DefaultSoundVolume = 0.8f;
    static inline float BGMVolume = DefaultBGMVolume, SoundVolume = DefaultSoundVolume;
    static void SaveVolumes();

    void InitData() override;
    void OnFrame() override;                     // during a login too

    void PlaySound(const AudioClipPtr& sfx, bool loop, double fromSec, double delay, double fadeDuration, ChannelType myType, bool isBGM);
    void AddAndPreLoadClip(const AudioClipPtr& sfx);
    void PopABGM(const std::string& clipName);   // fades out the top; the music below it goes on
    void StopSoundEffect(const std::string& clipName);
    void StopAllSoundEffect();
    void StopAllSound();
    void ClearBGM();
    void SetVirtualAllSFX();                     // silent, while their time goes on
    void SetAllVirtualSFXPlay();

    // Muting leaves the player's volumes as they are. It silences the events too.
    void SetMute(bool mute);
    bool IsMuted() const { return muted; }
    void MuteSFXWhilePause(bool pause);
    bool BGMStatus() const { return GetMusicVal() == 0; }
    float GetMusicVal() const { return muted ? 0 : BGMVolume; }
    float GetEffectVal() const { return muted || paused ? 0 : SoundVolume; }
    void SetMusicVal(float v, bool save);
    void SetEffectVal(float v);
    void SetVolume(bool save);

private:
    struct Clip {
        AudioClipPtr audioClip;
        double lastTouchedTs = 0;
    };
    struct Channel {
        enum class State { Stopped, ToPlay, Playing, Virtual, VirtualReplay, FadingOut, FadingIn };
        State state = State::Stopped;
        ChannelType myType = ChannelType::Default;
        std::string clipId;
        bool looping = false;
        float volume = 0;
        AudioSourcePtr player;
        double startTs = 0;                      // until it plays: less the place in the clip where it begins
        double fadeTime = 0, fadeOutDuration = 0, fadeInDuration = 0, playDelay = 0, _fadeOutStartTs = 0;
        bool popped = false;                     // music that goes for good

        bool Valid() const { return state != State::Stopped && state != State::FadingOut; }
        void Used();
        void Stop();
        void SetVolume(float v);
        void FadeOut();
        void SetToPlay();
        void SetVirtual();
        void SetVirtualReplay(float vol);
        void TryPlay(Clip& clip, double startTime, double delay, double ts);
        void Tick(std::map<std::string, Clip>& clips, double ts);
    };
    const std::string& FindOrAddClip(const AudioClipPtr& sfx);
    void RemoveOldestClip();
    Channel& FindAvailableChannel(ChannelType type, const std::string& clipName);
    Channel& FindAvailableSFXChannel(ChannelType type, const std::string& clipName);
    void UpdateTopBGM();

    std::map<std::string, Clip> PreloadedClips;
    std::vector<Channel> music, effects;         // the last music is the top
    bool muted = false, paused = false;
};
