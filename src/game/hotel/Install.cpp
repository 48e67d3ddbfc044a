#include "core/GameScene.h"
#include "game/Features.h"
#include "game/hotel/BuildingLoader.h"
#include "game/hotel/HotelLevelLoader.h"
#include "game/hotel/HotelMenu.h"

void InstallHotel() {
    GameDataManager::Install<BuildingLoader>(LoaderType::BuildingData);
    GameDataManager::Install<HotelLevelLoader>(LoaderType::HotelLevel);
    Templates::Register<HotelMenu>("HotelMenu");
    GameScene::Install<Indoor_Manager>(Scene::Indoor, "Indoor");
}
