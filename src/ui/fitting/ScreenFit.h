// Layouts are made for 1024 x 576 units; these adapt them to the screen at hand: its shape, and what its edges lose to notches.
#pragma once
#include "core/BaseManager.h"
#include "engine/Graphic.h"
#include "ui/widgets/ObjectPool.h"

// Watches the screen and tells changes on the event bus (ResolutionChanged, SafeAreaChanged).
class ScreenManager : public BaseMonoManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Screen;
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
float MinScalePower();
// What the safe area takes from each edge, in units: left, bottom, right, top.
Vec4 GetScreenOffset();
}  // namespace ScreenFit

// Stands behind the other canvases: the picture of the page that is open, over the whole screen, and bars where the design ends.
class FitCanvas : public Component {
public:
    static FitCanvas* Instance();                     // of the loaded scene; null when it has none
    void OnCreate() override;
    void OnResize() override { ReSet(); }
    // A page hands its background over while it is open, and gives it back at its end; then the one before shows again.
    void FitCanvasImg(Image* img) { enterImg.emplace_back(img), Take(img); }
    void FitCanvasWithBar();
    void ActiveFitCanvas();
    void CloseFitCanvcas();

private:
    void Take(Image* img);
    void ReSet();
    std::vector<Ref<Image>> enterImg;
};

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
    void OnDisable() override { Fit({}); }   // back to the design
    void Refit();

private:
    void Fit(Vec4 lost);
    Vec2 bestSize, bestPos, bestOffSetMin, bestOffSetMax;
};

// Stretched between things at the sides of the screen: where a notch moves those in, it makes room.
class BesideNotch : public Component {
public:
    void OnCreate() override;
    void OnEnable() override { Refit(); }

private:
    void Refit();
    float left_ = 0, right_ = 0;  // its offsets without a notch
};

// Its first child is an image that covers the whole rectangle in its own proportions, and stands out on one axis.
class FitImage : public Component {
public:
    void OnEnable() override { UpdateImage(); }
    void OnResize() override { UpdateImage(); }
    void UpdateImage();
    void SetImage(SpritePtr sprite);
    Image* GetImage() const;
};

// Its first child covers the whole rectangle by its scale, so that what stands on it grows along. `whole`: it is as large as fits in.
class FitStage : public Component {
public:
    bool whole = false;
    void Fields(FieldVisitor& field) override { field("whole", whole); }
    void OnEnable() override { Refit(); }
    void OnResize() override { Refit(); }
    void Refit();
};

// A full screen's background: it grows where the screen is larger, as an unfolded phone's is.
class Backdrop : public Component {
public:
    void OnCreate() override;
    void OnEnable() override { Refit(); }

private:
    void Refit();
};

// Four bands ("T", "B", "L", "R") that fill the screen around its own rectangle.
class OutSideUIFit : public Component {
public:
    Vec2 canvasSize{1024, 576};
    void Fields(FieldVisitor& field) override { field("canvasSize", canvasSize); }
    void OnCreate() override;
    void OnEnable() override { Refit(); }
    void OnResize() override { Refit(); }
    void Refit();
};

// Puts the one set of bands around its element while that is shown.
class OutSideUIFitCreater : public SingleCreater {
public:
    Vec2 m_Size{1248, 768};
    Vec2 m_Scale;                            // 0: undoes the element's own scale
    void Fields(FieldVisitor& field) override;
    void OnEnable() override { Spawn("/Common", "OutSideUIFit"); }
    void OnDisable() override { UnSpawn(); }
    void DoAfterCreater() override;
};
