#include "game/Features.h"
#include "game/achievements/AchievementLoader.h"
#include "game/achievements/AchievementPlayerData.h"

void InstallAchievements() {
    GameDataManager::Install<AchievementLoader>();
    PlayerDataManager::Install<AchievementPlayerData>();
}
