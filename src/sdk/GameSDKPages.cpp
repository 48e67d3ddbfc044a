// Pages outside the game: customer service, the store, the players' chat.
#include <strings.h>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "diag/StatusMonitor.h"
#include "engine/Device.h"
#include "engine/Time.h"
#include "net/GameKbeManager.h"
#include "net/HttpUtil.h"
#include "sdk/AES.h"
#include "sdk/GameSDKManager.h"
#include "sdk/ServiceHost.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
// Compared with the summed Time::Delta() in _UpdateData. The sum must exceed it, so exactly 2400
// still waits.
constexpr float checkDeltaTime_CustomSystem = 2400;

// The setting holds a bare host, so the scheme is put before it. A serviceHost that isn't empty is
// used as it stands and must bring its own scheme.
std::string CustomerService() {
    return serviceHost.empty() ? "https://" + Setting("CATHOTEL_CUSTOMER_SERVICE") : serviceHost;
}

// Whom the customer service speaks to: only it can read this.
std::string Anonymous(const std::string& account) { return AES::AESEncrypt(account, Setting("CATHOTEL_CUSTOMER_SERVICE_KEY", "cathotel")); }

// With a saved login this is the channel's number, an underscore and the user id: channel 3 and
// user "42" would give "3_42". Otherwise the device's id stands in. The page and the unread check
// before login both take their account from here, so that they speak of the same player.
std::string AccountBeforeLogin() {
    const auto saved = GameSDKManager::SavedLogin();
    return saved ? std::to_string(static_cast<int>(GameSDKManager::curSDKChannel)) + "_" + (*saved)["userId"].str() : Device::Id();
}

// The encrypted account goes into the link as it is and only the JSON is escaped. AskUnread
// depends on that when it rewrites the id for its header.
void OpenPage(const std::string& account, const Json& details) {
    Device::OpenUrl(CustomerService() + "/in-app/v1/categories/#anonymous-id=" + Anonymous(account) + "&meta=" + Web::Escape(details.dump()));
    StatusMonitor::GenerateThenPostAbandonedReport(&GameManager::GetInstance(), {}, true, "");  // for whoever answers there
}

void AskUnread(const std::string& account, const Owner& owner, const std::function<void(bool)>& call) {
    std::string id = Anonymous(account);
    // A '+' left in a link is read as a space, so the service knows an id "ab+c" as "ab c". The
    // header has to name it the same way, or the question would be about another id than the one
    // the page was opened with.
    for (char& letter : id)
        if (letter == '+') letter = ' ';  // as the service reads it from its own links
    Web::Request request;
    request.url = CustomerService() + "/api/2/unread";
    request.headers = {{"x-anonymous-id", id}};
    // The length is checked as well as the letters: "True" counts as unread, while "true" with a
    // line break after it has five characters and doesn't. A failed request also ends in false, so
    // the caller can't tell it from having nothing unread.
    HttpUtil::StartHttpReq(
        owner, request, [call](const std::string& answer) { call(answer.size() == 4 && strcasecmp(answer.c_str(), "true") == 0); },
        [call](const std::string&) { call(false); });
}
}  // namespace

void GameSDKManager::OpenCustomerSystem() {
    const auto& player = Data<GamePlayerData>();
    OpenPage(GameKbeManager::GetInstance().getAccountName(), Json::object({{"TimeStamp", std::to_string(DateUtils::GetNowTimeUnix())},
                                                                           {"ServerName", GamePlayerData::GetServerName()},
                                                                           {"Channel", NameOf(curSDKChannel)},
                                                                           {"playerID", player.GetPlayerID()},
                                                                           {"cVersion", GamePlayerData::GetClientVersion()},
                                                                           {"sVersion", player.GetServerVersion()},
                                                                           {"deviceModel", Device::Model()},
                                                                           {"deviceOS", Device::Model()}}));
    // Puts the red dot out at once, without asking the service. A later CheckRD_CustomSystem can
    // light it again.
    onServiceAnswer.Raise(false);
}
// An answer for a player who has left by then lights nothing.
void GameSDKManager::CheckRD_CustomSystem() {
    IsHotRedCustomerSystem(&Data<GamePlayerData>(), [](bool unread) { onServiceAnswer.Raise(unread); });
}
// No time is counted until the platform layer has started. The count returns to zero before the
// scene is looked at, so a period that ends in the Init scene is skipped, and the next question
// comes only after another full period.
void GameSDKManager::_UpdateData() {
    if (!isInitOver) return;
    spendTime += Time::Delta();
    if (spendTime <= checkDeltaTime_CustomSystem) return;
    spendTime = 0;
    if (GameManager::CurrentScene != Scene::Init) CheckRD_CustomSystem();
}
// Asks under the same account name that OpenCustomerSystem uses, so the answer belongs to the
// conversation which that page shows.
void GameSDKManager::IsHotRedCustomerSystem(const Owner& owner, std::function<void(bool unread)> call) {
    AskUnread(GameKbeManager::GetInstance().getAccountName(), owner, call);
}

// The account is worked out once and serves both as the encrypted id and as the readable
// "playerID". "regist" only says whether a saved login was found on this device.
void GameSDKManager::OpenCustomerSystem_Login() {
    const std::string account = AccountBeforeLogin();
    OpenPage(account, Json::object({{"TimeStamp", std::to_string(DateUtils::GetNowTimeUnix())},
                                    {"regist", SavedLogin() ? "true" : "false"},
                                    {"logIn", "False"},
                                    {"cVersion", GamePlayerData::GetClientVersion()},
                                    {"channel", NameOf(curSDKChannel)},
                                    {"playerID", account},
                                    {"deviceModel", Device::Model()},
                                    {"deviceOS", Device::Model()}}));
}
void GameSDKManager::IsHotRedCustomerSystem_Login(const Owner& owner, std::function<void(bool unread)> call) { AskUnread(AccountBeforeLogin(), owner, call); }

// For Android_Tencent the app id is appended directly to the setting, which therefore has to end
// where the id can follow. Android_HYKB has a fixed page, and the other channels take the address
// from their configuration.
std::string GameSDKManager::GetDownloadUrl() {
    const ChannelConfig config = GameSDKConstant::GetChannelConfig();
    if (curSDKChannel == SDKChannel::Android_Tencent) return Setting("CATHOTEL_TAPTAP_PAGE") + config.Taptap_App_ID();
    if (curSDKChannel == SDKChannel::Android_HYKB) return Setting("CATHOTEL_HYKB_PAGE");
    return config.Download_URL();
}

// Android_Tencent goes to the chat group here, although GetDownloadUrl has a page for it. A
// channel that isn't named falls to the platform layer's own Download, so a new one that needs a
// web page must be added to the cases above.
void GameSDKManager::GoUpdatePage() {
    switch (curSDKChannel) {
        case SDKChannel::Android_Bili:
        case SDKChannel::Android_Douyin:
        case SDKChannel::Android_HYKB: Device::OpenUrl(GetDownloadUrl()); return;
        case SDKChannel::Android_Tencent: return GoQQGroup();
        default: return SDKManager::GetInstance().Download();
    }
}
// Cancel leads to Quit, so neither button takes the player on into the game.
BaseCommonMSGType GameSDKManager::CommonMSGType_GoAppStorePage() {
    BaseCommonMSGType options(&GameManager::GetInstance());
    options.successCall = GoUpdatePage;
    options.cancleCall = Quit;
    options.autoClose = false;
    return options;
}

// There are two groups, each with its own key: Android_Tencent and Android_Huawei share the first,
// and the other channels go to the second.
void GameSDKManager::GoQQGroup() {
    const bool first = curSDKChannel == SDKChannel::Android_Tencent || curSDKChannel == SDKChannel::Android_Huawei;
    SDKManager::GetInstance().JoinQQGroup(Setting(first ? "CATHOTEL_QQ_GROUP_KEY" : "CATHOTEL_QQ_GROUP_KEY_2"), "");
}
void GameSDKManager::GoQQSupport() { SDKManager::GetInstance().ChatQQ(Setting("CATHOTEL_QQ_SUPPORT")); }
