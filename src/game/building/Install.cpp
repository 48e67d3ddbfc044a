/*
 * Makes the tables, player data, managers and template components of the buildings known to the
 * rest of the game.
 */
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/building/BuildingLoader.h"
#include "game/building/DayNightCycleManager.h"
#include "game/building/Daylight.h"
#include "game/building/DecoSuitLoader.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/IndoorFurnAnim.h"
#include "game/building/RoomPartJsonManager.h"
#include "game/building/RoomResLoader.h"
#include "game/building/RoomsData.h"

void InstallBuilding() {
    GameDataManager::Install<BuildingLoader>();
    GameDataManager::Install<DateLoader>();
    GameDataManager::Install<DecoSuitLoader>();
    GameDataManager::Install<HotelLevelLoader>();
    PlayerDataManager::Install<HotelLevelPlayerData>();
    PlayerDataManager::Install<RoomsData>();
    GameManager::Install<RoomPartJsonManager>();
    GameManager::Install<DayNightCycleManager>();
    GameManager::Install<HotelLevelManager>();
    // Lets GamePlayerData tell the level without depending on HotelLevelPlayerData. The level is
    // read at each call, so it follows every change.
    GamePlayerData::hotelLevel = [] { return Data<HotelLevelPlayerData>().currentLevel; };
    // The text is the name under which a template finds the component, so it has to stay the same
    // as in the templates.
    Templates::Register<RoomResLoader>("RoomResLoader");
    Templates::Register<IndoorFurnAnim>("IndoorFurnAnim");
    Templates::Register<Daylight>("Daylight");
}
