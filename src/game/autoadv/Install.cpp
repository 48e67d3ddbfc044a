/*
 * Registers the adventure's table, player data and menus with the managers that create or look
 * them up.
 */
#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/autoadv/AdventureMapMenu.h"
#include "game/autoadv/AutoAdvPlayerData.h"
#include "game/autoadv/AutoAdvRwdExchangeMenu.h"
#include "game/autoadv/CityInfoMenu.h"
#include "game/building/IndoorManager.h"

void InstallAutoAdv() {
    GameDataManager::Install<AutoAdvLoader>();
    PlayerDataManager::Install<AutoAdvPlayerData>();
    // Lets the building code ask whether a cat is travelling without knowing this module; before
    // the player data exists the answer is no.
    IndoorManager::isAway = [](int catId) { return FindData<AutoAdvPlayerData>() && Data<AutoAdvPlayerData>().AdvTeamsContainsCat(catId); };
    Templates::Register<AdventureMapMenu>("AdventureMapMenu");
    Templates::Register<CityInfoMenu>("CityInfoMenu");
    Templates::Register<AutoAdvRwdExchangeMenu>("AutoAdvRwdExchangeMenu");
    Steps::Sample("AutoAdv/CityInfoMenu", [] { return Args{"2"}; });
}
