// How cats get along. Any two that live in one room have a relation, which wanders a little each day: they make friends, quarrel, fall in
// love. Some pairs know each other from before, by the table; the player learns of it once they have lived together, or come that far.
#pragma once
#include <vector>

#include "game/cats/CatRelations.h"

namespace RelationshipManager {
constexpr int MaximumSimulateTimes = 5;                  // days that are made up for

// All relations of a cat that there are to show, each with another cat, as they stand today. One that the table knows and the player doesn't
// yet (PlayerCatsData::IsLocked) is among them when the two live together.
std::vector<CatInfo_Relationship> RelationsOf(int catId);
}  // namespace RelationshipManager
