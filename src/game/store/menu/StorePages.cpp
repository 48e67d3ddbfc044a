/*
 * Lays out the goods of the store's tabs in rows that are made once and filled again at every
 * redraw. In the paged tabs a button picks a StorePage, which sorts its goods and spreads them
 * over views, and the shared PageView is then told how many views there are. In the limited tab,
 * Store_Page_5_Base pages stand together and hide themselves when they have nothing to offer.
 * InitData has to run before a page is drawn, because it sets which goods the page asks
 * StoreLoader for. Redraws from outside are skipped while a purchase still has something to show.
 */
#include "game/store/menu/StorePages.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/FMODSoundPlayer.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/items/ItemPictures.h"
#include "game/store/StorePlayerData.h"
#include "game/store/menu/NewStoreMenu.h"
#include "game/store/menu/StoreCells.h"
#include "ui/lists/ScrollPage.h"
#include "ui/widgets/UITools.h"

namespace {
// Builds the names by which nodes are found, such as "Page_2" from "Page_" and 2, so the names in
// the scene have to follow this form.
std::string Numbered(const char* name, int number) { return name + std::to_string(number); }

// Rows are made as they are needed, and used again.
BaseStoreItem& RowAt(std::vector<Ref<BaseStoreItem>>& rows, std::size_t index, const GameObject& look, GameObject& parent, IStorePage& page) {
    // The index may be at most rows.size(): a new row goes to the end, so callers count up from 0.
    // A row that exists stays below its first parent, whatever parent is passed now.
    if (index < rows.size()) return *rows[index];
    auto& row = GameObject::Clone(look, &parent).Need<BaseStoreItem>();
    row.Object().name = Numbered("Item_", static_cast<int>(index));
    row.SetActive(true);
    // Just for new rows: it binds the click, while what the row sells comes later with
    // RefreshInfo.
    row.InitData(page);
    return *rows.emplace_back(&row);
}
}  // namespace

// --- whole pages ---

void StorePage::Fields(FieldVisitor& field) {
    field("ItemObject", ItemObject);
    field("View", View);
    field("maxPageItemNum", maxPageItemNum);
}
void StorePage::InitData(int page) {
    // The number is the tab's id times 100 plus the page: 202 is page 2 of tab 2. The values of
    // ShopPageDataType have to keep to this.
    shopPageType = static_cast<ShopPageDataType>(page);
    SetActive(false);
}

void StorePage::SortAndInitPage() {
    const ShopPagePtr page = Table<StoreLoader>().GetShopPageData(shopPageType);
    ShopItems items = page ? page->GetShopItemDic() : ShopItems();
    StoreLoader::SortShopItemDic(items, shopPageType);
    // With 3 rows to a view, 7 goods give 6 / 3 = 2, so views 0 to 2; 6 goods give 5 / 3 = 1. No
    // goods give 0 and one empty view. The size becomes an int before the subtraction, as an
    // unsigned 0 - 1 would wrap. maxPageItemNum must not be 0.
    lastView_ = std::max(0, static_cast<int>(items.size()) - 1) / maxPageItemNum;
    for (int view = static_cast<int>(views_.size()); view <= lastView_; ++view) {
        views_.emplace_back(&GameObject::Clone(*View, &Object()));
        views_.back()->name = Numbered("View_", view);
    }
    // Views are kept when the goods get fewer, and those past the last one are hidden. This comes
    // before the rows, which need their view to exist.
    for (std::size_t view = 0; view < views_.size(); ++view) views_[view]->SetActive(static_cast<int>(view) <= lastView_);
    // With 3 to a view, item 4 goes into view 4 / 3 = 1. A row's place in the list fixes its view,
    // so a reused row already stands in the right one.
    for (std::size_t i = 0; i < items.size(); ++i) RowAt(storeItems, i, *ItemObject, *views_[i / static_cast<std::size_t>(maxPageItemNum)], *this).RefreshInfo(items[i]);
    for (std::size_t i = items.size(); i < storeItems.size(); ++i) storeItems[i]->SetActive(false);
}

void BaseStoreTab_UIScrollPageComponet::InitData() {
    auto& view = Need<UIScrollPageComponent>("PageView");
    view.InitData();
    view.RegisterEvent(UIScrollPageComponentEventType::OnMovePageEnd, this, [this, &view] {
        // Indexes count from 0 and the text from 1: index 1 with a highest index of 2 reads "2/3".
        // A single view shows no number.
        Need<Text>("PageInfo").SetText(view.GetMaxPageIndex() > 0 ? std::to_string(view.GetNowPageIndex() + 1) + "/" + std::to_string(view.GetMaxPageIndex() + 1) : "");
    });
    for (GameObject* button : Need("PageBtnList").Children()) {
        // "PageBtn_2" gives 2. A button needs a number at the end of its name and a page of the
        // same number, which the next line looks up.
        const int page = std::atoi(button->name.c_str() + (button->name.rfind('_') + 1));
        Need<StorePage>(Numbered("PageView/Viewport/Content/Page_", page)).InitData(GetId() * 100 + page);
        button->Need<Button>().OnClick(this, [this, page] { OnChangePage(page); });
    }
    nowSelectPage = FirstPage();
}

void BaseStoreTab_UIScrollPageComponet::DoShowTab() {
    BaseStoreTab::DoShowTab();
    // The wish is used up by reading it, so the next showing returns to the page chosen last. A
    // wish without a button, like -1 for none, does the same.
    const int wanted = std::exchange(Menu().subIndex_ShowPageOnEnter, -1);
    OnChangePage(Find(Numbered("PageBtnList/PageBtn_", wanted)) ? wanted : nowSelectPage);
}

void BaseStoreTab_UIScrollPageComponet::DoRefreshTab() {
    if (IsShowingPurchase()) return;
    auto& shown = Need<StorePage>(Numbered("PageView/Viewport/Content/Page_", nowSelectPage));
    shown.SortAndInitPage();
    // The number of views may have changed, but unlike OnChangePage this doesn't send the player
    // back to the first view.
    Need<UIScrollPageComponent>("PageView").SetMaxPageIndex(shown.LastView());
}
void BaseStoreTab_UIScrollPageComponet::OnChangePage(int page) {
    nowSelectPage = page;
    for (GameObject* button : Need("PageBtnList").Children()) {
        const bool isOn = button->name == Numbered("PageBtn_", page);
        button->Need("ShowNode").SetActive(isOn);
        button->Need("HideNode").SetActive(!isOn);
    }
    for (GameObject* other : Need("PageView/Viewport/Content").Children()) other->SetActive(other->name == Numbered("Page_", page));
    auto& shown = Need<StorePage>(Numbered("PageView/Viewport/Content/Page_", page));
    shown.SortAndInitPage();
    auto& view = Need<UIScrollPageComponent>("PageView");
    // All pages of the tab share one PageView, so its limit has to follow the page that is shown
    // now.
    view.SetMaxPageIndex(shown.LastView());
    view.GoPage(0, false);
}

// --- limited gifts ---

void Store_Page_5_Base::InitData(int group) {
    group_ = group;
    shopPageShowType = StoreLoader::GetShopPageShowType(ShopTabShowType::Limit, group);
    Need<Button>("Info/Seven/GetRwd").OnClick(this, [this] { OnClickGetContinousRwd(); });
    Need<Button>("Info/Seven/GetRwd").RestWhile(claiming_, this);
}

// What is on sale now: the list of yesterday doesn't stay.
void Store_Page_5_Base::SortAndInitPage() {
    const StorePlayerData& store = Data<StorePlayerData>();
    const ShopPagePtr page = Table<StoreLoader>().GetShopPageData(shopPageShowType, group_);
    const ShopItems items = page ? page->GetShopItemDic() : ShopItems();
    // A prize that waits keeps the daily page visible even when none of its gifts can be bought.
    const bool hasPrize = IsDaily() && !store.IsGetContinuousRwd && store.ContinuousBuyLimitGiftProcess >= StorePlayerData::LimitGiftReqDay;
    bool isUseful = hasPrize;
    SetActive(true);                               // rows that are made below one that is away don't wake up
    for (std::size_t i = 0; i < items.size(); ++i) {
        auto& row = dynamic_cast<StoreItem_5&>(RowAt(storeItems, i, *ItemObject, Need("Content"), *this));
        row.RefreshInfo(items[i]);
        // Valid only after RefreshInfo, which works canBuy out anew. One row that can be bought is
        // enough to keep the page.
        isUseful |= row.canBuy;
    }
    for (std::size_t i = items.size(); i < storeItems.size(); ++i) storeItems[i]->SetActive(false);
    SetActive(isUseful);
    if (!isUseful) return;
    // Kept for OnFrame, which compares it with the present state to notice that the series has
    // closed.
    wasOpen_ = store.IsDayLimitGiftOpen();
    Need("Info/Seven").SetActive(IsDaily() && (wasOpen_ || hasPrize));
    constexpr const char* titles[] = {"超值礼包", "七日好礼", "每周好礼"};
    // Only activity pages have a group from the table; for the others it stays null and the fixed
    // titles below are used.
    const StoreShowGroupConfig* group = shopPageShowType == ShopPageShowType::Gift_Page_ActivityLimitGift ? Table<StoreLoader>().GetStoreShowGroupConfig(group_) : nullptr;
    if (group) {
        Need<Image>("Title/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(group->iconItemId));
        Need("Title/Ribbon").SetSize({344, 50});  // their names are longer
        Need("Title/Text").SetSize({250, 34});
    }
    Need<Text>("Info/Time").SetText(group ? group->GetEndDesc() : shopPageShowType == ShopPageShowType::Gift_Page_WeekLimitGift ? "每周更新" : "");
    Need<Text>("Title/Text").SetText(group ? group->title : titles[std::min(group_, 2)]);
    SetSevenInfo();
    // Has to come last: it replaces the text just put into Info/Time on the daily page, and its
    // wording depends on whether Info/Seven is shown.
    SetTimeInfo();
}

void Store_Page_5_Base::SetSevenInfo() {
    if (!IsDaily()) return;
    const StorePlayerData& store = Data<StorePlayerData>();
    const int days = store.ContinuousBuyLimitGiftProcess;
    const GameObject& stars = Need("Info/Seven/StarList");
    // Star i has its own picture once its day is reached, else picture 0: after 3 days the stars
    // show 1, 2, 3, 0, 0 and so on.
    for (int i = 0; i < stars.ChildCount(); ++i) CommonUtils::SetSprite(stars.Child(i).Need<Image>("Icon"), ResType::NewStore, Numbered("CollectBar_Star_", i < days ? i + 1 : 0));
    const bool isEnough = days >= StorePlayerData::LimitGiftReqDay;
    // Exactly one of the three is on: the prize is taken, it can be taken, or the days are still
    // being counted.
    Need("Info/Seven/GotRwd").SetActive(store.IsGetContinuousRwd);
    Need("Info/Seven/GetRwd").SetActive(!store.IsGetContinuousRwd && isEnough);
    Need("Info/Seven/DayCount").SetActive(!store.IsGetContinuousRwd && !isEnough);
    Need<Text>("Info/Seven/DayCount").SetText("已购买" + std::to_string(days) + "/" + std::to_string(StorePlayerData::LimitGiftReqDay) + "天");
}

// One unit is enough: the days, or what is less than one.
void Store_Page_5_Base::SetTimeInfo() {
    if (!IsDaily()) return;
    const StorePlayerData& store = Data<StorePlayerData>();
    const bool isOpen = store.IsDayLimitGiftOpen();
    const std::int64_t left = isOpen ? store.GetDayLimitGiftLeftTime_Close() : store.GetDayLimitGiftLeftTime_ReStart();
    constexpr std::pair<std::int64_t, const char*> units[] = {{DateUtils::Day, "天"}, {DateUtils::Hour, "小时"}, {DateUtils::Minute, "分钟"}, {1, "秒"}};
    // The units go from large to small, so the first that fits wins and the rest is dropped: 7300
    // seconds read as 2 hours. With no time left none fits, and the text is empty.
    const auto unit = std::ranges::find_if(units, [left](const auto& one) { return left >= one.first; });
    Need<Text>("Info/Time").SetText(unit == std::end(units) ? "" : std::string(isOpen ? "七日好礼 剩余" : Need("Info/Seven").ActiveSelf() ? "下一期 还有" : "下一期七日好礼 还有") + std::to_string(left / unit->first) + unit->second);
}
void Store_Page_5_Base::OnFrame() {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    // Goes on once per second and not per frame: shownSecond_ takes the new time and is compared
    // with the old one.
    if (!IsDaily() || std::exchange(shownSecond_, now) == now) return;
    SetTimeInfo();
    // Goes on only when the series was open at the last draw and is closed now; then the list is
    // stale and the player is told.
    if (!wasOpen_ || Data<StorePlayerData>().IsDayLimitGiftOpen()) return;
    SortAndInitPage();
    SceneManager::ShowCommonLineTip("每日限购活动已关闭！");
}

void Store_Page_5_Base::OnClickGetContinousRwd() {
    const Lock::Hold hold = claiming_.TryTake();
    if (!hold) return;
    // Both callbacks carry the hold, so the claim stays locked until the answer, and a second
    // press ends at the check above.
    Data<StorePlayerData>().ReqGetContinuousRwdtKey(this, [this, hold](const Json&) { SetSevenInfo(); }, [hold](const Json& reply) {
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -3 ? "奖励已经领取过了" : state == -2 ? "领取奖励失败，累计购买天数不足" : "领取奖励失败");
    });
}

void Store_Tab_5::InitData() {
    const auto pages = Need("PageView/Viewport/Content").Children();
    // A page's position below Content becomes its group, which picks its goods and title, so
    // moving the nodes in the scene changes what they sell.
    for (std::size_t i = 0; i < pages.size(); ++i) pages[i]->Need<Store_Page_5_Base>().InitData(static_cast<int>(i));
}
void Store_Tab_5::DoShowTab() {
    BaseStoreTab::DoShowTab();
    // Registered for this showing, which the base call above has just renewed; that call has to
    // stay first.
    QEventSystem::GetInstance().Register(ClientMessageConst::ContinuousBuyLimitGiftProcessModify, Showing(), [this](int, const Json&) {
        for (GameObject* page : Need("PageView/Viewport/Content").Children()) page->Need<Store_Page_5_Base>().SetSevenInfo();
    });
    ShowPages();
    Need<ScrollView>("PageView").SetProgress(0);
}
void Store_Tab_5::DoRefreshTab() {
    if (!IsShowingPurchase()) ShowPages();
}
void Store_Tab_5::ShowPages() {
    for (GameObject* page : Need("PageView/Viewport/Content").Children()) page->Need<Store_Page_5_Base>().SortAndInitPage();
}
