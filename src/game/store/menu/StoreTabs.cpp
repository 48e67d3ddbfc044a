/*
 * Runs the tabs that don't show plain pages of goods: lotteries, subscription cards, a set of
 * furniture and clothes for cats. Their buttons get handlers that read the goods from StoreLoader
 * or the tab's own state when pressed, so a tab has to be drawn before its buttons make sense.
 * Payments, requests and listeners are mostly tied to Showing(), which BaseStoreTab::DoShowTab
 * renews, so that call comes first. After a purchase the tab is drawn again from the player's
 * data; the furniture tab first lets a light run over the missing pieces.
 */
#include "game/store/menu/StoreTabs.h"

#include <algorithm>

#include "core/ClientMessageConst.h"
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/Item.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/DressSets.h"
#include "game/store/StorePlayerData.h"
#include "game/store/SubscribeMenus.h"
#include "game/store/menu/NewStoreMenu.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/UINewsBox.h"
#include "ui/widgets/UITools.h"

// --- lotteries ---

void Store_Tab_0::InitData() {
    // The place in this list is the number of the button. The first two open the same panel and
    // differ in its argument. Handlers copy their entry, because the list ends with this method.
    const std::pair<const char*, Args> ways[] = {{UIConstant::UI_Menu_FurnLottery, {0}}, {UIConstant::UI_Menu_FurnLottery, {1}}, {UIConstant::UI_Menu_CatsLottery, {}}};
    for (int i = 0; i < 3; ++i) {
        Need<Button>("BtnList/Btn_" + std::to_string(i)).OnClick(this, [way = ways[i]] { SceneManager::GetInstance().PushUIPanel(way.first, way.second); });
    }
}

// --- the cards ---

void Store_Tab_1::InitData() {
    for (const Card& card : cards) {
        const std::string panel = card.panel;
        // The handlers keep a reference into cards, so that list must outlive the buttons and must
        // not move.
        Need<Button>(panel + "/Buy").OnClick(this, [this, &card] { Buy(card); });
        Need<Button>(panel + "/Next").OnClick(this, [this] { DoScrollToNext(); });
        Need<Button>(panel + "/Preview").OnClick(this, [&card] {
            SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_UserDetail, {Data<GamePlayerData>().GetPlayerID_Int(), card.previewKind});
        });
    }
}
void Store_Tab_1::DoShowTab() {
    BaseStoreTab::DoShowTab();
    // A slide still under way would go on moving the cards after they are put in place below.
    slide_.Kill(true);
    onshowCard = 0;                                // the monthly one: offers of it lead here
    // The chosen card stands at 0 and the other one a view's width to the right, out of sight: at
    // a width of 700 they are at 0 and 700.
    for (std::size_t i = 0; i < std::size(cards); ++i) Need(cards[i].panel).SetAnchoredPosition({static_cast<int>(i) == onshowCard ? 0 : Need("View").Size().x, 0});
    DoRefreshTab();
}
namespace {
// A decoration that the player has comes as crystals.
std::string AtOnce(const SubscribeShopItemDataRef& card) {
    int crystals = 0;
    std::string decoration;
    // Crystals are added up after Fitting, so 300 from the card and 50 for a frame the player
    // already has read as 350. The wording expects the frame before the title: together they give
    // "和限定头像框、头衔", a title alone "和限定头衔".
    for (const RewardItem& reward : Fitting(card.firstRwdList, Holder::Player())) {
        const Item* item = reward.GetRwdItem();
        if (reward.rewardItemID == Const::CrystalId) crystals += reward.rewardItemNum;
        else if (item && item->itemType == ItemType::AvatarFrame) decoration += "和限定头像框";
        else if (item && item->itemType == ItemType::PlayerTitle) decoration += decoration.empty() ? "和限定头衔" : "、头衔";
    }
    return "立即获得 " + std::to_string(crystals) + " 金枪鱼" + decoration;
}
}  // namespace
void Store_Tab_1::DoRefreshTab() {
    const std::string left = "星愿卡有效期剩余 " + std::to_string(Data<StorePlayerData>().GetLeftSubscribeTime()) + "天";
    const ShopItems items = Table<StoreLoader>().GetShopPageData(ShopPageDataType::Subscribe_Page_1)->GetShopItemDic();
    for (const Card& card : cards) {
        Need<Text>(std::string(card.panel) + "/LeftTime").SetText(left);
        // A card whose product isn't on sale keeps its former price and text; the days left are
        // the same for all cards and already set.
        if (card.place >= items.size()) continue;
        Need<Text>(std::string(card.panel) + "/Buy/Price").SetText("￥ " + std::to_string(items[card.place]->GetYuan()));
        Need<Text>(std::string(card.panel) + "/Line_0").SetText(AtOnce(dynamic_cast<const SubscribeShopItemDataRef&>(*items[card.place])));
    }
    Need<SubscribeRewardUpdater>("View").Refresh();
}

std::vector<std::string> Store_Tab_1::MoreRules() const {
    const ShopItems items = Table<StoreLoader>().GetShopPageData(ShopPageDataType::Subscribe_Page_1)->GetShopItemDic();
    std::vector<std::string> lines;
    for (const Card& card : cards) {
        const auto* product = card.place < items.size() ? dynamic_cast<const SubscribeShopItemDataRef*>(items[card.place].get()) : nullptr;
        // Each tip becomes a line of its own with the title in front: title "A" with tips "x" and
        // "y" gives "A：x" and "A：y". A card without a product adds nothing.
        for (const std::string& line : product ? product->rules.tipList : std::vector<std::string>()) lines.push_back(product->rules.tipTitle + "：" + line);
    }
    return lines;
}

void Store_Tab_1::Buy(const Card& card) {
    const ShopItems items = Table<StoreLoader>().GetShopPageData(ShopPageDataType::Subscribe_Page_1)->GetShopItemDic();
    if (card.place >= items.size()) return SceneManager::ShowCommonLineTip("礼包暂未开放");
    // Refused before any payment. Exactly mostDays left still passes; one day more doesn't.
    if (Data<StorePlayerData>().GetLeftSubscribeTime() > card.mostDays) return SceneManager::ShowCommonMSGBox("无法继续购买", "暂时无法购买星愿年卡，累计星愿卡时长不能超过15个月哦");
    // The second callback is empty but needed: like the first it carries the hold, which keeps the
    // lock taken while the payment is open.
    if (const Lock::Hold hold = buying_.TryTake())
        PopUp<CommonSelectPayTypeMenu>().DoShow(Name(), items[card.place], {Showing(), [this, hold](const Json&) { DoRefreshTab(); }}, {Showing(), [hold](int) {}});
}

void Store_Tab_1::DoScrollToNext() {
    // onshowCard is switched as soon as a slide starts, so a press in between would move the wrong
    // cards.
    if (slide_.Active()) return;
    constexpr float time = 0.25f;
    const float width = Need("View").Size().x;
    GameObject& leaving = Need(cards[onshowCard].panel);
    // Goes 0, 1, 0 and so on, which works for two cards only; a third needs another step here.
    onshowCard = 1 - onshowCard;
    GameObject& coming = Need(cards[onshowCard].panel);
    // After its last turn this card was left at -width, on the left. It is put back on the right
    // so that both cards move the same way.
    coming.SetAnchoredPosition({width, 0});
    slide_ = Sequence(this);
    slide_.Append(Tween::MoveX(leaving, -width, time).With(Ease::InOutCubic)).Join(Tween::MoveX(coming, 0, time).With(Ease::InOutCubic));
}

// --- a set of furniture ---

bool Store_Tab_4::IsOpen() const { return !GameSDKManager::IsSDKChannel(SDKChannel::Android_233); }
void Store_Tab_4::InitData() {
    Need<Button>("Previous").OnClick(this, [this] { Turn(-1); });
    Need<Button>("Next").OnClick(this, [this] { Turn(1); });
    Need<Button>("Buy/Once").OnClick(this, [this] { OnClickOnce(); });
    Need<Button>("Buy/All").OnClick(this, [this] { OnClickAll(); });
    // Both buttons share one lock, so buying one piece and buying the rest can't run at the same
    // time.
    for (const char* button : {"Buy/Once", "Buy/All"}) Need<Button>(button).RestWhile(reqing, this);
}
void Store_Tab_4::DoShowTab() {
    BaseStoreTab::DoShowTab();
    Data<StorePlayerData>().TakeFurnGifts(Showing());
    QEventSystem::GetInstance().Register(ClientMessageConst::DoStoreBuySuccess_Furn, Showing(), [this](int event, const Json& delivery) { DoOnStoreBuySuccess_Furn(event, delivery); });
    RefreshTabInfo();
}

std::shared_ptr<const FurnShopItemDataRef> Store_Tab_4::OnShow() const {
    const ShopPagePtr page = Table<StoreLoader>().GetShopPageData(ShopPageDataType::Item_Page_Furn);
    const ShopItems sets = page ? page->GetShopItemDic() : ShopItems();
    // The list may have become shorter since the last turn: index 5 with 3 sets shows set 2. The
    // empty list is caught first, as clamp needs a lower bound that isn't above the upper one.
    return sets.empty() ? nullptr : std::dynamic_pointer_cast<const FurnShopItemDataRef>(sets[std::clamp(idx_OnShowShopItem, 0, static_cast<int>(sets.size()) - 1)]);
}
void Store_Tab_4::Turn(int by) {
    // No bounds are checked here; RefreshTabInfo hides the arrow at either end.
    idx_OnShowShopItem += by;
    RefreshTabInfo();
}

void Store_Tab_4::RefreshTabInfo() {
    const auto set = OnShow();
    const ShopPagePtr page = Table<StoreLoader>().GetShopPageData(ShopPageDataType::Item_Page_Furn);
    const int count = page ? static_cast<int>(page->GetShopItemDic().size()) : 0;
    Need("Previous").SetActive(idx_OnShowShopItem > 0);
    Need("Next").SetActive(idx_OnShowShopItem < count - 1);
    for (const char* part : {"Bingo", "Buy", "Process"}) Need(part).SetActive(set != nullptr);
    if (!set) return;
    CommonUtils::SetSprite(Need<Image>("BG/Room"), ResType::FS_PreviewPack, set->resId);
    Need<Text>("Title").SetText(set->GetDescribe());
    // Rebuilt at each draw. It holds places in rwdList, which are also the places of the cards on
    // the board, and the light relies on that.
    idxs_BingoItems_NotOwned.clear();
    const GameObject& board = Need("Bingo/Rwds");
    for (int i = 0; i < board.ChildCount(); ++i) {
        GameObject& card = board.Child(i);
        // Cards beyond the set are hidden. The board needs at least as many cards as the set has
        // pieces: a piece without a card isn't counted as missing, though the total below includes
        // it.
        card.SetActive(i < static_cast<int>(set->rwdList.size()));
        if (!card.ActiveSelf()) continue;
        const RewardItem& piece = set->rwdList[i];
        const bool isOwned = Data<ItemPlayerData>().IsHaveItem(piece.rewardItemID);
        if (!isOwned) idxs_BingoItems_NotOwned.push_back(i);
        card.Need<Image>().SetSprite(Pictures::Find(isOwned ? "store/piece_owned" : "store/piece"));
        card.Need<Image>("Icon").SetSprite(piece.GetRwdItemSprite());
        card.Need<Text>("Name").SetText(isOwned ? "" : piece.GetRwdItemName());
        card.Need("Mark").SetActive(isOwned);
        card.Need("Shadow").SetActive(false);
        // The piece is copied, because the set is held only while this method runs; the card stays
        // on the board.
        card.Need<Button>().OnClick(this, [piece, &card] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_ItemInfoMini, {piece, &card}); });
    }
    const int missing = static_cast<int>(idxs_BingoItems_NotOwned.size()), all = static_cast<int>(set->rwdList.size());
    // The set's crystal price is for one piece: 80 with 4 missing makes 320. OnClickAll reads this
    // sum, so it is as fresh as the last draw.
    price_All = set->crystal * missing;
    Need<Text>("Buy/All/Num").SetText(std::to_string(price_All));
    Need<Text>("Buy/Once/Price").SetText("仅需" + std::to_string(set->GetYuan()) + "元");
    Need<Text>("Process/Precent").SetText("已收集 " + std::to_string(all - missing) + "/" + std::to_string(all));
    for (const char* part : {"Buy/Once", "Buy/All", "Process/Precent", "Process/Tip"}) Need(part).SetActive(missing > 0);
    for (const char* part : {"Buy/Complate", "Process/Complate"}) Need(part).SetActive(missing == 0);
}

void Store_Tab_4::OnClickOnce() {
    const Lock::Hold hold = reqing.TryTake();
    // The success callback does nothing but hold the lock. What was won arrives with the event
    // that DoShowTab listens for.
    if (hold) PopUp<CommonSelectPayTypeMenu>().DoShow(Name(), OnShow(), {Showing(), [hold](const Json&) {}}, {Showing(), [hold](int) {}});
}
void Store_Tab_4::OnClickAll() {
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Crystal, price_All))
        return void(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {static_cast<int>(TimeGiftTriggerType::Crystal), price_All}));
    // The id is taken now, so the confirmation buys the set that was shown at the press. The lock
    // is taken only in BuyRest, after the player has agreed.
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Box_CommonCostConfirmMenu, {RewardItem(RewardType::Item, Const::CrystalId, price_All), "整套购买", OwnedCall<>(Showing(), [this, id = OnShow()->id] { BuyRest(id); })});
}
void Store_Tab_4::BuyRest(const std::string& id) {
    const Lock::Hold hold = reqing.TryTake();
    if (!hold) return;
    Data<StorePlayerData>().ReqBuyFurnAll(id, Showing(), [this, hold](const Json& reply) {
        if (const auto set = Table<StoreLoader>().GetShopItem<FurnShopItemDataRef>(reply["itemID"].str())) StatisticsHelper::SendPayFurnGift(PayType::Wechat, set->id, set->GetDescribe(), set->crystal, 0);
        // The board is drawn first, so the new pieces already show as owned behind the reward
        // panel.
        RefreshTabInfo();
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rwdList"]));
    }, [hold](const Json&) { SceneManager::ShowCommonLineTip("没有买成，请再试一次"); });
}

// A light runs over what was missing, and stops where it has come true.
void Store_Tab_4::DoOnStoreBuySuccess_Furn(int event, const Json& delivery) {
    // The amount is sent in hundredths of a yuan: 6 yuan as 600.
    if (const auto set = Table<StoreLoader>().GetShopItem<FurnShopItemDataRef>(delivery["itemID"].str())) StatisticsHelper::SendPayFurnGift(PayType{}, set->id, set->GetDescribe(), 0, set->GetYuan() * 100);
    // The redraw waits for the light, since it clears the shadows and marks the won piece as
    // owned. Event and delivery are copied because the callback runs after this method has
    // returned.
    DoShowReward_Once(MyJsonUtils::ReadRewardItemList(delivery["rwdList"]), [this, event, delivery] {
        RefreshTabInfo();
        Data<StorePlayerData>().DoShowReward(event, delivery);
    });
}
void Store_Tab_4::DoShowReward_Once(const std::vector<RewardItem>& rewards, std::function<void()> done) {
    const auto set = OnShow();
    const auto isWon = [&](int place) { return std::ranges::find(rewards, set->rwdList[place]) != rewards.end(); };
    const std::vector<int> missing = idxs_BingoItems_NotOwned;  // new data may come meanwhile
    const auto won = std::ranges::find_if(missing, isWon);
    // When the delivery holds none of the missing pieces, for example because another set is on
    // show by now, there is nothing to point at and the rewards follow at once.
    if (won == missing.end()) return done();
    const int count = static_cast<int>(missing.size()), place = static_cast<int>(won - missing.begin());
    constexpr float quick = 0.15f, slow = 0.5f;
    // No presses while the light runs: turning to another set would change the cards beneath it.
    // The end of the sequence allows them again before it calls done.
    Menu().SetInteriectable(false);
    // Two quick rounds: with 4 missing the value goes from 0 to 8 in 1.2 seconds, and the
    // remainder leads it back to the start after 3.
    const auto run = [this, missing, count](float at) { Light(missing, static_cast<int>(at) % count); };
    // The slow last round gives every step half a second: for place 2 the value goes from 0 to 3
    // in 1.5 seconds. It ends on 3, one too far, so min keeps the light on 2.
    const auto last = [this, missing, place](float at) { Light(missing, std::min(static_cast<int>(at), place)); };
    Sequence(this).Append(Tween::Value(this, 0, static_cast<float>(2 * count), static_cast<float>(2 * count) * quick, run)).Append(Tween::Value(this, 0, static_cast<float>(place + 1), static_cast<float>(place + 1) * slow, last)).AppendCall([this, done = std::move(done)] {
        Menu().SetInteriectable(true);
        done();
    });
}
void Store_Tab_4::Light(const std::vector<int>& places, int lit) {
    // lit counts within places and not on the board: with places 1, 4, 7 and lit 1, card 4 is
    // bright and cards 1 and 7 are in shadow.
    for (int i = 0; i < static_cast<int>(places.size()); ++i) Need("Bingo/Rwds").Child(places[i]).Need("Shadow").SetActive(i != lit);
}

// --- clothes for cats ---

void Store_Tab_9::DoShowTab() {
    BaseStoreTab::DoShowTab();
    DoRefreshTab();
    // Back to the top on showing only; a refresh leaves the list where the player has scrolled it.
    Need<ScrollView>("View").SetProgress(0);
}
void Store_Tab_9::DoRefreshTab() {
    std::vector<const CatDressLoader::CatDecoSetInfo*> sets;
    for (const auto& [id, set] : Table<CatDressLoader>().id2DecoSetDic) sets.push_back(&set);
    // false sorts before true, so sets still to be had come first, then by rank. The id settles
    // equal ranks and keeps the order the same between draws.
    std::ranges::sort(sets, {}, [](const auto* set) { return std::tuple(set->IsGained(), set->rankId, set->id); });
    // New cards are copies of the first one, so the list needs at least one card from the start.
    GameObject& list = *Need<ScrollView>("View").content;
    while (list.ChildCount() < static_cast<int>(sets.size())) GameObject::Clone(list.Child(0), &list);
    for (std::size_t i = 0; i < sets.size(); ++i) InitItem(list.Child(static_cast<int>(i)), *sets[i]);
}

void Store_Tab_9::InitItem(GameObject& card, const CatDressLoader::CatDecoSetInfo& set) {
    // Paid with items only when the set has no store id but does have a price; a store id means it
    // is sold for money.
    const bool isOwned = set.IsGained(), isForItems = !isOwned && set.storeId.empty() && !set.price.empty();
    const auto gift = Table<StoreLoader>().FindShopItem(set.storeId);
    card.Need<Text>("nameText").SetText(set.name);
    CommonUtils::SetSprite(card.Need<Image>("icon"), ResType::CatDecoSet, set.bgId);
    card.Need("downBar/moneyIcon").SetActive(isForItems);
    if (isForItems) card.Need<Image>("downBar/moneyIcon").SetSprite(set.price.front().GetRwdItemSprite());
    const std::string forMoney = set.isOverTime() ? "活动已过期" : gift ? "￥ " + std::to_string(gift->GetYuan()) : "暂不出售";
    // In turn: a number of items, "活动获取" for a set with neither price nor store id, then for money
    // "活动已过期", the yuan, or "暂不出售" if the store doesn't know the id. An owned set gets a text as
    // well, but its bar is hidden below.
    const std::string price = isForItems ? std::to_string(set.Price()) : set.storeId.empty() ? "活动获取" : forMoney;
    card.Need<Text>("downBar/moneyText").SetText(price);
    card.Need("downBar").SetActive(!isOwned);
    card.Need("tag").SetActive(set.taged && !isOwned);
    for (const char* mark : {"gainedMark", "gainedWord"}) card.Need(mark).SetActive(isOwned);
    // Keeps the id and not the set, so OnClick looks up the present entry and sees whether it has
    // been gained meanwhile.
    card.Need<Button>().OnClick(this, [this, id = set.id] { OnClick(id); });
}

void Store_Tab_9::OnClick(int setId) {
    const auto& set = Table<CatDressLoader>().id2DecoSetDic.At(setId);
    if (set.IsGained()) return;
    // A set that can't be bought, or whose time is over, still answers the press: its description
    // is shown instead.
    if (!set.CanBuy() || set.isOverTime()) return PopUp<UINewsBox>().DoShowNews(set.desc);
    BuyDressSet(set, Name(), Showing(), [this] { DoRefreshTab(); });
}
