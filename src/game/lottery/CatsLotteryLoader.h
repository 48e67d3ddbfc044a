// The themes of the cat lottery: when they are open, who comes, what a draw costs, and after how many draws somebody rare comes for sure.
// The server draws; all of this is for display.
#pragma once
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "game/items/menus/LotteryPrice.h"
#include "lib/OrderedMap.h"
#include "ui/popups/CommonTipMenu.h"

struct CatInLotPool {
    int catId = 0, mark = 0;                       // 1 to 5: stands on the stage, in that order; any above 0 comes more often
};
struct LotPool {
    std::vector<CatInLotPool> pool;
    std::vector<int> GetUpCats() const;
    std::vector<int> GetUnUpCats() const;
};
struct CatLotPool : LotPool {
    std::string refId, poolType;                   // "3_12" is of type 3
    int rarity = 0;                                // its share of the draws, in 1000
    explicit CatLotPool(const Json& row);
};

// For some weeks one more cat is among the rarest of every theme.
struct StarLotActivity : LotPool {
    std::string startTime, endTime;
    explicit StarLotActivity(const Json& row);
    int Get_cat_star() const;                      // 0: the table names none
    std::string Get_end_activity() const;          // 2026年12月24日
};

struct CatsLotActivity : BaseTimeChecker {
    std::string start, end;                        // empty: no bound
    int activityKind = 0;                          // 1: the collector's lottery, with tickets and counters of its own
    std::string _refId, _resId, _tagId, _name;
    std::vector<std::string> pools;
    CommonTip rules;
    std::vector<RewardItem> completeRwd;           // for all cats of the stage
    int showIndex = 0;
    bool hide = false;                             // not announced before it begins
    explicit CatsLotActivity(const Json& row);
    std::string GetPoolId_Type(int poolType) const;
    std::string Get_end_activity() const;
};

class CatsLotteryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatsLottery;
    enum PityKey { SureS = 1, SureR = 2 };
    enum PoolType { PoolS = 1, PoolR = 2, PoolA = 3, PoolLow = 4 };
    static constexpr int collectorsKind = 1;
    static constexpr const char* priceRow = "1";
    static constexpr std::size_t stagePlaces = 5;

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // --- themes ---
    const CatsLotActivity* GetCatsLotActivity(const std::string& activityId) const { return activityConfig.Find(activityId); }
    const OrderedMap<std::string, CatsLotActivity>& Activities() const { return activityConfig; }
    int GetActivityKind(const std::string& activityId) const;             // 1 for an unknown one
    std::string GetResId(const std::string& activityId) const;
    std::string GetTagID(const std::string& activityId) const;
    int GetShowIndex(const std::string& activityId) const;
    std::string GetEndTime(const std::string& activityId) const;
    std::int64_t GetLotteryActivityStartTime(const std::string& activityId) const;
    int GetLotteryActivityLeftTime(const std::string& activityId) const;  // whole days
    std::string GetTitle(const std::string& activityId) const;            // the title for a full stage; empty: none
    bool IsHasRule(const std::string& activityId) const { return GetCatsLotActivity(activityId) != nullptr; }
    std::optional<CommonTip> GetRulesDescription(const std::string& activityId) const;
    std::vector<std::string> GetAllUnLockActivity() const;                // announced, and still to come
    const StarLotActivity* GetCurrStarLotActivity() const;                // null: none is on
    std::vector<std::string> GetAllCollectTitle() const;

    // --- cats ---
    const CatLotPool* GetPool_Activity_PoolType(const std::string& activityId, int poolType) const;
    std::vector<int> GetCats(const std::string& activityId) const;        // of all its pools
    std::vector<CatInLotPool> GetAllCatInPool() const;
    std::vector<int> GetCatsPoolTop5Ids(const std::string& activityId) const;  // on the stage
    int GetDemoteCatId(const std::string& activityId) const;              // a low one, drawn; 0: there is none
    int GetLotCount(int pityKey) const;                                   // the draw that is sure

    // --- prices ---
    RewardItem GetAimLotPrice(const std::string& row, int activityKind) const;                    // of one draw, for what the player holds
    std::vector<RewardItem> GetAimLotPrice_Ten_Real(const std::string& row, int activityKind) const;  // crystal, snapper, tickets
    LotteryPrice GetExchangePrice(const std::string& activityId, int catId, const std::string& row) const;  // in cat coins; 0: not for sale

private:
    struct CatCoinConst {
        int catCoin = 0;
        std::string poolType;
    };
    struct CatLotConst {
        std::vector<RewardItem> ticket, cost;      // by kind of activity
        std::vector<CatCoinConst> ccc1;
        explicit CatLotConst(const Json& row);
    };
    std::vector<const CatLotPool*> PoolsOf(const std::string& activityId) const;
    OrderedMap<int, int> africaConfig;
    OrderedMap<std::string, CatLotConst> constConfig;
    OrderedMap<std::string, CatsLotActivity> activityConfig;
    OrderedMap<std::string, StarLotActivity> starConfig;
    OrderedMap<std::string, CatLotPool> poolConfig;
    OrderedMap<std::string, std::vector<RewardItem>> limitRwdConfig;
};
