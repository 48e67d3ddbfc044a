/*
 * Registers the managers, table loaders, player data and screen templates around guests and their
 * counter, each under its type or a template name. InstallGuests does this in one pass. It also
 * hands the entry queue its step for the offline benefits, which runs later and reads the state of
 * the ShoppingManager: it may collect the benefits at once, and opens the menu if the flag is
 * still up. Three menus that read arguments on entering get sample arguments here, in the order in
 * which their DoOnEntering reads them.
 */
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/guests/CustomCollectionMenu.h"
#include "game/guests/CustomLoader.h"
#include "game/guests/CustomManager.h"
#include "game/guests/CustomMiniGame.h"
#include "game/guests/CustomPlayerData.h"
#include "game/guests/CustomerInviteMenu.h"
#include "game/guests/CustomerOrderMenu.h"
#include "game/guests/CustomerQueueManager.h"
#include "game/guests/GuestManager.h"
#include "game/guests/GuestPlayerData.h"
#include "game/guests/MyAnimation.h"
#include "game/guests/NewCustomMenu.h"
#include "game/guests/OfflineBenefitsLoader.h"
#include "game/guests/OfflineBenefitsMenu.h"
#include "game/guests/PromotionActivityCountMenu.h"
#include "game/guests/PromotionActivityPlayerData.h"
#include "game/guests/SellingCountMenu.h"
#include "game/guests/ShoppingManager.h"
#include "game/guests/ShoppingMenu.h"
#include "game/guests/ShoppingPlayerData.h"
#include "game/guests/StreetCat.h"
#include "game/messages/EntryQueue.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

namespace {
bool ShowOfflineBenefits() {
    auto* shop = FindManager<ShoppingManager>();
    if (shop->NeedShowOfflineBenefitsMenu && storyHooks.isLocked("ShoppingMenu")) shop->ReceiveOfflineBenefits();  // the player knows of no counter yet
    // The flag is read again here, after the line above may have collected the benefits. The
    // exchange lowers it in the same step, so a later call opens no second panel unless the flag
    // is raised anew. When it was down, && skips the push and the step reports false.
    return std::exchange(shop->NeedShowOfflineBenefitsMenu, false) && SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_OffLineBenefits);
}
}  // namespace

void InstallGuests() {
    Templates::Register<MyAnimation>("MyAnimation");
    GameManager::Install<CustomManager>();
    GameDataManager::Install<CustomLoader>();
    GameDataManager::Install<OfflineBenefitsLoader>();
    PlayerDataManager::Install<CustomPlayerData>();
    PlayerDataManager::Install<GuestPlayerData>();
    EntryQueue::Set(EntryQueue::Step::OfflineBenefits, [](const auto&) { return ShowOfflineBenefits(); });
    Templates::Register<CustomerQueueManager>("CustomerQueueManager");
    Templates::Register<StreetQueueCustomer>("StreetQueueCustomer");
    Templates::Register<StreetView>("StreetView");
    Templates::Register<StreetCat>("StreetCat");
    PlayerDataManager::Install<ShoppingPlayerData>();
    GameManager::Install<ShoppingManager>();
    Templates::Register<ShoppingMenu>("ShoppingMenu");
    GameManager::Install<GuestManager>();
    Templates::Register<CustomerOrderMenu>("CustomerOrderMenu");
    Templates::Register<CustomerInviteMenu>("CustomerInviteMenu");
    Templates::Register<CustomMiniGame>("CustomMiniGame");
    Templates::Register<SellingCountMenu>("SellingCountMenu");
    Templates::Register<CustomCollectionMenu>("CustomCollectionMenu");
    Templates::Register<NewCustomMenu>("NewCustomMenu");
    Templates::Register<UnlockNewGuestMenu>("UnlockNewGuestMenu");
    // First the EnterType, then the number of the guest. Collect also shows the left page with the
    // arrows.
    Steps::Sample("NewCustomMenu", [] { return Args{static_cast<int>(NewCustomMenu::Collect), 1}; });
    Steps::Sample("UnlockNewGuestMenu", [] { return Args{1}; });
    Templates::Register<OfflineBenefitsMenu>("OfflineBenefitsMenu");
    PlayerDataManager::Install<PromotionActivityPlayerData>();
    Templates::Register<PromotionTip>("PromotionTip");
    Templates::Register<PromotionActivityCountMenu>("PromotionActivityCountMenu");
    // The second argument, the call made on closing, is left out; the menu then puts an empty
    // OwnedCall in its place.
    Steps::Sample("PromotionActivityCountMenu", [] {
        PromotionTakings takings;
        // The first pair is written out because it fixes the element type for the whole list. The
        // goods add up to 595 and the tips to 105, so the board shows 700; the two cats leave the
        // third tip row hidden.
        for (const auto& [item, gold] : {std::pair{"8_1", 180}, {"8_4", 320}, {"8_5", 95}}) takings.ProductDic.Set(item, gold);
        for (const auto& [cat, gold] : {std::pair{1, 60}, {2, 45}}) takings.TipDic.Set(cat, gold);
        takings.CommentDic = {{2, "我太喜欢这里的商品了"}, {6, "团子真是太可爱了！"}, {20, "我喜欢这家旅馆的装修"}};
        return Args{takings};
    });
}
