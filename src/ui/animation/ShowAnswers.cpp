/*
 * Moves the waiting answers into a timer without delay, so that they outlive this object.
 */
#include "ui/animation/ShowAnswers.h"

#include "core/TimeUtils.h"

void ShowAnswers::GiveSoon() {
    if (!Owed()) return;
    static const Life always;
    TimeUtils::GetInstance().AddOnceInterval(always, [waiting = std::exchange(*this, {})]() mutable { waiting.Give(); }, 0, {.isIgnoreTimeScale = true});
}
