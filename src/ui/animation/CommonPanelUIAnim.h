// The house entrance of every overlay menu.
#pragma once
#include <functional>

#include "engine/Tween.h"

namespace CommonPanelUIAnim {
// The menu's child "Board" drops in from above and lands with a squash and a wobble, in real time; then `onComplete`. Without a
// board it is called at once.
Sequence DOCommonShow(GameObject& menu, const Owner& owner, std::function<void()> onComplete);
// Slides every group below the element in or out; a speed of 0 keeps each group's own.
void DOUIShowOrHide(GameObject& element, bool isShow, float speed = 0);
}  // namespace CommonPanelUIAnim
