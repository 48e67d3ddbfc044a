#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/autoadv/AdventureMapMenu.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/autoadv/AutoAdvRwdExchangeMenu.h"
#include "game/autoadv/CityInfoMenu.h"

void InstallAutoAdv() {
    GameDataManager::Install<AutoAdvLoader>();
    PlayerDataManager::Install<AutoAdvPlayerData>();
    Templates::Register<AdventureMapMenu>("AdventureMapMenu");
    Templates::Register<CityInfoMenu>("CityInfoMenu");
    Templates::Register<AutoAdvRwdExchangeMenu>("AutoAdvRwdExchangeMenu");
    Steps::Sample("AutoAdv/CityInfoMenu", [] { return Args{"2"}; });
}
