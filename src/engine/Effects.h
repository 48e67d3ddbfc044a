// The effects that materials name, and what they do to a pixel. Later screens add theirs here.
#pragma once
#include <span>
#include <vector>

struct PixelEffect {
    const char* name;
    std::vector<const char*> properties;
    const char* glsl;  // `c` is the premultiplied pixel, `p` the properties in their order
};
std::span<const PixelEffect> Effects();
