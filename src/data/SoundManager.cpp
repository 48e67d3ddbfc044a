/*
 * Keeps a list of channels for music and one for effects, and moves each through its states once a
 * frame. PlaySound only stores the clip and fills in a channel; the sound starts in a later
 * OnFrame, when Tick finds the clip by its name and TryPlay makes a player for it. Music is a
 * stack: a Strong or Default newcomer silences or fades the old top, and UpdateTopBGM brings that
 * back when the newcomer has ended. Volumes reach the channels through GetMusicVal and
 * GetEffectVal, which give 0 while muted.
 */
#include "data/SoundManager.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <stdexcept>

#include "core/GameManager.h"
#include "data/FmodSoundManager.h"
#include "engine/Preferences.h"
#include "lib/Log.h"

namespace {
constexpr std::size_t MaxSFXCount = 10, MaxPreloadClipCount = 20;
constexpr const char *SaveLocalBGMVal = "Player_SaveLocal_BGMVal", *SaveLocalEffectVal = "Player_SaveLocal_EffectVal", *SaveLocalMute = "Player_SaveLocal_Mute";  // of all players
constexpr double justBeforeEnd = 0.000001;

float ReadVolume(const char* key, float fallback) {
    const std::string text = Preferences::GetText(key);
    float volume = fallback;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), volume);
    // Text that is no number, or a number outside 0 to 1, gives the fallback: "1.5" is refused,
    // "0.5" is taken.
    return error == std::errc() && volume >= 0 && volume <= 1 ? volume : fallback;
}
void SaveVolume(const char* key, float volume) {
    char text[32];
    // to_chars writes no closing zero, so the string ends at the pointer that it returns.
    Preferences::SetText(key, std::string(text, std::to_chars(text, text + sizeof text, volume).ptr));
}
}  // namespace

SoundManager& SoundManager::GetInstance() {
    if (auto* manager = FindManager<SoundManager>()) return *manager;
    throw std::runtime_error("there is no sound manager");
}

void SoundManager::InitData() {
    BGMVolume = ReadVolume(SaveLocalBGMVal, DefaultBGMVolume);
    SoundVolume = ReadVolume(SaveLocalEffectVal, DefaultSoundVolume);
    muted = Preferences::GetInt(SaveLocalMute) != 0;
    // Writes back what was accepted, so a missing or refused value is replaced by the default in
    // the preferences as well.
    SaveVolumes();
}
void SoundManager::SaveVolumes() {
    SaveVolume(SaveLocalBGMVal, BGMVolume);
    SaveVolume(SaveLocalEffectVal, SoundVolume);
}

void SoundManager::OnFrame() {
    // Before the ticks, so that music which it resumes or restarts already plays in this frame.
    UpdateTopBGM();
    const double now = Audio::Clock();
    for (Channel& channel : music) channel.Tick(PreloadedClips, now);
    for (Channel& channel : effects) channel.Tick(PreloadedClips, now);
}

// --- clips ---
const std::string& SoundManager::FindOrAddClip(const AudioClipPtr& sfx) {
    // Only a new name needs room. A known one has its clip and its time replaced.
    if (!PreloadedClips.contains(sfx->name) && PreloadedClips.size() >= MaxPreloadClipCount) RemoveOldestClip();
    PreloadedClips[sfx->name] = {sfx, Audio::Clock()};
    return sfx->name;
}
void SoundManager::RemoveOldestClip() {
    auto oldest = PreloadedClips.end();
    for (auto clip = PreloadedClips.begin(); clip != PreloadedClips.end(); ++clip) {
        // Music is spared in whatever state, for a channel lower in the stack needs its clip again
        // when it resumes. An effect still waiting for a removed clip just stops in Tick.
        const bool inMusic = std::any_of(music.begin(), music.end(), [&](const Channel& channel) { return channel.clipId == clip->first; });
        if (!inMusic && (oldest == PreloadedClips.end() || clip->second.lastTouchedTs < oldest->second.lastTouchedTs)) oldest = clip;
    }
    if (oldest == PreloadedClips.end()) return Log::Warning("不存在可移除的clip");
    PreloadedClips.erase(oldest);
}
void SoundManager::AddAndPreLoadClip(const AudioClipPtr& sfx) {
    if (sfx) FindOrAddClip(sfx);
}

// --- choosing a channel ---
SoundManager::Channel& SoundManager::FindAvailableChannel(ChannelType type, const std::string& clipName) {
    // Strong lets the old top run on unheard, to resume at the place it would have reached.
    // Default fades it to a stop, so it later begins from the start.
    if (!music.empty() && type == ChannelType::Strong) music.back().SetVirtual();
    if (!music.empty() && type == ChannelType::Default) music.back().FadeOut();
    for (Channel& channel : music)
        if (channel.clipId == clipName) channel.FadeOut();
    // Adding may move the channels in memory, so a reference to another music channel must not be
    // kept across this call.
    return music.emplace_back();
}

// Tries in turn: the channel that has the same clip (Replay and Only), a stopped one, a new one
// while there are fewer than ten, the first Default one, and at last the first of all. A busy
// channel that is taken over keeps its old player until TryPlay stops it.
SoundManager::Channel& SoundManager::FindAvailableSFXChannel(ChannelType type, const std::string& clipName) {
    const auto first = [this](auto fits) { return std::find_if(effects.begin(), effects.end(), fits); };
    if (type == ChannelType::Replay || type == ChannelType::Only)
        if (const auto same = first([&](const Channel& channel) { return channel.clipId == clipName; }); same != effects.end()) return *same;
    if (const auto free = first([](const Channel& channel) { return channel.state == Channel::State::Stopped; }); free != effects.end()) return *free;
    if (effects.size() < MaxSFXCount) return effects.emplace_back();
    const auto common = first([](const Channel& channel) { return channel.myType == ChannelType::Default; });
    return common != effects.end() ? *common : effects.front();
}

// The clip must not be null. Nothing is heard yet: the channel is left in ToPlay for the next
// Tick.
void SoundManager::PlaySound(const AudioClipPtr& sfx, bool loop, double fromSec, double delay, double fadeDuration, ChannelType myType, bool isBGM) {
    const std::string& clipName = FindOrAddClip(sfx);
    Channel& channel = isBGM ? FindAvailableChannel(myType, clipName) : FindAvailableSFXChannel(myType, clipName);
    if (myType == ChannelType::Only && channel.Valid() && channel.clipId == clipName) return;
    // Must come before SetToPlay, or the new sound would be silenced with the others.
    if (myType == ChannelType::Strong && !isBGM) SetVirtualAllSFX();
    channel.SetToPlay();
    channel.myType = myType;
    channel.clipId = clipName;
    channel.looping = loop;
    channel.volume = isBGM ? GetMusicVal() : GetEffectVal();
    // A start at the full length would wrap round to 0 in TryPlay, so the latest start lies just
    // before the end.
    const double last = sfx->Length() - justBeforeEnd;
    // Negative, since Tick adds the clock to it: from second 3 at clock 100 gives 97, and so 3
    // seconds elapsed.
    channel.startTs = -std::min(fromSec, last);
    if (isBGM && music.size() > 1) delay += music[music.size() - 2].fadeTime;  // it begins when the old one has faded
    channel.playDelay = delay;
    channel.fadeTime = fadeDuration;
    // Counted from startTs, so it includes the delay: delay 1 and fade 2 give 3 in a clip of 10
    // seconds. In a clip of 2 seconds that would not fit, and about 1 is used.
    channel.fadeInDuration = delay + fadeDuration < sfx->Length() ? delay + fadeDuration : last / 2;
}

// --- what the features ask for ---
void SoundManager::PopABGM(const std::string& clipName) {
    if (music.empty()) return;
    Channel& top = music.back();
    // Guards against a late caller whose music is no longer the top: the newer one goes on.
    if (top.clipId != clipName) return Log::Warning("The top bgm is not " + clipName + " bgm anymore!");
    if (!top.Valid()) return;
    // Without this mark UpdateTopBGM would start the music again if it were the last on the stack.
    top.popped = true;
    top.FadeOut();
}

// What has ended gives way to the music below it; the last one begins again.
void SoundManager::UpdateTopBGM() {
    // Looks through the whole stack, as other music may have been put on top while this one faded.
    std::erase_if(music, [](const Channel& channel) { return channel.popped && channel.state == Channel::State::Stopped; });
    if (music.size() > 1 && music.back().state == Channel::State::Stopped) music.pop_back();
    if (music.empty()) return;
    if (music.back().state == Channel::State::Virtual) music.back().SetVirtualReplay(GetMusicVal());
    // Also restarts music that had faded out under a newer one; SetToPlay sets it back to its
    // beginning.
    if (music.back().state == Channel::State::Stopped) music.back().SetToPlay();
}

void SoundManager::StopSoundEffect(const std::string& clipName) {
    for (Channel& channel : effects)
        if (channel.clipId == clipName) channel.Used();
}
void SoundManager::StopAllSoundEffect() {
    for (Channel& channel : effects) channel.Used();
}
void SoundManager::StopAllSound() {
    StopAllSoundEffect();
    for (Channel& channel : music) channel.Used();
}
void SoundManager::ClearBGM() {
    for (Channel& channel : music) channel.Stop();
    // Stopping is not enough: a stopped channel left on the stack would be started again by
    // UpdateTopBGM.
    music.clear();
}
void SoundManager::SetVirtualAllSFX() {
    for (Channel& channel : effects) channel.SetVirtual();
}
void SoundManager::SetAllVirtualSFXPlay() {
    for (Channel& channel : effects) channel.SetVirtualReplay(GetEffectVal());
}

void SoundManager::SetMute(bool mute) {
    muted = mute;
    Preferences::SetInt(SaveLocalMute, mute);
    // The volumes themselves have not changed, so only the mute flag is stored.
    SetVolume(false);
    FmodSoundManager::GetInstance().ApplyVolumeSettings();
}
void SoundManager::MuteSFXWhilePause(bool pause) {
    // Silences the effects alone and is not stored; GetMusicVal does not look at it.
    paused = pause;
    SetVolume(false);
    FmodSoundManager::GetInstance().ApplyVolumeSettings();
}
void SoundManager::SetMusicVal(float v, bool save) {
    BGMVolume = v;
    SetVolume(save);
}
void SoundManager::SetEffectVal(float v) {
    SoundVolume = v;
    SetVolume(true);
}
void SoundManager::SetVolume(bool save) {
    for (Channel& channel : music) channel.SetVolume(GetMusicVal());
    for (Channel& channel : effects) channel.SetVolume(GetEffectVal());
    if (save) SaveVolumes();
}

// --- a channel ---
void SoundManager::Channel::Stop() {
    if (player) player->Stop();
    player = nullptr;
    state = State::Stopped;
}
void SoundManager::Channel::Used() {
    // A channel that is already fading out is left to finish its fade.
    if (Valid()) Stop();
}
void SoundManager::Channel::SetVolume(float v) {
    if (state == State::Virtual) return;         // stays silent until it is resumed
    // While it waits or fades only the field changes, and Tick scales the fade by it.
    volume = v;
    if (state == State::Playing) player->SetVolume(v);
}
// From the level that it has now. What was not heard yet just stops.
void SoundManager::Channel::FadeOut() {
    if (state == State::ToPlay) return Stop();
    if (state != State::Playing && state != State::FadingIn) return;
    _fadeOutStartTs = Audio::Clock();
    fadeOutDuration = fadeTime;
    // Moves the start back so that the fade goes on from the present level. Half way through the
    // fade in, with a fade out of 4 seconds, it counts as begun 2 seconds ago: 1 - 2/4 is again
    // 0.5.
    if (state == State::FadingIn) _fadeOutStartTs -= (1 - (_fadeOutStartTs - startTs) / fadeInDuration) * fadeOutDuration;
    state = State::FadingOut;
}
void SoundManager::Channel::SetToPlay() {
    startTs = 0;
    state = State::ToPlay;
}
void SoundManager::Channel::SetVirtual() {
    if (!Valid()) return;
    // Until now startTs held only the place in the clip. A resumed channel does not get the clock
    // added in Tick, so it is added here.
    if (state == State::ToPlay) startTs += Audio::Clock();
    volume = 0;
    if (player) player->SetVolume(0);
    state = State::Virtual;
}
void SoundManager::Channel::SetVirtualReplay(float vol) {
    if (state != State::Virtual) return;
    volume = vol;
    state = State::VirtualReplay;
}

void SoundManager::Channel::TryPlay(Clip& clip, double startTime, double delay, double ts) {
    clip.lastTouchedTs = ts;
    // The old player may still run, either silenced or left from the sound that had this channel
    // before.
    if (player) player->Stop();
    player = AudioSource::Create(clip.audioClip, {nullptr, looping, nullptr});
    const bool fades = fadeInDuration > 0;
    player->SetVolume(fades ? 0 : volume);
    // A loop may have gone round many times unheard: 130 seconds into a clip of 60 is its second
    // 10.
    player->Play(std::fmod(startTime, clip.audioClip->Length()), delay);
    state = fades ? State::FadingIn : State::Playing;
}

void SoundManager::Channel::Tick(std::map<std::string, Clip>& clips, double ts) {
    if (state == State::ToPlay || state == State::VirtualReplay) {
        const auto clip = clips.find(clipId);
        if (clip == clips.end()) return Stop();
        const bool begins = state == State::ToPlay;
        if (begins) startTs += ts;
        const double elapsed = ts - startTs;
        // A single sound whose time ran out while it was silent has nothing left to resume.
        if (!begins && !looping && elapsed >= clip->second.audioClip->Length()) return Stop();
        return TryPlay(clip->second, elapsed, begins ? playDelay : 0, ts);
    }
    if (state == State::Stopped || state == State::Virtual) return;
    if (!player->Playing()) return Stop();
    if (state == State::FadingOut) {
        const double faded = ts - _fadeOutStartTs;
        // Comes before the division, so a fade of 0 seconds stops at once.
        if (faded >= fadeOutDuration) return Stop();
        player->SetVolume(static_cast<float>(1 - faded / fadeOutDuration) * volume);
    } else if (state == State::FadingIn) {
        const double elapsed = ts - startTs;
        player->SetVolume(elapsed < fadeInDuration ? static_cast<float>(elapsed / fadeInDuration) * volume : volume);
        if (elapsed >= fadeInDuration) state = State::Playing;
    }
}
