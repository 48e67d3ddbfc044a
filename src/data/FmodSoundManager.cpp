#include "data/FmodSoundManager.h"

#include "core/GameManager.h"

FmodSoundManager& FmodSoundManager::GetInstance() {
    if (auto* manager = GameManager::GetInstance().GetBaseManager<FmodSoundManager>(BaseManagerKind::FMOD_Sound)) return *manager;
    throw std::runtime_error("there is no sound manager");
}

void FmodSoundManager::InitData() {
    highlightSnapshot.Init();
    _hightlightSsInst = highlightSnapshot.CreateInst();
    ApplyVolumeSettings();
}

void FmodSoundManager::ApplyVolumeSettings() {
    constexpr float lowered = 0.3f;
    const bool muted = SoundManager::GetInstance().IsMuted();
    Audio::Group(SfxVcaPath).SetVolume(SoundManager::GetInstance().GetEffectVal());
    Audio::Group(BgmVcaPath).SetVolume(muted ? 0 : blocked ? BgmVolume * lowered : BgmVolume);
    SoundManager::SaveVolumes();
}
void FmodSoundManager::TempBlockBgm(bool block) {
    FmodSoundManager& manager = GetInstance();
    manager.blocked = block;
    manager.ApplyVolumeSettings();
}

void FmodSoundManager::ChangeBgmEvent(const std::string& newBgmEvent) {
    if (newBgmEvent == _playingBgmName) return;
    StopBgmEvent();
    FModEvent event(newBgmEvent);
    if (!event.Init()) return;
    _playingBgmInst = event.PlaySound();
    _playingBgmName = newBgmEvent;
}
void FmodSoundManager::StopBgmEvent() {
    FModExtensions::StopThenRelease(_playingBgmInst, false);
    _playingBgmName.clear();
}

void FmodSoundManager::IntoHighlightMode() { _hightlightSsInst->Play(); }
void FmodSoundManager::QuitHighlightMode() { _hightlightSsInst->Stop(FModExtensions::fadeOut); }
