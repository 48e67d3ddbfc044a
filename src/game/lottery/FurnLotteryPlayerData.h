// The player in the furniture lottery: how soon something rare comes for sure, and which draws are cheaper now.
#pragma once
#include <string>

#include "core/Const.h"
#include "game/items/menus/LotteryPrice.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"

class FurnLotteryPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::FurnLottery;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Lottery; }
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    int GetSRInsure() const { return SRInsure; }   // draws until a sure piece
    int GetSSRInsure() const { return SSRInsure; }
    bool IsOneDiscount() const { return one_Discount; }
    bool isTenDiscount() const { return ten_Discount; }
    static int PiecesLeft();                       // in the machine
    int DrawsOf(int amount) const;                 // no more than there are pieces left
    LotteryPrice PriceOf(int amount) const;        // of each draw
    // 1 or 10. The player is told why it fails.
    void DoLottery(int amount, OwnedCall<const Json&> success, OwnedCall<const Json&> fail);

private:
    void Read(const Json& message);
    int SRInsure = 100, SSRInsure = 100;
    bool one_Discount = false, ten_Discount = false;
};
