// Which cats are out in which city, how often one may still send some today, and what has been exchanged.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/autoadv/AutoAdvLoader.h"
#include "net/ModuleRequest.h"
#include "net/PlayerDataManager.h"

struct AutoAdvTeamInfo {
    std::string cityId;
    std::int64_t TeamStartTime = 0, TeamEndTime = 0;
    std::vector<int> TeamMembers;
    std::int64_t GetTeamLeftTime() const;                // seconds; none, and less: they are back
    bool CanEnd() const { return GetTeamLeftTime() <= 0; }
};

class AutoAdvPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::AutoAdv;
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override { ToRead(snapshot); }
    void ResetDayilyData() override { finishedTeamCount = 0; }

    std::map<std::string, AutoAdvTeamInfo> AllAutoAdvTeams;  // by city
    const AutoAdvTeamInfo* GetTeamInfo(const std::string& cityId) const;
    int GetLeftCount() const;                            // today
    bool CanAdvStart(const std::string& cityId) const { return GetLeftCount() > 0 && !GetTeamInfo(cityId); }
    bool AdvTeamsContainsCat(int catId) const;

    void Req_AdvStart(const std::string& cityId, const std::vector<int>& cats, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);
    void Req_AdvEnd(const std::string& cityId, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);   // "rwdData" and "exRwdData"
    void Req_AdvStop(const std::string& cityId, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);  // back without anything
    void Req_ExchangeGift(const std::string& activityId, const std::string& rewardId, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);

    std::string exchangeActivityId;                      // empty: none
    int GetExchangeTimes(const std::string& offer) const;
    void CheckRD() const;                                // the red dot: one may send a team, or the next one is back by then

private:
    static constexpr int TeamMaxCount_Day = 3;
    void Add(const std::string& cityId, std::int64_t start, std::vector<int> cats);
    int finishedTeamCount = 0;
    std::map<std::string, int> exchangeTimes;
};
