// Canvases, and what fades or locks a part of one.
#pragma once
#include "engine/GameObject.h"
#include "lib/Signal.h"

namespace Design {
constexpr float Width = 1024, Height = 576;  // the canvas grows on the longer axis
}

// Where a node and all below it are drawn. One that is lifted leaves the order of its siblings, and the clips above it: it comes
// after everything else below the same root, the higher orders last.
class DrawOrder : public Component {
public:
    int order = 0;
    void Fields(FieldVisitor& field) override;
    virtual bool Lifted() const { return order != 0; }
    virtual bool ByRow() const { return false; }  // among equal orders, what stands lower on the screen is nearer
};

// The root of a picture on the screen. Its rectangle is the whole screen in canvas units; it ignores its parent's place.
// Canvases with a higher order are in front and get the pointer first. On a node of a canvas, an order above 0 lifts it over the
// effects there, and 0 puts it back.
class Canvas : public DrawOrder {};

class CanvasGroup : public Component {
public:
    float alpha = 1;
    bool interactable = true;
    bool blocksRays = true;
    bool ignoreParents = false;
    bool quick = false;           // tapped fast: things that pass by, a talk that goes on. No tap on it is the second one of another
    void Fields(FieldVisitor& field) override;
    float Faded(float above) const override { return (ignoreParents ? 1 : above) * alpha; }
};

namespace Screen {
Vec2 Pixels();
Vec2 CanvasSize();              // in canvas units: at least 1024 x 576
float PixelsPerUnit();
Rect SafeArea();                // in pixels, y up; the whole screen where nothing is cut out
void SetSafeArea(Rect pixels);  // what stands at the left or right side moves into it
float Density();                // dots per inch
void SetDensity(float dotsPerInch);
void SetSize(int width, int height);
Vec2 ToWorld(Vec2 pixel);       // pixel: y up, from the lower left corner
Vec2 FromWorld(Vec2 world);
}  // namespace Screen
