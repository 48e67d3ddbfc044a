/*
 * Drags a scroll view's content with the pointer. OnBeginDrag stores the start and the picture's
 * edges as seen from the viewport, and each OnDrag measures from there, so no error adds up.
 */
#include "game/hotel/RoomScrollUtil.h"

void RoomScrollUtil::OnBeginDrag(const PointerEvent&) {
    start_ = content->AnchoredPosition();
    const Affine seen = viewport->ToWorld().Inverse() * content->ToWorld();
    const Rect all = content->GetRect();
    picture_ = {seen({0, all.y}).y, seen({0, all.Top()}).y};
}
void RoomScrollUtil::OnDrag(const PointerEvent& event) {
    const Vec2 way = viewport->ToWorld().Inverse().Direction(event.world - event.pressWorld);
    const Rect window = viewport->GetRect();
    const float back = vertical ? CalculateOffset(way.y, {window.y, window.Top()}, picture_) : 0;
    content->SetAnchoredPosition(start_ + Vec2{horizontal ? way.x : 0, vertical ? way.y + back : 0});
}

float RoomScrollUtil::CalculateOffset(float pointerOffset, Edges view, Edges picture) {
    constexpr float part = 1.0f / 3, above = 80, below = 345;  // the ends are soft: a third of the picture counts
    // With the window's upper edge at 500 and the picture's at 1800, a pull of -100 gives 600 - 80
    // - 100 = 420; 80 is returned, and the content moves by only -20.
    const float top = pointerOffset + picture.upper * part - above, bottom = pointerOffset + picture.lower * part - below;
    if (view.upper > top) return view.upper - top;
    return view.lower < bottom ? view.lower - bottom : 0;
}
