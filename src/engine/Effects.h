// The effects that materials name, and what they do to a pixel. Later screens add theirs here.
#pragma once
#include <span>
#include <vector>

struct PixelEffect {
    struct Property {
        const char* name;
        float start;  // of a new material
        constexpr Property(const char* property, float value = 0) : name(property), start(value) {}
    };
    const char* name;
    std::vector<Property> properties;
    const char* glsl;  // `c` is the premultiplied pixel, `p` the properties in their order
};
std::span<const PixelEffect> Effects();
