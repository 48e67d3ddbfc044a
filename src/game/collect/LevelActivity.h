// A run of levels one after the other, for a score: the steps that are left go along to the next one, and each win brings a few more.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"

struct LevelActivityData {
    static LevelActivityData Read(const Json& row);
    int levelActivityID = 0;
    int addStep = 0;                                  // at the beginning
    RewardItem eachTargetScore;                       // what each foot gives
    std::map<int, int> levelRandomDic, levelStepDic, levelScoreDic;  // by levels won; 0: for all others

    int StepsFor(int won) const { return For(levelStepDic, won); }   // after the level with which there are so many
    int ScoreFor(int won) const { return For(levelScoreDic, won); }
    std::string DrawMap(int won) const;               // of the next level: "LevelActivity/1_2"
    std::vector<std::string> AllMaps() const;

private:
    struct Tier {
        int number = 0, variants = 0;
    };
    Tier TierOf(int won) const;
    static int For(const std::map<int, int>& byWon, int won);
};

struct LevelActivityRun {                             // of a player
    const LevelActivityData* data = nullptr;          // null: an ordinary level
    int won = 0, step = 0, score = 0;
};
