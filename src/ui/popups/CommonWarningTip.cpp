#include "ui/popups/CommonWarningTip.h"

#include "engine/Controls.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

void CommonWarningTip::InitData() {
    Need<Button>("Content/ButtonList/DoneBtn").OnClick(this, [this] { HideView(OnDone); });
    Need<Button>("Content/ButtonList/CancleBtn").OnClick(this, [this] { HideView(OnCancle); });
    SetActive(false);
}

void CommonWarningTip::ShowView(const std::string& title, const std::string& content, std::function<void()> onDone, std::function<void()> onCancle) {
    GameObject& board = Need("Content");
    Tweens::Kill(Need("Back"));
    Tweens::Kill(board, true);  // an earlier question that is still closing gives its answer now, not over the new one
    DoOnShow();
    Need<Text>("Content/Info/Title").SetText(title);
    CommonUtils::SetScrollText(Need<ScrollView>("Content/Info/Text"), content);
    OnDone = std::move(onDone);
    OnCancle = std::move(onCancle);
    SetActive(true);
    CommonUtils::SetCanvasInteract(board, false);
    CommonAnimation::DoShowScaleXFade(board, Need("Back"), [&board] { CommonUtils::SetCanvasInteract(board, true); });
}

void CommonWarningTip::HideView(const std::function<void()>& answer) {
    CommonUtils::SetCanvasInteract(Need("Content"), false);
    CommonAnimation::DoHideScaleXFade(Need("Content"), Need("Back"), [this, answer] {
        DoOnHide();
        SetActive(false);
        if (answer) answer();
    });
}
