/*
 * Registers the egg feature: its table of cats, the player's eggs, and the two components that
 * templates find by name.
 */
#include "data/GameDataManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/eggs/EggCatPoolLoader.h"
#include "game/eggs/EggPlayerData.h"
#include "game/eggs/EggSpawnMenu.h"
#include "game/eggs/HatchEggAnim.h"

void InstallEggs() {
    GameDataManager::Install<EggCatPoolLoader>();
    PlayerDataManager::Install<EggPlayerData>();
    Templates::Register<EggSpawnMenu>("EggSpawnMenu");
    Templates::Register<HatchEggAnim>("HatchEggAnim");
}
