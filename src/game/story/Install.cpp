#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/story/NewStoryMenu.h"
#include "game/story/PlayerStoryData.h"
#include "game/story/StoryTalkPage.h"

void InstallStory() {
    GameManager::Install<NewStoryManager>(BaseManagerKind::NewStory);
    GameDataManager::Install<NewStoryLoader>(LoaderType::NewStory);
    PlayerDataManager::Install<PlayerStoryData>(PlayerDataKind::NewStory);
    Templates::Register<NewStoryMenu>("NewStoryMenu");
    Templates::Register<StoryTalkPage>("StoryTalkPage");
    Steps::Sample("NewStoryMenu", [] {
        GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory)->InitStory("50_1", false, true);
        return Args{};
    });
}
