// What can be seen on a canvas: images, free meshes. Texts and figures have headers of their own.
#pragma once
#include <functional>

#include "engine/GameObject.h"
#include "engine/Renderer.h"
#include "engine/Sprite.h"

class Graphic : public Component {
public:
    Color color;
    bool raycast = true;        // takes pointer events
    Material material;
    void Fields(FieldVisitor& field) override;
    void SetAlpha(float alpha) { color.a = alpha; }
    // Whether the point (in the node's space) counts as inside; a hit filter may say no within the rectangle.
    virtual bool Hit(Vec2 point) const;
    std::function<bool(Vec2)> hitFilter;
    virtual Vec2 PreferredSize() const { return {}; }
};

class Image : public Graphic {
public:
    enum class Fill { None = 0, Horizontal = 1, Vertical = 2, Radial = 3 };  // from the left, from below, clockwise from the top
    SpritePtr sprite;
    Fill fill = Fill::None;
    float fillAmount = 1;
    bool keepAspect = false;
    bool plain = false;         // without a sprite: draws a rectangle of its colour, else nothing
    void Fields(FieldVisitor& field) override;
    void Draw(Painter& painter) override;
    void SetSprite(SpritePtr value);
    void SetNativeSize();
    Vec2 PreferredSize() const override;

protected:
    Rect Place() const;         // where the picture is drawn
};

// A mesh given by code, in the node's space (an overlay with holes, a trail).
class MeshGraphic : public Graphic {
public:
    std::vector<Vertex> vertices;
    std::vector<std::uint16_t> triangles;
    SpritePtr sprite;
    void Draw(Painter& painter) override;
};

// Cuts off what its children draw outside its rectangle, or outside the opaque part of its image.
class Clip : public Component {
public:
    bool byImage = false;
    void Fields(FieldVisitor& field) override;
    void Draw(Painter& painter) override;
    void DrawAfter(Painter& painter) override;
};
