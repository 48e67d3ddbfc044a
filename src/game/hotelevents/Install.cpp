#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotelevents/HotelEventLoader.h"
#include "game/hotelevents/HotelEventManager.h"
#include "game/hotelevents/HotelEventPlayerData.h"

void InstallHotelEvents() {
    GameDataManager::Install<HotelEventLoader>(LoaderType::HotelEvent);
    PlayerDataManager::Install<HotelEventPlayerData>(PlayerDataKind::HotelEvent);
    GameManager::Install<HotelEventManager>(BaseManagerKind::HotelEvent);
    Templates::Register<HotelEventHandler_EventBar>("HotelEventHandler_EventBar");
}
