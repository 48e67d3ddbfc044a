/*
 * Shows what was sold while the player was away and lets the gold be taken. DoOnEntering copies
 * the profit and reads the other figures from the ShoppingManager, then switches the page between
 * a good and a bad outcome by whether the profit is above zero. DoAfterEntering starts the
 * movements on the nodes prepared there. Both ways out go through ReceiveOfflineBenefits, which
 * has the manager settle the benefits before the menu closes.
 */
#include "game/guests/OfflineBenefitsMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
ShoppingManager& Shop() { return Manager<ShoppingManager>(); }
constexpr const char* button = "Content/RewardBtn";
// The length of one animation frame in seconds; the movements below are all given as multiples of
// it.
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr std::size_t cards = 3;

std::string CardPath(std::size_t index) { return "Content/SaleInfo/Products/" + std::to_string(index); }
// A product without an entry counts as 0, which also covers the empty name given to unused cards.
int CountOf(const OrderedMap<std::string, int>& counts, const std::string& product) {
    const int* count = counts.Find(product);
    return count ? *count : 0;
}

// Exactly one of the three backgrounds is active: goods left, sold out, or no product on this
// place. With 5 sold and 0 left it's BG2, and the "Empty" tag is on.
void ShowSales(GameObject& card, const std::string& product, int sold, int left) {
    const bool sells = !product.empty();
    card.Need("BG1").SetActive(sells && left > 0);
    card.Need("BG2").SetActive(sells && left <= 0);
    card.Need("BG3").SetActive(!sells);
    card.Need("Info").SetActive(sells);
    if (!sells) return;
    card.Need<Image>("Info/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(product));
    card.Need<Text>("Info/Sale").SetText("卖出 " + std::to_string(sold));
    card.Need<Text>("Info/Left").SetText("还剩 " + std::to_string(left));
    card.Need("Info/Empty").SetActive(left <= 0);
    // PopTag grows the tag from nothing, and an earlier showing may have left it tilted in
    // mid-sway, so both are reset.
    card.Need("Info/Empty").SetLocalScale(0);
    card.Need("Info/Empty").SetRotation(0);
}
// The tag of what is sold out pops up, and sways now and then.
void PopTag(GameObject& tag, const Owner& owner) {
    // The pop takes 3 + 2 + 2 frames, and the sway is delayed by those 7 so that it starts when
    // the tag has its full size. One sway with its pause lasts 40 frames.
    Sequence(owner).Append(Tween::Scale(tag, 1.2f, 3 * frame).With(Ease::OutCubic)).Append(Tween::Scale(tag, 0.8f, 2 * frame).With(Ease::OutCubic)).Append(Tween::Scale(tag, 1, 2 * frame));
    Sequence(owner).Delay(7 * frame)
        .Append(Tween::Rotate(tag, -10, 3 * frame).With(Ease::OutCubic)).Append(Tween::Rotate(tag, 5.5f, 3 * frame).With(Ease::OutCubic)).Append(Tween::Rotate(tag, 0, 3 * frame))
        .Wait(31 * frame).Loops(-1);
}

// Goods already made only need to be put on the counter; otherwise the advice depends on whether
// the kitchen is open yet.
const char* HowToSell() {
    if (Data<ItemPlayerData>().GetItemAmount_Type(ItemType::FoodProduct) > 0) return "把做好的美食摆上柜台，客人就会买啦";
    return storyHooks.isLocked(UIConstant::UI_Menu_Kitchen) ? "等厨房开张了，就有好吃的可以卖啦" : "先去厨房做点好吃的，再摆上柜台吧";
}
}  // namespace

void OfflineBenefitsMenu::InitData() {
    OnTap(button, [this] { ReceiveOfflineBenefits(); });
    Need<Button>("SenceMask").OnClick(this, [this] { ReceiveOfflineBenefits(); });
}
void OfflineBenefitsMenu::DoOnEntering(const Args&) {
    const ShoppingManager& shop = Shop();
    profit = shop.offlineBenefit_Sale;
    const auto& products = shop.offlineProductIds;
    for (std::size_t i = 0; i < cards; ++i) {
        const std::string product = i < products.size() ? products[i] : "";
        ShowSales(Need(CardPath(i)), product, CountOf(shop.offlineSales, product), CountOf(shop.offlineStock, product));
    }
    // The share can exceed 1, but the bar can't be more than full.
    Need<Image>("Content/TimeInfo/Slider/Fill").fillAmount = std::min(1.0f, shop.UsedOfflineTimePercent_Show());
    Need<Text>("Content/TimeInfo/Time").SetText(shop.OfflineTime_Show());
    Need<Text>("Content/TimeInfo/Limit").SetText(std::to_string(ShoppingManager::GetMaxOfflineTime / 3600) + "h");
    Need<Text>("Content/Totle/Count/Count").SetText(std::to_string(profit));
    for (const char* node : {button, "Content/Tip/Txt", "Content/Totle/Count"}) Need(node).SetActive(profit > 0);
    for (const char* node : {"Content/Tip/Txt_Bad", "Content/Totle/Tip", "Hint"}) Need(node).SetActive(profit <= 0);
    // True for an empty list as well, so a counter that never held anything gives the same message
    // as one that is sold out. It affects only the texts shown when there's no profit.
    const bool empty = std::all_of(shop.offlineStock.begin(), shop.offlineStock.end(), [](const auto& good) { return good.second <= 0; });
    Need<Text>("Content/Tip/Txt_Bad").SetText(empty ? "柜台上没有东西可以卖……" : "时间太短，还没有客人上门……");
    Need<Text>("Content/Totle/Tip").SetText(empty ? HowToSell() : "别急，猫猫们会把店看好的~");
    // With gold to take, only the button closes the menu; a tap beside it works when there is
    // none, as the button is hidden then.
    Need<Button>("SenceMask").interactable = profit <= 0;
    Need<SkeletonGraphic>("Content/Cat").Play(0, profit > 0 ? "Happy" : "Sad", true);
}
void OfflineBenefitsMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    // A card without a product hides "Info" but leaves the tag's own switch as it was, so the
    // whole chain of parents has to be asked.
    for (std::size_t i = 0; i < cards; ++i)
        if (GameObject* tag = Need(CardPath(i)).Find("Info/Empty"); tag->ActiveInHierarchy()) PopTag(*tag, Showing());
    GameObject& reward = Need(button);
    // A squash every 20 frames: 14 of rest, 1 down, 4 held, 1 back.
    Sequence(Showing()).Wait(14 * frame).Append(Tween::Scale(reward, Vec2{1.05f, 0.9f}, frame)).Wait(4 * frame).Append(Tween::Scale(reward, 1, frame)).Loops(-1);
}
void OfflineBenefitsMenu::ReceiveOfflineBenefits() {
    // Called for a profit of 0 too, since the mask leads here as well.
    Shop().ReceiveOfflineBenefits();
    DoExit();
}
