#include "core/GameScene.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/screen/ClearPanel.h"
#include "game/collect/screen/CollectGameContinueMenu.h"
#include "game/collect/screen/CollectGameItemManager.h"
#include "game/collect/screen/CollectGameTipMenu.h"
#include "game/collect/screen/CommonTicketBackMenu.h"
#include "game/collect/screen/GroupTipUI.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/collect/screen/SliderGame.h"

void InstallCollect() {
    GameDataManager::Install<CollectGameLoader>(LoaderType::CollectGame);
    PlayerDataManager::Install<CollectGamePlayerData>(PlayerDataKind::CollectGame);
    GameScene::Install<Collect_Manager>(Scene::Collect, "Collect");
    Templates::Register<NewUICollectGrid>("NewUICollectGrid");
    Templates::Register<BoardScreen>("BoardScreen");
    Templates::Register<CollectCats>("CollectCats");
    Templates::Register<SliderGame>("SliderGame");
    Templates::Register<ClearPanel>("ClearPanel");
    Templates::Register<CollectGameItemManager>("CollectGameItemManager");
    Templates::Register<CollectGameTipMenu>("CollectGameTipMenu");
    Templates::Register<GroupTipUI>("GroupTipUI");
    Templates::Register<CollectGameContinueMenu>("CollectGameContinueMenu");
    Templates::Register<CommonTicketBackMenu>("CommonTicketBackMenu");
    Steps::Sample("NewUICollectGrid", [] {
        if (!CollectGamePlayerData::chooseCollectGameLevel) CollectGamePlayerData::chooseCollectGameLevel = {CollectType::Main, 1, 1};
        return Args();
    });
    // "level 1_3": the scene of that level, without a ticket.
    Steps::Add("level", [](const std::string& level) {
        CollectGamePlayerData::chooseCollectGameLevel = CollectGameLevel(level);
        SceneManager::GoScene(Scene::Collect);
        Scenes::Load(static_cast<int>(Scene::Collect));
    });
    // Taps a tile with a foot; with "miss", one without.
    Steps::Add("foot", [](const std::string& how) {
        auto& grid = dynamic_cast<NewUICollectGrid&>(*SceneManager::GetInstance().GetUIBase("NewUICollectGrid"));
        for (BaseNewTile* tile : grid.Board().Closed())
            if (grid.Board().CanTap(*tile) && tile->Hides(TileResultEnum::CatFoot) != (how == "miss")) return grid.Screen().onTap.Raise(*tile);
        throw std::runtime_error("there is no such tile");
    });
}
