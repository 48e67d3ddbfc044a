// The player's way through the season's pass: level and score, what waits to be taken, the pass's own tasks. The server decides all of it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/battlepass/BattlePassTask.h"
#include "lib/Lock.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class BattlePassPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::BattlePass;
    using Done = OwnedCall<>;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_BattlePass; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override;

    Signal<> onChanged;                            // whatever a screen shows of it
    Signal<> onSeasonChanged;                      // all begins anew

    int currSeason = 1, currLevel = 0, currScore = 0;      // the score within the level
    bool isPass = false;
    int lvUpBuyCount = 0, rollTaskCount_Today = 0;
    struct Counts {
        int day = 0, week = 0;
    };
    std::map<SrcType_BattlePassScore, Counts> counts;      // how often each source has paid
    std::map<int, BattlePassTask> dic_PlayerTask;  // by slot

    const BattlePassSeasonRef& Season() const;
    bool IsCurrMaxLv() const { return currLevel >= Season().LevelCount(); }
    int ScoreToNextLevel() const { return Season().ScoreToLevel(currLevel + 1); }

    enum class Rwd { Locked = 0, Waits = 1, Taken = 2, NeedsPass = 3 };
    Rwd GetRwdState(int level, bool isPassRwd) const;
    bool CheckHasRwdToRec() const;

    bool LvUpCountEnough() const;                  // levels can still be bought
    int CurrLvUpCost() const;                      // the next one; 0: none is left
    int CurrLvUpDiscount() const;                  // in percent of the last one's price
    bool CheckHasCouPon() const;
    int GetUnlockPassActulaPrice() const { return Season().Price(CheckHasCouPon()); }
    bool NeedCouponTip() const;                    // once a season
    void SetCouponTipChecked() const;
    bool CanRollExTask() const;

    void ReqUnlockPass(Done success);
    void ReqLvUp(Done success, Done fail);
    void ReqRecRwd(int level);                     // 0: all that wait
    void ReqBuySuit(int season, int suitId, bool byCrystals);  // of the season in which the player was asked
    void ReqConvertGacha(int season);
    void ReqSuibmitTask(int taskId);
    void ReqRollTask(int taskId);
    // Something happened that tasks of that type count: gold of a promotion, balloons, a level won, the chapter and the lead over its boss.
    void CheckTaskAddProcess(int taskType, int first, int second = 0);

private:
    void LoadData(const Json& data);
    void Renew(const Json& data);                  // and tells who shows it
    void SetLevel(int level, int score);
    void CheckRD() const;
    void OnScoreChange(const Json& message);
    void SetTask(const Json& reply);
    void Ask(Json request, std::function<void(const Json&)> success, std::map<int, const char*> refusals = {}, std::function<void()> fail = nullptr);
    Lock handingIn_;
    std::vector<bool> freeRwdWaits, passRwdWaits;  // by level, from 1 at 0
};
