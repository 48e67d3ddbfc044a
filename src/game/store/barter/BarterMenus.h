// The shops in which things are given for things: those of activities, the travelling merchant's, and the one for what a card brings.
#pragma once
#include <vector>

#include "core/DateUtils.h"
#include "game/items/menus/ActivityExchangeMenu.h"
#include "game/store/barter/BarterLoader.h"
#include "ui/menus/BaseTagMenu.h"

struct BarterMenuConfig {
    std::string BarterShopId, CostItemId;              // the second: the player sees how much of it there is
};

class BarterMenu : public ActivityExchangeMenu {
public:
    void DoOnEntering(const Args& args) override;      // {BarterMenuConfig}; without one, the shop of the last time

protected:
    std::vector<Offer> Offers() const override;
    void Buy(const Offer& offer) override;
    bool Sinks(const Offer&) const override { return false; }

private:
    BarterMenuConfig config_;
    bool isAnswered_ = false;                          // how often each offer was taken
};

// A shop as a list of cards. Which one, its owner says.
class BarterCards : public Component {
public:
    void Fields(FieldVisitor& field) override { field("counts", counts_); }
    void Show(const BarterShopRef* shop);
    void OnDisable() override { asking_.Renew(); }

private:
    std::string Limit(int taken, int limit) const;
    void Fill(GameObject& card, int index);
    void OnClickExchange(const BarterNodeRef& node);
    const BarterShopRef* shop_ = nullptr;
    Life asking_;
    bool counts_ = false;                              // each card says how often, also where there is no limit
};

class RozuzShopMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;
    void DoOnNewData() override { ShowShop(); }

private:
    void ShowShop();
};

// A page of the menu in which the season's and the card's things are given away.
class SubscribeRedeemBoard : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnNewData() override { DoOnShow(); }
    void DoOnHide() override {}
};
