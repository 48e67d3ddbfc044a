// The table of achievements: each is a line of stages, with the count that each stage needs and what it pays, and the titles for those who have
// taken many of them. A stage is named by its line and its number from 1: "11_2". One beyond the last stage says that all are taken.
#pragma once
#include <map>
#include <string>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class AchievementType : int { All = 0, Level = 1, Collect = 2, Develop = 3 };
constexpr AchievementType achievementTypes[] = {AchievementType::All, AchievementType::Level, AchievementType::Collect, AchievementType::Develop};

struct AchievementData {
    std::string describe;
    int index = 0, processNum = 0;
    std::string rwdID;
    int rwdNum = 0;
    std::string measureWord;
    RewardItem Reward() const { return {RewardType::Item, rwdID, rwdNum}; }
};
using AchievementItem = std::map<int, AchievementData>;  // a line's stages, by their number

class AchievementLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Achievement;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const OrderedMap<int, AchievementItem>& Lines(AchievementType type) const { return baseAchievementItemDic.at(type); }
    const AchievementData* GetAchievementData(AchievementType type, const std::string& refID) const;     // null: there is no such stage
    bool IsMaxLevel(AchievementType type, const std::string& refID) const;                               // all are taken
    int GetNeedProcess(AchievementType type, const std::string& refID) const;                            // beyond the last stage that one's
    std::string GetAchievementDataDescribe(AchievementType type, const std::string& refID) const;        // the first stage's where it has none
    std::string GetAchievementDataMeasureWord(AchievementType type, const std::string& refID) const;     // the same
    bool CheckAchievementComplete(AchievementType type, const std::string& refID, int progress) const;   // false beyond the last stage
    int GetAchievementLength(AchievementType type) const;                                                // stages of all its lines
    std::string GetName(AchievementType type, int percent) const;                                        // the title for so many taken stages

private:
    struct Title {
        AchievementType type{};
        int percent = 0;
        std::string name;
    };
    const AchievementItem* Line(AchievementType type, const std::string& refID) const;
    std::string WordOf(AchievementType type, const std::string& refID, std::string AchievementData::*word) const;
    std::map<AchievementType, OrderedMap<int, AchievementItem>> baseAchievementItemDic;
    std::vector<Title> titles_;
};
