/*
 * Gives graphics a material with a named shader and feeds it colours, switches and the sprite's
 * place in its texture. One component takes its properties from template fields; the others share
 * a base that gets shader, colours and sizing from its subclass's constructor. In both, creation
 * replaces the material first and writes the properties afterwards, since a new material would
 * drop them. After a change of sprite the texture edges have to be written again, or the shader
 * works with those of the old one.
 */
#include "ui/effects/ImageShaders.h"

#include <type_traits>

#include "core/TimeUtils.h"

namespace {
// Where the picture stands in its texture: left, upper, right and lower edge.
void SetUv(Material& material, const SpritePtr& sprite) {
    // Without a sprite the property keeps its former value.
    if (sprite) material.Set("_UvRect", Vec4{sprite->uv.x, sprite->uv.y, sprite->uv.Right(), sprite->uv.Top()});
}
}  // namespace

// By the names of the material's properties.
template <class Visit>
void SetUVRect::Each(const Visit& visit) {
    // One list serves two ways: Fields passes each pair to the template's visitor, SetShader
    // writes it to the material. A new property needs only a line here. Values go by reference, so
    // that the visitor can fill them.
    visit("_OutlineColor", _OutlineColor);
    visit("_OutlineColor2", _OutlineColor2);
    visit("_Enable", _Enable);
    visit("_EnableFill", _EnableFill);
    visit("_EnableFillAlpha", _EnableFillAlpha);
    visit("_EnableScale", _EnableScale);
    visit("_EnableOutline", _EnableOutline);
    visit("_EnableOutline2", _EnableOutline2);
    visit("_EnableShadow", _EnableShadow);
    visit("_FillColor", _FillColor);
    visit("_FillAreaAlpha", _FillAreaAlpha);
    visit("_OutlineWidth", _OutlineWidth);
    visit("_OutlineWidth2", _OutlineWidth2);
    visit("_CheckCount", _CheckCount);
    visit("_OutLineAlphaCheck", _OutLineAlphaCheck);
    visit("_ShadowColor", _ShadowColor);
    visit("_ShadowAngle", _ShadowAngle);
    visit("_ShadowExpert", _ShadowExpert);
    visit("_ShadowOffset", _ShadowOffset);
    visit("_ShadowCheckAlpha", _ShadowCheckAlpha);
    // Here the property and the field are spelt differently; templates use the name in quotes.
    visit("_ScaleOffsetX", _ScaleOffset_X);
    visit("_ScaleOffsetY", _ScaleOffset_Y);
    visit("_EnableCover", _EnableCover);
    visit("_CoverColor", _CoverColor);
}

void SetUVRect::Fields(FieldVisitor& field) {
    Each([&](const char* name, auto& value) { field(name, value); });
}
void SetUVRect::OnCreate() {
    // A graphic that isn't an image gets the shader too, but SetShader then returns before it sets
    // a property.
    if (auto* graphic = Get<Graphic>()) graphic->material = Material("Custom/FillOutline2Shadow");
    SetShader();
}
void SetUVRect::SetShader() {
    Image* image = Get<Image>();
    if (!image) return;
    SetUv(image->material, image->sprite);
    Each([&](const char* name, auto& value) {
        // The parameter is auto&, so its decltype is a reference, and the comparison has to name
        // Color& to match. Switches and counts become floats: true is written as 1, 20 as 20.
        if constexpr (std::is_same_v<decltype(value), Color&>) image->material.Set(name, value);
        else image->material.Set(name, static_cast<float>(value));
    });
}
void SetUVRect::ChangeSprite(const SpritePtr& sprite, bool SetNativeSize) {
    Image* image = Get<Image>();
    if (!image || !sprite) return;
    image->SetSprite(sprite);
    if (SetNativeSize) image->SetNativeSize();
    // The other properties don't depend on the sprite, so the texture edges are all that has to
    // follow it.
    SetUv(image->material, sprite);
}
void SetUVRect::SetoutlineActive(bool active) {
    // The field is kept in step with the material, so that a later SetShader doesn't bring the old
    // state back.
    _EnableOutline = active;
    if (auto* graphic = Get<Graphic>()) graphic->material.Set("_EnableOutline", active ? 1.0f : 0.0f);
}

void SetUVRect::Flash(float from, float to, float width, float cos, Color color) {
    Image& image = Object().Need<Image>();
    SetUv(image.material, image.sprite);
    image.material.Set("_EnableFlash", 1).Set("_FlashWidth", width).Set("_FlashCos", cos).Set("_FlashColor", color).Set("_FlashY", from);
    constexpr float first = 0.25f, end = 0.75f;  // the second sweep takes twice as long
    // The callback runs under this component as its owner and holds the image by reference, so the
    // image must last as long as the flash.
    TimeUtils::GetInstance().AddUpdateInterval(this, [&image, from, to](float time) {
        // With from = -1 and to = 1 the band is at 0 after 0.125 s and near 1 just before 0.25 s.
        // Then it jumps back to -1, passes 0 again at 0.5 s and nears 1 at 0.75 s. The light goes
        // out only on a call whose time has reached the end.
        if (time >= end) image.material.Set("_EnableFlash", 0);
        else image.material.Set("_FlashY", from + (time < first ? 4 * time : 2 * (time - first)) * (to - from));
    }, end);
}

void ImageShader::OnCreate() {
    auto* graphic = Get<Graphic>();
    if (!graphic) return;
    graphic->material = Material(shader_);
    // Colours and texture edges are for images; another graphic keeps the bare shader.
    if (!Get<Image>()) return;
    for (const auto& [property, color] : colors_) graphic->material.Set(property, color);
    ShowPicture();
}
// Needs a graphic, whereas ShowPicture quietly does nothing without an image.
Graphic& ImageShader::Shown() const { return Object().Need<Graphic>(); }
void ImageShader::ShowPicture() {
    Image* image = Get<Image>();
    if (!image) return;
    if (nativeSize_) image->SetNativeSize();
    // Read from the sprite as it is now, which is why the setters below call ShowPicture before
    // they switch the look.
    SetUv(image->material, image->sprite);
}
void ImageShader::Rest(bool flag) { Shown().material.Set("_Enable", flag ? 0.0f : 1.0f); }
// Fill and outline exclude each other here: turning one on turns the other off.
void ImageShader::Fill(bool fill) { Shown().material.Set("_EnableFill", fill ? 1.0f : 0.0f).Set("_EnableOutline", fill ? 0.0f : 1.0f); }
// The material itself holds the state, and the tips in the header toggle by reading it back. An
// exact comparison works, since Fill writes 0 or 1.
bool ImageShader::Filled() const { return Shown().material.Get("_EnableFill").x == 1; }

SetCatInBarShader::SetCatInBarShader()
    : ImageShader("Custom/Zuvo/FillOutline", {{"_FillColor", Color::Hex(0x983f18)}, {"_OutlineColor", Color::Hex(0xffe1d7)}}, true) {}
void SetCatInBarShader::SetShaderFlag(bool flag) {
    ShowPicture();
    // True shows the picture with its outline, false the silhouette.
    Fill(!flag);
}

// The list of colours stays empty because they are fields of this class, and those aren't
// initialised yet while the base's constructor runs. OnCreate sets them instead.
SetCatInDecPicShader::SetCatInDecPicShader() : ImageShader("Custom/FillOutline2Shadow", {}, true) {}
void SetCatInDecPicShader::OnCreate() {
    // First, since the base puts in the new material that the colours below are written to.
    ImageShader::OnCreate();
    if (Image* image = Get<Image>())
        image->material.Set("_FillColor", _FillColor).Set("_OutlineColor", _OutlineColor).Set("_OutlineColor2", _OutlineColor2).Set("_ShadowColor", _ShadowColor);
}
void SetCatInDecPicShader::SetShaderFlag(bool flag, int id) {
    const Image* image = Get<Image>();
    if (!image) return;
    ShowPicture();
    Material& material = Shown().material;
    if (id == 30 || id == 40) material.Set("_FillAreaAlpha", 0.7f);  // they are drawn lighter than the others
    // True takes the _Un pair of outline colours and drops the fill; false takes the other pair
    // and fills.
    material.Set("_OutlineColor", flag ? _OutlineColor_Un : _OutlineColor).Set("_OutlineColor2", flag ? _OutlineColor2_Un : _OutlineColor2);
    material.Set("_EnableFill", flag ? 0.0f : 1.0f);
}

SetCatInPicShader::SetCatInPicShader()
    : ImageShader("Custom/ZuvoOutline", {{"_InlineColor", Color::Hex(0xd9d1ca)}, {"_OutlineColor", Color::Hex(0x846c56)}}, true) {}
void SetCatInPicShader::SetShaderFlag(bool flag) {
    ShowPicture();
    Rest(flag);
}
SetFloorPropity::SetFloorPropity() : ImageShader("Custom/Zuvo/FillColor", {{"_InlineColor", Color::Hex(0xb59386)}}) {}
SetWallPropity::SetWallPropity() : ImageShader("Custom/Zuvo/FillColor", {{"_InlineColor", Color::Hex(0xccb2a8)}}) {}
SetFurnitureShader::SetFurnitureShader()
    : ImageShader("Custom/ZuvoOutlineUnAlpha", {{"_InlineColor", Color::Hex(0x814821)}, {"_OutlineColor1", Color::Hex(0x6b3a0e)}}) {}
VertIndexAsUV1::VertIndexAsUV1()
    : ImageShader("Custom/ZuvoOutlineUnAlpha", {{"_InlineColor", Color::Hex(0x814821)}, {"_OutlineColor", Color::Hex(0x6b3a0e)}}) {}
VertIndexAsUV2::VertIndexAsUV2() : ImageShader("Custom/ZuvoOutline", {{"_InlineColor", Color::Hex(0xd9d1ca)}, {"_OutlineColor", Color::Hex(0x846c56)}}) {}
