#include "game/kitchen/KitchenManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CustomLoader.h"
#include "game/hotel/HotelLevelPlayerData.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/Purchase.h"
#include "game/kitchen/KitchPlayerData.h"

namespace {
KitchPlayerData& Kitchen() { return *GameManager::GetPlayerData<KitchPlayerData>(PlayerDataKind::Kitchen); }
const AdvBonusLoader& Catalogue() { return *GameManager::GetLoader<AdvBonusLoader>(LoaderType::AdvBonus); }

bool Refuse(int state, const ReplyCall& fail) {
    if (state != 1 && fail) fail(Json::object({{"state", state}}));
    return state != 1;
}
}  // namespace

bool KitchenManager::CheckCookItem(const std::string& itemID) {
    const auto* bag = GameManager::GetPlayerData<ItemPlayerData>(PlayerDataKind::Items);
    const FoodProductItem* dish = Catalogue().getFoodProductInfoByRefId(itemID);
    return dish && std::all_of(dish->itemList.begin(), dish->itemList.end(), [&](const CookItem& need) { return bag->GetItemAmount(need.itemID) >= need.itemNum; });
}
bool KitchenManager::CheckItemMax(const std::string& itemID) { return Catalogue().CheckItemMax(itemID); }
bool KitchenManager::isMaxLevel(const std::string& itemID) {
    const KitchenItemData* recipe = Kitchen().GetKitchenItemData(itemID);
    const int hotel = GameManager::GetPlayerData<HotelLevelPlayerData>(PlayerDataKind::HotelLevel)->currentLevel;
    return recipe && recipe->itemLevel >= GameManager::GetLoader<HotelLevelLoader>(LoaderType::HotelLevel)->GetRule(hotel).maxCookLevel;
}
bool KitchenManager::CheckAllUnlock() {
    const AdvBonusLoader::Items& dishes = *Catalogue().GetItemDic(ItemType::FoodProduct);
    return std::all_of(dishes.begin(), dishes.end(), [](const auto& dish) { return Kitchen().GetKitchenItemData(dish.second->itemID) != nullptr; });
}

int KitchenManager::CheckUnlock(const std::string& itemID) { return Kitchen().GetKitchenItemData(itemID) ? -1 : 1; }
int KitchenManager::CheckLevelUp(const std::string& itemID) { return !Kitchen().GetKitchenItemData(itemID) ? -1 : isMaxLevel(itemID) ? -2 : 1; }

int KitchenManager::GetLevelUpCost(const std::string& itemID) {
    const KitchenItemData* recipe = Kitchen().GetKitchenItemData(itemID);
    const FoodProductItem* dish = Catalogue().getFoodProductInfoByRefId(itemID);
    return recipe && dish ? dish->baseCost + recipe->itemLevel * dish->levelUpCost : 0;
}
bool KitchenManager::IsWantedBy(int customType, const std::string& itemID) {
    const CustomData* guest = CustomLoader::Find(customType);
    return guest && guest->IsLikeItem(itemID);
}
bool KitchenManager::IsWantedToday(const std::string& itemID) {
    const CustomerMix& today = GameManager::GetPlayerData<DailyEventPlayerData>(PlayerDataKind::DailyEvent)->today;
    return IsWantedBy(today.mainCustom, itemID) || IsWantedBy(today.subCustom, itemID);
}

void KitchenManager::UnlockKitchenItemData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const FoodProductItem* dish = Catalogue().getFoodProductInfoByRefId(itemID);
    if (Refuse(dish ? CheckUnlock(itemID) : -1, fail)) return;
    Purchase({CurrencyKind::Gold, dish->baseCost}, owner, [&] {
        return ItemPlayerData::Entries{Kitchen().ReqUnlockItemData(itemID, owner, std::move(success), std::move(fail), true)};
    });
}
void KitchenManager::LevelUpKitchenData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (Refuse(CheckLevelUp(itemID), fail)) return;
    Purchase({CurrencyKind::Gold, GetLevelUpCost(itemID)}, owner, [&] {
        return ItemPlayerData::Entries{Kitchen().ReqLevelUpItemData(itemID, owner, std::move(success), std::move(fail), true)};
    });
}
void KitchenManager::CompoundItem(const std::string& itemID, int num, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (Refuse(Kitchen().GetKitchenItemData(itemID) ? 1 : -1, fail)) return;
    Kitchen().ReqCompoundItemData(itemID, num, owner, std::move(success), std::move(fail));
}
