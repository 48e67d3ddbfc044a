// Asks whether something is worth its cost.
#pragma once
#include <functional>
#include <string>

#include "ui/menus/UIBase.h"

class CommonCostConfirmMenu : public UIBase {
public:
    using Answer = std::function<void()>;
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // a RewardItem; what it is for (std::string); the Answers for yes and for no
    void DoEnteringAnimation(std::function<void()> onComplete) override;
    void DoExitAnim(std::function<void()> onComplete) override;
    void Confirm() { DoExit_WithAction(OnConfirm); }
    void Cancle() { DoExit_WithAction(OnCancle); }

private:
    Answer OnConfirm, OnCancle;
};
