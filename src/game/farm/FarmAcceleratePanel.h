// An order is done sooner: for an advert, or for fish.
#pragma once
#include "game/farm/FarmMenuVer2.h"

class FarmAcceleratePanel : public FarmPanel {
public:
    void Init() override;
    void Show(const FarmLoader::OrderData& order);
    void OnFrame() override;

private:
    bool CheckCanOrderSpeedUp(bool seeAd) const;  // else it has said why not
    void SeeAd();
    void Pay();
    void ReqOrderSpeedUp(bool useMoney);
    const FarmLoader::OrderData* order = nullptr;
    Life running_;                                // nobody spends anything on an order that is done by now
};
