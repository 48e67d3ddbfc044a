/*
 * Switches edge marks by how far a scroll view's content reaches past its viewport, hands drags
 * that begin on a child to the scroll view above it, and moves a tiled ground round in a loop. The
 * marks share one measure, MoreOn, which a scroll listener asks on movement and ScrollCustomImg
 * asks each frame. ScrollDragHelper puts ScrollDrag on children, which forwards the drag and stops
 * its own graphic from catching rays until the drag ends.
 */
#include "ui/lists/ScrollRectUtils.h"

#include <algorithm>

#include "engine/Time.h"

namespace {
// Whether there is more before and behind what an axis shows.
struct More {
    bool before, behind;
};
// `edge` is the part at each end that counts as having reached it; of a long list no more than a few units.
More MoreOn(float content, float window, float position, float edge) {
    if (content <= window) return {false, false};
    // Content of 1500 in a window of 500 gives min(0.02, 10 / 1000) = 0.01. The return above keeps
    // the divisor above zero.
    edge = std::min(edge, 10 / (content - window));
    return {position >= edge, position <= 1 - edge};
}
More Across(const ScrollView& scroll, float edge) {
    return MoreOn(scroll.content->Size().x, scroll.viewport->Size().x, scroll.Normalized().x, edge);
}
More Upright(const ScrollView& scroll, float edge) {  // before: below
    return MoreOn(scroll.content->Size().y, scroll.viewport->Size().y, scroll.Normalized().y, edge);
}
void Show(const Ref<GameObject>& mark, bool show) {
    if (mark) mark->SetActive(show);
}
}  // namespace

void ScrollRectUtils::SetRectLayout(ScrollView& _sr_RwdItem, bool unFull) {
    const auto mark = [&](const char* name) { return _sr_RwdItem.Find(name); };
    _sr_RwdItem.SetEnabled(!unFull);
    if (unFull) {
        for (const char* name : {"L", "R", "T", "B"}) Show(mark(name), false);
        return;
    }
    _sr_RwdItem.SetNormalized({0, 1});
    SetScrollEvent(_sr_RwdItem, mark("R"), mark("L"), mark("T"), mark("B"));
}

void ScrollRectUtils::SetScrollEvent(ScrollView& scroll, GameObject* right, GameObject* left, GameObject* top, GameObject* bottom) {
    // Show tests each mark at every call, so a side without a mark may be null.
    const auto update = [&scroll, right = Ref(right), left = Ref(left), top = Ref(top), bottom = Ref(bottom)](Vec2) {
        if (scroll.horizontal) {
            const More more = Across(scroll, 0.02f);
            Show(left, more.before);
            Show(right, more.behind);
        }
        if (scroll.vertical) {
            const More more = Upright(scroll, 0.02f);
            Show(bottom, more.before);
            Show(top, more.behind);
        }
    };
    scroll.onScroll.Set(&scroll, update);
    // Sets the marks at once, before the first scroll; the argument is not used.
    update({});
}

void ScrollCustomImg::Fields(FieldVisitor& field) {
    field("leftImg", leftImg);
    field("rightImg", rightImg);
}
void ScrollCustomImg::OnFrame() {
    const ScrollView* scroll = Object().GetInParents<ScrollView>();
    if (!scroll || !scroll->content) return;
    // A view that scrolls both ways is judged by its horizontal axis alone.
    const More more = scroll->horizontal ? Across(*scroll, 0.01f) : Upright(*scroll, 0.01f);
    Show(leftImg, more.before);
    Show(rightImg, more.behind);
}

void ScrollDrag::Pass(const PointerEvent& event) {
    // The search starts at the parent, so the event can't come back to this object through a
    // scroll view of its own.
    const ScrollView* scroll = Object().Parent() ? Object().Parent()->GetInParents<ScrollView>() : nullptr;
    if (scroll) Pointer::Send(scroll->Object(), event);
}
void ScrollDrag::OnBeginDrag(const PointerEvent& event) {
    Pass(event);
    Graphic* graphic = Get<Graphic>();
    // Only a graphic that was catching rays is remembered, so CatchRays never turns on one that
    // was off before the drag.
    if (!graphic || !graphic->raycast) return;
    graphic->raycast = false;
    off = graphic;
}
void ScrollDrag::OnEndDrag(const PointerEvent& event) {
    Pass(event);
    CatchRays();
}
void ScrollDrag::CatchRays() {
    if (off) off->raycast = true;
    off = nullptr;
}

void ScrollDragHelper::OnCreate() {
    // A list that was filled in beforehand wins over the children.
    if (ChildObjectList.empty())
        for (GameObject* child : Object().Children()) ChildObjectList.emplace_back(child);
    for (const auto& child : ChildObjectList) child->GetOrAdd<ScrollDrag>();
}

void DragScrollUtil::OnPointerDown(const PointerEvent& event) {
    ScrollView::OnPointerDown(event);
    if (!event.taken) onPointerDown.Raise(event);
}
void DragScrollUtil::SetTopOrEnd(bool isTop) {
    const float end = isTop ? 0 : 1;
    SetNormalized(horizontal ? Vec2{end, Normalized().y} : Vec2{0, end});
}

void BackgroundScorll::Fields(FieldVisitor& field) {
    field("limit", limit);
    field("speed", speed);
}
void BackgroundScorll::OnFrame() {
    const Vec2 now = Object().AnchoredPosition();
    const float next = now.x + Time::Delta() * speed;
    // Keeps what it overshot, so the tiles don't jerk: with a limit of -100, a next of -101
    // becomes -1.
    Object().SetAnchoredPosition({next <= limit ? next - limit : next, now.y});
}
