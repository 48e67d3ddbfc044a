#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/tasks/NewPlayerTaskCard.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"

void InstallTasks() {
    GameDataManager::Install<NewPlayerTaskLoader>(LoaderType::NewPlayerTask);
    PlayerDataManager::Install<NewPlayerTaskPlayerData>(PlayerDataKind::NewPlayerTask);
    Templates::Register<NewPlayerTaskCard>("NewPlayerTaskCard");
    Templates::Register<StoryOpenTaskPage>("StoryOpenTaskPage");
    Templates::Register<StoryCompleteTaskPage>("StoryCompleteTaskPage");
    Templates::Register<NewPlayerTaskBar>("NewPlayerTaskBar");
    Templates::Register<NewPlayerTaskDescribeMenu>("NewPlayerTaskDescribeMenu");
    Steps::Sample("NewPlayerTaskDescribeMenu", [] {
        auto& tasks = *GameManager::GetPlayerData<NewPlayerTaskPlayerData>(PlayerDataKind::NewPlayerTask);
        tasks.currentTaskIndex = 10;
        tasks.lastCompleteTaskIndex = 9;
        return Args{};
    });
}
