// The client's own events on the number channel of the event bus. Server replies use the numbers below 10000.
#pragma once

namespace ClientMessageConst {
// The lowest number of the client's range. These are plain integers, so the compiler accepts two
// events with the same value, and listeners could not tell them apart: give a new event a number
// that no other line has.
constexpr int Client_Start = 10000;
constexpr int RefreshCurrencyUI = 10001;
constexpr int SkillDone = 10002;
constexpr int GoNextTutorial = 10003;
constexpr int DecorateSuccess = 10004;
constexpr int CardGameDragTutorial = 10005;
constexpr int KitchenReqCook = 10006;
constexpr int KitchenCookDone = 10007;
constexpr int GameMessageChecker_FameTaskDone = 10008;

// The numbers rise through the list but are not continuous: this block begins at 10103 and leaps
// from 10107 to 10110. Never work out one event from another by adding to it.
constexpr int GameMessage_Init = 10103;
constexpr int GameMessage_RD = 10104;
constexpr int GameMessage_HB = 10105;
constexpr int GameMessage_CL = 10106;
constexpr int GameMessage_AW = 10107;
constexpr int GameMessage_PauseGameTime = 10110;
constexpr int GameMessage_ResumeGameTime = 10111;

constexpr int StoryStart = 10201;
constexpr int StoryEnd = 10202;
constexpr int StoryUpdate = 10203;

constexpr int ShitStateChange = 10301;
constexpr int WaterStateChange = 10302;
constexpr int LoadBuildingDecoSuccess = 10303;

constexpr int DoLotterySuccess = 10401;
constexpr int DoExchangeSuccess = 10402;
constexpr int MsgKey_OnUnlockACat = 10403;
constexpr int OnActivityRefresh = 10404;

// 10503 is followed by 10510 and 10511.
constexpr int DoStoreBuySuccess_Furn = 10503;
constexpr int DoStoreShowRwdSuccess = 10510;
constexpr int DoAfterStoreShowRwd = 10511;

constexpr int DoRenameHotelSuccess = 10601;
constexpr int LotteryTicketModified = 10602;
constexpr int RefreshCatCoin = 10603;
constexpr int FirstGetCatCoin = 10604;
constexpr int itemAddSuccess = 10611;
constexpr int itemReduceSuccess = 10612;
constexpr int itemModifySuccess = 10613;
constexpr int currencyModifySuccess = 10614;

constexpr int RefreshEggInfo = 10701;
constexpr int HatchEggSuccess = 10702;

constexpr int AutoAdvSpeedUpSuccess = 10801;
constexpr int AutoAdvEnd = 10802;

// Kept apart from the events of the snapshot itself: whoever needs the late data has to wait for
// this one.
constexpr int LateDataRead = 10900;  // what the snapshot leaves out, asked for after it
constexpr int ResolutionChanged = 10901;
constexpr int SafeAreaChanged = 10903;
constexpr int DayNightStateChanged = 10904;

constexpr int FarmAreaLvUpSuccess = 11101;
constexpr int FarmInvStateRefresh = 11102;

constexpr int ProductSoldOut = 11201;
constexpr int OnUpdateProductSoldOutList = 11202;
// The spelling is part of the identifier alone; the bus carries the number.
constexpr int OnModefineProductList = 11203;
constexpr int OnModefineDealItemAmount = 11204;

constexpr int OnReName = 11601;
constexpr int OnReAvatar = 11602;
constexpr int OnReFrame = 11603;
constexpr int OnReTitle = 11604;

constexpr int SocialListRefresh = 13901;

constexpr int BattlePassSeasonChanged = 14401;
constexpr int BattlePassRcvRwd = 14404;
constexpr int BattlePassRcvRwdAll = 14405;
// Closes its hundred, away from its siblings; the next block starts two numbers on, at 14501.
constexpr int BattlePassScoreChanged = 14499;

constexpr int ContinuousBuyLimitGiftProcessModify = 14501;
constexpr int TurnOffLimitGift = 14502;

constexpr int UpdateShutdownTime = 14701;

constexpr int UpdateNewGuideTask = 14899;

constexpr int IsCheckGuildState = 15300;
constexpr int OnRecommendedGuildLoaded = 15301;
constexpr int OnGuildInfoLoaded = 15302;
constexpr int OnGuildInfoChecked = 15303;
constexpr int OnGuildInfoModefied = 15304;
constexpr int OnGuildApplicationChanged = 15318;
constexpr int OnGuildApplyNewMember = 15319;
constexpr int OnGuildContribution = 15323;
// From here to Key_5399 the digits in a name are its value less 10000: 5331 for 15331, 5395 for
// 15395. Renumber one and its name has to change with it.
constexpr int Key_5331_SendSticker = 15331;
constexpr int Key_5395_On_AddGuildMsg = 15395;
constexpr int Key_5396_On_AddGuildMsg = 15396;
constexpr int Key_5397_On_BeRemove = 15397;
constexpr int Key_5398_On_BeModify_Position = 15398;
constexpr int Key_5399_On_BeApply_Join = 15399;

// Here the name has only the first two digits: 15701 less 10000 is 5701, and 57 is shared by the
// three events down to 15703.
constexpr int Key_57_OnMainTaskCanOpen = 15701;
constexpr int Key_57_OnMainTaskClose = 15702;
constexpr int Key_57_OnTaskListSort = 15703;
// From here on the names carry all four digits again, 5721 for 15721.
constexpr int Key_5721_OnMainTaskTimerModify_5s = 15721;
constexpr int Key_5722_OnPassAMainTask = 15722;
constexpr int Key_5723_OnHotelLevelModify = 15723;
constexpr int Key_5724_OnCollectGameModify = 15724;
constexpr int Key_5725_OnSigningModify = 15725;
}  // namespace ClientMessageConst
