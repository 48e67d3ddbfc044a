#include "game/Features.h"
#include "game/cats/PlayerCatsData.h"

void InstallCats() { PlayerDataManager::Install<PlayerCatsData>(PlayerDataKind::Cats); }
