/*
 * Asks a question and raises the chosen answer once the menu has closed. A tap stores its signal
 * in chosen and plays the button's bounce, then HideView shrinks the board and buttons, and its
 * completion calls Answer. InitData has to come before ShowView, as it fills the signals and hides
 * the buttons without an answer.
 */
#include "ui/popups/CommonThreeSelectMenu.h"

#include <utility>

#include "engine/Controls.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr float aniTime = 0.2f, endAniTime = 0.14f;
}

GameObject& CommonThreeSelectMenu::Btn(std::size_t index) const { return Need("ButtonTypeList/Btn_" + std::to_string(index)); }

void CommonThreeSelectMenu::InitData(const Owner& owner, Answers answers) {
    for (std::size_t i = 0; i < answers.size(); ++i) {
        OnClickBtn[i].Set(owner, std::move(answers[i]));
        Btn(i).SetActive(!OnClickBtn[i].Empty());
        Btn(i).Need<Button>().OnClick(this, [this, i] {
            CommonUtils::SetCanvasInteract(Object(), false);
            chosen = &OnClickBtn[i];
            CommonAnimation::DoJumpAni(Btn(i), {bounce, [this] { HideView([this] { Answer(); }); }});
        });
    }
    SetActive(false);
}

void CommonThreeSelectMenu::ShowView(const std::string& title, const std::string& content) {
    // This comes before SetActive(true), because the end of an earlier closing switches the menu
    // off.
    bounce.Renew();
    closing.Kill(true);
    Answer();  // an earlier question that is still closing gives its answer now, not over the new one
    SetActive(true);
    Need<Text>("Board/Title").SetText(title);
    CommonUtils::SetScrollText(Need<ScrollView>("Board/ContentView"), content);
    CommonUtils::SetCanvasInteract(Object(), false);
    CommonAnimation::DoShowShakeWithX(Need("Board"), {this, [this] { CommonUtils::SetCanvasInteract(Object(), true); }});
    for (std::size_t i = 0; i < OnClickBtn.size(); ++i) {
        Btn(i).SetLocalScale({1, 0});
        Sequence(this).Append(Tween::ScaleY(Btn(i), 1, aniTime));
    }
}

void CommonThreeSelectMenu::Answer() {
    // The pointer is cleared before the signal is raised, so a second call does nothing, even when
    // the answer itself opens the menu again.
    if (Signal<>* answer = std::exchange(chosen, nullptr)) answer->Raise();
}

void CommonThreeSelectMenu::HideView(std::function<void()> completeCall) {
    CommonUtils::SetCanvasInteract(Object(), false);
    closing = Sequence(this);
    for (GameObject* part : {&Need("Board"), &Btn(0), &Btn(1), &Btn(2)}) {
        Tweens::Kill(*part);
        // A tween cut off halfway leaves a part partly scaled; from here all four shrink together
        // from full size.
        part->SetLocalScale(1);
        closing.Insert(0, Tween::ScaleY(*part, 0, endAniTime));
    }
    closing.OnComplete([this, completeCall = std::move(completeCall)] {
        SetActive(false);
        if (completeCall) completeCall();
    });
}
