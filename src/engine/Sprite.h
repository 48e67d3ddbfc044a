// A picture that an image can show: a part of a texture, with the borders that stay unstretched.
#pragma once
#include <functional>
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
    std::shared_ptr<const Bitmap> bitmap;  // kept for hit tests and reading back
};
using SpritePtr = std::shared_ptr<const Sprite>;

// A vector picture as painted by code: an SVG without text, and labels on top of it.
struct Painting {
    struct Label {
        std::string text;
        Vec2 center;          // in the SVG's units, y down
        float height = 20, width = 0;  // shrinks to the width
        Color color;
    };
    std::string svg;
    int width = 128, height = 128;
    Vec4 border;
    std::vector<Label> labels;
};

// Finds every picture: the drawn file content/art/<kind>/<key>.svg or .png where there is one, else what the painter paints.
// Once loaded, a picture is found within a microsecond.
namespace Pictures {
SpritePtr Find(std::string_view kind, std::string_view key);
SpritePtr Find(std::string_view kindAndKey);  // "ui/board", as templates name it; "" is no sprite
bool HasFile(std::string_view kind, std::string_view key);
void SetPainter(std::function<Painting(const std::string& kind, const std::string& key)> painter);
SpritePtr FromBitmap(const Bitmap& bitmap, std::string name);
void Clear();                  // drops what nobody holds
}  // namespace Pictures

template <>
struct FieldKind<SpritePtr> {
    static void Read(SpritePtr& value, const std::string& text, FieldContext&) { value = Pictures::Find(text); }
    static void Copy(SpritePtr& to, const SpritePtr& from, FieldContext&) { to = from; }
};
