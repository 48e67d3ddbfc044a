/*
 * Shows the guests' orders as rows, lets the guests walk in, and hands over the goods for a
 * reward. DoOnEntering moves the walkers aside and shrinks parts of their rows to nothing;
 * DoAfterEntering then starts the animation that brings both back, so the two belong together in
 * this order. The orders are kept by GuestManager, and the methods here pass a slot number and
 * look the order up again. RefreshOrder redraws a row from that state, on entering as well as
 * after a submission.
 */
#include "game/guests/CustomerOrderMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Preferences.h"
#include "engine/Random.h"
#include "engine/Tween.h"
#include "game/cats/CatSpine.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CatVisit.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/GuestFigure.h"
#include "game/guests/GuestManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/animation/SpineUtils.h"

namespace {
constexpr const char* growing[] = {"Target", "Un", "En", "Fn"};  // once the guest has arrived

GuestManager& Guests() { return GuestManager::GetInstance(); }
// Slot 0 can be looked up from the start, the other slots give null until the story order is
// finished. Callers that dereference the result rely on the row having an order.
CustomerOrderDataRef* OrderOf(int slot) { return slot == 0 || GuestManager::FinishStoryOrder() ? Guests().GetOrderData(slot) : nullptr; }
bool IsOfCat(const CustomerOrderDataRef& order) { return order.GetType() == CustomerOrderType::C; }
std::string Path(int slot) { return "Content/Board/OrderList/" + std::to_string(slot); }
}  // namespace

GameObject& CustomerOrderMenu::Row(int slot) const { return Need(Path(slot)); }
// A row holds two figures, and the type of its order decides which one is meant. The slot must
// have an order.
SkeletonGraphic& CustomerOrderMenu::Walker(int slot) const { return Row(slot).Need<SkeletonGraphic>(IsOfCat(*OrderOf(slot)) ? "Cat" : "Customer"); }

void CustomerOrderMenu::InitData() {
    for (int slot = 0; slot < GuestManager::orderCount; ++slot) OnTap(Path(slot) + "/En", [this, slot] { OnClickedSubmitOrder(slot); });
}

void CustomerOrderMenu::DoOnExiting() { looking_.reset(); }
void CustomerOrderMenu::DoOnEntering(const Args&) {
    looking_ = Guests().looking.Take();
    const CustomerMix& today = Data<DailyEventPlayerData>().today;
    for (int slot = 0; slot < GuestManager::orderCount; ++slot) {
        RefreshOrder(slot);
        const CustomerOrderDataRef* order = OrderOf(slot);
        // A submitted order has no walker, and its row must not be shrunk either: DoAfterEntering
        // skips it too, so its Fn would stay at scale 0.
        if (!order || order->isSubmit) continue;
        if (IsOfCat(*order)) CommonUtils::SetCatSpine(Walker(slot), Guests().CatCustomId(), false);
        else DressGuest(Walker(slot), order->GetType() == CustomerOrderType::L ? today.mainCustom : today.subCustom, slot % 2 == 1);
        Walker(slot).Play(0, "Walk", true);
        Walker(slot).Object().SetAnchoredPosition({-70, Walker(slot).Object().AnchoredPosition().y});
        // All four parts are shrunk, whether active or not, so a part that is switched on later
        // has been through the same animation.
        for (const char* node : growing) Row(slot).Need(node).SetLocalScale(0);
    }
}
void CustomerOrderMenu::DoAfterEntering() {
    UIBase::DoAfterEntering();
    for (int slot = 0; slot < GuestManager::orderCount; ++slot)
        if (const CustomerOrderDataRef* order = OrderOf(slot); order && !order->isSubmit) DoCustomerEnterAnim(slot);
}

void CustomerOrderMenu::DoCustomerEnterAnim(int slot) {
    constexpr float moveDuration = 0.7f, pause = 0.2f, grow = 0.2f;
    Sequence arrival(Showing());
    arrival.Append(Tween::MoveX(Walker(slot).Object(), 0, moveDuration)).AppendCall([this, slot] {
        const std::string waits = Random::Range(0, 2) == 0 ? "Lie" : "Idle_1";
        // The order is looked up on arrival and not when the sequence is built, so the pose
        // follows what the player owns at that moment. The random pose is used only for a cat
        // whose order cannot be filled yet.
        const CustomerOrderDataRef& order = *OrderOf(slot);
        Walker(slot).Play(0, !IsOfCat(order) ? "Idle_2" : order.CanSubmit() ? "Dese" : waits, true);
    });
    arrival.Wait(pause);
    // The time is read once, before the loop, so that the parts grow together: 0.7 of walking and
    // 0.2 of pause put the start at 0.9 and the end at 1.1. Read inside the loop, it would move on
    // with each insertion.
    const float start = arrival.Duration();
    for (const char* node : growing) arrival.Insert(start, Tween::Scale(Row(slot).Need(node), 1, grow).With(Ease::OutBack));
    // The call does nothing itself. It carries the hold to the end of the sequence.
    arrival.AppendCall([hold = Work()] {});
}

void CustomerOrderMenu::RefreshOrder(int slot) {
    const CustomerOrderDataRef* order = OrderOf(slot);
    GameObject& row = Row(slot);
    row.SetActive(order != nullptr);
    if (!order) return;
    // CanSubmit is false for a submitted order, so can implies open, and exactly one of Fn, En and
    // Un is active below.
    const bool can = order->CanSubmit(), open = !order->isSubmit, two = order->targetItems.size() > 1;
    row.Need("Cat").SetActive(open && IsOfCat(*order));
    row.Need("Customer").SetActive(open && !IsOfCat(*order));
    row.Need("Target").SetActive(open);
    row.Need("Target/1").SetActive(!two);
    row.Need("Target/2_1").SetActive(two);
    row.Need("Target/2_2").SetActive(two);
    SetTarget(row.Need(two ? "Target/2_1" : "Target/1"), order->targetItems[0]);
    if (two) SetTarget(row.Need("Target/2_2"), order->targetItems[1]);
    row.Need("Fn").SetActive(!open);
    row.Need("En").SetActive(can);
    row.Need("Un").SetActive(open && !can);
    for (const char* button : {"En", "Un"}) {
        // The button has room for one reward, the first. Without this test an empty list would be
        // indexed.
        if (order->GetRewards().empty()) continue;
        const RewardItem& reward = order->GetRewards()[0];
        row.Need(button).Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(reward.rewardItemID));
        row.Need(button).Need<Text>("Num").SetText(std::to_string(reward.rewardItemNum));
    }
}
void CustomerOrderMenu::SetTarget(GameObject& card, const RewardItem& target) {
    const int owned = Data<ItemPlayerData>().GetItemAmount(target.rewardItemID), needed = target.rewardItemNum;
    card.Need("Mark").SetActive(owned >= needed);
    card.Need<Image>("Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(target.rewardItemID));
    // The amount shown is capped at what is needed: owning 9 of 6 reads 6/6.
    card.Need<Text>("Process").SetText(std::string("<color=#") + (owned > needed ? "8f4c37" : "b9644a") + ">" + std::to_string(std::min(owned, needed)) + "/" +
                                       std::to_string(needed) + "</color>");
    card.Need<Button>().OnClick(Showing(), [id = target.rewardItemID] { SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {id}); });
}

void CustomerOrderMenu::OnClickedSubmitOrder(int slot) {
    const CustomerOrderDataRef& order = *OrderOf(slot);
    const Lock::Hold work = Work();
    // This is read before Start can change the visit, so that the failure callback can put it
    // back.
    const CatVisit before = CatVisit::Read();
    if (IsOfCat(order)) CatVisit::Start(Guests().CatCustomId());  // first: who is served comes into the hall, whatever happens to the game
    Preferences::Save();
    Data<CustomPlayerData>()
        .Req_SubmitCustomerOrder(order.orderId, order.GetType(), order.targetItems, Showing(),
                                  [this, slot, work](const std::vector<RewardItem>& rewards) { OnSubmitted(slot, rewards, work); },
                                  [this, slot, work, before] {
                                      before.Save();
                                      SceneManager::ShowCommonLineTip("客人没有收到，再试一次吧。");
                                      RefreshOrder(slot);
                                  });
}
void CustomerOrderMenu::OnSubmitted(int slot, const std::vector<RewardItem>& rewards, const Lock::Hold& work) {
    constexpr float joy = 1.5f;
    // Redrawing now would hide the walker, because the order counts as submitted from here on. The
    // rows are therefore left alone until the cheering is over and the reward popup calls back.
    OrderOf(slot)->isSubmit = true;
    Guests().SaveLocalCustomOrder();
    Guests().CheckCustomOrderRD();
    Walker(slot).Play(0, IsOfCat(*OrderOf(slot)) ? "Success" : "Happy", true);
    Sequence(Showing()).Wait(joy).AppendCall([this, rewards, work] {
        PopUp<CommonShowRewardMenu>().DoShowAni(rewards, Showing(), [this, work] {
            // All rows are redrawn, since the goods handed over may also have counted towards
            // another order. The captured work keeps the hold until then.
            for (int row = 0; row < GuestManager::orderCount; ++row) RefreshOrder(row);
        });
    });
}
