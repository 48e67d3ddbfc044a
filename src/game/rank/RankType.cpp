/*
 * Turns the written form of a ranking into its three numbers and back, and packs them into the one
 * number that equality and hashing use.
 */
#include "game/rank/RankType.h"

#include <stdexcept>

#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"

RankType::RankType(const std::string& text) {
    const std::vector<std::string> parts = MyStringUtil::Split(text, '_');
    if (parts.size() < 3) throw std::invalid_argument("no ranking: " + text);
    sorceType = MyJsonUtils::ParseInt(parts[0]);
    timeType = MyJsonUtils::ParseInt(parts[1]);
    rangeType = MyJsonUtils::ParseInt(parts[2]);
}
std::string RankType::ToString() const { return std::to_string(sorceType) + "_" + std::to_string(timeType) + "_" + std::to_string(rangeType); }
int RankType::GetHashCode() const {
    // 1, 1, 1 gives 111. The sum is unsigned so that negative parts wrap: -1, -1, -1 gives -111.
    return static_cast<int>(100u * static_cast<unsigned>(sorceType) + 10u * static_cast<unsigned>(timeType) + static_cast<unsigned>(rangeType));
}
