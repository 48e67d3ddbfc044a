/*
 * Plays registered sounds by path and keeps one instance of those that must be stoppable. Init
 * fills CurrentSound, and PlayOneShot, PlaySound and GetSizeOfSound warn about a path that is not
 * in it. PlaySound puts its instance into CurrentSoundInst, which is all that the stopping methods
 * look at, so a one-shot cannot be stopped from here.
 */
#include "data/FMODSoundPlayer.h"

#include "lib/Log.h"

void FMODSoundPlayer::Init(const std::vector<std::string>& MusicRes) {
    for (const std::string& path : MusicRes) {
        FModEvent event(path);
        if (path.empty()) Log::Warning("空资源路径！");
        else if (CurrentSound.contains(path)) continue;
        else if (event.Init()) CurrentSound[path] = event;
        else Log::Warning("资源不存在！path " + path);
    }
}

void FMODSoundPlayer::PlayOneShot(const std::string& path) {
    const auto event = CurrentSound.find(path);
    if (event == CurrentSound.end()) return Log::Warning("不存在欲播放资源: " + path);
    event->second.PlayOneshot();
}
void FMODSoundPlayer::JustPlayOneShot(const std::string& path, float vol) {
    // A failed Init needs no test of its own: the event is then without a description, and
    // CreateInst returns null.
    FModEvent event(path);
    event.Init();
    const AudioSourcePtr instance = event.CreateInst();
    if (!instance) return;
    instance->SetVolume(vol);
    instance->Play();
}

void FMODSoundPlayer::PlaySound(const std::string& path) {
    const auto event = CurrentSound.find(path);
    if (event == CurrentSound.end()) return Log::Warning("不存在欲播放资源: " + path);
    // An instance that has ended or was stopped stays in the map and is started again, so a path
    // has one instance at most.
    if (const auto known = CurrentSoundInst.find(path); known != CurrentSoundInst.end()) {
        if (!known->second->Playing()) known->second->Play();
    } else if (AudioSourcePtr instance = event->second.PlaySound()) {  // none for one that has just begun elsewhere
        CurrentSoundInst[path] = std::move(instance);
    }
}
void FMODSoundPlayer::StopSound(const std::string& path) {
    if (const auto instance = CurrentSoundInst.find(path); instance != CurrentSoundInst.end()) instance->second->Stop(FModExtensions::fadeOut);
}
void FMODSoundPlayer::StopAllSound() {
    for (const auto& [path, instance] : CurrentSoundInst) instance->Stop(FModExtensions::fadeOut);
}
std::vector<std::string> FMODSoundPlayer::StopLoops() {
    std::vector<std::string> stopped;
    for (const auto& [path, instance] : CurrentSoundInst) {
        if (!instance->Looping() || !instance->Playing()) continue;
        instance->Stop(FModExtensions::fadeOut);
        stopped.push_back(path);
    }
    return stopped;
}

float FMODSoundPlayer::GetSizeOfSound(const std::string& path) const {
    const auto event = CurrentSound.find(path);
    if (event != CurrentSound.end()) return event->second.GetSoundSize();
    Log::Warning("不存在资源: " + path);
    return 0;
}

// What plays once is heard to its end; a loop has nobody left who could stop it.
void FMODSoundPlayer::ReleaseAllMusic() {
    // The reference is not const because StopThenRelease also sets the pointer in the map to null;
    // the others are let go by the clear below.
    for (auto& [path, instance] : CurrentSoundInst)
        if (instance->Looping()) FModExtensions::StopThenRelease(instance, false);
    CurrentSoundInst.clear();
    CurrentSound.clear();
}
