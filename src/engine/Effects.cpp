/*
 * Keeps the table of pixel effects and lets a material pick one by name. Each entry pairs a piece
 * of GLSL with the properties it reads, and a Material keeps its place in the table plus one Vec4
 * for each property. Set and Get turn a property's name into its place in that list, which is also
 * the index the GLSL uses in p. The table and the materials therefore have to agree on the order
 * of the properties and on nothing else.
 */
#include "engine/Effects.h"

#include <algorithm>

#include "engine/Renderer.h"
#include "lib/Log.h"

// The table is built at the first call and lives until the program ends, so the span and the names
// in it may be kept.
std::span<const PixelEffect> Effects() {
    // The place of a property in its list is its index in p, so one put in the middle shifts those
    // after it and the GLSL has to follow. In Custom/FillOutline2Shadow, _OutlineWidth is p[17]
    // and _OutlineWidth2 is p[18]; both start at 2, so the second outline reaches 2 + 2 = 4.
    static const PixelEffect effects[] = {
        {"", {}, ""},
        {"Mask", {}, "if (c.a < 0.5) discard;"},
        // Every animated figure: a silhouette by degrees, and a light laid over it.
        {"Figure", {"_FillPhase", "_FillColor", "_AddColor"}, "c = Fill(Fill(c, vec4(p[1].rgb, p[0].x)), p[2]);"},
        {"Custom/Grey", {}, "float light = dot(c.rgb, vec3(0.299, 0.587, 0.114)); c.rgb = vec3(0.42, 0.31, 0.24) * (c.a - light) + vec3(1.0, 0.96, 0.89) * light;"},
        {"Custom/FillOutline2Shadow",
         {"_UvRect",        {"_Enable", 1}, "_EnableFill",       {"_EnableFillAlpha", 1}, "_EnableScale",  {"_EnableOutline", 1},
          {"_EnableOutline2", 1}, "_EnableShadow", "_EnableCover", "_EnableFlash", "_FillColor",    "_OutlineColor",
          "_OutlineColor2", "_ShadowColor",  "_CoverColor",       "_FlashColor",      {"_FillAreaAlpha", 1}, {"_OutlineWidth", 2},
          {"_OutlineWidth2", 2}, "_CheckCount", "_OutLineAlphaCheck", "_ShadowAngle",  "_ShadowExpert", "_ShadowOffset",
          "_ShadowCheckAlpha", "_ScaleOffsetX", "_ScaleOffsetY",   "_FlashWidth",      "_FlashCos",     "_FlashY"},
         R"(if (p[1].x > 0.5) {
        if (p[2].x > 0.5) c = Fill(c, p[10]) * (p[3].x > 0.5 ? p[16].x : 1.0);
        if (p[8].x > 0.5) c = Fill(c, p[14]);
        if (p[9].x > 0.5) c = Fill(c, vec4(p[15].rgb, p[15].a * Band(uv.y + uv.x * p[28].x - p[29].x, p[27].x)));
        if (p[5].x > 0.5) c = Under(c, p[11], Around(p[17].x));
        if (p[6].x > 0.5) c = Under(c, p[12], Around(p[17].x + p[18].x));
        float angle = radians(p[21].x);
        if (p[7].x > 0.5) c = Under(c, p[13], Shifted(p[23].x * vec2(cos(angle), -sin(angle))));
    })"},
        {"Custom/Zuvo/FillOutline",
         {"_UvRect", {"_Enable", 1}, "_EnableFill", {"_EnableOutline", 1}, "_FillColor", "_OutlineColor"},
         R"(if (p[1].x > 0.5) {
        if (p[2].x > 0.5) c = Fill(c, p[4]);
        if (p[3].x > 0.5) c = Under(c, p[5], Around(2.0));
    })"},
        {"Custom/Zuvo/FillColor", {"_UvRect", {"_Enable", 1}, "_InlineColor"}, "if (p[1].x > 0.5) c = Fill(c, p[2]);"},
        // Two lines around the picture, one in the other.
        {"Custom/ZuvoOutline",
         {"_UvRect", {"_Enable", 1}, "_InlineColor", "_OutlineColor"},
         "if (p[1].x > 0.5) c = Under(Under(c, p[2], Around(2.0)), p[3], max(Around(2.0), Around(4.0)));"},
        // Its outline keeps its strength while the picture fades. Screens use either name for the colour.
        {"Custom/ZuvoOutlineUnAlpha",
         {"_UvRect", {"_Enable", 1}, "_InlineColor", "_OutlineColor", "_OutlineColor1"},
         R"(if (p[1].x > 0.5) {
        float near = Around(2.0) / max(color.a, 0.001);
        c = Under(Under(c, p[2], near), p[3].a > 0.0 ? p[3] : p[4], max(near, Around(4.0) / max(color.a, 0.001)));
    })"},
        {"Custom/Edge", {"_SetColor"}, "c = Under(c, p[0], Around(2.0));"},
        {"Unlit/UnlitShiny", {"_Percent", "_Alpha"}, "c = Fill(c, vec4(1.0, 1.0, 1.0, p[1].x * Band(uv.x - p[0].x, 0.15)));"},
        // A whole picture that trembles, and wisps that rise from the ground.
        {"Custom/Shake",
         {"_TimeX", "_Value", "_Value2", "_Value3", "_ScreenResolution"},
         "c = texture(picture, uv + vec2(p[2].x * sin(p[0].x * p[1].x * 2.3), p[3].x * cos(p[0].x * p[1].x * 3.1))) * color;"},
        {"Custom/Smoke",
         {"_Color", "_lineWidth", "_xOffset", "_val"},
         R"(float x = uv.x + p[2].x + p[3].z * sin(uv.y * p[3].x + time * p[3].y) * (1.0 - uv.y);
    float wisps = max(Band(x - 0.5, p[1].x), max(Band(x - 0.25, p[1].x), Band(x - 0.75, p[1].x)) * 0.7);
    c = vec4(p[0].rgb, 1.0) * p[0].a * c.a * wisps * sin(3.14 * uv.y);)"},
        {"Unlit/WhiteFor2dRect", {"_Color"}, "c = Fill(c, p[0]);"},
    };
    return effects;
}

// An unknown name is no failure: the index becomes -1, a warning is logged and the list of values
// stays empty.
Material::Material(std::string_view effect) {
    const auto all = Effects();
    const auto found = std::find_if(all.begin(), all.end(), [&](const PixelEffect& one) { return effect == one.name; });
    effect_ = found == all.end() ? -1 : static_cast<int>(found - all.begin());
    if (effect_ < 0) Log::Warning("Material: no effect \"" + std::string(effect) + "\", the plain look stays");
    // The iterator may be read just for a known effect, as after a miss it stands at the end of
    // the table. A property's start value fills the first component and the other three are 0, so
    // {"_OutlineWidth", 2} becomes 2, 0, 0, 0.
    if (Known())
        for (const auto& property : found->properties) values_.push_back({property.start, 0, 0, 0});
}

std::string_view Material::Effect() const { return Effects()[EffectIndex()].name; }

// A name that the effect lacks changes nothing and is not reported. The material itself comes
// back, so calls can be chained.
Material& Material::Set(std::string_view property, Vec4 value) {
    const auto& names = Effects()[EffectIndex()].properties;
    // The loop runs over the values, not the names: a material whose effect was not found has no
    // values, and so nothing is written.
    for (std::size_t i = 0; i < values_.size(); ++i)
        if (property == names[i].name) values_[i] = value;
    return *this;
}
Vec4 Material::Get(std::string_view property) const {
    const auto& names = Effects()[EffectIndex()].properties;
    for (std::size_t i = 0; i < values_.size(); ++i)
        if (property == names[i].name) return values_[i];
    // An effect without this property answers with an empty Vec4, which a caller cannot tell from
    // a property set to that value.
    return {};
}
