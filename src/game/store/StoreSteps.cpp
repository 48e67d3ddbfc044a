/*
 * Registers three text commands that work the store without its menus. Each one is wrapped in a
 * check for a current scene and a live connection before its plain function runs with the
 * argument. "owned" and "advert" both end in the pop-up that Show builds, the first from the
 * counts the client holds, the second from the reward list in a reply. Failures found here are
 * thrown as std::runtime_error with a short text.
 */
#include "game/store/StoreSteps.h"

#include <stdexcept>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/building/HotelLevelLoader.h"
#include "game/items/CommonRwdTip.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/store/StoreLoader.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"

namespace {
using Counts = ItemPlayerData::Counts;

Counts Owned() {
    Counts owned;
    const auto& purse = Data<CurrencyPlayerData>();
    // The purse counts by kind, so each kind is translated to its item id. Money and items then
    // sit in one table that Gained can walk alike.
    for (const CurrencyKind kind : {CurrencyKind::Gold, CurrencyKind::Crystal, CurrencyKind::Snapper}) owned.Set(CurrencyKindConfig::GetItemId(kind), purse.GetCurrency(kind));
    for (const auto& [itemID, count] : Data<ItemPlayerData>().GetAllAdvItem()) owned.Set(itemID, count);
    return owned;
}

// What has come since the player owned that.
std::vector<RewardItem> Gained(const Counts& before) {
    std::vector<RewardItem> gained;
    for (const auto& [itemID, count] : Owned()) {
        const int* had = before.Find(itemID);
        // An id missing from `before` counts as 0, so an empty `before` yields everything owned.
        // With 5 before and 8 now the entry is 3; from 8 down to 5 gives -3, and the item is left
        // out.
        if (const int more = count - (had ? *had : 0); more > 0) gained.emplace_back(RewardType::Item, itemID, more);
    }
    return gained;
}

void Show(const std::vector<RewardItem>& rewards) {
    GameObject* board = Templates::Instantiate("Common/CommonRwdTip", GameObject::FindInScenes("Canvas"));
    if (!board) throw std::runtime_error("no board to show it on");
    auto& tip = board->Need<CommonRwdTip>();
    tip.InitData();
    tip.ReSetContent(rewards, {});
    // The board is made for this one showing, so it is destroyed when its closing animation
    // reports back.
    tip.AddListenerAfterBackAnime(board, [board] { board->Destroy(); });
    tip.PlayInAnime();
}

void Buy(const std::string& product) {
    const auto* store = FindTable<StoreLoader>();
    const BaseShopItemInfo* item = store ? store->GetBaseShopItem(product) : nullptr;
    if (!item) throw std::runtime_error("the store has no such product");
    // The SDK's product id is the table's id with a prefix: 202 becomes consume_202.
    GameSDKManager::GetInstance().ReqBuyItem({PayType::Wechat, "consume_" + product, {item->cost, item->GetDescribe()}, "steps"}, &GameManager::GetInstance(), [](const Json&) {});
}

void WatchAdvert(const std::string&) {
    const auto watched = [](const Json& answer) {
        // A result below 1 ends the matter here, and no ticket is asked for.
        if (answer["result"].i32() < 1) return;
        auto& others = Data<OthersPlayerData>();
        others.ReqWatchADSToGetTicket(&others, [](const Json& reply) { Show(RewardItemConfig::GetRwdList(reply["rewardList"])); });
    };
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::CollectGameTicket, &GameManager::GetInstance(), watched, false);
}
}  // namespace

void AddStoreSteps() {
    const auto add = [](const char* verb, void (*step)(const std::string& argument)) {
        Steps::Add(verb, [step](const std::string& argument) {
            // Checked at each call and not at registration, because the login can come and go in
            // between.
            if (!SceneManager::Current() || !GameKbeManager::GetInstance().IsConnected()) throw std::runtime_error("nobody is logged in");
            step(argument);
        });
    };
    add("owned", [](const std::string&) { Show(Gained({})); });
    add("buy", Buy);
    add("advert", WatchAdvert);
}
