#include "engine/Template.h"
#include "game/Features.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/PlayerCatsData.h"

void InstallCats() {
    PlayerDataManager::Install<PlayerCatsData>(PlayerDataKind::Cats);
    Templates::Register<CatPage_Tag>("CatPage_Tag");
}
