#include "sdk/ChannelConfig.h"

#include <algorithm>
#include <iterator>

#include "engine/Device.h"
#include "lib/Log.h"
#include "net/HTTPInfo.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"

namespace {
constexpr struct {
    SDKChannel channel;
    const char* name;
} names[] = {{SDKChannel::Default, "Default"},
             {SDKChannel::Android_Taptap, "Android_Taptap"},
             {SDKChannel::Android_Google, "Android_Google"},
             {SDKChannel::IOS, "IOS"},
             {SDKChannel::Android_LT, "Android_LT"},
             {SDKChannel::Android_Bili, "Android_Bili"},
             {SDKChannel::Android_KS, "Android_KS"},
             {SDKChannel::Android_LYS, "Android_LYS"},
             {SDKChannel::Android_Tencent, "Android_Tencent"},
             {SDKChannel::Android_Douyin, "Android_Douyin"},
             {SDKChannel::Android_Momoyu, "Android_Momoyu"},
             {SDKChannel::Android_HYKB, "Android_HYKB"},
             {SDKChannel::Android_Huawei, "Android_Huawei"},
             {SDKChannel::Android_OPPO, "Android_OPPO"},
             {SDKChannel::Android_Vivo, "Android_Vivo"},
             {SDKChannel::Android_233, "Android_233"}};

constexpr struct {
    const char* path;
    bool secure;
} services[] = {{"game/reqServer/", false},
                {"game/sendsms/", true},
                {"game/tiktokLogin/", true},
                {"game/bilibiliLogin/", true},
                {"game/vivoLogin/", true},
                {"game/oppoLogin/", true},
                {"game/233Login/", true},
                {"pay/reqCreateOrder/", false},
                {"pay/reqVerifierHuawei/", false},
                {"pay/reqVerifierApple/", false},
                {"pay/reqVerifierApple_lost/", false},
                {"pay/reqVerifierWechat/", false},
                {"pay/reqVerifierAlipay/", false},
                {"pay/reqVerifierVivo/", false},
                {"pay/onNotifyFromVivo/", false},
                {"bulletin/announcement/", false}};
}  // namespace

std::string NameOf(SDKChannel channel) {
    const auto found = std::find_if(std::begin(names), std::end(names), [&](const auto& one) { return one.channel == channel; });
    return found == std::end(names) ? "Android_Test_" + std::to_string(static_cast<int>(channel) - 900) : found->name;
}

ChannelConfig GameSDKConstant::GetChannelConfig() {
    switch (GameSDKManager::curSDKChannel) {
        case SDKChannel::Default: return ChannelConfig(SDKChannel::Android_Taptap);
        case SDKChannel::Android_Taptap:
        case SDKChannel::IOS:
        case SDKChannel::Android_Bili:
        case SDKChannel::Android_Tencent:
        case SDKChannel::Android_Douyin:
        case SDKChannel::Android_Huawei:
        case SDKChannel::Android_OPPO:
        case SDKChannel::Android_Vivo:
        case SDKChannel::Android_233: return ChannelConfig(GameSDKManager::curSDKChannel);
        default: return ChannelConfig(SDKChannel::Android_Test_2);  // no accounts of its own
    }
}

std::string ChannelConfig::Account(const std::string& name) const {
    const std::string common = "CATHOTEL_" + name, own = common + "_" + std::to_string(static_cast<int>(channel));
    return Setting(own, Setting(common));
}

// The services of a test server stand on the test channel's host.
std::string ChannelConfig::Address_GM() const {
    return HTTPInfo::IsServerRelease(KbeConfigConst::Server_Current) ? Account("HOST") : ChannelConfig(SDKChannel::Android_Test_2).Account("HOST");
}

std::string ChannelConfig::Address_Tables() const {
    const std::string address = ServiceAddress("CATHOTEL_TABLES");
    return address.empty() ? "http://" + Address_GM() + ":" + std::to_string(Port_Tables) : address;
}

std::string ChannelConfig::GetUrl(const std::string& servicePath) const {
    const auto service = std::find_if(std::begin(services), std::end(services), [&](const auto& one) { return servicePath == one.path; });
    if (service == std::end(services)) {
        Log::Error("Unknow Service" + servicePath);
        return "";
    }
    if (!serviceHost.empty()) return serviceHost + "/" + servicePath;
    return (service->secure ? "https://" : "http://") + Address_GM() + ":" + std::to_string(service->secure ? Port_GM_Verify_31098 : Port_GM_Server_31099) + "/" +
           servicePath;
}

std::string ChannelConfig::Url_Game_Login() const {
    switch (channel) {
        case SDKChannel::Android_Bili: return GetUrl("game/bilibiliLogin/");
        case SDKChannel::Android_Douyin: return GetUrl("game/tiktokLogin/");
        case SDKChannel::Android_OPPO: return GetUrl("game/oppoLogin/");
        case SDKChannel::Android_Vivo: return GetUrl("game/vivoLogin/");
        case SDKChannel::Android_233: return GetUrl("game/233Login/");
        default: return "";
    }
}

std::string ChannelConfig::GetAnnouncementURL() const { return GetUrl("bulletin/announcement/") + "?channel=" + std::to_string(static_cast<int>(channel)); }

Json ChannelConfig::GetJsonConfig() const {
    const ChannelConfig current = GameSDKConstant::GetChannelConfig();
    const int number = static_cast<int>(channel);
    return Json::object({
        {"printState", 1},
        {"appId", Account("APPLE_APP_ID")},
        {"statisticsData",
         Json::object({{"talkingData", Json::object({{"appID", Account("TALKING_APP_ID")}, {"channelID", number}})},
                       {"rangersAppData", Json::object({{"appID", Account("RANGERS_APP_ID")}, {"appName", Account("RANGERS_APP_NAME")}})},
                       {"tapDBData", Json::object({{"clientID", Taptap_Client_ID()}, {"channelID", number}})}})},
        {"adsData",
         Json::object({{"gdtData", Json::object({{"appID", Account("GDT_APP_ID")}, {"bannerId", Account("GDT_BANNER_ID")}, {"videoId", Account("GDT_VIDEO_ID")}})},
                       {"gromoreDataObj",
                        Json::object({{"appID", Account("GROMORE_APP_ID")}, {"appName", Account("GROMORE_APP_NAME")}, {"videoID", Account("GROMORE_VIDEO_ID")}})}})},
        {"taptapData", Json::object({{"appID", Taptap_App_ID()}, {"clientID", Taptap_Client_ID()}, {"clientToken", Account("TAPTAP_CLIENT_TOKEN")}})},
        {"payData", Json::object({{"url", ""},
                                  {"orderVerifierURL", current.GetUrl("pay/reqVerifierApple/")},
                                  {"orderVerifierURL_lost", current.GetUrl("pay/reqVerifierApple_lost/")},
                                  {"wxPay", Json::object({{"appID", Account("WECHAT_APP_ID")}, {"orderVerifierURL", GetUrl("pay/reqVerifierWechat/")}})},
                                  {"aliPay", Json::object({{"orderVerifierURL", GetUrl("pay/reqVerifierAlipay/")}})}})},
        {"deviceUUID", Device::Id()},
        {"channel", number},
        {"vivoData", Json::object({{"verifierOrderUrl", GetUrl("pay/reqVerifierVivo/")},
                                   {"notifyOrderUrl", GetUrl("pay/onNotifyFromVivo/")},
                                   {"verifierUserUrl", GetUrl("game/vivoLogin/")}})},
        {"bilibiliData", Json::object({{"merchant_id", Account("BILIBILI_MERCHANT_ID")},
                                       {"app_id", Account("BILIBILI_APP_ID")},
                                       {"server_id", Bilibili_Server_ID},
                                       {"server_name", Bilibili_Server_Name},
                                       {"app_key", Account("BILIBILI_APP_KEY")},
                                       {"verifyGameUserUrl", GetUrl("game/bilibiliLogin/")}})},
        {"douyinData", Json::object({{"verifyGameUserUrl", GetUrl("game/tiktokLogin/")}})},
        {"leyuan233Data", Json::object({{"verifyGameUserUrl", GetUrl("game/233Login/")}})},
        {"hmsData", Json::object({{"HuaweiPay", Json::object({{"orderVerifierURL", current.Url_Game_Pay_Order_Verifier_Huawei()}})}})},
        {"oppoData", Json::object({{"verifierUserUrl", GetUrl("game/oppoLogin/")}})},
    });
}
