// The orders of the day: three guests ask for goods out of the bag. They are drawn at the day's first login and kept on this device.
#pragma once
#include <string>
#include <vector>

#include "core/BaseManager.h"
#include "game/guests/CustomerOrderDataRef.h"
#include "lib/Lock.h"

class GuestManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Guest;
    static constexpr int orderCount = 3, noCat = -1;
    static GuestManager& GetInstance();

    void InitData() override;
    void OnClear() override;
    void ReadLocalCustomOrder();                       // once a login
    void FillTodayOrders();
    // Midnight brings other orders, but not to who is looking at them: the screen holds this, and they come when it has closed.
    Lock looking{[this, here = Owner(this)] {
        if (here.Alive()) CheckDay();
    }};
    void SaveLocalCustomOrder() const;

    CustomerOrderDataRef* GetOrderData(int slot);      // null before the login
    static bool FinishStoryOrder();                    // until then there is only the first one, which the story tells of
    bool AnyOrderCanSubmit() const;
    void CheckCustomOrderRD() const;                   // the red dot of the orders
    int CatCustomId() const { return catCustomId; }    // who isn't the player's yet, and asks for the order of a cat

    // Around a level of the collect game. At its end: the orders for which it has brought something.
    void OnCollectGameStart();
    std::vector<const CustomerOrderDataRef*> OnCollectGameEnd();

private:
    void CheckDay();
    CustomerOrderDataRef::Maker MakerOf(int slot) const;
    CustomerOrderDataRef Draw(int slot, const CustomerOrderLimitConfigData& limits, std::vector<std::string>& pool);
    bool ReadToday();                                  // false: nothing of today is kept
    void ChooseCat();                                  // without one the order is a plain one
    int Shown() const;
    std::vector<CustomerOrderDataRef> orders;
    std::int64_t drawnAt_ = 0;
    bool beginsWithStory_ = false;                     // the day's first order stays the story's, though it has gone on
    int catCustomId = 0;                               // 0: not chosen yet
};
