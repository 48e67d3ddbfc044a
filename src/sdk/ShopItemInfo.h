// What every product of the store has, whatever it is: all that a payment needs to know of it.
#pragma once
#include <cstdlib>
#include <string>
#include <utility>

struct BaseShopItemInfo {
    std::string cost;       // in whole yuan; "0" for a gift
    std::string describe;   // its name
    BaseShopItemInfo() = default;
    BaseShopItemInfo(std::string cost, std::string describe) : cost(std::move(cost)), describe(std::move(describe)) {}
    virtual ~BaseShopItemInfo() = default;
    virtual std::string GetDescribe() const { return describe; }
    int GetYuan() const { return std::atoi(cost.c_str()); }
};

// Payment services know products as "consume_" and their id: consume_007, consume_202, consume_3_1. This is the id alone.
std::string StoreProductId(std::string id);
