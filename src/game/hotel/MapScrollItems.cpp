/*
 * Moves decorations along with a scroll view's content and brings them round when they pass an
 * end. InitData sets the ends and the first distance, OnFrame adds that distance to the content's
 * place, and Wrap shifts what has run out. Nothing moves before InitData, or while HouseMapMenu
 * keeps EnableScrollItemsScroll off.
 */
#include "game/hotel/MapScrollItems.h"

#include <cmath>

#include "engine/Controls.h"
#include "engine/Random.h"
#include "game/hotel/HouseMapMenu.h"

void MapScrollItems::Fields(FieldVisitor& field) {
    field("ScrollPad", ScrollPad);
    field("isHorizontalMove", isHorizontalMove);
    field("LeftSelfSizeTransform", LeftSelfSizeTransform);
    field("RightSelfSizeTransform", RightSelfSizeTransform);
    field("LeftTransformPos", LeftTransformPos);
    field("RightTransformPos", RightTransformPos);
    field("CenterPos", CenterPos);
}

void MapScrollItems::InitData() {
    if (IsInit) return;
    IsInit = true;
    CalculateTransformPos();
    RefreshKeepDistance();
}
void MapScrollItems::RefreshKeepDistance() { keepDistance = Object().LocalPosition() - ScrollPad->content->LocalPosition(); }

void MapScrollItems::CalculateTransformPos() {
    // If either factor is about 0, the ends loaded through Fields stay. Otherwise a size of 100,
    // factors of 5 and a centre of 0 give -500 and 500.
    if (std::abs(LeftSelfSizeTransform) < 0.01f || std::abs(RightSelfSizeTransform) < 0.01f) return;
    const float size = isHorizontalMove ? Object().Size().x : Object().Size().y, centre = isHorizontalMove ? CenterPos.x : CenterPos.y;
    LeftTransformPos = centre - LeftSelfSizeTransform * size;
    RightTransformPos = centre + RightSelfSizeTransform * size;
}

void MapScrollItems::OnFrame() {
    if (!IsInit || !HouseMapMenu::EnableScrollItemsScroll) return;
    Object().SetLocalPosition(ScrollPad->content->LocalPosition() + keepDistance);
    Wrap();
}

// What it has run past the one end is carried over to the other: the way stays smooth.
void MapScrollItems::Wrap() {
    Vec2 place = Object().LocalPosition();
    float& along = isHorizontalMove ? place.x : place.y;
    const bool goRight = along < LeftTransformPos;
    if (!goRight && along <= RightTransformPos) return;
    // With ends at -500 and 500, a place of -510 becomes 490, so the overshoot of 10 is kept. The
    // distance must be measured again afterwards, or the next frame would put the item back.
    along += (goRight ? 1.0f : -1.0f) * (RightTransformPos - LeftTransformPos);
    Object().SetLocalPosition(place);
    RefreshKeepDistance();
    RefreshResource(goRight);
}

void CommonScrollItem::Fields(FieldVisitor& field) {
    MapScrollItems::Fields(field);
    field("ScrollItemType", ScrollItemType);
    field("rescoures", rescoures);
}
void CommonScrollItem::InitData() {
    MapScrollItems::InitData();
    RefreshResource(false);
}
void CommonScrollItem::RefreshResource(bool) {
    if (ScrollItemType != CommonScrollItemType::Random || rescoures.empty()) return;
    Need<Image>("").SetSprite(Random::Any(rescoures));
}
