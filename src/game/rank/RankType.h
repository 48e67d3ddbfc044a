// Names one ranking by three numbers; tables and messages write them "1_1_1". There is one today: the month's turnover.
#pragma once
#include <functional>
#include <string>

enum class RankMenuShowType { None = 0, T111 = 111 };  // what the screen shows

struct RankType {
    int sorceType = 0, timeType = 0, rangeType = 0;

    RankType() = default;
    RankType(int sorce, int time, int range) : sorceType(sorce), timeType(time), rangeType(range) {}
    explicit RankType(const std::string& text);   // throws when it names none
    explicit RankType(RankMenuShowType view) : RankType(view == RankMenuShowType::T111 ? RankType(1, 1, 1) : RankType(-1, -1, -1)) {}
    std::string ToString() const;
    int GetHashCode() const;
    friend bool operator==(const RankType& a, const RankType& b) { return a.GetHashCode() == b.GetHashCode(); }
};

template <>
struct std::hash<RankType> {
    std::size_t operator()(const RankType& type) const { return static_cast<std::size_t>(type.GetHashCode()); }
};
