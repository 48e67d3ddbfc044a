#include "game/autoadv/AutoAdvRwdExchangeMenu.h"

#include <algorithm>
#include <tuple>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TextTools.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/items/ItemPlayerData.h"
#include "ui/popups/CommonBuyItem.h"

namespace {
AutoAdvPlayerData& Mine() { return *GameManager::GetPlayerData<AutoAdvPlayerData>(PlayerDataKind::AutoAdv); }
ItemPlayerData& Bag() { return *GameManager::GetPlayerData<ItemPlayerData>(PlayerDataKind::Items); }
const AutoAdvExchangeActivityRef* Running() { return GameManager::GetLoader<AutoAdvLoader>(LoaderType::AutoAdv)->GetExchange(Mine().exchangeActivityId); }
}  // namespace

void AutoAdvRwdExchangeMenu::InitData() {
    Need<Button>("BlackBG").OnClick(this, [this] { DoExit(); });
    OnTap("Content/Close", [this] { DoExit(); });
}

void AutoAdvRwdExchangeMenu::DoOnEntering(const Args&) {
    const AutoAdvExchangeActivityRef* running = Running();
    Need<Text>("Content/Time").SetText(running ? "以下奖励内容将在 " + MyStringUtil::TurnTimeToDay(running->end + 1) + std::to_string(DateUtils::UnixToDataTime(running->end + 1).hour) + "时" + " 刷新，剩余" + std::to_string(DateUtils::GetDay_NowToDateTime(running->end + 1)) + "天"
                                               : "兑换处正在盘点，过几天再来吧");
    UpdateConvertMenu();
    Need<ScrollView>("Content/ItemView").SetProgress(0);
}

bool AutoAdvRwdExchangeMenu::CheckCanBuy(const AutoAdvExchangeItemRef& offer) { return offer.maxBuyNum < 0 || Mine().GetExchangeTimes(offer.refId) < offer.maxBuyNum; }

// What is sold out sinks; what is only too dear stays in its place.
void AutoAdvRwdExchangeMenu::UpdateConvertMenu() {
    for (const char* badge : {Const::AutoAdvBigCurrency, Const::AutoAdvCurrency}) Need<Text>(std::string("Content/") + badge + "/Num").SetText(std::to_string(Bag().GetItemAmount(badge)));
    GameObject& list = *Need<ScrollView>("Content/ItemView").content;
    for (GameObject* old : list.Children()) old->DestroyNow();
    std::vector<const AutoAdvExchangeItemRef*> offers;
    if (const AutoAdvExchangeActivityRef* running = Running())
        for (const auto& [id, offer] : running->xRwdData) offers.push_back(&offer);
    std::ranges::sort(offers, {}, [](const AutoAdvExchangeItemRef* offer) { return std::tuple(!CheckCanBuy(*offer), offer->showIndex, offer->refId); });
    for (const AutoAdvExchangeItemRef* offer : offers) Fill(*Templates::Instantiate("AutoAdv/Offer", &list), *offer);
}

void AutoAdvRwdExchangeMenu::Fill(GameObject& row, const AutoAdvExchangeItemRef& offer) {
    const RewardItem &reward = offer.rewardList.front(), &cost = offer.cost.front();
    const RewardLook look = reward.GetLook();
    row.Need<Image>("ItemBG/ItemIcon").SetSprite(look.icon);
    row.Need<Text>("ItemBG/Num").SetText(look.count.empty() ? "" : "x" + look.count);
    row.Need<Text>("Name").SetText(look.name);
    row.Need<Button>("ItemBG").OnClick(this, [reward] { reward.OnClick(); });
    const int taken = Mine().GetExchangeTimes(offer.refId);
    const bool isOpen = CheckCanBuy(offer), canPay = isOpen && Bag().GetItemAmount(cost.rewardItemID) >= cost.rewardItemNum;
    row.Need<Text>("ConverTip").SetText(offer.maxBuyNum < 0 ? "可无限次兑换" : isOpen ? "已兑换 " + std::to_string(taken) + "/" + std::to_string(offer.maxBuyNum) + " 次" : "达到兑换上限");
    row.Need<Image>("Btn/ItemIcon").SetSprite(cost.GetRwdItemSprite());
    row.Need<Text>("Btn/CostNum").SetText(std::to_string(cost.rewardItemNum));
    row.Need<Button>("Btn").interactable = canPay;
    row.Need<Button>("Btn").OnClick(this, [this, &offer] { Buy(offer); });
}

void AutoAdvRwdExchangeMenu::Buy(const AutoAdvExchangeItemRef& offer) {
    const auto bought = [this, &offer](int) {
        Mine().Req_ExchangeGift(offer.refId, Showing(), [this, work = Work()](const Json&) { UpdateConvertMenu(); });
    };
    PopUp<CommonBuyItem>().ShowView({offer.rewardList.front(), offer.cost.front()}, Showing(), {.onBuySuccess = bought});
}
