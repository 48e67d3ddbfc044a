// What the player has bought for a time. So far: answered as for one who has bought nothing.
#pragma once
#include "net/PlayerDataManager.h"

class StorePlayerData : public PlayerData {
public:
    void InitData() override {}
    int GetLeftSubscribeTime() const { return 0; }  // days of the monthly card
};
