#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/CustomManager.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/CustomerQueueManager.h"
#include "game/guests/GuestPlayerData.h"
#include "game/guests/StreetCat.h"

void InstallGuests() {
    GameManager::Install<CustomManager>(BaseManagerKind::Custom);
    GameDataManager::Install<CustomLoader>(LoaderType::Custom);
    PlayerDataManager::Install<CustomPlayerData>(PlayerDataKind::Custom);
    PlayerDataManager::Install<GuestPlayerData>(PlayerDataKind::Guest);
    Templates::Register<CustomerQueueManager>("CustomerQueueManager");
    Templates::Register<StreetQueueCustomer>("StreetQueueCustomer");
    Templates::Register<StreetView>("StreetView");
    Templates::Register<StreetCat>("StreetCat");
}
