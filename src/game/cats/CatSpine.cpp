/*
 * Sets up cats' figures: skeleton, face, clothes and the flat look of an unknown cat, and lists
 * the animations open to the player. The face setters only store a start skin and leave the
 * rebuild to the caller, while SetCatSpine rebuilds by itself. Clothes come from the player's cat
 * data.
 */
#include "game/cats/CatSpine.h"

#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "data/ResManager.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"

namespace {
bool Dress(SkeletonGraphic& graphic, int catID) {
    const PlayerCatsData* cats = FindData<PlayerCatsData>();
    // Without player data or an entry for this cat nothing is put on, and false tells SetCatSpine
    // not to schedule a second dressing.
    if (!cats || !cats->CatSkins.contains(catID)) return false;
    cats->CatDress(graphic, catID);
    return true;
}
}  // namespace

void SpineUtils::SetSkinName(Figure& skg_cat, bool needFace2) { skg_cat.startSkin = needFace2 ? "Face_1_2" : "Face_1_1"; }
// Both must hold: other cats keep Face_1_1 even when mirrored.
void SpineUtils::SetInitialSkinName(Figure& skg_cat, int catId, bool useFace2) { SetSkinName(skg_cat, useFace2 && CatsInfoLoader::IsRedBean(catId)); }
// A negative x scale means that the figure is mirrored.
void SpineUtils::SetInitialSkinNameByScale(SkeletonGraphic& skg_cat, int catId) { SetInitialSkinName(skg_cat, catId, skg_cat.Object().LocalScale().x < 0); }
void SpineUtils::SetInitialSkinNameByFlip(Figure& skg_cat, int catId) { SetInitialSkinName(skg_cat, catId, skg_cat.startFlip); }

void CommonUtils::SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress) {
    graphic.skeleton = ResManager::GetSpines(SpineResType::CatSpine, catID);
    // Also clears a face left from an earlier cat. It has to be set before Rebuild to show.
    graphic.startSkin = "Face_1_1";
    graphic.Rebuild();
    // Callers still choose a skin and build the figure again after this: then its clothes go on once more.
    if (SetDress && Dress(graphic, catID)) TimeUtils::GetInstance().AddOnceInterval(&graphic, [&graphic, catID] { Dress(graphic, catID); }, 0);
}

void CommonUtils::SetUnknownCat(Graphic& cat, Color tone, float unknown) {
    // An Image gets the Figure material before the fill values are set on it; other graphics keep
    // their own.
    if (dynamic_cast<Image*>(&cat)) cat.material = Material("Figure");
    cat.material.Set("_FillColor", tone).Set("_FillPhase", unknown);
}

void CommonUtils::DoClearSpineAniState(SkeletonGraphic& graphic, int catID) {
    graphic.SetSlotsToSetupPose();
    graphic.ClearTracks();
    // Clothes go on last, because the reset to the setup pose can undo them. -1 means there is no
    // cat to dress.
    if (catID != -1) Dress(graphic, catID);
}

std::vector<std::string> CommonUtils::LoadCatUnLockAni(int catID) {
    static constexpr std::pair<int, const char*> known[] = {
        {0, "Bored"},  {0, "Idle_1"}, {0, "Idle_2"}, {0, "Shit_1"},    {0, "Shit_2"}, {1, "Spy"},    {2, "Eat_1"}, {2, "Eat_2"},  {3, "Rest_1"},
        {3, "Rest_2"}, {4, "Idle_3"}, {5, "Contact_2"}, {6, "Dese"}, {7, "Play_2"}, {8, "Lie"}, {9, "Play_1"}, {10, "Walk_Stand2"}};
    const PlayerCatsData* cats = FindData<PlayerCatsData>();
    // Missing player data counts as closeness 0, which leaves the first five names.
    const int closeness = cats ? cats->GetCatTempData(catID).closenessLv : 0;
    std::vector<std::string> names;
    // Levels add up: closeness 2 gives the five names of level 0, "Spy" and both "Eat" ones.
    for (const auto& [level, name] : known)
        if (level <= closeness) names.emplace_back(name);
    return names;
}
