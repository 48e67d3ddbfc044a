#include "game/Features.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenLoader.h"

void InstallKitchen() {
    GameDataManager::Install<KitchenLoader>(LoaderType::Kitchen);
    PlayerDataManager::Install<KitchPlayerData>(PlayerDataKind::Kitchen);
}
