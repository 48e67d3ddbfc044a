// The orders in which lists are shown. Cats that are equal in what a list is sorted by go by rarity, the rarest first, then by id.
#pragma once
#include <functional>
#include <string>
#include <vector>

namespace GameSortUtil {
// The lowest first; reversed: the highest.
void SortCatByRarity(std::vector<int>& cats, bool isReverse);
void SortCatByCLevel(std::vector<int>& cats, bool isReverse);            // closeness
void SortCatByStar(std::vector<int>& cats, bool isReverse);
void SortCatByAEValue(std::vector<int>& cats, int idx_AEValue, bool isReverse);  // 0 to 3: charm, strength, agility, wisdom; 4: stamina
void SortCatByBalanceValue(std::vector<int>& cats, const std::string& reqAEValue, bool isReverse);  // "A#E": the mean of those
void SortCatByInteract(std::vector<int>& cats, bool isReverse);          // touched today, then brushed
void SortCatByExtroversionValue(std::vector<int>& cats, bool isReverse);
void SortCatByGroup(std::vector<int>& cats, const std::function<int(int catId)>& groupOf);  // the lowest first; within one they stay as they were
void SortFurnitureByPrice(std::vector<std::string>& furniture, bool isReverse);  // by the kind of money; within a kind the cheapest first
void SortRcpByLevelAndType(std::vector<int>& dishes, bool isReverse);    // by rarity; within one by kind
}  // namespace GameSortUtil
