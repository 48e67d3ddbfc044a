/*
 * Registers the event's tables, its player data and two templates, each template under the name it
 * is found by.
 */
#include "engine/Template.h"
#include "game/Features.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/newguide/NewGuideTaskBar.h"

void InstallNewGuide() {
    GameDataManager::Install<NewGuideLoader>();
    PlayerDataManager::Install<NewGuidePlayerData>();
    Templates::Register<NewGuideTaskBar>("NewGuideTaskBar");
    Templates::Register<NewGuideSamples>("NewGuideSamples");
}
