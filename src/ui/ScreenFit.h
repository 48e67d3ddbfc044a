// Layouts are made for 1024 x 576 units; these adapt them to the screen at hand: its shape, and what its edges lose to notches.
#pragma once
#include "core/BaseManager.h"
#include "engine/Graphic.h"

// Watches the screen and tells changes on the event bus (ResolutionChanged, SafeAreaChanged).
class ScreenManager : public BaseMonoManager {
public:
    void InitData() override;

private:
    Vec2 resolution;
    Rect safeArea;
    void Check();
};

namespace ScreenFit {
float widthScale();    // the canvas against the design
float heightScale();
float ScalePower();    // the larger of the two
// What the safe area takes from each edge, in units: left, bottom, right, top.
Vec4 GetScreenOffset();
}  // namespace ScreenFit

// Moves or widens an element at a side edge by what the safe area takes there.
class SideUIFit : public Component {
public:
    enum class SideUIFitType { Size = 0, Pos = 1, AnchorsSize = 2 };
    enum class AnchorsType { Left = 0, Right = 1, Top = 2, Bottom = 3 };
    SideUIFitType fitType = SideUIFitType::Pos;
    AnchorsType side = AnchorsType::Left;
    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void OnEnable() override { Refit(); }
    void Refit();

private:
    Vec2 bestSize, bestPos, bestOffSetMin, bestOffSetMax;
};

// Keeps an image's proportions while it covers the whole rectangle of its parent.
class FitImage : public Component {
public:
    void OnStart() override { UpdateImage(); }
    void OnFrame() override;
    void UpdateImage();

private:
    Vec2 room_;
};
