/*
 * Reads the score activities from their rows and works out what a score or a number of wins stands
 * for. Every kind gets its rewards through ReadLine, which sorts them by score; FillOf needs that
 * order to walk along the track. The level activity also has tables by levels won, read by
 * ReadByWon, where entry 0 covers whatever lies beyond the last limit. For and TierOf look into
 * these tables, but treat a limit that is just reached differently.
 */
#include "game/activity/ScoreLines.h"

#include <algorithm>
#include <stdexcept>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/activity/ActivityRows.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
ScoreLine ReadLine(const Json& row) {
    ScoreLine line;
    for (const Json& reward : row["rewardList"]) line.emplace_back(reward);
    std::ranges::sort(line, {}, &LevelLineRwdData::score);
    return line;
}
std::map<int, int> ReadByWon(const Json& row, const char* key) {
    std::map<int, int> byWon;
    for (const std::string& entry : MyJsonUtils::ReadStringList(row, key)) {
        // "20#3" puts 3 under 20. A later entry with the same key replaces the earlier one, and
        // one without a second number throws.
        const std::vector<int> pair = MyStringUtil::SplitString2Int(entry, '#');
        byWon[pair.at(0)] = pair.at(1);
    }
    // For and TierOf fall back on at(0) past the last limit, so a table without it is refused
    // while loading.
    if (!byWon.contains(0)) throw std::runtime_error(std::string("levelActivity: no entry 0 in ") + key);
    return byWon;
}
}  // namespace

LevelLineRwdData::LevelLineRwdData(const Json& row)
    : conversionID(readString(row, "conversionID")), rwdList(MyJsonUtils::ReadRewardItemList(row, "reward")), score(readInt(row, "score")),
      specialRwd(readInt(row, "specialRwd") == 1) {}

float FillOf(const ScoreLine& line, int score) {
    // Measured in half cards, the first reward is one away and each further one two. With three
    // cards the shares are 1/5, 2/5 and 2/5.
    const auto share = [count = static_cast<float>(line.size())](bool isFirst) {
        const float first = 1 / (2 * count - 1);
        return isFirst ? first : (1 - first) / (count - 1);
    };
    float fill = 0;
    int from = 0;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const int to = line[i].score;
        // With rewards at 10, 20 and 40, a score of 30 gives 0.2 + 0.4 + 0.4 * 10 / 20 = 0.8.
        // Rewards with equal scores do not divide by zero, because a score that has passed the
        // first is not below the second.
        if (score < to) return fill + share(i == 0) * static_cast<float>(score - from) / static_cast<float>(to - from);
        fill += share(i == 0);
        from = to;
    }
    // Reached when the score is at or past the last reward, and also for an empty line.
    return 1;
}

LineActivityData::LineActivityData(const Json& row)
    : endTime(ActivityTime::Read(row, "EndTime")), scoreItemID(readString(row, "scoreItemID")), allLineRwdList(ReadLine(row)), lineActivityID(readInt(row, "refId")) {}

SpecialLineActivityData::SpecialLineActivityData(const Json& row)
    : endTime(ActivityTime::Read(row, "EndTime")), scoreItemID(readString(row, "scoreItemID")), converID(readString(row, "converID")),
      jumpCollectCatID(readString(row, "jumpCollectCatID")), allLineRwdList(ReadLine(row)), specialLineActivityID(readInt(row, "refId")) {}
bool SpecialLineActivityData::CheckItemCollectActive() const { return ActivityTime::IsBetween(0, endTime); }

// --- a run of levels ---

LevelActivityData::LevelActivityData(const Json& row)
    : endTime(ActivityTime::Read(row, "EndTime")), conversionCost(readString(row, "conversionCost")), conversionLimit(readInt(row, "conversionLimit")),
      conversionRwds(MyJsonUtils::ReadRewardItemList(row, "conversionRwd")), dailyEnergy(readInt(row, "dailyEnergy")), maxEnergy(readInt(row, "maxEnergy")),
      eachTargetScore(readString(row, "eachTargetScore")), energyItemID(readString(row, "energyItemID")), levelActivityID(readInt(row, "refId")),
      allLineRwdList(ReadLine(row)), addStep(readInt(row, "addStep")), levelRandomDic(ReadByWon(row, "levelRandom")), levelStepDic(ReadByWon(row, "levelStep")),
      levelScoreDic(ReadByWon(row, "levelScore")) {}

// A key is the last number of wins that its value is for. With 0#5, 10#3 and 20#2, 10 wins give 3,
// 11 give 2 and 21 give 5. Starting from at least 1 keeps entry 0 from being found as a limit.
int LevelActivityData::For(const std::map<int, int>& byWon, int won) {
    const auto next = byWon.lower_bound(std::max(1, won));
    return next == byWon.end() ? byWon.at(0) : next->second;
}

LevelActivityData::Tier LevelActivityData::TierOf(int won) const {
    // Here a limit that is reached is already passed, unlike in For, as the map is for the next
    // level. With 0#4, 10#2 and 20#3, 9 wins give tier 0 with 2 variants, 10 give tier 1 with 3,
    // and 20 give tier 2 with 4.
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
    // Each key, taken as a number of wins, falls into a different tier, so every tier comes up
    // once. The names must be built as in DrawMap; the table 0#4, 10#2, 20#3 gives 2 + 3 + 4 = 9
    // of them.
    for (const auto& [won, variants] : levelRandomDic) {
        const Tier tier = TierOf(won);
        for (int i = 0; i < tier.variants; ++i) maps.push_back("LevelActivity/" + std::to_string(tier.number) + "_" + std::to_string(i));
    }
    return maps;
}
