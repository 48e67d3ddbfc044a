#include "core/GameScene.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotel/BuildingLoader.h"
#include "game/hotel/HotelLevelLoader.h"
#include "game/hotel/HotelMenu.h"
#include "game/hotel/RoomsData.h"

void InstallHotel() {
    GameDataManager::Install<BuildingLoader>(LoaderType::BuildingData);
    GameDataManager::Install<HotelLevelLoader>(LoaderType::HotelLevel);
    PlayerDataManager::Install<RoomsData>(PlayerDataKind::Room);
    Templates::Register<HotelMenu>("HotelMenu");
    GameScene::Install<Indoor_Manager>(Scene::Indoor, "Indoor");
}
