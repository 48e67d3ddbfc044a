// The shops of activities: things of the activity for rewards, among them pieces of cats: as many as
// bring the cat, then as many as its five stars take.
#pragma once
#include "game/items/menus/ExchangeMenu.h"

class ActivityExchangeMenu : public ExchangeMenu {
protected:
    static Offer OfferOf(const std::string& id, const RewardItem& reward, const RewardItem& cost, int limit, int taken, int showIndex);
    template <class Row>                                 // of an activity's table
    static Offer OfferOf(const Row& row, int taken) { return OfferOf(std::to_string(row.index), row.rewardList.front(), row.Cost(), row.limit, taken, row.showIndex); }
    void ShowPurse(const std::string& item) const;       // how many the player has
    bool Sinks(const Offer& offer) const override { return !offer.IsOpen() || !offer.CanPay(); }
    bool KeepsOrder() const override { return true; }
    void ShowReward(const RewardItem& reward) const override;
};
