#include "core/Steps.h"
#include "engine/Template.h"
#include "game/Features.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemAmountUpdater.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItemGO.h"

void InstallItems() {
    GameDataManager::Install<AdvBonusLoader>(LoaderType::AdvBonus);
    Templates::Register<RewardItemGO>("RewardItemGO");
    Templates::Register<ItemAmountUpdater>("ItemAmountUpdater");
    PlayerDataManager::Install<CurrencyPlayerData>(PlayerDataKind::Currency);
    PlayerDataManager::Install<ItemPlayerData>(PlayerDataKind::Items);
    Steps::Sample("CommonItemInfoView", [] { return Args{std::string("5_12")}; });
    Steps::Sample("CommonItemInfoMini", [] { return Args{RewardItem("1#5_12#3")}; });
    Steps::Sample("CommonCostConfirmMenu", [] { return Args{RewardItem("1#2_2#30"), std::string("解锁畅游卡")}; });
}
