#include "game/Features.h"
#include "game/cathouse/CatHouseKizunaLoader.h"

void InstallCatHouse() {
    GameDataManager::Install<CatHouseLoader>(LoaderType::CatHouse);
    GameDataManager::Install<CatHouseKizunaLoader>(LoaderType::CatHouseKizuna);
}
