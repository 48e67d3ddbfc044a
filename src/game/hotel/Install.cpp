#include "core/GameScene.h"
#include "game/Features.h"
#include "game/hotel/HotelMenu.h"

void InstallHotel() {
    Templates::Register<HotelMenu>("HotelMenu");
    GameScene::Install<Indoor_Manager>(Scene::Indoor, "Indoor");
}
