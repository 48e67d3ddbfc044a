/*
 * Fills the four slots of a trip with things for the cat and sends it off. What is taken lies in
 * Houses().tripItems, one id for a kind: the storage panel writes it, the equip panel reads it
 * when it opens. A tap on a slot leads to the storage panel with the place and the kind; the
 * backdrop there leads back with the place, so the slots are drawn anew. A thing that the player
 * lacks is bought through a pop-up and then a request. The trip is a request too, and its reply
 * takes the menu to the cat house.
 */
#include "game/cathouse/screen/TripEquipPanel.h"

#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Template.h"
#include "game/cats/CatSpine.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "ui/animation/SpineUtils.h"

namespace {
// InfoOf uses the number of a kind as the index here, so the rows have to stand in the order of
// TripEquipType. A row out of place would give a kind the slot and the titles of another.
constexpr struct {
    TripEquipType kind;
    const char *slot, *title, *empty;
} kinds[] = {{TripEquipType::eat, "btn_eat", "零食选择", "零食"}, {TripEquipType::drink, "btn_drink", "饮料选择", "饮料"},
             {TripEquipType::toy, "btn_equipUp", "玩具选择", "玩具"}, {TripEquipType::equip, "btn_equipDown", "装备选择", "装备"}};
const auto& InfoOf(TripEquipType kind) { return kinds[static_cast<std::size_t>(kind)]; }
SpritePtr PictureOf(int item) { return ResManager::GetSprite(ResType::CatTripItem, std::to_string(item)); }
}  // namespace

void TripEquipPanel::Open(const Args& args) {
    place_ = Arg<TripPlace>(args, 1).value_or(TripPlace::beach);
    const CatHouseData* house = Houses().NowCatHouseData();
    if (!house) return;
    const auto row = Table<CatHouseLoader>().tripPlaceInfoDic.find(place_);
    Need<Text>("Ribbon/Text").SetText("去" + (row == Table<CatHouseLoader>().tripPlaceInfoDic.end() ? "" : row->second.name));
    auto& cat = Need<SkeletonGraphic>("CatChara");
    CommonUtils::SetCatSpine(cat, house->catId, true);
    cat.Play(0, "Idle_1", true);
    for (const auto& info : kinds) ShowSlot(info.kind);
    Need<Text>("Bubble/Text").SetText(Houses().tripItems.empty() ? "要带点什么呢？" : "都装好啦，出发吧！");
    Need<Button>("btn_go").OnClick(this, [this] { AskAndGo(); });
}
bool TripEquipPanel::LeavesByBackdrop() {
    // The way back is taken here, by changing the panel, so the answer is that the backdrop does
    // not leave.
    Menu().SetPanel({CatHouseMenu::Panel::trip});
    return false;
}
void TripEquipPanel::ShowSlot(TripEquipType kind) {
    const auto taken = Houses().tripItems.find(kind);
    const bool isFull = taken != Houses().tripItems.end();
    GameObject& slot = Need(InfoOf(kind).slot);
    slot.Need("icon").SetActive(isFull);
    slot.Need("plus").SetActive(!isFull);
    if (isFull) slot.Need<Image>("icon").SetSprite(PictureOf(taken->second));
    // An empty slot has no entry in tripItems, rather than an entry of 0: the lookup by at needs
    // an id that the table knows.
    slot.Need<Text>("text_equip").SetText(isFull ? Table<CatHouseLoader>().id2tripItemDic.at(taken->second).name : InfoOf(kind).empty);
    slot.Need<Text>("text_down").SetText(isFull ? "点击替换物品" : "点击携带物品");
    slot.Need<Button>().OnClick(this, [this, kind] { Menu().SetPanel({CatHouseMenu::Panel::trip_equipStorage, place_, kind}); });
}
void TripEquipPanel::AskAndGo() {
    // Keeps the menu and a copy of the place, not the panel, so it does not need the panel to last
    // until the question is answered.
    const auto go = [&menu = Menu(), place = place_] {
        constexpr int schedule = 1;
        Houses().Req_GoTrip(place, schedule, menu.Showing(), [&menu, work = menu.Work()](const Json&) { menu.GoCatHouse(); });
    };
    Ask("陪伴散心提示", "你可以随时随地陪伴猫猫们出门散心，\n他们会非常享受有你陪伴的时光。\n过程中可以随时带着猫猫回家，\n在你的陪伴之下，猫猫们可能会发现各种意外惊喜哦！", go);
}

// --- what there is ---

void TripStoragePanel::Open(const Args& args) {
    place_ = Arg<TripPlace>(args, 1).value_or(TripPlace::beach);
    const auto kind = Arg<TripEquipType>(args, 2).value_or(TripEquipType::eat);
    Need<Text>("Ribbon/Text").SetText(InfoOf(kind).title);
    const auto items = Table<CatHouseLoader>().type2tripItemDic.find(kind);
    if (items == Table<CatHouseLoader>().type2tripItemDic.end()) return;
    // The cells are made in the order of the table's ids. OnClickEquipItem finds them again by
    // that order, so no id may be left out here.
    for (const int id : items->second) ShowCell(*Templates::Instantiate("CatHouse/TripItem", Need<ScrollView>("Items").content.Get()), Table<CatHouseLoader>().id2tripItemDic.at(id));
}
bool TripStoragePanel::LeavesByBackdrop() {
    // These values are the Args of the next Open, with the panel as number 0 and the place as
    // number 1. Without place_ the equip panel would fall back on the beach.
    Menu().SetPanel({CatHouseMenu::Panel::trip_equip, place_});
    return false;
}
void TripStoragePanel::ShowCell(GameObject& cell, const CatHouseLoader::TripItem& item) {
    const bool isOwned = Houses().id2tripItemDic.contains(item.id);
    const auto taken = Houses().tripItems.find(item.equipType);
    const bool isTaken = taken != Houses().tripItems.end() && taken->second == item.id;
    cell.Need<Image>("icon").SetSprite(PictureOf(item.id));
    cell.Need<Text>("name").SetText(item.name);
    cell.Need<Text>("info").SetText(item.desc);
    cell.Need("chosen").SetActive(isTaken);
    const bool isForSale = !isOwned && item.cost > 0;
    // The first case that fits wins: taken, owned, for sale, found on trips. A thing not owned
    // that costs 30 shows "30 解锁"; one that costs 0 has no price and shows "旅行中解锁".
    cell.Need<Text>("state").SetText(isTaken ? "已携带" : isOwned ? "携带" : isForSale ? std::to_string(item.cost) + " 解锁" : "旅行中解锁");
    cell.Need("money").SetActive(isForSale);
    if (isForSale) cell.Need<Image>("money").SetSprite(ItemPictures::GetAdvBonusSpriteById(CurrencyKindConfig::GetItemId(item.costType)));
    // The handler keeps both by reference, and Buy hands them on to its callbacks. So item has to
    // be the row in the loader's table, as it is from each caller, and not a passing copy.
    cell.Need<Button>().OnClick(&cell, [this, &item, &cell] { OnClickEquipItem(item, cell); });
}
void TripStoragePanel::OnClickEquipItem(const CatHouseLoader::TripItem& item, GameObject& cell) {
    FMODSoundPlayer::JustPlayOneShot("event:/Common/tapButton");
    // What is not owned ends here, with an offer or a tip, so only owned things get into
    // tripItems.
    if (!Houses().id2tripItemDic.contains(item.id)) return item.cost > 0 ? Buy(item, cell) : SceneManager::ShowCommonLineTip("该物品需要从旅行中解锁哦~");
    // Makes an entry of 0 where the kind had none. With nothing taken, a tap on 12 turns 0 into
    // 12; with 7 taken, 12 replaces it; a second tap on 12 gives 0, and the entry is erased,
    // because ShowSlot takes any entry for a full slot.
    int& taken = Houses().tripItems[item.equipType];
    taken = taken == item.id ? 0 : item.id;
    if (taken == 0) Houses().tripItems.erase(item.equipType);
    const auto& all = Table<CatHouseLoader>().type2tripItemDic.at(item.equipType);
    // All cells of the kind are drawn again, not just the tapped one, since the thing taken before
    // has to lose its mark.
    for (std::size_t i = 0; i < all.size(); ++i) ShowCell(Need<ScrollView>("Items").content->Child(static_cast<int>(i)), Table<CatHouseLoader>().id2tripItemDic.at(all[i]));
}
void TripStoragePanel::Buy(const CatHouseLoader::TripItem& item, GameObject& cell) {
    BuyItemOffer offer;
    offer.itemImg = PictureOf(item.id);
    offer.itemName = item.name;
    offer.itemDesc = item.desc;
    offer.itemNum = 1;
    offer.moneyId = CurrencyKindConfig::GetItemId(item.costType);
    offer.needNum = item.cost;
    const auto buy = [this, &item, &cell](int) {
        // The cell is drawn again only in the reply's callback, as ShowCell reads from the house
        // data whether the thing is owned.
        Houses().Req_UnlockTripItem({item.id}, &cell, [this, &item, &cell, work = Menu().Work()](const Json&) { ShowCell(cell, item); });
    };
    PopUp<CommonBuyItem>().ShowView(offer, Menu().Showing(), {.onBuySuccess = buy});
}
