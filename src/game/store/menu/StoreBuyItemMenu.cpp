/*
 * Lets the player choose how many of a store item to buy for an item priced in goods, and sends
 * the purchase. ShowView sets the item and the callback, and SetCount, CanBuy and OnClickDoneBtn
 * work from these, so it has to come first. Each change of the number goes through SetCount, which
 * also decides which buttons can be used. The purchase takes the lock reqing, so that only one is
 * under way.
 */
#include "game/store/menu/StoreBuyItemMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Tween.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPictures.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/StorePlayerData.h"
#include "ui/widgets/MyButton.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr int maxBuyCount = 99;
constexpr const char *addBtn = "BuyNode/RollNode/AddBtn", *subBtn = "BuyNode/RollNode/SubBtn", *doneBtn = "BuyNode/BuyDoneBtn";
int Owned(const std::string& itemID) { return Data<ItemPlayerData>().GetItemAmount(itemID); }
}  // namespace

// A tap is one step. Held, a button goes on by itself, until the finger lifts or slides off; the click at its end is none.
void StoreBuyItemMenu::InitData() {
    for (const auto& [name, step] : {std::pair{addBtn, 1}, {subBtn, -1}}) {
        auto& button = Need<HoldableButton>(name);
        const auto by = [this, step = step] { SetCount(nowBuyCout + step); };
        // A new hold starts with the mark cleared, and the first repeat sets it. A click after a
        // short press therefore still counts as a step, while one after repeats does not.
        button.onHoldStart.Set(this, [this] { StartRoll = false; });
        button.onHoldFreq.Set(this, [this, by] {
            StartRoll = true;
            by();
        });
        MyEventTrigger::AddTriggersListener(button.Object(), PointerEvent::Kind::Exit, this, [&button](const PointerEvent&) { button.Stop(); });
        MyEventTrigger::AddTriggersListener(button.Object(), PointerEvent::Kind::Click, this, [this, &button, by](const PointerEvent&) {
            if (button.interactable && !StartRoll) by();
        });
    }
    Need<Button>(doneBtn).OnClick(this, [this] { OnClickDoneBtn(); });
    Need<Button>(doneBtn).RestWhile(reqing, this);
    Need<Button>("BG").OnClick(this, [this] { HideView(); });
    HideView();
}

void StoreBuyItemMenu::ShowView(const std::shared_ptr<const ItemShopItemDataRef>& wanted, OwnedCall<const Json&> bought) {
    const RewardItem* reward = wanted->GetFirstRwdItem();
    const Item* known = reward ? Table<AdvBonusLoader>().Find(reward->rewardItemID) : nullptr;  // of a recipe: its dish
    // Leaves before anything is changed: an earlier item stays as it was, the view is not opened
    // and bought is not called.
    if (!known || !wanted->GetPrice().rewardItemID.starts_with("2_")) return;  // it is for money
    shopItem = wanted;
    item = known;
    completeCall = std::move(bought);
    reqing.Renew();
    SetActive(true);
    for (const char* part : {"BuyNode", "ItemInfoNode"}) {
        Need(part).SetLocalScale(0);
        Sequence(this).Append(Tween::Scale(Need(part), 1, 0.4f).With(Ease::OutBack));
    }
    Need<Image>("ItemInfoNode/Icon").SetSprite(reward->GetRwdItemSprite());
    Need<Text>("ItemInfoNode/Name").SetText(reward->GetRwdItemName());
    Need<Text>("ItemInfoNode/Describe").SetText(reward->GetRwdItemDesc());
    Need<Text>("ItemInfoNode/Count").SetText("x " + std::to_string(reward->GetRwdItemNum()));
    CommonUtils::SetSprite(Need<Image>("ItemInfoNode/Level"), ResType::Adv_ItemInfo, item->GetLevelString());
    Need<Image>("BuyNode/CostInfo/Icon").SetSprite(ItemPictures::GetAdvBonusSpriteById(shopItem->GetPrice().rewardItemID));
    // Has to come before SetCount, which takes the colour and the buttons from it. It is also set
    // when there is no room for a single purchase, not only when the price is too high.
    isPoor_ = !CanBuy(1);
    SetCount(1);
}

// At 5 pieces a purchase and room for 20, counts 1 to 3 fit and 4 does not, as 20 is not below 20.
// A single purchase may fill the room exactly. A cookbook can be bought once at a time. At a price
// of 30, owning 100 allows 3. The products are 64 bits wide, so large amounts do not overflow.
bool StoreBuyItemMenu::CanBuy(int count) const {
    const RewardItem price = shopItem->GetPrice();
    const RewardItem& reward = *shopItem->GetFirstRwdItem();
    const std::int64_t room = RoomFor(*item, Holder::Player()), wanted = std::int64_t{reward.rewardItemNum} * count;
    const bool fits = reward.rewardType == RewardType::CookBook ? count == 1 : count == 1 ? wanted <= room : wanted < room;
    return count <= maxBuyCount && fits && std::int64_t{Owned(price.rewardItemID)} >= std::int64_t{price.rewardItemNum} * count;
}

void StoreBuyItemMenu::SetCount(int count) {
    // Only a rise is checked against CanBuy. Going down needs no check beyond staying at 1 or
    // more.
    if (count < 1 || (count > nowBuyCout && !CanBuy(count))) return;
    nowBuyCout = count;
    Need<Text>("BuyNode/RollNode/BuyCount").SetText(std::to_string(count));
    Text& cost = Need<Text>("BuyNode/CostInfo/Cost");
    cost.SetText(std::to_string(shopItem->GetPrice().rewardItemNum * count));
    cost.color = isPoor_ ? Color::Hex(0xd9534a) : Text().color;
    const auto use = [this](const char* button, bool usable) {
        auto& roll = Need<HoldableButton>(button);
        roll.interactable = usable;
        Need(std::string(button) + "_CloseBtn").SetActive(!usable);
        // Ends a hold at the limit; otherwise the button would go on repeating under the finger.
        if (!usable) roll.Stop();
    };
    use(subBtn, count > 1);
    // Looks one step ahead: if 3 can be bought and 4 cannot, the button closes on reaching 3.
    use(addBtn, !isPoor_ && CanBuy(count + 1));
    Need<Button>(doneBtn).interactable = !isPoor_;
}

void StoreBuyItemMenu::OnClickDoneBtn() {
    // A second tap while a purchase is out gets no hold and does nothing. Both reply functions
    // carry the hold, so it lasts until they are gone.
    const Lock::Hold hold = reqing.TryTake();
    if (!hold) return;
    // Keeps the last two digits of the page type: 203 would give 3.
    const int page = static_cast<int>(shopItem->shopPageType) % 100;
    // completeCall is copied, because another ShowView could replace it before the reply. After a
    // failure the view stays open with its count, ready for another try.
    Data<StorePlayerData>().ReqBuyShopItem(page, shopItem->id, nowBuyCout, this, [this, hold, bought = completeCall](const Json& reply) {
        HideView();
        bought(reply);
    }, [hold](const Json&) { SceneManager::ShowCommonLineTip("没有买成，请再试一次"); });
}
