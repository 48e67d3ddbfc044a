// The kitchen: the recipes that the player can cook, or those that wait to be unlocked, the wanted ones first. Beside them stand what
// was cooked last and what the hall sells.
#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "ui/menus/UIBase.h"

struct FoodProductItem;

enum class KitchenItemSortEnum { Compound, Unlock };

class KitchenMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnPausing(UIBase*) override {}            // it goes on cooking below another menu
    void DoOnResuming() override;
    void DoOnNewData() override { UpdateItem(); }
    void OnFrame() override;

    void UpdateSwitchBtnState();                     // also after a recipe was unlocked
    void UpdateItem();
    void SaveLastCreateKitchenItemKey(const std::string& itemID);
    void OpenCompoundDoneMenu(const std::string& itemID);
    void ServeDish(const std::string& itemID, int count);  // out of the pot

private:
    void SwitchTo(KitchenItemSortEnum mode);
    void SortNeedShowDic();
    std::array<int, 6> PlaceOf(const std::string& itemID) const;
    void ShowLastCreateItem();
    void UpdateSellingInfo();
    void CheckStory() override;

    KitchenItemSortEnum currentSortMode = KitchenItemSortEnum::Compound;
    std::optional<KitchenItemSortEnum> shownMode_;   // none: the list begins at its top
    std::vector<std::string> needShowDic;            // dishes, as they stand in the list
    std::string lastCreateItemID;                    // empty: nothing has been cooked on this device
};
