// The prizes for all that a player has ever paid, and the steps in which a purchase is shown to bring them nearer.
#pragma once
#include <string>
#include <vector>

#include "game/items/RewardItem.h"

struct RewardTier;

struct AccruingAmountsData {                             // "120#1"
    int accruing = 0;                                    // yuan
    int currentIndex = 0;                                // prizes taken: the place of the first that isn't
    explicit AccruingAmountsData(const std::string& record);
};

struct AccruingProcessShowConfig {
    enum ShowType { Waiting = 0, Running = 1, Reached = 2, End = 4 };  // reached before; not yet; by this purchase; none is left
    ShowType showType{};
    int max_Progress = 1, now_Progress = 1, old_Progress = 1;  // from the prize before
    std::vector<RewardItem> targetAwd, awd;              // what it is about, and what is opened
    int rwdStart = 0, rwdEnd = -1;                       // their places among all that the show opens
    bool IsReached() const { return now_Progress == max_Progress && !awd.empty(); }
};

// `paid`: in the purchase that is shown.
std::vector<AccruingProcessShowConfig> AccruingSteps(const std::vector<RewardTier>& tiers, const AccruingAmountsData& data, int paid);
