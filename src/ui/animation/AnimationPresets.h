// The presets of CommonAnimation by name: for templates, the gallery, and whatever tries them all.
#pragma once
#include <span>

#include "ui/animation/CommonAnimation.h"

struct AnimationPreset {
    const char* name;
    void (*play)(GameObject& element, CommonAnimation::Done done);
};
std::span<const AnimationPreset> AnimationPresets();  // in the order of CommonAnimation.h
// One of them; those that never end are done at once, and so is a name that nobody has, with a warning.
void PlayPreset(const std::string& name, GameObject& element, CommonAnimation::Done done = nullptr);
