// The game's music, one event at a time, and the volumes of music and effects.
#pragma once
#include <string>

#include "core/BaseManager.h"
#include "data/FModEvent.h"
#include "data/SoundManager.h"
#include "lib/Lock.h"

class FmodSoundManager : public BaseMonoManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::FMOD_Sound;
    static constexpr const char *SfxVcaPath = "vca:/SFX", *BgmVcaPath = "vca:/BGM";
    static FmodSoundManager& GetInstance();

    // The player's volumes, 0 to 1: there is one of each. Set one, then apply.
    static inline float &SfxVolume = SoundManager::SoundVolume, &BgmVolume = SoundManager::BGMVolume;
    void ApplyVolumeSettings();

    void InitData() override;
    void OnClear() override { StopBgmEvent(); }
    void ChangeBgmEvent(const std::string& newBgmEvent);
    void StopBgmEvent();
    const std::string& PlayingBgm() const { return _playingBgmName; }  // "": none
    int Choices() const { return choices_; }                           // how often somebody chose the music, or silence
    bool isBGMStopped() const { return !_playingBgmInst || !_playingBgmInst->Playing(); }
    [[nodiscard]] Lock::Hold IntoHighlightMode() const;  // the music steps back, for a great moment or a tune, while somebody keeps this
    void PauseAll() { Audio::PauseAll(true); }
    void ResumeAll() { Audio::PauseAll(false); }

private:
    std::string _playingBgmName;
    int choices_ = 0;
    AudioSourcePtr _playingBgmInst;
    FModEvent highlightSnapshot{"snapshot:/HighlightEvent"};
};
