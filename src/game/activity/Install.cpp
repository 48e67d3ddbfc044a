/*
 * Installs the activity tables and the player's activity data, and sets the hook that tells
 * whether the player is done with an item.
 */
#include "core/GameManager.h"
#include "game/Features.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/items/Fitting.h"

void InstallActivities() {
    GameDataManager::Install<ActivityLoader>();
    GameDataManager::Install<AnniversaryActivityLoader>();
    PlayerDataManager::Install<ActivityPlayerData>();
    PlayerDataManager::Install<ActivityExtendPlayerData>();
    // The player's data is looked up at each call, not here.
    Holder::playerIsDoneWith = [](const std::string& itemID) { return Data<ActivityPlayerData>().activityMiniGameData.IsDoneWith(itemID); };
}
