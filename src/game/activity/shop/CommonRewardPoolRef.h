// What a shop of prizes may hold: tiles in three sizes. How many of each lie in it goes by its rank, and that by the cat that plays.
#pragma once
#include <map>
#include <vector>

#include "game/activity/TurntableActivityData.h"

enum class CommonRewardPoolType { D = 0, C = 1, B = 2, A = 3, R = 4, S = 5, SR = 6 };

struct CommonRewardPoolShopData {                // of one rank
    struct Share {                               // "4#2.5"
        int num = 0;                             // so many lie there
        float weight = 0;                        // of winning one of them
    };
    std::map<TurntableTileType, Share> shares;
    int rwdLevlNum = 0;
};

struct CommonRewardPoolRef {
    explicit CommonRewardPoolRef(const Json& row);
    int rewardPoolID = 0;
    int freeRefreshCount = 0, exRefreshCount = 0;  // a day; the second for `refreshCost` each, below 0 without end
    std::vector<int> normalCatList, specialCatList;  // the latter make the shop one rank better
    std::vector<RewardItem> refreshCost;
    std::map<TurntableTileType, std::map<int, TurntableRwdData>> allRwdDataDic;  // by index
    std::map<CommonRewardPoolType, CommonRewardPoolShopData> allShopDataDic;     // all ranks
    const TurntableRwdData* Tile(TurntableTileType size, int index) const;       // null: there is none
};
