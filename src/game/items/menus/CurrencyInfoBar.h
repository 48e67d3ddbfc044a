// A bar that slides in from the side when gold comes, counts it, and leaves again.
#pragma once
#include "engine/Tween.h"
#include "ui/menus/CommonMenu.h"

class CurrencyInfoBar : public CommonMenu {
public:
    static constexpr PopUpKind kind{"Common/CurrencyInfoBar", false, Layer::Tips};
    void InitData() override;
    void GetMoney(int amount);                    // on its way; 0: what the purse holds now, counted from what the bar has shown

private:
    int shown = 0;
    Sequence way;
};
