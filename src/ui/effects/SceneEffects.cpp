/*
 * Shakes a camera's picture through a shader on it, and builds the smoke material for a sprite.
 * Trigger only opens the shake; the frames after it attach the shader, feed it and close it again
 * when the timer runs out.
 */
#include "ui/effects/SceneEffects.h"

#include "engine/Time.h"

void ShakeEffect::Fields(FieldVisitor& field) {
    field("shakeShader", shakeShader);
    field("m_size", m_size);
    field("m_duration", m_duration);
    field("m_speed", m_speed);
}
void ShakeEffect::Trigger() {
    closed = false;
    m_timer = 0;
}
void ShakeEffect::StopEffect() {
    closed = true;
    m_timer = 0;
    if (auto* camera = Get<Camera>()) camera->effect = Material();
}
void ShakeEffect::OnFrame() {
    if (closed) return;
    // m_duration works as a rate: at 2 the limit of 1.1 is reached after 0.55 seconds. A larger
    // value means a shorter shake.
    m_timer += Time::Delta() * m_duration;
    if (m_timer > 1.1f) return StopEffect();
    m_time += Time::Delta();
    const Vec2 screen = Screen::Pixels();
    Camera& camera = Object().Need<Camera>();
    // The shader is attached only where the camera has no effect, so the frames of one shake go on
    // using the same material.
    if (camera.effect == Material()) camera.effect = Material(shakeShader);
    camera.effect.Set("_TimeX", m_time).Set("_Value", m_speed).Set("_Value2", m_size * 0.008f).Set("_Value3", m_size * 0.008f);
    camera.effect.Set("_ScreenResolution", Vec4{screen.x, screen.y, 0, 0});
}

void ShitSmokeVfx::Fields(FieldVisitor& field) {
    field("spr", spr);
    field("color", color);
    field("width", width);
    field("xOffset", xOffset);
    field("info", info);
}
void ShitSmokeVfx::RefreshMat() {
    // Builds a new material from the fields, so a field changed after the start shows only after
    // another call.
    spr->material = Material("Custom/Smoke").Set("_Color", color).Set("_lineWidth", width).Set("_xOffset", xOffset).Set("_val", info);
}
