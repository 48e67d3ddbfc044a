#include "game/collect/LevelTickets.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Scenes.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/TimeGifts.h"
#include "ui/menus/UIConstant.h"

void LevelTickets::Pay(const BaseCollectLevelData& level, const Owner& owner, const Lock::Hold& hold, Way way) {
    auto& bag = Data<ItemPlayerData>();
    if (bag.GetItemAmount(level.priceItemID) < level.priceItemNum) {
        constexpr int goods = 3, tickets = 2;
        if (level.priceItemID == Const::NormalTicketId) OfferTickets();
        else SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewStore, {goods, tickets});
        return;
    }
    bag.UseItem(level.priceItemID, level.priceItemNum, ItemUsage::CollectGameTicket, owner, [&level, owner, hold, way = std::move(way)](const Json&) {
        CollectGamePlayerData::chooseCollectGameLevel = level.collectGameLevel;
        CollectGamePlayerData::SaveLevelData();
        if (way.paid) way.paid();
        constexpr int most = 10;
        const bool flies = level.priceItemID == "1_1" || level.priceItemID == "1_2";
        PopUp<CommonAniMenu>().DoFlyItemAni(way.counter, way.button, level.priceItemID, flies ? std::min(level.priceItemNum, most) : 0, owner, [hold, arrived = way.arrived] { arrived(); });
    });
}

void LevelTickets::GoToLevel() {
    constexpr int loadingScene = 4;
    SceneManager::GoScene(Scene::Collect);
    Scenes::Load(loadingScene);
}
