#include "engine/Template.h"
#include "game/Features.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/newguide/NewGuideTaskBar.h"

void InstallNewGuide() {
    GameDataManager::Install<NewGuideLoader>(LoaderType::NewGuide);
    PlayerDataManager::Install<NewGuidePlayerData>(PlayerDataKind::NewGuide);
    Templates::Register<NewGuideTaskBar>("NewGuideTaskBar");
    Templates::Register<NewGuideSamples>("NewGuideSamples");
}
