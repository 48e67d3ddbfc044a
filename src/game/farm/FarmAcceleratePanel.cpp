/*
 * Shortens one running farm order, for an advert or for the price in the table. Both ways pass
 * CheckCanOrderSpeedUp and end in ReqOrderSpeedUp, which tells the server which one it was. Show
 * has to come first, since it sets the order they work on and renews running_. OnFrame ends that
 * life once the order is complete or gone, and the advert request and the payment box are both
 * tied to it.
 */
#include "game/farm/FarmAcceleratePanel.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "game/farm/FarmOrderPanel.h"
#include "game/farm/FarmPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonMSGBox.h"

void FarmAcceleratePanel::Init() {
    Need<Button>("Mask").OnClick(this, [this] { Close(); });
    OnTap("Content/CancelBtn", [this] { Close(); });
    OnTap("Content/SeeAdBtn", [this] { SeeAd(); });
    OnTap("Content/MoneyBtn", [this] { Pay(); });
}
void FarmAcceleratePanel::Show(const FarmLoader::OrderData& data) {
    Open();
    order = &data;
    running_.Renew();
    // The list of costs must not be empty, as back() needs an element.
    const RewardItem& cost = Table<FarmLoader>().speedUp.accCost.back();
    Need<Text>("Content/Time").SetText("每次能提前 " + DayTimeConfig::GetTimeStr(Table<FarmLoader>().speedUp.accTime, CountMode::Plain));
    Need<Text>("Content/ChanceHint").SetText("今天还能加速 " + std::to_string(Data<FarmPlayerData>().GetSpeedUpTickets()) + " 次");
    Need<Image>("Content/MoneyBtn/Icon").SetSprite(cost.GetRwdItemSprite());
    Need<Text>("Content/MoneyBtn/QuickCostText").SetText(std::to_string(cost.rewardItemNum));
}

// The first reason that applies is the one shown: order done, no tickets, no money. An advert
// needs a ticket too and skips just the money.
bool FarmAcceleratePanel::CheckCanOrderSpeedUp(bool seeAd) const {
    const auto* running = Data<FarmPlayerData>().FindProgress(*order);
    const char* why = nullptr;
    if (!running || running->IsComplete()) why = "订单已完成，无需加速喵！";
    else if (Data<FarmPlayerData>().GetSpeedUpTickets() < 1) why = "剩余加速次数不足喵！";
    else if (!seeAd && !Data<ItemPlayerData>().IsHaveItem(Table<FarmLoader>().speedUp.accCost)) why = "货币不够喵！";
    if (why) SceneManager::ShowCommonLineTip(why);
    return !why;
}
void FarmAcceleratePanel::SeeAd() {
    if (!CheckCanOrderSpeedUp(true)) return;
    // The answer counts only while this showing of the menu lasts, and a result of 0 asks for no
    // speed-up.
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::FarmOrder, running_, [this, shown = Owner(Menu().Showing())](const Json& answer) {
        if (shown.Alive() && answer["result"].i32() != 0) ReqOrderSpeedUp(false);
    }, true);
}
void FarmAcceleratePanel::OnFrame() {
    // Before the first Show there is no order, and the life is simply ended.
    const auto* running = order ? Data<FarmPlayerData>().FindProgress(*order) : nullptr;
    if (!running || running->IsComplete()) running_.End();
}
void FarmAcceleratePanel::Pay() {
    if (!CheckCanOrderSpeedUp(false)) return;
    const RewardItem& cost = Table<FarmLoader>().speedUp.accCost.back();
    BaseCommonMSGType options(Menu().Showing(), [this] { ReqOrderSpeedUp(true); });
    options.useCatHead = false;
    // The order may finish while the box is open; this lets the box find out before the player
    // pays.
    options.stillTrue = [lasts = Owner(running_)] { return lasts.Alive(); };
    SceneManager::ShowCommonMSGBox("确认使用" + cost.GetRwdItemName() + "进行加速吗？",
                                   "是否使用 " + std::to_string(cost.rewardItemNum) + "x" + cost.GetRwdItemName() + " 来加速完成任务呢？", options);
}

void FarmAcceleratePanel::ReqOrderSpeedUp(bool useMoney) {
    // Nothing reads work; being captured, it lasts as long as the callback that holds it.
    const auto done = [this, work = Menu().Work()](const Json&) {
        Menu().Get<FarmOrderPanel>().RefreshOrderItems();
        Menu().RefreshFarmArea();
        // The jump waits for the panel to close, and by then the order items have been refreshed.
        Close({Menu().Showing(), [this] {
            PlaySound(FmodSoundPathConst::fmodEvent_kitchen_button_getRewards);
            Menu().Get<FarmOrderPanel>().JumpAfterSpeedUp(*order);
        }});
    };
    const auto refused = [work = Menu().Work()](const Json& reply) {
        // The server judges again: -3 means the order can already be completed, -2 that no tickets
        // are left.
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -3 ? "订单可完成，无法继续加速！" : state == -2 ? "剩余加速次数不足！" : "请求失败！");
    };
    Data<FarmPlayerData>().ReqOrderSpeedUp(order->id, useMoney, Menu().Showing(), done, refused);
}
