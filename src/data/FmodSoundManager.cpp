/*
 * Keeps one piece of music playing and fades it out when another is chosen or the manager is
 * cleared. InitData must run first: it prepares the snapshot that IntoHighlightMode plays.
 */
#include "data/FmodSoundManager.h"

#include "core/GameManager.h"

FmodSoundManager& FmodSoundManager::GetInstance() {
    if (auto* manager = FindManager<FmodSoundManager>()) return *manager;
    throw std::runtime_error("there is no sound manager");
}

void FmodSoundManager::InitData() {
    highlightSnapshot.Init();
    ApplyVolumeSettings();
}

void FmodSoundManager::ApplyVolumeSettings() {
    const bool muted = SoundManager::GetInstance().IsMuted();
    Audio::Group(SfxVcaPath).SetVolume(SoundManager::GetInstance().GetEffectVal());
    Audio::Group(BgmVcaPath).SetVolume(muted ? 0 : BgmVolume);
    SoundManager::SaveVolumes();
}

void FmodSoundManager::ChangeBgmEvent(const std::string& newBgmEvent) {
    ++choices_;
    if (newBgmEvent == _playingBgmName) return;
    StopBgmEvent();
    // The old music has already been stopped, so an event that does not exist leaves silence and
    // an empty name.
    FModEvent event(newBgmEvent);
    if (!event.Init()) return;
    _playingBgmInst = event.PlaySound();
    _playingBgmName = newBgmEvent;
}
void FmodSoundManager::StopBgmEvent() {
    ++choices_;
    FModExtensions::StopThenRelease(_playingBgmInst, false);
    _playingBgmName.clear();
}

Lock::Hold FmodSoundManager::IntoHighlightMode() const {
    const AudioSourcePtr snapshot = highlightSnapshot.PlaySound();
    // The release function holds the snapshot and fades it out when the hold ends.
    return {snapshot.get(), [snapshot](const void*) { snapshot->Stop(FModExtensions::fadeOut); }};
}
