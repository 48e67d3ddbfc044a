/*
 * Writes a price as its amount with the unit directly behind it.
 */
#include "core/Const.h"

std::string TextConst::Format_Price(int price, const std::string& unit) { return Format_Price(std::to_string(price), unit); }
std::string TextConst::Format_Price(const std::string& price, const std::string& unit) { return price + unit; }
