/*
 * Turns what happens in the game into messages for SDKManager's Statistics. Each public function
 * gathers its parameters, picks one of the Event constants and hands both to Send, SendOnce or
 * SendAlways. Send is silent unless IsRelaese is set, SendOnce also keeps a stored marker so that
 * an event goes out a single time, and SendAlways, at the end of both, builds the message.
 * SendLogin alone calls SendAlways directly and so is told on a test server too. It shares
 * isFirstSendLogin with SendLogout, which makes room for the next login.
 */
#include "sdk/StatisticsHelper.h"

#include <stdexcept>
#include <utility>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"

namespace {
// The name goes out as eventName and the type as statisticsType. For events sent by SendOnce the
// name is also the stored marker, or the beginning of it.
struct Event {
    const char* name;
    int type;
};
// The constant's own name becomes the text that is sent. Renaming a constant therefore renames the
// event in the reports and, for those sent once, lets it go out again where the old marker is
// already stored.
#define EVENT(name, type) constexpr Event name{#name, type}
namespace StatisticsConstant {
// These numbers leave the game with every message, so an existing one cannot be changed without
// changing what the receiver gets.
EVENT(Startup, 1);
EVENT(Login, 2);
EVENT(Register, 3);
EVENT(Logout, 4);
EVENT(First_Startup, 5);
EVENT(First_Login_SDK, 6);
EVENT(First_Login_Kbe, 7);
EVENT(RealName_First_Show, 10);
EVENT(RealName_First_Click, 11);
EVENT(RealName_First_Success, 12);
EVENT(RealName_First_Failed, 13);
EVENT(Pay_Click, 22);
EVENT(Pay_Success, 23);
EVENT(Pay_Click_First, 25);
EVENT(Pay_Success_First, 26);
EVENT(Pay_QuickGiftPop_First, 27);
EVENT(Pay_SendBuyRecommendGift, 28);
EVENT(Ads_Show, 31);
EVENT(Ads_Click, 32);
EVENT(Ads_Success, 33);
EVENT(NewGuidTask_Finish, 51);
EVENT(UpdateUserProperties, 100);
EVENT(Level_Unlock, 111);
EVENT(Level_Enter, 112);
EVENT(Level_Success, 113);
EVENT(Level_Failed, 114);
EVENT(Cat_Unlock, 121);
EVENT(Building_Unlock, 131);
EVENT(Story_Enter, 141);
EVENT(Story_End, 142);
EVENT(Story_Step, 143);
EVENT(CollectGame_Enter, 151);
EVENT(CollectGame_Success, 152);
EVENT(CollectGame_Failed, 153);
EVENT(CollectGame_Unlock, 154);
EVENT(CollectGame_Page_Unlock, 155);
EVENT(CollectGame_Main_TotalMaxCombo, 156);
EVENT(CollectGame_First_Enter_Money, 157);
EVENT(PayFurnGift, 161);
EVENT(PayBattlePassUnlock, 171);
EVENT(PayBattlePassLvUp, 172);
EVENT(BattlePassLvMax, 173);
EVENT(CollectGame_NormalEnter, 181);
EVENT(CollectGame_NormalSuccess, 182);
EVENT(CollectGame_NormalFailed, 183);
EVENT(CollectGame_NormalFirst_Enter_Money, 187);
EVENT(CollectGame_HardEnter, 191);
EVENT(CollectGame_HardSuccess, 192);
EVENT(CollectGame_HardFailed, 193);
EVENT(CollectGame_HardFirst_Enter_Money, 197);
EVENT(Lottery_Crystal2Snapper, 200);
EVENT(ExchangeTurnTableTicket, 210);
EVENT(ExchangeCatSkin, 220);
}  // namespace StatisticsConstant
#undef EVENT
using namespace StatisticsConstant;

// Some parameters travel as text and some as numbers: T(7) gives "7", while the price of a
// purchase stays a number. Wrapping a field or unwrapping it changes the type that the platform
// layer receives.
std::string T(int number) { return std::to_string(number); }

// Does not look at IsRelaese: whoever calls this directly is heard from test servers as well.
void SendAlways(const Event& event, const Json& params, const Json& hmsParam) {
    Log::Info(std::string("StatisticsHelper::") + event.name);  // without its numbers: some are the player's own
    Json message = Json::object({{"statisticsType", event.type}, {"eventName", event.name}, {"params", params}});
    // Without extra parameters the key is left out altogether, not sent as null.
    if (!hmsParam.isNull()) message.set("hmsParam", hmsParam);
    SDKManager::GetInstance().Statistics(message);
}
void Send(const Event& event, const Json& params = Json::object(), const Json& hmsParam = Json()) {
    if (StatisticsHelper::IsRelaese) SendAlways(event, params, hmsParam);
}
// With eachPlayer the marker is kept for the player, otherwise for the installation. Lookup and
// saving must get the same value, or the marker would be sought in one place and written in
// another.
void SendOnce(const Event& event, const std::string& marker, bool eachPlayer, const Json& params = Json::object()) {
    // IsRelaese is asked first, so play on a test server does not use up the marker and the event
    // can still be sent later. What is stored under the marker is not read: its presence is
    // enough.
    if (!StatisticsHelper::IsRelaese || PlayerPrefabsUtil::HasPlayerDataKey(marker, eachPlayer)) return;
    PlayerPrefabsUtil::SavePlayerData(marker, "", eachPlayer);
    Send(event, params);
}

// The partners' stores number their players themselves.
std::string ChannelPlayerID(const std::string& playerID) {
    const SDKChannel channel = GameSDKManager::curSDKChannel;
    const bool ours = channel == SDKChannel::Default || channel == SDKChannel::Android_Taptap || channel == SDKChannel::IOS;
    return ours ? playerID : T(static_cast<int>(channel)) + "_" + playerID;
}
Json ParamsOf(const StatisticsHelper::Player& player) {
    return Json::object(
        {{"playerID", ChannelPlayerID(player.playerID)}, {"playerName", player.playerName}, {"loginType", player.loginType}, {"loginMethod", player.loginMethod}});
}

std::string LevelRefId(const std::string& first, const std::string& second) { return first + "_" + second; }
// The two parts are sent singly and joined: 3 and 12 give firstLevel "3", secondLevel "12" and
// levelRefId "3_12". The overload for int turns its numbers into text first, so both kinds of
// caller send the same form.
Json Level(const std::string& first, const std::string& second) {
    return Json::object({{"firstLevel", first}, {"secondLevel", second}, {"levelRefId", LevelRefId(first, second)}});
}
Json Level(int first, int second) { return Level(T(first), T(second)); }

// The marker holds event and level, so each level is told once for each of the three events. Level
// 3, 12 of the main road is marked "CollectGame_First_Enter_Money#3_12", and with 50 gold its
// showParams are "3_12#50". What goes into the gold field comes separately as shown, because the
// hard challenge writes it differently.
void FirstEnterMoney(const Event& event, int first, int second, int gold, const Json& shown) {
    const std::string level = LevelRefId(T(first), T(second));
    SendOnce(event, std::string(event.name) + "#" + level, false, Level(first, second).set("gold", shown).set("showParams", level + "#" + T(gold)));
}

// The events must stand in the order main, normal, hard, since collectType counts from 1 and picks
// by place: 2 takes the second. The array's size is part of the parameter's type, so a list of
// more than three does not compile.
void Ended(const Event (&events)[3], int collectType, int first, int second) {
    // An unknown kind is dropped without a message, which also keeps the index below inside the
    // array.
    if (collectType < 1 || collectType > 3) return;
    const Json level = Level(first, second);
    Json params = Json::object({{"collectType", T(collectType)}});
    for (const auto& [key, value] : level.members()) params.set(key, value);
    Send(events[collectType - 1], params);
}

// For "3_1_7" the stage is "3_1" and, when asked for, the step is "7". Callers build this before
// Send looks at IsRelaese, so an id that is too short throws on test servers too.
Json Story(const std::string& storyRefId, bool step) {
    const auto parts = MyStringUtil::Split(storyRefId, '_');
    // Guards the indexing below: parts[1] is always read, parts[2] only for a step.
    if (parts.size() < (step ? 3 : 2)) throw std::runtime_error("no story: " + storyRefId);
    Json params = Json::object({{"storyRefId", storyRefId}, {"stage", parts[0] + "_" + parts[1]}});
    if (step) params.set("step", T(MyJsonUtils::ParseInt(parts[2])));
    return params;
}

void Ads(const Event& event, AdsEnterKind kind) { Send(event, Json::object({{"entranceId", T(static_cast<int>(kind))}})); }

// Fills two objects: the payment itself goes as params, and what surrounds it, such as discount,
// entry and quantity, as hmsParam.
void Pay(const Event& event, const StatisticsHelper::Purchase& one, int hotelLevel = 0) {
    // Indexed by the value of PayType, so the order must follow that enum, and a new way to pay
    // needs its name at its own number. AliPay is 2 and finds "AliPay"; the empty first place
    // serves 0, which a Purchase has until payType is set.
    static constexpr const char* names[] = {"", "Wechat", "AliPay", "QQ", "ApplePay", "Huawei", "Douyin", "Bilibili", "OPPO", "Vivo", "Leyuan233"};
    // As an unsigned number a negative value becomes a huge one, so the single comparison with the
    // table's size below covers both ends. A value outside gets an empty payMethod but keeps its
    // number in payType.
    const auto type = static_cast<std::size_t>(one.payType);
    Json more = Json::object({{"discount", one.discount},
                              {"entry", one.entry},
                              {"firstpay", one.firstpay ? 1 : 0},
                              {"productDescName", one.productDescName},
                              {"quantity", one.quantity}});
    // Zero stands for no level given, and the field is then left out.
    if (hotelLevel) more.set("level", hotelLevel);
    Send(event,
         Json::object({{"payType", T(static_cast<int>(type))},
                       {"productId", one.refId},
                       {"orderId", one.orderId},
                       {"price", one.price},
                       {"currencyType", one.currencyType},
                       {"payMethod", type < std::size(names) ? names[type] : ""},
                       {"productName", one.productName}}),
         more);
}
}  // namespace

void StatisticsHelper::SendFirstStartup() { SendOnce(First_Startup, First_Startup.name, false); }
void StatisticsHelper::SendStartup() { Send(Startup); }
void StatisticsHelper::SendFirstLoginSDK(const std::string& userId, const std::string& playerName, int loginType, int loginMethod) {
    // The marker belongs to the installation, so a second account on the same device is not
    // reported.
    SendOnce(First_Login_SDK, First_Login_SDK.name, false,
             Json::object({{"userId", userId}, {"playerName", playerName}, {"loginType", T(loginType)}, {"loginMethod", T(loginMethod)}}));
}
void StatisticsHelper::SendLogin(const Player& player, const std::string& serverName, bool isNewPlayer, int currentLevel) {
    // The exchange sets the flag and gives back its old value in one step: the first call passes,
    // later ones return here until a logout clears it.
    if (std::exchange(isFirstSendLogin, true)) return;
    // Since this one is also sent from test servers, isRelaese goes along to tell the two apart.
    SendAlways(Login, ParamsOf(player).set("isRelaese", IsRelaese ? "1" : "0"),
               Json::object({{"serverName", serverName}, {"isNewPlayer", isNewPlayer ? "1" : "0"}, {"currentLevel", currentLevel}}));
}
void StatisticsHelper::SendFirstLoginKbe(const Player& player) { SendOnce(First_Login_Kbe, First_Login_Kbe.name, false, ParamsOf(player)); }
void StatisticsHelper::SendRegister(const Player& player) { Send(Register, ParamsOf(player)); }
void StatisticsHelper::SendLogout(const std::string& playerID) {
    // Lets the next login be reported again. On a test server the flag stays set, so there a login
    // is told once however often the player logs out.
    if (IsRelaese) isFirstSendLogin = false;
    Send(Logout, Json::object({{"playerID", ChannelPlayerID(playerID)}}));
}
void StatisticsHelper::SendRealNameFirstShow() { SendOnce(RealName_First_Show, RealName_First_Show.name, true); }
void StatisticsHelper::SendRealNameFirstClick() { SendOnce(RealName_First_Click, RealName_First_Click.name, true); }
void StatisticsHelper::SendRealNameFirstSuccess() { SendOnce(RealName_First_Success, RealName_First_Success.name, true); }
void StatisticsHelper::SendRealNameFirstFailed(const std::string& error) {
    // Only the first failure is told, with its error; the errors of later ones are not sent.
    SendOnce(RealName_First_Failed, RealName_First_Failed.name, true, Json::object({{"error", error}}));
}

void StatisticsHelper::SendUpdateUserProperties(const Json& properties) { Send(UpdateUserProperties, properties); }
// Travels as a change of a single user property, under the same event as any other set of
// properties.
void StatisticsHelper::SendUpdateLast_stayUI(const std::string& uiName) { SendUpdateUserProperties(Json::object({{"last_stayUI", uiName}})); }
void StatisticsHelper::SendUnlockLevel(const std::string& first, const std::string& second) { Send(Level_Unlock, Level(first, second)); }
void StatisticsHelper::SendLevelEnter(const std::string& first, const std::string& second) { Send(Level_Enter, Level(first, second)); }
void StatisticsHelper::SendLevelSuccess(const std::string& first, const std::string& second) { Send(Level_Success, Level(first, second)); }
void StatisticsHelper::SendLevelFailed(const std::string& first, const std::string& second) { Send(Level_Failed, Level(first, second)); }
void StatisticsHelper::SendUnlockCat(const std::string& catId) { Send(Cat_Unlock, Json::object({{"catId", catId}})); }
// Both arguments are strings, so swapping them compiles; kind comes first, and is one of the
// Build_Kind values.
void StatisticsHelper::SendUnlockBuild(const std::string& kind, const std::string& buildRefId) {
    Send(Building_Unlock, Json::object({{"buildRefId", buildRefId}, {"buildKind", kind}}));
}
// A longer id may be given here: "3_1_7" is sent whole as storyRefId, with stage "3_1" and no
// step.
void StatisticsHelper::SendStoryEnter(const std::string& storyRefId) { Send(Story_Enter, Story(storyRefId, false)); }
void StatisticsHelper::SendStoryEnd(const std::string& storyRefId) { Send(Story_End, Story(storyRefId, false)); }
void StatisticsHelper::SendStoryStep(const std::string& storyRefId) { Send(Story_Step, Story(storyRefId, true)); }
void StatisticsHelper::Send_NewGuidTask_Finish(const std::string& taskId, const std::string& day) {
    Send(NewGuidTask_Finish, Json::object({{"taskId", taskId}, {"day", day}}));
}

void StatisticsHelper::SendCollectGameEnter(int first, int second) { Send(CollectGame_Enter, Level(first, second)); }
void StatisticsHelper::SendCollectGameNormalEnter(int first, int second) { Send(CollectGame_NormalEnter, Level(first, second)); }
void StatisticsHelper::SendCollectGameHardEnter(int first, int second) { Send(CollectGame_HardEnter, Level(first, second)); }
// The gold is passed twice: once for showParams and once as the field's value, here a plain
// number.
void StatisticsHelper::SendCollectGameFirstEnterMoney(int first, int second, int gold) { FirstEnterMoney(CollectGame_First_Enter_Money, first, second, gold, gold); }
void StatisticsHelper::SendCollectGameNormalFirstEnterMoney(int first, int second, int gold) {
    FirstEnterMoney(CollectGame_NormalFirst_Enter_Money, first, second, gold, gold);
}
void StatisticsHelper::SendCollectGameHardFirstEnterMoney(int first, int second, int gold) {
    // For 50 gold the field holds the text "50_", while showParams keep the plain 50.
    FirstEnterMoney(CollectGame_HardFirst_Enter_Money, first, second, gold, T(gold) + "_");  // the reports expect it so
}
void StatisticsHelper::SendCollectGameSuccess(int collectType, int first, int second) {
    Ended({CollectGame_Success, CollectGame_NormalSuccess, CollectGame_HardSuccess}, collectType, first, second);
}
void StatisticsHelper::SendCollectGameFailed(int collectType, int first, int second) {
    Ended({CollectGame_Failed, CollectGame_NormalFailed, CollectGame_HardFailed}, collectType, first, second);
}
void StatisticsHelper::SendCollectGameUnlock(int first, int second) { Send(CollectGame_Unlock, Level(first, second)); }
void StatisticsHelper::SendCollectGamePageUnlock(int page) { Send(CollectGame_Page_Unlock, Json::object({{"page", T(page)}})); }
// No marker is kept, so each call sends. Level 3, 12 with a combo of 40 gives showParams
// "3_12#40", the same pattern as for the first entry's gold.
void StatisticsHelper::SendCollectGameMainTotalMaxCombo(int first, int second, int totalMaxCombo) {
    Send(CollectGame_Main_TotalMaxCombo,
         Level(first, second).set("totalMaxCombo", T(totalMaxCombo)).set("showParams", LevelRefId(T(first), T(second)) + "#" + T(totalMaxCombo)));
}

void StatisticsHelper::SendAdsShow(AdsEnterKind kind) { Ads(Ads_Show, kind); }
void StatisticsHelper::SendAdsClick(AdsEnterKind kind) { Ads(Ads_Click, kind); }
void StatisticsHelper::SendAdsSuccess(AdsEnterKind kind) { Ads(Ads_Success, kind); }
void StatisticsHelper::SendPayClick(const Purchase& purchase) { Pay(Pay_Click, purchase); }
// Despite its event's name nothing is remembered here: each call sends, and it is for the caller
// to know that this is the first. The same holds for SendPaySuccess_First and SendQuickGiftPop.
void StatisticsHelper::SendPayClick_First(const Purchase& purchase) { Pay(Pay_Click_First, purchase); }
// The only payment event that passes a level on; it arrives inside hmsParam, not among the params.
void StatisticsHelper::SendPaySuccess(const Purchase& purchase, int hotelLevel) { Pay(Pay_Success, purchase, hotelLevel); }
void StatisticsHelper::SendPaySuccess_First(const Purchase& purchase) { Pay(Pay_Success_First, purchase); }
// Does not go through Pay, so it has neither payMethod nor hmsParam. The crystals are sent as
// text, the price as a number.
void StatisticsHelper::SendPayFurnGift(PayType payType, const std::string& orderId, const std::string& productName, int crystal, int price) {
    Send(PayFurnGift,
         Json::object({{"payType", T(static_cast<int>(payType))}, {"orderId", orderId}, {"crystal", T(crystal)}, {"price", price}, {"productName", productName}}));
}
void StatisticsHelper::SendQuickGiftPop(int mode) { Send(Pay_QuickGiftPop_First, Json::object({{"mode_QuickGift", T(mode)}})); }
void StatisticsHelper::SendBuyRecommendGift(const std::string& productId, const std::string& orderId, int mode) {
    Send(Pay_SendBuyRecommendGift, Json::object({{"productId", productId}, {"orderId", orderId}, {"mode_QuickGift", T(mode)}}));
}
void StatisticsHelper::SendPayBattlePassUnlock(int seasonId, int level, int crystal) {
    Send(PayBattlePassUnlock, Json::object({{"seasonId", T(seasonId)}, {"level", T(level)}, {"crystal", T(crystal)}}));
}
void StatisticsHelper::SendPayBattlePassLvUp(int seasonId, int level, int buyCount, int crystal) {
    Send(PayBattlePassLvUp, Json::object({{"seasonId", T(seasonId)}, {"level", T(level)}, {"buyCount", T(buyCount)}, {"crystal", T(crystal)}}));
}
// The season is text already, unlike in the two functions above, which turn theirs into the same
// form.
void StatisticsHelper::SendBattlePassLvMax(const std::string& seasonId, int buyCount) {
    Send(BattlePassLvMax, Json::object({{"seasonId", seasonId}, {"buyCount", T(buyCount)}}));
}
void StatisticsHelper::Crystal2SnapperOnLottery(const std::string& activityId, int times, int changed) {
    // Times and amount stay numbers here, unlike the counts of the battle pass.
    Send(Lottery_Crystal2Snapper, Json::object({{"lotteryActivityId", activityId}, {"lotteryTimes", times}, {"n_Crystal2Snapper", changed}}));
}
void StatisticsHelper::SendExchangeTurnTableTicket(int actId, int exTimes, int crystalNum) {
    Send(ExchangeTurnTableTicket, Json::object({{"activityId", T(actId)}, {"exTimes", exTimes}, {"crystalNum", crystalNum}}));
}
void StatisticsHelper::SendExchangeCatSkin(int protocolType, int catId, const std::string& decos, int crystalNum, int goldNum) {
    // Two fields are named differently from their arguments: decos is sent as content and goldNum
    // as gold.
    Send(ExchangeCatSkin, Json::object({{"protocolType", protocolType}, {"catId", T(catId)}, {"content", decos}, {"crystalNum", crystalNum}, {"gold", goldNum}}));
}
