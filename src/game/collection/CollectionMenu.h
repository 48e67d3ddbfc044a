// The collection book: four chapters, each a card with how much of it the player has.
#pragma once
#include <functional>

#include "engine/Tween.h"
#include "ui/menus/UIBase.h"

class CollectionMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoOnResuming() override;
    void DoExitAnim(std::function<void()> onComplete) override;

private:
    void SetPercent(int card, int percent) const;
    void Open(std::function<void()> then);         // the panel, and then its cards
    void Fold(std::function<void()> then);
    Sequence motion_;
};
