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
#include "lib/Signal.h"
#include "sdk/ChannelConfig.h"
#include "sdk/MobPushSDKManager.h"
#include "sdk/SDKManager.h"
#include "sdk/ShopItemInfo.h"
#include "ui/popups/CommonMSGBox.h"

enum class AdsEnterKind : int { None = -1, Other = 0, CollectGame = 1, MiniItem = 2, FarmOrder = 3, ReSign = 4, CollectGameTicket = 5, DailyTaskRefresh = 6 };

class GameSDKManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::GameSDK;
    using Answer = SDKManager::Answer;
    using Call = std::function<void()>;
    static GameSDKManager& GetInstance();
    void InitData() override;
    void OnClear() override;
    void _UpdateData() override;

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

    // A purchase for money, with exactly one result: "result" (PayState), "productId", "orderId", "errmsg".
    struct Wish {
        PayType payType{};
        std::string productId;                                   // "consume_202"
        BaseShopItemInfo item;
        std::string source;                                      // where it was offered
        bool isFirstBuy = false;
    };
    static inline std::function<std::map<std::string, int>()> productPrices;  // the game says what it sells, by the payment services' names
    void ReqBuyItem(const Wish& wish, const Owner& owner, Answer call);
    void ReqCheckLostOrder();                                    // once a run: what was paid and has not come

    // A rewarded advert: "result" is above 0 when the reward is earned. With `needSkip` a ticket may stand in for it.
    void ReqPlayADS(AdsEnterKind kind, const Owner& owner, Answer completeFall, bool needSkip);
    static bool ReqIsHasAds(const std::string& refId);
    // The ticket, by whoever keeps the player's things: `ask` is false when there is none, else one of its calls comes.
    // `use` spends it for whatever `earn` asks of the server.
    struct SkipTicket {
        std::function<bool(const Owner& owner, Call use, Call watch)> ask;
        std::function<void(const Call& earn)> use;
    };
    static inline SkipTicket skipTicket;
    static inline Signal<> onAdWatched, onShared;
    static inline Signal<bool> onServiceAnswer;                                // of the customer service; false: the player has seen it

    // A picture from a file, with a title, a text and a link: "result" is 1 when it was shared.
    static void ReqShare(const std::string& refID, const std::string& title, const std::string& content, const std::string& filePath,
                         const std::string& downPath, const Owner& owner, Answer call);

    void SetDeepLinkEvent();                                     // a link may have opened the game
    void OnDeepLinkActivated(const std::string& url);            // one with a code to redeem puts it into the clipboard
    static void TapMomentDriectlyOpen(const std::string& scene_id);  // a page of the forum

    static void OpenCustomerSystem();
    static void IsHotRedCustomerSystem(const Owner& owner, std::function<void(bool unread)> call);
    void CheckRD_CustomSystem();                                 // its red dot
    static void OpenCustomerSystem_Login();                      // for who is not logged in
    static void IsHotRedCustomerSystem_Login(const Owner& owner, std::function<void(bool unread)> call);
    static std::string GetDownloadUrl();
    static void GoUpdatePage();                                  // where this channel's players get the newest version
    static BaseCommonMSGType CommonMSGType_GoAppStorePage();     // a box whose button leads there
    static void GoQQGroup();                                     // the players' chat group
    static void GoQQSupport();

    MobPushSDKManager mobPushSDKManager;                         // reminders
    void UpdatePrivacyPermissionStatus(bool agree) { mobPushSDKManager.UpdatePrivacyPermissionStatus(agree); }

private:
    void SaveLoginMessage() const;
    void ONSDKEvent(const Json& message);
    void CreateOrder(const Wish& wish, const std::string& riskControlInfo, const Owner& owner, Answer call);
    static void PayOrder(const Wish& wish, const Json& order, const Owner& owner, const Answer& call);
    void PayVerify(const Json& answer);
    void TellProducts();
    void TryUseSkipTicket(const Owner& owner);
    void TryPlayADS();
    void DoPlayADComplate(const Json& result, bool isByTicket = false);
    void ResetAd();
    std::shared_ptr<const void> AnswerWhenDropped();

    Json loginJsonMessage;
    Life login;                                                  // the answer that the login page waits for
    bool isInitOver = false;
    float spendTime = 0;                                         // since the customer service was asked for an answer
    int productCount_OnReq_Huawei = 0;                           // purchases that are being verified
    bool IsReqCheckLostOrder = false, isLoad = false;
    AdsEnterKind onShowADAdsEnterKind = AdsEnterKind::None;      // the advert that runs
    Answer onShowADComplateCall;
    Life advert;
    std::string redeemCode;
};
