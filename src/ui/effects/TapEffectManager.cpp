/*
 * Plays a short animation where the pointer is pressed, with one instance kept across scenes. The
 * base class handles the instance, the scene events and the tap; its subclass adds the skin and
 * the drag threshold through virtual calls. Each press dresses the figure, turns and places it,
 * then plays it once.
 */
#include "ui/effects/TapEffectManager.h"

#include <algorithm>
#include <cmath>

#include "engine/Canvas.h"
#include "engine/Pointer.h"
#include "engine/Scenes.h"
#include "lib/Log.h"
#include "ui/animation/SpineUtils.h"

namespace {
Ref<TouchEffectManager> instance;
constexpr float randomAngle[] = {0, -60, -25, -90};
}  // namespace

void TouchEffectManager::OnCreate() {
    Log::Info("TouchEffectManager::Awake");
    // Leaves before the scene subscription and the keeping across scenes, so that a duplicate
    // takes no part in either.
    if (instance) return Object().Destroy();
    instance = this;
    Object().KeepAcrossScenes();
    Need("Effect").SetActive(false);
    // The call is virtual, so the subclass's version runs on each load.
    Scenes::Loaded().Add(this, [this] { OnSceneLoaded(); });
}

void TouchEffectManager::OnSceneLoaded() {
    const std::string next = Scenes::ActiveName();
    Log::Info("TouchEffectManager::正在卸载场景：" + scene);
    Log::Info("TouchEffectManager::场景在变动：" + scene + "TouchEffectManager::场景在变动：" + next);
    Log::Info("TouchEffectManager::正在加载场景：arg0.name:" + next + "   arg0.name:" + std::to_string(Scenes::ActiveIndex()) + "   ");
    // Set last, because the lines above still log the scene that was left.
    scene = next;
}

void TouchEffectManager::OnFrame() {
    if (Pointer::Pressed()) ShowEffectByclick();
}

void TouchEffectManager::ShowEffectByclick() {
    auto& effect = Need<SkeletonGraphic>("Effect");
    Dress(effect);
    // Advances before use: the first tap turns by -60, then come -25, -90 and 0.
    idx = (idx + 1) % static_cast<int>(std::size(randomAngle));
    effect.Object().SetWorldPosition(Pointer::World());
    effect.Object().SetRotation(randomAngle[idx]);
    effect.SetActive(true);
    SpineUtils::PlayAnim(&effect, 0, "animation", false);
}

// Needs an instance that OnCreate has already set. One of another kind makes the cast throw
// std::bad_cast.
TapEffectManager& TapEffectManager::GetInstance() { return dynamic_cast<TapEffectManager&>(*instance); }
// Swaps only the data; the Rebuild in SetRandomSkin applies it when the next tap dresses the
// figure.
void TapEffectManager::SetTouchSpine(FigurePtr skeletonDataAsset) { Need<SkeletonGraphic>("Effect").skeleton = std::move(skeletonDataAsset); }
void TapEffectManager::Dress(Figure& effect) { SpineUtils::SetRandomSkin(effect); }

void TapEffectManager::OnSceneLoaded() {
    TouchEffectManager::OnSceneLoaded();
    SetActiveTapEffect(true);                      // the hall may have been left with toy or brush in hand
    SetpixelDragThreshold();
}
// A finger trembles by more pixels where they are finer. Never less than what suits a plain screen.
void TapEffectManager::SetpixelDragThreshold() {
    constexpr float usual = Pointer::UsualDragThreshold, pixelDragThresholdRate = 160;
    Log::Info("defaultDrayTheshold : " + std::to_string(static_cast<int>(usual)) + "    Screen.dpi:" + std::to_string(static_cast<int>(Screen::Density())));
    // At density 400 the threshold is 2.5 times the usual, cut to whole pixels. At 160 and below,
    // or when the density comes as 0, the usual one stays.
    Pointer::SetDragThreshold(std::max(usual, std::trunc(Screen::Density() * usual / pixelDragThresholdRate)));
    Log::Info("defaultDrayTheshold : " + std::to_string(static_cast<int>(Pointer::DragThreshold())));
}
