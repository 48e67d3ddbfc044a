#include "engine/Template.h"
#include "game/Features.h"
#include "game/dailyevent/DailyEventMenu.h"
#include "game/dailyevent/NewPaperMenu.h"

void InstallDailyEvents() {
    GameDataManager::Install<DailyEventLoader>(LoaderType::DailyEvents);
    PlayerDataManager::Install<DailyEventPlayerData>(PlayerDataKind::DailyEvent);
    Templates::Register<DailyEventMenu>("DailyEventMenu");
    Templates::Register<NewPaperMenu>("NewPaperMenu");
}
