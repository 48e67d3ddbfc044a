// What screens do to their elements all the time.
#pragma once
#include <functional>
#include <string>

#include "data/ResType.h"
#include "engine/GameObject.h"
#include "engine/Sprite.h"

class CanvasGroup;
class Image;
class ScrollView;

namespace CommonUtils {
// The element stays where it is on the screen.
void SetPivot(GameObject& element, Vec2 pivot);
void SetPivotUnMove(Vec2 worldPoint, GameObject& element);  // the pivot goes to that point
Vec2 Clear_Pivot_Offset(const GameObject& element);         // the middle, in the world

void SetCanvasFade(GameObject& element, float fade);
void SetCanvasInteract(GameObject& element, bool flag);
void SetCanvasShow(GameObject& element, bool show);         // seen, usable and in the way, or none of it
void Show(CanvasGroup& group, bool show);                   // the same

// A speech bubble as large as its text: one line up to 11 characters, else lines of 220 units. The label is its child "Text", the
// ground "BG_1".
void SetTextSize(GameObject& bubble, const std::string& talkStr);

// Scrolls where it is longer than its window; a short one stands in the middle.
void SetScrollText(ScrollView& view, const std::string& text);
// A row that scrolls sideways is as wide as what it holds, and at least as its window; it begins at its start.
void SetScrollRow(ScrollView& view);

void SetSprite(GameObject& element, SpritePtr sprite);      // an element without an image is logged
void SetSprite(GameObject& element, ResType type, const std::string& key);
void SetSprite(Image& image, ResType type, const std::string& key);
inline void SetSprite(Image& image, ResType type, int key) { SetSprite(image, type, std::to_string(key)); }

// An element against the screen: the canvas is at least as large as the design on both axes (see ScreenFit). An axis that is not
// chosen stays.
void SetSizeWithScale(GameObject& element, bool width, bool height);           // its scale, times each axis' own
void UnSetSizeWithScale(GameObject& element, bool width, bool height);
void SetScaleWithWidthScale(GameObject& element, bool width, bool height);     // its scale becomes the factor
void UnSetScaleWithWidthScale(GameObject& element, bool width, bool height);
void SetScaleWithHeightScale(GameObject& element, bool width, bool height);
void UnSetScaleWithHeightScale(GameObject& element, bool width, bool height);
void SetScaleWithScalePower(GameObject& element, bool width, bool height);
void UnSetScaleWithScalePower(GameObject& element, bool width, bool height);
void SetSizeWithWidthScale(GameObject& element, bool width, bool height);      // its size, times the factor
void UnSetSizeWithWidthScale(GameObject& element, bool width, bool height);
void SetSizeWithHeightScale(GameObject& element, bool width, bool height);
void UnSetSizeWithHeightScale(GameObject& element, bool width, bool height);
void SetSizeWithScalePower(GameObject& element, bool width, bool height);
void UnSetSizeWithScalePower(GameObject& element, bool width, bool height);
void SetSizeWithBase(GameObject& element, Vec2 baseSize, bool width, bool height);  // its size, as that canvas is to the design
void SetSizeWithBase(GameObject& element, const GameObject& base, bool width, bool height);  // as large as the other looks
}  // namespace CommonUtils
