// What the tokens won in the games buy. Most offers are there again every week.
#pragma once
#include "game/items/menus/ExchangeMenu.h"

class NewMiniGameConversionMenu : public ExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;

protected:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;
    bool Sinks(const Offer& offer) const override { return !offer.IsOpen() || !offer.CanPay(); }

private:
    void UpdateConvertMenuInfo();                        // how long the offers stay
};
