// After a purchase: how near it has brought the next prize for all that was ever paid. Step by step the bar fills, and the cards of what was
// reached turn over; then the player takes it all.
#pragma once
#include "engine/Tween.h"
#include "game/store/AccruingProcess.h"
#include "ui/menus/UIBase.h"

class AccruingProcessMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoAfterEntering() override;
    void DoOnExiting() override;

private:
    void ShowStep(std::size_t index);                  // and all after it
    void SetBar(float progress);                       // of the present step
    void SetTarge(const AccruingProcessShowConfig& step);
    void OpenCards(const AccruingProcessShowConfig& step, Sequence& into);
    void SkipToEnd();
    void OnAnimDone();
    void Receive();
    void DoIgnore();
    std::vector<AccruingProcessShowConfig> steps_;
    std::size_t step_ = 0;
    Sequence playing_;
};
