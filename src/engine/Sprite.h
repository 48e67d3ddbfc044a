// A picture that an image can show: a part of a texture, with the borders that stay unstretched.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/Geometry.h"
#include "engine/Renderer.h"

struct SpritePixels;  // of a picture: drawn when it is first shown, since most pictures never are

struct Sprite {
    std::string name;
    Vec2 size;                // canvas units at its native size
    Vec4 border;              // left, bottom, right, top, in units; 0: the whole picture stretches
    Rect uv{0, 0, 1, 1};      // of the texture, y down: x, y is the upper left corner
    std::shared_ptr<SpritePixels> pixels;
    std::shared_ptr<const Sprite> half;  // of a large one: the same with half as many pixels across
    const Texture* Shown() const;  // null without a renderer, or when it can't be drawn. A large one is empty for a few frames
    void Prepare() const;          // somebody is about to show it
    bool Coming() const;           // it is being drawn
};
using SpritePtr = std::shared_ptr<const Sprite>;

// A picture made at run time: an SVG, with labels on top, since the rasteriser knows no text.
struct Painting {
    struct Label {
        std::string text;
        Vec2 centre;          // units of the SVG, y down
        float height = 16;    // shrinks where the text is wider than `width`
        float width = 100;
        Color color{1, 1, 1, 1};
    };
    std::string svg;  // empty: no picture
    std::vector<Label> labels;
};

// Finds a picture: content/art/<kind>/<key>.svg or .png, else what the painter makes of its name. Once loaded, it is found within a microsecond; a missing one is logged
// once and remembered.
namespace Pictures {
const SpritePtr& Fitting(const SpritePtr& sprite, Vec2 shown);  // the same picture, with no more pixels than a small window shows. May be null
SpritePtr Find(std::string_view kindAndKey);  // "ui/board"; "" is no sprite
SpritePtr FromBytes(const std::string& bytes, const std::string& name);  // of a PNG, a JPEG or an SVG; throws
SpritePtr FromBitmap(const Bitmap& bitmap, std::string name);
Bitmap Pixels(const std::string& kindAndKey);  // read anew: for what must know them; throws
Bitmap Draw(const Painting& painting);        // at twice its size; throws
void SetPainter(Painting (*painter)(std::string_view kind, std::string_view key));
void ReleaseUnused();                         // those that nobody has
// Large ones are drawn aside, while the frames go by. Off: each at once, so that a picture of the screen is whole.
void SetAside(bool on);
void Settle();                                // waits for all that is being drawn
void LetGo(std::size_t room);                 // pixels that were not shown lately, until the others take no more bytes than that
void Lost();                                  // the renderer has lost them all: drawn anew when next shown
void Frame();                                 // by the application's loop
void Clear();
}  // namespace Pictures

template <>
struct FieldKind<SpritePtr> {
    static void Read(SpritePtr& value, const std::string& text, FieldContext&) { value = Pictures::Find(text); }
    static void Copy(SpritePtr& to, const SpritePtr& from, FieldContext&) {
        to = from;
        if (to) to->Prepare();
    }
};
