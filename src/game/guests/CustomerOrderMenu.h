// The day's orders: three guests come in, say what they want, and take it from the bag.
#pragma once
#include <vector>

#include "ui/menus/UIBase.h"

class CustomerOrderDataRef;
class SkeletonGraphic;
struct RewardItem;

class CustomerOrderMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoAfterEntering() override;
    void DoOnExiting() override;

private:
    GameObject& Row(int slot) const;
    SkeletonGraphic& Walker(int slot) const;       // the guest, or the cat
    void RefreshOrder(int slot);
    void SetTarget(GameObject& card, const RewardItem& target);
    void DoCustomerEnterAnim(int slot);
    void OnClickedSubmitOrder(int slot);
    Lock::Hold looking_;
    void OnSubmitted(int slot, const std::vector<RewardItem>& rewards, const Lock::Hold& work);
};
