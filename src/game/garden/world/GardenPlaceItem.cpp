/*
 * Shows, tints and removes the object of a thing in the world, and manages the slot lists that own
 * such things. A slot's place in its list gives the index of its saved record. Remove therefore
 * empties a slot and never shortens the list, so the other things keep their index.
 */
#include "game/garden/world/GardenPlaceItem.h"

#include <algorithm>

#include "ui/animation/CommonAnimation.h"

void PlaceItem::Switch2Image(bool isImage) {
    Spr().SetActive(isImage);
    if (SkeletonRenderer* figure = Figure()) figure->SetActive(!isImage);
}
void PlaceItem::SetLight(Color color, bool night) {
    // A lamp ignores the tint and takes over only its alpha.
    if (isLamp) color = Color().WithAlpha(color.a);
    if (SkeletonRenderer* figure = Figure()) figure->color = color;
    Spr().color = color;
    object->Need("offset/glow").SetActive(isLamp && night);
}
void PlaceItem::Show() {
    object->SetLocalPosition(pos.Point() + (flip ? flippedOffset : offset));
    object->SetLocalScale(Vec2{flip ? -1.0f : 1.0f, 1});
    object->SetActive(true);
}
void PlaceItem::DestroyObj() {
    if (!object) return;
    // The callback holds its own reference, as the PlaceItem may be gone before the animation
    // ends.
    CommonAnimation::DoHideAni(Body(), {object.Get(), [gone = object] { gone->Destroy(); }});
}

namespace GardenPlaceListConfig {
int ActiveAmount(const Slots& slots) {
    return static_cast<int>(std::count_if(slots.begin(), slots.end(), [](const PlaceItemPtr& item) { return item != nullptr; }));
}
PlaceItem* Add(Slots& slots, PlaceItemPtr item) {
    const auto free = std::find(slots.begin(), slots.end(), nullptr);
    if (free == slots.end()) return nullptr;
    *free = std::move(item);
    return free->get();
}
void Remove(Slots& slots, const PlaceItem& item) {
    const auto found = std::find_if(slots.begin(), slots.end(), [&](const PlaceItemPtr& one) { return one.get() == &item; });
    if (found != slots.end()) found->reset();
}
PlaceDataList Copy(const Slots& slots, bool isConst) {
    PlaceDataList records;
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (slots[i]) records.push_back(slots[i]->Data(static_cast<int>(i) + (isConst ? ServerPlaceData::firstConst : 0)));
    return records;
}
}  // namespace GardenPlaceListConfig
