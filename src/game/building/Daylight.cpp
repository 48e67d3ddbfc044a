#include "game/building/Daylight.h"

#include "core/ClientMessageConst.h"
#include "core/QEventSystem.h"
#include "engine/Graphic.h"
#include "game/building/DayNightCycleManager.h"

void Daylight::OnCreate() {
    if (const SpritePtr& drawn = Need<Image>("").sprite; drawn && picture.empty()) picture = drawn->name;  // else it was told before it woke up
    QEventSystem::GetInstance().Register(ClientMessageConst::DayNightStateChanged, this, [this](int, const Json&) { Refresh(); });
}
void Daylight::Show(const std::string& name) {
    picture = name;
    Refresh();
}
void Daylight::Refresh() { Need<Image>("").SetSprite(Pictures::Find(InLight(picture, DayNightCycleManager::NowDayNightState()))); }
