#include "sdk/GameSDKManager.h"

#include <cstdio>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "data/FmodSoundManager.h"
#include "diag/StatusMonitor.h"
#include "engine/App.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "engine/RichText.h"
#include "engine/Web.h"
#include "lib/Crc32.h"
#include "lib/Log.h"
#include "lib/Setting.h"
#include "lib/Utf8.h"
#include "net/GameHttpManager.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/AES.h"
#include "sdk/StatisticsHelper.h"
#include "ui/popups/CommonLineTip.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
using Type = SDKEventConstant;

Json Request(Type type) { return Json::object({{"type", static_cast<int>(type)}}); }

// Characters beyond the first plane: the server's names don't hold them.
std::string FilterEmoji(const std::string& text) {
    std::string plain;
    for (const char32_t character : Utf8::Decode(text))
        if (character < 0x10000) plain += Utf8::Encode(character);
    return plain;
}

// The platform has something to say, or has finished.
void onAudio(int state) {
    auto* sound = FindManager<FmodSoundManager>();
    if (!sound) return;
    if (state == 1) sound->ResumeAll();
    if (state == 0) sound->PauseAll();
}

void Tip(const std::string& text) {
    if (SceneManager::Current()) SceneManager::ShowCommonLineTip(text);
}
}  // namespace

GameSDKManager& GameSDKManager::GetInstance() {
    if (auto* manager = FindManager<GameSDKManager>()) return *manager;
    throw std::runtime_error("there is no platform manager");
}

void GameSDKManager::InitData() {
    QEventSystem& events = QEventSystem::GetInstance();
    events.Register(Type::Init, this, [this](int, const Json&) { isInitOver = true; });
    events.Register(Type::ONSDKEvent, this, [this](int, const Json& message) { ONSDKEvent(message); });
    // The store tells there that the game server has delivered.
    events.Register(Type::PaySever, this, [](int, const Json& message) { SDKManager::GetInstance().Complete(Type::PaySever, message); });
    events.Register(Type::Audio, this, [](int, const Json& message) { onAudio(message["state"].i32(-1)); });
    StatisticsHelper::isFirstSendLogin = false;
    Json config = GameSDKConstant::GetChannelConfig().GetJsonConfig();
    config.set("type", static_cast<int>(Type::Init));
    SDKManager::GetInstance().DoSDKAPI(config, this, [](const Json&) {});
}

void GameSDKManager::OnClear() {
    login.Renew();
    ResetAd();
}

bool GameSDKManager::IsHWChannel(SDKChannel channel) {
    switch (channel) {
        case SDKChannel::Android_Bili:
        case SDKChannel::Android_Douyin:
        case SDKChannel::Android_Huawei:
        case SDKChannel::Android_OPPO:
        case SDKChannel::Android_Vivo:
        case SDKChannel::Android_233: return true;
        default: return false;
    }
}

std::string GameSDKManager::GetChannelName() {
    switch (curSDKChannel) {
        case SDKChannel::Default: return "官方 ";
        case SDKChannel::Android_Taptap: return "TapTap ";
        case SDKChannel::IOS: return "苹果 ";
        case SDKChannel::Android_Bili: return "bilibili ";
        case SDKChannel::Android_Tencent: return "腾讯 ";
        case SDKChannel::Android_Douyin: return "抖音 ";
        case SDKChannel::Android_HYKB: return "好游快爆 ";
        case SDKChannel::Android_Huawei: return "华为";
        case SDKChannel::Android_Vivo: return "vivo ";
        case SDKChannel::Android_233: return "412 ";
        default: return "";
    }
}

// --- the login ---

void GameSDKManager::LoginSDK(int loginMethod, LoginType type) {
    if (loginMethod != 0) return;
    if (type == LoginType::Vistor) {
        const Json visitor = KbeConfigConst::Vistor_Login();
        OnLogin(visitor);
        QEventSystem::GetInstance().Send(Type::Login, visitor);
        return;
    }
    const Json request =
        Request(Type::Login).set("loginType", static_cast<int>(type)).set("verifyGameUserUrl", GameSDKConstant::GetChannelConfig().Url_Game_Login());
    SDKManager& bridge = SDKManager::GetInstance();
    // A player who came back without an answer may choose again; whichever answer comes first counts.
    if (!bridge.DoSDKAPI(request, login, [this](const Json& answer) { OnLogin(answer); }, SDKManager::playersPatience)) bridge.DoSDKAPI(request);
}

// A failed one changes nothing: somebody may be logged in by another way since.
void GameSDKManager::OnLogin(const Json& loginMessage) {
    const bool done = MyJsonUtils::NumberOr(loginMessage, "result") == 1;
    Log::Info(std::string("GameSDKManager::OnLogin, result = ") + (done ? "1" : "0"));
    if (!done) return;
    if (MyJsonUtils::readString(loginMessage, "userId").empty()) {
        StatusMonitor::GenerateThenPostAbandonedReport(this, {}, true, "5");
        BaseCommonMSGType options(&GameManager::GetInstance());
        options.successCall = [] { GameManager::GetInstance().Relogin(); };
        if (SceneManager* scene = SceneManager::Current())
            scene->ShowCommonMSGBox("授权信息异常", "授权信息异常,将尝试重新登录。如果重复出现此提示请尝试清除应用数据。", options);
        return;
    }
    login.Renew();
    loginJsonMessage = loginMessage;
    loginJsonMessage.set("userName", FilterEmoji(MyJsonUtils::readString(loginMessage, "userName")));
    SaveLoginMessage();
    StatisticsHelper::IsRelaese = GameHttpManager::GetInstance().IsServerRelaese() || GameManager::flag_ForceOpenStatistic;
    StatisticsHelper::SendFirstStartup();
    StatisticsHelper::SendStartup();
    StatisticsHelper::SendFirstLoginSDK(MyJsonUtils::readString(loginMessage, "userId"), getUserName(), static_cast<int>(getLoginType()), getLoginMethod());
    QEventSystem::GetInstance().Send(KbeMessageKind::Login, loginJsonMessage);
    TellProducts();
}

// Enciphered: it opens the account. A visitor who loses this loses the account, with all that was bought.
void GameSDKManager::SaveLoginMessage() const {
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_Login, AES::AESEncrypt(loginJsonMessage.dump(), Device::Id()), false);
    Preferences::Save();
}
void GameSDKManager::ForgetLogin() { PlayerPrefabsUtil::DeletePlayerDataKey(Const::Player_Prefs_Key_Login, false); }
std::optional<Json> GameSDKManager::SavedLogin() {
    std::string text = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_Login, false);
    if (text.empty()) return std::nullopt;
    try {
        if (!text.starts_with('{')) text = AES::AESDecrypt(text, Device::Id());  // older versions wrote it plainly
    } catch (const std::exception& error) {
        Log::Warning(std::string("The saved login is damaged: ") + error.what());
        return std::nullopt;
    }
    const Json saved = MyJsonUtils::stringToJson(text);
    return MyJsonUtils::NumberOr(saved, "result") == 1 ? std::optional(saved) : std::nullopt;
}

std::string GameSDKManager::getUserName() const { return loginJsonMessage["userName"].str(); }
LoginType GameSDKManager::getLoginType() const { return MyJsonUtils::ReadEnum<LoginType>(loginJsonMessage, "loginType"); }
int GameSDKManager::getLoginMethod() const { return MyJsonUtils::readInt(loginJsonMessage, "loginMethod"); }
bool GameSDKManager::HasSession() const { return !loginJsonMessage["session"].str().empty(); }

void GameSDKManager::SetPhone(const std::string& phone) {
    if (loginJsonMessage.isNull()) return;
    loginJsonMessage.set("loginMethod", 1).set("loginType", static_cast<int>(LoginType::Default)).set("userId", phone);
    SaveLoginMessage();
}
void GameSDKManager::SetSession(const std::string& session) {
    if (loginJsonMessage.isNull()) return Log::Warning("G_SDK_M::SetSession: loginJsonMessage none");
    loginJsonMessage.set("session", session);
    GameKbeManager::GetInstance().setLoginSession(session);
    SaveLoginMessage();
}
void GameSDKManager::Quit() { App::Quit(); }

void GameSDKManager::ONSDKEvent(const Json& message) {
    const auto type = static_cast<Type>(message["type"].i32());
    if (type == Type::PayVerifyServer) return PayVerify(message);
    if (type == Type::Push && message.has("messageId")) return mobPushSDKManager.OnNotification(message);
    if (type != Type::Type_FoceLogout) return;
    ForgetLogin();                           // or the next start logs straight in again
    constexpr const char* why = "检测到用户登出操作";
    if (SceneManager::Current()) PopUp<CommonLineTip>().DoShow(why, true);
    // Not at the tip's end: it may go with its scene.
    TimeUtils::GetInstance().AddOnceInterval(this, [] { GameManager::GetInstance().Relogin(); }, RichText::SecondsToRead(why), {.isIgnoreTimeScale = true});
}

// --- the account's services ---

void GameSDKManager::SetRole(const std::string& playerID, const std::string& playerName, bool isNewPlayer, int currentLevel) {
    const bool bilibili = IsSDKChannel(SDKChannel::Android_Bili);
    Json role = Request(Type::Type_NotifyZone);
    role.set("firstLogin", isNewPlayer ? 1 : 0);
    role.set("server_id", bilibili ? Json(ChannelConfig::Bilibili_Server_ID) : Json(static_cast<int>(curSDKChannel)));
    role.set("server_name", bilibili ? ChannelConfig::Bilibili_Server_Name : KbeConfigConst::Server_Current.Server_Name);
    role.set("role_id", playerID).set("role_name", playerName).set("hotel_level", std::to_string(currentLevel));
    SDKManager::GetInstance().DoSDKAPI(role);
}

void GameSDKManager::ReqRealName(const std::string& userId, const std::string& name, const std::string& idNum, const Owner& owner, Answer call) {
    const Json request = Request(Type::RealName).set("userId", userId).set("name", name).set("idNum", idNum);
    if (!SDKManager::GetInstance().DoSDKAPI(request, owner, std::move(call))) Log::Warning("GameSDKManager::ReqRealName, 实名认证中 !");
}

void GameSDKManager::Req_DeleteAccount(const std::string& hotelName, int hotelLevel, const Owner& owner, Call successCall, Call faileCall) {
    const auto& days = Data<TimePlayerData>();
    const Json role = Json::object({{"role_name", hotelName},
                                    {"server_name", KbeConfigConst::Server_Current.Server_Name},
                                    {"level", std::to_string(hotelLevel)},
                                    {"time", days.GetFormatLastLoginTime()}});
    // A platform that says nothing more has done it.
    const auto answered = [=](const Json& answer) {
        const Call& call = answer["result"].i32(1) == 1 ? successCall : faileCall;
        if (call) call();
    };
    if (SDKManager::GetInstance().DoSDKAPI(Request(Type::Type_DeleteAccount).set("gameRoleJSONString", Json::array({role}).dump()), owner, answered)) return;
    Tip("请求注销账号失败");
    if (faileCall) faileCall();
}

// --- the code that a phone receives ---

void GameSDKManager::ReqSendsms(const std::string& tel, const Owner& owner, Call onSuccess, Call onFail) {
    char check[11];
    std::snprintf(check, sizeof check, "0x%x", Crc32::GetCrc32(tel + "_" + Setting("CATHOTEL_SMS_CHECK")));
    Web::Request request;
    request.url = GameSDKConstant::GetChannelConfig().Url_Game_SMS();
    request.json = Json::object({{"mobile", tel}, {"verifyData", check}}).dump();
    request.timeout = 30;
    Web::Send(owner, request, [=](const Web::Answer& answer) {
        const Json reply = answer.Good() ? MyJsonUtils::stringToJson(answer.body) : Json();
        const bool sent = answer.Good() && MyJsonUtils::NumberOr(reply, "code") == 0;  // whatever else it says
        const std::string error = answer.Good() ? reply["errmsg"].str() : answer.error;
        Tip(sent ? "验证码已发送,请注意查收" : "验证码发送失败\n" + error);
        if (const Call& call = sent ? onSuccess : onFail) call();
    });
}
