/*
 * Holds the size, safe area and density of the one screen, and converts between pixels and canvas
 * units, whose origin is the middle of the screen. The tighter axis sets the scale: 1280 x 960
 * pixels give min(1.25, 1.67) = 1.25 pixels per unit, so a canvas of 1024 x 768.
 */
#include "engine/Canvas.h"

#include <algorithm>

namespace {
Vec2 pixels{Design::Width, Design::Height};
Rect safeArea;
bool safeAreaGiven = false;
float density = 160;
}  // namespace

void DrawOrder::Fields(FieldVisitor& field) { field("order", order); }

void CanvasGroup::Fields(FieldVisitor& field) {
    field("alpha", alpha);
    field("interactable", interactable);
    field("blocksRays", blocksRays);
    field("ignoreParents", ignoreParents);
    field("quick", quick);
}

Vec2 Screen::Pixels() { return pixels; }
float Screen::PixelsPerUnit() { return std::min(pixels.x / Design::Width, pixels.y / Design::Height); }
Vec2 Screen::CanvasSize() { return pixels * (1 / PixelsPerUnit()); }
Rect Screen::SafeArea() { return safeAreaGiven ? safeArea : Rect{0, 0, pixels.x, pixels.y}; }
void Screen::SetSafeArea(Rect area) {
    safeArea = area;
    safeAreaGiven = true;
}
float Screen::Density() { return density; }
void Screen::SetDensity(float dotsPerInch) { density = dotsPerInch; }
// Sides of at least 1 keep the scale above zero, for it is divided by. The safe area goes with the
// old size, so SetSafeArea has to come after this.
void Screen::SetSize(int width, int height) {
    pixels = {static_cast<float>(std::max(width, 1)), static_cast<float>(std::max(height, 1))};
    safeAreaGiven = false;
}
Vec2 Screen::ToWorld(Vec2 pixel) { return (pixel - pixels * 0.5f) * (1 / PixelsPerUnit()); }
Vec2 Screen::FromWorld(Vec2 world) { return world * PixelsPerUnit() + pixels * 0.5f; }
