// The draws themselves, apart from whoever pays for them.
#pragma once
#include <string>
#include <vector>

namespace Lotteries {
// Draws since somebody of that rarity came.
struct CatCounts {
    int s = 0, r = 0;
};
int DrawCat(const std::string& activityId, CatCounts& counts);     // a better cat doesn't end the wait for a lesser one

// Draws left until a piece of that rarity is sure.
struct FurnitureCounts {
    static constexpr int most = 100;
    int sr = most, ssr = most;
};
std::string DrawFurniture(const std::vector<std::string>& pool, FurnitureCounts& counts);  // of those that are left; not of none
}  // namespace Lotteries
