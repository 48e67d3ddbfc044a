// What components draw with: the renderer, with the place, the fade and the interaction of the node that is being drawn.
#pragma once
#include <span>
#include <vector>

#include "engine/Geometry.h"
#include "engine/Renderer.h"
#include "engine/Sprite.h"

class Painter {
public:
    explicit Painter(Renderer& renderer) : renderer_(renderer) {}

    Affine transform;   // from the node's space (around its pivot, y up) to target pixels
    float alpha = 1;    // of all canvas groups above

    void Quad(const Rect& rect, const SpritePtr& sprite, Color color, const Material& material = Material(), Blend blend = Blend::Normal);
    void Sector(const Rect& rect, float part, const SpritePtr& sprite, Color color, const Material& material = Material());  // clockwise from the top
    void Rounded(const Rect& rect, float radius, const SpritePtr& sprite, Color color, const Material& material = Material());
    void NineSlice(const Rect& rect, const SpritePtr& sprite, Color color, const Material& material = Material());
    void Mesh(std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles, const Texture* texture,
              const Material& material = Material(), Blend blend = Blend::Normal);  // vertices in the node's space
    void PushClip(const Rect& rect);
    void PopClip() { renderer_.PopClip(); }
    void PushMask(const Rect& rect, const SpritePtr& sprite);
    void PopMask() { renderer_.PopMask(); }
    bool Sees(const Rect& rect) const;  // some of it, in the node's space, lies on the screen
    Renderer& Target() { return renderer_; }

private:
    Renderer& renderer_;
    std::vector<Vertex> placed_;  // reused
};
