/*
 * Weighs a recipe's table entry against the player's bag, known recipes and hotel level, and
 * starts the trades that follow from it. Unlocking and raising first pass a check whose state 1
 * lets them go on; then Purchase gets the price in gold together with a function that makes the
 * request. Cooking has no price in gold, so its request goes straight to the player's data.
 */
#include "game/kitchen/KitchenManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/guests/CustomLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/Purchase.h"
#include "game/kitchen/KitchPlayerData.h"

namespace {
// True means refused, with or without a `fail` to tell; the caller must then return before it
// touches the recipe.
bool Refuse(int state, const ReplyCall& fail) {
    if (state != 1 && fail) fail(Json::object({{"state", state}}));
    return state != 1;
}
}  // namespace

// An unknown dish can't be cooked, while one with an empty ingredient list can.
bool KitchenManager::CheckCookItem(const std::string& itemID) {
    const auto& bag = Data<ItemPlayerData>();
    const FoodProductItem* dish = Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID);
    return dish && std::all_of(dish->itemList.begin(), dish->itemList.end(), [&](const CookItem& need) { return bag.GetItemAmount(need.itemID) >= need.itemNum; });
}
bool KitchenManager::CheckItemMax(const std::string& itemID) { return Table<AdvBonusLoader>().CheckItemMax(itemID); }
// False for a recipe the player doesn't know, which is why CheckLevelUp asks for that first.
bool KitchenManager::isMaxLevel(const std::string& itemID) {
    const KitchenItemData* recipe = Data<KitchPlayerData>().GetKitchenItemData(itemID);
    const int hotel = Data<HotelLevelPlayerData>().currentLevel;
    return recipe && recipe->itemLevel >= Table<HotelLevelLoader>().GetRule(hotel).maxCookLevel;
}
// Tries the hotel levels upwards from 0 and takes the first that allows more than the recipe has.
// If levels 0, 1, 2 allow 2, 3, 5, a recipe at 3 gets 2, since an equal limit gives no room to
// rise.
int KitchenManager::NextHotelLevelFor(int recipeLevel) {
    for (int hotel = 0; hotel <= Table<HotelLevelLoader>().GetLastLevel(); ++hotel)
        if (Table<HotelLevelLoader>().GetRule(hotel).maxCookLevel > recipeLevel) return hotel;
    return -1;
}
bool KitchenManager::CheckAllUnlock() {
    const AdvBonusLoader::Items& dishes = *Table<AdvBonusLoader>().GetItemDic(ItemType::FoodProduct);
    return std::all_of(dishes.begin(), dishes.end(), [](const auto& dish) { return Data<KitchPlayerData>().GetKitchenItemData(dish.second->itemID) != nullptr; });
}

int KitchenManager::CheckUnlock(const std::string& itemID) { return Data<KitchPlayerData>().GetKitchenItemData(itemID) ? -1 : 1; }
int KitchenManager::CheckLevelUp(const std::string& itemID) { return !Data<KitchPlayerData>().GetKitchenItemData(itemID) ? -1 : isMaxLevel(itemID) ? -2 : 1; }

// The price grows with the present level: base 100 and 50 a level make 250 at level 3. It is 0
// where the recipe or its dish is unknown.
int KitchenManager::GetLevelUpCost(const std::string& itemID) {
    const KitchenItemData* recipe = Data<KitchPlayerData>().GetKitchenItemData(itemID);
    const FoodProductItem* dish = Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID);
    return recipe && dish ? dish->baseCost + recipe->itemLevel * dish->levelUpCost : 0;
}
bool KitchenManager::IsWantedBy(int customType, const std::string& itemID) {
    const CustomData* guest = CustomLoader::Find(customType);
    return guest && guest->IsLikeItem(itemID);
}
bool KitchenManager::IsWantedToday(const std::string& itemID) {
    const CustomerMix& today = Data<DailyEventPlayerData>().today;
    return IsWantedBy(today.mainCustom, itemID) || IsWantedBy(today.subCustom, itemID);
}

void KitchenManager::UnlockKitchenItemData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const FoodProductItem* dish = Table<AdvBonusLoader>().getFoodProductInfoByRefId(itemID);
    // A dish that isn't in the table is refused with -1 here, so the price below can be read from
    // it.
    if (Refuse(dish ? CheckUnlock(itemID) : -1, fail)) return;
    // The function borrows this call's parameters and moves the callbacks out of them, so it can
    // run once, and not after this call has returned.
    Purchase({CurrencyKind::Gold, dish->baseCost}, owner, [&] {
        return ItemPlayerData::Entries{Data<KitchPlayerData>().ReqUnlockItemData(itemID, owner, std::move(success), std::move(fail), true)};
    });
}
void KitchenManager::LevelUpKitchenData(const std::string& itemID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // The check comes before the price, which would be 0 for an unknown recipe.
    if (Refuse(CheckLevelUp(itemID), fail)) return;
    Purchase({CurrencyKind::Gold, GetLevelUpCost(itemID)}, owner, [&] {
        return ItemPlayerData::Entries{Data<KitchPlayerData>().ReqLevelUpItemData(itemID, owner, std::move(success), std::move(fail), true)};
    });
}
void KitchenManager::CompoundItem(const std::string& itemID, int num, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (Refuse(Data<KitchPlayerData>().GetKitchenItemData(itemID) ? 1 : -1, fail)) return;
    Data<KitchPlayerData>().ReqCompoundItemData(itemID, num, owner, std::move(success), std::move(fail));
}
