/*
 * Unfolds a card whenever it is enabled, then lets it bob on a sine wave in unscaled time, with
 * its button usable only once it is open.
 */
#include "game/cardbattle/CardBehave.h"

#include <cmath>

#include "engine/Controls.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "engine/Tween.h"

void CardBehave::Fields(FieldVisitor& field) {
    field("magnitude", magnitude);
    field("freq", freq);
}

void CardBehave::OnEnable() {
    Tweens::Kill(Object());
    StartWave = false;
    originY = Object().LocalPosition().y;
    Need<Button>("").interactable = false;
    Object().SetLocalScale({1, 0});
    Sequence(this).RealTime().Append(Tween::ScaleY(Object(), 1, scaleSpeed)).AppendCall([this] {
        step = static_cast<float>(Random::Range(0, 10));  // no two of them together
        StartWave = true;
        Need<Button>("").interactable = true;
    });
}

void CardBehave::OnDisable() {
    // Without this the next OnEnable would take a height from mid-wave as originY, and the card
    // would drift.
    if (StartWave) Object().SetLocalPosition({Object().LocalPosition().x, originY});
    StartWave = false;
}

void CardBehave::OnFrame() {
    if (!StartWave) return;
    step += freq * static_cast<float>(Time::UnscaledDelta());
    Object().SetLocalPosition({Object().LocalPosition().x, originY + std::sin(step) * magnitude});
}
