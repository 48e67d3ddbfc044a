// The shops of activities: things of the activity for rewards, among them pieces of cats: as many as
// bring the cat, then as many as its five stars take.
#pragma once
#include "game/activity/ActivityRows.h"
#include "game/items/ExchangeMenu.h"

class ActivityExchangeMenu : public ExchangeMenu {
protected:
    static Offer OfferOf(const std::string& id, const RewardItem& reward, const RewardItem& cost, int limit, int taken, int showIndex);
    static Offer OfferOf(const BaseActivityProcessData& row, int taken) { return OfferOf(std::to_string(row.index), row.rewardList.front(), row.Cost(), row.limit, taken, row.showIndex); }
    void ShowPurse(const std::string& item) const;       // how many the player has
    bool Sinks(const Offer& offer) const override { return !offer.IsOpen() || !offer.CanPay(); }
    bool KeepsOrder() const override { return true; }
    void ShowReward(const RewardItem& reward) const override;
};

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
