/*
 * Decides which rewards a level can drop, spreads them over its boards and adds up what is
 * collected. LoadRewardPool has to run before the first LoadCurRoundPool, which lines up one
 * reward per foot. ClickFPExploreRwds then takes them from the front, and CollectMaterial books an
 * id as money or material. What is booked counts on later boards towards the amounts that the
 * level promises. The tutorial and level activities bypass the pools.
 */
#include "game/collect/board/CollectLevelRun.h"

#include <algorithm>

#include "core/Const.h"
#include "core/RandomDraws.h"
#include "game/collect/board/CGRecodingManager.h"

namespace {
constexpr float always = -1;                                     // the weight of what is never left out

// Entries of weight -1 are taken first, in pool order; the places left are drawn by weight,
// without putting back. A count that covers the pool returns it whole. A draw that gives nothing
// still uses up its place, so fewer than count can come back.
std::vector<CollectGameBaseDropItem> Choose(std::vector<CollectGameBaseDropItem> pool, int count) {
    if (count >= static_cast<int>(pool.size())) return pool;
    std::vector<CollectGameBaseDropItem> chosen;
    for (; count > 0; --count) {
        auto next = std::ranges::find(pool, always, [](const CollectGameBaseDropItem& drop) { return drop.rewardItem.rewardItemWeight; });
        if (next == pool.end()) {
            OrderedMap<int, float> weights;
            for (std::size_t i = 0; i < pool.size(); ++i) weights[static_cast<int>(i)] = pool[i].rewardItem.rewardItemWeight;
            const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights);
            if (!drawn) continue;
            next = pool.begin() + *drawn;
        }
        chosen.push_back(*next);
        pool.erase(next);
    }
    return chosen;
}
int CountOf(const CollectLevelRun::Counts& counts, const std::string& itemID) {
    const int* count = counts.Find(itemID);
    return count ? *count : 0;
}
}  // namespace

void CollectLevelRun::LoadRewardPool(const BaseCollectLevelData& level, int boards) {
    if (isTutorial || menuType != CollectGameMenuType::Normal) return;
    // A pointer is kept, so the level data must outlive this run.
    baseCollectLevelData = &level;
    std::vector<std::string> texts;
    for (const CollectGameBaseDropItem& drop : Choose(level.baseDropItemPool, level.selectItemPoolNum)) texts.push_back(drop.GetDataStr());
    std::vector<std::pair<std::string, int>> left;
    allRewardList.Clear();
    // On playback KeepPool returns the recorded texts in place of the fresh choice, so the rewards
    // are built from its result and not from Choose.
    for (const std::string& text : CGRecodingManager::Instance().KeepPool(std::move(texts))) {
        const CollectGameBaseDropItem drop = CollectGameBaseDropItem::Read(text);
        allRewardList[drop.rewardItem.rewardItemID] = drop.maxDropNum;
        left.emplace_back(drop.rewardItem.rewardItemID, drop.maxDropNum);
    }
    for (int board = 0; board < boards; ++board)
        for (auto& [itemID, count] : left) {
            // Dividing by the boards still to come loses nothing: 7 over 3 boards gives 7/3 = 2,
            // then 5/2 = 2, then 3/1 = 3.
            const int share = count / (boards - board);
            allLevelRoundRwdItemDic[board][itemID] = share;
            count -= share;
        }
}

void CollectLevelRun::LoadCurRoundPool(int board, int aims) {
    currentLevelRewardItem.clear();
    if (menuType == CollectGameMenuType::LevelActivity) allRewardList[activityTarget.rewardItemID] = 1;
    if (isTutorial || menuType != CollectGameMenuType::Normal) return;
    const Counts& share = allLevelRoundRwdItemDic[board];
    std::vector<RewardItem> list;
    // One entry per piece, so an item with more pieces is more likely to be drawn. With 3 pieces
    // and 5 feet, the last two feet get gold.
    for (const auto& [itemID, count] : share)
        for (int i = 0; i < count; ++i) list.emplace_back(RewardType::Item, itemID, 1);
    while (static_cast<int>(currentLevelRewardItem.size()) < aims)
        currentLevelRewardItem.push_back(list.empty() ? RewardItem(RewardType::Item, Const::GoldId, 1) : GetBaseDropItem(list, share));
}

// What the level promises comes first, then the others as they are drawn.
RewardItem CollectLevelRun::GetBaseDropItem(std::vector<RewardItem>& list, const Counts& share) {
    const auto take = [&](std::vector<RewardItem>::iterator reward) {
        RewardItem taken = std::move(*reward);
        list.erase(reward);
        return taken;
    };
    for (const auto& [itemID, count] : share) {
        const CollectGameBaseDropItem* drop = baseCollectLevelData->TryGetBaseDropData(itemID);
        const auto here = std::ranges::count(currentLevelRewardItem, itemID, &RewardItem::rewardItemID);
        // Counts what this board has already lined up plus what was collected before. With a
        // promise of 3, 1 lined up and 1 collected, 1 + 1 < 3 takes another; at 2 + 1 the next
        // item is tried.
        if (!drop || here + CountOf(CumulateCollectMaterial, itemID) >= drop->baseDropNum) continue;
        if (const auto found = std::ranges::find(list, itemID, &RewardItem::rewardItemID); found != list.end()) return take(found);
    }
    // The list must not be empty here, which LoadCurRoundPool checks: DrawIndex would give -1.
    return take(list.begin() + CGRecodingManager::Instance().DrawIndex(static_cast<int>(list.size()), "随机一个奖励", CGRecodingTypeEnum::SelectRewardIndex));
}

std::string CollectLevelRun::ClickFPExploreRwds() {
    if (isTutorial) return "";
    if (menuType == CollectGameMenuType::LevelActivity) return activityTarget.rewardItemID;
    if (currentLevelRewardItem.empty()) return Const::GoldId;    // boards of groups can hide more feet than were asked for
    const std::string itemID = currentLevelRewardItem.front().rewardItemID;
    currentLevelRewardItem.erase(currentLevelRewardItem.begin());
    return itemID;
}

void CollectLevelRun::CollectMaterial(const std::string& itemID) {
    if (itemID.empty()) return;
    if (menuType == CollectGameMenuType::LevelActivity) {
        CumulateCollectMaterial[itemID] += activityTarget.rewardItemNum;
        return;
    }
    if (itemID == Const::GoldId || itemID == Const::SnapperId)
        return CumulateCollectMoney.AddToPrice({itemID == Const::GoldId ? CurrencyKind::Gold : CurrencyKind::Snapper, 1});
    // An id outside the pool, or no pool at all, counts as one piece.
    const CollectGameBaseDropItem* drop = baseCollectLevelData ? baseCollectLevelData->TryGetBaseDropData(itemID) : nullptr;
    CumulateCollectMaterial[itemID] += drop ? drop->rewardItem.rewardItemNum : 1;
}
