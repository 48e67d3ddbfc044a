#include "net/GameKbeManager.h"

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "lib/Bytes.h"
#include "lib/Log.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/ServerErrorDescrs.h"

namespace {
constexpr float reloginEvery = 10;
}  // namespace

GameKbeManager& GameKbeManager::GetInstance() {
    if (auto* session = GameManager::GetInstance().GetBaseManager<GameKbeManager>(BaseManagerKind::GameKbe)) return *session;
    throw std::runtime_error("there is no session");
}

void GameKbeManager::InitData() {
    link_.onLoginDone.Set(this, [this](int, int player) { OnLoginSuccessfully(player); });
    link_.onLoginFailed.Set(this, [this](int code) { OnLoginFailed(code); });
    link_.onKicked.Set(this, [this](int code) { OnKicked(code); });
    link_.onDisconnected.Set(this, [this] { OnDisconnected(); });
    link_.onCalled.Set(this, [this](const std::string& method, const std::string& blob) { OnCalled(method, blob); });
    QEventSystem::GetInstance().Register(KbeMessageKind::Login, this, [this](int, const Json& result) { OnLogin(result); });
    TimeUtils::GetInstance().AddInterval(this, [this](int) { Frame(); }, {.isIgnoreTimeScale = true});
}

void GameKbeManager::DoReset() {
    kbeKeyManager = std::make_unique<KbeKeyManager>();
    account = nullptr;
    isFirstLoad = true;
}

void GameKbeManager::SetServer(const std::string& host, int port) {
    KbeConfigConst::Server_Current.Server_IP = host;
    KbeConfigConst::Server_Current.Server_Port = port;
}

// The link is read also while a login goes on; the batch of the frame leaves with it.
void GameKbeManager::Frame() {
    Guard("session", [this] { link_.Poll(); });  // a timer whose callback fails would end
    if (isLogining || isDisconnected) return;
    if (const std::string batch = kbeKeyManager->SendMertgetMessage(); !batch.empty()) link_.Call("reqCommonEvent_Protobuf_List", batch);
}

// --- login ---

void GameKbeManager::OnLogin(const Json& result) {
    loginMessage = result;
    if (result["result"].i32() != 1) {
        Log::Warning("GameKbeManager::OnLogin, SDK Login 失败");
        SceneManager::GetInstance().ShowCommonLineTip("授权失败啦~~");
        return;
    }
    Json data = Json::object();
    for (const char* key : {"channel", "userName", "avatarUrl", "loginType", "loginMethod", "verifyCode", "session"})
        if (const Json* value = result.find(key)) data.set(key, *value);
    loginData = data.dump();
    isLogining = false;
    LoingKbe();
}

std::string GameKbeManager::AccountName() const {
    const std::string& user = loginMessage["userId"].str();
    const std::string method = loginMessage["loginMethod"].isString() ? loginMessage["loginMethod"].str() : loginMessage["loginMethod"].dump();
    if (method == "1" || method == "2") return user;  // a phone number, an account of its own
    return std::to_string(loginMessage["channel"].i32()) + "_" + user;
}

void GameKbeManager::LoingKbe() {
    if (std::exchange(isLogining, true)) return;
    Log::Info("GameKbeManager::LoingKbe , 正在 登录");
    link_.Login(KbeConfigConst::Server_Current.Server_IP, KbeConfigConst::Server_Current.Server_Port, AccountName(), KbeConfigConst::Password(), loginData);
}

void GameKbeManager::DoDisconnect() {
    StopRelogin();
    isLogining = isDisconnected = false;
    account = nullptr;
    link_.Disconnect(false);
}

void GameKbeManager::StopRelogin() {
    TimeUtils::GetInstance().RemoveInterval(reloginTimer_);
    reloginTimer_.clear();
}

void GameKbeManager::OnLoginSuccessfully(int playerID) {
    Log::Info("GameKbeManager::onLoginSuccessfully,login is successfully!(登陆成功!)");
    isLogining = isDisconnected = isKicked = false;
    if (SceneManager* scene = SceneManager::Current()) scene->DoHideWaitingNetwork();
    StopRelogin();
    loginMessage.set("playerID", playerID);
    KbeConfigConst::SavePlayerID(playerID);  // before the modules look for their caches
    GameManager::GetInstance().InitLogicData();
    account = std::make_shared<Account>(Account::Calls{[this](const std::string& blob) { link_.Call("reqLoadingEvent_Protobuf", blob); },
                                                       [this](const Json& snapshot) { OnLoadingEvent(snapshot); },
                                                       [](const std::string& content) { AskRelogin("接受玩家初始数据失败", content); }});
    QEventSystem::GetInstance().Send(KbeMessageKind::Login_Success, loginMessage);
}

void GameKbeManager::OnLoginFailed(int code) {
    isLogining = false;
    Log::Warning("GameKbeManager::onLoginFailed, code " + std::to_string(code));
    if (!reloginTimer_.empty()) return;  // the next attempt comes by itself
    const std::string text = code == 40 ? "网络无法访问!请检查网络配置" : "非常抱歉，登录失败！\n" + ServerErrorDescrs::serverErr(code).descr;
    SceneManager::GetInstance().ShowCommonMSGBox("登陆失败", text);
}

void GameKbeManager::OnKicked(int code) {
    isKicked = true;
    StopRelogin();
    AskRelogin("温馨提示", ServerErrorDescrs::serverErr(code).descr);
}

void GameKbeManager::AskRelogin(const std::string& title, const std::string& content) {
    BaseCommonMSGType options;
    options.successCall = [] { GameManager::GetInstance().Relogin(); };
    SceneManager::GetInstance().ShowCommonMSGBox(title, content, options);
}

// At once, and then every ten seconds until one succeeds.
void GameKbeManager::OnDisconnected() {
    if (isLogining || isKicked) return;
    Log::Warning("GameKbeManager::onDisconnected,disconnect! will try to reconnect...(你已掉线，尝试重连中!)");
    isDisconnected = true;
    if (SceneManager* scene = SceneManager::Current()) scene->DoShowWaitingNetwork();
    if (!reloginTimer_.empty()) return;
    reloginTimer_ = TimeUtils::GetInstance().AddInterval(this, [this](int) {
        isLogining = false;
        LoingKbe();
    }, {.time = reloginEvery, .delay = -1});
}

// --- the snapshot ---

void GameKbeManager::OnLoadingEvent(const Json& snapshot) {
    const int key = snapshot["key"].i32();
    auto* players = GameManager::GetInstance().GetBaseManager<PlayerDataManager>(BaseManagerKind::PlayerData);
    auto* clock = GameManager::GetInstance().GetBaseManager<GameTimeManager>(BaseManagerKind::Time);
    if (std::exchange(isFirstLoad, false)) {
        if (clock) clock->ReadNowTime(snapshot, true);
        kbeKeyManager->SetReqKey(key);
        if (players) players->InitServerPlayerData(snapshot);
        Log::Info("下载成功！");
        QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess, loginMessage);
        return;
    }
    // More requests than this client has sent: played elsewhere meanwhile. None at all: the server forgot the session.
    if (key == 0 || key > kbeKeyManager->GetKey() - 1) {
        Log::Warning(key ? "GameKbeManager::OnRefreshLoading:: Play at other device , Do Relogin" : "GameKbeManager::OnRefreshLoading:: Sever Clear Crash , Do Relogin");
        return GameManager::GetInstance().Relogin();
    }
    Log::Info("断线重连数据重新下载成功！");
    if (clock) clock->ReadNowTime(snapshot, false);
    if (players) players->RefreshServerPlayerData(snapshot);
    kbeKeyManager->ResendAll([this](const IMessage& message) { SendMessage(message); },
                             [this](const std::string& batch) { link_.Call("reqCommonEvent_Protobuf_List", batch); });
    QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess);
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
        return kbeKeyManager->onSend({std::move(message), owner, std::move(success), std::move(fail), isShowUpMenu});
    } catch (const std::exception& error) {
        return refuse(error.what());
    }
}

bool GameKbeManager::ReqCommonMsgWithKey(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    const auto key = Record(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    if (key && !isLogining && !isDisconnected) SendMessage(*kbeKeyManager->Find(*key));
    return key.has_value();
}

MergetMessageData* GameKbeManager::ReqMergetMessage(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto key = Record(request, owner, std::move(success), std::move(fail), true);
    return key ? &kbeKeyManager->AddNewMergetMessage(*key) : nullptr;
}

// Without its other end a request goes unlinked; it stays pending like any other.
void GameKbeManager::BindMessageData(MergetMessageData* source, const MergetMessageData* target, PreMessageTypeEnum kind) {
    if (!source || !target) return;
    (kind == PreMessageTypeEnum::SuccessCall ? source->success : kind == PreMessageTypeEnum::FailCall ? source->fail : source->finish).push_back(target->key);
}

void GameKbeManager::SendMessage(const IMessage& message) { link_.Call("reqCommonEvent_Protobuf", MyProtoBufDataUtils::IMessageSerializeToSend(message)); }

void GameKbeManager::OnCalled(const std::string& method, const std::string& blob) {
    const std::shared_ptr<Account> entity = account;  // a snapshot may end the session that it belongs to
    if (!entity) return;
    if (method == "onLoadingEvent_Protobuf") {
        entity->onLoadingEvent_Protobuf(blob);
    } else if (method == "onCommonEvent_Protobuf") {
        const auto message = entity->SeenSnapshot() ? MyProtoBufDataUtils::IMessageDeserializeFromSend(blob) : std::nullopt;
        if (message) OnCommonEvent(message->json);
    } else if (method == "onCommonEvent_Protobuf_List") {
        const auto messages = MyProtoBufDataUtils::IMessageListDeserializeFromSend(blob);
        if (!messages) return;
        kbeKeyManager->RemoveMergetMessage(ByteReader(blob).Int());
        for (const IMessage& message : *messages) OnCommonEvent(message.json);
    }
}

void GameKbeManager::OnCommonEvent(const Json& reply) {
    const int event = KbeConst::Client_Start + reply["type"].i32();
    Guard("event " + std::to_string(event), [&] { QEventSystem::GetInstance().Send(event, reply); });
    kbeKeyManager->onReceive(reply);
}
