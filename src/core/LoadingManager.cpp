/*
 * Stops sound effects, clears the templates and releases unused pictures, announces the next scene
 * through a shared signal, then runs a coroutine that steps the load once a frame, shows its
 * percentage and activates the scene at the end.
 */
#include "core/LoadingManager.h"

#include "core/GameManager.h"
#include "data/SoundManager.h"
#include "engine/Controls.h"
#include "engine/Scenes.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "lib/Log.h"

void LoadingManager::Fields(FieldVisitor& field) {
    field("loadingSlider", loadingSlider);
    field("loadingText", loadingText);
}

Signal<Scene>& LoadingManager::Soon() {
    static Signal<Scene> soon;
    return soon;
}

void LoadingManager::OnStart() {
    SoundManager::GetInstance().StopAllSoundEffect();
    Templates::Clear();
    Pictures::ReleaseUnused();  // of the scene that is gone
    SetLoadingPercentage(0);
    Log::Info("开始加载下一场景…………");
    Soon().Raise(static_cast<Scene>(GetNextScene()));
    Routines::Start(this, Load());
}

// A current scene outside 0 to 3 falls back to 1, both for the signal and for the load.
int LoadingManager::GetNextScene() {
    const int scene = static_cast<int>(GameManager::CurrentScene);
    return scene >= 0 && scene <= 3 ? scene : 1;
}

void LoadingManager::SetLoadingPercentage(int percent) {
    loadingSlider->Set(static_cast<float>(percent));
    loadingText->SetText(std::to_string(percent) + "%");
}

Routine LoadingManager::Load() {
    constexpr int nearlyThere = 88;
    Scenes::Loading operation(GetNextScene());
    while (operation.Percent() < 100) {
        co_await NextFrame();
        operation.Step();
        SetLoadingPercentage(operation.Percent());
        // This holds on each pass above 88, so the call repeats until the loop ends.
        if (operation.Percent() > nearlyThere) SoundManager::GetInstance().ClearBGM();
    }
    operation.Activate();
}
