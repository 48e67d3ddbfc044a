/*
 * Shows the owned items by tab and page, and acts on the one the player taps. Entering picks the
 * offer, if there is one, and switches to the first tab; SwitchModeTo rebuilds the sorted id list,
 * and the pages fill their cells from it by index. A bag change only raises a flag, which OnFrame
 * turns into a refresh. A tap on a cell clears its new mark and then leads to a question, a pack
 * or the item's details. SetOffer must have run for a type before the menu is entered with it.
 */
#include "game/items/ItemBagMenu.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Pointer.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/items/ItemPlayerData.h"
#include "ui/lists/SnapScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

namespace {
using enum ItemType;
// Indexed by the number of ItemBagType, so the rows must keep the order of that enum. A type in no
// row is not listed in the bag and lights no tab.
const std::vector<ItemType> _BagContainsType[] = {
    {Crop, Seafood, Mineral, FarmAnimal, Basic}, {FoodProduct}, {Gift}, {Collection}, {Tickets, Egg, GiftPack, ItemType::Material, Coupon}};
constexpr const char* hidden = "7_4";             // counted for the player, but nothing to look at

const std::vector<ItemType>& TypesOf(ItemBagType tab) { return _BagContainsType[static_cast<std::size_t>(tab)]; }

// The menu keeps a pointer to an entry. A map doesn't move its entries when others are added, and
// a second offer for the same type changes the entry in place.
std::map<ItemBagMenu::EnterType, BagOffer> offers;

const char* GetBG(CommonLevel level) {
    if (level == CommonLevel::A || level == CommonLevel::R) return "ItemBG_2";
    return level == CommonLevel::S || level == CommonLevel::SS ? "ItemBG_3" : "ItemBG_1";
}
}  // namespace

void ItemBagMenu::SetOffer(EnterType type, BagOffer offer) { offers[type] = std::move(offer); }

void ItemBagMenu::InitData() {
    auto& pages = Need<ScrollPagesUtil>("Content/BG/ItemList");
    GameObject& tabs = Need("Content/BG/Tabs");
    for (int i = 0; i < tabs.ChildCount(); ++i) {
        // Pictures are counted from 1, tabs from 0: child 0 takes BagM_ButtonWord_1, and
        // BagM_ButtonWord_1_2 when highlighted.
        const std::string word = "BagM_ButtonWord_" + std::to_string(i + 1);
        CommonUtils::SetSprite(tabs.Child(i).Need<Image>("BG/Image"), ResType::Lang_1, word);
        CommonUtils::SetSprite(tabs.Child(i).Need<Image>("BGHL/Image"), ResType::Lang_1, word + "_2");
        tabs.Child(i).Need<Button>().OnClick(this, [this, &pages, tab = static_cast<ItemBagType>(i)] {
            // Leaving a tab counts as having looked at it, so its marks are cleared while _CurMode
            // still names it; SwitchModeTo then draws the dots without them.
            if (tab == _CurMode || !pages.StopMove()) return;
            ClearNewTag(_CurMode);
            SwitchModeTo(tab);
        });
    }
}

void ItemBagMenu::DoOnEntering(const Args& args) {
    enterType = args.empty() ? EnterType::None : Arg<EnterType>(args, 0).value_or(EnterType::None);
    // at() throws for a type that has no offer yet.
    offer_ = enterType == EnterType::None ? nullptr : &offers.at(enterType);
    onChosen_ = args.size() > 1 ? Arg<OwnedCall<std::string>>(args, 1).value_or(nullptr) : nullptr;
    QEventSystem::GetInstance().Register(ClientMessageConst::itemModifySuccess, Showing(), [this](int, const Json&) { changed_ = true; });
    // SwitchModeTo reads the bag afresh, so nothing older is left to refresh.
    changed_ = false;
    SwitchModeTo(ItemBagType::Material);
}

// Not under a finger, and not while pages slide.
void ItemBagMenu::OnFrame() {
    // StopMove is asked last, so pages are stopped only when there is something to refresh and no
    // finger is down. Until then changed_ stays set and the next frame tries again.
    if (changed_ && !Pointer::Held() && Need<ScrollPagesUtil>("Content/BG/ItemList").StopMove()) Refresh();
}
// Other counts, or other items: the player stays on the page.
void ItemBagMenu::Refresh() {
    changed_ = false;
    auto& pages = Need<ScrollPagesUtil>("Content/BG/ItemList");
    // Taken before SwitchModeTo, which may show the pages anew.
    const int page = _SortedAllItems.empty() ? 0 : pages.GetCurrentPage();
    // The lists hold ids without counts, so a changed count alone keeps the list as it is.
    if (ItemsOf(_CurMode) != _SortedAllItems) SwitchModeTo(_CurMode);
    else ShowTabs();
    // The last page is (size - 1) / 16. A player on page 2 of 33 items goes to page 1 when 32 are
    // left, since 31 / 16 = 1.
    if (!_SortedAllItems.empty()) pages.GoAim(std::min(page, (static_cast<int>(_SortedAllItems.size()) - 1) / PageSize));
}

void ItemBagMenu::ShowTabs() {
    GameObject& tabs = Need("Content/BG/Tabs");
    for (int i = 0; i < tabs.ChildCount(); ++i) {
        const auto tab = static_cast<ItemBagType>(i);
        GameObject& button = tabs.Child(i);
        // With an offer only the material tab is left, the one DoOnEntering starts on.
        button.SetActive(tab == ItemBagType::Material || enterType == EnterType::None);
        button.Need("BG").SetActive(tab != _CurMode);
        button.Need("BGHL").SetActive(tab == _CurMode);
        for (const char* mark : {"BG/RD", "BGHL/RD"}) button.Need(mark).SetActive(Data<ItemPlayerData>().IsItemTypeHasNewGet(TypesOf(tab)));
    }
}

void ItemBagMenu::SwitchModeTo(ItemBagType tab) {
    _CurMode = tab;
    ShowTabs();
    _SortedAllItems = ItemsOf(tab);
    // Rounded up: 16 items make one page, 17 make two, and none makes zero.
    const int count = (static_cast<int>(_SortedAllItems.size()) + PageSize - 1) / PageSize;
    GameObject& board = Need("Content/BG");
    auto& pages = board.Need<ScrollPagesUtil>("ItemList");
    board.Need("Empty").SetActive(count == 0);
    // Half a page or less, up to 8 items, brings out the cat, so an empty tab shows it together
    // with Empty.
    board.Need("SleepingCat").SetActive(_SortedAllItems.size() <= PageSize / 2);
    board.Need("ItemList/Viewport").SetActive(count > 0);
    board.Need("PageTips").SetActive(count > 1);
    if (count > 0) pages.Show(count, Showing(), [this](GameObject& page, int index) { LoadItemsInPage(page, index); }, &board.Need<Text>("PageTips/Page"));
    // Hidden first, because an empty tab returns below before the buttons are set up.
    for (const char* button : {"Prev", "Next"}) board.Need(button).SetActive(false);
    if (count == 0) return;
    pages.InitSwitchPageButton(false, board.Need<Button>("Prev"), board.Need<Button>("Next"));
    pages.InitSwitchPageButton(true, board.Need<Button>("PageTips/Begin"), board.Need<Button>("PageTips/End"));
}

// The best first; then by their kind and number. What has been used up keeps its place, but for packs.
std::vector<std::string> ItemBagMenu::ItemsOf(ItemBagType tab) const {
    std::vector<const Item*> items;
    // An item needs a catalogue entry and, with an offer, its consent. A pack also needs a count
    // above 0, since used up items keep an entry of 0 in the bag.
    for (const ItemType type : TypesOf(tab))
        if (const auto* counts = Data<ItemPlayerData>().GetItemDict(type))
            for (const auto& [itemId, count] : *counts)
                if (const Item* item = Table<AdvBonusLoader>().Find(itemId); item && itemId != hidden && (type != GiftPack || count > 0) && (!offer_ || offer_->isTaken(itemId))) items.push_back(item);
    // Only the level is swapped between a and b, so levels run downwards while type and id run
    // upwards within a level.
    std::sort(items.begin(), items.end(), [](const Item* a, const Item* b) { return std::tuple(b->level, a->itemType, a->id) < std::tuple(a->level, b->itemType, b->id); });
    std::vector<std::string> ids;
    for (const Item* item : items) ids.push_back(item->itemID);
    return ids;
}

void ItemBagMenu::LoadItemsInPage(GameObject& page, int index) {
    for (int i = 0; i < PageSize; ++i) {
        // Cell 5 of page 2 shows item 2 * 16 + 5 = 37; cells beyond the end of the list are
        // switched off.
        const auto place = static_cast<std::size_t>(index * PageSize + i);
        page.Child(i).SetActive(place < _SortedAllItems.size());
        if (place < _SortedAllItems.size()) FillCell(page.Child(i), _SortedAllItems[place]);
    }
}

void ItemBagMenu::FillCell(GameObject& cell, const std::string& itemId) {
    // The id comes from ItemsOf, which keeps only ids the catalogue knows, so Find has an entry to
    // give.
    const Item& item = *Table<AdvBonusLoader>().Find(itemId);
    CommonUtils::SetSprite(cell.Need<Image>("BG"), ResType::BagMenu, GetBG(item.level));
    CommonUtils::SetSprite(cell.Need<Image>("Icon"), ResType::Item_AdvBonus, item.resId);
    CommonUtils::SetSprite(cell.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(item.level));
    cell.Need<Text>("Name").SetText(item.name);
    cell.Need<Text>("Num").SetText(std::to_string(Data<ItemPlayerData>().GetItemAmount(itemId)));
    cell.Need("New").SetActive(Data<ItemPlayerData>().IsItemNewGet(itemId));
    // The id is captured by value: the handler outlives this call, and the list it came from is
    // replaced on a switch.
    cell.Need<Button>().OnClick(this, [this, &cell, itemId] {
        if (!Need<ScrollPagesUtil>("Content/BG/ItemList").StopMove()) return;
        cell.Need("New").SetActive(false);
        // Cleared before ShowTabs, which reads the marks again to decide on the dots.
        Data<ItemPlayerData>().ClearNewTag(itemId);
        ShowTabs();
        ChooseItem(itemId);
    });
}

// Works on the whole tab, so items on pages never turned to lose their mark too.
void ItemBagMenu::ClearNewTag(ItemBagType tab) {
    for (const ItemType type : TypesOf(tab)) Data<ItemPlayerData>().ClearNewTag(type);
}

void ItemBagMenu::ChooseItem(const std::string& itemId) {
    // With an offer each tap ends here: an item at 0 is listed but does nothing, and neither a
    // pack nor the details open.
    if (offer_) {
        if (Data<ItemPlayerData>().GetItemAmount(itemId) > 0) AskFor(itemId);
        return;
    }
    if (const Item* item = Table<AdvBonusLoader>().Find(itemId); item && item->itemType == GiftPack)
        PopUp<CommonUseItemMenu>().DoShow(itemId, Showing(), [this, itemId] { OpenPack(itemId); });
    else SceneManager::GetInstance().PushUIPanel("CommonItemInfoView", {itemId});
}

void ItemBagMenu::AskFor(const std::string& itemId) {
    BaseCommonMSGType options(Showing());
    options.useCatHead = false;
    options.cancleCall = options.bgCall = [] {};
    options.successCall = [this, itemId] {
        // The call and the id are copied into the action, so it needs nothing from the menu once
        // the exit runs it.
        DoExit_WithAction([chosen = onChosen_, itemId] { chosen(itemId); });
    };
    SceneManager::ShowCommonMSGBox(offer_->title, "是否消耗 <color=#FF0000>" + Table<AdvBonusLoader>().GetAdvBItemName(itemId) + offer_->question(itemId), options);
}
void ItemBagMenu::OpenPack(const std::string& itemId) {
    // The reply only starts the show; the rewards shown are read from the pack's entry in the
    // catalogue.
    Data<ItemPlayerData>().Req_UseGiftPack(itemId, Showing(), [itemId] {
        if (const auto* pack = Table<AdvBonusLoader>().GetItem<GiftPackItem>(itemId)) PopUp<CommonShowRewardMenu>().DoShowAni(pack->GetRewards());
    });
}
