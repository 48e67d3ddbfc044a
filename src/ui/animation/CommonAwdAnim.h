// The festive reveal of a reward: smoke, a card that springs up and folds away, then the reward itself in swinging beams of light.
// A page carries it, with the reward in its node "Content". It plays in real time.
#pragma once
#include <functional>
#include <vector>

#include "engine/Tween.h"
#include "ui/animation/ShowAnswers.h"

class CommonAwdAnim : public Component {
public:
    static constexpr float speedPerSec = 0.6f;
    void OnCreate() override;
    void OnDisable() override;
    void ShowPage(const Owner& owner, std::function<void()> onAnimEnd);  // from the beginning; who waits already hears of this end
    void ResetAllAnimOrSound();
    void HidePage();                                // a reveal that still runs has its end now

private:
    void ShowContent();
    Sequence& Started(Sequence sequence);
    Ref<GameObject> lightBeam, circle, back, content, showEffect, standEffect;
    Vec2 contentPivot, contentPlace;                // at rest
    std::vector<Sequence> AllSeq;
    ShowAnswers OnAnimEnd;
};
