// How close a player and a cat are, and what comes of it.
#pragma once

namespace CatClosenessManager {
int GetClosenessLvUpValue(int closenessLv);          // the points that pass the level; -1: it is the last
int GetAtkVal(int catID, int index, int level);      // of the four values A to D; 0, and an error line, for an unknown cat
}  // namespace CatClosenessManager
