// The one road between the game and the platform layer of the device. Requests and answers are JSON objects whose "type" names them.
//
// An answer arrives on the event bus under its type (where that stands in SDKEventConstant as an event), then at the callback of the
// request, then on the bus under ONSDKEvent. A request with a callback gets exactly one answer: a second one finds nobody, and when
// the platform never answers, {"type", "result": 0} comes in its place.
#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "lib/Json.h"
#include "sdk/BaseSDK.h"

enum class SDKEventConstant {
    ONSDKEvent = 0, Init = 1, Login = 11, Logout = 12, Type_NotifyZone = 13, Type_DeleteAccount = 14, Type_FoceLogout = 15, Type_ReportLoginResult = 16,
    RequestProductList = 21, Pay = 22, Restore = 23, PaySever = 24, CheckLostOrder = 25, CreateOrder = 26, PayVerifyServer = 27, PayConsumePurchase = 28,
    Pay_GetOrderPreInfo = 29, Pay_ComplateOrder = 30, VideoAds = 31, BannerAds = 32, CloseBannerAds = 33, Share = 41, Statistics = 51, Push = 61,
    PushWeek = 62, Audio = 71, Mail = 91, EndGame = 92, Copy = 93, ChatQQ = 94, JoinQQGroup = 95, RealName = 96, Review = 101, Download = 102,
    CheckVersion = 103, Forum = 201, TapSupport_Open = 202, TapSupport_Pause = 203, TapSupport_Resume = 204, TapSupport_RDState = 205,
    TapMoment_DirectlyOpen = 206, TapOpenUrl = 207, Type_OpenWebView = 301, Type_CheckExit = 302
};
enum class LoginType {
    Default = 0, QQ = 1, Wechat = 2, GameCenter = 3, AppleID = 4, Taptap = 5, Huawei = 6, Douyin = 7, Bilibili = 8, OPPO = 9, Vivo = 10, Leyuan233 = 11,
    Google = 81, Facebook = 82, Vistor = 99
};
enum class PayType { Wechat = 1, AliPay = 2, QQ = 3, ApplePay = 4, Huawei = 5, Douyin = 6, Bilibili = 7, OPPO = 8, Vivo = 9, Leyuan233 = 10 };

class SDKManager {
public:
    using Answer = std::function<void(const Json& answer)>;
    static constexpr float patience = 30, playersPatience = 600;  // seconds for an answer; where the player has something to do first
    static SDKManager& GetInstance();

    Ref<BaseSDK> baseSDK;                                // the device's platform layer; empty: one that grants everything

    // `request` carries its "type". False, and nothing is sent, while an answer of that type is still awaited.
    bool DoSDKAPI(const Json& request, const Owner& owner, Answer callback, float seconds = patience);
    bool DoSDKAPI(const Json& request);                  // nobody waits for the answer
    void onSDKAPI(const std::string& text);              // by the platform layer: every answer
    void Complete(SDKEventConstant type, const Json& answer);  // the awaited answer came another way

    void Logout() { Send(SDKEventConstant::Logout); }
    void Statistics(const Json& event) { Send(SDKEventConstant::Statistics, event); }
    void ChatQQ(const std::string& qqNum) { Send(SDKEventConstant::ChatQQ, Json::object({{"qqNum", qqNum}})); }
    void JoinQQGroup(const std::string& key, const std::string& groupUin) { Send(SDKEventConstant::JoinQQGroup, Json::object({{"key", key}, {"groupUin", groupUin}})); }
    void RequestProductList(const std::map<std::string, int>& prices);
    void Download() { Send(SDKEventConstant::Download); }  // the game's page in its store
    void Review() { Send(SDKEventConstant::Review); }
    void Forum() { Send(SDKEventConstant::Forum); }
    void OpenWebView(const std::string& url) { Send(SDKEventConstant::Type_OpenWebView, Json::object({{"url", url}})); }
    Vec2 Notch() { return Platform().notch; }
    bool isHasVideoAds(const std::string& refId) { return Platform().doIsHasVideoAds(refId); }
    void SaveToAlbum(const std::string& fileName, const std::string& png, OwnedCall<BaseSDK::Saved> answer) { Platform().SaveToAlbum(fileName, png, std::move(answer)); }
    // "result" is 1 when it was shared.
    void Share(const std::string& refId, const std::string& title, const std::string& content, const std::string& imagePath, const std::string& url,
               const Owner& owner, Answer callback);
    void ShareFullScreen(const std::string& refId, const std::string& title, const std::string& content, const std::string& downloadUrl,
                         const Owner& owner, Answer callback);  // a picture of the screen

private:
    struct Waiting {
        Waiting(Owner of, Answer call, std::string about) : owner(std::move(of)), callback(std::move(call)), orderId(std::move(about)) {}
        Owner owner;
        Answer callback;
        std::string orderId;                             // of a purchase: another one's answer is none for it
        Life time;                                       // of the timer that gives up
    };
    void Send(SDKEventConstant type, const Json& fields = Json::object());
    void Receive(const Json& answer);
    bool IsWaiting(SDKEventConstant type) const;
    BaseSDK& Platform();
    std::map<SDKEventConstant, std::unique_ptr<Waiting>> dic_EventRegister;
};
