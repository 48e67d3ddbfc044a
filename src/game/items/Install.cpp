#include "core/GameManager.h"
#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/AutoRestoreManager.h"
#include "game/items/Crystal2SnapperManager.h"
#include "game/items/Crystal2SnapperMenu.h"
#include "game/items/CurrencyInfoBar.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemAmountUpdater.h"
#include "game/items/ItemBagMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItemGO.h"
#include "game/items/TicketRestoreBar.h"

void InstallItems() {
    GameDataManager::Install<AdvBonusLoader>();
    Templates::Register<RewardItemGO>("RewardItemGO");
    Templates::Register<ItemAmountUpdater>("ItemAmountUpdater");
    Templates::Register<CurrencyInfoBar>("CurrencyInfoBar");
    Templates::Register<TicketRestoreBar>("TicketRestoreBar");
    Templates::Register<ItemBagMenu>("ItemBagMenu");
    Templates::Register<Crystal2SnapperMenu>("Crystal2SnapperMenu");
    Templates::Register<CrystalNotEnoughMenu>("CrystalNotEnoughMenu");
    GameManager::Install<AutoRestoreManager>(BaseManagerKind::AutoRestore);
    PlayerDataManager::Install<CurrencyPlayerData>();
    PlayerDataManager::Install<ItemPlayerData>();
    Steps::Add("exchange", [](const std::string& price) {  // as if something cost so much snapper
        Crystal2SnapperManager::CheckUseSnapper(std::stoi(price), &GameManager::GetInstance(), nullptr, nullptr);
    });
    Steps::Sample("Store/Crystal2SnapperMenu", [] { return Args{40}; });
    Steps::Sample("Store/CrystalNotEnoughMenu", [] { return Args{10}; });
    Steps::Sample("CommonItemInfoView", [] { return Args{std::string("5_12")}; });
    Steps::Sample("CommonItemInfoMini", [] { return Args{RewardItem("1#5_12#3")}; });
    Steps::Sample("CommonCostConfirmMenu", [] { return Args{RewardItem("1#2_2#30"), std::string("解锁畅游卡")}; });
}
