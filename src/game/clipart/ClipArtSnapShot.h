// The composed picture, as it lies on this device: for this player alone.
#pragma once
#include <string>
#include <vector>

#include "engine/Geometry.h"
#include "game/clipart/StickerLoader.h"

struct StickerSnapShot {
    StickerType type{};
    int id = 0;              // its place in the list of its kind
    Vec2 position, size;
    float roteZ = 0;         // degrees
    bool flipX = false;
};

namespace ClipArtSnapShot {
void CheckVersion();                                    // one of another version is dropped
void Save(const std::vector<StickerSnapShot>& stickers);  // from the back to the front
std::vector<StickerSnapShot> Read();                    // empty when nothing was kept, or when it is damaged
}  // namespace ClipArtSnapShot
