#include "engine/World.h"

#include <algorithm>

#include "engine/App.h"
#include "engine/ObjectTree.h"
#include "engine/Painter.h"

namespace {
std::vector<Camera*> cameras;  // enabled ones
}

void SpriteRenderer::Fields(FieldVisitor& field) {
    field("sprite", sprite);
    field("color", color);
    field("size", size);
    field("flipX", flipX);
}
void SpriteRenderer::Draw(Painter& painter) {
    if (!sprite || color.a <= 0) return;
    const Vec2 drawn = size == Vec2{} ? sprite->size : size * pixelsPerCell;
    const float scale = 1 / pixelsPerCell;
    painter.transform = painter.transform * Affine{flipX ? -scale : scale, 0, 0, scale, 0, 0};
    painter.NineSlice({-drawn.x / 2, -drawn.y / 2, drawn.x, drawn.y}, sprite, color, material);
}

void Camera::Fields(FieldVisitor& field) {
    field("orthographicSize", orthographicSize);
    field("order", order);
}
void Camera::OnEnable() {
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), this, [](const Camera* a, const Camera* b) { return a->order < b->order; }), this);
}
void Camera::OnDisable() { std::erase(cameras, this); }

Vec2 Camera::ToWorld(Vec2 pixel) const {
    const Vec2 screen = Screen::Pixels();
    return Object().WorldPosition() + (pixel - screen * 0.5f) * (1 / PixelsPerCell(screen));
}
Vec2 Camera::FromWorld(Vec2 world) const {
    const Vec2 screen = Screen::Pixels();
    return (world - Object().WorldPosition()) * PixelsPerCell(screen) + screen * 0.5f;
}

void Camera::DrawWorld(Painter& painter, Vec2 screen) const {
    const float scale = PixelsPerCell(screen);
    const Vec2 place = Object().WorldPosition();
    const Affine toPixels{scale, 0, 0, -scale, screen.x / 2 - place.x * scale, screen.y / 2 + place.y * scale};
    ObjectTree::DrawWorld(painter, toPixels);
}

void Camera::DrawAll(Painter& painter, Vec2 screen) {
    for (const Camera* camera : cameras) camera->DrawWorld(painter, screen);
}

Bitmap Camera::Photograph() const {
    Renderer& renderer = App::GetRenderer();
    const Vec2 screen = Screen::Pixels();
    const TexturePtr target = renderer.CreateTarget(static_cast<int>(screen.x), static_cast<int>(screen.y));
    renderer.Begin(target.get(), {0, 0, 0, 1});
    Painter painter(renderer);
    DrawWorld(painter, screen);
    renderer.End();
    return renderer.Read(target.get());
}
