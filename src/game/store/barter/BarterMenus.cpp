/*
 * Draws barter shops in three settings: as offers of an exchange menu, as the merchant's stall and
 * as a page of a redeem menu. The last two only choose a shop and pass it to the card list, which
 * draws it and starts the exchanges. Limits depend on the player's history, so a newly chosen shop
 * is filled in only after GetBarterHis has answered. After an exchange the counts are already
 * updated when the callback comes, so redrawing is enough.
 */
#include "game/store/barter/BarterMenus.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/TextTools.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/building/Daylight.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/Item.h"
#include "game/store/barter/BarterPlayerData.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/TimeRemain.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int unlimited = 99;                          // at once

std::string Moment(std::int64_t unix) {
    // Month and day come from the calendar fields, the time from the five characters at position
    // 11 of the formatted text. substr throws if that text is shorter than 11.
    const GameDate date = DateUtils::UnixToDataTime(unix);
    return std::to_string(date.month) + "月" + std::to_string(date.day) + "日 " + DateUtils::FormatDate(unix, "1").substr(11, 5);
}
int Taken(const BarterNodeRef& node) { return Data<BarterPlayerData>().GetBarterHisValue(node.shopId, node.refId); }
}  // namespace

// --- of an activity ---

void BarterMenu::DoOnEntering(const Args& args) {
    if (const auto config = Arg<BarterMenuConfig>(args, 0)) config_ = *config;
    ShowPurse(config_.CostItemId);
    // Cleared before the base enters: while the answer is out, Offers gives an empty list instead
    // of offers with wrong counts.
    isAnswered_ = false;
    ExchangeMenu::DoOnEntering(args);
    // Asked only to have the shop's history loaded, so the number handed over is ignored. For a
    // shop already known the callback runs before this call returns; after a failed request it
    // runs too, and the offers then appear with nothing taken.
    Data<BarterPlayerData>().GetBarterHis(config_.BarterShopId, "", Showing(), [this](int) {
        isAnswered_ = true;
        UpdateConvertMenu();
    });
}

std::vector<ExchangeMenu::Offer> BarterMenu::Offers() const {
    std::vector<Offer> offers;
    const BarterShopRef* shop = isAnswered_ ? Table<BarterLoader>().GetShop(config_.BarterShopId) : nullptr;
    if (!shop) return offers;
    for (const BarterNodeRef& node : shop->barter)
        if (node.GetFirdtRwd() && node.GetFirdtCost()) offers.push_back(OfferOf(node.refId, *node.GetFirdtRwd(), *node.GetFirdtCost(), node.limit, Taken(node), static_cast<int>(offers.size())));
    return offers;
}
void BarterMenu::Buy(const Offer& offer) {
    // Used for success and for refusal alike, so the menu is redrawn either way. The lambda holds
    // the Work value for as long as it exists itself.
    const auto refresh = [this, work = Work()](const Json&) { UpdateConvertMenu(); };
    Data<BarterPlayerData>().ReqBarter(config_.BarterShopId, offer.id, 1, Showing(), refresh, refresh);
}

// --- cards ---

void BarterCards::Show(const BarterShopRef* shop) {
    auto& list = Need<LoopScroll>("");
    // The same shop with cards on show is only refreshed, with no new question and no clearing. An
    // empty list goes the long way again.
    if (shop && shop == shop_ && list.totalCount > 0) return list.RefreshCells();
    shop_ = shop;
    // Reads shop_ when it runs, not when it is made, so an answer that comes late fills in the
    // shop chosen last.
    const auto fill = [this, &list] { list.Show(shop_ ? shop_->GetBarterNodeCount() : 0, this, [this](GameObject& card, int index) { Fill(card, index); }); };
    if (!shop) return fill();
    // Fill looks up cards by index in shop_, which has already changed. The old cards go before
    // the wait for the answer begins.
    list.ClearCells();
    Data<BarterPlayerData>().GetBarterHis(shop->refId, "", asking_, [fill](int) { fill(); });
}

void BarterCards::Fill(GameObject& card, int index) {
    const BarterNodeRef& node = shop_->barter[index];
    const int taken = Taken(node);
    const RewardItem* reward = node.GetFirdtRwd();
    // With a limit of 5 an offer is used up at 5 taken; with 0 at once; with -1 never. An offer
    // that is left but whose reward is of no use to the player is closed as well, and free counts
    // only while open.
    const bool isUsedUp = node.limit >= 0 && taken >= node.limit, isOpen = !isUsedUp && (!reward || IsOfUse(*reward)), isFree = isOpen && node.CheckGiftFree();
    const RewardLook look = reward ? reward->GetLook() : RewardLook();
    card.Need<Image>("Content/Icon").SetSprite(look.icon);
    card.Need<Text>("Content/Name").SetText(look.name);
    card.Need<Text>("Content/Num").SetText(look.count.empty() ? "" : "x" + look.count);
    const Item* item = reward && reward->rewardType == RewardType::Item ? reward->GetRwdItem() : nullptr;
    card.Need<Image>("Content/Level").SetSprite(item ? ResManager::GetSprite(ResType::Level_Left, static_cast<int>(item->level)) : nullptr);
    card.Need<Text>("Content/Limit").SetText(Limit(taken, node.limit));
    card.Need<CanvasGroup>("Content").alpha = isOpen ? 1 : 0.74f;
    card.Need("Buy").SetActive(isOpen);
    card.Need("CantBuy").SetActive(!isOpen);
    // WhyNoUse may read the reward here: an offer that is neither open nor used up is closed by
    // IsOfUse, which is asked only if there is a reward.
    card.Need<Text>("CantBuy/Text").SetText(isOpen || isUsedUp ? "已兑完" : WhyNoUse(*reward));
    card.Need("Free").SetActive(isFree);
    card.Need("Buy/Icon").SetActive(!node.CheckGiftFree());
    if (node.GetFirdtCost()) card.Need<Image>("Buy/Icon").SetSprite(node.GetFirdtCost()->GetRwdItemSprite());
    card.Need<Text>("Buy/Cost").SetText(node.CheckGiftFree() ? "免费" : std::to_string(node.GetCount_FirstCost()));
    // The handler keeps a copy of the reward, whereas the one for buying refers to the node in the
    // table and needs the table to stay loaded.
    if (reward) card.Need<Button>("Content/Icon").OnClick(this, [reward = *reward] { reward.OnClick(); });
    card.Need<Button>("Buy").OnClick(this, [this, &card, &node] {
        CommonAnimation::DoJumpAni(card.Need("Buy"));
        OnClickExchange(node);
    });
}

// For 2 taken of 5, a list with counts_ says "购买次数 : ( 2 / 5 )" and one without says "限购 2/5 次".
// Without counts_, a negative limit leaves the text empty.
std::string BarterCards::Limit(int taken, int limit) const {
    const std::string most = std::to_string(limit), count = std::to_string(taken);
    if (counts_) return "购买次数 : ( " + count + " / " + (limit < 1 ? "∞" : most) + " )";
    return limit < 0 ? "" : "限购 " + count + "/" + most + " 次";
}

// How many? What is free is taken at once.
void BarterCards::OnClickExchange(const BarterNodeRef& node) {
    // Shop and id are copied because the popup calls this later, once the player has chosen a
    // number.
    const auto exchange = [this, shop = node.shopId, id = node.refId](int times) {
        Data<BarterPlayerData>().ReqBarter(shop, id, times, asking_, [this](const Json&) { Need<LoopScroll>("").RefreshCells(); });
    };
    if (node.CheckGiftFree()) return exchange(1);
    // The most that can be chosen is what remains: limit 5 with 2 taken gives 3. The cost exists
    // here, as offers without one have returned above. An offer with no reward opens nothing.
    if (node.GetFirdtRwd()) PopUp<CommonBuyItem>().ShowMultiBuy({*node.GetFirdtRwd(), *node.GetFirdtCost()}, node.limit < 0 ? unlimited : node.limit - Taken(node), asking_, {.onBuySuccess = exchange});
}

// --- the travelling merchant ---

void RozuzShopMenu::InitData() {
    OnTap("HelpBtn", [this] { CommonAnimation::ShowPanel(Need("Help")); });
    OnTap("Help", [this] { CommonAnimation::HidePanel(Need("Help")); });
}
void RozuzShopMenu::DoOnEntering(const Args&) {
    Need("Help").SetActive(false);
    ShowShop();
    // Only on entering does the list go back to its start; new data calls ShowShop alone and
    // leaves the scroll position to the list.
    Need<LoopScroll>("Shop").SetProgress(0);
}
void RozuzShopMenu::ShowShop() {
    const auto& loader = Table<BarterLoader>();
    const auto& places = loader.GetRozuzList();
    const auto isOpen = [&](const RozuzListData& place) {
        const BarterShopRef* shop = loader.GetShop(place.refId);
        return shop && shop->IsUnlock();
    };
    const auto open = std::ranges::find_if(places, isOpen);
    // The first open place wins. If none is open the last one stands in, so its poster and shop
    // still show; with no places at all the list is emptied.
    const RozuzListData* place = places.empty() ? nullptr : open == places.end() ? &places.back() : &*open;
    const BarterShopRef* shop = place ? loader.GetShop(place->refId) : nullptr;
    if (place) Need("Poster").GetOrAdd<Daylight>().Show("FS_PreviewPack/" + place->resId);
    const bool ends = shop && shop->end > 0;
    for (const char* part : {"Poster/Tip", "Poster/End"}) Need(part).SetActive(ends);
    if (ends) Need<Text>("Poster/End").SetText("摆摊到 " + Moment(shop->end));
    Need<BarterCards>("Shop").Show(shop);
}

// --- for what a card brings ---

void SubscribeRedeemBoard::DoOnShow() {
    const BarterShopRef* shop = BarterPlayerData::GetCurrSubscribeShop();
    auto& remain = Need<TimeRemain>("Info/Time");
    // When the time is up the page chooses its shop afresh, which may be the next in the list or
    // none.
    remain.OnTimeOver = [this] { DoOnShow(); };
    // One second past the end, so that the shop's end lies behind when DoOnShow chooses again. A
    // shop without an end shows no text, and no shop at all shows "已结束".
    if (shop && shop->end > 0) remain.SetRemain(shop->end + 1, "钻石商店的商品将在@后更新");
    else Need<Text>("Info/Time").SetText(shop ? "" : "已结束");
    Need<BarterCards>("Flist").Show(shop);
}
