// What the game asks of the platform around it: the login and its saved result, the account's services, the texts and pages that stand
// outside the game.
//
// A login's result, JSON: "result" (1: done), "userId", "userName", "avatarUrl", "token", "loginType", "loginMethod" (0: platform or
// visitor, 1: phone and code, 2: account id), "verifyCode", "session". It carries credentials: never log it.
#pragma once
#include <functional>
#include <optional>
#include <string>

#include "core/BaseManager.h"
#include "sdk/ChannelConfig.h"
#include "sdk/SDKManager.h"
#include "ui/CommonMenu.h"

class GameSDKManager : public BaseManager {
public:
    using Answer = SDKManager::Answer;
    using Call = std::function<void()>;
    static GameSDKManager& GetInstance();
    void InitData() override;
    void OnClear() override;

    // The platform layer has answered its start: event SDKEventConstant::Init on the bus, and true from then on.
    bool IsInitOver() const { return isInitOver; }

    static inline SDKChannel curSDKChannel = StaticChannel::M_Channel;
    static bool IsSDKChannel(SDKChannel channel) { return channel == curSDKChannel; }
    static bool IsHWChannel(SDKChannel channel);                 // those of the partner's stores
    static std::string GetChannelName();                         // "TapTap "; "" for most

    // The login. A platform's own (method 0) ends in OnLogin; so do the page's logins by phone and by id. Success is event
    // KbeMessageKind::Login, which takes it to the game server.
    void LoginSDK(int loginMethod, LoginType type);
    void OnLogin(const Json& loginMessage);
    static std::optional<Json> SavedLogin();                     // of the last player here, when it succeeded
    static void ForgetLogin();                                   // the next start asks again
    const Json& getSDKLoginMessage() const { return loginJsonMessage; }
    std::string getUserName() const;
    LoginType getLoginType() const;
    int getLoginMethod() const;
    void SetPhone(const std::string& phone);                     // a number was bound: the next login goes by it
    void SetSession(const std::string& session);
    bool HasSession() const;
    bool IsVistor() const { return getLoginType() == LoginType::Vistor; }

    void SetRole(const std::string& playerID, const std::string& playerName, bool isNewPlayer, int currentLevel);
    void ReqRealName(const std::string& userId, const std::string& name, const std::string& idNum, const Owner& owner, Answer call);  // "result": 1
    void Req_DeleteAccount(const std::string& hotelName, int hotelLevel, const Owner& owner, Call successCall, Call faileCall);
    static void Quit();

    void ReqSendsms(const std::string& tel, const Owner& owner, Call onSuccess, Call onFail);  // shows its own tips

    static void OpenCustomerSystem_Login();                      // for who is not logged in
    static void IsHotRedCustomerSystem_Login(const Owner& owner, std::function<void(bool unread)> call);
    static std::string GetDownloadUrl();
    static void GoUpdatePage();                                  // where this channel's players get the newest version
    static BaseCommonMSGType CommonMSGType_GoAppStorePage();     // a box whose button leads there
    static void GoQQGroup();                                     // the players' chat group
    static void GoQQSupport();

    void UpdatePrivacyPermissionStatus(bool agree);              // reminders are set up once the player has agreed

private:
    void SaveLoginMessage() const;
    void ONSDKEvent(const Json& message);

    Json loginJsonMessage;
    Life login;                                                  // the answer that the login page waits for
    bool isInitOver = false;
};
