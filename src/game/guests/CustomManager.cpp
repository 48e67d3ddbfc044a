/*
 * Turns elapsed time into guests and money. Each _UpdateData compares the clock with lastRefresh
 * and lets Count book whole guests into CustomPlayerData, which also sends the street to the
 * server. ReciveAllMoney moves the waiting money into collected_ until the server has answered;
 * meanwhile Income still includes it and _UpdateData sends no report. wasFull_ remembers that the
 * limit was reached, so that the time spent full brings no guests afterwards.
 */
#include "game/guests/CustomManager.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/items/CurrencyPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"

void CustomManager::_UpdateData() {
    CustomPlayerData* street = FindData<CustomPlayerData>();
    if (!street || street->lastRefresh == 0 || street->unlockPublicityList.empty() || storyHooks.isLocked(UIConstant::UI_Menu_NewIndoor)) return;
    const std::int64_t now = GameTimeManager::Now();
    // A lastRefresh in the future would hold all guests back until the clock caught up with it.
    street->lastRefresh = std::min(street->lastRefresh, now);  // the clock may have been put right
    if (IsFull(*street)) wasFull_ = true;
    else if (std::exchange(wasFull_, false)) street->lastRefresh = now;  // while nobody collected, nobody came
    else if (now - street->lastRefresh >= static_cast<std::int64_t>(CustomLoader::customCreateTime)) Count(*street, now);
    if (collected_ == 0 && GameKbeManager::GetInstance().IsConnected()) street->SubimtCustomData(this);
}

// Books only whole guests and moves lastRefresh by just their time. After 36 seconds that is 36 /
// 8 = 4 guests and 32 seconds; the other 4 seconds count next time.
void CustomManager::Count(CustomPlayerData& street, std::int64_t now) {
    constexpr int each = static_cast<int>(CustomLoader::customOnceTime);
    // No more come than there is room for: 10000 seconds would bring 1250, but with 100 waiting
    // only 200 do.
    const int guests = static_cast<int>(std::min<std::int64_t>((now - street.lastRefresh) / each, maxCatCount - street.reciveCatCount));
    int left = guests;
    const OrderedMap<int, float> mix = Data<DailyEventPlayerData>().today.GetCustomTypePercent();
    std::size_t kinds = mix.Size();
    for (const auto& [type, share] : mix) {
        // The last kind takes the remainder, so that cut-off fractions lose nobody: 4 guests at
        // 0.5, 0.3 and 0.2 become 2, 1 and 1.
        const int ofThem = --kinds == 0 ? left : static_cast<int>(share * static_cast<float>(guests));
        left -= ofThem;
        street.reciveMoney += GetBaseCost(type) * ofThem;
        for (int i = 0; i < ofThem; ++i) onGuest.Raise(type);
    }
    street.reciveCatCount += guests;
    street.lastRefresh += std::int64_t{guests} * each;
}

int CustomManager::GetBaseCost(int customType) {
    const auto& table = Table<CustomLoader>();
    const CustomData* guest = table.GetCustomData(customType);
    if (!guest) return 0;
    const PublicityData* publicity = table.GetPublicityData(Data<CustomPlayerData>().selectPublicityType);
    return guest->baseCost + (publicity ? publicity->GetCost(customType, guest->baseCost) : 0);
}

int CustomManager::Income() const {
    const CustomPlayerData* street = FindData<CustomPlayerData>();
    return street ? street->reciveMoney + collected_ : 0;
}

// The empty street and the gold go to the server together, and the gold is paid only for that. Whoever comes meanwhile is not forgotten.
void CustomManager::ReciveAllMoney() {
    CustomPlayerData* street = FindData<CustomPlayerData>();
    // collected_ doubles as the mark that a collection is under way, so another call does nothing
    // until that one is answered.
    if (!street || collected_ != 0 || street->reciveMoney == 0) return;
    if (IsFull(*street) || std::exchange(wasFull_, false)) street->lastRefresh = GameTimeManager::Now();  // nobody came any more; the server hears it with the money
    // Emptied before the report is built, so that it carries an empty street.
    collected_ = std::exchange(street->reciveMoney, 0);
    const int guests = std::exchange(street->reciveCatCount, 0);
    auto& purse = Data<CurrencyPlayerData>();
    const auto done = [this](const Json&) { collected_ = 0; };
    // Adds instead of setting, because guests may have come meanwhile: 300 refused and 4 new make
    // 304, which IsFull still takes as full.
    const auto refused = [this, street, guests](const Json&) {
        street->reciveMoney += std::exchange(collected_, 0);
        street->reciveCatCount += guests;
    };
    MergetMessageData* empty = street->SubimtCustomData(this, nullptr, nullptr, true);
    const MergetMessageData* gold = purse.AddCurrency(CurrencyKind::Gold, collected_, this, done, refused, true);
    GameKbeManager::BindMessageData(empty, gold, PreMessageTypeEnum::SuccessCall);
}

void CustomManager::UnLockNewPublicity(PublicityTypeEnum type) {
    CustomPlayerData& street = Data<CustomPlayerData>();
    // Asked before UnlockPublicity, which adds to this very list.
    const bool isFirst = street.unlockPublicityList.empty();
    const Lock::Hold together = GameKbeManager::GetInstance().Together();
    street.UnlockPublicity(type, this);
    if (!isFirst) return;
    SelectPublicity(type);
    // A lastRefresh of 0 keeps _UpdateData idle, so this starts the clock; it also makes the
    // street differ from the last report, without which the next line would send nothing.
    street.lastRefresh = GameTimeManager::Now();
    street.SubimtCustomData(this);
}
void CustomManager::SelectPublicity(PublicityTypeEnum type) {
    if (CustomPlayerData& street = Data<CustomPlayerData>(); street.selectPublicityType != type) street.SubimtSelectPublicityData(type, &street);
}
