/*
 * Puts images and free meshes on the canvas and cuts off what children draw outside a clip. Image
 * derives its drawing place from the object's rectangle and the sprite's proportions, then paints
 * all or part of it there. Clip opens a clip or mask in Draw and closes it in DrawAfter, so it
 * holds for the children drawn in between.
 */
#include "engine/Graphic.h"

#include <algorithm>

#include "engine/Painter.h"

void Graphic::Fields(FieldVisitor& field) {
    field("color", color);
    field("raycast", raycast);
}
bool Graphic::Hit(Vec2 point) const { return Object().GetRect().Contains(point) && (!hitFilter || hitFilter(point)); }

void Image::Fields(FieldVisitor& field) {
    Graphic::Fields(field);
    field("sprite", sprite);
    field("fill", fill);
    field("fillAmount", fillAmount);
    field("keepAspect", keepAspect);
    field("plain", plain);
}
void Image::SetSprite(SpritePtr value) {
    sprite = std::move(value);
    // The sprite is set first because Place reads it. A half sprite goes through the same Fitting
    // call as in Draw, so the picture prepared is the one for the present size.
    if (sprite) (sprite->half ? Pictures::Fitting(sprite, Place().Size()) : sprite)->Prepare();
    Object().MarkLayout();
}
void Image::SetNativeSize() {
    if (sprite) Object().SetSize(sprite->size);
}
Vec2 Image::PreferredSize() const { return sprite ? sprite->size : Vec2{}; }

Rect Image::Place() const {
    const Rect rect = Object().GetRect();
    if (!keepAspect || !sprite || sprite->size.x <= 0 || sprite->size.y <= 0) return rect;
    // The smaller scale makes both sides fit: a 200 by 100 sprite in a 100 by 100 rectangle
    // becomes 100 by 50, with 25 free above and below.
    const float scale = std::min(rect.width / sprite->size.x, rect.height / sprite->size.y);
    const Vec2 size = sprite->size * scale, center = rect.Center();
    return {center.x - size.x / 2, center.y - size.y / 2, size.x, size.y};
}
void Image::Draw(Painter& painter) {
    if (color.a <= 0 || (!sprite && !plain)) return;
    const Rect rect = Place();
    if (rect.width <= 0 || rect.height <= 0) return;     // a bar's margins may leave less than nothing
    const SpritePtr& shown = Pictures::Fitting(sprite, rect.Size());
    const float part = std::clamp(fillAmount, 0.0f, 1.0f);
    if (fill == Fill::None || part >= 1) return painter.NineSlice(rect, shown, color, material);
    if (fill == Fill::Radial) return painter.Sector(rect, part, shown, color, material);
    const bool across = fill == Fill::Horizontal;
    // The picture keeps its full size and is only cut, not squeezed: 200 wide at 0.25 shows its
    // left 50.
    painter.PushClip({rect.x, rect.y, across ? rect.width * part : rect.width, across ? rect.height : rect.height * part});
    painter.NineSlice(rect, shown, color, material);
    painter.PopClip();
}

void MeshGraphic::Draw(Painter& painter) { painter.Mesh(vertices, triangles, sprite ? sprite->Shown() : nullptr, material); }

void Clip::Fields(FieldVisitor& field) { field("byImage", byImage); }
void Clip::Draw(Painter& painter) {
    const Image* image = byImage ? Get<Image>() : nullptr;
    if (byImage)
        painter.PushMask(Object().GetRect(), image ? image->sprite : nullptr);
    else
        painter.PushClip(Object().GetRect());
}
// Must pop what Draw pushed, so byImage may not change between the two.
void Clip::DrawAfter(Painter& painter) { byImage ? painter.PopMask() : painter.PopClip(); }
