#include "game/collect/screen/CommonTicketBackMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/LevelTickets.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"

void CommonTicketBackMenu::InitData() {
    for (const char* button : {"Content/Btn_1", "Content/Btn_2"}) OnTap(button, [this] { TakeBack(); });
}

void CommonTicketBackMenu::DoOnEntering(const Args&) {
    baseCollectLevelData = LevelTickets::Owing();
    if (!baseCollectLevelData) {
        CollectGamePlayerData::RemoveLevelData();
        return DoExit();
    }
    Need<Image>("Content/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(baseCollectLevelData->priceItemID));
    Need<Text>("Content/Num").SetText("×" + std::to_string(LevelTickets::BackOf(*baseCollectLevelData)));
    Need<Text>("Content/Text").SetText("上次的" + baseCollectLevelData->collectGameLevel.GetHelpDescribe() + "没玩完，列车员把剩下的车票退给你啦。");
}

// Once: the mark goes as they are asked for. Refused, they were paid before, and nothing is owed any more.
void CommonTicketBackMenu::TakeBack() {
    const auto work = Work();
    const auto answered = [this, work](const Json&) { DoExit(); };
    CollectGamePlayerData::RemoveLevelData();
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    Data<ItemPlayerData>().AddItem(baseCollectLevelData->priceItemID, LevelTickets::BackOf(*baseCollectLevelData), ItemUsage::TicketBack, Showing(), answered, answered);
}
