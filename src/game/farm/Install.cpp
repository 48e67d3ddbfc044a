/*
 * Makes the farm known to the rest of the game: its table, the player's data, and the templates of
 * its menu, panels and cards.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/farm/FarmAcceleratePanel.h"
#include "game/farm/FarmAreaItem.h"
#include "game/farm/FarmCampPanel.h"
#include "game/farm/FarmLvUpPanel.h"
#include "game/farm/FarmOrderPanel.h"
#include "game/farm/FarmPlayerData.h"
#include "game/farm/FarmResultPanel.h"
#include "game/farm/FarmSelectCatPanel.h"

void InstallFarm() {
    GameDataManager::Install<FarmLoader>();
    PlayerDataManager::Install<FarmPlayerData>();
    // Each template is registered under the name of its class, spelled out as text, so renaming a
    // class doesn't change its key by itself.
    Templates::Register<FarmMenuVer2>("FarmMenuVer2");
    Templates::Register<FarmAreaItem>("FarmAreaItem");
    Templates::Register<FarmCampPanel>("FarmCampPanel");
    Templates::Register<FarmOrderPanel>("FarmOrderPanel");
    Templates::Register<FarmOrderCard>("FarmOrderCard");
    Templates::Register<FarmSelectCatPanel>("FarmSelectCatPanel");
    Templates::Register<FarmAcceleratePanel>("FarmAcceleratePanel");
    Templates::Register<FarmLvUpPanel>("FarmLvUpPanel");
    Templates::Register<FarmRatePanel>("FarmRatePanel");
    Templates::Register<FarmResultPanel>("FarmResultPanel");
}
