// What the badges from the cities buy.
#pragma once
#include <map>
#include <string>

#include "game/autoadv/AutoAdvPlayerData.h"
#include "ui/menus/UIBase.h"

class AutoAdvRwdExchangeMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void UpdateConvertMenu();
    void Fill(GameObject& row, const AutoAdvExchangeItemRef& offer);
    void Buy(const AutoAdvExchangeItemRef& offer);
    static bool CheckCanBuy(const AutoAdvExchangeItemRef& offer);
};
