/*
 * Keeps a moving band filled: each frame Supply adds an item behind the last one on every axis
 * that moves, then all active items advance and Retire switches off those that have left. Retired
 * items stay in the list, and FreeItem reuses them before it clones another. OnStart provides the
 * first item; while the list is empty, OnFrame does nothing.
 */
#include "ui/lists/CommonRollObjUtil.h"

#include "engine/Time.h"
#include "lib/Log.h"

namespace {
Rect Edges(const GameObject& item) {  // in the band's space; one that is mirrored too
    const Vec2 middle = item.ToParent()(item.GetRect().Center()), size = item.Size();
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}
float Low(const Rect& rect, bool upright) { return upright ? rect.y : rect.x; }
float High(const Rect& rect, bool upright) { return upright ? rect.Top() : rect.Right(); }
}  // namespace

void CommonRollObjUtil::Fields(FieldVisitor& field) {
    field("xRollSpeed", speed.x);
    field("yRollSpeed", speed.y);
    field("xSpacing", spacing.x);
    field("ySpacing", spacing.y);
    field("preCheckX", preCheck.x);
    field("preCheckY", preCheck.y);
    field("isPlay", isPlay);
}
void CommonRollObjUtil::OnStart() {
    // Both early returns leave the list empty, which keeps OnFrame idle.
    if (speed == Vec2{}) return Log::Error("未设置循环方向！");
    if (Object().ChildCount() == 0) return Log::Error("没有找到循环对象！");
    allRollObjList = {&Object().Child(0)};
    allRollObjList.front()->SetActive(true);
}

void CommonRollObjUtil::OnFrame() {
    if (allRollObjList.empty() || !isPlay) return;
    if (speed.x != 0) Supply(false);
    if (speed.y != 0) Supply(true);
    for (const auto& item : allRollObjList) {
        if (!item->ActiveSelf()) continue;
        item->SetLocalPosition(item->LocalPosition() + speed * Time::Delta());
        Retire(*item);
    }
}

// Puts an item behind the last one before a gap opens there.
void CommonRollObjUtil::Supply(bool upright) {
    const bool rising = (upright ? speed.y : speed.x) > 0;
    // How far an item reaches back against the movement; negating the low edge lets one comparison
    // serve both directions.
    const auto behind = [&](const GameObject& item) { return rising ? -Low(Edges(item), upright) : High(Edges(item), upright); };
    const GameObject* last = nullptr;
    for (const auto& item : allRollObjList)
        if (item->ActiveSelf() && (!last || behind(*item) > behind(*last))) last = item.Get();
    const Rect band = Object().GetRect();
    // Added to the coordinate of the edge, whatever the direction: with the band's right edge at
    // 500 and a lead of 100, a band moving left is supplied once its last item ends below 600. For
    // a band moving right or up, a negative lead is the one that supplies early.
    const float lead = upright ? preCheck.y : preCheck.x;
    if (!last || behind(*last) >= (rising ? -Low(band, upright) - lead : High(band, upright) + lead)) return;
    // Spacing keeps its sign too: a 200 wide item with spacing 20 shifts by 220 when moving left,
    // but by -180 when moving right, where a gap takes a negative spacing.
    const float size = upright ? last->Size().y : last->Size().x, shift = (rising ? -size : size) + (upright ? spacing.y : spacing.x);
    const Vec2 place = last->LocalPosition() + (upright ? Vec2{0, shift} : Vec2{shift, 0});
    GameObject& item = FreeItem();
    item.SetLocalPosition(place);
    item.SetActive(true);
}
GameObject& CommonRollObjUtil::FreeItem() {
    for (const auto& item : allRollObjList)
        if (!item->ActiveSelf()) return *item;
    allRollObjList.emplace_back(&GameObject::Clone(*allRollObjList.front(), &Object()));
    return *allRollObjList.back();
}

void CommonRollObjUtil::Retire(GameObject& item) const {
    const Rect band = Object().GetRect(), edges = Edges(item);
    const auto left = [&](float way, bool upright) {
        // Only the edge towards which the band moves counts, so an item still waiting outside the
        // entry edge stays on.
        return way > 0 ? Low(edges, upright) > High(band, upright) : way < 0 && High(edges, upright) < Low(band, upright);
    };
    if (left(speed.x, false) || left(speed.y, true)) item.SetActive(false);
}
