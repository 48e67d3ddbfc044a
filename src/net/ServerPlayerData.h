// What the server tells about itself: when it will shut down, and that it wants a report of this client.
#pragma once
#include <cstdint>
#include <string>

#include "core/Const.h"
#include "net/PlayerDataManager.h"

class ServerPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Server;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Server; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override { CheckShowShutdownTip(); }
    void ReconnectionRead(const Json& snapshot) override;
    void OnClear() override;

private:
    void OnGetShutDownTime(const Json& message);
    void CheckShowShutdownTip() const;
    void DoSubmitLog() const;
    std::int64_t ShutDownTime = 0;  // Unix seconds; 0: none is planned
};
