// What an order has brought, to the bag and to the warehouse; or what is left after a level-up that failed.
#pragma once
#include <vector>

#include "game/farm/FarmMenuVer2.h"
#include "game/items/RewardItem.h"

class FarmResultPanel : public FarmPanel {
public:
    void Init() override;
    // The reply's "rwd" and "inventory"; `progress` is the order's. False, and nothing is shown, when there is nothing in them.
    bool Show(const Json& reply, int progress, CommonAnimation::Done closed = nullptr);
    void ShowFailure(const Json& returned);

private:
    void ShowRow(const char* row, const std::vector<RewardItem>& rewards) const;
    void Show(bool isCry, const std::vector<RewardItem>& toBag, const std::vector<RewardItem>& toStore);
    CommonAnimation::Done onResultClose;
};
