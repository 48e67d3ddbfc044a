// What the player has seen of the hotel's events, and which ones wait for being played.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"

class HotelEventPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::HotelEvent;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefab_HotelEvent; }
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void InitOver() override;
    void ReconnectionRead(const Json& snapshot) override;
    void ResetDayilyData() override { dic_PoolCompletedCount_Day.clear(); }

    std::map<std::string, std::vector<std::string>> dic_ComplatedEnd;             // by event: the endings reached
    std::map<std::string, std::map<std::string, int>> dic_ComPleteCount_Group;    // by chain and event, "0" for those without a chain
    std::map<std::string, int> dic_PoolCompletedCount_Day;
    std::map<std::string, std::int64_t> dic_PoolLastUpdateTime;                   // Unix seconds
    std::map<std::string, std::string> dic_PoolEventHit;                          // by pool: drawn, not yet played; only this device knows

    bool IsEventLeftCount(const std::string& poolId) const;                       // the pool may end another event today
    int GetComPlateCount(const std::string& groupId, const std::string& eventId) const;
    std::string GetCurrentShortEventId_GroupEvent(const std::string& groupId) const;  // the one that is due; after the last one it begins anew
    std::int64_t GetLastUpdateTime(const std::string& poolId) const;              // 0: never
    void SetLastUpdateTime(const std::string& poolId, std::int64_t time);
    void AddPoolHitEvent(const std::string& poolId, const std::string& eventId);
    void RemovePoolHitEvent(const std::string& poolId);

    // `end` is the ending's key. A refusal is told here; then `fail` runs.
    void Req_ComplateEvent(const std::string& eventId, const std::string& end, const Owner& owner, std::function<void(const Json& reply)> success, std::function<void()> fail);
    void Req_UpdatePoolLastUpdateTime(const std::string& poolId, std::int64_t time);

private:
    int& CountOf(const std::string& eventId);                                     // how often it was completed
    void AddComplatedEnd(const std::string& eventId, const std::string& end);
    void SaveLoaclData() const;
};
