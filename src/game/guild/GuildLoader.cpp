/*
 * Reads the guild's tables from JSON and answers lookups of levels by experience, scores by item
 * and goods by id. The level lookups all go through LevelAt, which needs the rows in rising order
 * of exp.
 */
#include "game/guild/GuildLoader.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "game/guild/GuildRecords.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"

using MyJsonUtils::readInt;
using MyJsonUtils::ReadRewardItemList;

// Starts from an empty loader, so loading again leaves no old rows behind. Goods without a limit
// get -1.
void GuildLoader::LoadGameObjectData(const Json& data) {
    *this = GuildLoader();
    const Json& row = Rows(data, "const")[0];
    const_ = {readInt(row, "contributeLimit"), readInt(row, "maxMember"), readInt(row, "maxApply"), ReadRewardItemList(row, "createCost")};
    for (const Json& level : Rows(data, "level")) levels_.push_back({readInt(level, "refId"), readInt(level, "exp")});
    for (const auto& [item, score] : Rows(data, "score").members()) scores_.Set(item, readInt(score, "score"));
    for (const auto& [key, goods] : Rows(data, "shop").members())
        shop_.push_back({MyJsonUtils::readString(goods, "refId"), ReadRewardItemList(goods, "cost"), ReadRewardItemList(goods, "reward"), readInt(goods, "limit", -1), readInt(goods, "unlockGrid")});
}
void GuildLoader::Check(const ContentCheck& check) const {
    for (const auto& [item, score] : scores_) check.Item("Guild score", item);
}

// Finds the first level that needs more than exp and steps back one. With levels at 0, 100 and
// 300, 150 stops at index 2 and gives 1; 500 gives the last, 2. Below the first level, or without
// levels, it gives 0, so callers check for an empty table.
std::size_t GuildLoader::LevelAt(int exp) const {
    const auto next = std::find_if(levels_.begin(), levels_.end(), [exp](const GuildLevelDataRef& level) { return level.exp > exp; });
    return next == levels_.begin() ? 0 : static_cast<std::size_t>(next - levels_.begin()) - 1;
}
int GuildLoader::GetLevel(int exp) const { return levels_.empty() ? 0 : levels_[LevelAt(exp)].refId; }
// Gives the next level's total, not what is still missing: 300 for 150 in the example above, and
// -1 at the top.
int GuildLoader::GetExpReq_Next(int exp) const {
    const std::size_t next = LevelAt(exp) + 1;
    return next < levels_.size() ? levels_[next].exp : -1;
}
// An item without a row is worth 0.
int GuildLoader::GetScore(const std::string& itemId) const {
    const int* score = scores_.Find(itemId);
    return score ? *score : 0;
}
// The pointer leads into shop_ and holds only until the tables are loaded again; an unknown id
// gives null.
const GuildShopDataRef* GuildLoader::GetShopItem(const std::string& refId) const {
    const auto found = std::find_if(shop_.begin(), shop_.end(), [&refId](const GuildShopDataRef& goods) { return goods.refId == refId; });
    return found == shop_.end() ? nullptr : &*found;
}
std::string GuildLoader::GetPosDesc(int position) {
    return position == GuildPosition::President ? "会长" : position == GuildPosition::Vice ? "副会长" : "成员";
}
