/*
 * Registers the tutorial's loader and templates, and adds a step and a sample that start an act
 * directly. Both go through Begin, so the story is set up before the scene is paused or the
 * sample's arguments are returned.
 */
#include <stdexcept>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/story/NewStoryManager.h"
#include "game/tutorial/CommonDialogAnim.h"
#include "game/tutorial/StoryLoader.h"
#include "game/tutorial/TutorialMenu.h"

namespace {
void Begin(const std::string& act) {
    auto& stories = Manager<NewStoryManager>();
    // An unknown act leaves by exception, so the step doesn't pause the scene for a story that
    // isn't there.
    if (!stories.InitStory(act, NewStoryManager::Kind::Tutorial)) throw std::runtime_error("there is no such act");
}
}  // namespace

void InstallTutorial() {
    GameDataManager::Install<StoryLoader>();
    Templates::Register<TutorialMenu>("TutorialMenu");
    Templates::Register<CommonDialogAnim>("CommonDialogAnim");
    Steps::Add("tutorial", [](const std::string& act) {  // "tutorial 1_1": plays it, whatever the player has done
        Begin(act);
        SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
    });
    Steps::Sample("TutorialMenu", [] {
        Begin("1_1");
        return Args{};
    });
}
