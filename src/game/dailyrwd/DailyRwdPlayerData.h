// The reward of each day that the player comes. The server says which days there are, and which one today is.
#pragma once
#include <map>
#include <string>

#include "game/items/RewardItem.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

enum class DailyRwdType { Coin = 0, Item = 1, Food = 2, Cat = 3 };

struct DailyRwd {
    int day = 0;
    DailyRwdType type{};
    std::string itemID;                          // of a cat its number
    int itemNum = 0;                             // 0: one; of a cat as many pieces as it takes

    static DailyRwd Read(const std::string& record);  // "4#1#9_1#1"
    RewardItem Reward() const;
};

class DailyRwdPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::DailyRwd;
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;

    Signal<> onChange;                           // other days than before
    int DoneDays = 0;                            // today's place among the days
    std::map<int, DailyRwd> rwdsItems;           // by day
    bool CanGetToday() const { return canGetToday_; }
    bool IsTaken(int day) const { return day < DoneDays || (day == DoneDays && !canGetToday_); }
    int GetSignInDays() const { return DoneDays + !canGetToday_; }
    bool TakeOffer();                            // it waits, and hasn't been offered since the snapshot
    void ReqSignToday(OwnedCall<> success, OwnedCall<> fail = nullptr);

private:
    bool canGetToday_ = false, offered_ = false;
};
