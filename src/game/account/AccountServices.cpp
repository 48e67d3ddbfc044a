/*
 * Leads the requests of the settings pages to the SDK, the player data and the pop-ups. Pages pass
 * an Owner that goes along with whatever is answered later, so an answer doesn't reach a page that
 * is gone. Leaving the game ends in Quit, after one question, and deleting the account in Delete,
 * after two. HelpView stays hidden until the text has been fetched.
 */
#include "game/account/AccountServices.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "data/FmodSoundManager.h"
#include "engine/Controls.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/collect/board/CGRecodingManager.h"
#include "game/collect/board/ProblemReport.h"
#include "game/services/OthersPlayerData.h"
#include "sdk/GameSDKManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/popups/BugView.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/popups/CommonWarningTip.h"
#include "ui/widgets/UITools.h"

namespace {
// The login is forgotten for everybody, but only a player who isn't a visitor is logged out of the
// SDK and reported. GameSDKManager::Quit stays last, so that both have been asked for by then.
void Quit() {
    GameSDKManager::ForgetLogin();
    if (!GameSDKManager::GetInstance().IsVistor()) {
        SDKManager::GetInstance().Logout();
        StatisticsHelper::SendLogout(Data<GamePlayerData>().GetPlayerID());
    }
    GameSDKManager::Quit();
}

// One platform keeps the accounts itself.
void Delete() {
    auto& account = Data<OthersPlayerData>();
    if (!GameSDKManager::IsSDKChannel(SDKChannel::Android_Bili)) return account.ReqDeleteAccount();
    // The owner is the player data, not the page, so the answer still counts when the settings
    // have been closed meanwhile.
    GameSDKManager::GetInstance().Req_DeleteAccount(Data<RoomsData>().HotelName, Data<HotelLevelPlayerData>().currentLevel, &account, [] { OthersPlayerData::ForgetAll(); }, nullptr);
}
}  // namespace

void AccountServices::Open(Service service, const Owner& owner) {
    switch (service) {
        case Service::BugReport: return PopUp<BugView>().ShowPage(nullptr);
        case Service::ProblemReport:
            CGRecodingManager::Instance().InitData();    // those of earlier runs: no level has read them yet
            return PopUp<CommonSelectReportMenu>().DoShow();
        // The reply itself is ignored: the text is read from the player data, which must have
        // taken it in before this runs.
        case Service::Help: return Data<OthersPlayerData>().ReqMessage(owner, [](const Json&) { PopUp<HelpView>().DoShow(Data<OthersPlayerData>().content); });
        case Service::CustomerService: return GameSDKManager::OpenCustomerSystem();
        case Service::ChatGroup: return GameSDKManager::GoQQGroup();
        case Service::Forum: return SDKManager::GetInstance().Forum();
    }
}

void AccountServices::BindVolumes(Slider& music, Slider& effects, const Owner& owner) {
    const auto bind = [&owner](Slider& slider, float& volume) {
        // Silently, or placing the knob would already count as a change by the player. The handler
        // may keep a reference to the volume, since both volumes are static.
        slider.SetSilently(volume);
        slider.onChange.Set(owner, [&volume](float value) {
            volume = value;
            FmodSoundManager::GetInstance().ApplyVolumeSettings();
        });
    };
    bind(music, FmodSoundManager::BgmVolume);
    bind(effects, FmodSoundManager::SfxVolume);
}

void AccountServices::AskToQuit(const Owner& owner) {
    const auto ask = [owner] {
        BaseCommonMSGType question(owner, Quit);
        question.useCatHead = false;
        PopUp<CommonMSGBox>().ShowView("警告", "确定退出登录？", question);
    };
    const auto answered = [](const Json& answer) {
        if (answer["state"].i32() == 1) Quit();
    };
    const Json checkExit = Json::object({{"type", static_cast<int>(SDKEventConstant::Type_CheckExit)}});
    // On Vivo the SDK is asked to put the question, and only an answer with state 1 quits. Our own
    // question appears on other channels, and on Vivo when the call returns false.
    if (!GameSDKManager::IsSDKChannel(SDKChannel::Android_Vivo) || !SDKManager::GetInstance().DoSDKAPI(checkExit, owner, answered)) ask();
}

void AccountServices::AskToDelete(const Owner& owner) {
    constexpr const char* title = "注销账号";
    PopUp<CommonMSGBox>().ShowView(title, "使用“永久注销”功能后，您的账户将会被永久性地注销，且数据将无法恢复，其中包括您的充值记录、账户信息、游戏数据等，都将被删除且不再保留。\n请问确定要永久注销账户吗?",
                                   {owner, [owner] {
        // The second question is reached only by agreeing to the first, and Delete only by
        // agreeing to this one.
        PopUp<CommonWarningTip>().ShowView(title, "真的要离开猫猫吗？失去了你，猫猫们将无家可归...请慎重选择，并再次确认是否注销并清除所有的账户数据。", owner, Delete);
    }});
}

void HelpView::InitData() {
    for (const char* button : {"Back", "QuitBtn"}) Need<Button>(button).OnClick(this, [this] {
        DoOnHide();
        SetActive(false);
    });
    SetActive(false);
}
// DoOnShow here and DoOnHide in the buttons' handler form a pair, so a new way to close the view
// needs the latter too.
void HelpView::DoShow(const std::string& text) {
    DoOnShow();
    SetActive(true);
    CommonUtils::SetScrollText(Need<ScrollView>("Board/View"), text);
}
