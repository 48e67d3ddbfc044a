// The presets of CommonAnimation by name: for the gallery, and for whatever tries them all.
#pragma once
#include <span>

#include "engine/GameObject.h"

struct AnimationPreset {
    const char* name;
    void (*play)(GameObject& element);
};
std::span<const AnimationPreset> AnimationPresets();  // in the order of CommonAnimation.h
