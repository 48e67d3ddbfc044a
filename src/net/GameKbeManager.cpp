/*
 * Runs the player's session with the game server, from the SDK's login result through reconnects
 * to requests and replies. OnLogin prepares the login data and LoingKbe uses it; success hands
 * over the account and starts a timer that watches the connection. Requests are refused until the
 * first snapshot has been taken in, which isFirstLoad marks; after a lost connection they are
 * recorded but wait for the next snapshot. The key manager holds what is pending and numbers it,
 * and those numbers are compared with the snapshot's key to find out what the server has already
 * carried out.
 */
#include "net/GameKbeManager.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "core/VersionManager.h"
#include "engine/Device.h"
#include "engine/Preferences.h"
#include "lib/Base64.h"
#include "lib/Log.h"
#include "net/GameHttpManager.h"
#include "net/PlayerDataManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "net/ServerErrorDescrs.h"
#include "net/SessionTimes.h"
#include "net/clientApp.h"
#include "sdk/GameSDKManager.h"

namespace {
enum LoginMethod { ByPhone = 1, ById = 2 };

// The codes of a busy server or a bad network. Any other refusal stays one, however often it is asked.
constexpr int passing[] = {2, 8, 10, 11, 20, 24, 35, 40};

constexpr const char* keptMessages = "Player_Prefs_Key_KeptMessages";

// A request that was carried out before the snapshot, and whose reply was lost with the connection.
bool WaitsForLostReply(const KbeKeyManager& requests, int last) {
    constexpr int remembered = 200;                      // replies, by the server
    // With last = 250 this looks at keys 250 down to 51, with last = 5 at 5 down to 1. Older
    // requests are left out because their replies can no longer be had.
    for (int key = last; key > std::max(0, last - remembered); --key)
        if (requests.Find(key)) return true;
    return false;
}
}  // namespace

GameKbeManager& GameKbeManager::GetInstance() {
    if (auto* session = FindManager<GameKbeManager>()) return *session;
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
    // The old manager's last batch number is read before the old manager is destroyed, and the new
    // one starts from it. Pending requests go with the old one, and isFirstLoad refuses new ones
    // until the next snapshot.
    kbeKeyManager = std::make_unique<KbeKeyManager>(kbeKeyManager->LastBatch());
    isFirstLoad = true;
    ended.reset();
    onChanged.Raise();
}

// Between a reconnect and its snapshot nothing is sent: the server may have another story to tell.
bool GameKbeManager::CanSend() const { return account && account->State() == Account::OnloadingEventEnum::GetOver; }

void GameKbeManager::_UpdateData() {
    // Saving comes before the check on sending, so kept requests reach the disk even while there
    // is no connection.
    if (kbeKeyManager->TakeKeptChanged()) SaveKept();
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
    return MyJsonUtils::NumberOr(loginMessage, key);
}

void GameKbeManager::OnLogin(const Json& result) {
    loginMessage = result;
    // Success may come as the number 1 or as a boolean true. The result has already replaced
    // loginMessage by now, even if it is a failure.
    if (NumberOf("result") != 1 && !result["result"].boolean()) {
        Log::Warning("GameKbeManager::OnLogin, SDK Login 失败");
        SceneManager::GetInstance().ShowCommonLineTip("授权失败啦~~");
        return;
    }
    Log::Info("GameKbeManager::OnLogin, SDK Login 授权成功");
    BuildLoginData();
    // The stored id is deleted once read, so it serves this login and not the next start. The
    // member keeps it, so reconnects in the same session use the same account.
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
    // The login data is a finished text, so it must be built again for the next login to carry the
    // new session.
    loginMessage.set("session", session);
    BuildLoginData();
}

std::string GameKbeManager::getAccountName() const {
    const int method = getLoginMethod();
    // Phone and id logins use the bare user id; others put the channel in front, so that equal ids
    // from two channels stay apart. Channel 7 with user id abc gives 7_abc.
    return method == ByPhone || method == ById ? getUserId() : std::to_string(static_cast<int>(GameSDKManager::curSDKChannel)) + "_" + getUserId();
}

void GameKbeManager::LoingKbe() {
    // One attempt at a time: a second call returns until success, refusal, DoDisconnect or reLogin
    // clears the flag.
    if (std::exchange(isLogining, true)) return;
    Log::Info("GameKbeManager::LoingKbe , 正在 登录");
    clientApp& client = clientApp::GetInstance();
    client.Refresh();
    client.link.Login(client.ip, client.port, tempUserId.empty() ? getAccountName() : tempUserId, KbeConfigConst::Password(), loginData);
}

void GameKbeManager::reLogin() {
    Log::Info("GameManager::reLogin,断线重连中.....");
    // An earlier attempt may never have been answered; with its flag still set, LoingKbe would
    // return without trying.
    isLogining = false;
    LoingKbe();
}

void GameKbeManager::DoDisconnect() {
    // The timer goes first, or its next tick would see a missing connection and log in again.
    TimeUtils::GetInstance().RemoveInterval(keepTimer_);
    isLogining = false;
    clientApp::GetInstance().link.Disconnect(false);
    SetLost(false);
}

// --- the connection: this is the one place that decides about it ---

void GameKbeManager::SetLost(bool lost) {
    if (std::exchange(isLost, lost) != lost) onChanged.Raise();
}

void GameKbeManager::EndFor(End why) {
    Log::Warning("GameKbeManager::EndFor " + why.title + ": " + why.content);
    // Disconnecting removes the timer, so no retry follows an end. The reason is stored afterwards
    // and onChanged raised once more, so listeners find it in place.
    DoDisconnect();
    ended = std::move(why);
    onChanged.Raise();
}

// Each second from the login on. A device that has lost its network hears nothing of it; one that has found it again tries at once.
void GameKbeManager::KeepConnection() {
    // While the connection stands, only an unreachable network matters. While it is gone, retryIn
    // counts ticks: at 0 the next reachable tick tries at once, and after it was set to 3 the
    // third tick tries again. An unreachable network puts it back to 0.
    const bool reachable = Device::Reaches(KbeConfigConst::Server_Current.Server_IP);
    KbeLink& link = clientApp::GetInstance().link;
    if (link.Connected()) {
        if (!reachable) link.Disconnect(true);
    } else if (!reachable) {
        retryIn = 0;
    } else if (--retryIn <= 0) {
        retryIn = static_cast<int>(SessionTimes::retry);
        reLogin();
    }
}

void GameKbeManager::onLoginSuccessfully(Account& entity) {
    Log::Info("GameKbeManager::onLoginSuccessfully,login is successfully!(登陆成功!)");
    account = &entity;
    isLogining = hasSentKept_ = false;
    ended.reset();
    QEventSystem::GetInstance().Send(KbeMessageKind::Login_Success, loginMessage);
    if (isFirstLoad) SetLost(false);                  // else the player waits until all is true again
    // This runs after each reconnect too, so a timer that is still running is kept and not
    // doubled.
    if (!TimeUtils::GetInstance().Contains(keepTimer_))
        keepTimer_ = TimeUtils::GetInstance().AddInterval(this, [this](int) { KeepConnection(); }, {.time = 1, .isIgnoreTimeScale = true});
}

GameKbeManager::End GameKbeManager::Explain(int code) const {
    const std::string player = "\n玩家ID:" + KbeConfigConst::playerID;
    const int type = NumberOf("loginType");
    const bool byPlatform = (type >= 1 && type <= 5) || type == 81 || type == 82;
    switch (code) {
        case 1: return {"服务器正在维护", "非常抱歉，游戏服务器目前正在维护当中，暂时无法进入游戏，请留意游戏内公告"};
        case 23: return {"登陆失败", byPlatform ? "登录失败，当前登录方式未绑定游戏账号" : "登录失败，不存在的账号"};
        case 25: return {"检查到新版本~", "有新的游戏安装包更新咯！请及时安装最新版本！"};
        case 30: return {"登陆失败", "验证码有误，请重新登录"};
        case 31: return {"登陆失败", "登录凭证超时,请重新登录"};
        case 40: return {"登陆失败", "网络无法访问!请检查网络配置" + player};
        default: return {"登陆失败", "非常抱歉，登录失败！\n" + ServerErrorDescrs::serverErr(code).descr + player};
    }
}

// On the start screen each refusal leads back to where the player can choose again. In the game the next attempt comes by itself.
void GameKbeManager::onLoginFailed(int code) {
    // Cleared first, so that another attempt can start. In the game a code from the passing list,
    // such as 2, does nothing more here and KeepConnection tries again; a code such as 30 ends the
    // session with its explanation.
    isLogining = false;
    Log::Warning("GameKbeManager::onLoginFailed,login is failed(登陆失败), err=" + ServerErrorDescrs::serverErrStr(code) + " " + std::to_string(code));
    if (isFirstLoad) onLoginRefused.Raise(code);
    else if (std::find(std::begin(passing), std::end(passing), code) == std::end(passing)) EndFor(Explain(code));
}

void GameKbeManager::onKicked(int code) {
    Log::Warning("GameKbeManager::onKicked, kick disconnect!, reason=" + ServerErrorDescrs::serverErrStr(code));
    EndFor({"温馨提示", ServerErrorDescrs::serverErr(code).descr});
}

void GameKbeManager::onDisconnected() {
    Log::Warning("GameKbeManager::onDisconnected,disconnect! will try to reconnect...(你已掉线，尝试重连中!)");
    SetLost(true);
    // With no wait left, the call below tries to log in at once if the server can be reached.
    retryIn = 0;
    KeepConnection();
}

// --- the snapshot ---

void GameKbeManager::OnLoadingEvent_ProtoBuf(const Json& snapshot) {
    if (!isFirstLoad) return OnRefreshLoading(snapshot);
    // Kept batches go out while isFirstLoad is still true, so their replies are ignored and a
    // second snapshot is asked for that includes their effects. On that one SendKept returns false
    // and the start goes on.
    if (SendKept(snapshot["key"].i32())) return account->Reload();
    // Must come before the player data is filled in, because Record refuses requests while this is
    // true.
    isFirstLoad = false;
    kbeKeyManager->SetReqKey(snapshot["key"].i32());
    if (auto* clock = FindManager<GameTimeManager>()) clock->ReadNowTime(snapshot, true);
    if (auto* players = FindManager<PlayerDataManager>()) players->InitServerPlayerData(snapshot);
    Log::Info("下载成功！");
    QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess, loginMessage);
}

// More requests than this client has sent: played elsewhere meanwhile. None at all: the server forgot the session.
void GameKbeManager::OnRefreshLoading(const Json& snapshot) {
    const int key = snapshot["key"].i32();
    // GetKey gives the next key to be used. If it is 58, this client has sent up to 57: a snapshot
    // at 57 or below fits, one at 58 holds a request from elsewhere.
    if (key == 0 || key > kbeKeyManager->GetKey() - 1) {
        Log::Warning(key ? "GameKbeManager::OnRefreshLoading:: Play at other device , Do Relogin" : "GameKbeManager::OnRefreshLoading:: Sever Clear Crash , Do Relogin");
        return GameManager::GetInstance().Relogin();
    }
    Log::Info("断线重连数据重新下载成功！");
    if (auto* clock = FindManager<GameTimeManager>()) clock->ReadNowTime(snapshot, false);
    if (isLost && WaitsForLostReply(*kbeKeyManager, key)) {  // it would count once more what the snapshot has counted: first the reply, then another snapshot
        // Cleared before the new snapshot is asked for: with isLost still true, it could enter
        // this branch again and ask without end. The requests are sent again ahead of the reload,
        // so that their replies can come first.
        SetLost(false);
        pushOfflineMsgToSever();
        return RefreshSnapshot();
    }
    // The server's state is taken in before the pending requests are sent again, and the player is
    // told that the connection is back only after both.
    if (auto* players = FindManager<PlayerDataManager>()) players->RefreshServerPlayerData(snapshot);
    pushOfflineMsgToSever();
    SetLost(false);
    QEventSystem::GetInstance().Send(KbeMessageKind::OnLoadingSuccess);
}

// --- what must outlive the game ---

void GameKbeManager::SaveKept() const {
    Json messages = Json::object();
    // The blobs are binary, so they are encoded to fit into a JSON text.
    for (const auto& [key, blob] : kbeKeyManager->Kept()) messages.set(std::to_string(key), Base64::Encode(blob));
    PlayerPrefabsUtil::SavePlayerData(keptMessages, messages.dump());
    Preferences::Save();
}

// What the server may not have heard of when the game begins: a batch waits for its frame's end, and later requests overtake it. It carries
// each out once, whatever it answers; the snapshot that follows knows the outcome.
bool GameKbeManager::SendKept(int lastKey) {
    constexpr int overtaking = 150;                   // fewer than the replies that the server remembers
    const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(keptMessages);
    if (!saved) return false;
    bool sends = false;
    // With lastKey = 400, keys from 251 on are sent and 250 is left out. On the second snapshot
    // hasSentKept_ stops the loop from sending, so the saved copy is deleted and the flag falls
    // back to false. Until then the copy stays on disk, so a game that ends in between can send it
    // again.
    for (const auto& [key, message] : saved->members())
        if (!hasSentKept_ && std::atoi(std::string(key).c_str()) > lastKey - overtaking) {
            account->reqCommonEvent_Protobuf_List(Base64::Decode(message.str()));
            sends = true;
        }
    if (!sends) PlayerPrefabsUtil::DeletePlayerDataKey(keptMessages);
    return hasSentKept_ = sends;
}

void GameKbeManager::RefreshSnapshot() {
    if (CanSend()) account->Reload();                 // else it comes by itself, with the connection
}

void GameKbeManager::OnLoadingFailed(const std::string& why) {
    if (isFirstLoad) onSnapshotFailed.Raise(why);
    else EndFor({"接受玩家初始数据失败", why});
}

void GameKbeManager::pushOfflineMsgToSever() {
    kbeKeyManager->ResendAll(
        [this](const IMessage& message) {
            if (account) account->reqCommonEvent_ProtoBuf(message);  // the connection may end meanwhile
        },
        [this](const std::string& batch) {
            if (account) account->reqCommonEvent_Protobuf_List(batch);
        });
    _UpdateData();                                    // what was gathered meanwhile: a killed game must not leave a gap in the keys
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
    // The key is only looked at here and is taken up by onSend, so a request that fails to convert
    // leaves no gap in the numbering. The message class is looked up under ten times the type:
    // type 12 uses the name stored for 120.
    keyed.set("key", kbeKeyManager->GetKey());
    try {
        IMessage message = MyProtoBufDataUtils::JsonToIMessageWithName(keyed, ProtoBufDataManager::Instance().GetProtoBufClassName(type * 10));
        const int sent = kbeKeyManager->onSend({std::move(message), owner, std::move(success), std::move(fail), isShowUpMenu, 0, keeping_.Busy()});
        onChanged.Raise();
        return sent;
    } catch (const std::exception& error) {
        return refuse(error.what());
    }
}

bool GameKbeManager::ReqCommonMsgWithKey(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    // A request with companions is gathered even when sent alone, so that it and what belongs to
    // it can be linked and leave in one batch.
    if (gathering_.Busy() || companions_.contains(request["type"].i32())) return ReqMergetMessage(request, owner, std::move(success), std::move(fail), isShowUpMenu) != nullptr;
    const auto key = Record(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    // Saved before sending, so that a game killed right after still has it on disk. The result
    // tells whether the request was recorded, not whether it was sent; an unsent one goes out
    // after the next snapshot.
    if (keeping_.Busy()) SaveKept();
    if (key && CanSend()) account->reqCommonEvent_ProtoBuf(*kbeKeyManager->Find(*key));
    return key.has_value();
}

MergetMessageData* GameKbeManager::ReqMergetMessage(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    const auto key = Record(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    if (!key) return nullptr;
    MergetMessageData* entry = &kbeKeyManager->AddNewMergetMessage(*key);
    if (const auto found = companions_.find(request["type"].i32()); found != companions_.end())
        for (const Companion& companion : found->second)
            if (companion.owner.Alive()) With(entry, [&] { Guard("what belongs to request " + std::to_string(found->first), [&] { companion.ask(request); }); });
    return entry;
}
void GameKbeManager::With(MergetMessageData* deed, const std::function<void()>& ask) {
    // Noted before asking, so that only requests recorded by ask are linked. If first is 42 and
    // ask gathers 42 and 43, both are put in the deed's success list, while the deed itself,
    // recorded earlier as 41, is not.
    const int first = kbeKeyManager->GetKey();
    const Lock::Hold together = Together();
    ask();
    for (const MergetMessageData* entry : GatheredSince(first)) BindMessageData(deed, entry, PreMessageTypeEnum::SuccessCall);
}
void GameKbeManager::WithEach(int type, const Owner& owner, std::function<void(const Json& request)> ask) {
    std::vector<Companion>& companions = companions_[type];
    // Registering again replaces the owner's earlier entry, so one owner is not asked twice for
    // the same type. Entries of owners that are gone are dropped on the way.
    std::erase_if(companions, [&owner](const Companion& known) { return !known.owner.Alive() || known.owner.Identity() == owner.Identity(); });
    companions.push_back({owner, std::move(ask)});
}

MergetMessageData* GameKbeManager::ReqMsg(const Json& request, bool isMergetMessage, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu) {
    if (isMergetMessage) return ReqMergetMessage(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    // A request sent this way gives no entry to link, even when it succeeds; BindMessageData
    // accepts the null and does nothing.
    ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail), isShowUpMenu);
    return nullptr;
}

// Without its other end a request goes unlinked; it stays pending like any other.
void GameKbeManager::BindMessageData(MergetMessageData* source, const MergetMessageData* target, PreMessageTypeEnum kind) {
    if (!source || !target) return;
    (kind == PreMessageTypeEnum::SuccessCall ? source->success : kind == PreMessageTypeEnum::FailCall ? source->fail : source->finish).push_back(target->key);
}

void GameKbeManager::OnCommonEvent_ProtoBuf(const IMessage& reply) {
    if (isFirstLoad) return;                          // to what was kept: the snapshot tells
    const int event = KbeConst::Client_Start + reply.json["type"].i32();
    // Listeners to the event hear the reply before the key manager handles it.
    Guard("event " + std::to_string(event), [&] { QEventSystem::GetInstance().Send(event, reply.json); });
    kbeKeyManager->onReceive(reply.json);
    onChanged.Raise();
}

void GameKbeManager::OnCommonEvent_ProtoBufList(int mergetMessageKey, const std::vector<IMessage>& replies) {
    // The batch is settled first, even if its list of replies is empty or the replies are ignored
    // before the first snapshot, so it is not sent again.
    kbeKeyManager->RemoveMergetMessage(mergetMessageKey);
    for (const IMessage& reply : replies) OnCommonEvent_ProtoBuf(reply);
}
