/*
 * Shows one View at a time and guards its animations with two flags. While aning is set, taps do
 * nothing and a new View isn't shown; pressed tells a button's bounce from the entrance, and in a
 * bounce the View is kept for later. A tap runs its action after the bounce, and then the kept
 * View comes up.
 */
#include "ui/popups/CommonErrorMenu.h"

#include <utility>

#include "engine/Controls.h"
#include "engine/Text.h"
#include "lib/Log.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"

namespace {
// Player "42" without a time gives "( 玩家ID 42 )". With neither it is empty, which makes DoShow
// choose the other tip, the one without a code.
std::string CodeLine(const std::string& player, std::int64_t time) {
    if (player.empty() && !time) return "";
    std::string line = "(";
    if (!player.empty()) line += " 玩家ID " + player;
    if (time) line += " 时间 " + std::to_string(time);
    return line + " )";
}

// None when there are fewer.
void ShowOnly(const GameObject& parent, int index) {
    for (int i = 0; i < parent.ChildCount(); ++i) parent.Child(i).SetActive(i == index);
}
}  // namespace

void CommonErrorMenu::InitData() {
    Need<Button>("Content/BtnList/Btn_0").OnClick(this, [this] { Press("Content/BtnList/Btn_0", GameSDKManager::OpenCustomerSystem_Login); });
    Need<Button>("Content/BtnList/Btn_1").OnClick(this, [this] { Press("Content/BtnList/Btn_1", [this] { Answer(); }); });
    DoHide();
}

void CommonErrorMenu::DoShow(const View& view) {
    const std::string code = CodeLine(view.playerID, view.time);
    Log::Info("CommonErrorMenu::DoShow:" + view.title + " " + view.content + " " + code);  // the dropped ones too
    // A bounce sets aning as well, so the View is stored here and the next line leaves. Of several
    // in one bounce the last one stays.
    if (pressed) next_ = view;
    if (aning) return;
    view_ = view;
    SetActive(true);
    ShowOnly(Need("Content/Marks"), view.mark);
    ShowOnly(Need("Content/BtnList/Btn_1/Icons"), view.icon);
    Need<Text>("Content/Title").SetText(view.title);
    for (const char* tip : {"Content/Tip_1", "Content/Tip_2"}) Need<Text>(tip).SetText(view.content);
    Need("Content/Tip_1").SetActive(!code.empty());
    Need("Content/Tip_2").SetActive(code.empty());
    Need<Text>("Content/FailCode").SetText(code);
    Need<Text>("Content/BtnList/Btn_1/Word").SetText(view.button);
    Need("Content/BtnList/Btn_1").SetActive(view.connectCall != nullptr);
    Need("Content/BtnList/Btn_0").SetActive(view.needSupport);
    aning = true;
    CommonAnimation::DoShow(Need("Content"), {this, [this] { aning = false; }});
}

void CommonErrorMenu::Press(const char* button, std::function<void()> then) {
    if (aning) return;
    aning = pressed = true;
    CommonAnimation::DoJumpAni(Need(button), {this, [this, then = std::move(then)] {
        // Cleared before the action runs: were they still set, a View that the action shows would
        // not appear at once.
        aning = pressed = false;
        then();
        if (const auto next = std::exchange(next_, std::nullopt)) DoShow(*next);
    }});
}
void CommonErrorMenu::Answer() {
    // A copy, since the call may show another View, which overwrites view_ and with it the
    // function that is running. Hiding comes before the call for a like reason: afterwards it
    // would hide that new View.
    const auto call = view_.connectCall;
    if (view_.exitAfterInteract) DoHide();
    if (call) call();
}
