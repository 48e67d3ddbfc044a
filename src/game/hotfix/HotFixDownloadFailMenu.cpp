/*
 * Tells the player that the update has stopped and offers customer service or another try. Both
 * buttons go through Press, which lets one press through at a time and acts after the button's
 * jump. The action for trying again is handed over in DoShow and used up by the press.
 */
#include "game/hotfix/HotFixDownloadFailMenu.h"

#include "engine/Controls.h"
#include "engine/Text.h"
#include "sdk/GameSDKManager.h"
#include "ui/animation/CommonAnimation.h"

void HotFixDownloadFailMenu::InitData(UIStart&) {
    Need<Button>("Content/Btn_0").OnClick(this, [this] { Press("Content/Btn_0", GameSDKManager::OpenCustomerSystem_Login); });
    Need<Button>("Content/Btn_1").OnClick(this, [this] {
        Press("Content/Btn_1", [this] {
            DoHide();  // first: trying again may fail at once
            // Taken out before it runs, so that a new DoShow from within can store its own
            // callback.
            if (const auto again = std::exchange(connectCall_, nullptr)) again();
        });
    });
    DoHide();
}

void HotFixDownloadFailMenu::DoShow(int code, std::function<void()> connectCall, const std::string& text) {
    connectCall_ = std::move(connectCall);
    Need<Text>("Content/Tip").SetText(text);
    Need<Text>("Content/FailCode").SetText("（错误码 " + std::to_string(code) + "）");
    Need<Text>("Content/Btn_1/Word").SetText(code == 100 ? "重新下载" : code == 101 ? "重新连接" : "再试一次");
    SetActive(true);
    aning = true;
    CommonAnimation::DoShow(Need("Content"), {this, [this] { aning = false; }});
}

void HotFixDownloadFailMenu::Press(const char* button, std::function<void()> then) {
    if (std::exchange(aning, true)) return;
    CommonAnimation::DoJumpAni(Need(button), {this, [this, then = std::move(then)] {
        // Released before the action: if that shows the menu again, DoShow's own lock must stay.
        aning = false;
        then();
    }});
}
