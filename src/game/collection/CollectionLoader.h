// The book's suits of cats, and what a full one earns.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

struct SuitConfig {
    int SuitId = 0, resId = 0;                     // the second is of its picture
    std::string name;
    std::vector<int> catsData;                     // five
    std::vector<RewardItem> rwdList;               // the first one's picture stands on the suit's page
    explicit SuitConfig(const Json& row);
};

struct MissionConfig {                             // the same three for every suit
    std::string refId, describe;
    std::vector<RewardItem> awdData;
    explicit MissionConfig(const Json& row);
};

class CollectionLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Collection;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const OrderedMap<int, SuitConfig>& GetSuitData() const { return suits; }
    const SuitConfig* GetHotelPageInfo(int suitId) const { return suits.Find(suitId); }
    const MissionConfig* GetMissionConfig(int index) const { return mission.Find("1_" + std::to_string(index + 1)); }

private:
    OrderedMap<int, SuitConfig> suits;
    OrderedMap<std::string, MissionConfig> mission;
};
