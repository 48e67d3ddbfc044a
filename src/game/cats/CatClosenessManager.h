// How close a player and a cat are, and what brings them closer.
#pragma once
#include <string>

#include "game/cats/CatsExcelLoader.h"
#include "net/ReplyCall.h"

enum class CatClosenessSrc;

namespace CatClosenessManager {
int PossibleLevel(int told);                               // no cat is closer than the last level
int GetClosenessLvUpValue(int closenessLv);                // the points that pass the level; -1: it is the last
float GetClosenessPart(float closeness, int closenessLv);  // of those, 0 to 1; the last level is full
int GetAtkVal(int catID, int index, int level);      // of the four values; 0 for an unknown cat
int GetEngVal(int catID, int level);
GrowResult TryCatClosenessGrow(int cat, int val);    // a preview: nothing changes
GrowResult CatClosenessGrow(int cat, int val, CatClosenessSrc src);  // asks the server for it
// Gives the cat things that it likes.
void ReqUseItemToAddCloness(int catId, const std::string& itemId, int itemNum, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
}  // namespace CatClosenessManager
