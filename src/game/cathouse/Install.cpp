#include "game/Features.h"
#include "game/cathouse/CatHouseKizunaLoader.h"
#include "game/cathouse/CatHousePlayerData.h"
#include "game/cathouse/CatHouseSteps.h"

void InstallCatHouse() {
    GameDataManager::Install<CatHouseLoader>(LoaderType::CatHouse);
    GameDataManager::Install<CatHouseKizunaLoader>(LoaderType::CatHouseKizuna);
    PlayerDataManager::Install<CatHousePlayerData>(PlayerDataKind::CatHouse);
    AddCatHouseSteps();
}
