/*
 * Installs the tables of achievements and tasks, and the player's progress in both.
 */
#include "game/Features.h"
#include "game/deeds/AchievementPlayerData.h"
#include "game/deeds/TaskPlayerData.h"

void InstallDeeds() {
    GameDataManager::Install<AchievementLoader>();
    GameDataManager::Install<TasksLoader>();
    PlayerDataManager::Install<AchievementPlayerData>();
    PlayerDataManager::Install<TaskPlayerData>();
}
