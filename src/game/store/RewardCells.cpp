/*
 * Fills a row of reward cells, reusing the children that the list already has. The list needs at
 * least one child, since the first is the pattern for the copies.
 */
#include "game/store/RewardCells.h"

#include "data/ResManager.h"
#include "engine/Graphic.h"
#include "game/items/Fitting.h"
#include "game/items/Item.h"
#include "game/items/menus/RewardItemGO.h"

void ShowRewards(GameObject& list, const std::vector<RewardItem>& rewards) {
    while (list.ChildCount() < static_cast<int>(rewards.size())) GameObject::Clone(list.Child(0), &list);
    // Cells beyond the rewards are hidden, not destroyed, so a later, longer list can use them
    // again.
    for (int i = 0; i < list.ChildCount(); ++i) {
        GameObject& cell = list.Child(i);
        cell.SetActive(i < static_cast<int>(rewards.size()));
        if (!cell.ActiveSelf()) continue;
        const RewardItem& reward = rewards[i];
        cell.Need<RewardItemGO>().InitData(reward);
        if (auto* level = cell.Find<Image>("Level")) {
            const Item* item = reward.rewardType == RewardType::Item ? reward.GetRwdItem() : nullptr;
            level->SetSprite(item ? ResManager::GetSprite(ResType::Level_Left_2, static_cast<int>(item->level)) : nullptr);
        }
    }
}

void ShowOffer(GameObject& list, const std::vector<RewardItem>& rewards) {
    ShowRewards(list, rewards);
    // Runs over the rewards, not the children, as hidden cells have no reward.
    for (int i = 0; i < static_cast<int>(rewards.size()); ++i) list.Child(i).Need("Owned").SetActive(!IsOfUse(rewards[i]));
}
