/*
 * Hooks the store into the rest of the game through one call. It installs the tables and the
 * player data, fills the function slots that the SDK, the common tables, the item menu and the
 * entry queue offer, and registers the components by name. The hooks capture nothing and look up
 * tables and data when they are called, so none of that has to be loaded while this runs.
 */
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/items/CommonUseItemMenu.h"
#include "game/messages/EntryQueue.h"
#include "game/store/AccruingProcessMenu.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/FurnSuitOffer.h"
#include "game/store/GiftLoader.h"
#include "game/store/QuickStoreMenus.h"
#include "game/store/StorePlayerData.h"
#include "game/store/StoreSteps.h"
#include "game/store/SubscribeMenus.h"
#include "game/store/TimeGiftStoreMenu.h"
#include "game/store/ZerEvoBuildStoreMenu.h"
#include "game/store/barter/BarterMenus.h"
#include "game/store/barter/BarterPlayerData.h"
#include "game/store/menu/NewStoreMenu.h"
#include "game/store/menu/StoreCells.h"
#include "game/store/menu/StorePages.h"
#include "game/store/menu/StoreTabs.h"
#include "game/tables/CommonDataLoader.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

void InstallStore() {
    GameDataManager::Install<StoreLoader>();
    GameDataManager::Install<GiftLoader>();
    GameDataManager::Install<BarterLoader>();
    GameDataManager::Install<SubcribeShopLoader>();
    PlayerDataManager::Install<StorePlayerData>();
    PlayerDataManager::Install<BarterPlayerData>();
    GameManager::Install<TimeGiftManager>();
    // Reads the table at each call, so prices from a later load get through as well.
    GameSDKManager::productPrices = [] { return Table<StoreLoader>().ProductPrices(); };
    // FindData comes first because the question may be put before the player's data exists; the
    // answer is then no. With data, anything left above 0 counts as a card.
    CommonDataLoader::hasMonthCard = [] { return FindData<StorePlayerData>() && Data<StorePlayerData>().GetLeftSubscribeTime() > 0; };
    CommonUseItemMenu::buyRenameTicket = [](const Owner& owner) {
        // DoShow reads the item at once, so the ticket's row has to be in the store table. The
        // success call is empty: this hook has nothing of its own to do after the purchase.
        PopUp<CommonSelectPayTypeMenu>().DoShow("CommonUseItemMenu", Table<StoreLoader>().FindShopItem(Const::ID_StoreItem_RenameTicket), {owner, [](const Json&) {}});
    };
    EntryQueue::Set(EntryQueue::Step::SubscribeReward, [](const auto&) {
        // One open way is enough, be it the quick store or the full one.
        const bool isOpen = !storyHooks.isLocked(UIConstant::Func_GoQuickStore) || !storyHooks.isLocked(UIConstant::UI_Menu_NewStore);
        // The order counts: TakeCardOffer is asked only when a way is open, and the panel is
        // pushed only if it agrees. The step answers true only if all three hold.
        return isOpen && Data<StorePlayerData>().TakeCardOffer() && SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_SubscribeRwd);
    });
    // Next is handed on, so ShowDelivered has the means to let the queue go on.
    EntryQueue::Set(EntryQueue::Step::BoughtReward, [](const EntryQueue::Next& next) { return Data<StorePlayerData>().ShowDelivered(next); });
    // In each of these lines the name is spelled exactly like the class; keep the two together
    // when one is renamed.
    Templates::Register<CommonSelectPayTypeMenu>("CommonSelectPayTypeMenu");
    Templates::Register<IOSPayingMenu>("IOSPayingMenu");
    Templates::Register<NewStoreMenu>("NewStoreMenu");
    Templates::Register<Store_Tab_0>("Store_Tab_0");
    Templates::Register<Store_Tab_1>("Store_Tab_1");
    Templates::Register<Store_Tab_2>("Store_Tab_2");
    Templates::Register<Store_Tab_3>("Store_Tab_3");
    Templates::Register<Store_Tab_4>("Store_Tab_4");
    Templates::Register<Store_Tab_5>("Store_Tab_5");
    Templates::Register<Store_Tab_9>("Store_Tab_9");
    Templates::Register<StorePage>("StorePage");
    Templates::Register<Store_Page_5_Base>("Store_Page_5_Base");
    Templates::Register<StoreItem_1>("StoreItem_1");
    Templates::Register<StoreItem_2>("StoreItem_2");
    Templates::Register<StoreItem_5>("StoreItem_5");
    Templates::Register<StoreBuyItemMenu>("StoreBuyItemMenu");
    Templates::Register<SubscribeRewardUpdater>("SubscribeRewardUpdater");
    Templates::Register<SubscribeRedeemShopJumper>("SubscribeRedeemShopJumper");
    Templates::Register<FunctionItemGO>("FunctionItemGO");
    Templates::Register<SubscribeRwdMenu>("SubscribeRwdMenu");
    Templates::Register<SubscribeUnlockMenu>("SubscribeUnlockMenu");
    Templates::Register<QuickSubscribeStoreMenu>("QuickSubscribeStoreMenu");
    Templates::Register<QuickStoreMenu>("QuickStoreMenu");
    Templates::Register<GetAdTicketMenu>("GetAdTicketMenu");
    Templates::Register<TimeGiftStoreMenu>("TimeGiftStoreMenu");
    Templates::Register<AccruingProcessMenu>("AccruingProcessMenu");
    Templates::Register<FurnSuitOffer>("FurnSuitOffer");
    Templates::Register<ZerEvoBuildStoreMenu>("ZerEvoBuildStoreMenu");
    Templates::Register<BarterMenu>("BarterMenu");
    Templates::Register<BarterCards>("BarterCards");
    Templates::Register<RozuzShopMenu>("RozuzShopMenu");
    Templates::Register<SubscribeRedeemBoard>("SubscribeRedeemBoard");
    // Samples are functions, so the Args and their rewards are built when asked for and not during
    // the install. The key names the panel, and the values must have the types and the order which
    // that panel reads.
    Steps::Sample("Barter/BarterMenu", [] { return Args{BarterMenuConfig{"31", "1_10"}}; });
    Steps::Sample("SubscribeUnlockMenu", [] { return Args{"3", std::vector{RewardItem(RewardType::Item, "2_2", 300), RewardItem(RewardType::Item, "18_3", 1)}}; });
    AddStoreSteps();
}
