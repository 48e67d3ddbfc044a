// What differs from store to store: the addresses of the game's web services and the accounts with the platforms' services.
//
// The accounts are settings of the build: CATHOTEL_TAPTAP_APP_ID holds for every channel, CATHOTEL_TAPTAP_APP_ID_405 for that one.
#pragma once
#include <string>

#include "lib/Json.h"

enum class SDKChannel {
    Default = 0, Android_Taptap = 201, Android_Google = 202, IOS = 301, Android_LT = 401, Android_Bili = 402, Android_KS = 403, Android_LYS = 404,
    Android_Tencent = 405, Android_Douyin = 406, Android_Momoyu = 407, Android_HYKB = 408, Android_Huawei = 409, Android_OPPO = 410,
    Android_Vivo = 411, Android_233 = 412, Android_Test_1 = 901, Android_Test_2 = 902, Android_Test_3 = 903, Android_Test_4 = 904,
    Android_Test_5 = 905, Android_Test_6 = 906, Android_Test_7 = 907, Android_Test_8 = 908, Android_Test_9 = 909, Android_Test_10 = 910
};
std::string NameOf(SDKChannel channel);                  // "Android_Taptap"

namespace StaticChannel {
constexpr SDKChannel M_Channel = SDKChannel::Android_Taptap;  // what this build is made for
}

class ChannelConfig {
public:
    static constexpr int Port_GM_Server_31099 = 31099, Port_GM_Verify_31098 = 31098, Port_Tables = 36101;  // plain, secure
    static constexpr const char *Bilibili_Server_ID = "9601", *Bilibili_Server_Name = "bilibili区";

    explicit ChannelConfig(SDKChannel of) : channel(of) {}
    SDKChannel channel;
    Json GetJsonConfig() const;                          // what the platform layer starts with; holds credentials: not for the log

    // "" for a path that is no service of ours.
    std::string GetUrl(const std::string& servicePath) const;
    std::string Url_Game_Login() const;                  // where the channel's own login is verified; "" where there is none
    std::string Url_Game_Server() const { return GetUrl("game/reqServer/"); }
    std::string Url_Game_SMS() const { return GetUrl("game/sendsms/"); }
    std::string Url_Game_Pay_Order() const { return GetUrl("pay/reqCreateOrder/"); }
    std::string Url_Game_Pay_Order_Verifier_Huawei() const { return GetUrl("pay/reqVerifierHuawei/"); }
    std::string GetAnnouncementURL() const;
    std::string Address_Tables() const;                  // CATHOTEL_TABLES; else beside the other services

    std::string Account(const std::string& name) const;  // one of the accounts: "TAPTAP_APP_ID"
    std::string Taptap_App_ID() const { return Account("TAPTAP_APP_ID"); }
    std::string Taptap_Client_ID() const { return Account("TAPTAP_CLIENT_ID"); }
    std::string Bugly_Android_App_ID() const { return Account("BUGLY_ANDROID_APP_ID"); }
    std::string Download_URL() const { return Account("DOWNLOAD_URL"); }  // the channel's page in its store

private:
    std::string Address_GM() const;
};

namespace GameSDKConstant {
ChannelConfig GetChannelConfig();                        // of the channel that this build runs as
}
