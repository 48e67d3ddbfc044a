/*
 * Reads a reward pool's table row into lookups by size, index and rank. The constructor fills the
 * tiles and the shares of each listed rank, and Tile later finds the prize for a slot the server
 * names by size and index.
 */
#include "game/activity/shop/CommonRewardPoolRef.h"

#include <cstdlib>

#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;

CommonRewardPoolRef::CommonRewardPoolRef(const Json& row)
    : rewardPoolID(readInt(row, "refId")), freeRefreshCount(readInt(row, "freeRefreshCount")), exRefreshCount(readInt(row, "refreshNum")),
      normalCatList(MyJsonUtils::ReadIntList(row, "normal")), specialCatList(MyJsonUtils::ReadIntList(row, "specialCatID")),
      refreshCost(MyJsonUtils::ReadRewardItemList(row, "refreshCost")) {
    for (const Json& tile : row["rewardPool"]) {
        const auto size = MyJsonUtils::ReadEnum<TurntableTileType>(tile, "rwdType");
        // The [] makes both map levels as needed. A second tile with the same size and index
        // overwrites the first.
        TurntableRwdData& data = allRwdDataDic[size][readInt(tile, "index")];
        data.index = readInt(tile, "index");
        data.turntableTileType = size;
        data.rewardItems = MyJsonUtils::ReadRewardItemList(tile, "item");
        data.weight = MyJsonUtils::readFloat(tile, "weight");
    }
    for (const Json& rank : row["shopData"]) {
        CommonRewardPoolShopData& shop = allShopDataDic[MyJsonUtils::ReadEnum<CommonRewardPoolType>(rank, "rwdType")];
        shop.rwdLevlNum = readInt(rank, "shopLevNum");
        for (const auto& [size, key] : {std::pair(TurntableTileType::Small, "SmallRwdNum"), std::pair(TurntableTileType::Mid, "NormalRwdNum"), std::pair(TurntableTileType::Big, "BigRwdNum")}) {
            const std::string share = MyJsonUtils::readString(rank, key);
            // "4#2.5" gives num 4, where atoi stops at the '#', and weight 2.5. Without a '#' the
            // whole text is read for both, so "4" gives 4 and 4.
            shop.shares[size] = {std::atoi(share.c_str()), std::strtof(share.substr(share.find('#') + 1).c_str(), nullptr)};
        }
    }
    constexpr std::size_t ranks = 7;
    // The enum runs from D = 0 to SR = 6, seven ranks. A shortage is logged and the row stays in
    // use.
    if (allShopDataDic.size() < ranks) Log::Error("商店数据等级不足！ count:" + std::to_string(allShopDataDic.size()));
}
// Looks up with find at both levels, so asking for an unknown tile gives null and adds nothing to
// the maps.
const TurntableRwdData* CommonRewardPoolRef::Tile(TurntableTileType size, int index) const {
    const auto tiles = allRwdDataDic.find(size);
    if (tiles == allRwdDataDic.end()) return nullptr;
    const auto found = tiles->second.find(index);
    return found == tiles->second.end() ? nullptr : &found->second;
}
