// What screens do to their elements all the time.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/GameObject.h"
#include "engine/Sprite.h"

class CanvasGroup;
class Image;
class SkeletonGraphic;

namespace CommonUtils {
// The element stays where it is on the screen.
void SetPivot(GameObject& element, Vec2 pivot);
void SetPivotUnMove(Vec2 worldPoint, GameObject& element);  // the pivot goes to that point
Vec2 Clear_Pivot_Offset(const GameObject& element);         // the middle, in the world

void SetCanvasFade(GameObject& element, float fade);
void SetCanvasInteract(GameObject& element, bool flag);
void SetCanvasShow(GameObject& element, bool show);         // seen, usable and in the way, or none of it

// A speech bubble as large as its text: one line up to 11 characters, else lines of 220 units. The label is its child "Text", the
// ground "BG_1".
void SetTextSize(GameObject& bubble, const std::string& talkStr);

void SetSprite(GameObject& element, SpritePtr sprite);      // an element without an image is logged

float GetSpineAniTime(const SkeletonGraphic& graphic, const std::string& aniName);  // seconds; throws for a name that the figure lacks
void SetCatSpine(SkeletonGraphic& graphic, int catID, bool SetDress);               // the cat from scratch; its clothes come with the next tick
void DoClearSpineAniState(SkeletonGraphic& graphic, int catID = -1);                // nothing plays; a cat keeps its clothes
std::vector<std::string> LoadCatUnLockAni(int catID);                               // what a cat does for a player it is that close to
}  // namespace CommonUtils
