#include "game/store/StoreLoader.h"

#include "core/JsonReaders.h"

namespace {
constexpr std::string_view prefix = "consume_";
}  // namespace

void StoreLoader::LoadGameObjectData(const Json& data) {
    Read(Rows(data, "shopTab_1"), true);
    for (const auto& [key, page] : Rows(data, "shopTab_2").members()) Read(page["configData"], false);
    Read(Rows(data, "timeGift"), false);
    Read(Rows(data, "shopTab_4"), false);
}

void StoreLoader::Read(const Json& rows, bool padded) {
    for (const auto& [key, row] : rows.members()) {
        std::string id = MyJsonUtils::readString(row, "refId");
        if (padded && id.size() < 3) id.insert(0, 3 - id.size(), '0');
        products[std::string(prefix) + id] = {MyJsonUtils::readString(row, "cost"), MyJsonUtils::readString(row, "describe")};
    }
}

const BaseShopItemInfo* StoreLoader::GetBaseShopItem(const std::string& id) const {
    const std::string wanted = StoreProductId(id);
    for (const auto& [name, product] : products)
        if (StoreProductId(name) == wanted) return &product;
    return nullptr;
}

std::map<std::string, int> StoreLoader::ProductPrices() const {
    std::map<std::string, int> prices;
    for (const auto& [name, product] : products)
        if (const int cost = MyJsonUtils::ParseInt(product.cost)) prices[name] = cost;
    return prices;
}
