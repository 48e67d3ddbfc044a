// Short ways to play animated figures, and which face a cat shows.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Figure.h"

namespace SpineUtils {
// Nothing happens without a figure, and `action` never runs.
void PlayAnim(Figure* skeleton, int trackIndex, const std::string& animName, bool loop);
void PlayAnimWithComplateCall(Figure* skeleton, const Owner& owner, int trackIndex, const std::string& animName, bool loop, std::function<void()> action);
void PlayAnimMulitTimeWithComplateCall(Ref<SkeletonGraphic> skeleton, const Owner& owner, int trackIndex, const std::string& animName, int times,
                                       std::function<void()> action);

void SetRandomSkin(Figure& Effect);  // any but the first, at once


// Puts the piece of that number on a part of the body, 0 takes it off. False, and a warning, when there is none.
bool Change_part(Figure& view, int skinIndex, int catSkin);
}  // namespace SpineUtils

namespace CommonUtils {
float GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName);  // seconds; throws for a name that the figure lacks
}  // namespace CommonUtils
