// The table of achievements: each is a line of stages, with the count that each stage needs. A stage is named by its line and its
// number from 1: "11_2".
#pragma once
#include <map>
#include <string>

#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

enum class AchievementType : int { All = 0, Level = 1, Collect = 2, Develop = 3 };

struct AchievementData {
    std::string describe;
    int index = 0, processNum = 0;
};
using AchievementItem = std::map<int, AchievementData>;  // a line's stages, by their number

class AchievementLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Achievement;
    void LoadGameObjectData(const Json& data) override;
    const OrderedMap<int, AchievementItem>& Lines(AchievementType type) const { return baseAchievementItemDic.at(type); }
    const AchievementData* GetAchievementData(AchievementType type, const std::string& refID) const;     // null: there is no such stage
    std::string GetAchievementDataDescribe(AchievementType type, const std::string& refID) const;        // the first stage's where it has none
    bool CheckAchievementComplete(AchievementType type, const std::string& refID, int progress) const;   // false beyond the last stage

private:
    std::map<AchievementType, OrderedMap<int, AchievementItem>> baseAchievementItemDic;
};
