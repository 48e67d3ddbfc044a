#include "engine/Template.h"
#include "game/Features.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatInteractionLoader.h"
#include "game/cats/CatLevelUpAniRewardItem.h"
#include "game/cats/CatPage_Tag.h"
#include "game/cats/CatSteps.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/CommonWelcomeCat.h"
#include "game/cats/InteractionCatsData.h"
#include "game/cats/PlayerCatsData.h"

void InstallCats() {
    GameDataManager::Install<CatsExcelLoader>(LoaderType::Excel_Cat);
    GameDataManager::Install<CatsInfoLoader>(LoaderType::CatsInfo);
    GameDataManager::Install<CatDressLoader>(LoaderType::CatDress);
    GameDataManager::Install<CatInteractionLoader>(LoaderType::CatInteraction);
    PlayerDataManager::Install<PlayerCatsData>(PlayerDataKind::Cats);
    PlayerDataManager::Install<InteractionCatsData>(PlayerDataKind::Interaction);
    Templates::Register<CatLevelUpAniRewardItem>("CatLevelUpAniRewardItem");
    Templates::Register<CatPage_Tag>("CatPage_Tag");
    Templates::Register<CommonWelcomeCat>("CommonWelcomeCat");
    AddCatSteps();
}
