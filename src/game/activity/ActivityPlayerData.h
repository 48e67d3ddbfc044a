// How far the player is in the activities: the server keeps it, and is asked after each login. Whoever shows an activity looks its record up
// by id at each refresh, since a new state replaces them all.
#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/activity/ActivityRows.h"
#include "game/activity/MiniGameActivityData.h"
#include "game/activity/TurntableActivityData.h"
#include "game/activity/VoteActivityData.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct ActivityServerData {                      // of a shop
    explicit ActivityServerData(const Json& record);
    std::string activityID;
    int getDailyRwdState = -1;                   // the gift of the day. -1: there is none, 0: it waits, 1: taken
    std::map<int, int> allRewardDataDic;         // how often each exchange was made
    int GetActivityBuyNum(int reward) const;
    void TrySetServerRwdData(const std::string& record);  // "3#1"
};

struct SignInActivityServerData {                // "3#2#0"
    explicit SignInActivityServerData(const std::string& record) { TryResetData(record); }
    void TryResetData(const std::string& record);
    std::string activityID;
    int currentIndex = 0;                        // days signed
    bool isGetDailyRwd = false;                  // today's, too
    bool CanSign() const;
};

struct ActivityReturnServerData {                // the player has come back after a long time
    explicit ActivityReturnServerData(const Json& record);
    std::int64_t returnActivityStartTime = 0;    // Unix seconds; 0: that isn't so
    int curSignDay = 0;                          // today's, from 1
    std::set<int> signDayList;
    void SetSignData(const std::string& days);   // "1_2"; an empty one changes nothing
    static constexpr int today = -1, lastDay = 7;
    bool IsSignDay(int day) const;
    std::int64_t GetLeftOpenTimeSpan() const;    // seconds; 0: it is over
};

class ActivityPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Activity;
    using Heard = OwnedCall<const Json&>;
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_Activity"; }
    void InitData() override {}
    void InitOver() override { ReadAll(); }
    void ReconnectionRead(const Json&) override { ReadAll(); }

    Signal<> Changed;                            // the whole state is new: another day, or the connection was lost

    std::map<std::string, ActivityServerData> allActivityServerDataDic;
    std::map<std::string, SignInActivityServerData> allSignInActivityServerDataDic;
    std::vector<std::string> checkedPage;        // what the player has looked at for its reward
    std::vector<ActivityReturnServerData> activityReturnServerData;  // one, or none
    ActivityMiniGameData activityMiniGameData;
    std::map<int, ActivityVoteServerData> allVoteServerDataDic;
    std::map<int, ActivityTurntableServerData> allTurntableServerDataDic;
    int currentRewardIndex = 0;                  // the last reward that was taken for the collected item

    // Null: there is none, or the state hasn't come yet.
    ActivityServerData* GetActivityServerData(const std::string& shop);
    SignInActivityServerData* GetSignInActivityServerData(const std::string& id);
    ActivityVoteServerData* GetVoteServerData(int id);
    ActivityTurntableServerData* GetTurntableServerData(int id);
    const ActivityServerData* GetActivityServerData(const std::string& shop) const { return const_cast<ActivityPlayerData*>(this)->GetActivityServerData(shop); }
    const SignInActivityServerData* GetSignInActivityServerData(const std::string& id) const { return const_cast<ActivityPlayerData*>(this)->GetSignInActivityServerData(id); }
    ActivityReturnServerData* GetActivityReturnServerData() { return activityReturnServerData.empty() ? nullptr : &activityReturnServerData.front(); }
    bool CheckReturnActivityOpen() const { return !activityReturnServerData.empty() && activityReturnServerData.front().GetLeftOpenTimeSpan() > 0; }
    bool IsCheckPage(const std::string& id) const;
    static int GetNowDropNum();                  // of the item that is collected
    static int GetMaxDropNum();
    void CheckRD_CheckRwd() const;               // on pages that bring something for a look

    // --- requests. What they bring is shown, and this is up to date, before the caller hears of it ---
    void ReqGetLineActivityReward(const std::string& id, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetActivityReward(const std::string& shop, int reward, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetActivityDailyReward(const std::string& shop, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetSignInActivityDailyReward(const std::string& id, Heard success = nullptr, Heard fail = nullptr);
    void ReqCheckPage(const std::string& id, Heard success = nullptr, Heard fail = nullptr);
    void ReqReturnBackSign(Heard success = nullptr, Heard fail = nullptr);
    void ReqReturnBackRetroactive(int day, Heard success = nullptr, Heard fail = nullptr);
    // These bring their rewards to the caller, who has something to play first: "rwdList". `checkRule`: not one that is open.
    void ReqConsumeItemOpenTile(int game, int tileIndex, Heard success = nullptr, Heard fail = nullptr, bool checkRule = true);
    void ReqVoteToCharacter(int vote, const std::vector<std::string>& votes, Heard success = nullptr, Heard fail = nullptr);  // "2_1#5"; none: how does it stand?
    void ReqVoteConversion(int vote, int reward, int count, Heard success = nullptr, Heard fail = nullptr);
    void ReqVoteNewRank(int vote, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetVoteDailyRwd(int vote, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetTurntableRwd(int turntable, int tile, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetSpecialTurntableRwd(int turntable, int tile, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetTurntableDailyRwd(int turntable, int reward, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetTurntableConverRwd(int turntable, int offer, int count, Heard success = nullptr, Heard fail = nullptr);

private:
    using Apply = std::function<void(const Json& reply)>;
    void Ask(const Json& request, Apply apply, Heard success, Heard fail, bool isShowUpMenu = true);
    void ReadAll();
    void OnGetActivityMsg(const Json& reply);
    void AwaitNextStart();
    void Visited(const std::string& id);
    Apply SetReturnDays();
    void Roll(int type, int turntable, int tile, Heard success, Heard fail);
    Life untilNextStart_;
};
