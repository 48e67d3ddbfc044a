/*
 * Builds analytics events as JSON and hands them to SDKManager. Most go through Send, which drops
 * them when IsRelaese is off; SendLogin goes to the SDK directly and so ignores that switch. Two
 * events guard against repeats, one with a flag in memory and one with a stored key.
 */
#include "game/statistics/StatisticsHelper.h"

#include <utility>

#include "net/PlayerPrefabsUtil.h"
#include "sdk/SDKManager.h"

namespace {
struct Event {
    int statisticsType;
    const char* eventName;
};
// Number and name go out as written. The name First_Login_Kbe is also the stored key, so renaming
// it would send that event again from devices that have already marked it.
constexpr Event Login{2, "Login"}, Register{3, "Register"}, First_Login_Kbe{7, "First_Login_Kbe"}, UpdateUserProperties{100, "UpdateUserProperties"},
    CollectGame_Unlock{154, "CollectGame_Unlock"};

Json Compose(const Event& event, Json params) {
    return Json::object({{"statisticsType", event.statisticsType}, {"eventName", event.eventName}, {"params", std::move(params)}});
}
void Send(const Event& event, Json params) {
    if (StatisticsHelper::IsRelaese) SDKManager::GetInstance().Statistics(Compose(event, std::move(params)));
}
Json ParamsOf(const StatisticsHelper::Player& player) {
    return Json::object({{"playerID", player.playerID}, {"playerName", player.playerName}, {"loginType", player.loginType}, {"loginMethod", player.loginMethod}});
}
}  // namespace

void StatisticsHelper::SendLogin(const Player& player, const std::string& serverName, bool isNewPlayer, int currentLevel) {
    static bool isFirstSendLogin = false;
    // The exchange sets the flag and returns its old value, so the first call passes and later
    // ones stop here, even for another player.
    if (std::exchange(isFirstSendLogin, true)) return;
    Json event = Compose(Login, ParamsOf(player).set("isRelaese", IsRelaese ? "1" : "0"));
    // hmsParam sits beside params, not inside it.
    event.set("hmsParam", Json::object({{"serverName", serverName}, {"isNewPlayer", isNewPlayer ? "1" : "0"}, {"currentLevel", currentLevel}}));
    SDKManager::GetInstance().Statistics(std::move(event));
}
void StatisticsHelper::SendFirstLoginKbe(const Player& player) {
    // With the switch off this returns before the mark is saved, so the event can still be sent
    // later.
    if (!IsRelaese || PlayerPrefabsUtil::HasPlayerDataKey(First_Login_Kbe.eventName, false)) return;
    PlayerPrefabsUtil::SavePlayerData(First_Login_Kbe.eventName, "", false);
    Send(First_Login_Kbe, ParamsOf(player));
}
void StatisticsHelper::SendRegister(const Player& player) { Send(Register, ParamsOf(player)); }
void StatisticsHelper::SendCollectGameUnlock(int firstLevel, int secondLevel) {
    const std::string first = std::to_string(firstLevel), second = std::to_string(secondLevel);
    // Levels 3 and 12 give the levelRefId "3_12".
    Send(CollectGame_Unlock, Json::object({{"firstLevel", first}, {"secondLevel", second}, {"levelRefId", first + "_" + second}}));
}
void StatisticsHelper::SendUpdateLast_stayUI(const std::string& uiName) { Send(UpdateUserProperties, Json::object({{"last_stayUI", uiName}})); }
