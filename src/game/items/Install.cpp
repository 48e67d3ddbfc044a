#include "game/Features.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"

void InstallItems() {
    GameDataManager::Install<AdvBonusLoader>(LoaderType::AdvBonus);
    PlayerDataManager::Install<CurrencyPlayerData>(PlayerDataKind::Currency);
    PlayerDataManager::Install<ItemPlayerData>(PlayerDataKind::Items);
}
