/*
 * Draws the guild shop's goods as cards and sends what the player buys to the server. A card's
 * state comes from three things: how often it was bought, whether its reward is still of use, and
 * the player's own contribution. A tap on exchange asks for an amount, then Req_Exchange_Shop
 * makes the request and stores the new count, and the visible cards are redrawn from it.
 */
#include "game/guild/GuildShopMenu.h"

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "data/ResManager.h"
#include "engine/Controls.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/Item.h"
#include "game/items/menus/ExchangeMenu.h"
#include "ui/lists/LoopScroll.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

void GuildShopMenu::InitData() {
    Need<Button>("Content/Help").OnClick(this, [] {
        SceneManager::ShowCommonMSGBox("提升活跃度", "参与公会奉纳即可提升活跃度\n按奉纳获得贡献点数1：1提升活跃度\n记得每天进行奉纳哦");
    });
}

void GuildShopMenu::DoOnEntering(const Args&) {
    // The same number decides in ShowCard which goods are unlocked.
    Need<Text>("Content/Active/Num").SetText(std::to_string(Data<GuildPlayerData>().guildState.userContribution));
    Need<LoopScroll>("Content/List").Show(static_cast<int>(Table<GuildLoader>().Shop().size()), Showing(), [this](GameObject& card, int index) {
        ShowCard(card, Table<GuildLoader>().Shop()[index]);
    });
}

// Cards are drawn again after a purchase, so every part is switched both on and off here. Goods
// need at least one reward and one cost, as the first of each is read unchecked.
void GuildShopMenu::ShowCard(GameObject& card, const GuildShopDataRef& goods) {
    const auto& mine = Data<GuildPlayerData>();
    const int bought = mine.GetShopItemBuyCount(goods.refId);
    // Exactly one of Exchange, SaleOut and Locked is shown, and sold out comes before locked. A
    // limit of 5 with 5 bought is out; a negative limit never runs out by count, but is still out
    // when its reward is of no use. With 40 contributed and 100 needed, goods that aren't out are
    // locked.
    const bool hasAll = !IsOfUse(goods.reward.front()), isOut = (goods.limit >= 0 && bought >= goods.limit) || hasAll, isLocked = !isOut && mine.guildState.userContribution < goods.unlockGrid;
    const RewardItem &reward = goods.reward.front(), &cost = goods.cost.front();
    card.Need<Text>("BuyCount").SetText("购买次数 : ( " + std::to_string(bought) + " / " + (goods.limit < 0 ? "∞" : std::to_string(goods.limit)) + " )");
    card.Need("Exchange").SetActive(!isOut && !isLocked);
    card.Need("SaleOut").SetActive(isOut);
    card.Need<Text>("SaleOut/Word").SetText(hasAll ? WhyNoUse(reward) : "已售罄");
    card.Need("Locked").SetActive(isLocked);
    card.Need("LockMask").SetActive(isLocked);
    card.Need("BuyCount").SetActive(!isLocked);
    card.Need<Text>("LockMask/UnlockReq").SetText("活跃度达到 " + std::to_string(goods.unlockGrid) + " 解锁");
    card.Need<Text>("Exchange/Cost").SetText(cost.GetRwdItemNumStr());
    const RewardLook look = reward.GetLook();
    card.Need<Image>("Icon").SetSprite(look.icon);
    card.Need<Text>("Name").SetText(look.name);
    card.Need<Text>("Num").SetText(look.count.empty() ? "" : "x" + look.count);
    const Item* item = reward.GetRwdItem();
    // Only a reward that is an item has a level; for others the badge is hidden and its picture
    // left alone.
    card.Need("Level").SetActive(item != nullptr);
    if (item) CommonUtils::SetSprite(card.Need<Image>("Level"), ResType::Level_Left, static_cast<int>(item->level));
    card.Need<Button>("Icon").OnClick(this, [reward] { reward.OnClick(); });
    // The id is copied and the goods are looked up again on the tap, so the click holds no
    // reference to the table's entry.
    card.Need<Button>("Exchange").OnClick(this, [this, id = goods.refId] { OnClickExchange(id); });
}

// What has no limit is sold up to 99 at a time.
void GuildShopMenu::OnClickExchange(const std::string& refId) {
    constexpr int atOnce = 99;
    const GuildShopDataRef* goods = Table<GuildLoader>().GetShopItem(refId);
    if (!goods) return;
    // The cap of 99 holds for limited goods too: a limit of 5 with 3 bought leaves 2, a limit of
    // 200 with none bought gives 99.
    const int left = goods->limit < 0 ? atOnce : std::min(atOnce, goods->limit - Data<GuildPlayerData>().GetShopItemBuyCount(refId));
    PopUp<CommonBuyItem>().ShowMultiBuy({goods->reward.front(), goods->cost.front()}, left, Showing(), {.onBuySuccess = [this, refId](int count) {
        Data<GuildPlayerData>().Req_Exchange_Shop(refId, count, {Showing(), [this, work = Work()](const std::vector<RewardItem>& rewards) {
            // The new count is already stored when this runs, so goods that have just reached
            // their limit turn to sold out.
            Need<LoopScroll>("Content/List").RefreshCells();
            PopUp<CommonShowRewardMenu>().DoShowAni(rewards);
        }});
    }});
}
