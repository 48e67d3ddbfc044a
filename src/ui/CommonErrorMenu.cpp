#include "ui/CommonErrorMenu.h"

#include "engine/Controls.h"
#include "engine/Text.h"
#include "ui/CommonAnimation.h"

namespace {
std::string CodeLine(const std::string& player, std::int64_t time) {
    if (player.empty() && !time) return "";
    std::string line = "(";
    if (!player.empty()) line += " 玩家ID " + player;
    if (time) line += " 时间 " + std::to_string(time);
    return line + " )";
}
}  // namespace

void CommonErrorMenu::InitData() {
    Need<Button>("Content/Btn_1").OnClick(this, [this] { Press(); });
    DoHide();
}

void CommonErrorMenu::DoShow(const View& view) {
    if (aning) return;
    view_ = view;
    SetActive(true);
    Need<Text>("Content/Title").SetText(view.title);
    Need<Text>("Content/Tip").SetText(view.content);
    Need<Text>("Content/FailCode").SetText(CodeLine(view.playerID, view.time));
    Need<Text>("Content/Btn_1/Text").SetText(view.button);
    Need("Content/Btn_1").SetActive(view.connectCall != nullptr);
    aning = true;
    CommonAnimation::DoShow(Need("Content"), [this] { aning = false; });
}

void CommonErrorMenu::Press() {
    if (aning) return;
    aning = true;
    CommonAnimation::DoJumpAni(Need("Content/Btn_1"), [this] {
        aning = false;
        const auto call = view_.connectCall;
        if (view_.exitAfterInteract) DoHide();
        if (call) call();
    });
}
