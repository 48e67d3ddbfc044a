/*
 * Fills a paged store for a player who has run short of crystals or tickets, with the timed offer
 * on the first page and packs from the shop table in the places around and after it. DoOnEntering
 * settles the trigger type and the offer, and the drawing, layout and buying all depend on those
 * two. The offer stays the same while the menu is open; the manager's signal only checks again
 * whether it still runs. Page and pack objects are kept and reused between layouts.
 */
#include "game/store/TimeGiftStoreMenu.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/RewardCells.h"
#include "game/store/StorePlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "ui/lists/ScrollPage.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int slotsAPage = 3, slotsOfOffer = 2;
constexpr const char *view = "Content/PageView", *pages = "Content/PageView/Viewport/Content", *offer = "Content/PageView/Viewport/Content/Page_0/Offer", *baseTickets = "302";
}  // namespace

void TimeGiftStoreMenu::InitData() {
    Need<UIScrollPageComponent>(view).InitData();
    Need<Button>(offer).OnClick(this, [this] { BuyOffer(); });
}

void TimeGiftStoreMenu::DoOnEntering(const Args& args) {
    constexpr const char* titles[] = {"", "哎呀...金枪鱼不够啦~", "哎呀...车票用完了，购买礼包可以省去几个小时的等待时间哦~"};
    const int trigger = Arg<int>(args, 0).value_or(1);
    // Only 2 means tickets. A missing argument becomes 1, and that, like every other number, means
    // crystals.
    triggerType = trigger == 2 ? TimeGiftTriggerType::Ticket : TimeGiftTriggerType::Crystal;
    _needAmount = Arg<int>(args, 1).value_or(0);
    // The enum's value is the index, so the values in use must stay within 0 to 2.
    Need<Text>("Content/Title").SetText(titles[static_cast<int>(triggerType)]);
    // Passing true may start the next offer and its clock just because the menu opens. The later
    // calls in this menu pass false, so none begins behind the player's back. `offer_` must be set
    // before ShowOffer and SortAndInitPage, which both read it.
    const TimeGift* running = TimeGiftManager::GetInstance().GetCurrentTimeGift(triggerType, true);
    offer_ = running ? running->refId : "";
    TimeGiftManager::GetInstance().ModifySuccess.Add(Showing(), [this] { OnTimeRefresh(); });
    Data<CurrencyPlayerData>().ModifySuccess.Add(Showing(), [this] { SetLackTip(); });
    SetLackTip();
    ShowOffer();
    SortAndInitPage();
    Need<UIScrollPageComponent>(view).GoPage(0, false);
}

void TimeGiftStoreMenu::DoOnNewData() {
    OnTimeRefresh();
    if (!Data<StorePlayerData>().OnFinishPopMenuAfterBuy) SortAndInitPage();  // else the pack that is paid does so in the end
}

void TimeGiftStoreMenu::SetLackTip() {
    // With 500 needed and 320 held, 180 are lacking. The text is written even when that is zero or
    // less, but its node is hidden then.
    const int held = Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal), lacking = _needAmount - held;
    Need("Content/Lack").SetActive(triggerType == TimeGiftTriggerType::Crystal && lacking > 0);
    Need<Text>("Content/Lack/Text").SetText("现有 " + MyStringUtil::MoneyToText(held) + "，还差 " + MyStringUtil::MoneyToText(lacking));
}

// The offer takes the second and third place of the first page.
void TimeGiftStoreMenu::SortAndInitPage() {
    const bool isTickets = triggerType == TimeGiftTriggerType::Ticket;
    const ShopPagePtr page = Table<StoreLoader>().GetShopPageData(isTickets ? ShopPageDataType::Gift_Page_Ticket : ShopPageDataType::Gift_Page_Crystal);
    ShopItems items = page ? page->GetShopItemDic() : ShopItems();
    // `items` is a local list, so dropping entries here leaves the table's page as it is.
    if (isTickets) std::erase_if(items, [](const ShopItemPtr& item) { return item->id != baseTickets; });
    // Index of the last page. Five packs beside an offer take 5 + 2 = 7 places, and (7 - 1) / 3 =
    // 2 means three pages. With no packs and no offer the maximum keeps it at 0, so the first page
    // is there in any case.
    const int before = offer_.empty() ? 0 : slotsOfOffer, last = std::max(0, static_cast<int>(items.size()) + before - 1) / slotsAPage;
    GameObject& list = Need(pages);
    while (list.ChildCount() <= last) GameObject::Create("Page", &list).SetSize(Need(view).Size());
    // Pages are added but not removed, so those left from a longer list are hidden.
    for (int i = 0; i < list.ChildCount(); ++i) list.Child(i).SetActive(i <= last);
    // Packs grow in the same way, and the surplus is switched off in the loop below.
    while (packs_.size() < items.size()) {
        auto& pack = GameObject::Clone(Need("Pack"), &list.Child(0)).Need<BaseStoreItem>();
        pack.SetActive(true);
        pack.InitData(*this);
        packs_.emplace_back(&pack);
    }
    const float slot = Need(view).Size().x / slotsAPage;
    for (std::size_t i = 0; i < packs_.size(); ++i) {
        GameObject& pack = packs_[i]->Object();
        pack.SetActive(i < items.size());
        if (!pack.ActiveSelf()) continue;
        // The first pack keeps place 0 and the rest skip the offer: with one, packs 0, 1 and 2 go
        // to places 0, 3 and 4; without one, to 0, 1 and 2.
        const int place = static_cast<int>(i) + (i > 0 ? before : 0);
        pack.SetParent(&list.Child(place / slotsAPage));
        // The remainder less one gives -1, 0 or 1. On a view 900 wide the packs stand at -300, 0
        // and 300.
        pack.SetAnchoredPosition({slot * static_cast<float>(place % slotsAPage - 1), 0});
        packs_[i]->RefreshInfo(items[i]);
    }
    Need<UIScrollPageComponent>(view).SetMaxPageIndex(last);
}

void TimeGiftStoreMenu::ShowOffer() {
    const TimeGift* gift = Table<StoreLoader>().GetTimeGift(offer_);
    Need(offer).SetActive(gift != nullptr);
    if (!gift) return;
    const bool isTickets = triggerType == TimeGiftTriggerType::Ticket;
    const auto part = [](const char* name) { return offer + std::string("/") + name; };
    auto& figure = Need<SkeletonGraphic>(part("Gift"));
    figure.startSkin = isTickets ? "Gift_2" : "Gift_1";
    figure.Rebuild();
    figure.Play(0, "Idle", true);
    CommonUtils::SetSprite(Need<Image>(part("BG")), ResType::CSPicPack, "GiftBG_" + gift->bgIndex);
    Need<Text>(part("Word")).SetText(CommonDataLoader::GetLanguageContent("ComS_GiftInfo_" + gift->rightIconIndex));
    Need<Text>(part("Name")).SetText(gift->GetDescribe());
    Need(part("Mark")).SetActive(gift->leftIconIndex == 1);
    Need<Text>(part("Cost")).SetText("仅需￥ " + std::to_string(gift->GetYuan()) + ".00");
    ShowRewards(Need(part("Rewards")), gift->rewardList);
    // Sets the closed sign and the time right away, so they don't wait for the next signal.
    OnTimeRefresh();
}

// It may end while the player looks at it. Then it stays where it is, and can't be bought.
void TimeGiftStoreMenu::OnTimeRefresh() {
    const TimeGift* running = TimeGiftManager::GetInstance().GetCurrentTimeGift(triggerType, false);
    // Over also means that another gift has taken this one's place. `left` belongs to whichever
    // gift runs for the type, so the time is shown only when that is still the one on screen.
    const bool isOver = !running || running->refId != offer_;
    const int left = TimeGiftManager::GetInstance().GetLeftTime(triggerType);
    Need(std::string(offer) + "/Closed").SetActive(isOver);
    Need<Text>(std::string(offer) + "/Closed/Word").SetText(Data<StorePlayerData>().CheckTimeGiftData(offer_) ? "已经带走啦" : "礼包已经过期啦");
    Need(std::string(offer) + "/Time").SetActive(!isOver && left > 0 && triggerType == TimeGiftTriggerType::Crystal);
    Need<Text>(std::string(offer) + "/Time/Text").SetText(left > 0 ? MyStringUtil::GetTimeNumberBySec(left) + " 后结束" : "");
}

void TimeGiftStoreMenu::BuyOffer() {
    const TimeGift* gift = TimeGiftManager::GetInstance().GetCurrentTimeGift(triggerType, false);
    // Compares with the gift on screen, so the player can't pay for one that differs from what is
    // shown. A tap on an offer that is over does nothing.
    if (!gift || gift->refId != offer_) return;
    // Both callbacks carry the hold, so the lock stays taken while the payment pop-up keeps them,
    // and a second tap opens nothing. The second callback exists only to carry it.
    if (const Lock::Hold hold = reqing.TryTake()) PopUp<CommonSelectPayTypeMenu>().DoShow(Name_UI, *gift, {Showing(), [this, hold](const Json&) { OnTimeRefresh(); }}, {Showing(), [hold](int) {}});
}
