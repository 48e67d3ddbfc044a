/*
 * Asks a question with a done and a cancel button and gives the answer after the closing
 * animation. ShowView finishes any earlier question, stores the two answers and opens the board; a
 * tap goes to HideView with the matching signal. Touches on the board are off while it opens and
 * closes, so a question gets one answer.
 */
#include "ui/popups/CommonWarningTip.h"

#include <utility>

#include "engine/Controls.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

void CommonWarningTip::InitData() {
    Need<Button>("Content/ButtonList/DoneBtn").OnClick(this, [this] { HideView(OnDone); });
    Need<Button>("Content/ButtonList/CancleBtn").OnClick(this, [this] { HideView(OnCancle); });
    SetActive(false);
}

void CommonWarningTip::ShowView(const std::string& title, const std::string& content, const Owner& owner, std::function<void()> onDone,
                                std::function<void()> onCancle) {
    GameObject& board = Need("Content");
    Tweens::Kill(Need("Back"));
    Tweens::Kill(board, true);  // an earlier question that is still closing gives its answer now, not over the new one
    DoOnShow();
    Need<Text>("Content/Info/Title").SetText(title);
    CommonUtils::SetScrollText(Need<ScrollView>("Content/Info/Text"), content);
    OnDone.Set(owner, std::move(onDone));
    OnCancle.Set(owner, std::move(onCancle));
    SetActive(true);
    Pointer::Renewed(Object());
    CommonUtils::SetCanvasInteract(board, false);
    CommonAnimation::DoShowScaleXFade(board, Need("Back"), {this, [&board] { CommonUtils::SetCanvasInteract(board, true); }});
}

void CommonWarningTip::HideView(Signal<>& answer) {
    CommonUtils::SetCanvasInteract(Need("Content"), false);
    // The callback owns the answer, so new answers set by ShowView do not touch it. It is raised
    // last, when the menu is already off, so that it may show another question.
    CommonAnimation::DoHideScaleXFade(Need("Content"), Need("Back"), {this, [this, given = std::exchange(answer, {})]() mutable {
        DoOnHide();
        SetActive(false);
        given.Raise();
    }});
}
