#include "game/Features.h"
#include "game/farm/FarmPlayerData.h"

void InstallFarm() {
    GameDataManager::Install<FarmLoader>(LoaderType::Farm);
    PlayerDataManager::Install<FarmPlayerData>(PlayerDataKind::Farm);
}
