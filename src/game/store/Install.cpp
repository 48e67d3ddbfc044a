#include "core/GameManager.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/hotel/EntryQueue.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/GiftLoader.h"
#include "game/store/StorePlayerData.h"
#include "game/store/StoreSteps.h"
#include "game/store/barter/BarterPlayerData.h"
#include "sdk/GameSDKManager.h"

void InstallStore() {
    GameDataManager::Install<StoreLoader>();
    GameDataManager::Install<GiftLoader>();
    GameDataManager::Install<BarterLoader>();
    GameDataManager::Install<SubcribeShopLoader>();
    PlayerDataManager::Install<StorePlayerData>();
    PlayerDataManager::Install<BarterPlayerData>();
    GameManager::Install<TimeGiftManager>(BaseManagerKind::TimeGift);
    GameSDKManager::productPrices = [] { return Table<StoreLoader>().ProductPrices(); };
    EntryQueue::Set(EntryQueue::Step::BoughtReward, [](const EntryQueue::Next& next) { return Data<StorePlayerData>().ShowDelivered(next); });
    Templates::Register<CommonSelectPayTypeMenu>("CommonSelectPayTypeMenu");
    Templates::Register<IOSPayingMenu>("IOSPayingMenu");
    AddStoreSteps();
}
