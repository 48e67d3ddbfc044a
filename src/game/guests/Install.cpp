#include "game/Features.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/GuestPlayerData.h"

void InstallGuests() {
    GameDataManager::Install<CustomLoader>(LoaderType::Custom);
    PlayerDataManager::Install<CustomPlayerData>(PlayerDataKind::Custom);
    PlayerDataManager::Install<GuestPlayerData>(PlayerDataKind::Guest);
}
