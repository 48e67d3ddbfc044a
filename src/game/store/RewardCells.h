// Rewards in a row, as packs and offers show them: copies of its first child, as many as there are.
#pragma once
#include <vector>

#include "game/items/RewardItem.h"

void ShowRewards(GameObject& list, const std::vector<RewardItem>& rewards);
void ShowOffer(GameObject& list, const std::vector<RewardItem>& rewards);  // what the player has enough of is marked
