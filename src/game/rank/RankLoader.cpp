/*
 * Reads the rankings from the table data into confgData, with the rewards for places, the rewards
 * for turnover and the optional rules text.
 */
#include "game/rank/RankLoader.h"

#include "core/JsonReaders.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

void RankLoader::LoadGameObjectData(const Json& data) {
    confgData.Clear();
    for (const auto& [key, row] : Rows(data, "rankData").members()) {
        RankData rank;
        rank.name = readString(row, "name");
        rank.refId = readString(row, "refId");
        rank.rankType = RankType(rank.refId);
        for (const auto& [place, segment] : row["segment"].members())
            rank.segment.push_back({readInt(segment, "segId"), readInt(segment, "min"), readInt(segment, "max"), readString(segment, "refId"), MyJsonUtils::ReadRewardItemList(segment, "reward")});
        for (const auto& [place, guarantee] : row["guarantee"].members())
            rank.guarantee.push_back({readInt(guarantee, "segId"), readInt(guarantee, "grade"), readString(guarantee, "refId"), MyJsonUtils::ReadRewardItemList(guarantee, "reward")});
        if (row["rules"].isObject()) rank.rules = CommonTip(row["rules"]);
        // Stored under refId, while Find looks up type.ToString(); the two texts must match or the
        // ranking is not found.
        confgData.Set(rank.refId, rank);
    }
}

const CommonTip* RankLoader::GetRulesDescription(const RankType& type) const {
    const RankData* rank = Find(type);
    // Points into confgData, so it must not be kept across another LoadGameObjectData, which
    // clears the map.
    return rank && rank->rules ? &*rank->rules : nullptr;
}
