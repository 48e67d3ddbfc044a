// What the hotel's cats do by themselves. The closer a cat is to the player, the more it shows.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Figure.h"

namespace AnimationController {
std::vector<std::string> PatrolDotAnims(int closeness);
// One of them, `loopTime` times more than once.
void SetIndoorPatrolCatAnim(SkeletonGraphic& cat, const Owner& owner, int catId, int loopTime, std::function<void()> completeCall);
void SetInteractingAnim(Figure& cat);         // it is touched: one that still enjoys the last time goes on with that
}  // namespace AnimationController
