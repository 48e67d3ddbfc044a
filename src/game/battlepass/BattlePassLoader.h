// The seasons of the pass: what each level brings, where score comes from, what the season's tokens buy, and the kinds of its tasks.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "ui/popups/CommonTipMenu.h"

enum class SrcType_BattlePassScore { Sign = 1, Daily = 2, Weekly = 3 };

struct BattlePassSeasonContentRef {
    int level = 0, score = 0;                      // the score that completes it
    bool isBetter = false;                         // shown as the goal ahead
    std::vector<RewardItem> rwd_Free, rwd_Pass;
};
struct BattlePassSeasonRef {
    int refId = 0;
    std::int64_t startTime = 0, endTime = 0;
    int price = 0, scoreRate = 0;                  // of the pass, in crystals; its bonus, in percent
    std::string couPon, resId;                     // lowers the price to four fifths; the season's pictures
    std::string titleId, frameId;                  // what the pass is proud of
    std::vector<BattlePassSeasonContentRef> levels;  // from level 1
    CommonTip tip;
    int LevelCount() const { return static_cast<int>(levels.size()); }
    const BattlePassSeasonContentRef& LevelAt(int level) const { return levels.at(level - 1); }
    int ScoreToLevel(int level) const { return LevelAt(std::min(level, LevelCount())).score; }
    int GetRwdCountOf(const std::string& itemID) const;  // over all levels, both rows
    int Price(bool withCoupon) const { return withCoupon ? price * 4 / 5 : price; }
};
struct BattlePassScoreRef {
    SrcType_BattlePassScore refId{};
    int max_day = -1, max_week = -1, score = 0;    // -1: no limit
    std::string name;
};
struct BattlePassSuitShopRef {
    int suitId = 0;
    std::vector<int> cost_Coin, cost_Crystal;      // by piece
    static constexpr int pieces = 9;
    std::string Piece(int number) const { return "6_" + std::to_string(suitId * 10 + number); }  // from 1
};
struct BattlePassGachaRef {
    RewardItem cost;
    std::vector<RewardItem> prizes;                // with their weights
    CommonTip tip;
};
struct BattlePassTaskRef {
    int taskType = 0, score = 0;
    std::string desc;
    std::vector<std::string> contentPool;          // the server chooses one
};

class BattlePassLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::BattlePass;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    std::map<int, BattlePassSeasonRef> dic_BattlePassSeason;
    std::vector<BattlePassScoreRef> scores;
    std::vector<int> levelUpCosts;                 // in crystals, by the number of purchases before
    std::map<int, std::vector<BattlePassSuitShopRef>> shops;  // by season
    std::map<int, BattlePassGachaRef> gachas;
    std::map<int, BattlePassTaskRef> dic_BattlePassTask;
    RewardItem taskDayRollCost{RewardType::Item, "2_1", 0};
    int taskDayRollLimit = 1;

    const BattlePassSeasonRef& Season(int id) const;  // the first when there is none of that number
    int SeasonAt(std::int64_t time) const;         // the last one stays
    const BattlePassScoreRef* Score(SrcType_BattlePassScore source) const;
    const BattlePassTaskRef* GetTaskRef(int taskType) const;
};
