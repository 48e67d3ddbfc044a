/*
 * Turns counts, alphas and positions from the caller into sprites, fades and tweens on the bubble,
 * whose number and tick or cross are separate images.
 */
#include "game/cardbattle/CardComboTip.h"

#include <algorithm>

#include "data/ResManager.h"
#include "engine/Tween.h"

void CardComboTip::SetCardComboActive(bool active) { SetActive(active); }

void CardComboTip::SetCardComboCount(int count) {
    // Counts above 5 share icon_5: 7 gives min(7, 5) = 5, while the verdict still gets the real
    // count.
    Need<Image>("Words").SetSprite(ResManager::GetSprite(ResType::Adv_CardUI, "icon_" + std::to_string(std::min(count, 5))));
    ShowVerdict(count < 3);
}
void CardComboTip::ShowVerdict(bool isWelcome) { Need<Image>("Check").SetSprite(ResManager::GetSprite(ResType::Adv_CardUI, isWelcome ? "pic_1" : "pic_2")); }

void CardComboTip::SetCardComboAlpha(float alpha, bool isRed) {
    Need<Image>("").SetAlpha(alpha);
    Need<Image>("Words").SetAlpha(alpha);
    Need<Image>("Red").SetAlpha(isRed ? alpha : 0);
}

void CardComboTip::SetComboCardsReadyForSending(float alpha) {
    const bool isReady = alpha > 0.1f;
    Need<Image>("Check").SetAlpha(isReady ? alpha : 0);
    if (!isReady) return;
    Need<Image>("").SetAlpha(alpha);
    // The number fades out as the tick comes in: alpha 0.3 gives 0.3, 0.5 gives its peak of 0.5,
    // and 1 gives 0.
    Need<Image>("Words").SetAlpha(std::min(alpha, 1 - alpha));
    SetActive(true);
}

void CardComboTip::SetCardComboScale(Vec2 scale, bool anim) {
    Tweens::Kill(Object());
    if (!anim) return Object().SetLocalScale(scale);
    Sequence(this).Append(Tween::Scale(Object(), scale, 0.3f).With(Ease::InOutBack));
}

void CardComboTip::SetCardComboPos(Vec2 card) { Object().SetAnchoredPosition({card.x, card.y + ComboCardInitYPos}); }
