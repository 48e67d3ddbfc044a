/*
 * Raises the waiting screen in two stages: DoShow activates it with the content hidden, and a 0.8
 * s timer then calls ShowContent, which reveals the content and loops the dots. DoHide cancels the
 * timer and kills the loop.
 */
#include "ui/WaitingMenu.h"

#include "core/TimeUtils.h"

namespace {
constexpr float frame = 1 / 20.0f, waitTime = 0.8f;
constexpr float loopSpace = 6 * frame, insertSpace = 3 * frame, jumpDuration = 7 * frame, jumpPower = 9;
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
    GameObject& dots = Need("Content/BG/Dots");
    seq_DotJump = Sequence(&dots);
    float at = insertSpace;
    for (GameObject* dot : dots.Children()) {
        const Vec2 rest{dot->LocalPosition().x, 0};
        // A hide in mid-jump can leave a dot off the ground, so its height goes back to 0 first.
        dot->SetLocalPosition(rest);
        // Starts lie 0.15 s apart while a jump lasts 0.35 s, so neighbouring dots overlap.
        seq_DotJump.Insert(at, Tween::Jump(*dot, rest, jumpPower, 1, jumpDuration));
        at += insertSpace;
    }
    seq_DotJump.Wait(loopSpace).Loops(-1).RealTime();
}

void WaitingMenu::DoHide() {
    if (!showing) return;
    showing = false;
    TimeUtils::GetInstance().RemoveInterval(waitTimeKey);
    seq_DotJump.Kill();
    SetActive(false);
}
