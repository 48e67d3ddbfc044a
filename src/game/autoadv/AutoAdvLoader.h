// Ten cities that send something home: what each gives, what it asks of a team, and what the badges from there buy.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

struct RewardItem_AutoAdv {
    std::string itemId;
    int baseNum = 0, exMaxNum = 0, weight = 0;           // at least so many; at most so many more
};
struct AutoAdvCityRef {
    std::string refId, name, resId;
    int atkType = 0;                                     // what counts there: 0 to 3 an attribute, 4 the energy
    std::vector<RewardItem_AutoAdv> rwdPool;
};
struct AutoAdvTeamRef {
    std::string refId;
    int catNum = 0;
    std::int64_t time_s = 0;
    std::vector<RewardItem> cost;
};
struct AutoAdvExchangeItemRef {
    std::string refId, describe;
    int maxBuyNum = 0, showIndex = 0;                    // -1: as often as one likes
    std::vector<RewardItem> cost, rewardList;
};
struct AutoAdvExchangeActivityRef {
    std::string refId, describe;
    std::int64_t start = 0, end = 0;
    OrderedMap<std::string, AutoAdvExchangeItemRef> xRwdData;
};

class AutoAdvLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::AutoAdv;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const OrderedMap<std::string, AutoAdvCityRef>& Cities() const { return cities; }
    const AutoAdvCityRef* GetCityInfo(const std::string& cityId) const { return cities.Find(cityId); }
    int GetCityAtkType(const std::string& cityId) const;
    const AutoAdvTeamRef& Team() const { return team; }  // one kind of team goes everywhere
    const AutoAdvExchangeActivityRef* GetExchange(const std::string& activityId) const { return exchanges.Find(activityId); }
    std::string ExchangeAt(std::int64_t moment) const;   // empty: none

    // --- what a team is worth there ---
    int GetTotleValue(const std::vector<int>& cats, const std::string& cityId) const;
    int GetAtkReq(const std::string& cityId) const;
    int GetsuccessAtkReq(const std::string& cityId) const;  // a great success is certain from here on
    int GetSuccessRate(int value, int required) const;      // in percent
    int GetDefaultTeamCost() const { return team.cost.empty() ? 0 : team.cost.front().rewardItemNum; }

private:
    struct Step {
        int atkValueRatio = 0, successRate = 0;
    };
    OrderedMap<std::string, AutoAdvCityRef> cities;
    std::map<int, Step> steps;
    AutoAdvTeamRef team;
    OrderedMap<std::string, AutoAdvExchangeActivityRef> exchanges;
};
