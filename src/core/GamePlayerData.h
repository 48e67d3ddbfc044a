// Who plays: id and name, from the login snapshot. What depends on knowing the player is told here too.
#pragma once
#include <functional>
#include <string>

#include "net/PlayerDataManager.h"

class GamePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Game;
    std::string GetPlayerDataKey() const override;
    void InitData() override {}
    static inline std::function<int()> hotelLevel = [] { return 1; };
    void ToRead(const Json& snapshot) override;
    void InitOver() override;

    const std::string& GetPlayerID() const { return PlayerID; }
    int GetPlayerID_Int() const;                        // 0 when it is no number
    const std::string& GetPlayerName() const { return PlayerName; }
    const std::string& GetServerVersion() const { return ServerVersion; }
    static std::string GetClientVersion();
    static std::string GetServerName();
    static std::string GetShortServerName(int mode);    // of "A-B": 0 is AB, 1 is "A - B区", 2 is B
    std::string GetPlayerId_ShortServerName() const;
    std::string GetGameInfo() const;

private:
    std::string PlayerID, PlayerName, ServerVersion;
    bool isNewPlayer = false;                           // the account was created by this login
};
