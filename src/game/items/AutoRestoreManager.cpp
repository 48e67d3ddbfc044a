/*
 * Gives tickets back for the time that has passed since the stored `ticketLastDealTime`. Each
 * update first settles whether the player is at the maximum, then asks for the tickets due and
 * moves the stored time along with them. The getters for the display read the state found there,
 * so the time values stay 0 until an update has found tickets lacking. While a request holds
 * `asking`, updates do nothing.
 */
#include "game/items/AutoRestoreManager.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/TimeUtils.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/tables/CommonDataLoader.h"
#include "net/GameKbeManager.h"

namespace {
constexpr float untilNextTry = 60;                // seconds, when the server has refused

// Seconds since the last deal. Negative when the stored time lies ahead of the clock, which is why
// the getters clamp it.
std::int64_t Passed() { return GameTimeManager::Now() - Data<CurrencyPlayerData>().ticketLastDealTime; }
std::string TwoDigits(int number) { return (number < 10 ? "0" : "") + std::to_string(number); }
}  // namespace

void AutoRestoreManager::_UpdateData() {
    // Waiting for `asking` keeps the same intervals from being asked for twice while an answer is
    // due.
    if (!isInit || !GameTimeManager::HasServerTime() || asking.Busy()) return;
    SetTicketStateEnum();
    if (ticketStateEnum == TicketAutoRestoreEnum::Normal && Passed() > Table<CommonDataLoader>().GetTicketIntervalTime()) Refill();
}

// Time isn't saved up at the maximum: when a ticket has been spent there, the clock begins anew.
void AutoRestoreManager::SetTicketStateEnum() {
    const bool full = GetTicketItemNowNum() >= GetTicketItemMaxNum();
    const TicketAutoRestoreEnum before = std::exchange(ticketStateEnum, full ? TicketAutoRestoreEnum::Stop : TicketAutoRestoreEnum::Normal);
    // Restarts the clock on the way from Stop to Normal only. Coming from None, as at the start of
    // the game, the stored time stands, and so the time away counts.
    if (!full && before == TicketAutoRestoreEnum::Stop && Passed() > 0) Data<CurrencyPlayerData>().ReqUpdateTicketTime(GameTimeManager::Now(), this);
}

// All that have come due at once. The time moves by whole intervals, so what has passed of the present one counts for the next ticket;
// it moves only if the tickets have been given.
void AutoRestoreManager::Refill() {
    const std::int64_t interval = Table<CommonDataLoader>().GetTicketIntervalTime(), perUnit = Table<CommonDataLoader>().ticketPerUnit;
    if (perUnit < 1) return;
    const std::int64_t lacking = GetTicketItemMaxNum() - GetTicketItemNowNum();
    // With an interval of 300 and 1000 seconds passed, 999 / 300 gives 3 intervals. The 1 taken
    // off matches the strict comparison in _UpdateData: 600 seconds give one interval, 601 give
    // two. The second bound rounds up: 5 lacking at 2 per interval allow 3.
    const std::int64_t intervals = std::min((Passed() - 1) / interval, (lacking + perUnit - 1) / perUnit);
    // Notes the old time before the request below moves it, so that a refusal can put it back. The
    // timer's empty function exists to carry `hold`, which keeps `asking` busy until the next try.
    const auto refused = [this, before = Data<CurrencyPlayerData>().ticketLastDealTime, hold = asking.Take()](const Json&) {
        Data<CurrencyPlayerData>().ticketLastDealTime = before;
        TimeUtils::GetInstance().AddOnceInterval(this, [hold] {}, untilNextTry);
    };
    ItemPlayerData::Counts tickets;
    tickets.Set(Const::NormalTicketId, static_cast<int>(intervals * perUnit));
    const auto added = Data<ItemPlayerData>().AddItem(tickets, ItemUsage::Restore, this, nullptr, refused, true, false);
    const auto* moved = Data<CurrencyPlayerData>().ReqUpdateTicketTime(Data<CurrencyPlayerData>().ticketLastDealTime + intervals * interval, this, nullptr, nullptr, true);
    for (MergetMessageData* entry : added) GameKbeManager::BindMessageData(entry, moved, PreMessageTypeEnum::SuccessCall);
}

int AutoRestoreManager::GetTicketItemNowNum() const { return Data<ItemPlayerData>().GetItemAmount(Const::NormalTicketId); }
int AutoRestoreManager::GetTicketItemMaxNum() const { return Data<CurrencyPlayerData>().ticketMaxCount; }
std::string AutoRestoreManager::GetTicketItemNumStr() const { return std::to_string(GetTicketItemNowNum()) + "/" + std::to_string(GetTicketItemMaxNum()); }
// A maximum of 0 shows as full, which also avoids the division; more tickets than the maximum
// still give 1.
float AutoRestoreManager::GetTicketItemNumPercent() const {
    const int most = GetTicketItemMaxNum();
    return most > 0 ? std::min(1.0f, static_cast<float>(GetTicketItemNowNum()) / static_cast<float>(most)) : 1;
}

float AutoRestoreManager::GetTicketItemTimePercent() const {
    if (ticketStateEnum != TicketAutoRestoreEnum::Normal) return 0;
    return std::clamp(static_cast<float>(Passed()) / static_cast<float>(Table<CommonDataLoader>().GetTicketIntervalTime()), 0.0f, 1.0f);
}
// With an interval of 300 and 120 seconds passed, 180 are left. Clamped, so a refill that is
// overdue shows 0 and not a negative time.
float AutoRestoreManager::GetTicketLeftTime() const {
    if (ticketStateEnum != TicketAutoRestoreEnum::Normal) return 0;
    const std::int64_t interval = Table<CommonDataLoader>().GetTicketIntervalTime();
    return static_cast<float>(interval - std::clamp<std::int64_t>(Passed(), 0, interval));
}
// Below a minute the minutes are left out: 45 gives 45秒, while 120 gives 2分0秒.
std::string AutoRestoreManager::GetTicketLeftTimeDescribe() const {
    const int left = SecondsLeft();
    return (left < 60 ? "" : std::to_string(left / 60) + "分") + std::to_string(left % 60) + "秒";
}
std::string AutoRestoreManager::GetTicketRestoreMin() const { return TwoDigits(SecondsLeft() / 60); }
std::string AutoRestoreManager::GetTicketRestoreSec() const { return TwoDigits(SecondsLeft() % 60); }
