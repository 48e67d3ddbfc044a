/*
 * Holds the player before the hotel: a tap on goes further, and two questions offer to clear
 * stored data or to log out. InitData takes the start screen and wires the buttons, and DoShow
 * keeps a callback that runs when the panel closes. Both questions share a base that handles
 * buttons and animation, while each subclass supplies Done. InitData must come before DoShow,
 * because taps reach back through the pointers it sets.
 */
#include "game/start/UIStartClearPanel.h"

#include <utility>

#include "core/Const.h"
#include "core/JsonReaders.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/Preferences.h"
#include "game/start/UIStart.h"
#include "net/KbeConfigConst.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr float aniTime = 0.8f;

const char* LoginName(LoginType type) {
    switch (type) {
        case LoginType::QQ: return "QQ";
        case LoginType::Wechat: return "微信";
        case LoginType::GameCenter: return "GameCenter";
        case LoginType::AppleID: return "AppleID";
        case LoginType::Taptap: return "Taptap";
        case LoginType::Google: return "Google";
        case LoginType::Facebook: return "Facebook";
        case LoginType::Vistor: return "游客";
        default: return "手机号";
    }
}
}  // namespace

// --- the panel ---

void UIStartClearPanel::InitData(UIStart& start) {
    uIStart = &start;
    const auto jumpAnd = [this](const char* name, std::function<void()> then) {
        Button& button = Need<Button>(name);
        // `then` is copied, because the click comes after this helper has returned.
        button.OnClick(this, [&button, then] {
            CommonAnimation::DoJumpAni(button.Object());
            then();
        });
    };
    jumpAnd("ClearBtn", [this] { Need<UIStartClearDoneMenu>("ClearDoneMenu").DoShow(); });
    jumpAnd("LogoutBtn", [this] { Need<UIStartLogoutDoneMenu>("LogoutDoneMenu").DoShow(); });
    jumpAnd("ProclamationBtn", [] {});
    Need<Button>("EnterBtn").OnClick(this, [this] { OnClickBGBtn(); });
    for (const char* menu : {"ClearDoneMenu", "LogoutDoneMenu"}) Need<UIStartConfirmMenu>(menu).InitData(*this);
    SetActive(false);
}

void UIStartClearPanel::DoShow(std::function<void()> onClose) {
    completeCall = std::move(onClose);
    SetActive(true);
    UpdateBtn();
    CanvasGroup& prompt = Need<CanvasGroup>("TipNode/Node");
    prompt.alpha = 1;
    // A pulse left from an earlier DoShow must not run beside the new one. Each round takes 1.6 s,
    // 0.8 s down to half and 0.8 s back, and repeats until DoHide kills it.
    seq_Node.Kill();
    seq_Node = Sequence(&prompt);
    seq_Node.Append(Tween::Alpha(prompt, 0.5f, aniTime)).Append(Tween::Alpha(prompt, 1, aniTime)).Loops(-1);
}

void UIStartClearPanel::UpdateBtn() {
    Need("LogoutBtn").SetActive(PlayerPrefabsUtil::HasPlayerDataKey(Const::Player_Prefs_Key_Login, false));
    Need("ProclamationBtn").SetActive(false);
}

void UIStartClearPanel::OnClickBGBtn() {
    // Until the announcements are complete the panel stays open and a tap only brings a message.
    if (uIStart->isAnnouncementComplete) DoHide();
    else uIStart->SetCommonMSGBoxOnLogoEnd("提示", "公告正在努力加载中，请稍候~");
}
void UIStartClearPanel::DoHide() {
    seq_Node.Kill();
    SetActive(false);
    // Emptied before it is called, so a callback that shows the panel again can store a new one,
    // and a second hide calls nothing.
    if (const auto call = std::exchange(completeCall, nullptr)) call();
}

// --- its questions ---

void UIStartConfirmMenu::InitData(UIStartClearPanel& panel) {
    clearPanel = &panel;
    Need<Button>("ButtonList/Btn_1").OnClick(this, [this] { Press("ButtonList/Btn_1", [] {}); });
    Need<Button>("ButtonList/Btn_2").OnClick(this, [this] { Press("ButtonList/Btn_2", [this] { Done(); }); });
    SetActive(false);
}
void UIStartConfirmMenu::Press(const char* button, std::function<void()> then) {
    // Taps are dropped while the menu shakes in or out. DoHide sets the flag again, so a quick
    // second tap can't run Done twice.
    if (aning) return;
    CommonAnimation::DoJumpAni(Need(button));
    then();
    DoHide();
}
void UIStartConfirmMenu::DoShow() {
    SetActive(true);
    aning = true;
    CommonAnimation::DoShowShakeWithX(Need("Content"), {this, [this] { aning = false; }});
}
void UIStartConfirmMenu::DoHide() {
    aning = true;
    CommonAnimation::DoHideShakeWithX(Need("Content"), {this, [this] {
        aning = false;
        SetActive(false);
    }});
}

void UIStartClearDoneMenu::Done() {
    // The condition names the keys to spare: the login, and those that StandsOnlyHere picks out.
    Preferences::DeleteAll([](const std::string& key) { return key == Const::Player_Prefs_Key_Login || PlayerPrefabsUtil::StandsOnlyHere(key); });
}

void UIStartLogoutDoneMenu::DoShow() {
    const auto saved = GameSDKManager::SavedLogin();
    // Set before the base shows the menu, so the text is in place when the animation starts.
    Need<Text>("Content/Info/Tip_1")
        .SetText(saved ? std::string("目前使用的登录方式为 ") + LoginName(MyJsonUtils::ReadEnum<LoginType>(*saved, "loginType")) + "登录" : "当前没有选择登录方式");
    UIStartConfirmMenu::DoShow();
}
void UIStartLogoutDoneMenu::Done() {
    GameSDKManager::ForgetLogin();
    KbeConfigConst::ForgetPlayerID();
    SDKManager::GetInstance().Logout();
    // UpdateBtn asks for the stored login again, so it has to follow the forgetting.
    clearPanel->UpdateBtn();
    if (UIStart* start = UIStart::Current()) start->LoadVersionInfo();
}
