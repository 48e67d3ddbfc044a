/*
 * Hooks the item module into the rest of the game: it registers the templates under their names,
 * installs the item table, the ticket refill and the player's currency and item data, and tells
 * the ad module how a skip ticket is offered and spent. It also adds a step and sample arguments
 * with which some of the menus can be opened on their own. The hooks and samples are lambdas, so
 * they look up player data when they are called, not while this runs.
 */
#include "core/Const.h"
#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/AutoRestoreManager.h"
#include "game/items/CommonAniMenu.h"
#include "game/items/CommonBuyItem.h"
#include "game/items/CommonCostConfirmMenu.h"
#include "game/items/CommonItemAniTip.h"
#include "game/items/CommonMoneyAnitip.h"
#include "game/items/CommonRwdTip.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/items/Crystal2SnapperManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemBagMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/Purchase.h"
#include "game/items/menus/CommonItemInfo.h"
#include "game/items/menus/CommonShowRewardMenuItem.h"
#include "game/items/menus/Crystal2SnapperMenu.h"
#include "game/items/menus/CurrencyInfoBar.h"
#include "game/items/menus/ItemAmountUpdater.h"
#include "game/items/menus/RewardItemGO.h"
#include "game/items/menus/TicketRestoreBar.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"

void InstallItems() {
    // The names are plain strings that don't follow the classes: renaming a class leaves its
    // string as it was, and whoever looks a template up needs the string.
    Templates::Register<CommonRwdTip>("CommonRwdTip");
    Templates::Register<CommonMoneyAnitip>("CommonMoneyAnitip");
    Templates::Register<CommonAniMenu>("CommonAniMenu");
    Templates::Register<CommonShowRewardMenu>("CommonShowRewardMenu");
    Templates::Register<CommonShowRewardMenuItem>("CommonShowRewardMenuItem");
    Templates::Register<CommonShowReward_PersonalDecorationItem>("CommonShowReward_PersonalDecorationItem");
    Templates::Register<CommonUseItemMenu>("CommonUseItemMenu");
    Templates::Register<CommonItemAniTip>("CommonItemAniTip");
    Templates::Register<CommonItemInfoView>("CommonItemInfoView");
    Templates::Register<CommonItemInfoMini>("CommonItemInfoMini");
    Templates::Register<CommonBuyItem>("CommonBuyItem");
    Templates::Register<CommonCostConfirmMenu>("CommonCostConfirmMenu");
    // Fitting() looks up the limits of rewards in this table.
    GameDataManager::Install<AdvBonusLoader>();
    Templates::Register<RewardItemGO>("RewardItemGO");
    Templates::Register<ItemAmountUpdater>("ItemAmountUpdater");
    Templates::Register<CurrencyInfoBar>("CurrencyInfoBar");
    Templates::Register<TicketRestoreBar>("TicketRestoreBar");
    Templates::Register<ItemBagMenu>("ItemBagMenu");
    Templates::Register<Crystal2SnapperMenu>("Crystal2SnapperMenu");
    Templates::Register<CrystalNotEnoughMenu>("CrystalNotEnoughMenu");
    // True means that the menu is up and now holds both callbacks. False means that there is no
    // item data yet or no ticket; then neither callback has been taken, and the caller has to go
    // on by itself.
    GameSDKManager::skipTicket.ask = [](const Owner& owner, GameSDKManager::Call use, GameSDKManager::Call watch) {
        const auto* bag = FindData<ItemPlayerData>();
        if (!bag || !bag->IsHaveItem(Const::SkipAdTicketId)) return false;
        PopUp<CommonUseItemMenu>().DoShow(Const::SkipAdTicketId, owner, std::move(use), std::move(watch));
        return true;
    };
    // The ticket is paid through Purchase(), and the function passed to it yields what the ticket
    // buys: the requests that earn() makes.
    GameSDKManager::skipTicket.use = [](const GameSDKManager::Call& earn) {
        Purchase(Const::SkipAdTicketId, 1, ItemUsage::SkipAds, &Data<ItemPlayerData>(), [&earn] {
            GameKbeManager& session = GameKbeManager::GetInstance();
            // The key is taken before earn() runs, so that it marks where its requests begin.
            const int first = session.Keys().GetKey();
            // Held until the function returns, which is after GatheredSince() has been evaluated;
            // the requests are thus still together when they are collected.
            const Lock::Hold together = session.Together();
            earn();
            return session.GatheredSince(first);
        });
    };
    // CurrencyPlayerData::InitOver() looks for this manager to begin the refill, and does nothing
    // if it isn't there.
    GameManager::Install<AutoRestoreManager>();
    PlayerDataManager::Install<CurrencyPlayerData>();
    PlayerDataManager::Install<ItemPlayerData>();
    Steps::Add("exchange", [](const std::string& price) {  // as if something cost so much snapper
        // std::stoi throws when the text doesn't begin with a number, so the step needs one, such
        // as "40".
        Crystal2SnapperManager::CheckUseSnapper(std::stoi(price), &GameManager::GetInstance(), nullptr, nullptr);
    });
    Steps::Sample("Store/Crystal2SnapperMenu", [] { return Args{40}; });
    Steps::Sample("Store/CrystalNotEnoughMenu", [] { return Args{10}; });
    // "5_12" is an item id as Item builds it, type 5 and number 12. A sample must name an item
    // that the catalogue has.
    Steps::Sample("CommonItemInfoView", [] { return Args{std::string("5_12")}; });
    Steps::Sample("CommonItemInfoMini", [] { return Args{RewardItem("1#5_12#3")}; });
    Steps::Sample("CommonCostConfirmMenu", [] { return Args{RewardItem("1#2_2#30"), std::string("解锁畅游卡")}; });
}
