/*
 * Installs the kitchen's catalogue and player data, and registers its two menu components under
 * the names by which templates find them.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenCompoundDoneMenu.h"
#include "game/kitchen/KitchenLoader.h"
#include "game/kitchen/KitchenMenu.h"

void InstallKitchen() {
    GameDataManager::Install<KitchenLoader>();
    PlayerDataManager::Install<KitchPlayerData>();
    Templates::Register<KitchenMenu>("KitchenMenu");
    Templates::Register<KitchenCompoundDoneMenu>("KitchenCompoundDoneMenu");
}
