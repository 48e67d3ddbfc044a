// What the hotel has earned while the player was away: the goods that were sold, the time, and the gold to take.
#pragma once
#include "ui/menus/UIBase.h"

class OfflineBenefitsMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;

private:
    void ReceiveOfflineBenefits();
    int profit = 0;
};
