#include "net/GameKbeManager.h"

#include <charconv>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "core/VersionManager.h"
#include "engine/Device.h"
#include "game/start/UIStart.h"
#include "lib/Log.h"
#include "net/GameHttpManager.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/ServerErrorDescrs.h"
#include "net/clientApp.h"
#include "sdk/GameSDKManager.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
constexpr float reloginEvery = 10;
enum LoginMethod { ByPhone = 1, ById = 2 };
}  // namespace

GameKbeManager& GameKbeManager::GetInstance() {
    if (auto* session = GameManager::GetInstance().GetBaseManager<GameKbeManager>(BaseManagerKind::GameKbe)) return *session;
    throw std::runtime_error("there is no session");
}

void GameKbeManager::InitData() {
    KbeLink& link = clientApp::GetInstance().link;
    link.onLoginFailed.Set(this, [this](int code) { onLoginFailed(code); });
    link.onKicked.Set(this, [this](int code) { onKicked(code); });
    link.onDisconnected.Set(this, [this] { onDisconnected(); });
    QEventSystem::GetInstance().Register(KbeMessageKind::Login, this, [this](int, const Json& result) { OnLogin(result); });
}

void GameKbeManager::OnClear() {
    DoDisconnect();
    DoReset();
}

void GameKbeManager::DoReset() {
    kbeKeyManager = std::make_unique<KbeKeyManager>();
    isFirstLoad = true;
}

// Between a reconnect and its snapshot nothing is sent: the server may have another story to tell.
bool GameKbeManager::CanSend() const { return account && account->State() == Account::OnloadingEventEnum::GetOver; }

void GameKbeManager::_UpdateData() {
    if (!CanSend()) return;
    if (const std::string batch = kbeKeyManager->SendMertgetMessage(); !batch.empty()) account->reqCommonEvent_Protobuf_List(batch);
}

// --- login ---

// Numbers come as such or as texts.
std::string GameKbeManager::TextOf(const char* key) const {
    const Json& value = loginMessage[key];
    return value.isNull() ? "" : value.isString() ? value.str() : value.dump();
}
int GameKbeManager::NumberOf(const char* key) const {
    const std::string text = TextOf(key);
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

void GameKbeManager::OnLogin(const Json& result) {
    loginMessage = result;
    if (NumberOf("result") != 1 && !result["result"].boolean()) {
        Log::Warning("GameKbeManager::OnLogin, SDK Login 失败");
        SceneManager::GetInstance().ShowCommonLineTip("授权失败啦~~");
        return;
    }
    Log::Info("GameKbeManager::OnLogin, SDK Login 授权成功");
    BuildLoginData();
    tempUserId = PlayerPrefabsUtil::GetPlayerData(Const::Player_Prefs_Key_TempUserId, false);
    if (!tempUserId.empty()) PlayerPrefabsUtil::DeletePlayerDataKey(Const::Player_Prefs_Key_TempUserId, false);
    LoingKbe();
}

void GameKbeManager::BuildLoginData() {
    Json data = Json::object({{"channel", static_cast<int>(GameSDKManager::curSDKChannel)},
                              {"userName", getUserName()},
                              {"gameVersion", VersionManager::GetNewestVersion()},
                              {"avatarUrl", TextOf("avatarUrl")},
                              {"IsServerRelaese", GameHttpManager::GetInstance().IsServerRelaese() ? 1 : 0},
                              {"loginType", std::to_string(NumberOf("loginType"))},
                              {"loginMethod", std::to_string(getLoginMethod())},
                              {"deviceModel", Device::Model()},
                              {"deviceId", Device::Id()}});
    if (getLoginMethod() == ByPhone)
        for (const char* key : {"verifyCode", "session"})
            if (const Json* value = loginMessage.find(key)) data.set(key, *value);
    loginData = data.dump();
}

void GameKbeManager::SetPhone(const std::string& number) {
    setLoginMethod(ByPhone);
    setUserId(number);
    setLoginType(0);
}
void GameKbeManager::setLoginSession(const std::string& session) {
    loginMessage.set("session", session);
    BuildLoginData();
}

std::string GameKbeManager::getAccountName() const {
    const int method = getLoginMethod();
    return method == ByPhone || method == ById ? getUserId() : std::to_string(static_cast<int>(GameSDKManager::curSDKChannel)) + "_" + getUserId();
}

void GameKbeManager::LoingKbe() {
    if (std::exchange(isLogining, true)) return;
    Log::Info("GameKbeManager::LoingKbe , 正在 登录");
    clientApp& client = clientApp::GetInstance();
    client.Refresh();
    client.link.Login(client.ip, client.port, tempUserId.empty() ? getAccountName() : tempUserId, KbeConfigConst::Password(), loginData);
}

void GameKbeManager::reLogin() {
    Log::Info("GameManager::reLogin,断线重连中.....");
    isLogining = false;
    LoingKbe();
}

void GameKbeManager::DoDisconnect() {
    StopRelogin();
    isLogining = false;
    clientApp::GetInstance().link.Disconnect(false);
}

void GameKbeManager::StopRelogin() {
    TimeUtils::GetInstance().RemoveInterval(reloginTimer_);
    reloginTimer_.clear();
}

void GameKbeManager::onLoginSuccessfully(Account& entity) {
    Log::Info("GameKbeManager::onLoginSuccessfully,login is successfully!(登陆成功!)");
    account = &entity;
    isLogining = isKicked = false;
    QEventSystem::GetInstance().Send(KbeMessageKind::Login_Success, loginMessage);
    if (SceneManager* scene = SceneManager::Current()) scene->DoHideWaitingNetwork();
    StopRelogin();
}

// In the game the next attempt comes by itself. On the start screen each refusal leads back to where the player can choose again.
void GameKbeManager::onLoginFailed(int code) {
    isLogining = false;
    Log::Warning("GameKbeManager::onLoginFailed,login is failed(登陆失败), err=" + ServerErrorDescrs::serverErrStr(code) + " " + std::to_string(code));
    SceneManager* scene = SceneManager::Current();
    UIStart* start = UIStart::Current();
    if (!scene) return;
    const auto box = [&](const std::string& title, const std::string& content) {
        if (start) start->OnLoginFailed(title, content);
    };
    const auto tip = [&](const std::string& text) {
        scene->ShowCommonLineTip(text);
        if (start) start->ReShowUILogin();
    };
    const std::string player = "\n玩家ID:" + KbeConfigConst::playerID;
    const int type = NumberOf("loginType");
    const bool byPlatform = (type >= 1 && type <= 5) || type == 81 || type == 82;
    switch (code) {
        case 1: return box("服务器正在维护", "非常抱歉，游戏服务器目前正在维护当中，暂时无法进入游戏，请留意游戏内公告");
        case 23: return tip(byPlatform ? "登录失败，当前登录方式未绑定游戏账号" : "登录失败，不存在的账号");
        case 25:
            if (start) start->SetCommonMSGBoxOnLogoEnd("检查到新版本~", "有新的游戏安装包更新咯！请及时安装最新版本！", GameSDKManager::CommonMSGType_GoAppStorePage());
            return;
        case 30: return tip("验证码有误，请重新登录");
        case 31: return tip("登录凭证超时,请重新登录");
        case 40: return box("登陆失败", "网络无法访问!请检查网络配置" + player);
        default: return box("登陆失败", "非常抱歉，登录失败！\n" + ServerErrorDescrs::serverErr(code).descr + player);
    }
}

void GameKbeManager::onKicked(int code) {
    Log::Warning("GameKbeManager::onKicked, kick disconnect!, reason=" + ServerErrorDescrs::serverErrStr(code));
    isKicked = true;
    StopRelogin();
    BaseCommonMSGType options(&GameManager::GetInstance());
    options.successCall = [] {
        Log::Warning("GameKbeManager::onKicked,点击确认按钮， 重进");
        GameManager::GetInstance().Relogin();
    };
    options.bgCall = [] {};
    options.autoClose = false;
    if (SceneManager* scene = SceneManager::Current()) scene->ShowCommonMSGBox("温馨提示", ServerErrorDescrs::serverErr(code).descr, options);
    else GameManager::GetInstance().Relogin();
}

// At once, and then every ten seconds until one succeeds.
void GameKbeManager::onDisconnected() {
    if (isKicked) return Log::Warning("GameKbeManager::onDisconnected,disconnect! 你已被踢下线，不重连!");
    Log::Warning("GameKbeManager::onDisconnected,disconnect! will try to reconnect...(你已掉线，尝试重连中!)");
    if (SceneManager* scene = SceneManager::Current()) scene->DoShowWaitingNetwork();
    if (reloginTimer_.empty()) reloginTimer_ = TimeUtils::GetInstance().AddInterval(this, [this](int) { reLogin(); }, {.time = reloginEvery, .delay = -1});
}

// --- the snapshot ---

void GameKbeManager::OnLoadingEvent_ProtoBuf(const Json& snapshot) {
    if (!isFirstLoad) return OnRefreshLoading(snapshot);
    isFirstLoad = false;
    kbeKeyManager->SetReqKey(snapshot["key"].i32());
    if (auto* clock = GameManager::GetInstance().GetBaseManager<GameTimeManager>(BaseManagerKind::Time)) clock->ReadNowTime(snapshot, true);
    if (auto* players = GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData)) players->InitServerPlayerData(snapshot);
    Log::Info("下载成功！");
    QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess, loginMessage);
}

// More requests than this client has sent: played elsewhere meanwhile. None at all: the server forgot the session.
void GameKbeManager::OnRefreshLoading(const Json& snapshot) {
    const int key = snapshot["key"].i32();
    if (key == 0 || key > kbeKeyManager->GetKey() - 1) {
        Log::Warning(key ? "GameKbeManager::OnRefreshLoading:: Play at other device , Do Relogin" : "GameKbeManager::OnRefreshLoading:: Sever Clear Crash , Do Relogin");
        return GameManager::GetInstance().Relogin();
    }
    Log::Info("断线重连数据重新下载成功！");
    if (auto* clock = GameManager::GetInstance().GetBaseManager<GameTimeManager>(BaseManagerKind::Time)) clock->ReadNowTime(snapshot, false);
    if (auto* players = GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData)) players->RefreshServerPlayerData(snapshot);
    pushOfflineMsgToSever();
    QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess);
}

void GameKbeManager::pushOfflineMsgToSever() {
    kbeKeyManager->ResendAll(
        [this](const IMessage& message) {
            if (account) account->reqCommonEvent_ProtoBuf(message);  // the connection may end meanwhile
        },
        [this](const std::string& batch) {
            if (account) account->reqCommonEvent_Protobuf_List(batch);
        });
}

// --- requests and replies ---

// Converted first: one that does not fit leaves no trace.
std::optional<int> GameKbeManager::Record(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    const int type = request["type"].i32();
    const auto refuse = [&](const std::string& why) -> std::optional<int> {
        Log::Error("GameKbeManager: request " + std::to_string(type) + " refused: " + why);
        if (fail) fail(Json::object({{"type", type}, {"state", -1}}));
        return std::nullopt;
    };
    if (isFirstLoad) return refuse("在服务器数据下发之前不允许进行数据请求！！！");
    Json keyed = request;
    keyed.set("key", kbeKeyManager->GetKey());
    try {
        IMessage message = MyProtoBufDataUtils::JsonToIMessageWithName(keyed, ProtoBufDataManager::Instance().GetProtoBufClassName(type * 10));
        const int sent = kbeKeyManager->onSend({std::move(message), owner, std::move(success), std::move(fail), isShowUpMenu});
        ShowWaiting();
        return sent;
    } catch (const std::exception& error) {
        return refuse(error.what());
    }
}

bool GameKbeManager::ReqCommonMsgWithKey(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    const auto key = Record(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    if (key && CanSend()) account->reqCommonEvent_ProtoBuf(*kbeKeyManager->Find(*key));
    return key.has_value();
}

MergetMessageData* GameKbeManager::ReqMergetMessage(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto key = Record(request, owner, std::move(success), std::move(fail), true);
    return key ? &kbeKeyManager->AddNewMergetMessage(*key) : nullptr;
}

MergetMessageData* GameKbeManager::ReqMsg(const Json& request, bool isMergetMessage, const Owner& owner, ReplyCall success, ReplyCall fail) {
    if (isMergetMessage) return ReqMergetMessage(request, owner, std::move(success), std::move(fail));
    ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail));
    return nullptr;
}

// Without its other end a request goes unlinked; it stays pending like any other.
void GameKbeManager::BindMessageData(MergetMessageData* source, const MergetMessageData* target, PreMessageTypeEnum kind) {
    if (!source || !target) return;
    (kind == PreMessageTypeEnum::SuccessCall ? source->success : kind == PreMessageTypeEnum::FailCall ? source->fail : source->finish).push_back(target->key);
}

void GameKbeManager::OnCommonEvent_ProtoBuf(const IMessage& reply) {
    const int event = KbeConst::Client_Start + reply.json["type"].i32();
    Guard("event " + std::to_string(event), [&] { QEventSystem::GetInstance().Send(event, reply.json); });
    kbeKeyManager->onReceive(reply.json);
    ShowWaiting();
}

// The player must not act on what a pending request may change.
void GameKbeManager::ShowWaiting() const {
    if (SceneManager* scene = SceneManager::Current()) scene->ShowUpLoading(kbeKeyManager->ShowsWaiting());
}

void GameKbeManager::OnCommonEvent_ProtoBufList(int mergetMessageKey, const std::vector<IMessage>& replies) {
    kbeKeyManager->RemoveMergetMessage(mergetMessageKey);
    for (const IMessage& reply : replies) OnCommonEvent_ProtoBuf(reply);
}
