#include "game/Features.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"

void InstallCollect() {
    GameDataManager::Install<CollectGameLoader>(LoaderType::CollectGame);
    PlayerDataManager::Install<CollectGamePlayerData>(PlayerDataKind::CollectGame);
}
