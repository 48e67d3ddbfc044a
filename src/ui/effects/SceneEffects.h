// What components do to the world's picture: a shake of the whole, smoke above one spot.
#pragma once
#include <string>

#include "engine/World.h"

// Shakes what its camera sees, for 1.1 / m_duration seconds from Trigger.
class ShakeEffect : public Component {
public:
    std::string shakeShader = "Custom/Shake";
    float m_size = 1, m_duration = 1, m_speed = 15;
    void Fields(FieldVisitor& field) override;
    void Trigger();
    void StopEffect();
    void OnFrame() override;
    void OnDisable() override { StopEffect(); }
    bool CloseEffect() const { return closed; }    // no shake runs

private:
    bool closed = true;
    float m_time = 1, m_timer = 0;                 // the first goes on from shake to shake
};

// Wisps of smell over the cat litter.
class ShitSmokeVfx : public Component {
public:
    Ref<SpriteRenderer> spr;
    Color color;
    float width = 0.05f, xOffset = 0;
    Vec4 info{6, 2, 0.1f, 0};                      // how the wisps sway: waves, speed, breadth
    void Fields(FieldVisitor& field) override;
    void OnStart() override { RefreshMat(); }
    void RefreshMat();
};
