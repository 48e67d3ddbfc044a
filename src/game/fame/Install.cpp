/*
 * Registers the fame table and the player's fame data.
 */
#include "game/Features.h"
#include "game/fame/FamePlayerData.h"

void InstallFame() {
    GameDataManager::Install<FameLoader>();
    PlayerDataManager::Install<FamePlayerData>();
}
