#include "game/guests/OfflineBenefitsMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "engine/Tween.h"
#include "game/guests/ShoppingManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
ShoppingManager& Shop() { return *GameManager::GetInstance().GetBaseManager<ShoppingManager>(BaseManagerKind::Shopping); }
constexpr const char* button = "Content/RewardBtn";
}  // namespace

void OfflineBenefitsMenu::InitData() {
    OnTap(button, [this] { ReceiveOfflineBenefits(); });
    Need<Button>("SenceMask").OnClick(this, [this] { ReceiveOfflineBenefits(); });
}
void OfflineBenefitsMenu::DoOnEntering(const Args&) {
    const ShoppingManager& shop = Shop();
    profit = shop.offlineBenefit_Sale;
    const auto& products = shop.offlineProductIds;
    for (std::size_t i = 0; i < 3; ++i) {
        GameObject& card = Need("Content/SaleInfo/Products/" + std::to_string(i));
        const bool sells = i < products.size();
        card.Need("Empty").SetActive(!sells);
        card.Need("Food").SetActive(sells);
        if (!sells) continue;
        const int* sold = shop.offlineSales.Find(products[i]);
        const int* left = shop.offlineStock.Find(products[i]);
        card.Need<Image>("Food/Icon").SetSprite(ResManager::GetAdvBonusSpriteById(products[i]));
        card.Need<Text>("Food/Sold").SetText("卖出 " + std::to_string(sold ? *sold : 0));
        card.Need<Text>("Food/Left").SetText(left && *left > 0 ? "还剩 " + std::to_string(*left) : "卖光啦");
    }
    Need<Image>("Content/TimeInfo/Slider/Fill").fillAmount = std::min(1.0f, shop.UsedOfflineTimePercent_Show());
    Need<Text>("Content/TimeInfo/Time").SetText(shop.OfflineTime_Show());
    Need<Text>("Content/TimeInfo/Limit").SetText(std::to_string(ShoppingManager::GetMaxOfflineTime / 3600) + "h");
    Need<Text>("Content/Totle/Count/Count").SetText(std::to_string(profit));
    for (const char* node : {button, "Content/Tip/Txt", "Content/Totle/Count"}) Need(node).SetActive(profit > 0);
    for (const char* node : {"Content/Tip/Txt_Bad", "Content/Totle/Tip"}) Need(node).SetActive(profit <= 0);
    const bool empty = std::all_of(shop.offlineStock.begin(), shop.offlineStock.end(), [](const auto& good) { return good.second <= 0; });
    Need<Text>("Content/Tip/Txt_Bad").SetText(empty ? "柜台上没有东西可以卖…" : "时间太短，还没有客人上门…");
    Need<Text>("Content/Totle/Tip").SetText(empty ? "先去厨房做点好吃的，再摆上柜台吧" : "别急，猫猫们会把店看好的~");
    Need<Button>("SenceMask").interactable = profit <= 0;
    Need<SkeletonGraphic>("Content/Cat").Play(0, profit > 0 ? "Happy" : "Sad", true);
}
void OfflineBenefitsMenu::DoAfterEntering() {
    constexpr float frame = 1 / CommonAnimation::frameRate;
    UIBase::DoAfterEntering();
    GameObject& reward = Need(button);
    Sequence(Showing()).Wait(14 * frame).Append(Tween::Scale(reward, Vec2{1.05f, 0.9f}, frame)).Wait(4 * frame).Append(Tween::Scale(reward, 1, frame)).Loops(-1);
}
void OfflineBenefitsMenu::ReceiveOfflineBenefits() {
    Shop().ReceiveOfflineBenefits();
    DoExit();
}
