// Short ways to play animated figures, and which face a cat shows.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Figure.h"
#include "game/cats/CatSpine.h"

namespace SpineUtils {
// Nothing happens without a figure, and `action` never runs.
void PlayAnim(Figure* skeleton, int trackIndex, const std::string& animName, bool loop);
void PlayAnimWithComplateCall(Figure* skeleton, const Owner& owner, int trackIndex, const std::string& animName, bool loop, std::function<void()> action);
void PlayAnimMulitTimeWithComplateCall(Ref<SkeletonGraphic> skeleton, const Owner& owner, int trackIndex, const std::string& animName, int times,
                                       std::function<void()> action);

void SetRandomSkin(Figure& Effect);  // any but the first, at once

// These count from the next Rebuild on. A red-bean cat has a face of its own for when it is mirrored.
void SetSkinName(Figure& skg_cat, bool needFace2);
void SetInitialSkinName(Figure& skg_cat, int catId, bool useFace2);
void SetInitialSkinNameByScale(SkeletonGraphic& skg_cat, int catId);
void SetInitialSkinNameByFlip(Figure& skg_cat, int catId);

// Puts the piece of that number on a part of the body, 0 takes it off. False, and a warning, when there is none.
bool Change_part(Figure& view, int skinIndex, int catSkin);
}  // namespace SpineUtils

namespace CommonUtils {
float GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName);  // seconds; throws for a name that the figure lacks
void SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress);               // the cat from scratch; its clothes come with the next tick
void DoClearSpineAniState(SkeletonGraphic& graphic, int catID = -1);                // nothing plays; a cat keeps its clothes
std::vector<std::string> LoadCatUnLockAni(int catID);                               // what a cat does for a player it is that close to
}  // namespace CommonUtils
