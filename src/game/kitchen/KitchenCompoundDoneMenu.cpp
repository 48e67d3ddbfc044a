/*
 * Lets the player pick a number of portions for one dish and sends the order to cook them. DoShow
 * sets the dish and the upper limit, the step buttons move the number within that limit, and each
 * change redraws the board. InitData must come first, since drawing and ordering both go through
 * the kitchen menu it stores.
 */
#include "game/kitchen/KitchenCompoundDoneMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchenItem.h"
#include "game/kitchen/KitchenManager.h"
#include "game/kitchen/KitchenMenu.h"
#include "ui/animation/CommonAnimation.h"

namespace {
int Held(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
// A step this big is meant to run into the clamp, which turns it into the highest or lowest number
// allowed.
constexpr int all = 9999;
constexpr std::pair<const char*, int> steps[] = {{"AddNode/Btn_1", 1}, {"AddNode/Btn_10", 10}, {"AddNode/Btn_Max", all},
                                                 {"SubNode/Btn_1", -1}, {"SubNode/Btn_10", -10}, {"SubNode/Btn_Max", -all}};
}  // namespace

void KitchenCompoundDoneMenu::InitData(KitchenMenu& menu) {
    kitchenMenu = &menu;
    // These two paths start at the kitchen menu, while those further down start at this board.
    menu.OnTap("CompoundDoneMenu/Content/DoneBtn", [this] { OnClickDoneBtn(); });
    menu.OnTap("CompoundDoneMenu/Content/CancleBtn", [this] { SetActive(false); });
    Need<Button>("Mask").OnClick(this, [this] { SetActive(false); });
    for (const auto& [path, step] : steps) {
        Button& button = Need<Button>("Content/" + std::string(path));
        button.OnClick(this, [this, &button, by = step] {
            OnClickChangeNumBtn(by);
            CommonAnimation::DoJumpAni(button.Object());
        });
    }
}

void KitchenCompoundDoneMenu::DoShow(const std::string& itemID) {
    // The dish must be in the catalogue, because the limit and the drawing use the result without
    // asking. It has to be set before GetMaxCookNum, which reads it.
    foodProductItem = Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID);
    cookNum = 1;
    maxCookNum = GetMaxCookNum();
    SetActive(true);
    UpdateMenuInfo();
}
int KitchenCompoundDoneMenu::GetMaxCookNum() const {
    // The smallest bound wins. With room for 20 and 15 held, 5 more fit; if an ingredient needs 2
    // each and 7 are held, only 3 can be cooked. An ingredient amount of 0 counts as 1, to avoid
    // dividing by zero.
    int most = foodProductItem->maxCount - Held(foodProductItem->itemID);
    for (const CookItem& need : foodProductItem->itemList) most = std::min(most, Held(need.itemID) / std::max(need.itemNum, 1));
    // At least 1, even when nothing can be cooked: the clamp needs an upper bound that isn't below
    // its lower one.
    return std::max(most, 1);
}
void KitchenCompoundDoneMenu::OnClickChangeNumBtn(int step) {
    cookNum = std::clamp(cookNum + step, 1, maxCookNum);
    UpdateMenuInfo();
}

void KitchenCompoundDoneMenu::UpdateMenuInfo() {
    GameObject& content = Need("Content");
    const int after = Held(foodProductItem->itemID) + cookNum, room = foodProductItem->maxCount;
    content.Need<Image>("Item/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(foodProductItem->itemID));
    content.Need<Text>("Item/Name").SetText(foodProductItem->name);
    // Shows the stock as it would be after cooking, and changes colour when that reaches the
    // limit.
    KitchenItem::ShowCount(content.Need<Text>("Item/Num"), std::to_string(after) + " / " + std::to_string(room), after < room);
    content.Need<Text>("Count").SetText(std::to_string(cookNum));
    KitchenItem::SetSourceItemInfo(content.Need("Source"), *foodProductItem, cookNum, kitchenMenu->Showing());
    // Half transparent means that the step leads no further. The button still takes taps, but the
    // clamp then leaves the number as it is.
    for (const auto& [path, step] : steps) content.Need<CanvasGroup>(path).alpha = (step > 0 ? cookNum < maxCookNum : cookNum > 1) ? 1 : 0.5f;
}

void KitchenCompoundDoneMenu::OnClickDoneBtn() {
    kitchenMenu->SaveLastCreateKitchenItemKey(foodProductItem->itemID);
    // Dish and number are copied at the tap, so the reply serves what was ordered even if the
    // choice has changed since. The board closes only on success.
    KitchenManager::CompoundItem(foodProductItem->itemID, cookNum, kitchenMenu->Showing(), [this, work = kitchenMenu->Work(), id = foodProductItem->itemID, count = cookNum](const Json&) {
        SetActive(false);
        kitchenMenu->ServeDish(id, count);
    });
}
