// One play of a level, over all its boards: what it can drop and has dropped, and what the player did, for tasks and achievements.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/collect/CollectGameLoader.h"
#include "game/collect/CombinCurrencyUnit.h"
#include "lib/OrderedMap.h"

enum class CollectGameMenuType { Normal = 0, LevelActivity = 1 };

class CollectLevelRun {
public:
    using Counts = OrderedMap<std::string, int>;                 // by item id

    // --- how it is played ---
    CollectGameMenuType menuType{};
    bool isTutorial = false;                                     // the very first board: nothing is drawn, nothing drops
    RewardItem activityTarget;                                   // of a level activity: what each foot gives
    int activityStep = 0;                                        // and the steps that are left over from its last board

    // --- what it drops ---
    void LoadRewardPool(const BaseCollectLevelData& level, int boards);  // once: chooses, and spreads it over the boards
    void LoadCurRoundPool(int board, int aims);                  // a board begins: one reward for each foot on it
    std::string ClickFPExploreRwds();                            // of the foot that was just found
    void CollectMaterial(const std::string& itemID);
    const Counts& AllRewardList() const { return allRewardList; }
    Counts ShareOf(int board) const {                            // what that one can drop, and how many of each
        const auto share = allLevelRoundRwdItemDic.find(board);
        return share == allLevelRoundRwdItemDic.end() ? Counts() : share->second;
    }
    int GetGoldRwdAmount() const { return BonusReward.GetAmountOfType(CurrencyKind::Gold) + CumulateCollectMoney.GetAmountOfType(CurrencyKind::Gold); }
    Counts CumulateCollectMaterial;
    CombinCurrencyUnit CumulateCollectMoney, BonusReward;

    // --- what happened ---
    int tileCount = 0, catFootCount = 0, ballCount = 0, ghostCount = 0, resurgenceCount = 0, maxCombo = 0;  // by the player's own hand
    int FoundSecretInMap = 0;                                    // chests

private:
    RewardItem GetBaseDropItem(std::vector<RewardItem>& list, const Counts& share);
    const BaseCollectLevelData* baseCollectLevelData = nullptr;
    Counts allRewardList;
    std::map<int, Counts> allLevelRoundRwdItemDic;
    std::vector<RewardItem> currentLevelRewardItem;              // of the board, in the order of its feet
};
