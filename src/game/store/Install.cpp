#include "game/Features.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/store/StoreSteps.h"

void InstallStore() {
    GameDataManager::Install<StoreLoader>();
    PlayerDataManager::Install<StorePlayerData>();
    AddStoreSteps();
}
