// What a draw or an exchange costs.
#pragma once
#include <string>

struct LotteryPrice {
    std::string type;                              // an item, or money
    int count = 0;
    LotteryPrice() = default;
    LotteryPrice(std::string type, int count) : type(std::move(type)), count(count) {}
    explicit LotteryPrice(const std::string& text);  // "1_5#1"
};
