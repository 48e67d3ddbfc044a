/*
 * Fills a card with one limited gift of the store, and lends its look-ups, purchase and dressing
 * of a cat to pages that need them without a card. Everything starts from the gift's id, which
 * Find turns into the store's entry; the entry is looked up anew each time, so a card keeps no
 * state of its own. Show writes the entry into the children of the card. A tap on its button goes
 * to Buy, which opens the payment menu, and the call handed to that menu draws the card again and
 * then updates the page's tab.
 */
#include "game/activity/gifts/ActivityGiftCard.h"

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Figure.h"
#include "game/activity/centre/BaseActivityPageType.h"
#include "game/cats/CatDressLoader.h"
#include "game/cats/CatSpine.h"
#include "game/cats/PlayerCatsData.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/StorePlayerData.h"
#include "ui/animation/SpineUtils.h"
#include "ui/widgets/UITools.h"

namespace {
// The clothes in a gift, in their order.
std::vector<const CatDecoItem*> ClothesIn(const std::string& id) {
    std::vector<const CatDecoItem*> clothes;
    // An id without a gift gives an empty list, and rewards that aren't clothes fail the cast and
    // are left out.
    if (const auto gift = ActivityGiftCard::Find(id))
        for (const RewardItem& reward : gift->GetRwdList())
            if (const auto* item = dynamic_cast<const CatDecoItem*>(reward.GetRwdItem())) clothes.push_back(item);
    return clothes;
}
}  // namespace

ActivityGiftCard::Gift ActivityGiftCard::Find(const std::string& id) { return Table<StoreLoader>().GetShopItem<LimitShopItemDataRef>(id); }
bool ActivityGiftCard::IsBought(const std::string& id) {
    // An unknown id counts as not bought, so whoever must tell the two apart has to ask Find as
    // well, as Buy does.
    const Gift gift = Find(id);
    return gift && StoreLoader::CheckGiftBuyOver(*gift);
}
std::int64_t ActivityGiftCard::EndOf(const std::string& id) {
    const Gift gift = Find(id);
    const auto* running = gift ? gift->GetEnableSubActivity() : nullptr;
    return running ? running->End() : 0;
}

void ActivityGiftCard::Show(BaseActivityPageType& page, const std::string& id) {
    const Gift item = Find(id);
    // A locked gift is hidden but still filled in below. Without a gift nothing is written, and
    // the card keeps its former contents while hidden.
    SetActive(item && item->IsUnlock());
    if (!item) return;
    const bool isBought = IsBought(id), isFree = item->GetYuan() < 1;
    Need<Text>("Name").SetText(item->GetDescribe());
    Need("Bought").SetActive(isBought);
    // Bought with a count of 0 means that CheckGiftBuyOver had another reason than a purchase, so
    // the text then says owned instead of purchased.
    Need<Text>("Bought").SetText(Data<StorePlayerData>().GetGiftBuyCount(id) > 0 ? "已购买" : "已拥有");
    Need("Buy").SetActive(!isBought);
    Need("RD").SetActive(!isBought && isFree);
    Need<Text>("Buy/Cost").SetText(isFree ? "免费" : TextConst::Format_Price(item->GetYuan(), "元"));
    Need<Button>("Buy").OnClick(this, [this, &page, id] { Buy(page, id, {this, [this, &page, id] { Show(page, id); }}); });
    // The cat is optional. For a gift without clothes WhoWears gives 0, and Dress returns before
    // it touches the figure.
    if (auto* cat = Component::Find<SkeletonGraphic>("Cat")) Dress(*cat, WhoWears(id), id);
    // The row needs at least one place from the start, because missing ones are cloned from the
    // first. Surplus places are hidden, not removed, so a later gift can use them again.
    GameObject& row = Need("Rwds/Viewport/Content");
    const std::vector<RewardItem> rewards = item->GetRwdList();
    while (row.ChildCount() < static_cast<int>(rewards.size())) GameObject::Clone(row.Child(0), &row);
    const std::vector<GameObject*> places = row.Children();
    for (std::size_t i = 0; i < places.size(); ++i) {
        places[i]->SetActive(i < rewards.size());
        if (i >= rewards.size()) continue;
        places[i]->Need<Image>("Icon").SetSprite(rewards[i].GetRwdItemSprite());
        const std::string count = "x" + std::to_string(rewards[i].GetRwdItemNum());
        places[i]->Need<Text>("Count").SetText(count);
        places[i]->Need("Count").SetActive(rewards[i].GetRwdItemNum() > 1);
        places[i]->Need("Owned").SetActive(!IsOfUse(rewards[i]));
        // "x5" has two characters and gets 38, "x10" has three and gets 62.
        if (rewards.size() > 4) places[i]->SetSize({count.size() > 2 ? 62.0f : 38.0f, places[i]->Size().y});  // five fit when each takes what its count needs
        places[i]->Need<Button>().OnClick(this, [reward = rewards[i]] { reward.OnClick(); });
    }
    CommonUtils::SetScrollRow(Need<ScrollView>("Rwds"));
    Need<ScrollView>("Rwds").SetEnabled(rewards.size() > 5);  // else a drag is meant for the list around it
}

void ActivityGiftCard::Buy(BaseActivityPageType& page, const std::string& id, OwnedCall<> done) {
    const Gift item = Find(id);
    if (!item) return SceneManager::ShowCommonLineTip(TextConst::Tip_GiftNotFound);
    if (!item->IsUnlock()) return SceneManager::ShowCommonLineTip("活动已结束");
    if (IsBought(id)) return SceneManager::ShowCommonLineTip(TextConst::Tip_SaleOut);
    // The caller's done runs before the tab is updated. The refusals above return without calling
    // it.
    PopUp<CommonSelectPayTypeMenu>().DoShow(page.Name(), item, {page.Showing(), [&page, done](const Json&) {
        done();
        page.UpdateTab();
    }});
}

int ActivityGiftCard::WhoWears(const std::string& id) {
    const std::vector<const CatDecoItem*> clothes = ClothesIn(id);
    return clothes.empty() ? 0 : clothes.front()->catId;
}
bool ActivityGiftCard::Dress(SkeletonGraphic& view, int catId, const std::string& id) {
    std::vector<int> worn;
    for (const CatDecoItem* item : ClothesIn(id))
        if (item->catId == catId) worn.push_back(item->id);
    // Nothing has been changed on the figure up to here, so a caller that gets false can show the
    // cat in its own way.
    if (worn.empty()) return false;
    CommonUtils::SetCatSpine(view, catId, false);
    Data<PlayerCatsData>().CatDress(view, catId, worn);
    view.Play(0, "Idle_1", true);
    return true;
}
