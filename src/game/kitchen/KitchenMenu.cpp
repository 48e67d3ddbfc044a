/*
 * Shows the kitchen's recipe list in one of two modes, with the dish cooked last and the goods on
 * sale beside it. Entering reads the saved dish, listens for changes of gold and bag, and fills
 * the list through SwitchTo. UpdateSwitchBtnState decides which dishes are in needShowDic, while
 * UpdateItem merely sorts those again and redraws. The rows look their dish up by position in
 * needShowDic, so a change of its order must be followed by a refresh of the cells.
 */
#include "game/kitchen/KitchenMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CustomPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/kitchen/KitchenCompoundDoneMenu.h"
#include "game/kitchen/KitchenItem.h"
#include "game/kitchen/KitchenManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/lists/LoopScroll.h"
#include "ui/menus/StoryHooks.h"
#include "ui/widgets/GOExtentionUtil.h"
#include "ui/widgets/ObjectPool.h"

namespace {
// The saved dish is found by this text; with another text the one already stored would no longer
// be read.
constexpr const char* LastCreateKitchenItemKey = "Local_Key_LastCreateKitchenItem";
constexpr const char *list = "InfoNode/ItemView", *last = "InfoNode/LastCreateItem";

}  // namespace

void KitchenMenu::InitData() {
    OnTap("InfoNode/SwitchBtn_Unlock", [this] { SwitchTo(KitchenItemSortEnum::Unlock); });
    OnTap("InfoNode/SwitchBtn_Compound", [this] { SwitchTo(KitchenItemSortEnum::Compound); });
    // The id is read at the tap, so the button follows whatever was cooked since.
    OnTap(std::string(last) + "/CompoundBtn", [this] { OpenCompoundDoneMenu(lastCreateItemID); });
    OnTap("SellingTipNode", [] { SceneManager::GetInstance().PushUIPanel("ShoppingMenu"); });
    Need<KitchenCompoundDoneMenu>("CompoundDoneMenu").InitData(*this);
    GOExtentionUtil::AddMusicOnGO(Object(), {KitchenItem::unlockSound, KitchenItem::upgradeSound});
}

void KitchenMenu::DoOnEntering(const Args&) {
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/kitchen");
    // Must come before ShowLastCreateItem, which draws from this id.
    lastCreateItemID = PlayerPrefabsUtil::GetPlayerData(LastCreateKitchenItemKey);
    Need("CompoundDoneMenu").SetActive(false);
    // Gold plays no part in the order of the list, so redrawing the rows is enough. A change in
    // the bag can alter which dishes can be cooked, and so sorts them again.
    Data<CurrencyPlayerData>().ModifySuccess.Add(Showing(), [this] { Need<LoopScroll>(list).RefreshCells(); });
    Data<ItemPlayerData>().ModifySuccess.Add(Showing(), [this] { UpdateItem(); });
    UpdateSellingInfo();
    ShowLastCreateItem();
    SwitchTo(KitchenItemSortEnum::Compound);
    CheckStory();
}
void KitchenMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    FmodSoundManager::GetInstance().ChangeBgmEvent("event:/MainBGM/kitchen");
    UpdateSellingInfo();
    UpdateItem();
    CheckStory();
}
void KitchenMenu::CheckStory() {
    // The hook isn't begun unless the menu is in front, as the second test is then skipped.
    if (InFront() && storyHooks.begin("7")) SceneManager::GetInstance().GetCurrentSceneManager()->PauseByTutorial();
}

// --- the list ---

void KitchenMenu::SwitchTo(KitchenItemSortEnum mode) {
    currentSortMode = mode;
    // Forgetting the shown mode makes the next update build the list from its top, even when the
    // mode stays the same.
    shownMode_.reset();
    UpdateSwitchBtnState();
}
void KitchenMenu::UpdateSwitchBtnState() {
    const bool all = KitchenManager::CheckAllUnlock();
    // With no recipe left to unlock, that mode would show an empty list, so cooking takes its
    // place whatever was asked for.
    if (all) currentSortMode = KitchenItemSortEnum::Compound;
    const bool cooks = currentSortMode == KitchenItemSortEnum::Compound;
    // One of the three nodes shows at a time: the first when everything is unlocked, otherwise the
    // button that leads to the other mode.
    Need("InfoNode/SwitchBtn_AllUnlock").SetActive(all);
    Need("InfoNode/SwitchBtn_Unlock").SetActive(!all && cooks);
    Need("InfoNode/SwitchBtn_Compound").SetActive(!cooks);
    Need<Text>("InfoNode/Title").SetText(cooks ? "合成清单" : "解锁配方");
    Need<Text>("InfoNode/Tip").SetText(cooks ? "升级商品可以有效地提高单件商品的售价哦~" : "解锁新的配方，就能合成制作出更多新的商品咯");

    const auto& recipes = Data<KitchPlayerData>();
    needShowDic.clear();
    // Cooking keeps the dishes the player has a recipe for, unlocking keeps the rest.
    for (const auto& [number, dish] : *Table<AdvBonusLoader>().GetItemDic(ItemType::FoodProduct))
        if ((recipes.GetKitchenItemData(dish->itemID) != nullptr) == cooks) needShowDic.push_back(dish->itemID);
    SortNeedShowDic();
    Need("InfoNode/Nothing").SetActive(needShowDic.empty());
    // The exchange notes the new mode and yields the old one. If they match, only the count and
    // cells are refreshed; an empty one never matches, so the list is shown anew below.
    if (std::exchange(shownMode_, currentSortMode) == currentSortMode) return Need<LoopScroll>(list).Refresh(static_cast<int>(needShowDic.size()));  // the player stays there
    Need<LoopScroll>(list).Show(static_cast<int>(needShowDic.size()), Showing(),
                                [this](GameObject& row, int i) { KitchenItem(*this, row, needShowDic.at(i)).SetBaseInfo(); });
}

// What decides first comes first; less is nearer to the top.
std::array<int, 6> KitchenMenu::PlaceOf(const std::string& itemID) const {
    // The id must be one from the dish table, as needShowDic's are; the entry is used without a
    // test for null.
    const FoodProductItem& dish = *Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID);
    const CustomerMix& today = Data<DailyEventPlayerData>().today;
    // Negated, so that a wanted dish gets 0 and stands before the others, which get 1.
    const int main = !KitchenManager::IsWantedBy(today.mainCustom, itemID), sub = !KitchenManager::IsWantedBy(today.subCustom, itemID);
    const int waits = !KitchenManager::CheckCanCompound(itemID);
    // The level is negated to put high ones first: level 3 counts as -3 and comes before level 1
    // at -1. The id settles ties, and the unused sixth place stays 0.
    if (currentSortMode == KitchenItemSortEnum::Compound) return {main, sub, waits, -static_cast<int>(dish.level), dish.id};
    // Free recipes lead, then those wanted today, then the cheaper ones. Whether the dish could be
    // cooked at once matters only between equal prices.
    return {dish.baseCost != 0, main, sub, dish.baseCost, waits, dish.id};
}
void KitchenMenu::SortNeedShowDic() {
    std::sort(needShowDic.begin(), needShowDic.end(), [this](const std::string& a, const std::string& b) { return PlaceOf(a) < PlaceOf(b); });
}
// Works on the dishes already listed. After an unlock the list itself changes, and that takes
// UpdateSwitchBtnState.
void KitchenMenu::UpdateItem() {
    SortNeedShowDic();
    Need<LoopScroll>(list).RefreshCells();
    ShowLastCreateItem();
}

// The lines hint at rows beyond the edge: both show halfway down, one at either end, and neither
// when the content fits the view. The margin of 0.01 keeps a list that rests almost at its end
// from counting as scrolled.
void KitchenMenu::OnFrame() {
    const auto& view = Need<LoopScroll>(list);
    const bool scrolls = view.content->GetRect().height > view.viewport->GetRect().height;
    Need("InfoNode/Line_Top").SetActive(scrolls && view.Progress() > 0.01f);
    Need("InfoNode/Line_Down").SetActive(scrolls && view.Progress() < 0.99f);
}

// --- what was cooked last, and what is on sale ---

void KitchenMenu::SaveLastCreateKitchenItemKey(const std::string& itemID) {
    lastCreateItemID = itemID;
    PlayerPrefabsUtil::SavePlayerData(LastCreateKitchenItemKey, itemID);
}
void KitchenMenu::OpenCompoundDoneMenu(const std::string& itemID) { Need<KitchenCompoundDoneMenu>("CompoundDoneMenu").DoShow(itemID); }

// The lid jumps, and the dish rises into the steam before it goes into the bag.
void KitchenMenu::ServeDish(const std::string& itemID, int count) {
    auto& pot = Need<SkeletonGraphic>("AniNode/SpineNode");
    pot.Play(0, "Done", false);
    // The lid's motion plays once, then the pot goes back to its looping one.
    pot.Queue(0, "Start", true);
    GameObject& dish = ObjectPool::Instance().SpawnUnder(Need("AniNode"), "/Kitchen", "Dish");
    dish.Need<Image>().SetSprite(ItemPictures::GetAdvBonusSpriteById(itemID));
    dish.Need<Text>("Num").SetText("x" + std::to_string(count));
    // An earlier serving ends with alpha 0 and scale 0.6, so both are set anew for a dish out of
    // the pool.
    dish.Need<CanvasGroup>().alpha = 1;
    dish.SetLocalScale(0);
    // The position has to be set before the sequence is built, because the target height is worked
    // out from it: 70 above the pot at first, 220 at the top.
    dish.SetLocalPosition(pot.Object().LocalPosition() + Vec2{0, 70});
    // Runs 1.3 seconds: 0.15 of waiting, 0.4 to rise and grow, 0.5 at rest, 0.25 to shrink and
    // fade. Then the dish returns to the pool and mustn't be used through this reference any more.
    Sequence(UseOf(dish)).Wait(0.15f).Append(Tween::LocalMoveY(dish, dish.LocalPosition().y + 150, 0.4f).With(Ease::OutCubic)).Join(Tween::Scale(dish, 1.3f, 0.4f).With(Ease::OutBack))
        .Wait(0.5f).Append(Tween::Scale(dish, 0.6f, 0.25f)).Join(Tween::Alpha(dish.Need<CanvasGroup>(), 0, 0.25f)).OnComplete([&dish] { ObjectPool::Instance().Unspawn(&dish); });
}

void KitchenMenu::ShowLastCreateItem() {
    // A saved id that the table doesn't know hides the node just as an empty one does.
    const Item* dish = lastCreateItemID.empty() ? nullptr : Table<AdvBonusLoader>().Find(lastCreateItemID);
    Need(last).SetActive(dish != nullptr);
    if (!dish) return;
    const int held = Data<ItemPlayerData>().GetItemAmount(lastCreateItemID);
    GameObject& node = Need(last);
    node.Need<Image>("TipNode/ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(lastCreateItemID));
    node.Need<Text>("TipNode/ItemName").SetText(dish->name);
    // A full stock, such as 20 of 20, is not fine and so turns red.
    KitchenItem::ShowCount(node.Need<Text>("TipNode/ItemNum"), "持有  " + std::to_string(held) + " / " + std::to_string(dish->maxCount), held < dish->maxCount);
    KitchenItem::ShowCompoundBtn(node.Need("CompoundBtn"), lastCreateItemID);
}

void KitchenMenu::UpdateSellingInfo() {
    Need("SellingTipNode").SetActive(storyHooks.isDone("50_33"));
    const auto& onSale = Data<CustomPlayerData>().shoppingSelectItemList;
    // Slots count from Item_0, and each entry needs its node. An empty entry keeps its place and
    // merely hides the icon, so the others don't move up.
    for (std::size_t i = 0; i < onSale.size(); ++i) {
        auto& icon = Need<Image>("SellingTipNode/Item_" + std::to_string(i) + "/ItemIcon");
        icon.SetActive(!onSale[i].empty());
        if (!onSale[i].empty()) icon.SetSprite(ItemPictures::GetAdvBonusSpriteById(onSale[i]));
    }
}
