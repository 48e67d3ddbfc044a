/*
 * Plays the hearts at once and, after a short wait, shows the number above them and fades it out.
 * The hearts go and the caller is told only when the fade has ended.
 */
#include "game/cats/LoveTip.h"

#include "core/TimeUtils.h"
#include "engine/Canvas.h"
#include "engine/Figure.h"
#include "engine/Text.h"
#include "ui/animation/CommonAnimation.h"

namespace {
constexpr Vec2 home{0, 50};
}

void LoveTip::ShowHearts(bool show) const {
    for (const char* hearts : {"LoveBGSP", "LoveFSP"}) {
        Need(hearts).SetActive(show);
        if (show) Need<SkeletonGraphic>(hearts).Play(0, "Play", false);
    }
}
void LoveTip::Hide() {
    shown_.Renew();
    ShowHearts(false);
    Need("Tip").SetLocalScale(0);
}
// With a loveNum of 0 the parts of the tip are off, but the whole sequence still runs, so done
// comes at the same point.
void LoveTip::DoLoveAni(int loveNum, OwnedCall<> done) {
    constexpr float untilTip = 0.7f;
    Hide();
    ShowHearts(true);
    GameObject& tip = Need("Tip");
    tip.Need<Text>("Val").SetText(std::to_string(loveNum));
    for (GameObject* part : tip.Children()) part->SetActive(loveNum > 0);  // one that can't come closer is still pleased
    // The last run ended in a fade, so the tip has to be made opaque again.
    tip.GetOrAdd<CanvasGroup>().alpha = 1;
    tip.SetLocalPosition(home);
    TimeUtils::GetInstance().AddOnceInterval(shown_, [this, &tip, done = std::move(done)] {
        CommonAnimation::DoShowAni(tip, {shown_, [this, &tip, done] {
            CommonAnimation::DOShowToFadeAni(tip, {shown_, [this, done] {
                ShowHearts(false);
                done();
            }});
        }});
    }, untilTip);
}
