// Adds up money of each kind.
#pragma once
#include "core/CurrencyUnit.h"
#include "lib/OrderedMap.h"

struct CombinCurrencyUnit {
    OrderedMap<CurrencyKind, int> Price;

    void AddToPrice(const CurrencyUnit& price) { Price[price.type] += price.amount; }
    bool ContainsType(CurrencyKind kind) const { return Price.Find(kind) != nullptr; }
    // A kind that was never added reads as 0, the same as one whose amounts add up to 0;
    // ContainsType tells them apart.
    int GetAmountOfType(CurrencyKind kind) const { return ContainsType(kind) ? *Price.Find(kind) : 0; }
    void Reset() { Price.Clear(); }
};
