#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/tasks/NewPlayerTaskCard.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"

void InstallTasks() {
    GameDataManager::Install<NewPlayerTaskLoader>();
    PlayerDataManager::Install<NewPlayerTaskPlayerData>();
    Templates::Register<NewPlayerTaskCard>("NewPlayerTaskCard");
    Templates::Register<StoryOpenTaskPage>("StoryOpenTaskPage");
    Templates::Register<StoryCompleteTaskPage>("StoryCompleteTaskPage");
    Templates::Register<NewPlayerTaskBar>("NewPlayerTaskBar");
    Templates::Register<NewPlayerTaskDescribeMenu>("NewPlayerTaskDescribeMenu");
    Steps::Sample("NewPlayerTaskDescribeMenu", [] {
        auto& tasks = Data<NewPlayerTaskPlayerData>();
        tasks.currentTaskIndex = 10;
        tasks.lastCompleteTaskIndex = 9;
        return Args{};
    });
}
