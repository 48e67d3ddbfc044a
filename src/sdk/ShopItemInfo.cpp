/*
 * Cuts the payment prefix and, where no underscore remains, leading zeros: consume_007 becomes 7,
 * consume_3_1 becomes 3_1.
 */
#include "sdk/ShopItemInfo.h"

#include <algorithm>
#include <string_view>

std::string StoreProductId(std::string id) {
    constexpr std::string_view prefix = "consume_";
    if (id.starts_with(prefix)) id.erase(0, prefix.size());
    // For zeros alone the search gives npos, which min cuts to the length: the id becomes empty.
    return id.find('_') != std::string::npos ? id : id.erase(0, std::min(id.find_first_not_of('0'), id.size()));
}
