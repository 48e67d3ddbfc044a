// Things for things: cards with what each offer gives and costs, and how often it may still be taken. "Content/Purse" shows how much the
// player has of the items that its nodes are named after.
#pragma once
#include <string>
#include <vector>

#include "game/items/Fitting.h"
#include "game/items/RewardItem.h"
#include "ui/menus/UIBase.h"

class ExchangeMenu : public UIBase {
public:
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { UpdateConvertMenu(); }

protected:
    struct Offer {
        std::string id;
        RewardItem reward, cost;
        int limit = 0, taken = 0;                        // -1: as often as one likes
        int showIndex = 0;
        bool IsUsedUp() const { return limit >= 0 && taken >= limit; }
        bool IsOpen() const { return !IsUsedUp() && IsOfUse(reward); }
        bool CanPay() const;
    };
    virtual std::vector<Offer> Offers() const = 0;
    virtual void Buy(const Offer& offer) = 0;
    virtual bool Sinks(const Offer& offer) const { return !offer.IsOpen(); }  // behind all others
    virtual bool KeepsOrder() const { return false; }    // from the opening on: the next tap never hits another card
    virtual void ShowReward(const RewardItem& reward) const { reward.OnClick(); }
    void UpdateConvertMenu();

private:
    void Sort(std::vector<Offer>& offers);
    std::vector<std::string> order_;
    void Fill(GameObject& card, const Offer& offer);
};
