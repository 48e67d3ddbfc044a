// How far a new player is in the event of the first fifteen days: the server keeps it, and counts most of the tasks by itself. The features
// report what only the client sees: CheckTask_Type.
//
// Every change is told as ClientMessageConst::UpdateNewGuideTask.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/newguide/NewGuideLoader.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct NewGuideTaskState {
    int taskProcess = 0;
    bool isRwdRcv = false;                       // taken; of a gift: bought
};

class NewGuidePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::NewGuide;
    static constexpr int ActivityTotalDay = 15, signDays = 14, taskDays = 7;

    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_NewGuide"; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override { CheckRedDots(); }
    void ResetDayilyData() override;

    int currDay = 0;                             // from 1; 0: nothing is known yet, 16: it is over
    int processPoint = 0;
    bool IsActivityOpen() const { return currDay >= 1 && currDay <= ActivityTotalDay; }
    bool NeedReSetActivityData();                // once after a login: it is over
    int GetCurrSignDay() const { return currDay + oldDay; }
    bool IsDaySigned(int day) const { return day < 1 || day > signDays || signed_.contains(day); }
    bool IsProcessRcvd(const std::string& refId) const { return rewarded_.contains(refId); }
    std::string GetLeftSignDay() const;          // "3天"
    std::int64_t GetEndDateTime() const;         // Unix seconds; 0 when it is over
    std::string GetLeftTime() const;             // "结束时间 1天5小时30分钟"

    NewGuideTaskState GetNewGuidTaskState(const NewGuideTaskId& id) const;
    bool IsTaskFinished(const NewGuideTaskId& id) const;
    std::vector<NewGuideTaskId> GetAllNewGuidTaskId_Day(int day) const;  // what can be taken first, what was taken last

    // Rewards are shown when they have come.
    void Req_SignIn(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_Supplement(int day, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_GetTaskState(int day, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_GetTaskRwd(const NewGuideTaskId& id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_BuyGiftTask(const NewGuideTaskId& id, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_GetProcessRwd(const std::string& processId, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void Req_GetAllProcessRwd(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);

    static void CheckTask_Type(NewGuideTaskType type, const std::string& value);  // a feature reports: see NewGuideTask
    enum class Rewards { Waiting, NotYet, AllTaken };
    Rewards CheckRD_Process() const;             // those for points

private:
    using States = std::map<NewGuideTaskId, NewGuideTaskState>;
    void ReadDay(const Json& data);
    void ReadTasks(int day, const std::string& text);
    void Clear(bool isGift, int day);
    std::vector<RewardItem> Signed(const Json& reply);
    std::vector<RewardItem> TakeProcess(const std::string& ids);
    void Changed();
    void CheckRedDots() const;
    using Applied = std::function<std::vector<RewardItem>(const Json& reply)>;  // what it brought
    void Ask(const Json& request, const Owner& owner, const Applied& apply, ReplyCall success, ReplyCall fail);

    int oldDay = 0;
    std::int64_t firstDay_ = 0;                  // its start, in Unix seconds
    std::set<int> signed_;
    States states_;                              // of tasks that somebody has begun
    std::set<std::string> rewarded_;
    bool needReSetActivityData = true;
};
