/*
 * Installs the data of the account's services and registers the component that shows the player's
 * number.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/services/OthersPlayerData.h"
#include "game/services/PlayerIDText.h"

void InstallServices() {
    PlayerDataManager::Install<OthersPlayerData>();
    Templates::Register<PlayerIDText>("PlayerIDText");
}
