#include "ui/GOExtentionUtil.h"

#include "data/FMODSoundPlayer.h"
#include "lib/Log.h"

namespace {
void Play(const GameObject& obj, const std::string& musicName, void (FMODSoundPlayer::*play)(const std::string&)) {
    if (auto* player = obj.Get<FMODSoundPlayer>()) (player->*play)(musicName);
    else Log::Warning("播放器丢失");
}
}  // namespace

void GOExtentionUtil::AddMusicOnGO(GameObject& obj, const std::vector<std::string>& musicPath) { obj.GetOrAdd<FMODSoundPlayer>().Init(musicPath); }
void GOExtentionUtil::PlayMusicOnGameObject(GameObject& obj, const std::string& musicName) { Play(obj, musicName, &FMODSoundPlayer::PlaySound); }
void GOExtentionUtil::PlayOneShotOnGameObject(GameObject& obj, const std::string& musicName) { Play(obj, musicName, &FMODSoundPlayer::PlayOneShot); }
