#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/story/NewStoryMenu.h"
#include "game/story/PlayerStoryData.h"
#include "game/story/StoryCollectionMenu.h"
#include "game/story/StoryPages.h"
#include "game/story/StoryTalkPage.h"
#include "game/story/StoryUnlockFuncPage.h"

void InstallStory() {
    GameManager::Install<NewStoryManager>(BaseManagerKind::NewStory);
    GameDataManager::Install<NewStoryLoader>(LoaderType::NewStory);
    PlayerDataManager::Install<PlayerStoryData>(PlayerDataKind::NewStory);
    GameDataManager::Install<StoryLinesLoader>(LoaderType::StoryLines);
    Templates::Register<StoryCollectionMenu>("StoryCollectionMenu");
    Templates::Register<NewStoryMenu>("NewStoryMenu");
    Templates::Register<StoryTalkPage>("StoryTalkPage");
    Templates::Register<StorySelectPage>("StorySelectPage");
    Templates::Register<StoryNewPicPage>("StoryNewPicPage");
    Templates::Register<StoryPicPage>("StoryPicPage");
    Templates::Register<StoryHintPage>("StoryHintPage");
    Templates::Register<StoryAniPage>("StoryAniPage");
    Templates::Register<StoryAwdPage>("StoryAwdPage");
    Templates::Register<StoryPausePage>("StoryPausePage");
    Templates::Register<StoryUnlockFuncPage>("StoryUnlockFuncPage");
    Steps::Sample("NewStoryMenu", [] {
        GameManager::GetInstance().GetBaseManager<NewStoryManager>(BaseManagerKind::NewStory)->InitStory("50_1", false, true);
        return Args{};
    });
}
