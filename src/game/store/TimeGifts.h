// Offers for who is short of crystals or tickets: one at a time for each, once, for a limited time. The server knows only what was
// bought; what runs and what has run out is remembered on this device.
#pragma once
#include <cstdint>
#include <map>
#include <set>
#include <string>

#include "core/BaseManager.h"
#include "game/store/ShopItems.h"
#include "lib/Signal.h"

struct TimeGifeTimeData {
    std::string id;
    std::int64_t startTime = 0;
};

class LocalTimeGiftData {
public:
    std::map<TimeGiftTriggerType, TimeGifeTimeData> currentTimeGiftDic;  // those that run
    void ToLoad(const std::set<std::string>& bought);
    void AddTimeData(const std::string& id);
    void RemoveTimeData(const std::string& id);           // it is used up, however that came
    bool CheckTimeOutGift(const std::string& id) const { return timeOutGiftList.contains(id); }

private:
    void ToSave() const;
    std::set<std::string> timeOutGiftList;
};

class TimeGiftManager : public BaseManager {
public:
    static constexpr BaseManagerKind kind = BaseManagerKind::TimeGift;
    static TimeGiftManager& GetInstance();
    void InitData() override;                             // once the player's purchases are known
    void OnClear() override;
    // The offer that runs; with `TryCreate` the next one begins when none does. Null: there is none.
    const TimeGift* GetCurrentTimeGift(TimeGiftTriggerType type, bool TryCreate);
    int GetLeftTime(TimeGiftTriggerType type) const;      // seconds; 0: none runs, -1: it stays
    void RemoveTimeGift(const std::string& giftId);
    Signal<> ModifySuccess;                               // each second

private:
    void UpdateInfo();
};

// Tickets are short: offers some. The one way there, for every screen.
void OfferTickets();
