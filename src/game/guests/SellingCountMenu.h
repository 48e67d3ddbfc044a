// What the hotel has sold, who paid and whom they tipped: today and on the two days before.
#pragma once
#include "ui/menus/UIBase.h"

class SellingCountMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override { Switch(-daysAgo); }  // back to today
    void DoOnNewData() override { UpdateAllInfo(); }

private:
    void Switch(int days);
    void UpdateAllInfo();
    int daysAgo = 0;
};
