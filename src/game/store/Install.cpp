#include "core/GameManager.h"
#include "game/Features.h"
#include "game/store/StoreLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/store/StoreSteps.h"
#include "sdk/GameSDKManager.h"

void InstallStore() {
    GameDataManager::Install<StoreLoader>();
    PlayerDataManager::Install<StorePlayerData>();
    GameSDKManager::productPrices = [] { return Table<StoreLoader>().ProductPrices(); };
    AddStoreSteps();
}
