/*
 * Finds the coming midnight at which a limited offer starts anew, counted from the start of today.
 */
#include "game/store/ShopRefresh.h"

#include "core/DateUtils.h"

std::int64_t NextRefresh(ShopGift_RefreshType period, std::int64_t now, int weekBegins) {
    const std::int64_t today = DateUtils::GetDayStart(now);
    if (period == ShopGift_RefreshType::Day) return today + DateUtils::Day;
    // With weeks from Monday, a Thursday gives 7 - 3 = 4 days, and Monday itself a full 7, never
    // 0.
    if (period == ShopGift_RefreshType::Week) return today + (7 - (DateUtils::GetWeekDay(now) + 7 - weekBegins) % 7) * DateUtils::Day;
    if (period != ShopGift_RefreshType::Mouth) return 0;
    const GameDate date = DateUtils::UnixToDataTime(today);
    return today + (DateUtils::GetMonthLastDate(date.year, date.month) - date.day + 1) * DateUtils::Day;
}
