#include "game/Features.h"
#include "game/dailyevent/DailyEventPlayerData.h"

void InstallDailyEvents() {
    GameDataManager::Install<DailyEventLoader>(LoaderType::DailyEvents);
    PlayerDataManager::Install<DailyEventPlayerData>(PlayerDataKind::DailyEvent);
}
