// Events for the analytics behind the platform layer.
#pragma once
#include <string>

namespace StatisticsHelper {
inline bool IsRelaese = true;           // off: only the login is told

struct Player {
    std::string playerID, playerName, loginType, loginMethod;
};
void SendLogin(const Player& player, const std::string& serverName, bool isNewPlayer, int currentLevel);  // once a run
void SendFirstLoginKbe(const Player& player);                                                             // once an installation
void SendRegister(const Player& player);
void SendCollectGameUnlock(int firstLevel, int secondLevel);
void SendUpdateLast_stayUI(const std::string& uiName);  // the menu that the player sees
}  // namespace StatisticsHelper
