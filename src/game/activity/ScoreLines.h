// Rewards that a score unlocks, one after the other. The score of a level activity comes from runs of levels, that of a line is what the
// player holds of an item, and that of a special line whatever was ever gained of one.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Json.h"

struct LevelLineRwdData {
    explicit LevelLineRwdData(const Json& row);
    std::string conversionID;
    std::vector<RewardItem> rwdList;             // the first is shown
    int score = 0;                               // from which on it can be taken
    bool specialRwd = false;
};
using ScoreLine = std::vector<LevelLineRwdData>; // by rising score

// How much of the track behind the cards is filled: the first one stands half a card in, and each is reached exactly at its score.
float FillOf(const ScoreLine& line, int score);

struct LineActivityData {
    explicit LineActivityData(const Json& row);
    std::int64_t endTime = 0;
    std::string scoreItemID;
    ScoreLine allLineRwdList;
    int lineActivityID = 0;
};

struct SpecialLineActivityData {
    explicit SpecialLineActivityData(const Json& row);
    std::int64_t endTime = 0;                    // of gaining
    std::string scoreItemID;                     // also what its shop takes
    std::string converID;                        // the shop, among those of barter
    std::string jumpCollectCatID;                // the draw for cats that goes with it
    ScoreLine allLineRwdList;
    int specialLineActivityID = 0;
    bool CheckItemCollectActive() const;
};

// A run of levels one after the other: the steps that are left go along to the next one, and each win brings a few more.
struct LevelActivityData {
    explicit LevelActivityData(const Json& row);
    std::int64_t endTime = 0;
    RewardItem conversionCost;                   // buys the next, so often
    int conversionLimit = 0;
    std::vector<RewardItem> conversionRwds;
    int dailyEnergy = 0, maxEnergy = 0;          // of the entry item: each day so many, up to the second
    RewardItem eachTargetScore;                  // what each foot gives
    std::string energyItemID;                    // one is needed for a run
    int levelActivityID = 0;
    ScoreLine allLineRwdList;
    int addStep = 0;                             // at the beginning
    std::map<int, int> levelRandomDic, levelStepDic, levelScoreDic;  // by levels won; 0: for all others

    int StepsFor(int won) const { return For(levelStepDic, won); }   // after the level with which there are so many
    int ScoreFor(int won) const { return For(levelScoreDic, won); }
    std::string DrawMap(int won) const;          // of the next level: "LevelActivity/1_2"
    std::vector<std::string> AllMaps() const;

private:
    struct Tier {
        int number = 0, variants = 0;
    };
    Tier TierOf(int won) const;
    static int For(const std::map<int, int>& byWon, int won);
};
