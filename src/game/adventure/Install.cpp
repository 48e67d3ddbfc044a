/*
 * Hooks the adventure into the rest of the program by registering its data tables, its scene, the
 * templates of its screens, and samples and text commands that open or advance a run. The samples
 * and commands have no menu before them, so they supply a map and a team themselves.
 */
#include <cstdio>
#include <stdexcept>

#include "core/GameScene.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/adventure/AdvLoaders.h"
#include "game/adventure/SkillLoader.h"
#include "game/adventure/screen/AdvBag.h"
#include "game/adventure/screen/AdvDrops.h"
#include "game/adventure/screen/BGPrefabsSpawn.h"
#include "game/adventure/screen/ChooseMapMenu.h"
#include "game/adventure/screen/EventPage.h"
#include "game/adventure/screen/GameOverMenu.h"
#include "game/adventure/screen/RoadLife.h"
#include "game/adventure/screen/UIAdvanture.h"

void InstallAdventure() {
    // AdvManager reads the first four of these through Table when a run is set up.
    GameDataManager::Install<LevelsDataLoader>();
    GameDataManager::Install<LevelSettingLoader>();
    GameDataManager::Install<PartDataLoader>();
    GameDataManager::Install<PoolsLoader>();
    GameDataManager::Install<AdvEventsLoader>();
    GameDataManager::Install<SkillDescribeLoader>();
    GameDataManager::Install<SkillLoader>();
    GameScene::Install<Adv_Manager>(Scene::Advanture, "Advanture");
    Templates::Register<UIAdvanture>("UIAdvanture");
    Templates::Register<BGPrefabsSpawn>("BGPrefabsSpawn");
    Templates::Register<InteractableItem>("InteractableItem");
    Templates::Register<RoadLife>("RoadLife");
    Templates::Register<AdvDrops>("AdvDrops");
    Templates::Register<AdvBag>("AdvBag");
    Templates::Register<EventPage>("EventPage");
    Templates::Register<GameOverMenu>("GameOverMenu");
    Templates::Register<ChooseMapMenu>("ChooseMapMenu");
    // Fills in only what has not been chosen: no map means part 1 of map 1, and an empty first
    // seat replaces the whole team, even if other seats are taken. It captures nothing, so the
    // samples can keep copies of it after this function has returned.
    const auto choose = [] {
        if (!AdvManager::ChoosenMapId) AdvManager::ChoosenMapId = AdvManager::ChoosenPartId = 1;
        if (!AdvManager::TeamMembers[0]) AdvManager::TeamMembers = {1, 2, 3};
    };
    Steps::Sample("UIAdvanture", [choose] {
        choose();
        return Args();
    });
    Steps::Sample("GameOverMenu", [choose] {
        choose();                                  // what "once more" plays
        AdvRunResult result;
        result.isWin = true;
        result.closeness = 10;
        result.growth = {{1, {20, 2, 3}}, {2, {45, 1, 1}}, {3, {12, 0, 1}}};
        result.place = "风车坡 · 山脚的野餐布";
        result.cats = {1, 2, 3};
        result.finds = {{"8_5", 1}, {"2_1", 46}, {"3_1", 1}, {"13_1", 3}, {"4_1", 2}};
        return Args{result};
    });
    // "adventure 1_2 1,2,3": part 2 of map 1, with these cats.
    Steps::Add("adventure", [](const std::string& argument) {
        int map = 0, part = 0;
        AdvManager::Team team{};
        // sscanf returns how many numbers it filled, and three are enough: map, part and the first
        // cat. "1_2 4" therefore plays with {4, 0, 0}, as the unread seats keep their 0, while
        // "1_2" alone throws.
        if (std::sscanf(argument.c_str(), "%d_%d %d,%d,%d", &map, &part, &team[0], &team[1], &team[2]) < 3) throw std::runtime_error("adventure MAP_PART CAT,CAT,CAT");
        Adv_Manager::GoScene(map, part, team);
    });
    // "obstacle 3": the third one is here; one past the last: the cats arrive.
    Steps::Add("obstacle", [](const std::string& number) {
        // Works only while the UIAdvanture screen is there to be found, as the run is reached
        // through it. The cast to a reference throws std::bad_cast for a screen of another type.
        dynamic_cast<UIAdvanture&>(*SceneManager::GetInstance().GetUIBase("UIAdvanture")).Run().FastThrough(MyJsonUtils::ParseInt(number));
    });
}
