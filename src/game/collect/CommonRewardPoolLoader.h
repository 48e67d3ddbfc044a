// What the cats on the map bring along from a won level: by what they are best at together, and how good they are. And the shops whose goods
// are won in games.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/activity/shop/CommonRewardPoolRef.h"
#include "game/items/RewardItem.h"

struct CommonLevelRewardPoolRef {                        // rewards with their weights
    struct Entry {
        std::vector<RewardItem> rewardItems;
        float weight = 0;
    };
    std::vector<Entry> commonLevelRewardPoolDataList;
    int ticketCount = 0;                                 // of certain cats' own: tickets a draw
    std::vector<RewardItem> GetRandomRewardItem() const;
    std::vector<RewardItem> GetAllRewardItems() const;   // each once
};

class CommonRewardPoolLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CommonRewardPool;
    static constexpr int properties = 4;                 // charm, strength, agility, intellect
    struct TeamStrength {
        int type = properties - 1, sum = 0;
    };
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // `levelCats`: 0 for an empty seat.
    static TeamStrength StrengthOf(const std::vector<int>& levelCats);
    std::vector<RewardItem> DropCommonLevelItem(const std::vector<int>& levelCats, int enterTicketCount) const;
    std::vector<RewardItem> DropAllCommonLevelItem(const std::vector<int>& levelCats) const;

    const CommonRewardPoolRef* GetCommonRewardPoolRef(int rewardPoolId) const;  // null, and the player is told: there is none
    const CommonRewardPoolRef* FindPool(int rewardPoolId) const;                // without a word

private:
    std::map<int, CommonRewardPoolRef> allRewardPoolDic;
    const CommonLevelRewardPoolRef* PoolFor(TeamStrength strength) const;
    const CommonLevelRewardPoolRef* OwnPool(int cat) const;
    std::map<int, std::map<int, CommonLevelRewardPoolRef>> allLevelRewardPoolDic;  // by property, then up to which sum
    std::map<int, std::shared_ptr<const CommonLevelRewardPoolRef>> allSpecialLevelRewardPoolDic;  // by cat
};
