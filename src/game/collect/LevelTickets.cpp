#include "game/collect/LevelTickets.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Preferences.h"
#include "engine/Scenes.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/TimeGifts.h"
#include "net/GameKbeManager.h"
#include "ui/menus/UIConstant.h"

bool LevelTickets::AreTooFew(const BaseCollectLevelData& level) { return Data<ItemPlayerData>().GetItemAmount(level.priceItemID) < level.priceItemNum; }
int LevelTickets::BackOf(const BaseCollectLevelData& level) {
    constexpr int kept = 2;
    return std::max(0, level.priceItemNum - kept);
}
const BaseCollectLevelData* LevelTickets::Owing() {
    const auto level = CollectGamePlayerData::InterruptedLevel();
    const BaseCollectLevelData* row = level ? Table<CollectGameLoader>().GetCollectLevelData(*level) : nullptr;
    return row && (BackOf(*row) || CollectGamePlayerData::ContinuePrice()) ? row : nullptr;
}
// Refused, they were paid before, and nothing is owed any more.
void LevelTickets::GiveBack(const BaseCollectLevelData& level, const Owner& owner, ReplyCall answered) {
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep(), together = GameKbeManager::GetInstance().Together();
    Data<CurrencyPlayerData>().AddCurrency(CurrencyKind::Crystal, CollectGamePlayerData::ContinuePrice(), owner, answered, answered);
    Data<ItemPlayerData>().AddItem(level.priceItemID, BackOf(level), ItemUsage::TicketBack, owner, answered, answered);
    CollectGamePlayerData::RemoveLevelData();
}

void LevelTickets::Pay(const BaseCollectLevelData& level, const Owner& owner, const Lock::Hold& hold, Way way) {
    if (Owing()) {                           // the mark of this one would take its place
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CommonTicketBack);
        return;
    }
    if (AreTooFew(level)) {
        constexpr int goods = 3, tickets = 2;
        if (level.priceItemID == Const::NormalTicketId) OfferTickets();
        else SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewStore, {goods, tickets});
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
        const bool flies = level.priceItemID == Const::NormalTicketId || level.priceItemID == Const::ShipTicketId || level.priceItemID == Const::FlightTicketId;
        PopUp<CommonAniMenu>().DoFlyItemAni(way.counter, way.button, level.priceItemID, flies ? std::min(level.priceItemNum, most) : 0, owner, [hold, arrived = way.arrived] { arrived(); });
    };
    Data<ItemPlayerData>().UseItem(level.priceItemID, level.priceItemNum, ItemUsage::CollectGameTicket, owner, paid, refused);
}

void LevelTickets::GoToLevel() {
    constexpr int loadingScene = 4;
    SceneManager::GoScene(Scene::Collect);
    Scenes::Load(loadingScene);
}
