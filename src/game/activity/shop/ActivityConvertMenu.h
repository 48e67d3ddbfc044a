// The shop of an activity.
#pragma once
#include "game/items/menus/ActivityExchangeMenu.h"

// Opened with the id of the activity's row and its group.
class ActivityConvertMenu : public ActivityExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;

protected:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;

private:
    std::string shop_;
};
