/*
 * Fills the store's rows with goods and answers presses on them. A page calls InitData once on a
 * new row and RefreshInfo at each redraw; that keeps the item in baseShopItem and draws the row
 * again, since a row can be handed other goods later. Click handlers read baseShopItem when
 * pressed, so they sell what the row shows at that moment. Packs and gifts are bought through
 * DoBuy_Cost, things through the menu's BuyItemMenu, and both ways end in the page's
 * SortAndInitPage, which leads back to RefreshInfo.
 */
#include "game/store/menu/StoreCells.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Fitting.h"
#include "game/items/ItemPlayerData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/store/RewardCells.h"
#include "game/store/StorePlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "game/store/menu/NewStoreMenu.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
// Whole yuan, with the decimals as plain text: 6 gives "￥ 6.00", and 0 gives the word for free.
std::string Yuan(const BaseShopItemInfo& item) { return item.GetYuan() > 0 ? "￥ " + std::to_string(item.GetYuan()) + ".00" : "免费"; }
std::string Times(const char* period, int taken, int most) { return std::string(period) + "限购 " + std::to_string(taken) + "/" + std::to_string(most) + " 次"; }
}  // namespace

// --- packs and gifts ---

void StoreItem_1::InitData(IStorePage& page) {
    BaseStoreItem::InitData(page);
    Need<Button>("").OnClick(this, [this] { DoBuy_Cost(); });
}

void StoreItem_1::RefreshInfo(const ShopItemPtr& item) {
    BaseStoreItem::RefreshInfo(item);
    const StorePlayerData& store = Data<StorePlayerData>();
    const bool isFirst = store.IsGiftFirstBuy(*item), isOver = StoreLoader::CheckGiftBuyOver(*item);
    // The row may still carry the label of the goods it showed before, and the branches below set
    // one just in some cases.
    SetLabel("");
    const auto* pack = dynamic_cast<const PackShopItemDataRef*>(item.get());
    const bool isTickets = dynamic_cast<const TicketShopItemDataRef*>(item.get());
    Need<Text>("CostNum").SetText(Yuan(*item));
    Need<Text>("Name").SetText(item->GetDescribe());
    // Tickets are asked for before packs, because an item can be both: the pack branch below asks
    // for isTickets again.
    CommonUtils::SetSprite(Need<Image>("ItemIcon"), ResType::StoreIcon, (isTickets ? "Gift_TicketIcon_" : pack ? "Gift_CoinIcon_" : "Gift_PackIcon_") + item->icon);
    std::vector<RewardItem> rewards = item->GetRwdList();
    if (pack) {
        rewards = isFirst ? pack->firstRwdList : pack->othersRwdList;
        rewards.insert(rewards.begin(), pack->GetMainGood());
        if (isFirst) SetLabel(isTickets ? "首次购买赠送，仅限一次" : "首次购买双倍，仅限一次");
        // A crystal pack with icon "3" that wasn't bought before gets mark 1 with the word "3";
        // bought once, it gets mark 2 with its own mark.
        SetMark(isFirst && !isTickets ? 1 : 2, isFirst ? item->icon : item->mark);
    } else {
        SetMark(0, isOver ? "" : item->mark);
        // Goods that are neither a pack nor a gift throw std::bad_cast here, so a new kind on this
        // page needs its own branch.
        const auto& gift = dynamic_cast<const GiftShopItemDataRef&>(*item);
        if (const int left = StoreLoader::GetGiftLeftBuyCount(gift); !isOver && gift.CheckGiftFree()) SetLabel(StorePlayerData::GetFreeGiftDes(gift), true);
        else if (left > 0) SetLabel("限购 " + CommonUtils::TurnNum(left) + " 次");
    }
    ShowOffer(Need("Reward"), rewards);
    Need<Button>("").interactable = !isOver;
    Need("CanBuyNode").SetActive(isOver);
}
void StoreItem_1::SetLabel(const std::string& text, bool isFree) {
    Need("GiftCount").SetActive(!text.empty());
    Need<Text>("GiftCount/CountText").SetText(text);
    Need("RD").SetActive(isFree);
}
// Goes over the three marks so that one left from an earlier draw is switched off. SetMark(0, "2")
// shows Mark_0 with the text of "Gift_Mark_Tip_2"; an empty word hides them all, and no text is
// looked up.
void StoreItem_1::SetMark(int kind, const std::string& word) {
    constexpr const char* words[] = {"Gift_Mark_Tip_", "ComS_DoubleTipNum_", "ComS_FreeTipNum_"};
    for (int mark = 0; mark < 3; ++mark) {
        GameObject& node = Need("Mark_" + std::to_string(mark));
        node.SetActive(mark == kind && !word.empty());
        if (node.ActiveSelf()) node.Need<Text>("Word").SetText(CommonDataLoader::GetLanguageContent(words[mark] + word));
    }
}

// --- things ---

void StoreItem_2::InitData(IStorePage& page) {
    BaseStoreItem::InitData(page);
    Need<Button>("").OnClick(this, [this] { OnClickItemBtn(); });
}

void StoreItem_2::RefreshInfo(const ShopItemPtr& item) {
    BaseStoreItem::RefreshInfo(item);
    const auto& good = dynamic_cast<const ItemShopItemDataRef&>(*item);
    const RewardItem* reward = good.GetFirstRwdItem();
    const RewardItem price = good.GetPrice();
    const bool isRecipe = reward && reward->rewardType == RewardType::CookBook;
    Need<Text>("ItemName").SetText(reward ? reward->GetRwdItemName() : "");
    Need<Image>("ItemIcon").SetSprite(reward ? reward->GetRwdItemSprite() : nullptr);
    Need<Text>("ItemNum").SetText(reward && reward->rewardItemNum > 1 ? "x" + std::to_string(reward->rewardItemNum) : "");
    Need("Recipe").SetActive(isRecipe);
    Need<Image>("Cost/CostTypeIcon").SetSprite(price.GetRwdItemSprite());
    Need<Text>("Cost/Num").SetText(std::to_string(price.rewardItemNum));
    // Nothing is left to buy when the item gives nothing, when its recipe is already in the
    // kitchen, or when another reward would be of no use to the player.
    const bool isOver = !reward || (isRecipe ? Data<KitchPlayerData>().GetKitchenItemData(reward->rewardItemID) != nullptr
                                             : !IsOfUse(*reward));
    Need<Button>("").interactable = !isOver;
    Need("BuyOverBG").SetActive(isOver);
    if (reward && !isRecipe) Need<Text>("BuyOverBG/Word").SetText(WhyNoUse(*reward));
}
void StoreItem_2::OnClickItemBtn() {
    auto* menu = Object().GetInParents<NewStoreMenu>();
    menu->BuyItemMenu().ShowView(std::dynamic_pointer_cast<const ItemShopItemDataRef>(baseShopItem), {this, [this, menu](const Json& reply) {
        // The animation starts before the redraw, from where the bought thing still stands:
        // sorting may put other goods into this row.
        menu->ItemAniTip().SetRewardInfoAndDoAnim(RewardItemConfig::GetRwdList(reply["rwdList"]), Object().WorldPosition());
        storePage->SortAndInitPage();
    }});
}

// --- limited gifts ---

void StoreItem_5::InitData(IStorePage& page) {
    BaseStoreItem::InitData(page);
    Need<Button>("Buy").OnClick(this, [this] { OnClickItemBtn(); });
}

void StoreItem_5::RefreshInfo(const ShopItemPtr& item) {
    BaseStoreItem::RefreshInfo(item);
    // Undoes an earlier hiding, by ShowLimit or by a page that had fewer goods, before ShowLimit
    // decides again.
    SetActive(true);
    const int crystals = item->GetCostCrystal();
    Need<Text>("Name").SetText(item->GetDescribe());
    Need<Text>("Buy/Cost").SetText(Yuan(*item));
    Need("Buy/Cost").SetActive(crystals < 1);
    Need("Buy/Crystal").SetActive(crystals > 0);
    Need<Text>("Buy/Crystal/CrystalCost").SetText(std::to_string(crystals) + "x");
    ShowOffer(Need("Content/Rewards/Viewport/Content"), item->GetRwdList());
    CommonUtils::SetScrollRow(Need<ScrollView>("Content/Rewards"));
    // Must come before the lines below, which use the canBuy it sets. It may also hide the row,
    // and then there is nothing more to draw.
    ShowLimit();
    if (!Object().ActiveSelf()) return;
    Need("Buy").SetActive(canBuy);
    Need("CantBuy").SetActive(!canBuy);
    Need<CanvasGroup>("Content").alpha = canBuy ? 1 : 0.74f;
    ShowMarks();
}

// How often still, and when again. One of the days' series isn't there while the series is closed.
void StoreItem_5::ShowLimit() {
    const StorePlayerData& store = Data<StorePlayerData>();
    const auto* gift = dynamic_cast<const LimitShopItemDataRef*>(baseShopItem.get());
    const ShopGift_RefreshType period = baseShopItem->GetRefreshType();
    const bool isSeries = gift && gift->continuous;
    // Set before the early return, because the page reads canBuy from hidden rows too, and would
    // otherwise get the answer for an earlier item.
    canBuy = store.CanBuyNow(*baseShopItem);
    if (isSeries && !store.IsDayLimitGiftOpen()) return SetActive(false);
    // Both tables are indexed by the number of the refresh type: 1 gives "每日" and "明天再来". A new
    // type needs an entry in both, or the read goes past their end.
    constexpr const char* periods[] = {"", "每日", "每周", "每月"};
    constexpr const char* again[] = {"已经买过啦", "明天再来", "下周再来", "下个月再来"};
    Need<Text>("Content/Title").SetText(Times(periods[static_cast<std::size_t>(period)], store.GetGiftBuyCount(baseShopItem->id), baseShopItem->GetMaxBuyCount()));
    Need<Text>("CantBuy/Text").SetText(isSeries && !store.IsDayLimitGiftOpenTomorrow() ? "下一期再来" : again[static_cast<std::size_t>(period)]);
}

void StoreItem_5::ShowMarks() {
    // Sold out comes before free, and free before a discount, so at most one of the three tips is
    // on. The red dot also needs canBuy.
    const bool isOver = StoreLoader::CheckGiftBuyOver(*baseShopItem), isFree = !isOver && baseShopItem->CheckGiftFree();
    auto& stamp = Need<SkeletonGraphic>("Tip/Tip_Saleout");
    auto& discount = Need<SkeletonGraphic>("Tip/Tip_Discount");
    stamp.SetActive(isOver);
    Need("RD").SetActive(isFree && canBuy);
    Need("Tip/Tip_Free").SetActive(isFree);
    discount.SetActive(!isOver && !isFree && !baseShopItem->mark.empty());
    if (discount.Object().ActiveSelf()) discount.Play(0, "Idle_" + baseShopItem->mark, true);
    if (!isOver) return;
    // Taking the flag clears it, so the stamp falls once after a purchase; later redraws go
    // straight to the loop.
    if (std::exchange(needBuyAnim, false)) {
        stamp.Play(0, "Start", false);
        stamp.Queue(0, "Idle", true);
    } else {
        stamp.Play(0, "Idle", true);
    }
}

void StoreItem_5::OnClickItemBtn() {
    CommonAnimation::DoJumpAni(Need("Buy"));
    // Asked again rather than taken from canBuy, which is as old as the last draw: the sale may
    // have ended since.
    if (!Data<StorePlayerData>().CanBuyNow(*baseShopItem)) return SceneManager::ShowCommonLineTip("当前礼包不在售卖期限内");
    // DoBuy_Cost runs this callback before it redraws the page, so ShowMarks already finds the
    // flag set.
    const auto buy = [this] { DoBuy_Cost([this] { needBuyAnim = true; }); };
    const int crystals = baseShopItem->GetCostCrystal();
    SceneManager& scene = SceneManager::GetInstance();
    // Three ways: a price without crystals goes straight to the payment; enough crystals ask for a
    // confirmation first and then run the same buy; too few open the time gift menu. With a price
    // of 60 and 50 owned, that menu is given 60, the whole price and not the gap.
    if (crystals < 1) buy();
    else if (Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Crystal, crystals)) scene.PushUIPanel(UIConstant::UI_Box_CommonCostConfirmMenu, {baseShopItem->GetCostItem().front(), "购买礼包", OwnedCall<>(this, buy)});
    else scene.PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {static_cast<int>(TimeGiftTriggerType::Crystal), crystals});
}
