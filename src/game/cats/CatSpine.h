// Cats' figures: which face one shows, and its clothes.
#pragma once
#include <string>
#include <vector>

#include "engine/Figure.h"

namespace SpineUtils {
// These count from the next Rebuild on. A red-bean cat has a face of its own for when it is mirrored.
void SetSkinName(Figure& skg_cat, bool needFace2);
void SetInitialSkinName(Figure& skg_cat, int catId, bool useFace2);
void SetInitialSkinNameByScale(SkeletonGraphic& skg_cat, int catId);
void SetInitialSkinNameByFlip(Figure& skg_cat, int catId);
}  // namespace SpineUtils

namespace CommonUtils {
void SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress);               // the cat from scratch; its clothes come with the next tick
void SetUnknownCat(Graphic& cat, Color tone, float unknown = 1);                    // one flat shape, until the player knows it; 0: the cat
void DoClearSpineAniState(SkeletonGraphic& graphic, int catID = -1);                // nothing plays; a cat keeps its clothes
std::vector<std::string> LoadCatUnLockAni(int catID);                               // what a cat does for a player it is that close to
}  // namespace CommonUtils
