#include "engine/Template.h"
#include "game/Features.h"
#include "game/cats/CatLevelUpAniRewardItem.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"

void InstallCats() {
    GameDataManager::Install<CatsExcelLoader>(LoaderType::Excel_Cat);
    GameDataManager::Install<CatsInfoLoader>(LoaderType::CatsInfo);
    PlayerDataManager::Install<PlayerCatsData>(PlayerDataKind::Cats);
    Templates::Register<CatLevelUpAniRewardItem>("CatLevelUpAniRewardItem");
    Templates::Register<CatPage_Tag>("CatPage_Tag");
}
