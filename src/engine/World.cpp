/*
 * Draws sprites, and shows the world through each enabled camera. Cameras enter a shared list when
 * enabled and leave it when disabled; Camera::DrawAll walks it in order, painting straight to the
 * screen or, for a camera with an effect, through a picture of its own.
 */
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
    // The rectangle is measured in sprite pixels and the transform shrinks it back to world units.
    // At 100 pixels per cell, a size of 2 by 1 becomes 200 by 100, scaled by 0.01.
    const Vec2 drawn = size == Vec2{} ? sprite->size : size * pixelsPerCell;
    const float scale = 1 / pixelsPerCell;
    painter.transform = painter.transform * Affine{flipX ? -scale : scale, 0, 0, scale, 0, 0};
    const Rect rect{-drawn.x / 2, -drawn.y / 2, drawn.x, drawn.y};
    if (painter.Sees(rect)) painter.NineSlice(rect, sprite, color, material);
}

void Camera::Fields(FieldVisitor& field) {
    field("orthographicSize", orthographicSize);
    field("order", order);
}
// Keeps the list sorted by ascending order; among equals the newcomer goes last and is drawn on
// top. The order is read only here, so a change takes effect at the next enabling.
void Camera::OnEnable() {
    cameras.insert(std::upper_bound(cameras.begin(), cameras.end(), this, [](const Camera* a, const Camera* b) { return a->order < b->order; }), this);
}
void Camera::OnDisable() { std::erase(cameras, this); }

// The middle of the screen is the camera's place. On 800 by 600 at 100 pixels per cell, with the
// camera at (5, 0), pixel (600, 300) gives (7, 0).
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
    // Flips y, as the world's grows upwards and the painter's downwards.
    const Affine toPixels{scale, 0, 0, -scale, screen.x / 2 - place.x * scale, screen.y / 2 + place.y * scale};
    ObjectTree::DrawWorld(painter, toPixels);
}

// Into a picture of its own.
const Texture& Camera::DrawAside(Vec2 screen, Color clear) const {
    Renderer& renderer = App::GetRenderer();
    // The picture is kept between calls and made anew only when the screen size changes.
    if (!picture_ || renderer.SizeOf(*picture_) != screen) picture_ = renderer.CreateTarget(static_cast<int>(screen.x), static_cast<int>(screen.y));
    renderer.Begin(picture_.get(), clear);
    Painter painter(renderer);
    DrawWorld(painter, screen);
    renderer.End();
    return *picture_;
}

void Camera::DrawAll(Painter& painter, Vec2 screen) {
    for (const Camera* camera : cameras) {
        // A default material means no effect, so the picture is released.
        if (camera->effect == Material()) {
            camera->picture_ = nullptr;
            camera->DrawWorld(painter, screen);
            continue;
        }
        const Vertex corners[] = {{{0, 0}, {0, 0}}, {{screen.x, 0}, {1, 0}}, {{screen.x, screen.y}, {1, 1}}, {{0, screen.y}, {0, 1}}};
        constexpr std::uint16_t triangles[] = {0, 1, 2, 0, 2, 3};
        // Cleared to transparent, so that cameras drawn earlier show through the empty places.
        painter.Target().Mesh(corners, triangles, &camera->DrawAside(screen, {0, 0, 0, 0}), camera->effect);
    }
}

// Taken over opaque black and without the camera's effect.
Bitmap Camera::Photograph() const { return App::GetRenderer().Read(&DrawAside(Screen::Pixels(), {0, 0, 0, 1})); }
