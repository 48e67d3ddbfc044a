/*
 * Checks the phone, has a code sent to it, and hands both to whoever opened the menu; the binding
 * itself happens there. The lock sending covers the time until the SDK answers, and nextCode the
 * pause after that.
 */
#include "game/account/BindPhoneMenu.h"

#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "engine/Time.h"
#include "game/texts/VertifyUtils.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr double sendCD = 60;                        // seconds, also after a failure
constexpr const char *phoneRow = "Content/Phone", *codeRow = "Content/Captcha";
}  // namespace

void BindPhoneMenu::InitData() {
    Need<Button>("Content/Captcha/SendCaptcha").RestWhile(sending, this);
    Need<Button>("Content/Captcha/SendCaptcha").OnClick(this, [this] { OnClickSendCaptcha(); });
    OnTap("Content/Regist", [this] { OnClickRegist(); });
}
void BindPhoneMenu::DoOnEntering(const Args& args) { act_OnClickRegist = Arg<Regist>(args, 0).value_or(nullptr); }

void BindPhoneMenu::OnFrame() {
    // nextCode starts at 0, so the button is there at first. The cast cuts off fractions: 59.9
    // seconds left read as 59, and the last second as 0.
    const double left = nextCode - Time::SinceStart();
    Need("Content/Captcha/SendCaptcha").SetActive(left <= 0);
    Need("Content/Captcha/SendCaptchaCD").SetActive(left > 0);
    if (left > 0) Need<Text>("Content/Captcha/SendCaptchaCD").SetText(std::to_string(static_cast<int>(left)) + "秒后重新发送");
}

std::string BindPhoneMenu::Phone() const { return Need<InputField>("Content/Phone/Input").GetText(); }
bool BindPhoneMenu::Check(const std::string& phone) {
    const bool right = VertifyUtils::IsValidPhoneNumber_CN(phone);
    if (!right) SceneManager::ShowCommonLineTip(phone.empty() ? "请输入手机号" : "手机号格式错误");
    return right;
}

void BindPhoneMenu::OnClickSendCaptcha() {
    if (!Check(Phone())) return;
    // Serves as answer to both success and failure. It carries the hold, so the button rests until
    // the answer's handlers are gone, and the pause counts from the answer, not from the tap.
    const auto wait = [this, hold = sending.Take()] { nextCode = Time::SinceStart() + sendCD; };
    GameSDKManager::GetInstance().ReqSendsms(Phone(), this, wait, wait);
}

void BindPhoneMenu::OnClickRegist() {
    const std::string code = Need<InputField>("Content/Captcha/Input").GetText();
    if (!Check(Phone())) {
        CommonAnimation::DoYaw(Need(phoneRow));
    } else if (code.empty()) {
        CommonAnimation::DoYaw(Need(codeRow));
        SceneManager::ShowCommonLineTip("请输入验证码");
    } else {
        // Takes copies, as the call is made in the course of leaving the menu.
        DoExit_WithAction([regist = act_OnClickRegist, phone = Phone(), code] { regist(phone, code); });
    }
}
