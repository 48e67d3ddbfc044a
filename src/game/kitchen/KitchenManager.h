// The rules of the kitchen. Screens pay for a recipe, or for its next level, before they ask for it here.
#pragma once
#include <string>

#include "net/GameKbeManager.h"

namespace KitchenManager {
bool CheckCookItem(const std::string& itemID);      // the bag holds what one dish needs
bool CheckItemMax(const std::string& itemID);       // it holds no more of that dish
inline bool CheckCanCompound(const std::string& itemID) { return CheckCookItem(itemID) && !CheckItemMax(itemID); }
bool isMaxLevel(const std::string& itemID);         // as high as the hotel's level allows
bool CheckAllUnlock();

// Why a recipe can't be unlocked or raised: 1 it can, -1 it is known already or not yet, -2 it is as high as can be.
int CheckUnlock(const std::string& itemID);
int CheckLevelUp(const std::string& itemID);
// What is refused here calls `fail` at once, with that state. The entry when it went into the batch.
MergetMessageData* UnlockKitchenItemData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
MergetMessageData* LevelUpKitchenData(const std::string& itemID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr, bool isMergetMessage = false);
void CompoundItem(const std::string& itemID, int num, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // cooks
}  // namespace KitchenManager
