#include "engine/Template.h"
#include "game/Features.h"
#include "game/garden/Garden.h"
#include "game/garden/CatHouseRoom.h"
#include "game/garden/CatHouseTrip.h"
#include "game/garden/GardenBubble.h"
#include "game/garden/GardenBuildPanel.h"
#include "game/garden/GardenBuilding.h"
#include "game/garden/GardenClock.h"
#include "game/garden/GardenHouseBubbles.h"
#include "game/garden/GardenHousePanel.h"
#include "game/garden/GardenLoader.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/GardenStateWidgets.h"
#include "game/garden/GardenStoryPanel.h"
#include "game/garden/GardenViewPanel.h"

void InstallGarden() {
    GameDataManager::Install<GardenLoader>(LoaderType::Garden);
    PlayerDataManager::Install<GardenPlayerData>(PlayerDataKind::Garden);
    Templates::Register<Garden>("Garden");
    Templates::Register<GardenData>("GardenData");
    Templates::Register<GardenConstPlaceData>("GardenConstPlace");
    Templates::Register<GardenBuilding>("GardenBuilding");
    Templates::Register<GardenGridMarks>("GardenGridMarks");
    Templates::Register<GardenMenu>("GardenMenu");
    Templates::Register<GardenBubble>("GardenBubble");
    Templates::Register<CatHouseRoom>("CatHouseRoom");
    Templates::Register<CatHouseTrip>("CatHouseTrip");
    Templates::Register<CatHouseTripInfo>("CatHouseTripInfo");
    Templates::Register<CatHouseTripDeco>("CatHouseTripDeco");
    Templates::Register<CatHouseTripSound>("CatHouseTripSound");
    Templates::Register<GardenTouch>("GardenTouch");
    Templates::Register<GardenViewPanel>("GardenViewPanel");
    Templates::Register<GardenBuildPanel>("GardenBuildPanel");
    Templates::Register<GardenHousePanel>("GardenHousePanel");
    Templates::Register<GardenTripPanel>("GardenTripPanel");
    Templates::Register<GardenStoryPanel>("GardenStoryPanel");
    Templates::Register<GardenHouseBubbles>("GardenHouseBubbles");
    Templates::Register<GardenCameraPanel>("GardenCameraPanel");
    Templates::Register<GardenClock>("GardenClock");
    Templates::Register<StateValueItem>("StateValueItem");
    Templates::Register<CatInteractBtnItem>("CatInteractBtnItem");
    Templates::Register<SceneItemStateValueItem>("SceneItemStateValueItem");
    Templates::Register<BuffUiItem>("BuffUiItem");
}
