/*
 * Sells decorations in packs: the player opens a pack, ticks offers and pays for them together.
 * Activity_33Loader keeps named lists of barter keys and resolves them against the BarterLoader
 * each time they are asked for. The page opens one board at a time, guarded by isPop, and
 * SetPopView fills it with a card for each offer. Ticks collect in ticked_, from which both the
 * total on show and the final request are made, so the two agree.
 */
#include "game/activity/shop/ActivityPageType_33.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/activity/centre/ActivityMenu.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/store/barter/BarterPlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/menus/UIConstant.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
struct Pack {
    // second is null for a pack with a single list; SetPopView then hides both headings and fills
    // the first group alone.
    const char *title, *first, *second;          // the lists of its offers
};
constexpr Pack packs[] = {{"挑选装扮", "cat437", nullptr}, {"挑选装扮", "cat438", "cat15"}, {"宿舍墙饰", "room437", nullptr}, {"宿舍墙饰", "room437", nullptr}};
}  // namespace

void Activity_33Loader::LoadGameObjectData(const Json& data) {
    // The loop below appends, so loading again without this would double the offers.
    storeItem.clear();
    for (const auto& [list, keys] : data["storeItem"].members())
        for (const Json& key : keys) storeItem[list].push_back({key["shopId"].str(), key["barterId"].str()});
}
std::vector<const BarterNodeRef*> Activity_33Loader::Offers(const std::string& list) const {
    std::vector<const BarterNodeRef*> offers;
    // A key without a barter config, or whose offer has no first reward, is left out. Callers can
    // therefore dereference GetFirdtRwd, and Check finds gaps by comparing sizes: 5 keys but 4
    // offers get logged.
    if (const auto keys = storeItem.find(list); keys != storeItem.end())
        for (const BarterKey& key : keys->second)
            if (const BarterNodeRef* offer = Table<BarterLoader>().GetBarterConfig(key); offer && offer->GetFirdtRwd()) offers.push_back(offer);
    return offers;
}
void Activity_33Loader::Check(const ContentCheck&) const {
    for (const auto& [list, keys] : storeItem)
        if (Offers(list).size() != keys.size()) Log::Error("Activity_33: the barter shops lack offers of " + list);
}

void ActivityPageType_33::_InitData() {
    // The index names the button and picks the pack, so "Packs/2" opens packs[2]. A new entry in
    // packs needs a button of the next number.
    for (int i = 0; i < static_cast<int>(std::size(packs)); ++i)
        Need<Button>("Packs/" + std::to_string(i)).OnClick(this, [this, i] { ShowPop(i); });
    OnTap("btn_GoNewStoreMenu", [] { SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_NewStore); });
    Need<Button>("Pop/Board/Close").OnClick(this, [this] {
        // isPop falls when the hiding animation is over, not at the tap, so a pack tapped while
        // the board is still closing doesn't open into it.
        CommonAnimation::DoHideIn(Need("Pop/Board"), {this, [this] {
            Need("Pop").SetActive(false);
            isPop = false;
        }});
    });
}
void ActivityPageType_33::_DoShow() {
    Need("Pop").SetActive(false);
    isPop = false;
    PlayMusic("event:/MainBGM/bgm_iapd");
}

void ActivityPageType_33::ShowPop(int pack) {
    // exchange raises the flag and returns its old value, so a second tap while the board is open
    // does nothing.
    if (std::exchange(isPop, true)) return;
    Need("Pop").SetActive(true);
    SetPopView(pack);
    CommonAnimation::DoShowEx_ei(Need("Pop/Board"));
}
void ActivityPageType_33::SetPopView(int pack) {
    const Pack& shown = packs[pack];
    // This runs on opening and again after a purchase. The ticks go first, because the cards they
    // were set on are destroyed below, and the total then reads 0.
    ticked_.clear();
    SetTotalCost();
    Need<Text>("Pop/Board/Title").SetText(shown.title);
    GameObject& list = *Need<ScrollView>("Pop/Board/View").content;
    for (const char* group : {"1", "2"}) {
        for (GameObject* old : list.Need(group).Children()) old->DestroyNow();
        list.Need("Head_" + std::string(group)).SetActive(shown.second);
    }
    CreateBarterItems(shown.first, list.Need("1"));
    if (shown.second) CreateBarterItems(shown.second, list.Need("2"));
    Need<Button>("Pop/Board/Buy").OnClick(this, [this, pack] { Buy(pack); });
}
void ActivityPageType_33::CreateBarterItems(const std::string& name, GameObject& parent) {
    for (const BarterNodeRef* offer : Table<Activity_33Loader>().Offers(name)) {
        GameObject& card = *Templates::Instantiate("Activity/BarterItem", &parent);
        const RewardItem& reward = *offer->GetFirdtRwd();
        // A thing the player has already shows no price and can't be tapped, which keeps it out of
        // the total and the request.
        const bool isOwned = Data<ItemPlayerData>().GetItemAmount(reward.rewardItemID) > 0;
        reward.SetRwdItemSprite(card.Need<Image>("Icon"), false);
        card.Need<Text>("Cost").SetText(std::to_string(offer->GetCount_FirstCost()));
        for (const char* price : {"Cost", "Image"}) card.Need(price).SetActive(!isOwned);
        card.Need("Owned").SetActive(isOwned);
        card.Need("Mark").SetActive(false);
        card.Need<Button>().interactable = !isOwned;
        card.Need<Button>().OnClick(this, [this, &card, offer] { Tick(card, *offer); });
    }
}
void ActivityPageType_33::Tick(GameObject& card, const BarterNodeRef& offer) {
    // erase returns how many entries it removed, so one call both unticks and tells whether there
    // was a tick. Offers are compared by address, not by content.
    const bool wasTicked = std::erase(ticked_, &offer) > 0;
    if (!wasTicked) ticked_.push_back(&offer);
    card.Need("Mark").SetActive(!wasTicked);
    SetTotalCost();
}

int ActivityPageType_33::GetCost() const {
    int cost = 0;
    // Ticked offers of 30 and 50 make 80; with no ticks the sum is 0.
    for (const BarterNodeRef* offer : ticked_) cost += offer->GetCount_FirstCost();
    return cost;
}
void ActivityPageType_33::SetTotalCost() { Need<Text>("Pop/Board/Total/Text").SetText(std::to_string(GetCost())); }
void ActivityPageType_33::Buy(int pack) {
    if (ticked_.empty()) return;
    const int cost = GetCost();
    if (!Data<CurrencyPlayerData>().IsEnoughCurrency(CurrencyKind::Crystal, cost)) {
        SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CrystalNotEnough, {cost});
        return;
    }
    // The keys are copied now and travel with the question, so what is bought matches the price it
    // names, whatever becomes of the ticks or cards meanwhile.
    std::vector<BarterReqConfig> wanted;
    for (const BarterNodeRef* offer : ticked_) wanted.push_back({offer->shopId, offer->refId});
    std::string question = TextConst::Tip_ConfirmBuyContent;
    // The text must contain "%0": without it find returns npos, and replace throws.
    question.replace(question.find("%0"), 2, std::to_string(cost) + "金枪鱼");
    SceneManager::ShowCommonMSGBox(TextConst::Tip_ConfirmBuy, question, BaseCommonMSGType(Showing(), [this, pack, wanted] {
        // Drawing the same pack again after the reply reads the owned amounts anew and empties the
        // ticks.
        Data<BarterPlayerData>().ReqMultipleBarter(wanted, Showing(), [this, pack, work = Work()](const Json&) { SetPopView(pack); });
    }));
}
