// The world: objects that stand beside the canvases, seen through cameras. One unit is a cell, and 64 pixels of a picture.
#pragma once
#include "engine/Canvas.h"
#include "engine/Renderer.h"
#include "engine/Sprite.h"

class Painter;

constexpr float pixelsPerCell = 64;

class SpriteRenderer : public Component {
public:
    SpritePtr sprite;
    Color color;
    Vec2 size;                       // cells; 0: as large as the picture
    bool flipX = false;
    Material material;
    void Fields(FieldVisitor& field) override;
    void Draw(Painter& painter) override;
};

// Lifts what belongs together over the ground: lower orders first, among equal ones the upper rows.
class SortingGroup : public DrawOrder {
public:
    bool Lifted() const override { return true; }
    bool ByRow() const override { return true; }
};

// Looks at the world from its own place, behind all canvases.
class Camera : public Component {
public:
    float orthographicSize = 5;      // cells from the middle to the upper edge
    int order = 0;                   // the higher one is drawn over the others
    Material effect;                 // its whole picture is drawn through this
    void Fields(FieldVisitor& field) override;
    void OnEnable() override;
    void OnDisable() override;
    Vec2 ToWorld(Vec2 pixel) const;  // pixel: y up, from the lower left corner of the screen
    Vec2 FromWorld(Vec2 world) const;
    Bitmap Photograph() const;       // of the size of the screen, without canvases; a disabled one can do it too

    static void DrawAll(Painter& painter, Vec2 screen);  // by the application's loop

private:
    float PixelsPerCell(Vec2 screen) const { return screen.y / 2 / orthographicSize; }
    void DrawWorld(Painter& painter, Vec2 screen) const;
    const Texture& DrawAside(Vec2 screen, Color clear) const;
    mutable TexturePtr picture_;     // while an effect needs it
};
