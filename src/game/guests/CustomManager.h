// The guests of the street: one every eight seconds, whether somebody looks or not. Each leaves money, until 300 wait to be collected.
#pragma once
#include "core/BaseManager.h"
#include "game/guests/CustomPlayerData.h"
#include "lib/Signal.h"

class CustomManager final : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::Custom;
    static constexpr int maxCatCount = 300;
    void InitData() override {}
    void _UpdateData() override;
    void OnClear() override { collected_ = 0; }

    int Income() const;                           // what the bubble shows: also while it is being collected
    void ReciveAllMoney();                        // into the purse
    static int GetBaseCost(int customType);       // what one of them leaves, with today's advertising

    void UnLockNewPublicity(PublicityTypeEnum type);  // the first one opens the street
    static void SelectPublicity(PublicityTypeEnum type);
    Signal<int> onGuest;                          // one of those who have just been counted: their kind

private:
    void Count(CustomPlayerData& street, std::int64_t now);
    static bool IsFull(const CustomPlayerData& street) { return street.reciveCatCount >= maxCatCount; }
    bool wasFull_ = false;
    int collected_ = 0;                           // its gold is on the way; meanwhile the server hears nothing else of the street
};
