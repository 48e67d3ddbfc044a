// A price.
#pragma once
#include "core/Const.h"

struct CurrencyUnit {
    CurrencyKind type{};
    int amount = 0;
    // Defaulted comparison: two prices are equal only when both kind and amount agree.
    friend bool operator==(const CurrencyUnit&, const CurrencyUnit&) = default;
};

namespace Const {
constexpr CurrencyUnit BonusMoneyForStep{CurrencyKind::Gold, 1};
}
