// What the badges from the cities buy.
#pragma once
#include "game/items/menus/ExchangeMenu.h"

class AutoAdvRwdExchangeMenu : public ExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override;

protected:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;

private:
    void ShowTime() const;
};
