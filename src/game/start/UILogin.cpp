/*
 * Runs the login page: it wires the buttons, shows one of four sub-pages according to the channel,
 * checks what was typed and starts the login. Platform accounts go to LoginSDK. Phone and id
 * logins are built into a message here and pass through Login, which hides the page, hands the
 * message to GameSDKManager and then announces it as an event that UIStart listens to.
 * DoOnEntering must run once before anything else; after that DoShow and DoHide are enough to
 * bring the page back or put it away.
 */
#include "game/start/UILogin.h"

#include <memory>
#include <utility>

#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/start/UIEnterTip.h"
#include "game/start/UIStart.h"
#include "game/texts/VertifyUtils.h"
#include "net/GameHttpManager.h"
#include "net/KbeConfigConst.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/popups/CommonMSGBox.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float sendCD = 60, sendCD_Fail = 10;  // seconds until another code may be asked for
constexpr const char* content = "_tf_Content";
constexpr const char *phonePage = "_tf_Content/_tf_Login_Phone", *otherPage = "_tf_Content/_tf_Login_OtherMethoud", *huaweiPage = "_tf_Content/_tf_Login_Huawei",
                     *channelPage = "_tf_Content/_tf_Login_DefaultChannel";
constexpr const char *phoneField = "_tf_Content/_tf_Login_Phone/_tf_Phone", *codeField = "_tf_Content/_tf_Login_Phone/_tf_Captcha",
                     *idField = "_tf_Content/_tf_Login_Phone/_input_Id";

// The account that this channel's own login button stands for; Default: none.
LoginType OwnLogin(SDKChannel channel) {
    // Huawei isn't listed because it has a sub-page of its own. It falls to Default like the
    // channels without an own login, and DoOnEntering tells them apart by the channel.
    switch (channel) {
        case SDKChannel::Android_Bili: return LoginType::Bilibili;
        case SDKChannel::Android_Douyin: return LoginType::Douyin;
        case SDKChannel::Android_OPPO: return LoginType::OPPO;
        case SDKChannel::Android_Vivo: return LoginType::Vivo;
        case SDKChannel::Android_233: return LoginType::Leyuan233;
        default: return LoginType::Default;
    }
}

void Tip(const std::string& text) { SceneManager::GetInstance().ShowCommonLineTip(text); }
}  // namespace

// UIStart calls this right after it has built the page. It ends in DoShow, so the first showing
// needs no further call.
void UILogin::DoOnEntering() {
    const auto click = [this](const std::string& button, std::function<void()> then) { Need<Button>(button).OnClick(this, std::move(then)); };
    const std::string phone = phonePage, other = otherPage;
    click(phone + "/_btn_SwitchToOthorMethod", [this] { SwitchMode(UILoginShowType::Multy); });
    click(other + "/_btn_SwitchModeToPhone", [this] { SwitchMode(UILoginShowType::Phone); });
    click(phone + "/_btn_SendCaptcha", [this] { OnClickSendCaptcha(); });
    click(phone + "/_btn_Regist", [this] { OnClickRegist(); });
    click(phone + "/_btn_LoginById", [this] { OnClickLoginById(); });
    click(other + "/_btn_Visitor", [this] { OnClickVisitor(); });
    // The helper itself refers to locals by reference and is good only inside this method. The
    // click handlers outlive it and therefore hold their login type by value.
    const auto platform = [&](const char* button, LoginType type) { click(other + "/" + button, [type] { GameSDKManager::GetInstance().LoginSDK(0, type); }); };
    platform("_btn_Apple", LoginType::AppleID);
    platform("_btn_QQ", LoginType::QQ);
    platform("_btn_WeChat", LoginType::Wechat);
    platform("_btn_Taptap", LoginType::Taptap);
    const SDKChannel channel = GameSDKManager::curSDKChannel;
    const LoginType own = OwnLogin(channel);
    click(std::string(huaweiPage) + "/_btn_Huawei_Login", [this] { LoginAgreed("_tf_Content/_tf_Login_Huawei/_tg_Agree", LoginType::Huawei); });
    click(std::string(channelPage) + "/_btn_Login_DefaultChannel",
          [this, own] { LoginAgreed("_tf_Content/_tf_Login_DefaultChannel/_tg_Agree_DefaultChannel", own); });
    BindLinks();

    for (const char* part : {"/Line", "/_input_Id", "/_btn_LoginById"}) Need(phone + part).SetActive(GameHttpManager::GetInstance().IsCrabOpen());  // it asks for no password
    Need(other + "/_btn_Visitor").SetActive(false);
    Need(other + "/_btn_Apple").SetActive(false);
    Need(other + "/_btn_Taptap").SetActive(channel == SDKChannel::Android_Taptap || channel == SDKChannel::IOS);
    // The channel's own login wins, then Huawei, then the configured page. Android_Vivo gives
    // LoginType::Vivo and so the Channel page; Android_Huawei gives Default and so the Huawei
    // page; Android_Taptap gives Default as well and ends at defaultShowPage.
    SwitchMode(own != LoginType::Default ? UILoginShowType::Channel : channel == SDKChannel::Android_Huawei ? UILoginShowType::Huawei : defaultShowPage);
    DoShow();
}

void UILogin::BindLinks() {
    for (const char* page : {phonePage, otherPage, huaweiPage, channelPage}) {
        Need<Button>(std::string(page) + "/Links/_btn_UserAgreement").OnClick(this, UIEnterTip::OpenUserAgreement);
        Need<Button>(std::string(page) + "/Links/_btn_PrivacyPolicy").OnClick(this, UIEnterTip::OpenPrivacyPolicy);
    }
}

// --- shown or not ---

void UILogin::DoShow() {
    // Comes before the page is switched on: a hide still under way ends in SetActive(false) and
    // must not get to do that after the page is shown again.
    Tweens::Kill(Need(content), true);
    SetActive(true);
    // No taps while the page moves in; the end of the animation allows them again.
    CommonUtils::SetCanvasInteract(Object(), false);
    Object().SetAsLastSibling();
    CommonAnimation::DoShowEx(Need(content), {this, [this] { CommonUtils::SetCanvasInteract(Object(), true); }});
}
void UILogin::DoHide() {
    Tweens::Kill(Need(content), true);
    // Hiding a hidden page is harmless, and it happens: Login hides the page, and UIStart may ask
    // for the same when it hears the event.
    if (!Object().ActiveSelf()) return;
    // Stays off after the hide. Only the end of the next DoShow turns it on again.
    CommonUtils::SetCanvasInteract(Object(), false);
    CommonAnimation::DoHideIn(Need(content), {this, [this] { SetActive(false); }});
}

// Who agrees does so each time anew.
void UILogin::SwitchMode(UILoginShowType mode) {
    const std::pair<UILoginShowType, const char*> pages[] = {
        {UILoginShowType::Phone, phonePage}, {UILoginShowType::Multy, otherPage}, {UILoginShowType::Huawei, huaweiPage}, {UILoginShowType::Channel, channelPage}};
    for (const auto& [type, page] : pages) Need(page).SetActive(type == mode);
    for (Toggle* agree : Object().GetInChildren<Toggle>()) agree->Set(false);
}

// --- the platforms' accounts ---

void UILogin::LoginAgreed(const char* checkbox, LoginType type) {
    if (!Need<Toggle>(checkbox).IsOn()) return Tip("请先阅读并同意用户协议及隐私政策");
    // Default means that the channel has no account of its own, so there is nothing to start.
    if (type != LoginType::Default) GameSDKManager::GetInstance().LoginSDK(0, type);
}

void UILogin::OnClickVisitor() {
    BaseCommonMSGType options(this);
    options.cancleCall = options.bgCall = [] {};
    // The flag is shared by all copies of the callback, so even a second call can't start a second
    // login.
    options.successCall = [this, once = std::make_shared<bool>(true)] {
        if (!std::exchange(*once, false)) return;
        DoHide();
        GameSDKManager::GetInstance().LoginSDK(0, LoginType::Vistor);
    };
    SceneManager::GetInstance().ShowCommonMSGBox("游客模式登录须知",
                                                 "游客模式下将 <color=#E00000>无法体验完整的游戏功能</color>，\n账户的<color=#E00000>游戏数据也不会保留</color>"
                                                 "，确定使用游客模式吗？\n (退出游客模式只能在“设置”界面中退出账号登录)",
                                                 options);
}

// --- phone and code ---

void UILogin::SetCD(float seconds) {
    currSendCD = seconds;
    isOnCD = true;
}
// isOnCD starts as true with no time left, so the very first frame runs through once, shows the
// send button and hides the countdown. After that the method returns early until SetCD is called.
// The seconds are cut, not rounded: 59.98 is shown as 59, and during the last second the text says
// 0.
void UILogin::OnFrame() {
    if (!isOnCD) return;
    currSendCD -= Time::Delta();
    isOnCD = currSendCD > 0;
    const std::string page = phonePage;
    Need(page + "/_btn_SendCaptcha").SetActive(!isOnCD);
    Need(page + "/_tf_SendCaptchaCD").SetActive(isOnCD);
    Need<Text>(page + "/_tf_SendCaptchaCD/_txt_SendCaptchaCD").SetText(isOnCD ? std::to_string(static_cast<int>(currSendCD)) + "秒后重新发送" : "");
}

void UILogin::OnClickSendCaptcha() {
    // The button is hidden only by the next OnFrame, so a tap before that is caught here.
    if (currSendCD > 0) return;
    const std::string phone = Need<InputField>(phoneField).GetText();
    if (phone.empty()) return Tip("请输入手机号");
    if (!VertifyUtils::IsValidPhoneNumber_CN(phone)) return Tip("手机号格式错误");
    SetCD(sendCD);                                             // until the answer: one tap sends one code
    // The answer sets the countdown anew. If sending fails after 3 seconds, the player waits 10
    // more instead of the 57 that were left; if it succeeds, the full 60 begin again from the
    // answer.
    GameSDKManager::GetInstance().ReqSendsms(phone, this, [this] { SetCD(sendCD); }, [this] { SetCD(sendCD_Fail); });
}

void UILogin::Refuse(const char* field, const std::string& tip) {
    CommonAnimation::DoYaw(Need(field));
    Tip(tip);
}

void UILogin::OnClickRegist() {
    const std::string phone = Need<InputField>(phoneField).GetText(), code = Need<InputField>(codeField).GetText();
    // Checked in the order of the fields, and only the first fault is told: its field shakes and
    // the tip names it. Nothing is sent until all three checks pass.
    if (phone.empty()) return Refuse(phoneField, "请输入手机号");
    if (!VertifyUtils::IsValidPhoneNumber_CN(phone)) return Refuse(phoneField, "手机号格式错误");
    if (code.empty()) return Refuse(codeField, "请输入验证码");
    Login(KbeConfigConst::Phone_Login().set("userId", phone).set("verifyCode", code));
}

void UILogin::OnClickLoginById() {
    const std::string id = Need<InputField>(idField).GetText();
    // An id is checked only for being there; its form isn't looked at.
    if (id.empty()) return Refuse(idField, "请输入账号");
    Login(KbeConfigConst::Id_Login().set("userId", id));
}

void UILogin::Login(const Json& loginMessage) {
    if (UIStart* start = UIStart::Current()) start->SetTips("登录验证中...", false);
    // Hidden before the login begins, so the same form can't be sent twice. If the server refuses,
    // UIStart may bring the page back through ReShowUILogin.
    DoHide();
    GameSDKManager::GetInstance().OnLogin(loginMessage);
    QEventSystem::GetInstance().Send(SDKEventConstant::Login, loginMessage);
}
