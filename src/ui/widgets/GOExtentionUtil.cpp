/*
 * Collects objects below a given one, finds the root above it, and passes sounds to the object's
 * FMODSoundPlayer. AddMusicOnGO creates that player if need be; the two play functions only look
 * for it, so it has to be called first.
 */
#include "ui/widgets/GOExtentionUtil.h"

#include "data/FMODSoundPlayer.h"
#include "lib/Log.h"

namespace {
// The member pointer picks the way to play, so both callers share the lookup and the warning.
void Play(const GameObject& obj, const std::string& musicName, void (FMODSoundPlayer::*play)(const std::string&)) {
    if (auto* player = obj.Get<FMODSoundPlayer>()) (player->*play)(musicName);
    else Log::Warning("播放器丢失");
}
}  // namespace

std::vector<GameObject*> GOExtentionUtil::GetAllChildCollection(const GameObject& obj) {
    std::vector<GameObject*> all;
    obj.Walk([&](GameObject& node) {
        if (&node != &obj) all.push_back(&node);
    });
    return all;
}

std::vector<GameObject*> GOExtentionUtil::FindGameObjectsWithTagRecursive(const GameObject& obj, const std::string& tag) {
    std::vector<GameObject*> found;
    for (GameObject* child : obj.Children()) {
        // Results from below go in before the child itself: a tagged child with a tagged
        // grandchild gives the grandchild first. The starting object is not tested.
        for (GameObject* below : FindGameObjectsWithTagRecursive(*child, tag)) found.push_back(below);
        if (child->tag == tag) found.push_back(child);
    }
    return found;
}

GameObject& GOExtentionUtil::GetRootParent(GameObject& obj) { return obj.Parent() ? GetRootParent(*obj.Parent()) : obj; }

void GOExtentionUtil::AddMusicOnGO(GameObject& obj, const std::vector<std::string>& musicPath) { obj.GetOrAdd<FMODSoundPlayer>().Init(musicPath); }
void GOExtentionUtil::PlayMusicOnGameObject(GameObject& obj, const std::string& musicName) { Play(obj, musicName, &FMODSoundPlayer::PlaySound); }
void GOExtentionUtil::PlayOneShotOnGameObject(GameObject& obj, const std::string& musicName) { Play(obj, musicName, &FMODSoundPlayer::PlayOneShot); }
