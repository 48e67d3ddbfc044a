// Asks whether something is worth its cost.
#pragma once
#include "ui/menus/UIBase.h"

class CommonCostConfirmMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // a RewardItem; what it is for (std::string); the OwnedCalls for yes and for no
    void Confirm() { DoExit_WithAction(OnConfirm); }
    void Cancle() { DoExit_WithAction(OnCancle); }

private:
    OwnedCall<> OnConfirm, OnCancle;
};
