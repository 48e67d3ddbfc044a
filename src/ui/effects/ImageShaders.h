// Looks that components give to their graphic's material: outlines, fills, shadows, a flash. What the properties do to a pixel stands
// in engine/Effects.cpp.
#pragma once
#include <utility>
#include <vector>

#include "engine/Graphic.h"

// The general one, set property by property in the template.
class SetUVRect : public Component {
public:
    Color _OutlineColor{0, 0, 0, 0}, _OutlineColor2{0, 0, 0, 0}, _CoverColor{0, 0, 0, 0}, _FillColor{0, 0, 0, 0}, _ShadowColor{0, 0, 0, 0};
    bool _Enable = true, _EnableFill = false, _EnableFillAlpha = false, _EnableScale = true, _EnableOutline = true, _EnableOutline2 = true,
         _EnableShadow = false, _EnableCover = false;
    float _FillAreaAlpha = 0, _OutlineWidth = 0, _OutlineWidth2 = 0, _OutLineAlphaCheck = 0.025f;
    int _CheckCount = 20;
    float _ShadowAngle = 0, _ShadowExpert = 0, _ShadowOffset = 0, _ShadowCheckAlpha = 0, _ScaleOffset_X = 0, _ScaleOffset_Y = 0;

    void Fields(FieldVisitor& field) override;
    void OnCreate() override;
    void SetShader();                                        // after a change of the fields
    void RefreshShader() { SetShader(); }
    void ChangeSprite(const SpritePtr& sprite, bool SetNativeSize);
    void SetoutlineActive(bool active);
    // A band of light sweeps over the picture twice.
    void Flash() { Flash(-1, 1, 0.3f, 1, {1, 1, 1, 0.3f}); }
    void Flash(float from, float to, float width, float cos, Color color);

private:
    template <class Visit>
    void Each(const Visit& visit);
};

// A look that stands from the start. Its graphic is an image or not: then it has no place in a texture.
class ImageShader : public Component {
public:
    void OnCreate() override;

protected:
    using Colors = std::vector<std::pair<const char*, Color>>;
    ImageShader(const char* shader, Colors colors, bool nativeSize = false) : shader_(shader), colors_(std::move(colors)), nativeSize_(nativeSize) {}
    void ShowPicture();                                      // as large as the picture, where the look asks for it
    void Rest(bool flag);                                    // true: the plain picture
    void Fill(bool fill);                                    // a silhouette, or the picture with its outline
    bool Filled() const;
    Graphic& Shown() const;

private:
    const char* shader_;
    Colors colors_;
    bool nativeSize_;
};

class SetCatInBarShader : public ImageShader {               // a cat in a row: met, or a silhouette
public:
    SetCatInBarShader();
    void SetShaderFlag(bool flag);
    void ShowTip() { Fill(!Filled()); }
};

class SetCatInDecPicShader : public ImageShader {            // a cat in a decorated picture
public:
    Color _FillColor = Color::Hex(0xa8673b), _OutlineColor_Un = Color::Hex(0xffffff), _OutlineColor2_Un = Color::Hex(0x953e19),
          _OutlineColor = Color::Hex(0xecb48e), _OutlineColor2 = Color::Hex(0x953e19), _ShadowColor = Color::Hex(0xb96235);
    SetCatInDecPicShader();
    void OnCreate() override;
    void SetShaderFlag(bool flag, int id);
    void ShowTip() { Fill(!Filled()); }
};

class SetCatInPicShader : public ImageShader {
public:
    SetCatInPicShader();
    void SetShaderFlag(bool flag);                           // true: the plain picture
};

class SetFloorPropity : public ImageShader {
public:
    SetFloorPropity();
    void SetShaderEnable(bool flag) { Rest(flag); }          // true: the plain picture
};

class SetWallPropity : public ImageShader {
public:
    SetWallPropity();
    void SetShaderEnable(bool flag) { Rest(flag); }          // true: the plain picture
};

class SetFurnitureShader : public ImageShader {
public:
    SetFurnitureShader();
    void SetShaderFlag(bool flag) { Rest(flag); }            // true: the plain picture
    void OnLateFrame() override { ShowPicture(); }           // furniture changes its picture as it goes
};

class VertIndexAsUV1 : public ImageShader {                  // outlined in dark wood
public:
    VertIndexAsUV1();
};
class VertIndexAsUV2 : public ImageShader {                  // outlined in grey
public:
    VertIndexAsUV2();
};
