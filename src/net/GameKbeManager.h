// The session with the game server: login, reconnect, kick, the login snapshot, and the one road of requests and replies.
#pragma once
#include <memory>
#include <optional>
#include <string>

#include "core/BaseManager.h"
#include "net/Account.h"
#include "net/KbeKeyManager.h"
#include "net/KbeLink.h"

enum class KbeMessageKind { Login = 1000, Login_Success = 1001, OnDebugEvent = 1003, OnLoadingSuccess = 1005 };

class GameKbeManager : public BaseManager {
public:
    static GameKbeManager& GetInstance();
    void InitData() override;
    void OnClear() override {                         // a relogin: nothing of the session remains
        DoDisconnect();
        DoReset();
    }
    void DoReset();
    static void SetServer(std::string host, int port);  // for each login from now on

    // `result`: of the platform's login ("result", "userId", "userName", "loginType", "loginMethod", ...).
    void OnLogin(const Json& result);
    void DoDisconnect();                              // without a reconnect
    bool IsConnected() const { return !isDisconnected && link_.Connected(); }

    // Every change of the player's state. `request` holds "type" and its own fields. The reply goes to the modules first (event
    // type + 2000), then to `success` (state 1) or `fail`. False, and `fail` runs, when it can't be sent: before the snapshot,
    // or with fields that its message lacks.
    bool ReqCommonMsgWithKey(const Json& request, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                             bool isShowUpMenu = true);
    // The same, in one batch with all others of this frame. The entry is valid until the frame ends; null when it is refused.
    MergetMessageData* ReqMergetMessage(const Json& request, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    static void BindMessageData(MergetMessageData* source, const MergetMessageData* target, PreMessageTypeEnum kind);

    const KbeKeyManager& Keys() const { return *kbeKeyManager; }
    const Account* getAccount() const { return account.get(); }

private:
    void Frame();
    void LoingKbe();
    std::string AccountName() const;
    std::optional<int> Record(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu);
    void SendMessage(const IMessage& message);
    void OnLoginSuccessfully(int playerID);
    void OnLoginFailed(int code);
    void OnKicked(int code);
    void OnDisconnected();
    void OnCalled(const std::string& method, const std::string& blob);
    void OnCommonEvent(const Json& reply);
    void OnLoadingEvent(const Json& snapshot);
    static void AskRelogin(const std::string& title, const std::string& content);
    void StopRelogin();

    KbeLink link_;
    inline static std::string host_ = "127.0.0.1";
    inline static int port_ = 30013;
    Json loginMessage;
    std::string loginData, reloginTimer_;
    std::unique_ptr<KbeKeyManager> kbeKeyManager = std::make_unique<KbeKeyManager>();
    std::shared_ptr<Account> account;
    bool isLogining = false, isDisconnected = false, isKicked = false, isFirstLoad = true;
};
