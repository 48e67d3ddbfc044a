#include "engine/Effects.h"

#include <algorithm>

#include "engine/Renderer.h"
#include "lib/Log.h"

std::span<const PixelEffect> Effects() {
    static const PixelEffect effects[] = {
        {"", {}, ""},
        {"Mask", {}, "if (c.a < 0.5) discard;"},
        // Every animated figure: a silhouette by degrees, and a light laid over it.
        {"Figure", {"_FillPhase", "_FillColor", "_AddColor"}, "c = Fill(Fill(c, vec4(p[1].rgb, p[0].x)), p[2]);"},
        {"Custom/Grey", {}, "c.rgb = vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114)));"},
        {"Custom/FillOutline2Shadow",
         {"_UvRect",        "_Enable",       "_EnableFill",       "_EnableFillAlpha", "_EnableScale",  "_EnableOutline",
          "_EnableOutline2", "_EnableShadow", "_EnableCover",      "_EnableFlash",     "_FillColor",    "_OutlineColor",
          "_OutlineColor2", "_ShadowColor",  "_CoverColor",       "_FlashColor",      "_FillAreaAlpha", "_OutlineWidth",
          "_OutlineWidth2", "_CheckCount",   "_OutLineAlphaCheck", "_ShadowAngle",     "_ShadowExpert", "_ShadowOffset",
          "_ShadowCheckAlpha", "_ScaleOffsetX", "_ScaleOffsetY",   "_FlashWidth",      "_FlashCos",     "_FlashY"},
         R"(if (p[1].x > 0.5) {
        if (p[2].x > 0.5) c = Fill(c, p[10]);
        if (p[8].x > 0.5) c = Fill(c, p[14]);
        if (p[9].x > 0.5) c = Fill(c, vec4(p[15].rgb, p[15].a * Band(uv.y + uv.x * p[28].x - p[29].x, p[27].x)));
        if (p[3].x > 0.5) c *= p[16].x;
        if (p[5].x > 0.5) c = Under(c, p[11], Around(p[17].x));
        if (p[6].x > 0.5) c = Under(c, p[12], Around(p[17].x + p[18].x));
        float angle = radians(p[21].x);
        if (p[7].x > 0.5) c = Under(c, p[13], Shifted(p[23].x * vec2(cos(angle), -sin(angle))));
    })"},
        {"Custom/Zuvo/FillOutline",
         {"_UvRect", "_Enable", "_EnableFill", "_EnableOutline", "_FillColor", "_OutlineColor"},
         R"(if (p[1].x > 0.5) {
        if (p[2].x > 0.5) c = Fill(c, p[4]);
        if (p[3].x > 0.5) c = Under(c, p[5], Around(2.0));
    })"},
        {"Custom/Zuvo/FillColor", {"_UvRect", "_Enable", "_InlineColor"}, "if (p[1].x > 0.5) c = Fill(c, p[2]);"},
        {"Custom/ZuvoOutline",
         {"_UvRect", "_Enable", "_InlineColor", "_OutlineColor"},
         "if (p[1].x > 0.5) c = Under(Fill(c, p[2]), p[3], Around(2.0));"},
        // Its outline keeps its strength while the picture fades. Screens use either name for the colour.
        {"Custom/ZuvoOutlineUnAlpha",
         {"_UvRect", "_Enable", "_InlineColor", "_OutlineColor", "_OutlineColor1"},
         "if (p[1].x > 0.5) c = Under(Fill(c, p[2]), p[3].a > 0.0 ? p[3] : p[4], Around(2.0) / max(color.a, 0.001));"},
        {"Custom/Edge", {"_SetColor"}, "c = Under(c, p[0], Around(2.0));"},
        {"Unlit/UnlitShiny", {"_Percent", "_Alpha"}, "c = Fill(c, vec4(1.0, 1.0, 1.0, p[1].x * Band(uv.x - p[0].x, 0.15)));"},
        {"Unlit/WhiteFor2dRect", {"_Color"}, "c = vec4(p[0].rgb, 1.0) * p[0].a * c.a;"},
    };
    return effects;
}

Material::Material(std::string_view effect) {
    const auto all = Effects();
    const auto found = std::find_if(all.begin(), all.end(), [&](const PixelEffect& one) { return effect == one.name; });
    effect_ = found == all.end() ? -1 : static_cast<int>(found - all.begin());
    if (effect_ < 0) Log::Warning("Material: no effect \"" + std::string(effect) + "\", the plain look stays");
    values_.resize(Known() ? found->properties.size() : 0);
}

std::string_view Material::Effect() const { return Effects()[static_cast<std::size_t>(EffectIndex())].name; }

Material& Material::Set(std::string_view property, Vec4 value) {
    const auto& names = Effects()[static_cast<std::size_t>(EffectIndex())].properties;
    for (std::size_t i = 0; i < values_.size(); ++i)
        if (property == names[i]) values_[i] = value;
    return *this;
}
Vec4 Material::Get(std::string_view property) const {
    const auto& names = Effects()[static_cast<std::size_t>(EffectIndex())].properties;
    for (std::size_t i = 0; i < values_.size(); ++i)
        if (property == names[i]) return values_[i];
    return {};
}
