// The cats' bowl by its levels: a larger one keeps them at the counter for longer while the player is away.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

struct CatBowLvRule {
    std::string refId, resId;
    int offlineTime = 0;                 // minutes
    std::vector<RewardItem> lvUpReq;     // empty: it is the largest
};

class OfflineBenefitsLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::OfflineBenefits;
    void LoadGameObjectData(const Json& data) override;
    std::int64_t GetMaxOfflineTime(int level) const { return rules.at(level).offlineTime * std::int64_t{60}; }  // throws without such a level
    const std::vector<RewardItem>& GetCatBowLvUpReq(int level) const { return rules.at(level).lvUpReq; }

private:
    std::map<int, CatBowLvRule> rules;
};
