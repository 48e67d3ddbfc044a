// Lengths of time as tables write them. Their texts for players stand with the dates.
#pragma once
#include <cstdint>
#include <string>

#include "core/DateUtils.h"

namespace DayTimeConfig {
std::int64_t GetTimeSpan(const std::string& text);  // seconds of "01:30:00"; hours may exceed 23. Throws
}
