/*
 * Shows an overlay at once and its moving picture only after waitTime. DoShow starts a timer that
 * leads to ShowContent, which runs the dots and the cats; DoHide removes the timer and the
 * animation, so a short wait ends before the picture comes. Calls are not counted: one DoHide ends
 * the wait after several DoShow.
 */
#include "ui/popups/WaitingMenu.h"

#include "core/RandomDraws.h"
#include "core/TimeUtils.h"
#include "engine/Graphic.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr float frame = 1 / CommonAnimation::frameRate;
constexpr float loopSpace = 6 * frame, insertSpace = 3 * frame, jumpDuration = 7 * frame, jumpPower = 9;
constexpr int flipSpace = 6;  // loops of the dots that one cat stays
}  // namespace

void WaitingMenu::InitData() { SetActive(false); }

void WaitingMenu::DoShow() {
    if (showing) return;
    showing = true;
    SetActive(true);
    Object().SetAsLastSibling();
    Need("Content").SetActive(false);
    waitTimeKey = TimeUtils::GetInstance().AddOnceInterval(this, [this] { ShowContent(); }, waitTime, {.isIgnoreOffLine = true, .isIgnoreTimeScale = true});
}

// The dots jump one after the other, again and again.
void WaitingMenu::ShowContent() {
    Need("Content").SetActive(true);
    ChangeSprite();
    times_Loop_Seq_Jump = 0;
    GameObject& dots = Need("Content/BG/Dots");
    seq_DotJump = Sequence(&dots);
    float at = insertSpace;
    for (GameObject* dot : dots.Children()) {
        // The height is reset to 0, as a dot stopped in the middle of a jump would otherwise start
        // from there.
        const Vec2 rest{dot->LocalPosition().x, 0};
        dot->SetLocalPosition(rest);
        seq_DotJump.Insert(at, Tween::Jump(*dot, rest, jumpPower, 1, jumpDuration));
        at += insertSpace;
    }
    // With three dots the jumps start at frames 3, 6 and 9 and the last ends at 16; the wait then
    // adds 6 before the next loop.
    seq_DotJump.Wait(loopSpace).Loops(-1).RealTime().OnLoop([this] {
        if (++times_Loop_Seq_Jump % flipSpace == 0) ChangeSprite();
    });
}

void WaitingMenu::ChangeSprite() {
    idx_Img_Cat = CommonUtils::GetRandomIndex(static_cast<int>(ls_sp_Cats.size()), idx_Img_Cat);
    if (idx_Img_Cat >= 0) Need<Image>("Content/BG/Cat").SetSprite(ls_sp_Cats[idx_Img_Cat]);
}

void WaitingMenu::DoHide() {
    if (!showing) return;
    showing = false;
    TimeUtils::GetInstance().RemoveInterval(waitTimeKey);
    seq_DotJump.Kill();
    SetActive(false);
}
