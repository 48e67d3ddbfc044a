// The camp's warehouse: what the areas have brought. The player takes some of it to the bag, or sells it.
#pragma once
#include <vector>

#include "game/farm/FarmMenuVer2.h"
#include "game/farm/FarmPlayerData.h"

class HoldableButton;

class FarmCampPanel : public FarmPanel {
public:
    float campHintTime = 1;                       // how long the count stays beside the finger
    float holdLimit = 1.5f;                       // seconds, then it counts by hundreds
    void Fields(FieldVisitor& field) override;
    void Init() override;
    void OnFrame() override;
    void Show();

private:
    using ItemDealMode = FarmPlayerData::ItemDealMode;
    void Refresh();
    void SetInvDealMode(ItemDealMode mode);
    void RefreshInvItem(GameObject& cell, std::size_t i);
    void ShowAmount(GameObject& cell, std::size_t i) const;
    void BindStep(GameObject& cell, std::size_t i, const char* button, int direction);
    void Choose(GameObject& cell, std::size_t i, int amount);  // within what there is
    void ShowHint(GameObject& cell, std::size_t i);
    void ShowSelectAllBtn(bool active);
    void SelectAll();
    void Confirm();
    std::vector<RewardItem> Selected() const;
    std::string WhyNot() const;                   // the tip; empty: nothing is in the way
    void ReqDealInv();
    void CelebrateDeal(const std::vector<RewardItem>& rewards);

    std::vector<RewardItem> stock;
    std::vector<int> chosen;                      // of each
    ItemDealMode nowInvDealMode = ItemDealMode::None;
    float hintLeft = 0, held = 0;                 // seconds
    bool holding = false;
};
