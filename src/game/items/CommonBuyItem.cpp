/*
 * Runs a purchase dialog with two pages, the offer and a notice that the money is short. ShowView
 * stores the offer and the callbacks and works out how many can be bought; buttons and slider then
 * change the number through SetCount. A press on the buy button compares the price with the bag
 * and either closes with success or turns to the notice. DoHide is where the callbacks are raised,
 * after the dialog has closed.
 */
#include "game/items/CommonBuyItem.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "engine/Controls.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/menus/ExchangeMenu.h"
#include "game/items/menus/ItemAmountUpdater.h"
#include "game/tables/CommonDataLoader.h"
#include "game/tables/NewCommonLoader.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
// ShowPage compares these names by address, not by text, so it has to be given one of these two
// constants.
constexpr const char *purchase = "Content", *notEnough = "Content_NotEnough";
constexpr const char *buyButton = "Content/Btn_buy", *counter = "Content/Multi";

const Item* Catalogued(const std::string& itemId) { return Table<AdvBonusLoader>().GetItem(itemId); }
}  // namespace

// Cat pieces are counted in the cats' data under a numeric id, other rewards in the bag. Of `cost`
// just the id and the number are used.
BuyItemOffer::BuyItemOffer(const RewardItem& item, const RewardItem& cost)
    : itemImg(item.GetRwdItemSprite()),
      itemName(item.GetLook().name),
      itemDesc(item.GetRwdItemDesc()),
      itemNum(item.GetRwdItemNum()),
      amountInBag(item.rewardType == RewardType::CatPiece ? Data<PlayerCatsData>().GetPiecesCount(std::atoi(item.rewardItemID.c_str())) : Data<ItemPlayerData>().GetItemAmount(item.rewardItemID)),
      moneyId(cost.rewardItemID),
      needNum(cost.GetRwdItemNum()),
      room(RoomFor(item)) {}
BuyItemOffer::BuyItemOffer(const std::string& itemId, int itemNum, std::string moneyId, int needNum)
    : BuyItemOffer(RewardItem(RewardType::Item, itemId, itemNum), RewardItem(RewardType::Item, std::move(moneyId), needNum)) {}

void CommonBuyItem::InitData() {
    // A tap beside the offer closes the dialog without a purchase; beside the notice it leads back
    // to the offer.
    Need<Button>("BlackMask").OnClick(this, [this] {
        if (Need(purchase).ActiveSelf()) DoHide(false);
        else ShowPage(purchase);
    });
    Need<Button>(buyButton).OnClick(this, [this] { OnClickBtn_Buy(); });
    const GameObject& count = Need(counter);
    count.Need<Button>("Inc").OnClick(this, [this] { SetCount(_count_Buy + 1); });
    count.Need<Button>("Dec").OnClick(this, [this] { SetCount(_count_Buy - 1); });
    // The slider gives fractions, so 2.6 counts as 3.
    count.Need<Slider>("Slider").onChange.Set(this, [this](float value) { SetCount(static_cast<int>(std::lround(value))); });
    SetActive(false);
}

void CommonBuyItem::ShowView(const BuyItemOffer& goods, const Owner& owner, BuyItemCalls calls, int maxCount) {
    TimeUtils::GetInstance().RemoveInterval(&Need(buyButton));  // a press that was meant for an earlier offer
    offer = goods;
    onBuySuccess.Set(owner, std::move(calls.onBuySuccess));
    onCancel.Set(owner, std::move(calls.onCancel));
    onBgExit.Set(owner, std::move(calls.onBgExit));
    if (!Object().ActiveSelf()) DoOnShow();
    SetActive(true);

    Need<ItemAmountUpdater>("Content/TopBar/Money").ChangeItemId(offer.moneyId);
    Need<Image>("Content/Btn_buy/icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(offer.moneyId));
    Need<Image>("Content/ItemBar/ItemImg").SetSprite(offer.itemImg);
    Need<Text>("Content/ItemBar/NumText").SetText("已拥有：" + std::to_string(offer.amountInBag));
    Need<Text>("Content/ItemInfo/NameText").SetText(offer.itemName);
    Need<Text>("Content/ItemInfo/DescText").SetText(offer.itemDesc);
    Need(counter).SetActive(maxCount > 0);
    Need(purchase).SetSize({Need(purchase).Size().x, maxCount > 0 ? 420.0f : 350.0f});
    // With 100 owned, a price of 30 and `maxCount` 5, 3 are affordable and the slider ends at 3.
    // The result never falls below 1: someone with too little money can still press the button and
    // is then shown what is missing. A price of 0 also leads to 1.
    const std::int64_t affordable = offer.needNum > 0 ? Owned() / offer.needNum : 0;
    _count_MaxBuy = static_cast<int>(std::max<std::int64_t>(1, std::min<std::int64_t>(maxCount, affordable)));
    Need<Slider>("Content/Multi/Slider").maximum = static_cast<float>(_count_MaxBuy);
    // Needs the offer and the new maximum in place, since it clamps to the one and computes the
    // price from the other.
    SetCount(1);
    ShowPage(purchase);
}

void CommonBuyItem::ShowMultiBuy(const BuyItemOffer& goods, int left, const Owner& owner, BuyItemCalls calls) {
    // The smaller limit counts: 5 left but room for 2 gives a slider up to 2.
    if (const int most = std::min(left, goods.room); most > 0) return ShowView(goods, owner, std::move(calls), most);
    SceneManager::ShowCommonLineTip("无剩余兑换次数！");
    // Called directly, because ShowView hasn't stored the callbacks. `onBgExit` isn't called on
    // this path.
    if (calls.onCancel) calls.onCancel();
}

// The one place where the number changes after an offer is shown; it refreshes the slider and all
// the texts that depend on it. The clamp lets the plus and minus buttons pass their value
// unchecked: 4 with a maximum of 3 stays 3.
void CommonBuyItem::SetCount(int count) {
    _count_Buy = std::clamp(count, 1, _count_MaxBuy);
    // Set silently, or the slider would report the change and call this method again.
    Need<Slider>("Content/Multi/Slider").SetSilently(static_cast<float>(_count_Buy));
    Need<Text>("Content/Multi/Count").SetText("<color=#42a43d>" + std::to_string(_count_Buy) + "</color><color=#964526>/" + std::to_string(_count_MaxBuy) + "</color>");
    // Multiplied in 64 bits, so that a large pack times a large number doesn't overflow. 5 pieces
    // bought 3 times show as X15.
    Need<Text>("Content/ItemBar/AmountText").SetText("X" + std::to_string(static_cast<std::int64_t>(offer.itemNum) * _count_Buy));
    Need<Text>("Content/Btn_buy/text").SetText(std::to_string(NowNeedNum()));
}

std::int64_t CommonBuyItem::Owned() const { return Data<ItemPlayerData>().GetItemAmount(offer.moneyId); }

void CommonBuyItem::OnClickBtn_Buy() {
    // Input stays off while the button jumps, so a second tap can't start a second purchase. The
    // money is compared when the jump ends, with the amount owned at that moment.
    CommonUtils::SetCanvasInteract(Object(), false);
    CommonAnimation::DoJumpAni(Need(buyButton), {this, [this] {
        CommonUtils::SetCanvasInteract(Object(), true);
        if (Owned() < NowNeedNum()) ShowNotEnough();
        else DoHide(true);
    }});
}

// Expects that the price exceeds what is owned, as the caller has tested: 90 needed and 70 owned
// show 20. The hint on where to get the money comes from the NewCommonLoader table if it has an
// entry, else from the item's own source text; if that is empty, a fixed sentence stands in. A
// currency missing from the catalogue leaves name and description blank.
void CommonBuyItem::ShowNotEnough() {
    const GameObject& page = Need(notEnough);
    const Item* money = Catalogued(offer.moneyId);
    const auto& sources = Table<NewCommonLoader>().dataDic;
    const auto source = sources.find(offer.moneyId);
    const std::string way = source != sources.end() ? source->second : money ? CommonDataLoader::GetLanguageContent(money->sourceContentKey) : "";
    page.Need<Image>("bgUp/ItemBar/ItemIcon").SetSprite(ItemPictures::GetAdvBonusSpriteById(offer.moneyId));
    page.Need<Text>("bgUp/NeedNumText").SetText(std::to_string(NowNeedNum() - Owned()));
    page.Need<Text>("bgUp/NeedText").SetText((money ? money->name : "") + "不足。\n还需要：");
    page.Need<Text>("bgUp/DescText").SetText(money ? money->detail : "");
    page.Need<Text>("bgDown/DescText").SetText(way.empty() ? "暂无该货币的获取方式" : way);
    ShowPage(notEnough);
}

void CommonBuyItem::ShowPage(const char* page) {
    for (const char* one : {purchase, notEnough}) {
        // Stops animations on both pages, so one that is still opening doesn't run on after the
        // change.
        Tweens::Kill(Need(one));
        Need(one).SetActive(one == page);
    }
    // Off until the page has finished opening; the end of the animation turns input on again.
    CommonUtils::SetCanvasInteract(Object(), false);
    CommonAnimation::DoShowAni(Need(page), {this, [this] { CommonUtils::SetCanvasInteract(Object(), true); }});
}

void CommonBuyItem::DoHide(bool isBuySuccessHide) {
    auto bought = std::exchange(onBuySuccess, {});  // one of the callbacks may open the dialog again
    auto closed = std::exchange(onCancel, {}), left = std::exchange(onBgExit, {});
    // Copied along with the callbacks: if `onCancel` opens a new offer, ShowView sets the number
    // back to 1 before `bought` is raised.
    const int count = _count_Buy;
    DoOnHide();
    SetActive(false);
    closed.Raise();
    if (isBuySuccessHide) bought.Raise(count);
    else left.Raise();
}
