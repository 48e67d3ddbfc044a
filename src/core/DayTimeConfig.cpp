/*
 * Adds up the hours, minutes and seconds of a text: "01:30:00" gives 5400, and fewer than three
 * fields throw.
 */
#include "core/DayTimeConfig.h"

#include <stdexcept>

#include "core/MyStringUtil.h"

std::int64_t DayTimeConfig::GetTimeSpan(const std::string& text) {
    const auto fields = MyStringUtil::SplitString2Int(text, ':');
    if (fields.size() < 3) throw std::runtime_error("\"" + text + "\" is no length of time");
    return fields[0] * DateUtils::Hour + fields[1] * DateUtils::Minute + fields[2];
}
