// What the server tells of the player's purchases. A delivery ends the purchase that waits for it.
#pragma once
#include "core/Const.h"
#include "net/PlayerDataManager.h"

class StorePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Store;
    static constexpr int BuyGiftKey = 3212, BuySubscribeKey = 3213, BuyTimeGift = 3241;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Store; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void DoAfterShowRwd() {}                        // a reward show has been closed: nothing of a purchase waits for it yet
    int leftSubscribeDay = 0;                       // of the monthly card
    int GetLeftSubscribeTime() const { return leftSubscribeDay; }

private:
    void SendSDKCallFromServer(const Json& reply);
};
