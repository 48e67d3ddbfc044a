/*
 * Lets the player choose what lies on the counter. UpdateTab_0 draws the places from the saved
 * list in CustomPlayerData; ShowMenu opens a chooser that works on enterSelectItemList, a draft,
 * and on nowSelectIndex, the place to be filled next. PushSelectItem and CancleSelectItem change
 * the draft and redraw it. Submit alone sends a list off, from OnClickDoneBtn or from
 * OnClickCancleBtn, and CloseMenu by itself leaves the saved goods as they were.
 */
#include "game/guests/ShoppingMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "engine/Tween.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/Item.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr const char *chooser = "ModifySelectItemMenu", *list = "ModifySelectItemMenu/Content/ItemBoard", *hint = "ModifySelectItemMenu/Content/SelectItemInfo/TipNode";

const Item* ItemOf(const std::string& itemID) { return itemID.empty() ? nullptr : Table<AdvBonusLoader>().GetItem(itemID); }
std::string SeenKey(const std::string& itemID) { return "SaveLocalSelectItemKey_" + itemID; }
std::string SlotPath(int slot) { return "Content/ShoppingItem_" + std::to_string(slot); }
std::string InfoPath(int slot) { return "ModifySelectItemMenu/Content/SelectItemInfo/ModifyInfoItem_" + std::to_string(slot); }

// The dishes that the kitchen can make, or that somebody has left in the cupboard; the plain ones first.
std::vector<std::string> Products() {
    std::vector<std::string> products;
    const auto& kitchen = Data<KitchPlayerData>();
    for (const auto& [number, dish] : *Table<AdvBonusLoader>().GetItemDic(ItemType::FoodProduct))
        if (kitchen.GetKitchenItemData(dish->itemID) || Data<ItemPlayerData>().GetItemAmount(dish->itemID) > 0) products.push_back(dish->itemID);
    std::sort(products.begin(), products.end(), [](const std::string& a, const std::string& b) { return ItemOf(a)->level < ItemOf(b)->level; });
    return products;
}
}  // namespace

void ShoppingMenu::InitData() {
    for (int slot = 0; slot < slotCount; ++slot) {
        OnTap(SlotPath(slot) + "/Button", [this, slot] { ShowMenu(slot); });
        // This button takes the goods off the counter at once, through Submit; the one in the
        // chooser, below, changes the draft alone.
        Need<Button>(SlotPath(slot) + "/CancleBtn").OnClick(this, [this, slot] { OnClickCancleBtn(slot); });
        Need<Button>(InfoPath(slot)).OnClick(this, [this, slot] { CancleSelectItem(slot); });
    }
    Need<Button>(std::string(chooser) + "/BlackBG").OnClick(this, [this] { CloseMenu(); });
    OnTap(std::string(chooser) + "/Content/BackBtn", [this] { CloseMenu(); });
    OnTap(std::string(chooser) + "/Content/SelectItemInfo/DoneBtn", [this] { OnClickDoneBtn(); });
    OnTap(std::string(chooser) + "/Content/SelectItemInfo/ClearBtn", [this] {
        // Each cleared place becomes the next to fill, so the last one cleared ends up lit: with
        // goods in 0 and 2 that is 2.
        for (int slot = 0; slot < slotCount; ++slot)
            if (!enterSelectItemList[slot].empty()) CancleSelectItem(slot);
    });
}
void ShoppingMenu::DoOnEntering(const Args&) {
    Need(chooser).SetActive(false);
    UpdateTab_0();
    Data<ItemPlayerData>().ModifySuccess.Add(Showing(), [this] {
        UpdateTab_0();
        // A change in the bag may alter the numbers in the open chooser, or take a dish out of its
        // list. While it is closed this can wait, as ShowMenu fills it anew.
        if (Need(chooser).ActiveSelf()) RefreshAllItemData();
    });
}

void ShoppingMenu::UpdateTab_0() {
    for (int slot = 0; slot < slotCount; ++slot) {
        const std::string& itemID = Data<CustomPlayerData>().shoppingSelectItemList[slot];
        const Item* item = ItemOf(itemID);
        // This is what the bag holds, with pieces that are already promised to guests included.
        const int there = item ? Data<ItemPlayerData>().GetItemAmount(itemID) : 0;
        GameObject& view = Need(SlotPath(slot));
        view.Need("Button/Empty").SetActive(!item);
        view.Need("Button/Food").SetActive(item != nullptr);
        view.Need("CancleBtn").SetActive(item != nullptr);
        if (!item) continue;
        view.Need<Image>("Button/Food/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
        view.Need<Text>("Button/Food/Name").SetText(item->name);
        view.Need<Text>("Button/Food/LeftNumTip_1").SetText(there > 0 ? "还有 " + std::to_string(there) + " 份" : "卖光啦");
    }
}
void ShoppingMenu::OnClickCancleBtn(int slot) {
    // The change is made to a copy. The places are redrawn when the answer comes, and until then
    // the old goods stay on show.
    CustomPlayerData::Counter goods = Data<CustomPlayerData>().shoppingSelectItemList;
    goods[slot].clear();
    Submit(goods);
}
void ShoppingMenu::Submit(const CustomPlayerData::Counter& goods) {
    Data<CustomPlayerData>().ReqSubmitShoppingSelectItemData(goods, Showing(), [this, work = Work()](const Json&) { UpdateTab_0(); });
}

// --- the list ---

void ShoppingMenu::ShowMenu(int slot) {
    // A fresh draft for each opening, so choices that were left without DoneBtn are gone.
    enterSelectItemList = Data<CustomPlayerData>().shoppingSelectItemList;
    products_ = Products();
    new_.clear();
    for (const std::string& itemID : products_) {
        // An item is marked as seen in the same step that finds it new, so its sign lasts for this
        // opening; new_ remembers it until the next one.
        if (!PlayerPrefabsUtil::HasPlayerDataKey(SeenKey(itemID))) new_.insert(itemID);
        PlayerPrefabsUtil::SavePlayerData(SeenKey(itemID), "1");
    }
    Need(chooser).SetActive(true);
    CommonAnimation::DoShowScaleY(Need(std::string(chooser) + "/Content"));
    // The rows read products_ when they are drawn, so RefreshAllItemData can replace the list and
    // merely pass on the new length.
    Need<LoopScroll>(list).Show(static_cast<int>(products_.size()), Showing(), [this](GameObject& card, int i) { ShowProduct(card, products_.at(i)); });
    // The tapped place is lit even if it is filled; the next choice then replaces what is there.
    ActiveLight(slot);
    RefreshAllItemData();
}
void ShoppingMenu::CloseMenu() {
    // The chooser is switched off when the closing motion ends, or the motion would not be seen.
    CommonAnimation::DoHideScaleY(Need(std::string(chooser) + "/Content"), {Showing(), [this, hold = Work()] { Need(chooser).SetActive(false); }});
    UpdateTab_0();
}
void ShoppingMenu::OnClickDoneBtn() {
    Submit(enterSelectItemList);
    CloseMenu();
}

void ShoppingMenu::ActiveLight(int slot) {
    // -1 stands for no free place: no light is on, and PushSelectItem answers a new choice with
    // DoShock.
    nowSelectIndex = slot;
    if (slot >= 0) {                               // there is room
        Tweens::Kill(Need(hint));
        // Width 0 is how the hint rests unseen; DoShock opens it from there.
        Need(hint).SetLocalScale({0, 1});
    }
    for (int i = 0; i < slotCount; ++i) Need(InfoPath(i) + "/Light").SetActive(i == slot);
}
void ShoppingMenu::PushSelectItem(const std::string& itemID) {
    const auto begin = enterSelectItemList.begin(), end = enterSelectItemList.end();
    // A second tap on a chosen dish takes it off again, so it does not get into a second place.
    if (const auto chosen = std::find(begin, end, itemID); chosen != end) {
        if (storyHooks.isPlaying()) return;  // a lesson that is given again means them to be there
        return CancleSelectItem(static_cast<int>(chosen - begin));
    }
    if (nowSelectIndex < 0) return DoShock();
    enterSelectItemList[nowSelectIndex] = itemID;
    // The light goes to the first empty place from the start, not to the one after: filling place
    // 2 while place 0 is empty leads back to 0.
    const auto free = std::find(begin, end, "");
    ActiveLight(free == end ? -1 : static_cast<int>(free - begin));
    RefreshAllItemData();
}
void ShoppingMenu::CancleSelectItem(int slot) {
    enterSelectItemList[slot].clear();
    // The place just freed is lit, so the next choice lands there.
    ActiveLight(slot);
    RefreshAllItemData();
}

void ShoppingMenu::RefreshAllItemData() {
    // Read anew, since a dish without a recipe drops out with its last piece.
    products_ = Products();
    Need<LoopScroll>(list).Refresh(static_cast<int>(products_.size()));
    Text& nothing = Need<Text>(std::string(chooser) + "/Content/Nothing");
    nothing.SetActive(products_.empty());
    nothing.SetText(storyHooks.isLocked(UIConstant::UI_Menu_Kitchen) ? "货架上还空空的~\n等厨房开张了，就有好吃的可以卖啦！" : "货架上还空空的~\n先去厨房做点好吃的吧！");
    for (int slot = 0; slot < slotCount; ++slot) {
        const std::string& itemID = enterSelectItemList[slot];
        GameObject& view = Need(InfoPath(slot));
        view.Need("State_0").SetActive(itemID.empty());
        view.Need("State_1").SetActive(!itemID.empty());
        view.Need<Button>().interactable = !itemID.empty();
        if (itemID.empty()) continue;
        view.Need<Image>("State_1/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
        view.Need<Text>("State_1/Num").SetText("×" + std::to_string(Data<ItemPlayerData>().GetItemAmount(itemID)));
    }
}
void ShoppingMenu::ShowProduct(GameObject& card, const std::string& itemID) {
    const bool chosen = std::find(enterSelectItemList.begin(), enterSelectItemList.end(), itemID) != enterSelectItemList.end();
    const Item& item = *ItemOf(itemID);
    card.Need("bg_1").SetActive(chosen);
    card.Need("Tick_0").SetActive(chosen);
    card.Need("NewUnlockTip").SetActive(!chosen && new_.contains(itemID));
    card.Need<Image>("Level").SetSprite(ResManager::GetSprite(ResType::Level_Left_2, static_cast<int>(item.level)));
    card.Need<Image>("ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    card.Need<Text>("Name").SetText(item.name);
    card.Need<Text>("ItemNum").SetText("×" + std::to_string(Data<ItemPlayerData>().GetItemAmount(itemID)));
    // itemID is copied into the tap, because the reference points into products_, which
    // RefreshAllItemData replaces.
    card.Need<Button>().OnClick(Showing(), [this, &card, itemID] {
        CommonAnimation::DoQuickJumpAni(card);
        PushSelectItem(itemID);
    });
}

// All places are taken: they shake their heads.
void ShoppingMenu::DoShock() {
    constexpr float beat = 2 / 18.0f;
    GameObject& tip = Need(hint);
    // An earlier run is stopped and the hint set back, so quick taps start it over and do not mix
    // two motions.
    Tweens::Kill(tip);
    tip.SetLocalScale({0, 1});
    Sequence(Showing())
        .Append(Tween::Scale(tip, Vec2{1.2f, 0.9f}, beat)).Append(Tween::Scale(tip, Vec2{0.8f, 1}, beat)).Append(Tween::Scale(tip, 1, beat))
        .Wait(RichText::SecondsToRead(Need<Text>(std::string(hint) + "/Text").GetText()))
        .Append(Tween::Scale(tip, Vec2{1.2f, 0.9f}, beat)).Append(Tween::Scale(tip, Vec2{0, 1}, beat));
    for (int slot = 0; slot < slotCount; ++slot) {
        GameObject& view = Need(InfoPath(slot));
        Tweens::Kill(view, true);
        Sequence shake(Showing());
        // The last angle is 0, so the views end upright after five beats.
        for (const float angle : {-8.0f, 8.3f, -8.0f, 8.3f, 0.0f}) shake.Append(Tween::Rotate(view, angle, beat));
    }
}
