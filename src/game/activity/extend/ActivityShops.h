// Shops beside an activity's page, each for something that it brings.
#pragma once
#include "game/items/menus/ActivityExchangeMenu.h"

class ActivityVoteConvertMenu : public ActivityExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;  // the vote

private:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;
    int vote_ = 0;
};

class ActivitySpecialLineConvertMenu : public ActivityExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;  // the line

private:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;
    bool Sinks(const Offer&) const override { return false; }  // each keeps its place in the shop
    std::string converID;                          // the shop, among those of barter
};
