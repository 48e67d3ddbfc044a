// The session with the game server: login, reconnect, kick, the login snapshot, and the one road of requests and replies.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "lib/Lock.h"
#include "lib/Signal.h"
#include "net/Account.h"
#include "net/KbeConfigConst.h"
#include "net/KbeKeyManager.h"

class GameKbeManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::GameKbe;
    static GameKbeManager& GetInstance();
    void InitData() override;
    void _UpdateData() override;                      // the batch of the frame leaves
    void OnClear() override;                          // a relogin: nothing of the session remains

    // `result`: of the platform's login ("result", "userId", "userName", "avatarUrl", "loginType", "loginMethod", for a phone
    // "verifyCode" and "session").
    void OnLogin(const Json& result);
    void reLogin();                                   // one attempt, with the same data
    void DoDisconnect();                              // without a reconnect
    bool IsConnected() const { return account && account->link->Connected(); }

    std::string getAccountName() const;
    std::string getUserId() const { return TextOf("userId"); }
    std::string getUserName() const { return TextOf("userName"); }
    int getLoginMethod() const { return NumberOf("loginMethod"); }
    int getLoginType() const { return NumberOf("loginType"); }
    void setUserId(const std::string& user) { loginMessage.set("userId", user); }
    void setLoginType(int type) { loginMessage.set("loginType", type); }
    void setLoginMethod(int method) { loginMessage.set("loginMethod", method); }
    void SetPhone(const std::string& number);         // a phone number has been bound: it is the account from now on
    void setLoginSession(const std::string& session); // the next login carries it

    // Every change of the player's state. `request` holds "type" and its own fields. The reply goes to the modules first (event
    // type + 2000), then to `success` (state 1) or `fail`. False, and `fail` runs, when it can't be sent: before the snapshot,
    // or with fields that its message lacks.
    bool ReqCommonMsgWithKey(const Json& request, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                             bool isShowUpMenu = true);
    // The same, in one batch with all others of this frame. The entry is valid until the frame ends; null when it is refused.
    MergetMessageData* ReqMergetMessage(const Json& request, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                                        bool isShowUpMenu = true);
    // For callers that leave the choice to theirs; the entry when it went into the batch.
    MergetMessageData* ReqMsg(const Json& request, bool isMergetMessage, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                              bool isShowUpMenu = true);
    // What is asked while this is held, the player has earned already: a game that ends before the answer asks again at its next start.
    // It is on disk when the hold ends, and before it leaves, with all that the preferences say by then.
    [[nodiscard]] Lock::Hold Keep() { return keeping_.Take(); }
    // What is asked while this is held travels in one batch, also what would go alone: the server keeps all of it, or nothing.
    [[nodiscard]] Lock::Hold Together() { return gathering_.Take(); }
    std::vector<MergetMessageData*> GatheredSince(int key) const { return kbeKeyManager->GatheredSince(key); }  // in the batch that is being filled
    // What `ask` asks for belongs to the deed, as its count does: it travels in the same batch, and happens only when the deed has.
    void With(MergetMessageData* deed, const std::function<void()>& ask);
    // The same for every request of that type, whoever makes it; once an owner.
    void WithEach(int type, const Owner& owner, std::function<void(const Json& request)> ask);
    static void BindMessageData(MergetMessageData* source, const MergetMessageData* target, PreMessageTypeEnum kind);

    // --- what screens show of it, in whichever scene ---
    // They ask when they open, and whenever this is raised.
    Signal<> onChanged;
    struct End {
        std::string title, content;
    };
    const std::optional<End>& Ended() const { return ended; }  // for good: what the player reads before the way to a new login
    bool IsLost() const { return isLost; }            // the connection: it is being mended
    bool ShowsWaiting() const { return !isLost && !ended && kbeKeyManager->ShowsWaiting(); }  // a request that the player must not act beside

    // --- for the start screen, which leads the login ---
    Signal<int> onLoginRefused;                       // the server's code
    End Explain(int code) const;                      // and what it means
    Signal<const std::string&, int> onSnapshotProgress;  // what is going on; percent
    Signal<const std::string&> onSnapshotFailed;      // why

    void RefreshSnapshot();                           // asks for it anew: the modules read it as after a reconnect

    const KbeKeyManager& Keys() const { return *kbeKeyManager; }
    const Account* getAccount() const { return account.Get(); }

    // --- for the account, when the server calls it ---
    void onLoginSuccessfully(Account& entity);
    void OnCommonEvent_ProtoBuf(const IMessage& reply);
    void OnCommonEvent_ProtoBufList(int mergetMessageKey, const std::vector<IMessage>& replies);
    void OnLoadingEvent_ProtoBuf(const Json& snapshot);
    void OnLoadingFailed(const std::string& why);

private:
    std::string TextOf(const char* key) const;
    int NumberOf(const char* key) const;
    void BuildLoginData();
    void LoingKbe();
    bool CanSend() const;
    void SetLost(bool lost);
    void EndFor(End why);
    void KeepConnection();
    void SaveKept() const;
    bool SendKept(int lastKey);
    std::optional<int> Record(const Json& request, const Owner& owner, ReplyCall success, ReplyCall fail, bool isShowUpMenu);
    void onLoginFailed(int code);
    void onKicked(int code);
    void onDisconnected();
    void OnRefreshLoading(const Json& snapshot);
    void pushOfflineMsgToSever();

    Json loginMessage;
    std::string loginData, keepTimer_;
    std::string tempUserId;                           // stands in for the account's name, for this session
    std::unique_ptr<KbeKeyManager> kbeKeyManager = std::make_unique<KbeKeyManager>();
    Ref<Account> account;
    bool isLogining = false, isFirstLoad = true;
    bool isLost = false;
    Lock keeping_{[this] { SaveKept(); }}, gathering_;
    struct Companion {
        Owner owner;
        std::function<void(const Json& request)> ask;
    };
    std::map<int, std::vector<Companion>> companions_;  // by the type of the deed
    bool hasSentKept_ = false;                        // over this connection
    int retryIn = 0;                                  // seconds until the next attempt
    std::optional<End> ended;
};
