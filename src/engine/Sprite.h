// A picture that an image can show: a part of a texture, with the borders that stay unstretched.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/Fields.h"
#include "engine/Geometry.h"
#include "engine/Renderer.h"

struct Sprite {
    std::string name;
    Vec2 size;                // canvas units at its native size
    Vec4 border;              // left, bottom, right, top, in units; 0: the whole picture stretches
    Rect uv{0, 0, 1, 1};      // of the texture, y down: x, y is the upper left corner
    TexturePtr texture;
};
using SpritePtr = std::shared_ptr<const Sprite>;

// Finds a picture: content/art/<kind>/<key>.svg or .png. Once loaded, it is found within a microsecond; a missing one is logged
// once and remembered.
namespace Pictures {
SpritePtr Find(std::string_view kindAndKey);  // "ui/board"; "" is no sprite
SpritePtr FromBitmap(const Bitmap& bitmap, std::string name);
void Clear();
}  // namespace Pictures

template <>
struct FieldKind<SpritePtr> {
    static void Read(SpritePtr& value, const std::string& text, FieldContext&) { value = Pictures::Find(text); }
    static void Copy(SpritePtr& to, const SpritePtr& from, FieldContext&) { to = from; }
};
