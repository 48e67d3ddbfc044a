#include "engine/Effects.h"

#include <algorithm>

#include "engine/Renderer.h"
#include "lib/Log.h"

std::span<const PixelEffect> Effects() {
    static const PixelEffect effects[] = {
        {"", {}, ""},
        {"Mask", {}, "if (c.a < 0.5) discard;"},
        {"Custom/Grey", {}, "c.rgb = vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114)));"},
        {"Custom/Zuvo/FillColor", {"_UvRect", "_Enable", "_InlineColor"}, "if (p[1].x > 0.5) c.rgb = mix(c.rgb, p[2].rgb * c.a, p[2].a);"},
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
