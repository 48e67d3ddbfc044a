#include "game/collect/LevelTickets.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/ItemPlayerData.h"

void LevelTickets::Pay(const BaseCollectLevelData& level, const Owner& owner, const Lock::Hold& hold, Way way) {
    auto& bag = Data<ItemPlayerData>();
    if (bag.GetItemAmount(level.priceItemID) < level.priceItemNum) {
        if (SceneManager::HasMenu("NewStoreMenu")) SceneManager::GetInstance().PushUIPanel("NewStoreMenu", {2, 3});
        else SceneManager::ShowCommonLineTip("车票不够啦，歇一会儿再出发吧");
        return;
    }
    const CollectGameLevel former = std::exchange(CollectGamePlayerData::chooseCollectGameLevel, level.collectGameLevel);
    CollectGamePlayerData::SaveLevelData();  // first: a game that is killed now gets its tickets back at the next start
    Preferences::Save();
    const auto refused = [former](const Json&) {
        CollectGamePlayerData::chooseCollectGameLevel = former;
        CollectGamePlayerData::RemoveLevelData();
    };
    const auto paid = [&level, owner, hold, way = std::move(way)](const Json&) {
        if (way.paid) way.paid();
        constexpr int most = 10;
        const bool flies = level.priceItemID == "1_1" || level.priceItemID == "1_2";
        PopUp<CommonAniMenu>().DoFlyItemAni(way.counter, way.button, level.priceItemID, flies ? std::min(level.priceItemNum, most) : 0, owner, [hold, arrived = way.arrived] { arrived(); });
    };
    bag.UseItem(level.priceItemID, level.priceItemNum, ItemUsage::CollectGameTicket, owner, paid, refused);
}

void LevelTickets::GoToLevel() {
    constexpr int loadingScene = 4;
    SceneManager::GoScene(Scene::Collect);
    Scenes::Load(loadingScene);
}
