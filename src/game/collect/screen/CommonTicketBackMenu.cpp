/*
 * Settles what is still owed for a level that was broken off. DoOnEntering looks up the debt and
 * either leaves at once or fills the rows and the text; a tap on either button goes to TakeBack,
 * which asks for the return and closes the menu when the reply comes.
 */
#include "game/collect/screen/CommonTicketBackMenu.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Graphic.h"
#include "engine/Text.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/collect/LevelTickets.h"
#include "game/items/ItemPictures.h"

void CommonTicketBackMenu::InitData() {
    for (const char* button : {"Content/Btn_1", "Content/Btn_2"}) OnTap(button, [this] { TakeBack(); });
}

void CommonTicketBackMenu::DoOnEntering(const Args&) {
    baseCollectLevelData = LevelTickets::Owing();
    // Without a debt the saved level is dropped and the menu closes. TakeBack follows the pointer
    // unchecked, so it must not be reached from here.
    if (!baseCollectLevelData) {
        CollectGamePlayerData::RemoveLevelData();
        return DoExit();
    }
    const int tickets = LevelTickets::BackOf(*baseCollectLevelData), crystals = CollectGamePlayerData::ContinuePrice();
    const auto show = [this](const char* name, const std::string& item, int count) {
        GameObject& row = Need(name);
        row.SetActive(count > 0);
        row.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(item));
        row.Need<Text>("Num").SetText("×" + std::to_string(count));
    };
    show("Content/Back/Tickets", baseCollectLevelData->priceItemID, tickets);
    show("Content/Back/Crystals", Const::CrystalId, crystals);
    // With 12 tickets and no crystals the text names only the tickets; it names both only when
    // both counts are above zero.
    const std::string what = !crystals ? "剩下的车票" : !tickets ? "没用上的金枪鱼" : "剩下的车票和没用上的金枪鱼";
    Need<Text>("Content/Text").SetText("上次的" + baseCollectLevelData->collectGameLevel.GetHelpDescribe() + "没玩完，列车员把" + what + "退给你啦。");
}

void CommonTicketBackMenu::TakeBack() {
    LevelTickets::GiveBack(*baseCollectLevelData, Showing(), [this, work = Work()](const Json& reply) {
        // Any state but 1 adds the message, yet the menu closes either way.
        if (reply["state"].i32() != 1) SceneManager::ShowCommonLineTip("这些车票已经结清，不能再退啦~");  // another device has played since
        DoExit();
    });
}
