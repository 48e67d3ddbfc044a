#include "game/Features.h"
#include "game/fame/FamePlayerData.h"

void InstallFame() {
    GameDataManager::Install<FameLoader>(LoaderType::Fame);
    PlayerDataManager::Install<FamePlayerData>(PlayerDataKind::Fame);
}
