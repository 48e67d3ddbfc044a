/*
 * Sizes and places elements after another one, each component at its own moment: on start, on
 * resize, in a layout pass or late in each frame. The two that lie exactly over a source share
 * PutOver, which works through world space because source and follower may hang under different
 * parents. The layout variants adjust ContentFit, and the board trades its own height against the
 * free room in its list.
 */
#include "ui/fitting/SizeFollowers.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Text.h"

void FitSizeBg::Fields(FieldVisitor& field) {
    field("fitParent", fitParent);
    field("imageSize", imageSize);
    field("posFitGroup", posFitGroup);
    field("scaleFitGroup", scaleFitGroup);
}
void FitSizeBg::Refresh() {
    const GameObject* target = Object().Parent();
    for (const GameObject* above = target; above && !fitParent; above = above->Parent())
        if (above->Get<Canvas>()) target = above;  // the outermost: a menu that was lifted has one of its own
    if (!target || imageSize.x <= 0 || imageSize.y <= 0) return;
    if (!fitParent) Object().SetSize(imageSize);
    // The larger ratio covers both axes: a 1280 x 576 target and a 1024 x 1024 image give
    // max(1.25, 0.5625) = 1.25, so the image stands out above and below.
    const float scale = std::max(target->Size().x / imageSize.x, target->Size().y / imageSize.y);
    Object().SetLocalScale(scale);
    // Read only once, before the first scaling; later calls multiply these design places again and
    // not the already scaled ones.
    if (places.empty())
        for (const auto& element : posFitGroup) places.push_back(element->LocalPosition());
    for (std::size_t i = 0; i < posFitGroup.size(); ++i) posFitGroup[i]->SetLocalPosition(places[i] * scale);
    for (const auto& element : scaleFitGroup) element->SetLocalScale(scale);
}

void FitSizeWithObj::OnResize() {
    for (const auto& element : fitObj)
        if (element) element->SetSize(Object().Size());
}

// Whatever is scaled, turned or mirrored between them.
static void PutOver(GameObject& element, const GameObject& source) {
    // Leads from the source's own space into that of the element's parent, where scale, rotation
    // and position are set.
    const Affine way = element.Parent() ? element.Parent()->ToWorld().Inverse() * source.ToWorld() : source.ToWorld();
    const Rect rect = source.GetRect();
    element.SetSize(rect.Size());
    const float across = Vec2{way.a, way.b}.Length();
    // The determinant carries the mirroring into the y scale: a = -1, d = 1 gives the scale (1,
    // -1) and a turn of 180 degrees, which together flip x alone.
    element.SetLocalScale({across, across > 0 ? (way.a * way.d - way.b * way.c) / across : 0});
    element.SetRotation(std::atan2(way.b, way.a) * 57.29578f);
    // The element keeps its own pivot, so the matching point of the source's rectangle is what
    // gets mapped.
    element.SetLocalPosition(way(Vec2{rect.x, rect.y} + element.Pivot() * rect.Size()));
}

void AutoSetMaskImg::OnPoiChange() {
    if (sourceNode) PutOver(Object(), *sourceNode);
}

GameObject* AuthSetObjSizeWithCloneObj::cloneNode() {
    // A copy of an earlier source goes first; its reference then reads as empty, so the same call
    // makes the new one.
    if (_cloneNode && (!sourceNode || copied != sourceNode)) _cloneNode->DestroyNow();
    if (!sourceNode) return nullptr;
    if (!_cloneNode) {
        copied = sourceNode;
        _cloneNode = &GameObject::Clone(*sourceNode, &Object());
        _cloneNode->name = sourceNode->name + "_Clone";
    }
    PutOver(*_cloneNode, *sourceNode);
    return _cloneNode.Get();
}

void AutoSetContentSizeFitter::Fields(FieldVisitor& field) {
    ContentFit::Fields(field);
    field("baseWidth", baseWidth);
    field("openFitterChildrenCount", openFitterChildrenCount);
}
void AutoSetContentSizeFitter::Arrange() {
    // With the default of 4, a fifth child switches to the preferred width; four or fewer get
    // baseWidth.
    const bool fits = Object().ChildCount() > openFitterChildrenCount;
    horizontal = fits ? Mode::Preferred : Mode::Free;
    if (!fits) Object().SetSize({baseWidth, Object().Size().y});
    ContentFit::Arrange();
}

void AutoSetContentSize::OnCreate() {
    // Taken before the base class runs, so that no fitting can get into the design height. It
    // serves as the lower limit: at 80, a text that needs 60 leaves 80, one that needs 120 gets
    // 120.
    maxHeight = Object().Size().y;
    ContentFit::OnCreate();
}
void AutoSetContentSize::Arrange() {
    const float width = Object().Size().x;
    if (const Text* text = Get<Text>(); text && maxHeight > 0) Object().SetSize({width, std::max(maxHeight, text->PreferredHeight(width))});
}

void BoardAsHighAsLists::Fields(FieldVisitor& field) {
    field("lists", lists);
    field("least", least);
}
void BoardAsHighAsLists::OnEnable() {
    isNew_ = true;
    screen_ = Screen::CanvasSize();
}
void BoardAsHighAsLists::OnLateFrame() {
    if (screen_ != Screen::CanvasSize()) return OnEnable();  // by the next frame the lists have taken their new size
    const auto shown = std::ranges::find_if(lists, [](const auto& list) { return list && list->Object().ActiveInHierarchy(); });
    if (shown == lists.end()) return;
    const float room = (*shown)->viewport->Size().y - (*shown)->content->Size().y;
    // Size plus saved_ is the full template height, however much is saved now. At 600 with least
    // 320, at most 280 can go.
    const float most = std::max(0.0f, Object().Size().y + saved_ - least);
    // Free room in the list is saved, missing room is given back. Only the first pass after
    // opening may raise saved_; afterwards its present value is the ceiling, so the board cannot
    // shrink.
    const float wanted = std::clamp(saved_ + room, 0.0f, std::min(most, isNew_ ? most : saved_));
    isNew_ = false;
    if (wanted == saved_) return;
    Object().SetSize({Object().Size().x, Object().Size().y + saved_ - wanted});
    saved_ = wanted;
}
