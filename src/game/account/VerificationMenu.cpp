/*
 * Finds out whether the server already knows the player, and opens the form only if it doesn't.
 * DoShow registers the handlers for both answers before it asks; a submitted form is checked here,
 * sent, and ends in success, a refusal or a new login. isReqwing shuts out input while a request
 * is under way. The handlers and requests belong to showing, which is renewed on opening and
 * hiding, so late answers find nobody.
 */
#include "game/account/VerificationMenu.h"

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "engine/RichText.h"
#include "game/texts/VertifyUtils.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "sdk/StatisticsHelper.h"
#include "ui/popups/CommonMSGBox.h"

namespace {
// Events under which the answers arrive; the questions go out with types of their own, 4002 for
// the status and 4001 for the check.
constexpr int Key_CheckIdentity = 6001, Key_GetIdentityStatus = 6002;

// Error 0 alone doesn't tell enough: with status 1 the check is still going on, with any other
// status it falls through and reads like 2001 and 2005.
std::string Refusal(int errCode, int status) {
    switch (errCode) {
        case 0:
            if (status == 1) return "认证中,请等待一段时间后重试";
            [[fallthrough]];
        case 2001:
        case 2005: return "认证失败,请确认信息填写是否正确";
        case 2004: return "认证失败,该信息已被占用";
        default: return "实名认证失败；ERR：" + std::to_string(errCode) + "\n请稍后重试或联系客服。";
    }
}
}  // namespace

void VerificationMenu::InitData() {
    Need<InputField>("Name").onSubmit.Set(this, [this](const std::string& text) { OnModifyName(text); });
    Need<InputField>("Identity").onSubmit.Set(this, [this](const std::string& text) { OnModifyID(text); });
    Need<Button>("Submit").OnClick(this, [this] { OnSubmit(); });
    Need("Warning").SetActive(false);
    SetActive(false);
}

void VerificationMenu::DoShow(const Owner& owner, SuccessCall successCall, std::function<void(int)> failCall) {
    // The caller may be gone before the answer comes. showing only covers this menu, so the
    // caller's owner is asked separately.
    verifySuccessCall = [owner, successCall = std::move(successCall)](int state, const RealIdentity& identity) {
        if (owner.Alive()) successCall(state, identity);
    };
    verifyFailCall = [owner, failCall = std::move(failCall)](int state) {
        if (owner.Alive()) failCall(state);
    };
    // Ends the handlers of an earlier showing; otherwise a second DoShow would have each answer
    // handled twice.
    showing.Renew();
    isReqwing = false;
    QEventSystem& events = QEventSystem::GetInstance();
    events.Register(Key_CheckIdentity, showing, [this](int, const Json& reply) { OnRecive_CheckIdentity(reply); });
    events.Register(Key_GetIdentityStatus, showing, [this](int, const Json& reply) { OnRecive_GetIdentityStatus(reply); });
    StatisticsHelper::SendRealNameFirstShow();
    // False means that the question couldn't be sent, and failCall then runs before DoShow
    // returns.
    if (!GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4002}}), showing)) verifyFailCall(-1);
}

void VerificationMenu::DoHide() {
    showing.Renew();
    DoOnHide();
    SetActive(false);
}

void VerificationMenu::OnRecive_GetIdentityStatus(const Json& reply) {
    const int state = reply["state"].i32();
    Log::Info("VerificationMenu, identity status: " + std::to_string(state));
    // Stands before the look at the state, so an identity that is already known has to pass the
    // age check as well.
    if (!CheckAdult(reply["idNum"].str())) return;
    if (state == 1) return verifySuccessCall(0, {reply["name"].str(), reply["idNum"].str()});
    DoOnShow();
    SetActive(true);
}

// --- what is typed ---

void VerificationMenu::OnModifyName(const std::string& name) {
    if (isReqwing) return;                        // the server is looking at the former one
    nameRight = VertifyUtils::IsName(name);
    // A wrong name leaves the former one in userName, so only nameRight tells whether it fits the
    // field.
    if (nameRight) userName = name;
    else ShowWarning(name.empty() ? "请输入姓名" : "请输入正确的姓名");
}

void VerificationMenu::OnModifyID(const std::string& id) {
    if (isReqwing) return;
    idNumRight = VertifyUtils::Verification(id);
    if (idNumRight) idNum = id;
    else ShowWarning(id.empty() ? "请输入身份证号" : "请输入正确的身份证号");
}

// Of two mistakes the upper one is told: its warning comes last, and takes the other's place.
void VerificationMenu::OnSubmit() {
    if (isReqwing) return;
    // Reads both fields again, because text that was typed but never confirmed hasn't reached the
    // two handlers.
    OnModifyID(Need<InputField>("Identity").GetText());
    OnModifyName(Need<InputField>("Name").GetText());
    if (!nameRight || !idNumRight) return;
    Req_CheckIdentity();
    StatisticsHelper::SendRealNameFirstClick();
}

void VerificationMenu::Req_CheckIdentity() {
    // If the request can't be sent this stays false, and the player can submit again.
    isReqwing = GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 4001}, {"name", userName}, {"idNum", idNum}}), showing);
}

void VerificationMenu::OnRecive_CheckIdentity(const Json& reply) {
    isReqwing = reply["state"].i32() == 0;       // who has passed has no more to say
    if (!isReqwing) return ShowConfirmWarning(Refusal(reply["errCode"].i32(), reply["status"].i32()));
    if (!CheckAdult(idNum)) return;
    // The success call waits until the text has been read and has faded. It gets its own copy of
    // the identity, and the form is hidden before the caller goes on.
    ShowWarning("认证成功", [this, identity = RealIdentity{userName, idNum}] {
        DoHide();
        verifySuccessCall(1, identity);
    });
}

bool VerificationMenu::CheckAdult(const std::string& idNum) {
    if (VertifyUtils::IsAdult(idNum)) return true;
    // Belongs to the GameManager, so the way back to the start doesn't depend on this menu staying
    // open. The parameter hides the member of the same name: it may be the server's number or the
    // typed one.
    SceneManager::GetInstance().ShowCommonLineTip("未满18岁，无剩余游戏时长", &GameManager::GetInstance(), [] { GameManager::GetInstance().Relogin(); });
    return false;
}

// --- what the player reads ---

void VerificationMenu::ShowWarning(const std::string& text, std::function<void()> onAnimEnd) {
    GameObject& line = Need("Warning");
    line.Child(0).Need<Text>().SetText(text);
    // An earlier run leaves the line at height 50 and invisible, or somewhere in between, so both
    // are set back.
    line.SetLocalPosition({0, 22});
    line.Need<CanvasGroup>().alpha = 1;
    line.SetActive(true);
    // Two sequences would pull at the same line, and the end of the former would hide the new
    // text.
    warning_.Kill();
    warning_ = Sequence(this);
    // Stands still for as long as reading takes, then rises from 22 to 50 and fades in the same
    // quarter of a second.
    warning_.Wait(RichText::SecondsToRead(text)).Append(Tween::LocalMoveY(line, 50, 0.25f)).Join(Tween::Alpha(line.Need<CanvasGroup>(), 0, 0.25f));
    warning_.OnComplete([&line, onAnimEnd = std::move(onAnimEnd)] {
        line.SetActive(false);
        if (onAnimEnd) onAnimEnd();
    });
}

void VerificationMenu::ShowConfirmWarning(const std::string& text) {
    // With no listener set the refusal isn't told, but the form is open for input again.
    if (onRefused) onRefused(text);
}
