#include "core/GameScene.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Scenes.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/collect/board/ProblemReport.h"
#include "game/collect/chest/ChestEventData.h"
#include "game/collect/chest/ChestEventMenuManager.h"
#include "game/collect/chest/CommonOpenChest.h"
#include "game/collect/chest/EventCollectionMenu.h"
#include "game/collect/map/ChooseCollectLvMenu.h"
#include "game/collect/map/EditorMapManager.h"
#include "game/collect/map/LevelCard.h"
#include "game/collect/map/MinesActivityContent.h"
#include "game/collect/map/MinesLevelInfo.h"
#include "game/collect/map/MinesLevelMenu.h"
#include "game/collect/map/MinesLevelRollMenu.h"
#include "game/collect/mopup/MopUpMenu.h"
#include "game/collect/screen/ClearPanel.h"
#include "game/collect/screen/CollectGameContinueMenu.h"
#include "game/collect/screen/CollectGameItemManager.h"
#include "game/collect/screen/CollectGameTipMenu.h"
#include "game/collect/screen/CommonTicketBackMenu.h"
#include "game/collect/screen/GroupTipUI.h"
#include "game/collect/screen/LevelActivityClearMenu.h"
#include "game/collect/screen/NewUICollectGrid.h"
#include "game/collect/screen/SliderGame.h"
#include "game/collect/screen/TutorialCollectGrid.h"
#include "ui/menus/UIConstant.h"

namespace {
NewUICollectGrid& Grid() {
    UIBase* run = SceneManager::GetInstance().GetUIBaseWithoutCreate(UIConstant::UI_Menu_LevelActivityUICollectGrid);
    return dynamic_cast<NewUICollectGrid&>(run && run->Object().ActiveSelf() ? *run : *SceneManager::GetInstance().GetUIBase("NewUICollectGrid"));
}
void TapFoot(NewUICollectGrid& grid, bool isFoot) {
    BaseNewTile* other = nullptr;                        // when a guard sits on all of them
    for (BaseNewTile* tile : grid.Board().Closed()) {
        if (!grid.Board().CanTap(*tile)) continue;
        other = tile;
        if (tile->Hides(TileResultEnum::CatFoot) == isFoot) break;
    }
    if (!other) throw std::runtime_error("there is no such tile");
    grid.Screen().onTap.Raise(*other);
}
}  // namespace

void InstallCollect() {
    GameDataManager::Install<CollectGameLoader>();
    PlayerDataManager::Install<CollectGamePlayerData>();
    GameScene::Install<Collect_Manager>(Scene::Collect, "Collect");
    Templates::Register<NewUICollectGrid>("NewUICollectGrid");
    Templates::Register<BoardScreen>("BoardScreen");
    Templates::Register<CommonOpenChest>("CommonOpenChest");
    Templates::Register<CommonSelectReportMenu>("CommonSelectReportMenu");
    Templates::Register<CommonUploadReportView>("CommonUploadReportView");
    Templates::Register<CollectCats>("CollectCats");
    Templates::Register<SliderGame>("SliderGame");
    Templates::Register<ClearPanel>("ClearPanel");
    Templates::Register<CollectGameItemManager>("CollectGameItemManager");
    Templates::Register<CollectGameTipMenu>("CollectGameTipMenu");
    Templates::Register<GroupTipUI>("GroupTipUI");
    Templates::Register<LevelActivityClearMenu>("LevelActivityClearMenu");
    GameDataManager::Install<CommonRewardPoolLoader>();
    GameDataManager::Install<MopUpLoader>();
    PlayerDataManager::Install<MopUpPlayerData>();
    GameDataManager::Install<ChestEventLoader>();
    PlayerDataManager::Install<ChestEventPlayerData>();
    Templates::Register<ChestEventMenuManager>("ChestEventMenuManager");
    Templates::Register<EventCollectionMenu>("EventCollectionMenu");
    Templates::Register<MopUpMenu>("MopUpMenu");
    Templates::Register<ChooseCollectLvMenu>("ChooseCollectLvMenu");
    Templates::Register<EditorMapManager>("EditorMapManager");
    Templates::Register<TutorialCollectGrid>("TutorialCollectGrid");
    Templates::Register<MinesLevelMenu>("MinesLevelMenu");
    Templates::Register<MinesPageInfoItem>("MinesPageInfoItem");
    Templates::Register<MinesUnLockMenu>("MinesUnLockMenu");
    Templates::Register<MinesLevelInfo>("MinesLevelInfo");
    Templates::Register<MinesLevelRollMenu>("MinesLevelRollMenu");
    Templates::Register<MinesPageLevelItem>("MinesPageLevelItem");
    Templates::Register<MinesActivityContent>("MinesActivityContent");
    Templates::Register<LevelCard>("LevelCard");
    Templates::Register<CollectGameContinueMenu>("CollectGameContinueMenu");
    Templates::Register<CommonTicketBackMenu>("CommonTicketBackMenu");
    Steps::Sample("NewUICollectGrid", [] {
        if (!CollectGamePlayerData::chooseCollectGameLevel) CollectGamePlayerData::chooseCollectGameLevel = {CollectType::Main, 1, 1};
        return Args();
    });
    Steps::Sample(UIConstant::UI_Menu_LevelActivityUICollectGrid, [] { return Args{1}; });
    Steps::Sample("CommonTicketBackMenu", [] {
        CollectGamePlayerData::chooseCollectGameLevel = {CollectType::Main, 1, 3};
        CollectGamePlayerData::SaveLevelData();
        return Args();
    });
    // "level 1_3": the scene of that level, without a ticket.
    Steps::Add("level", [](const std::string& level) {
        CollectGamePlayerData::chooseCollectGameLevel = CollectGameLevel(level);
        SceneManager::GoScene(Scene::Collect);
        Scenes::Load(static_cast<int>(Scene::Collect));
    });
    // The level that was played last, again and by itself. A line of a problem report is played so: as a file of the recordings.
    Steps::Add("replay", [](const std::string&) {
        const auto& lines = CGRecodingManager::Instance().ReportingData();
        const std::string line = lines.empty() ? "" : lines.back();
        const auto name = line.find(':');
        if (name == std::string::npos) throw std::runtime_error("no level has been played");
        Files::Write(Files::Persistent() + "CollectRecoding/" + line.substr(0, name) + ".txt", line.substr(name + 1));
        GameManager::flag_CheckRecodingFile = true;
        SceneManager::GoScene(Scene::Collect);
        Scenes::Load(static_cast<int>(Scene::Collect));
    });
    // Taps a tile with a foot; with "miss", one without. "play" goes on so until the board is over.
    Steps::Add("foot", [](const std::string& how) { TapFoot(Grid(), how != "miss"); });
    Steps::Add("play", [](const std::string& how) {
        const auto play = [](NewUICollectGrid& grid, bool isFoot) -> Routine {
            while (!grid.HasBoard()) co_await NextFrame();
            for (; !grid.Board().CheckGameOver(); co_await NextFrame()) {
                grid.Need("GameTipMenu").SetActive(false);  // new rules: read
                if (grid.IsPlayersTurn()) TapFoot(grid, isFoot);
            }
        };
        Routines::Start(Grid().Showing(), play(Grid(), how != "miss"));
    });
    // Feeds the cat at the end of a level, each time at the best moment.
    Steps::Add("feed", [](const std::string&) {
        const auto feed = [](SliderGame& game) -> Routine {
            while (game.Object().ActiveInHierarchy()) {
                const float at = game.Need("Slider/Marker").AnchoredPosition().x, from = game.Need("Slider/SuperS").AnchoredPosition().x;
                auto& button = game.Need<Button>("Feed");
                if (button.interactable && at > from && at < from + game.Need("Slider/SuperS").SizeDelta().x) button.onClick.Raise();
                co_await NextFrame();
            }
        };
        auto& game = Grid().Need<SliderGame>("SliderGame");
        Routines::Start(&game, feed(game));
    });
}
