// Chooses tiles as a player would who reads the hints. Plays whole boards in tests, and some bosses think so too. A recorded game holds
// what was chosen, so its draws are not written down.
#pragma once
#include "game/collect/board/BaseCollectPlayManager.h"

namespace PlayerAI {
// Level 1 taps anywhere, 2 follows single hints, 3 and 4 see where hints cross. `ghostLevel`: how much it shuns tiles that look haunted.
BaseNewTile* Choose(const BaseCollectPlayManager& board, int level, int ghostLevel);  // null: there is none
BaseNewTile* Pick(const BaseCollectPlayManager::TileList& list);  // any of them

// A whole board, from the first tap to the end; a win is true.
bool Play(BaseCollectPlayManager& board, int level, int ghostLevel = 0);
}  // namespace PlayerAI
