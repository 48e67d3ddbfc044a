/*
 * Shows the garden shop in three tabs: single decorations on sale, a preview of event decorations,
 * and sets. ShowOffer notes the day, takes over the player's current offer and passes the tab to
 * SetShopSellBigType, which picks the banner and refills the cards. Purchases and exchanges go to
 * GardenPlayerData, and its reply brings the redraw. IsSold reads todaysSellable, so that list has
 * to be set before the sheets are drawn. Opened with an argument, the menu shows the list it was
 * given and offers no exchange.
 */
#include "game/garden/GardenShopMenu.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/FmodSoundManager.h"
#include "data/FmodSoundPathConst.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/garden/GardenData.h"
#include "game/garden/GardenPlayerData.h"
#include "game/garden/panels/GardenDecoHint.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/ObjectPool.h"
#include "ui/widgets/TimeRemain.h"
#include "ui/widgets/UITools.h"

using enum PlaceItemBigType;

namespace {
// The number of each value is also the name of its node under Tabs or Sheets, so the enum and the
// scene have to change together.
constexpr PlaceItemBigType tabs[] = {All, Event, Set}, sheets[] = {Furniture, Item, Decorate, WallDeco};
constexpr const char *sheetPath = "Content/Sheets/Viewport/Content/", *setPath = "Content/Sets/Viewport/Content";

int Owned(const GardenDecoItem& deco) { return static_cast<int>(Data<ItemPlayerData>().GetItemAmount(deco.itemID)); }
bool IsFull(int id) {
    const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(id);
    return deco && Owned(*deco) >= deco->buyMax;
}

// As many children as there are things to show; the first one is the model.
template <class List, class Fill>
void FillCards(GameObject& row, const List& things, Fill fill) {
    while (row.ChildCount() < static_cast<int>(things.size())) GameObject::Clone(row.Child(0), &row);
    // Cards beyond the list are switched off and kept: with 5 cards and 3 things, the last two are
    // hidden until a longer list needs them.
    for (int i = 0; i < row.ChildCount(); ++i) {
        row.Child(i).SetActive(i < static_cast<int>(things.size()));
        if (!row.Child(i).ActiveSelf()) continue;
        // Comes before fill, which ties the card's click to UseOf(card), the use begun here.
        BeginUse(row.Child(i));
        // The list holds pointers, so what fill gets is the object behind them and not an element
        // of the list. The click handlers keep that reference after the list is gone.
        fill(row.Child(i), *things[i]);
    }
}
void ShowPrice(const GameObject& place, CurrencyKind kind, int price) {
    CommonUtils::SetItemSprite(place.Need<Image>("Icon"), ResType::Item_AdvBonus, CurrencyKindConfig::GetItemId(kind));
    place.Need<Text>("Num").SetText(std::to_string(price));
}
}  // namespace

void GardenShopMenu::InitData() {
    const auto names = GardenData::GetBuildBigTypeDic();
    for (const PlaceItemBigType type : tabs) OnTap("Content/Tabs/" + std::to_string(static_cast<int>(type)), [this, type] { SetShopSellBigType(type); });
    for (const PlaceItemBigType type : sheets) Need<Text>(sheetPath + std::to_string(static_cast<int>(type)) + "/Title").SetText("◆ " + std::string(names.at(type)->typeName) + (type == WallDeco ? "（猫宿舍）" : ""));
    OnTap("Content/Banner/btn_refresh", [this] { AskForNewOffer(); });
    Need<GardenDecoHint>("Hint").Init();
}
void GardenShopMenu::DoOnEntering(const Args& args) {
    isHome_ = args.empty();
    todaysSellable = Arg<std::vector<int>>(args, 0).value_or(std::vector<int>());
    Need("Hint").SetActive(false);
    ShowOffer(All);
    // An offer that arrives while the menu is open redraws the tab the player is on instead of
    // jumping back to All.
    Data<GardenPlayerData>().NewOffer.Add(Showing(), [this] { ShowOffer(nowSelectSellType); });
    FmodSoundManager::GetInstance().ChangeBgmEvent(FmodSoundPathConst::fmodEvent_cd_shop_1);
}

void GardenShopMenu::ShowOffer(PlaceItemBigType type) {
    // Set here and not when a tab is tapped: after midnight IsTodays() stays false until ShowOffer
    // runs again, as it does when NewOffer is raised.
    day_ = DateUtils::GetCurrDayStart();
    if (isHome_) {
        todaysSellable = Data<GardenPlayerData>().TodaysShop;
        // From now on IsNewShop() is false for this offer. An offer handed in as an argument
        // doesn't count as seen.
        Data<GardenPlayerData>().SaveTodayShopLocal();
    }
    SetShopSellBigType(type);
}
// Just after midnight the new offer is still on its way: nobody pays to replace what hasn't been seen.
bool GardenShopMenu::IsTodays() const {
    if (DateUtils::GetCurrDayStart() == day_) return true;
    SceneManager::ShowCommonLineTip("新的一天，商品正在上架，请稍等一下~");
    return false;
}

void GardenShopMenu::SetShopSellBigType(PlaceItemBigType type) {
    nowSelectSellType = type;
    for (const PlaceItemBigType tab : tabs) Need("Content/Tabs/" + std::to_string(static_cast<int>(tab)) + "/chosen").SetActive(tab == type);
    Need("Content/Sheets").SetActive(type != Set);
    Need("Content/Sets").SetActive(type == Set);
    for (const char* part : {"TimeRemain", "btn_refresh"}) Need("Content/Banner").Need(part).SetActive(type == All);
    // Has to follow the loop, which has just shown the button for the whole tab. It stays only in
    // the player's own shop, and only if an exchange could bring something.
    Need("Content/Banner/btn_refresh").SetActive(type == All && isHome_ && CanBringNew());
    const bool isOver = DateUtils::GetNowTimeUnix() > Table<GardenLoader>().upTab_up_endTime;
    // The event tab has a banner of its own; the other two share upTab_up until its end time and
    // upTab_default afterwards.
    SetShopUpTab(type == Event ? Table<GardenLoader>().upTab_event : isOver ? Table<GardenLoader>().upTab_default : Table<GardenLoader>().upTab_up);
    if (type == Set) {
        RefreshSets();
        return Need<ScrollView>("Content/Sets").SetProgress(0);
    }
    if (type == All) ShowCountdown();
    RefreshShopSheet();
    // The scroll goes back to the top here and not in RefreshShopSheet, so the redraw after a
    // purchase leaves the player where they were.
    Need<ScrollView>("Content/Sheets").SetProgress(0);
}
void GardenShopMenu::SetShopUpTab(const GardenLoader::ShopUpTab& banner) const {
    const GameObject& bar = Need("Content/Banner");
    bar.Need<Image>("catHead").SetSprite(ItemPictures::GetCatFaceByCatId(std::to_string(banner.catHead)));
    bar.Need<Text>("title").SetText(banner.title);
    bar.Need<Text>("upText").SetText(banner.upText);
    bar.Need<Text>("sub/Text").SetText(banner.sub);
}
void GardenShopMenu::ShowCountdown() {
    auto& left = Need<TimeRemain>("Content/Banner/TimeRemain");
    // The start of today plus one day is the coming midnight, when the day's offer ends.
    left.SetRemain(DateUtils::GetCurrDayStart() + DateUtils::Day, "@  后更新商品");
}

// --- decorations ---

bool GardenShopMenu::IsSold(const GardenDecoItem& deco) const {
    // A decoration without a sale group is sold every day; one with a group only while that group
    // is in todaysSellable. If 105 belongs to group 7, it shows when the list holds 7. A buyMax of
    // 0 keeps either kind out. isDaily is tested first, as group can't be read when nothing was
    // found.
    const auto group = Table<GardenLoader>().Id2SellGroupIdDic().find(deco.id);
    const bool isDaily = group == Table<GardenLoader>().Id2SellGroupIdDic().end();
    return deco.buyMax > 0 && (isDaily || std::find(todaysSellable.begin(), todaysSellable.end(), group->second) != todaysSellable.end());
}
// Another offer costs something: one that has nothing left to buy isn't worth it.
bool GardenShopMenu::CanBringNew() const {
    // Goes through grouped decorations alone, since the others don't depend on the offer. One that
    // isn't on sale now and is still below its limit is enough.
    return std::ranges::any_of(Table<GardenLoader>().Id2SellGroupIdDic(), [this](const auto& sold) {
        const GardenDecoItem* deco = Table<GardenLoader>().FindDeco(sold.first);
        return deco && !IsSold(*deco) && Owned(*deco) < deco->buyMax;
    });
}
GardenShopMenu::Decos GardenShopMenu::GetTypeList(PlaceItemBigType type) const {
    Decos list;
    for (const PlaceItemTypeGridData& kind : GardenData::GetBuildBigTypeDic().at(type)->typeGridDatas)
        for (const GardenDecoItem* deco : Table<GardenLoader>().GetDecoList(kind.type))
            if (IsSold(*deco)) list.push_back(deco);
    return list;
}

void GardenShopMenu::RefreshShopSheet() {
    bool isEmpty = true;
    // A sheet with nothing to show is hidden with its title, and isEmpty stays true only if that
    // holds for each sheet.
    const auto show = [&](PlaceItemBigType type, const Decos& list) {
        GameObject& sheet = Need(sheetPath + std::to_string(static_cast<int>(type)));
        sheet.SetActive(!list.empty());
        isEmpty &= list.empty();
        if (!list.empty()) FillCards(sheet.Need("Cards"), list, [this](GameObject& card, const GardenDecoItem& deco) { FillCard(card, deco); });
    };
    const bool isPreview = nowSelectSellType == Event;
    // Both modes go through all the sheets: those that don't belong to the current tab get an
    // empty list, which hides what the tab before had left there.
    for (const PlaceItemBigType type : sheets) show(type, isPreview ? Decos() : GetTypeList(type));
    show(Event, isPreview ? Table<GardenLoader>().decoList_event : Decos());
    Need(sheetPath + std::string("Empty")).SetActive(isEmpty);
}

void GardenShopMenu::FillCard(GameObject& card, const GardenDecoItem& deco) {
    const bool isPreview = nowSelectSellType == Event;
    const int owned = Owned(deco);
    CommonUtils::SetItemSprite(card.Need<Image>("ItemIcon"), ResType::Item_AdvBonus, deco.itemID);
    card.Need<Text>("Title").SetText(deco.name);
    const auto* play = Table<GardenLoader>().FindSpDeco(deco.id);
    const bool showsKind = isPreview || (play && play->catId > 0);       // who is the only one to play with it
    // The event icon gives way to the kind icon, so a card never shows both.
    card.Need("EventIcon").SetActive(!showsKind && deco.isEventDeco);
    card.Need("Amount").SetActive(!isPreview);
    card.Need<Text>("Amount/Num").SetText(std::to_string(owned) + "/" + std::to_string(deco.buyMax));
    // Price and EmptyHint exclude each other: 0/1 shows the price, 1/1 the hint. A preview shows
    // neither.
    card.Need("Price").SetActive(!isPreview && owned < deco.buyMax);
    card.Need("EmptyHint").SetActive(!isPreview && owned >= deco.buyMax);
    card.Need("descHint").SetActive(isPreview);
    card.Need("funcIcon").SetActive(showsKind);
    ShowPrice(card.Need("Price"), deco.priceType, deco.price);
    if (showsKind) GardenDecoHint::ShowKind(card.Need<Image>("funcIcon"), deco);
    card.Need<Button>().OnClick(UseOf(card), [this, &deco] { OnClickBuyBtn(deco); });
}
void GardenShopMenu::OnClickBuyBtn(const GardenDecoItem& deco) {
    // In the preview a tap sells nothing; it opens the hint with the whole event list, at this
    // decoration.
    if (nowSelectSellType == Event) return Need<GardenDecoHint>("Hint").Open(Table<GardenLoader>().decoList_event, deco);
    // A card at its limit can still be tapped, so the limit is checked again.
    if (Owned(deco) >= deco.buyMax) return SceneManager::ShowCommonLineTip("该商品已达到持有上限！");
    const BuyItemOffer offer(deco.itemID, 1, CurrencyKindConfig::GetItemId(deco.priceType), deco.price);
    PopUp<CommonBuyItem>().ShowView(offer, Showing(), {.onBuySuccess = [this, id = deco.id](int) {
        // The window only confirms. The purchase is requested here, and the sheet is redrawn once
        // the server has agreed.
        Data<GardenPlayerData>().Req_BuyItem(id, {Showing(), [this](const Json&) { RefreshShopSheet(); }});
    }});
}

void GardenShopMenu::AskForNewOffer() {
    if (!IsTodays()) return;
    const auto& bag = Data<ItemPlayerData>();
    const RewardItem& ticket = Table<GardenLoader>().shopRefresh_ticket;
    // The same test as in Req_RefreshTodayShop, which makes its own choice later. The two have to
    // agree, or the window would show one cost and the request take another.
    const bool hasTicket = bag.GetItemAmount(ticket.rewardItemID) >= ticket.rewardItemNum;
    const OwnedCall<> yes(Showing(), [this] {
        // Asked a second time because midnight may pass while the window is open. When ShowOffer
        // runs, TodaysShop already holds the new groups.
        if (IsTodays()) Data<GardenPlayerData>().Req_RefreshTodayShop({Showing(), [this](const Json&) { ShowOffer(All); }});
    });
    SceneManager::GetInstance().PushUIPanel("CommonCostConfirmMenu", {hasTicket ? ticket : Table<GardenLoader>().shopRefresh_money, std::string("换一批商品？"), yes});
}

// --- sets ---

void GardenShopMenu::RefreshSets() {
    const auto sets = Table<GardenLoader>().DecoSetInfo_Sellable();
    FillCards(Need(setPath), sets, [this](GameObject& card, const GardenLoader::GardenStoreItemSetInfo& set) { FillSet(card, set); });
}
void GardenShopMenu::FillSet(GameObject& card, const GardenLoader::GardenStoreItemSetInfo& set) {
    // Until its end time a set with a shopPage is sold on the activity page, and the card merely
    // leads there; afterwards it shows a price like the others.
    const bool isOver = DateUtils::GetNowTimeUnix() > set.endTime, leadsOn = !isOver && !set.shopPage.empty();
    card.Need<Image>("IMG").SetSprite(ResManager::GetSprite(ResType::GardenStoreSet, std::to_string(set.bgId)));
    card.Need<Text>("Title").SetText(set.name);
    const bool isOwned = !leadsOn && std::ranges::any_of(set.items, IsFull);  // a set comes whole, or not at all
    card.Need("goBtn").SetActive(leadsOn);
    card.Need("Price").SetActive(!leadsOn && !isOwned);
    card.Need("Owned").SetActive(isOwned);
    // Tells a full set from a partial one. With items at 1/1 and 0/1 the first blocks the
    // purchase, but the second is missing, so the text is the one for a part.
    const bool hasEach = std::ranges::all_of(set.items, [](int id) { return Owned(*Table<GardenLoader>().FindDeco(id)) > 0; });
    card.Need<Text>("Owned/Text").SetText(hasEach ? "已拥有" : "已有部分");
    // isOwned is false whenever leadsOn is true, so a card that leads to the activity page can be
    // tapped whatever the player owns.
    card.Need<Button>().interactable = !isOwned;
    ShowPrice(card.Need("Price"), set.costType, set.cost);
    card.Need("sourceText").SetActive(!leadsOn && !set.source.empty());
    card.Need<Text>("sourceText/text").SetText(set.source);
    constexpr std::int64_t soon = 400 * DateUtils::Day;  // what ends later is always there
    auto& left = card.Need<TimeRemain>("TimeRemainText");
    // A set that ends in 30 days shows the time left, one that ends in 500 days doesn't.
    left.SetActive(!isOver && set.endTime - DateUtils::GetNowTimeUnix() < soon);
    left.SetRemain(set.endTime, "剩余@");
    card.Need<Button>().OnClick(UseOf(card), [this, &set] { OnClickBuyBtn_Set(set); });
}
void GardenShopMenu::OnClickBuyBtn_Set(const GardenLoader::GardenStoreItemSetInfo& set) {
    // Looked at anew on the tap, since the set may have ended after the card was filled.
    if (DateUtils::GetNowTimeUnix() <= set.endTime && !set.shopPage.empty()) {
        if (!SceneManager::HasMenu(UIConstant::UI_Menu_Activity)) return SceneManager::ShowCommonLineTip("活动还没有开始哦~");
        // Splits "page_2" into "page" and 2. Without an underscore find gives npos, and npos + 1
        // wraps round to 0, so both halves are the whole text; atoi makes 0 of it unless it starts
        // with a number.
        const std::size_t cut = set.shopPage.find('_');
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Activity, {set.shopPage.substr(0, cut), std::atoi(set.shopPage.substr(cut + 1).c_str())});
        return;
    }
    const std::string money = Table<AdvBonusLoader>().GetAdvBItemName(CurrencyKindConfig::GetItemId(set.costType));
    BaseCommonMSGType options(Showing());
    options.useCatHead = false;
    options.cancleCall = options.bgCall = [] {};
    // Takes the id by value, as the answer may come much later. The sets are redrawn after a
    // successful purchase, which turns the price of a set now at its limit into the owned label.
    options.successCall = [this, id = set.id] { Data<GardenPlayerData>().Req_BuyDecoSet(id, {Showing(), [this](const Json&) { RefreshSets(); }}); };
    SceneManager::ShowCommonMSGBox("购买确认", "是否要花费 " + money + "x" + std::to_string(set.cost) + " 购买 " + set.name + "?", options);
}
