/*
 * Reads the cat bowl's table into rules keyed by level number; each load clears the old levels
 * first, so none are left over.
 */
#include "game/guests/OfflineBenefitsLoader.h"

#include <cstdlib>

#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"

void OfflineBenefitsLoader::LoadGameObjectData(const Json& data) {
    rules.clear();
    for (const auto& [level, row] : Rows(data, "catBowlData").members())
        rules[std::atoi(level.c_str())] = {row["refId"].str(), row["resId"].str(), MyJsonUtils::readInt(row, "offlineTime"), MyJsonUtils::ReadRewardItemList(row, "lvUpReq")};
}
