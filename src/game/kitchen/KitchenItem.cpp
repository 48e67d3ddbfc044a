/*
 * Draws one row of the kitchen list and answers its buttons. SetBaseInfo fills the parts that all
 * rows share and then either the locked or the unlocked half, depending on whether the player has
 * the recipe. Taps go through KitchenManager, with a question first where something is paid, and a
 * success makes the menu refresh itself. The static helpers for counts, ingredients and the cook
 * button work without a row, and the portion board uses them too.
 */
#include "game/kitchen/KitchenItem.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenManager.h"
#include "game/kitchen/KitchenMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr std::uint32_t kitchenNumShowColor = 0xad6945, kitchenNumHideColor = 0xdf311f;

int Held(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
bool CanPay(int gold) { return Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Gold, gold); }

// Each kind has two pictures, "_1" for usable and "_2" for not, so look and behaviour change
// together.
void ShowButton(GameObject& button, const char* kind, bool usable) {
    button.Need<Button>().interactable = usable;
    CommonUtils::SetSprite(button.Need<Image>(), ResType::Kitchen, std::string(kind) + (usable ? "_1" : "_2"));
}
}  // namespace

// The lookup is dereferenced at once, so a row may be made only for a dish that the catalogue has.
KitchenItem::KitchenItem(KitchenMenu& menu, GameObject& row, const std::string& itemID)
    : kitchenMenu(menu), row(row), itemId(itemID), foodProductItem(*Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID)) {}

void KitchenItem::ShowCount(Text& text, const std::string& count, bool fine) {
    text.SetText(count);
    text.color = Color::Hex(fine ? kitchenNumShowColor : kitchenNumHideColor);
}
void KitchenItem::ShowCompoundBtn(GameObject& button, const std::string& itemID) {
    // Missing ingredients are named before a full store, so when both apply the player reads about
    // the ingredients.
    const bool lacks = !KitchenManager::CheckCookItem(itemID), full = KitchenManager::CheckItemMax(itemID);
    ShowButton(button, "MakeButton_BG", !lacks && !full);
    button.Need<Text>("State").SetText(lacks ? "食材不足" : full ? "放不下啦" : "制作");
}
// Shows what is left of each ingredient after cooking the given portions; 0 shows the plain stock.
void KitchenItem::SetSourceItemInfo(GameObject& slots, const FoodProductItem& dish, int portions, const Owner& owner) {
    for (std::size_t i = 0; i < static_cast<std::size_t>(slots.ChildCount()); ++i) {
        GameObject& slot = slots.Child(static_cast<int>(i));
        // Slots beyond the recipe's last ingredient are hidden, and the check below keeps them
        // from reading past the list.
        slot.SetActive(i < dish.itemList.size());
        if (i >= dish.itemList.size()) continue;
        const CookItem& need = dish.itemList[i];
        // 10 held and 3 needed: after 2 portions it reads "4/3", after 3 portions "1/3".
        const int left = Held(need.itemID) - need.itemNum * portions;
        slot.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(need.itemID));
        const Item* item = Table<AdvBonusLoader>().GetItem(need.itemID);
        slot.Need<Image>("LevelMark").SetSprite(item ? ResManager::GetSprite(ResType::Level_Left, static_cast<int>(item->level)) : nullptr);
        // Dimmed once the rest won't do for one more portion, the same test that colours the
        // number below.
        slot.Need<Image>("Icon").SetAlpha(left < need.itemNum ? 0.5f : 1);
        ShowCount(slot.Need<Text>("Num"), std::to_string(left) + "/" + std::to_string(need.itemNum), left >= need.itemNum);
        // Copies the id, so the tap doesn't depend on the dish or this loop.
        slot.Need<Button>().OnClick(owner, [itemID = need.itemID] { SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {itemID}); });
    }
}

void KitchenItem::SetBaseInfo() const {
    const KitchenItemData* recipe = Data<KitchPlayerData>().GetKitchenItemData(itemId);
    // A recipe that isn't unlocked never counts as ready to cook, whatever the ingredients.
    const bool cooks = recipe && KitchenManager::CheckCanCompound(itemId), hot = KitchenManager::IsWantedToday(itemId);
    row.name = "kitchenItem_" + std::to_string(foodProductItem.id);
    CommonUtils::SetSprite(row.Need<Image>("BG"), ResType::Kitchen, cooks ? "BarBG_1" : "BarBG_2");
    Image& icon = row.Need<Image>("ItemInfo/ItemIcon");
    icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(itemId));
    icon.SetAlpha(recipe ? 1 : 0.55f);
    row.Need<Text>("ItemInfo/Name").SetText(foodProductItem.name);
    row.Need("ItemInfo/HotTip").SetActive(hot);
    // The two marks exclude each other, and the one for today's wish goes first. The new mark
    // stays until the player has tapped the cook button once.
    row.Need("ItemInfo/NewTip").SetActive(!hot && !Data<KitchPlayerData>().CheckItemHasRead(itemId));
    row.Need("ItemInfo/LevelNumNode").SetActive(recipe != nullptr);
    row.Need("ItemInfo/Num").SetActive(recipe != nullptr);
    row.Need("LockNode").SetActive(!recipe);
    row.Need("UnLockNode").SetActive(recipe != nullptr);
    // Zero portions: the row shows the present stock.
    SetSourceItemInfo(row.Need("Source"), foodProductItem, 0, kitchenMenu.Showing());
    // Only the visible half is filled. The other keeps old texts, which is why a change of state
    // needs SetBaseInfo again.
    if (recipe) SetUnlockNodeInfo(row.Need("UnLockNode"), recipe->itemLevel);
    else SetLockNodeInfo(row.Need("LockNode"));
}

void KitchenItem::SetLockNodeInfo(GameObject& node) const {
    const int cost = foodProductItem.baseCost;
    ShowButton(node.Need("LockBtn"), "UnlockButton", CanPay(cost));
    // A price of 0 reads as free and hides the coin; the tap then skips the question as well.
    node.Need<Text>("LockBtn/Num").SetText(cost ? std::to_string(cost) : "免费");
    node.Need("LockBtn/Icon").SetActive(cost > 0);
    // The handler owns a copy of this small object, so it doesn't matter how long the original
    // lives.
    node.Need<Button>("LockBtn").OnClick(kitchenMenu.Showing(), [item = *this] { item.OnClickLockBtn(); });
}
void KitchenItem::SetUnlockNodeInfo(GameObject& node, int level) const {
    const int held = Held(itemId), cost = KitchenManager::GetLevelUpCost(itemId);
    const bool top = KitchenManager::isMaxLevel(itemId);
    row.Need<Text>("ItemInfo/LevelNumNode/LevelNum").SetText("Lv." + std::to_string(level));
    ShowCount(row.Need<Text>("ItemInfo/Num"), std::to_string(held) + "/" + std::to_string(foodProductItem.maxCount), held < foodProductItem.maxCount);
    node.Need<Text>("Price").SetText(std::to_string(foodProductItem.GetItemPrice(level)));
    ShowCompoundBtn(node.Need("CompoundBtn"), itemId);
    node.Need<Button>("CompoundBtn").OnClick(kitchenMenu.Showing(), [item = *this] { item.OnClickCompoundBtn(); });
    node.Need("Top").SetActive(top);
    // At the top level the text names the hotel level that allows a further upgrade; a negative
    // answer means there is none.
    const int next = KitchenManager::NextHotelLevelFor(level);
    node.Need<Text>("Top").SetText(next < 0 ? "已满级" : "旅馆" + std::to_string(next) + "级可再升");
    // Either the button or the "Top" text is seen, never both.
    node.Need("LevelUpBtn").SetActive(!top);
    ShowButton(node.Need("LevelUpBtn"), "UnlockButton", CanPay(cost));
    node.Need<Text>("LevelUpBtn/Num").SetText(std::to_string(cost));
    node.Need<Button>("LevelUpBtn").OnClick(kitchenMenu.Showing(), [item = *this] { item.OnClickLevelUpBtn(); });
}

// The action is a member function, called on a copy of the item that the message box's callback
// keeps. One helper thus serves both unlocking and upgrading.
void KitchenItem::Ask(const std::string& question, void (KitchenItem::*action)() const) const {
    SceneManager::ShowCommonMSGBox("提示", question, {kitchenMenu.Showing(), [item = *this, action] { (item.*action)(); }});
}
void KitchenItem::OnClickLockBtn() const {
    if (foodProductItem.baseCost) Ask("确定解锁新菜谱？", &KitchenItem::Unlock);
    else Unlock();
}
void KitchenItem::Unlock() const {
    // The captured work lives as long as the callback does. On success the menu is told to renew
    // its switch buttons, not just the rows.
    KitchenManager::UnlockKitchenItemData(itemId, kitchenMenu.Showing(), [&menu = kitchenMenu, work = kitchenMenu.Work()](const Json&) {
        GOExtentionUtil::PlayOneShotOnGameObject(menu.Object(), unlockSound);
        menu.UpdateSwitchBtnState();
    });
}
void KitchenItem::OnClickLevelUpBtn() const {
    CommonAnimation::DoJumpAni(row.Need("UnLockNode/LevelUpBtn"));
    // Read again at the tap, so the question states the price for the recipe's present level.
    const std::string cost = std::to_string(KitchenManager::GetLevelUpCost(itemId));
    Ask("升级菜谱可以提高商品售卖的单价哦~\n确定要升级菜谱吗？（需要消耗" + cost + "个鱼饼干）", &KitchenItem::LevelUp);
}
void KitchenItem::LevelUp() const {
    // An upgrade changes only what rows show, so UpdateItem is enough here.
    KitchenManager::LevelUpKitchenData(itemId, kitchenMenu.Showing(), [&menu = kitchenMenu, work = kitchenMenu.Work()](const Json&) {
        GOExtentionUtil::PlayOneShotOnGameObject(menu.Object(), upgradeSound);
        menu.UpdateItem();
    });
}
void KitchenItem::OnClickCompoundBtn() const {
    // The rest waits for the end of the button's jump, and by then works on its own copy of the
    // item.
    CommonAnimation::DoJumpAni(row.Need("UnLockNode/CompoundBtn"), {kitchenMenu.Showing(), [item = *this, work = kitchenMenu.Work()] {
        // Marked before the update, because the redraw reads this mark to decide on the new tip.
        Data<KitchPlayerData>().AddLocalData(item.itemId);
        item.kitchenMenu.UpdateItem();                   // it isn't new any more
        item.kitchenMenu.OpenCompoundDoneMenu(item.itemId);
    }});
}
