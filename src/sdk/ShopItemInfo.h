// What every product of the store has, whatever it is: all that a payment needs to know of it.
#pragma once
#include <algorithm>
#include <cstdlib>
#include <string>
#include <string_view>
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
inline std::string StoreProductId(std::string id) {
    constexpr std::string_view prefix = "consume_";
    if (id.starts_with(prefix)) id.erase(0, prefix.size());
    return id.find('_') != std::string::npos ? id : id.erase(0, std::min(id.find_first_not_of('0'), id.size()));
}
