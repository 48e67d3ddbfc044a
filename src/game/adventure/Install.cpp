#include "game/Features.h"
#include "game/adventure/AdvLoaders.h"
#include "game/adventure/SkillLoader.h"

void InstallAdventure() {
    GameDataManager::Install<LevelsDataLoader>(LoaderType::LevelData);
    GameDataManager::Install<LevelSettingLoader>(LoaderType::LevelSetting);
    GameDataManager::Install<PartDataLoader>(LoaderType::AdvPool);
    GameDataManager::Install<PoolsLoader>(LoaderType::AdvTreasure);
    GameDataManager::Install<AdvEventsLoader>(LoaderType::AdvEvent);
    GameDataManager::Install<SkillDescribeLoader>(LoaderType::SkillDescribe);
    GameDataManager::Install<SkillLoader>(LoaderType::Skill);
}
