#include "game/Features.h"
#include "game/kitchen/KitchPlayerData.h"

void InstallKitchen() { PlayerDataManager::Install<KitchPlayerData>(PlayerDataKind::Kitchen); }
