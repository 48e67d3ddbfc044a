// After which time an offer that is limited can be bought anew.
#pragma once
#include <cstdint>

enum class ShopGift_RefreshType { Never = 0, Day = 1, Week = 2, Mouth = 3 };
constexpr int Sunday = 0, Monday = 1;
std::int64_t NextRefresh(ShopGift_RefreshType period, std::int64_t now, int weekBegins = Monday);  // the midnight when counts begin anew; 0: never
