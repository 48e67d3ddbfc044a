#include "core/GameManager.h"
#include "game/Features.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"

void InstallActivities() {
    GameDataManager::Install<ActivityLoader>();
    GameDataManager::Install<AnniversaryActivityLoader>();
    PlayerDataManager::Install<ActivityPlayerData>();
    PlayerDataManager::Install<ActivityExtendPlayerData>();
}
