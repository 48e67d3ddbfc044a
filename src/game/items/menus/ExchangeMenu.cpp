/*
 * Builds the list of offers for menus that supply them through Offers() and act on a tap in Buy().
 * Opening the menu and receiving new data both end in UpdateConvertMenu, which rewrites the purse,
 * throws the old cards away and makes new ones in sorted order. The order found first is
 * remembered, and a subclass may ask to keep it until the menu is opened again.
 */
#include "game/items/menus/ExchangeMenu.h"

#include <algorithm>
#include <tuple>

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/items/ItemPlayerData.h"

namespace {
int Amount(const std::string& item) { return Data<ItemPlayerData>().GetItemAmount(item); }
}  // namespace

bool ExchangeMenu::Offer::CanPay() const { return Amount(cost.rewardItemID) >= cost.rewardItemNum; }

void ExchangeMenu::DoOnEntering(const Args&) {
    // An empty order makes the next sort start afresh.
    order_.clear();
    UpdateConvertMenu();
    Need<ScrollView>("Content/ItemView").SetProgress(0);
}

void ExchangeMenu::UpdateConvertMenu() {
    for (GameObject* item : Need("Content/Purse").Children()) item->Need<Text>("Num").SetText(std::to_string(Amount(item->name)));
    GameObject& list = *Need<ScrollView>("Content/ItemView").content;
    for (GameObject* old : list.Children()) old->DestroyNow();
    std::vector<Offer> offers = Offers();
    Sort(offers);
    for (const Offer& offer : offers) Fill(*Templates::Instantiate("Exchange/Offer", &list), offer);
}

void ExchangeMenu::Sort(std::vector<Offer>& offers) {
    if (KeepsOrder() && !order_.empty()) {
        // The key is the position in the remembered order; an id that isn't there gets the end
        // position and so comes last.
        std::ranges::sort(offers, {}, [this](const Offer& offer) { return std::ranges::find(order_, offer.id); });
        return;
    }
    // False sorts before true, so sinking offers go to the end; the id settles equal indexes,
    // which keeps the order the same each time.
    std::ranges::sort(offers, {}, [this](const Offer& offer) { return std::tuple(Sinks(offer), offer.showIndex, offer.id); });
    order_.clear();
    for (const Offer& offer : offers) order_.push_back(offer.id);
}

void ExchangeMenu::Fill(GameObject& card, const Offer& offer) {
    const RewardLook look = offer.reward.GetLook();
    card.Need<Image>("ItemBG/ItemIcon").SetSprite(look.icon);
    card.Need<Text>("ItemBG/Num").SetText(look.count.empty() ? "" : "x" + look.count);
    card.Need<Text>("Name").SetText(look.name);
    card.Need<Button>("ItemBG").OnClick(this, [this, reward = offer.reward] { ShowReward(reward); });
    // The first match wins: 3 of 3 taken reads as used up even if the reward is also of no use.
    card.Need<Text>("ConverTip").SetText(offer.IsUsedUp() ? "达到兑换上限" : !offer.IsOpen() ? WhyNoUse(offer.reward) : offer.limit < 0 ? "可无限次兑换" : "已兑换 " + std::to_string(offer.taken) + "/" + std::to_string(offer.limit) + " 次");
    card.Need<Image>("Btn/ItemIcon").SetSprite(offer.cost.GetRwdItemSprite());
    card.Need<Text>("Btn/CostNum").SetText(std::to_string(offer.cost.rewardItemNum));
    card.Need<Button>("Btn").interactable = offer.IsOpen() && offer.CanPay();
    // The offer is copied, because the list it comes from is gone once the cards are built.
    card.Need<Button>("Btn").OnClick(this, [this, offer] { Buy(offer); });
}
