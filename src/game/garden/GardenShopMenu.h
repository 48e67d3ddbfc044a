// The garden's shop: decorations that change every day, those of events to look at, and whole sets. Visitors buy what the garden they are in
// has on sale.
#pragma once
#include <vector>

#include "game/garden/GardenLoader.h"
#include "ui/menus/UIBase.h"

class GardenShopMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the groups on sale; without them it is the player's own garden

private:
    using Decos = std::vector<const GardenDecoItem*>;
    void SetShopSellBigType(PlaceItemBigType type);
    void SetShopUpTab(const GardenLoader::ShopUpTab& banner) const;
    void ShowCountdown();
    void RefreshShopSheet();
    void RefreshSets();
    Decos GetTypeList(PlaceItemBigType type) const;
    bool IsSold(const GardenDecoItem& deco) const;
    bool CanBringNew() const;
    void FillCard(GameObject& card, const GardenDecoItem& deco);
    void FillSet(GameObject& card, const GardenLoader::GardenStoreItemSetInfo& set);
    void OnClickBuyBtn(const GardenDecoItem& deco);
    void OnClickBuyBtn_Set(const GardenLoader::GardenStoreItemSetInfo& set);
    void AskForNewOffer();
    void ShowOffer(PlaceItemBigType type);
    bool IsTodays() const;

    std::vector<int> todaysSellable;               // groups
    bool isHome_ = false;
    std::int64_t day_ = 0;                         // of the offer on show
    PlaceItemBigType nowSelectSellType{};
};
