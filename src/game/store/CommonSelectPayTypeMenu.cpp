/*
 * Leads one purchase from the first question to its answer. DoShow takes buying_ and checks what
 * may stand in the way, then Start sends free goods to the server and the rest to a channel's own
 * payment or to the board. Pay asks the SDK, and OnPayComplateCall ends in the success call or in
 * Fail. purchase_ carries the caller's two calls and the hold on buying_ through the paid part, so
 * it must be filled before Pay or Fail and emptied by DoHide at the end.
 */
#include "game/store/CommonSelectPayTypeMenu.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/store/StorePlayerData.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/UINewsBox.h"

void CommonSelectPayTypeMenu::InitData() {
    for (const auto& [button, way] : {std::pair{"Board/Btn_WX/BG", PayType::Wechat}, {"Board/Btn_AliPay/BG", PayType::AliPay}}) Need<Button>(button).OnClick(this, [this, way] { Pay(way); });
    Need<Button>("BG").OnClick(this, [this] {
        // While reqing_ is held the tap does nothing: the board is still moving or a payment is
        // under way, and Fail would empty purchase_ before the answer that needs it.
        if (!reqing_.Busy()) Fail(0);
    });
    SetActive(false);
}

// How often it was bought is asked anew: it may have been on another device.
void CommonSelectPayTypeMenu::DoShow(const std::string& source, const ShopItemPtr& item, SuccessCall success, FailCall fail) {
    const Lock::Hold hold = buying_.TryTake();
    if (!hold) return fail(0);
    Data<StorePlayerData>().Req_BuyCount({item->FullId()}, this, [=, this](const Json&) {
        // Both ways out carry the hold along, so buying_ stays taken while the question stands on
        // the screen.
        const auto refuse = [fail, hold] { fail(0); };
        const auto start = [=, this] { Start({source, item->PayId(), item, Data<StorePlayerData>().IsGiftFirstBuy(*item), success, fail, hold}); };
        // Checked only in the reply to Req_BuyCount, when the counts are fresh.
        if (StoreLoader::CheckGiftBuyOver(*item)) {
            SceneManager::ShowCommonLineTip("购买次数已达上限");
            return refuse();
        }
        const int instead = item->GetCrystalsInstead(Holder::Player());
        if (instead == 0) return start();
        BaseCommonMSGType question(this, start);
        // Cancel and a tap beside the box must both refuse, or the caller would hear nothing.
        question.cancleCall = question.bgCall = refuse;
        SceneManager::ShowCommonMSGBox("是否确认购买？", "礼包里有您已经拥有的东西，\n会换成 " + std::to_string(instead) + " 金枪鱼。仍要购买吗？", question);
    }, [fail, hold](const Json&) { fail(0); });
}
void CommonSelectPayTypeMenu::DoShow(const std::string& source, const TimeGift& gift, SuccessCall success, FailCall fail) {
    // The gift is copied, since the purchase outlives the caller's reference. No count is asked,
    // and it never passes as a first buy.
    if (const Lock::Hold hold = buying_.TryTake()) Start({source, gift.PayId(), std::make_shared<TimeGift>(gift), false, std::move(success), std::move(fail), hold});
    else fail(0);
}

void CommonSelectPayTypeMenu::Start(Purchase purchase) {
    // Free goods never touch purchase_ or the board; the two callbacks alone keep the hold until
    // the server answers.
    if (purchase.item->GetYuan() < 1) {
        const auto& [source, payId, item, first, success, fail, hold] = purchase;
        return Data<StorePlayerData>().ReqBuyFree(*item, this, [success, hold](const Json& reply) { success(reply); }, [fail, hold](const Json&) { fail(0); });
    }
    purchase_ = std::move(purchase);
    if (!PayByChannel()) ShowBoard();
}
bool CommonSelectPayTypeMenu::PayByChannel() {
    constexpr std::pair<SDKChannel, PayType> own[] = {{SDKChannel::Android_Huawei, PayType::Huawei}, {SDKChannel::Android_Bili, PayType::Bilibili}, {SDKChannel::Android_Douyin, PayType::Douyin},
                                                      {SDKChannel::Android_OPPO, PayType::OPPO}, {SDKChannel::Android_Vivo, PayType::Vivo}, {SDKChannel::Android_233, PayType::Leyuan233}, {SDKChannel::IOS, PayType::ApplePay}};
    // True although nothing can be bought: it means that the matter is settled, and Start must not
    // open the board on an emptied purchase_.
    if (GameSDKManager::IsSDKChannel(SDKChannel::Android_Tencent)) {
        SceneManager::ShowCommonLineTip("功能无法使用");
        Fail(0);
        return true;
    }
    for (const auto& [channel, way] : own) {
        if (!GameSDKManager::IsSDKChannel(channel)) continue;
        Pay(way);
        return true;
    }
    return false;
}

void CommonSelectPayTypeMenu::ShowBoard() {
    Need<Text>("Board/Name").SetText(purchase_.item->GetDescribe());
    Need<Text>("Board/Price").SetText("￥ " + std::to_string(purchase_.item->GetYuan()) + ".00");
    DoOnShow();
    SetActive(true);
    // The finishing call does nothing but own a hold on reqing_, so neither the pay buttons nor
    // the background react while the board shakes in.
    CommonAnimation::DoShowShakeWithX(Need("Board"), {this, [hold = reqing_.Take()] {}});
}
void CommonSelectPayTypeMenu::Pay(PayType way) {
    Lock::Hold hold = reqing_.TryTake();
    if (!hold) return;
    PopUp<IOSPayingMenu>().DoShowMenu();
    const GameSDKManager::Wish wish{way, purchase_.payId, {purchase_.item->cost, purchase_.item->GetDescribe()}, purchase_.source, purchase_.isFirstBuy};
    GameSDKManager::GetInstance().ReqBuyItem(wish, this, [this, way, hold](const Json& answer) mutable {
        PopUp<IOSPayingMenu>().DoHideMenu();
        // Let go before the result is handled, so that reqing_ is free again when the caller's
        // call runs.
        hold.reset();
        OnPayComplateCall(way, answer);
    });
}

void CommonSelectPayTypeMenu::OnPayComplateCall(PayType way, const Json& answer) {
    const int result = answer["result"].i32();
    const std::string& why = answer["errmsg"].str();
    auto& news = PopUp<UINewsBox>();
    if (result == PayState_Cuccess_Default) {
        // DoHide empties purchase_, so the success call and the statistics work from this copy.
        const Purchase done = purchase_;
        DoHide();
        done.success(answer);
        StatisticsHelper::Purchase paid;
        paid.payType = way;
        paid.orderId = answer["orderId"].str();
        paid.refId = StoreProductId(CommonUtils::ReadProductId(answer, "productId"));
        paid.productName = done.item->GetDescribe();
        // From yuan to hundredths: 6 becomes 600.
        paid.price = done.item->GetYuan() * 100;
        paid.entry = done.source;
        if (done.isFirstBuy) StatisticsHelper::SendPaySuccess_First(paid);
        return StatisticsHelper::SendPaySuccess(paid, Data<HotelLevelPlayerData>().currentLevel);
    }
    if (result == PayState_Cuccess_WaitServer) SceneManager::ShowCommonLineTip("订单号处理中，请耐心等待奖励下发。");
    else if (result == PayState_Faile_Cancle) news.DoShowNews("取消支付");
    else if (result == PayState_Faile_CreaTeOrder) news.DoShowNews("生成订单号失败，错误信息：" + why);
    else if (result == PayState_Faile_UnFinishedOrder) news.DoShowNews("检测到未完成的订单");
    else if (result <= PayState_ServerFaile_Default && result >= PayState_ServerFaile_UnActivite) news.DoShowNews("错误信息：" + why);
    else news.DoShowNews("支付失败,错误码:" + std::to_string(result));
    Fail(result);
}
void CommonSelectPayTypeMenu::Fail(int state) {
    // Copied out first, because DoHide clears the call together with the rest.
    const FailCall fail = purchase_.fail;
    DoHide();
    fail(state);
}
void CommonSelectPayTypeMenu::DoHide() {
    if (Object().ActiveSelf()) DoOnHide();               // a channel with a way of its own never shows the board
    SetActive(false);
    purchase_ = {};
}

void IOSPayingMenu::DoShowMenu() {
    SetActive(true);
    Need<SkeletonGraphic>("Content/AniObj").Play(0, "Walk", true);
}
