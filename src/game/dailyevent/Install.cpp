/*
 * Registers the event table, the player's event data and the two menus, each menu under its
 * template's name.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/dailyevent/DailyEventMenu.h"
#include "game/dailyevent/NewPaperMenu.h"

void InstallDailyEvents() {
    GameDataManager::Install<DailyEventLoader>();
    PlayerDataManager::Install<DailyEventPlayerData>();
    Templates::Register<DailyEventMenu>("DailyEventMenu");
    Templates::Register<NewPaperMenu>("NewPaperMenu");
}
