#include "engine/Template.h"
#include "game/Features.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenCompoundDoneMenu.h"
#include "game/kitchen/KitchenLoader.h"
#include "game/kitchen/KitchenMenu.h"

void InstallKitchen() {
    GameDataManager::Install<KitchenLoader>(LoaderType::Kitchen);
    PlayerDataManager::Install<KitchPlayerData>(PlayerDataKind::Kitchen);
    Templates::Register<KitchenMenu>("KitchenMenu");
    Templates::Register<KitchenCompoundDoneMenu>("KitchenCompoundDoneMenu");
}
