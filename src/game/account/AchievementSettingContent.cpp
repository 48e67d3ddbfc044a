/*
 * Wires the buttons once in InitData and fills the panel anew at each DoShow. Requests, questions
 * and animations hang on shown_, which DoShow renews, so answers meant for an earlier showing are
 * dropped. Taps and the closing share the lock aning: whoever takes it keeps it until its
 * animation has ended, and others are ignored meanwhile. The phone's row follows from the user id,
 * and is set again after a phone has been bound.
 */
#include "game/account/AchievementSettingContent.h"

#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/SceneManager.h"
#include "engine/Clipboard.h"
#include "engine/Controls.h"
#include "game/account/AccountServices.h"
#include "game/account/BindPhoneMenu.h"
#include "game/services/OthersPlayerData.h"
#include "game/store/barter/BarterPlayerData.h"
#include "game/texts/VertifyUtils.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"

using AccountServices::Service;

namespace {
// The place in this list is the number in the button's name: Btn_0 reports a bug, Btn_4 opens the
// chat group. A new order here needs the same order in the template.
constexpr Service services[] = {Service::BugReport, Service::ProblemReport, Service::Help, Service::CustomerService, Service::ChatGroup};  // from the left
bool OfPartner() { return GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel); }  // its stores have accounts of their own

// Keeps the first three and the last four characters: 13800001234 becomes 138****1234. The 4 is
// added to i, not taken from the size, because the size is unsigned and would wrap around for
// shorter texts.
std::string Masked(std::string phone) {
    for (std::size_t i = 3; i + 4 < phone.size(); ++i) phone[i] = '*';
    return phone;
}
}  // namespace

void AchievementSettingContent::InitData(OwnedCall<> leave) {
    leave_ = std::move(leave);
    for (const char* button : {"Content/Back", "BG"}) Need<Button>(button).OnClick(this, [this] { DoHide(); });
    for (std::size_t i = 0; i < std::size(services); ++i) {
        const std::string button = "Content/BtnList/Btn_" + std::to_string(i);
        // The service is copied for each button, but shown_ is read at the tap, so the life of the
        // current showing is the one that counts.
        OnTap(button.c_str(), [this, service = services[i]] { AccountServices::Open(service, shown_); });
    }
    // Btn_4 is the chat group, which the partner's channel doesn't offer.
    Need("Content/BtnList/Btn_4").SetActive(!OfPartner());
    OnTap("Content/Btn_Quite", [this] { AccountServices::AskToQuit(shown_); });
    OnTap("Content/Btn_Logout", [this] { AccountServices::AskToDelete(shown_); });
    OnTap("Content/Info/CopyId", [] {
        Clipboard::Set(Data<GamePlayerData>().GetPlayerID());
        SceneManager::ShowCommonLineTip("复制成功");
    });
    OnTap("Content/Info/Bind", [this] { AskToBind(); });
    OnTap("Content/Info/BindRwd", [this] { Data<BarterPlayerData>().ReqBarter_BindTel(shown_, [this](const Json&) { Need("Content/Info/BindRwd").SetActive(false); }); });
    SetActive(false);
}

// The hold travels in the animation's callback, so the lock stays taken during the jump and while
// the action runs. A second tap in that time gets no hold and is lost, not queued.
void AchievementSettingContent::OnTap(const char* name, std::function<void()> action) {
    Button& button = Need<Button>(name);
    button.OnClick(this, [this, &button, action = std::move(action)] {
        if (const Lock::Hold hold = aning.TryTake()) CommonAnimation::DoJumpAni(button.Object(), {shown_, [hold, action] { action(); }});
    });
}

void AchievementSettingContent::DoShow(bool isSettingMode) {
    isSettingMode_ = isSettingMode;
    // Comes before anything is filled in, since SetCopyInfo already ties sliders and requests to
    // the new life.
    shown_.Renew();
    SetActive(true);
    SetCopyInfo();
    CommonAnimation::ShowPanel(Need("Content"));
}
// Does nothing while a tap is still being played. The panel is switched off only after its
// animation, and the menu around it closes only if it was opened for the settings alone.
void AchievementSettingContent::DoHide() {
    const Lock::Hold hold = aning.TryTake();
    if (!hold) return;
    CommonAnimation::HidePanel(Need("Content"), {shown_, [this, hold] {
        SetActive(false);
        if (isSettingMode_) leave_();
    }});
}

void AchievementSettingContent::SetCopyInfo() {
    // Bound at each showing, because the handlers belong to shown_ and end when it is renewed.
    AccountServices::BindVolumes(Need<Slider>("Content/Volume/Slider"), Need<Slider>("Content/SoundEffect/Slider"), shown_);
    const auto& player = Data<GamePlayerData>();
    Need<Text>("Content/Info/Right/Word_1").SetText(player.GetPlayerID());
    Need<Text>("Content/Info/Right/Word_3").SetText(GamePlayerData::GetShortServerName(0) + " " + player.GetServerVersion());
    Need<Text>("Content/Info/Right/Word_4").SetText(GameSDKManager::GetChannelName() + " " + GamePlayerData::GetClientVersion());
    SetPhoneInfo();
}

// --- the phone ---

void AchievementSettingContent::SetPhoneInfo() {
    const std::string user = GameKbeManager::GetInstance().getUserId();  // once a phone is bound, its number
    const bool bound = VertifyUtils::IsValidPhoneNumber_CN(user);
    for (const char* word : {"Left", "Right"}) Need("Content/Info").Need(word).Need("Word_2").SetActive(!OfPartner());
    Need<Text>("Content/Info/Right/Word_2").SetText(bound ? Masked(user) : "未绑定");
    Need("Content/Info/Bind").SetActive(!bound && !OfPartner());
    // Hidden until the history has answered, so a reward that was already taken doesn't flash up.
    // With 0 taken the button appears, with 1 it stays away; without a bound phone nobody asks.
    Need("Content/Info/BindRwd").SetActive(false);
    if (bound && !OfPartner()) Data<BarterPlayerData>().GetBarterHis_BindTel(shown_, [this](int taken) { Need("Content/Info/BindRwd").SetActive(taken < 1); });
}

// Three steps, each started by the one before: the player agrees, BindPhoneMenu collects phone and
// code, and the request goes out. Success sets the phone's row again from the user id.
void AchievementSettingContent::AskToBind() {
    BaseCommonMSGType question(shown_, [this] {
        const BindPhoneMenu::Regist bind{shown_, [this](const std::string& phone, const std::string& code) {
            Data<OthersPlayerData>().ReqBindTelPhone(phone, code, shown_, [this](const Json&) { SetPhoneInfo(); }, nullptr);
        }};
        // BindPhoneMenu reads its first argument as a Regist, so the type passed here has to stay
        // exactly that.
        SceneManager::GetInstance().PushUIPanel("Setting/BindPhoneMenu", {bind});
    });
    question.useCatHead = false;
    PopUp<CommonMSGBox>().ShowView("绑定手机号", "绑定手机号后，原有的登录方式将失效，只能通过 手机号登录账号，使用“手机号登录”可支持不同设备数据互通。\n请确认是否绑定手机号？", question);
}
