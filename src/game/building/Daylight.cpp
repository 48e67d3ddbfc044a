/*
 * Shows the picture that fits the time of day, chosen anew when the component is enabled, given
 * another name or told that the time of day has changed.
 */
#include "game/building/Daylight.h"

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "engine/Graphic.h"
#include "engine/World.h"
#include "game/building/DayNightCycleManager.h"

void Daylight::OnCreate() {
    const auto* inWorld = Object().Get<SpriteRenderer>();
    if (const SpritePtr& drawn = inWorld ? inWorld->sprite : Need<Image>("").sprite; drawn && picture.empty()) picture = drawn->name;  // else it was told before it woke up
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [this](int, const Json&) { Refresh(); });
}
void Daylight::Show(const std::string& name) {
    picture = name;
    Refresh();
}
void Daylight::Refresh() {
    // Starts from the daytime name and not from the sprite now shown, so repeated calls do not
    // build on each other.
    const SpritePtr lit = Pictures::Find(InLight(picture, DayNightCycleManager::NowDayNightState()));
    if (auto* inWorld = Object().Get<SpriteRenderer>()) inWorld->sprite = lit;
    else Need<Image>("").SetSprite(lit);
}
