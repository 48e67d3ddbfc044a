// Who plays on this device, and the fixed numbers and texts of the session.
#pragma once
#include <cstdint>
#include <string>

#include "lib/Json.h"

struct KbeServerConfig {
    std::string Server_Name, Server_IP;
    int Server_Port = 0;
};
enum class KbeServerType {
    None = 0, Server_Local = 1, Server_Release = 2, Server_Release_2 = 3, Server_Beta = 4, Server_Beta_2 = 5, Server_orvell = 6,
    Server_ReleaseSpecific = 7, Assign = 8
};

namespace KbeConfigConst {
constexpr int Server_Port_Common = 30013, Server_Port_ReleaseSpecific = 10013;
KbeServerConfig GetServerConfig(KbeServerType type);           // throws for None; the addresses are settings of the build
void SetAssignServer(const std::string& address, int port);    // what Assign gives from now on
inline KbeServerConfig Server_Current = GetServerConfig(KbeServerType::Server_Release);  // the next login goes there

// What a platform's login would have answered, for logins without one.
Json Vistor_Login();
Json Id_Login();                                               // the caller puts in the "userId"
Json Phone_Login();                                            // and here the "verifyCode" too

inline std::string playerID;  // decimal; empty before the first login on this device
constexpr const char* SaveLocalPlayerID = "SaveLocalPlayerID";
void LoadPlayerID();
void SavePlayerID(std::uint32_t id);
void ForgetPlayerID();        // who logs in next is somebody else
std::string Password();       // one for every account: a setting of the build, never shown
}  // namespace KbeConfigConst

// What the session tells on the event bus.
enum class KbeMessageKind { Login = 1000, Login_Success = 1001, OnDebugEvent = 1003, OnLoadingSuccess = 1005 };

// Where each range of numbers on the event bus begins.
namespace MessageKind {
constexpr int KBE_System_Start = 0, KBE_Message_Kind_Start = 1000, KBE_Const_Start = 2000, Client_Const_Start = 10000;
}  // namespace MessageKind

// The reply to request n arrives as event n + 2000. Each module's replies begin at its number here.
namespace KbeConst {
constexpr int Client_Start = 2000;
constexpr int CurrencyPlayerData = 2000, FamePlayerData = 2100, FingerPlayerData = 2200, TutorialPlayerData = 2300;
constexpr int CatPlayerData = 2400, RoomPlayerData = 2500, ItemPlayerData = 2600, PotPlayerData = 2800, LevelPlayerData = 2900;
constexpr int RestorePlayerData = 3000, PlacedPlayerData = 3100, StorePlayerData = 3200, TaskPlayerData = 3300;
constexpr int TimePlayerData = 3400, DailyRwdPlayerData = 3500, OtherPlayerData = 3600, StoryPlayerData = 3700;
constexpr int MessagePlayerData = 3800, AutoAdvPlayerData = 3900, CollectGameData = 4200, FurnLotteryPlayerData = 4300;
constexpr int MiniGameData = 4400, CatsLotteryPlayerData = 4500, AchievementPlayerData = 4600, EggPlayerData = 4700;
constexpr int RankPlayerData = 4800, DailyEventPlayData = 4900, ChestEventPlayData = 5000, FarmPlayerData = 5100;
constexpr int CustomPlayerData = 5200, CollectionPlayerData = 5300, HotelLevelPlayerData = 5400;
constexpr int NewPlayerTaskPlayerData = 5500, OfflineBenefitsPlayerData = 5600, PromotionActivityPlayerData = 5700;
constexpr int MailPlayerData = 5800, SocialPlayerData = 5900;
constexpr int IdentityPlayerData = 6000, GuestPlayerData = 6100, CatStoryPlayerData = 6200, ActivityPlayerData = 6300;
constexpr int BattlePassPlayerData = 6400, PersonalDecorationPlayerData = 6500, NewMiniGamePlayerData = 6600;
constexpr int ServerPlayerData = 6700, NewGuidePlayerData = 6800, GardenBuildingPlayerData = 6900, HotelEventPlayerData = 7000;
constexpr int CatHousePlayerData = 7100, MopUpPlayerData = 7200, GuildPlayerData = 7300, CatDressPlayerData = 7400;
constexpr int KeyValuePlayerData = 7500, BarterPlayerData = 7600, MainTaskPlayerData = 7700, ActivityExtendPlayerData = 7800;
constexpr int CommonRewardPoolPlayerData = 7900;
}  // namespace KbeConst

// Requests that are sent from more than one place.
namespace ProtocolConst {
constexpr int Client_Currency_Start = 0, Client_Currency_Add = Client_Currency_Start + 1;
constexpr int Client_Fame_Start = 100, Client_Fame_Add = Client_Fame_Start + 1;
constexpr int Client_Item_Start = 600, Client_Item_Add = Client_Item_Start + 2;
constexpr int Client_Time_Start = 1400, Client_Time_Refresh = Client_Time_Start + 2;
}  // namespace ProtocolConst

// What an error box shows for the support.
namespace ErrCode {
constexpr const char* Default = "-1";
constexpr const char* UIIndoor_GoFloor = "1_1";
constexpr const char* CommonWelcomeCat_DoSuccessEffect = "2_1";
constexpr const char* CatsInfo_BaseInfo = "3_1";
}  // namespace ErrCode
