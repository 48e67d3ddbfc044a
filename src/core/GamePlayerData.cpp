/*
 * Takes the player's identity from the login snapshot and passes it on to crash reporting, the SDK
 * and the statistics. ToRead must have filled the fields before InitOver runs, since InitOver
 * sends them out as they stand. The name getters shorten the current server's configured name, and
 * GetGameInfo joins such pieces into one line of text.
 */
#include "core/GamePlayerData.h"

#include <charconv>

#include "core/BuglyManager.h"
#include "core/Const.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/VersionManager.h"
#include "net/GameKbeManager.h"
#include "net/KbeConfigConst.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"

std::string GamePlayerData::GetPlayerDataKey() const { return Const::Player_Prefs_Key_Game; }

void GamePlayerData::ToRead(const Json& snapshot) {
    PlayerID = MyJsonUtils::readString(snapshot, "playerID");
    PlayerName = MyJsonUtils::readString(snapshot, "playerName");
    ServerVersion = MyJsonUtils::readString(snapshot, "serverVersion");
    isNewPlayer = MyJsonUtils::readBool(snapshot, "isNewPlayer");
}

void GamePlayerData::InitOver() {
    const int currentLevel = hotelLevel();
    const GameKbeManager& session = GameKbeManager::GetInstance();
    const StatisticsHelper::Player player{PlayerID, session.getUserName(), std::to_string(session.getLoginType()), std::to_string(session.getLoginMethod())};
    BuglyManager::SetUserId(PlayerID);
    GameSDKManager::GetInstance().SetRole(PlayerID, PlayerName, isNewPlayer, currentLevel);
    StatisticsHelper::SendLogin(player, GetServerName(), isNewPlayer, currentLevel);
    StatisticsHelper::SendFirstLoginKbe(player);
    // A returning player has only the login to report; what follows is for an account that this
    // login created.
    if (!isNewPlayer) return;
    StatisticsHelper::SendRegister(player);
    StatisticsHelper::SendCollectGameUnlock(1, 1);
}

// The parse has to reach the end of the text: "12a" stops at the a and gives 0. An empty or
// overflowing id does reach it, but leaves `id` at its initial 0.
int GamePlayerData::GetPlayerID_Int() const {
    int id = 0;
    const char* end = PlayerID.data() + PlayerID.size();
    return std::from_chars(PlayerID.data(), end, id).ptr == end ? id : 0;
}
std::string GamePlayerData::GetClientVersion() { return VersionManager::GetNewestVersionByPack(); }

std::string GamePlayerData::GetServerName() {
    const std::string& name = KbeConfigConst::Server_Current.Server_Name;
    return name.empty() ? "服务器" : name;
}
std::string GamePlayerData::GetShortServerName(int mode) {
    const std::string name = GetServerName();
    const auto parts = MyStringUtil::Split(name, '-');
    // Without a second part there is nothing to shorten, so the name comes back whole in every
    // mode.
    if (parts.size() < 2) return name;
    if (mode == 0) return parts[0] + parts[1];
    if (mode == 1) return parts[0] + " - " + parts[1] + "区";
    return mode == 2 ? parts[1] : name;
}
std::string GamePlayerData::GetPlayerId_ShortServerName() const { return PlayerID + "(" + GetShortServerName(0) + ")"; }
std::string GamePlayerData::GetGameInfo() const {
    return "玩家ID：" + PlayerID + ", 服务器版本：" + ServerVersion + ", 服务器类型：" + GetServerName() + ", 客户端版本：" + GetClientVersion();
}
