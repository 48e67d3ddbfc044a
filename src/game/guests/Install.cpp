#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/GuestPlayerData.h"
#include "game/guests/OfflineBenefitsMenu.h"
#include "game/guests/ShoppingManager.h"
#include "game/guests/ShoppingMenu.h"
#include "game/guests/ShoppingPlayerData.h"

void InstallGuests() {
    GameDataManager::Install<CustomLoader>(LoaderType::Custom);
    PlayerDataManager::Install<CustomPlayerData>(PlayerDataKind::Custom);
    PlayerDataManager::Install<GuestPlayerData>(PlayerDataKind::Guest);
    PlayerDataManager::Install<ShoppingPlayerData>(PlayerDataKind::Shopping);
    GameManager::Install<ShoppingManager>(BaseManagerKind::Shopping);
    Templates::Register<ShoppingMenu>("ShoppingMenu");
    Templates::Register<OfflineBenefitsMenu>("OfflineBenefitsMenu");
}
