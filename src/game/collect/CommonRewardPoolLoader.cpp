/*
 * Turns the reward tables into pools and draws from them what a team of cats brings back from a
 * level. Loading fills three maps: shop pools by id, common pools by property and sum, and cats'
 * own pools by cat. A drop reduces the team to its strongest property and the sum in it, which
 * picks one common pool for the whole team; then each seated cat draws from its own pool or from
 * the common one, and the finds are merged. Pool pointers handed out point at what these maps
 * hold, so they must not be kept across another load.
 */
#include "game/collect/CommonRewardPoolLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "core/SceneManager.h"
#include "game/activity/ActivityLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

namespace {
CommonLevelRewardPoolRef Read(const Json& row) {
    CommonLevelRewardPoolRef pool;
    for (const Json& entry : row["levelRewardPool"]) pool.commonLevelRewardPoolDataList.push_back({MyJsonUtils::ReadRewardItemList(entry, "item"), MyJsonUtils::readFloat(entry, "weight")});
    pool.ticketCount = MyJsonUtils::readInt(row, "ticketCount");
    return pool;
}
}  // namespace

// The draw works on the index of each entry, which leads straight back to its rewards. An entry is
// won whole, with all its items; the list is empty if nothing could be drawn.
std::vector<RewardItem> CommonLevelRewardPoolRef::GetRandomRewardItem() const {
    OrderedMap<std::size_t, float> weights;
    for (std::size_t i = 0; i < commonLevelRewardPoolDataList.size(); ++i) weights[i] = commonLevelRewardPoolDataList[i].weight;
    const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights);
    return drawn ? commonLevelRewardPoolDataList[*drawn].rewardItems : std::vector<RewardItem>();
}
std::vector<RewardItem> CommonLevelRewardPoolRef::GetAllRewardItems() const {
    std::vector<RewardItem> all;
    for (const Entry& entry : commonLevelRewardPoolDataList)
        for (const RewardItem& reward : entry.rewardItems)
            if (std::ranges::find(all, reward) == all.end()) all.push_back(reward);
    return all;
}

void CommonRewardPoolLoader::LoadGameObjectData(const Json& data) {
    allRewardPoolDic.clear();
    // A repeated refId keeps its first row here, while among the level pools below the last row
    // with the same property and checkNum wins.
    for (const auto& [key, row] : Rows(data, "rewardPoolData").members()) allRewardPoolDic.emplace(MyJsonUtils::readInt(row, "refId"), row);
    allLevelRewardPoolDic.clear();
    allSpecialLevelRewardPoolDic.clear();
    for (const auto& [key, row] : Rows(data, "levelRewardPoolData").members()) allLevelRewardPoolDic[MyJsonUtils::readInt(row, "property")][MyJsonUtils::readInt(row, "checkNum")] = Read(row);
    for (const auto& [key, row] : Rows(data, "specialLevelRewardPoolData").members()) {
        // Built once for the row and shared by the cats it lists. A cat that an earlier row has
        // claimed keeps that pool, and the clash is logged.
        const auto pool = std::make_shared<const CommonLevelRewardPoolRef>(Read(row));
        for (const int cat : MyJsonUtils::ReadIntList(row, "catID"))
            if (!allSpecialLevelRewardPoolDic.emplace(cat, pool).second) Log::Error("通用奖励池::特殊猫奖励池重复！ catID:" + std::to_string(cat));
    }
}
void CommonRewardPoolLoader::Check(const ContentCheck& check) const {
    // PoolFor finds nothing for a property without pools, so a team strongest in it would have no
    // common pool to draw from.
    for (int type = 0; type < properties; ++type)
        if (!allLevelRewardPoolDic.contains(type)) Log::Error("CommonRewardPool: nothing for property " + std::to_string(type));
    // StrengthOf yields only types from 0 to properties - 1, so pools under another number could
    // not be reached.
    for (const auto& [type, pools] : allLevelRewardPoolDic)
        if (type < 0 || type >= properties) Log::Error("CommonRewardPool: no team is strong in property " + std::to_string(type));
    for (const auto& [type, pools] : allLevelRewardPoolDic)
        for (const auto& [checkNum, pool] : pools)
            for (const RewardItem& reward : pool.GetAllRewardItems()) check.Reward("CommonRewardPool " + std::to_string(type), reward);
    for (const auto& [id, pool] : allRewardPoolDic)
        if (!Table<ActivityLoader>().HasShop(id)) Log::Error("CommonRewardPool: no activity sells from pool " + std::to_string(id));
    for (const auto& [id, pool] : allRewardPoolDic)
        for (const int cat : pool.specialCatList) check.Cat("CommonRewardPool " + std::to_string(id), cat);
    for (const auto& [cat, pool] : allSpecialLevelRewardPoolDic) check.Cat("CommonRewardPool", cat);
}

const CommonRewardPoolRef* CommonRewardPoolLoader::FindPool(int rewardPoolId) const {
    const auto found = allRewardPoolDic.find(rewardPoolId);
    return found == allRewardPoolDic.end() ? nullptr : &found->second;
}
const CommonRewardPoolRef* CommonRewardPoolLoader::GetCommonRewardPoolRef(int rewardPoolId) const {
    if (const CommonRewardPoolRef* pool = FindPool(rewardPoolId)) return pool;
    SceneManager::ShowCommonLineTip("找不到对应的通用奖池策划数据！ rewardPoolId:" + std::to_string(rewardPoolId));
    return nullptr;
}

// Adds up the whole team for each property and keeps the highest sum: 12, 30, 30, 5 gives type 2
// with sum 30. A team of empty seats has 0 everywhere and so ends at the last property.
CommonRewardPoolLoader::TeamStrength CommonRewardPoolLoader::StrengthOf(const std::vector<int>& levelCats) {
    TeamStrength best{0, 0};
    for (int type = 0; type < properties; ++type) {
        int sum = 0;
        for (const int cat : levelCats)
            if (cat != 0) sum += Table<CatsInfoLoader>().GetAtkEngVal(cat, type);
        if (sum >= best.sum) best = {type, sum};         // the later one of equals
    }
    return best;
}
const CommonLevelRewardPoolRef* CommonRewardPoolLoader::PoolFor(TeamStrength strength) const {
    const auto pools = allLevelRewardPoolDic.find(strength.type);
    if (pools == allLevelRewardPoolDic.end() || pools->second.empty()) return nullptr;
    // checkNum is the bound that a sum must stay below. With pools at 100 and 200, a sum of 99
    // takes the first, 100 already the second, and 250, past them all, falls back to the last.
    const auto next = pools->second.upper_bound(strength.sum);
    return next == pools->second.end() ? &pools->second.rbegin()->second : &next->second;
}
const CommonLevelRewardPoolRef* CommonRewardPoolLoader::OwnPool(int cat) const {
    const auto found = allSpecialLevelRewardPoolDic.find(cat);
    return found == allSpecialLevelRewardPoolDic.end() ? nullptr : found->second.get();
}

std::vector<RewardItem> CommonRewardPoolLoader::DropCommonLevelItem(const std::vector<int>& levelCats, int enterTicketCount) const {
    constexpr int ticketsADraw = 5;
    const CommonLevelRewardPoolRef* common = PoolFor(StrengthOf(levelCats));
    std::vector<RewardItem> found;
    for (const int cat : levelCats) {
        if (cat == 0) continue;
        const CommonLevelRewardPoolRef* own = OwnPool(cat);
        // Whole draws that the tickets pay for; 0 if the cat has no pool of its own or that pool
        // sets no ticket count.
        const int ownDraws = own && own->ticketCount > 0 ? enterTicketCount / own->ticketCount : 0;
        const CommonLevelRewardPoolRef* pool = ownDraws > 0 ? own : common;
        // A cat whose own pool costs 10 draws twice from it for 25 tickets, but for 8 it gets a
        // single draw from the common pool. A cat without one draws from the common pool once per
        // 5 tickets, and at least once: 12 give two, 3 give one.
        const int draws = ownDraws > 0 ? ownDraws : own ? 1 : std::max(1, enterTicketCount / ticketsADraw);
        for (int i = 0; pool && i < draws; ++i)
            for (const RewardItem& reward : pool->GetRandomRewardItem()) {
                // Finds of all cats are merged by item id, so each id appears once in the result
                // with its amounts added up.
                const auto known = std::ranges::find(found, reward.rewardItemID, &RewardItem::rewardItemID);
                if (known == found.end()) found.push_back(reward);
                else known->rewardItemNum += reward.rewardItemNum;
            }
    }
    return found;
}
// Lists what the pools contain, without drawing. Of rewards with the same item id the first one
// met stays, with its own amount; nothing is added up.
std::vector<RewardItem> CommonRewardPoolLoader::DropAllCommonLevelItem(const std::vector<int>& levelCats) const {
    const CommonLevelRewardPoolRef* common = PoolFor(StrengthOf(levelCats));
    std::vector<RewardItem> all;
    for (const int cat : levelCats) {
        const CommonLevelRewardPoolRef* pool = OwnPool(cat) ? OwnPool(cat) : common;
        if (cat == 0 || !pool) continue;
        for (const RewardItem& reward : pool->GetAllRewardItems())
            if (std::ranges::find(all, reward.rewardItemID, &RewardItem::rewardItemID) == all.end()) all.push_back(reward);
    }
    return all;
}
