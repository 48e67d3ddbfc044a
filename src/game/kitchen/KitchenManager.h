// The rules of the kitchen. A recipe, and each of its levels, has its price in gold: both ends of the trade come about, or neither.
#pragma once
#include <string>

#include "net/ReplyCall.h"

namespace KitchenManager {
bool CheckCookItem(const std::string& itemID);      // the bag holds what one dish needs
bool CheckItemMax(const std::string& itemID);       // it holds no more of that dish
inline bool CheckCanCompound(const std::string& itemID) { return CheckCookItem(itemID) && !CheckItemMax(itemID); }
bool isMaxLevel(const std::string& itemID);         // as high as the hotel's level allows
int NextHotelLevelFor(int recipeLevel);             // which lets a recipe rise above it; -1: none does
bool CheckAllUnlock();

// Why a recipe can't be unlocked or raised: 1 it can, -1 it is known already or not yet, -2 it is as high as can be.
int CheckUnlock(const std::string& itemID);
int CheckLevelUp(const std::string& itemID);
int GetLevelUpCost(const std::string& itemID);
bool IsWantedBy(int customType, const std::string& itemID);  // guests of that kind like it
bool IsWantedToday(const std::string& itemID);
// What is refused here costs nothing and calls `fail` at once, with that state.
void UnlockKitchenItemData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
void LevelUpKitchenData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
void CompoundItem(const std::string& itemID, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // cooks
}  // namespace KitchenManager
