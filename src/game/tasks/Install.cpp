/*
 * Makes the loaders, player data and templates of the tasks known to the managers that create
 * them. It registers types and builds no screen itself. One screen also gets a sample, a function
 * that prepares the state it needs to be shown.
 */
#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/tasks/CommonLoveTip.h"
#include "game/tasks/MainTaskPage.h"
#include "game/tasks/NewPlayerTaskCard.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "game/tasks/TaskHints.h"
#include "game/tasks/TaskPages.h"
#include "game/tasks/TaskRow.h"
#include "game/tasks/TasksMenu.h"

void InstallTasks() {
    GameDataManager::Install<NewPlayerTaskLoader>();
    PlayerDataManager::Install<NewPlayerTaskPlayerData>();
    // Templates are found by these texts, which the compiler can't compare with the types. Here
    // each text equals its class name, so renaming a class means looking at its text as well.
    Templates::Register<NewPlayerTaskCard>("NewPlayerTaskCard");
    Templates::Register<StoryOpenTaskPage>("StoryOpenTaskPage");
    Templates::Register<StoryCompleteTaskPage>("StoryCompleteTaskPage");
    Templates::Register<NewPlayerTaskBar>("NewPlayerTaskBar");
    Templates::Register<NewPlayerTaskDescribeMenu>("NewPlayerTaskDescribeMenu");
    GameDataManager::Install<MainTaskLoader>();
    PlayerDataManager::Install<MainTaskPlayerData>();
    Templates::Register<TasksMenu>("TasksMenu");
    Templates::Register<CommonLoveTip>("CommonLoveTip");
    Templates::Register<DailyTaskPage>("DailyTaskPage");
    Templates::Register<WeekTaskPage>("WeekTaskPage");
    Templates::Register<NewTaskItem>("NewTaskItem");
    Templates::Register<TaskItem>("TaskItem");
    Templates::Register<MainTaskPage>("MainTaskPage");
    Templates::Register<MainTaskInfo>("MainTaskInfo");
    Templates::Register<TaskHints>("TaskHints");
    Steps::Sample("NewPlayerTaskDescribeMenu", [] {
        // Runs when the sample is asked for, not during installation, and writes to the shared
        // player data: task 10 is current and 9 the last one completed.
        auto& tasks = Data<NewPlayerTaskPlayerData>();
        tasks.currentTaskIndex = 10;
        tasks.lastCompleteTaskIndex = 9;
        return Args{};
    });
}
