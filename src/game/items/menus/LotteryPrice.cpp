/*
 * Reads a price from text: "1_5#1" gives "1_5" and 1, and without '#' the count stays 0.
 */
#include "game/items/menus/LotteryPrice.h"

#include <cstdlib>

LotteryPrice::LotteryPrice(const std::string& text) : type(text.substr(0, text.find('#'))) {
    if (const std::size_t mark = text.find('#'); mark != std::string::npos) count = std::atoi(text.c_str() + mark + 1);
}
