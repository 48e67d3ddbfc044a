// Events for the analytics behind the platform layer: what happened, with its numbers. Nothing comes back.
#pragma once
#include <string>

#include "lib/Json.h"

enum class AdsEnterKind : int;
enum class PayType;

namespace StatisticsHelper {
inline bool IsRelaese = true;           // play on a test server is none: only the login is told
inline bool isFirstSendLogin = false;   // it has been told in this run
constexpr const char *Build_Kind_Build = "1", *Build_Kind_Room = "2";

struct Player {
    std::string playerID, playerName, loginType, loginMethod;
};
// The login's road.
void SendFirstStartup();                                                             // once an installation
void SendStartup();
void SendFirstLoginSDK(const std::string& userId, const std::string& playerName, int loginType, int loginMethod);  // once an installation
void SendLogin(const Player& player, const std::string& serverName, bool isNewPlayer, int currentLevel);           // once a run
void SendFirstLoginKbe(const Player& player);                                        // once an installation
void SendRegister(const Player& player);
void SendLogout(const std::string& playerID);
void SendRealNameFirstShow();                                                        // these once a player
void SendRealNameFirstClick();
void SendRealNameFirstSuccess();
void SendRealNameFirstFailed(const std::string& error);

// The game.
void SendUpdateUserProperties(const Json& properties);
void SendUpdateLast_stayUI(const std::string& uiName);                               // the menu that the player sees
void SendUnlockLevel(const std::string& firstLevel, const std::string& secondLevel);
void SendLevelEnter(const std::string& firstLevel, const std::string& secondLevel);
void SendLevelSuccess(const std::string& firstLevel, const std::string& secondLevel);
void SendLevelFailed(const std::string& firstLevel, const std::string& secondLevel);
void SendUnlockCat(const std::string& catId);
void SendUnlockBuild(const std::string& kind, const std::string& buildRefId);
void SendStoryEnter(const std::string& storyRefId);                                  // "3_1_7"; too short a one throws
void SendStoryEnd(const std::string& storyRefId);
void SendStoryStep(const std::string& storyRefId);
void Send_NewGuidTask_Finish(const std::string& taskId, const std::string& day);

// Collect-game levels: the main road, and the normal and hard challenges beside it.
void SendCollectGameEnter(int firstLevel, int secondLevel);
void SendCollectGameNormalEnter(int firstLevel, int secondLevel);
void SendCollectGameHardEnter(int firstLevel, int secondLevel);
void SendCollectGameFirstEnterMoney(int firstLevel, int secondLevel, int gold);      // these once a level and installation
void SendCollectGameNormalFirstEnterMoney(int firstLevel, int secondLevel, int gold);
void SendCollectGameHardFirstEnterMoney(int firstLevel, int secondLevel, int gold);
void SendCollectGameSuccess(int collectType, int firstLevel, int secondLevel);       // 1: main, 2: normal, 3: hard
void SendCollectGameFailed(int collectType, int firstLevel, int secondLevel);
void SendCollectGameUnlock(int firstLevel, int secondLevel);
void SendCollectGamePageUnlock(int page);
void SendCollectGameMainTotalMaxCombo(int firstLevel, int secondLevel, int totalMaxCombo);

// Adverts and money.
void SendAdsShow(AdsEnterKind kind);
void SendAdsClick(AdsEnterKind kind);
void SendAdsSuccess(AdsEnterKind kind);
struct Purchase {
    PayType payType{};
    std::string orderId, refId, productName;
    int price = 0;                      // in fen
    std::string currencyType = "CNY";
    int discount = 0;
    std::string entry = "none";         // where it was offered
    bool firstpay = false;
    std::string productDescName;
    int quantity = 1;
};
void SendPayClick(const Purchase& purchase);
void SendPayClick_First(const Purchase& purchase);
void SendPaySuccess(const Purchase& purchase, int hotelLevel);
void SendPaySuccess_First(const Purchase& purchase);
void SendPayFurnGift(PayType payType, const std::string& orderId, const std::string& productName, int crystal, int price);
void SendQuickGiftPop(int mode);
void SendBuyRecommendGift(const std::string& productId, const std::string& orderId, int mode);
void SendPayBattlePassUnlock(int seasonId, int level, int crystal);
void SendPayBattlePassLvUp(int seasonId, int level, int buyCount, int crystal);
void SendBattlePassLvMax(const std::string& seasonId, int buyCount);
void Crystal2SnapperOnLottery(const std::string& activityId, int times, int changed);
void SendExchangeTurnTableTicket(int actId, int exTimes, int crystalNum);
void SendExchangeCatSkin(int protocolType, int catId, const std::string& decos, int crystalNum, int goldNum);
}  // namespace StatisticsHelper
