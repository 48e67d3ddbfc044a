// A thing that stands in the world: a decoration, or a fixed place.
#pragma once
#include <memory>
#include <vector>

#include "engine/Figure.h"
#include "engine/World.h"
#include "game/garden/GardenPlaceData.h"

class PlaceItem : public Living {
public:
    int id = 0;                                    // of the decoration; of a fixed place its GardenPlace
    GardenCell pos;
    bool flip = false;
    Ref<GameObject> object;                        // at its cell, mirrored in itself
    Vec2 offset, flippedOffset;                    // of the object from the cell
    bool isLamp = false;

    PlaceItem(int id, GardenCell pos, GameObject& object, bool flip) : id(id), pos(pos), flip(flip), object(&object) {}
    GameObject& Body() const { return object->Child(0); }      // what jumps
    SpriteRenderer& Spr() const { return object->Need<SpriteRenderer>("offset/IMG"); }
    SpriteRenderer& CatHead() const { return object->Need<SpriteRenderer>("offset/catHead"); }
    SkeletonRenderer* Figure() const { return object->Find<SkeletonRenderer>("offset/Figure"); }  // null: a still picture
    void Switch2Image(bool isImage);               // an animated one for a while
    void SetLight(Color color, bool night);        // what is a lamp shines through it
    void Show();                                   // at its cell
    void Hide() { object->SetActive(false); }
    void DestroyObj();                             // shrinks away
    ServerPlaceData Data(int index) const { return {index, id, flip, pos, {}}; }
};
using PlaceItemPtr = std::unique_ptr<PlaceItem>;

// Slots of a fixed number; an empty one holds null.
namespace GardenPlaceListConfig {
using Slots = std::vector<PlaceItemPtr>;
int ActiveAmount(const Slots& slots);
PlaceItem* Add(Slots& slots, PlaceItemPtr item);   // into the first empty slot; null, and the item is gone, when there is none
void Remove(Slots& slots, const PlaceItem& item);
PlaceDataList Copy(const Slots& slots, bool isConst);
}  // namespace GardenPlaceListConfig
