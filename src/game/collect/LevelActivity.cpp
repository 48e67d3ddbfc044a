#include "game/collect/LevelActivity.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"

LevelActivityData LevelActivityData::Read(const Json& row) {
    LevelActivityData activity;
    activity.levelActivityID = MyJsonUtils::readInt(row, "refId");
    activity.addStep = MyJsonUtils::readInt(row, "addStep");
    activity.eachTargetScore = RewardItem(MyJsonUtils::readString(row, "eachTargetScore"));
    const auto read = [&row](const char* key, std::map<int, int>& byWon) {
        for (const std::string& entry : MyJsonUtils::ReadStringList(row, key)) {
            const std::vector<int> pair = MyStringUtil::SplitString2Int(entry, '#');
            byWon[pair.at(0)] = pair.at(1);
        }
    };
    read("levelRandom", activity.levelRandomDic);
    read("levelStep", activity.levelStepDic);
    read("levelScore", activity.levelScoreDic);
    return activity;
}

int LevelActivityData::For(const std::map<int, int>& byWon, int won) {
    const auto next = byWon.lower_bound(std::max(1, won));
    return next == byWon.end() ? byWon.at(0) : next->second;
}

LevelActivityData::Tier LevelActivityData::TierOf(int won) const {
    const auto next = levelRandomDic.upper_bound(std::max(0, won));
    const auto passed = std::count_if(levelRandomDic.begin(), next, [](const auto& entry) { return entry.first != 0; });
    return {static_cast<int>(passed), next == levelRandomDic.end() ? levelRandomDic.at(0) : next->second};
}
std::string LevelActivityData::DrawMap(int won) const {
    const Tier tier = TierOf(won);
    return "LevelActivity/" + std::to_string(tier.number) + "_" + std::to_string(Random::Range(0, tier.variants));
}
std::vector<std::string> LevelActivityData::AllMaps() const {
    std::vector<std::string> maps;
    for (const auto& [won, variants] : levelRandomDic) {
        const Tier tier = TierOf(won);
        for (int i = 0; i < tier.variants; ++i) maps.push_back("LevelActivity/" + std::to_string(tier.number) + "_" + std::to_string(i));
    }
    return maps;
}
