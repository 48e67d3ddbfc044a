// The store's goods. Payment services know them as "consume_" and their id: consume_007, consume_202, consume_3_1.
#pragma once
#include <map>
#include <string>

#include "data/GameDataManager.h"

struct BaseShopItemInfo {
    std::string cost;       // in whole yuan; "0" for a gift
    std::string describe;   // its name
};

class StoreLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Store;
    void LoadGameObjectData(const Json& data) override;
    const BaseShopItemInfo* GetBaseShopItem(const std::string& id) const;  // in either form; null when there is none
    std::map<std::string, int> ProductPrices() const;                      // what costs money, as payment services know it

private:
    void Read(const Json& rows, bool padded);
    std::map<std::string, BaseShopItemInfo> products;                      // by the payment services' name
};

// The id without "consume_" and leading zeros.
std::string StoreProductId(std::string id);
