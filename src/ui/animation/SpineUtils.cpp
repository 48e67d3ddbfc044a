#include "ui/animation/SpineUtils.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "engine/Random.h"
#include "game/cathouse/CatHouseLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Log.h"

namespace {
void DressSoon(SkeletonGraphic& graphic, int catID) {
    const PlayerCatsData* cats = FindData<PlayerCatsData>();
    if (!cats || !cats->CatSkins.contains(catID)) return;
    // Callers still choose a skin and build the figure again after this: clothes go on last.
    TimeUtils::GetInstance().AddOnceInterval(&graphic, [&graphic, catID] {
        if (PlayerCatsData* now = FindData<PlayerCatsData>()) now->CatDress(graphic, catID);
    }, 0);
}
}  // namespace

void SpineUtils::PlayAnim(Figure* skeleton, int trackIndex, const std::string& animName, bool loop) {
    if (skeleton) skeleton->Play(trackIndex, animName, loop);
}

void SpineUtils::PlayAnimWithComplateCall(Figure* skeleton, const Owner& owner, int trackIndex, const std::string& animName, bool loop,
                                          std::function<void()> action) {
    if (!skeleton) return;
    skeleton->Play(trackIndex, animName, loop);
    skeleton->complete.Once(owner, std::move(action));
}

void SpineUtils::PlayAnimMulitTimeWithComplateCall(Ref<SkeletonGraphic> skeleton, const Owner& owner, int trackIndex, const std::string& animName, int times,
                                                   std::function<void()> action) {
    if (times <= 0) {
        if (action) action();
        return;
    }
    PlayAnimWithComplateCall(skeleton.Get(), owner, trackIndex, animName, false, [=, action = std::move(action)] {
        PlayAnimMulitTimeWithComplateCall(skeleton, owner, trackIndex, animName, times - 1, action);
    });
}

void SpineUtils::SetRandomSkin(Figure& Effect) {
    if (!Effect.skeleton) return;
    const auto& skins = Figures::Skins(*Effect.skeleton);
    Effect.startSkin = skins.size() > 1 ? skins[static_cast<std::size_t>(Random::Range(1, static_cast<int>(skins.size())))] : "default";
    Effect.Rebuild();
}

void SpineUtils::SetSkinName(Figure& skg_cat, bool needFace2) { skg_cat.startSkin = needFace2 ? "Face_1_2" : "Face_1_1"; }
void SpineUtils::SetInitialSkinName(Figure& skg_cat, int catId, bool useFace2) { SetSkinName(skg_cat, useFace2 && CatHouseLoader::IsRedBean(catId)); }
void SpineUtils::SetInitialSkinNameByScale(SkeletonGraphic& skg_cat, int catId) { SetInitialSkinName(skg_cat, catId, skg_cat.Object().LocalScale().x < 0); }
void SpineUtils::SetInitialSkinNameByFlip(Figure& skg_cat, int catId) { SetInitialSkinName(skg_cat, catId, skg_cat.startFlip); }

bool SpineUtils::Change_part(Figure& view, int skinIndex, int catSkin) {
    const std::string slot = [&] {
        switch (catSkin) {
            case 1: return "Dec_Earring";
            case 2: return "Dec_Eye";
            case 3: return "Dec_Face";
            case 4: return "Dec_Back";
            case 5: return "Dec_Neck";
            case 6: return "Dec_Tail";
            case 101: return "Dec_Hair";
            case 103: return "Dec_Hand";
            case 106: return "Dec_MaoLeft_1";
            case 206: return "Dec_MaoRight_1";
            default: return "Dec_Hat";
        }
    }();
    if (skinIndex == 0) {
        view.SetAttachment(slot, "");
        return true;
    }
    if (view.SetAttachment(slot, slot + "_" + std::to_string(skinIndex)) || (skinIndex == 1 && view.SetAttachment(slot, slot))) return true;
    Log::Warning("找不到皮肤Id=" + std::to_string(skinIndex));
    return false;
}

float CommonUtils::GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName) { return graphic.Length(aniName); }

void CommonUtils::SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress) {
    graphic.skeleton = ResManager::GetSpines(SpineResType::CatSpine, catID);
    graphic.startSkin = "Face_1_1";
    graphic.Rebuild();
    if (SetDress) DressSoon(graphic, catID);
}

void CommonUtils::DoClearSpineAniState(SkeletonGraphic& graphic, int catID) {
    graphic.SetSlotsToSetupPose();
    graphic.ClearTracks();
    if (catID != -1) DressSoon(graphic, catID);
}

std::vector<std::string> CommonUtils::LoadCatUnLockAni(int catID) {
    static constexpr std::pair<int, const char*> known[] = {
        {0, "Bored"},  {0, "Idle_1"}, {0, "Idle_2"}, {0, "Shit_1"},    {0, "Shit_2"}, {1, "Spy"},    {2, "Eat_1"}, {2, "Eat_2"},  {3, "Rest_1"},
        {3, "Rest_2"}, {4, "Idle_3"}, {5, "Contact_2"}, {6, "Dese"}, {7, "Play_2"}, {8, "Lie"}, {9, "Play_1"}, {10, "Walk_Stand2"}};
    const PlayerCatsData* cats = FindData<PlayerCatsData>();
    const int closeness = cats ? cats->GetCatTempData(catID).closenessLv : 0;
    std::vector<std::string> names;
    for (const auto& [level, name] : known)
        if (level <= closeness) names.emplace_back(name);
    return names;
}
