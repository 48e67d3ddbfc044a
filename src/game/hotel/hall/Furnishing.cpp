#include "game/hotel/hall/Furnishing.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/building/IndoorManager.h"
#include "game/building/RoomsData.h"
#include "game/items/Item.h"
#include "game/items/Purchase.h"
#include "ui/menus/UIBase.h"
#include "ui/menus/UIConstant.h"

void Furnishing::Buy(const Pieces& pieces, const Owner& owner, ReplyCall success) {
    CurrencyUnit price{CurrencyKind::Gold, 0};
    ItemPlayerData::Counts items;
    for (const FurnitureItem* piece : pieces) {
        price.amount += piece->price.amount;
        items.Set(piece->itemID, 1);
    }
    Purchase(price, items, ItemUsage::BuyDecoration, owner, std::move(success));
}

// A room that isn't known yet is asked for first: saving would put default pieces in place of its own.
void Furnishing::Place(const Pieces& pieces, const Owner& owner, ReplyCall success) {
    auto& rooms = Data<RoomsData>();
    const std::string room = IndoorManager::CurrentRoom();
    if (rooms.NeedDecoInfoOfRoom(room)) return rooms.ReqLoadDecoOfRoom(room);
    RoomDeco deco = rooms.GetDecorationInRoom(room);
    for (const FurnitureItem* piece : pieces) deco.at(static_cast<std::size_t>(piece->decoPartId) - 1) = piece->itemID;
    rooms.ReqSaveNewDecoration(room, deco, owner, std::move(success));
}

// The editor keeps what has been chosen there: it stays, and the store comes above it.
void Furnishing::GoOn(UIBase& from, const char* menu) {
    SceneManager& scene = SceneManager::GetInstance();
    UIBase* below = scene.GetUIBaseWithoutCreate(menu);
    const bool isOpen = below && below->Object().ActiveSelf();
    if (isOpen && from.Name_UI != UIConstant::UI_Menu_Decoration) return from.DoExit();
    if (isOpen) scene.GetCurrentSceneManager()->Close(*below);
    scene.PushUIPanel(menu);
}
void Furnishing::GoRoom() {
    SceneManager& scene = SceneManager::GetInstance();
    scene.PopUntilPanel(UIConstant::UI_Menu_Hotel, false);
    scene.PushUIPanel(UIConstant::UI_Menu_NewIndoor, {IndoorManager::CurrentRoom()});
}
