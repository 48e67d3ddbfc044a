#include "engine/Template.h"
#include "game/Features.h"
#include "game/achievements/AchievementDetailContent.h"
#include "game/achievements/AchievementHomeContent.h"
#include "game/achievements/AchievementMenu.h"
#include "game/achievements/AchievementPlayerData.h"

void InstallAchievements() {
    GameDataManager::Install<AchievementLoader>();
    PlayerDataManager::Install<AchievementPlayerData>();
    Templates::Register<AchievementMenu>("AchievementMenu");
    Templates::Register<AchievementHomeContent>("AchievementHomeContent");
    Templates::Register<AchievementDetailContent>("AchievementDetailContent");
    Templates::Register<AchievementDetailItem>("AchievementDetailItem");
}
