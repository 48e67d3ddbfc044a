// What a level costs. Whoever has paid is on the way: the level counts as begun from then on, and gives tickets back when it breaks off.
#pragma once
#include <functional>

#include "game/collect/CollectGameLoader.h"
#include "lib/Life.h"
#include "lib/Lock.h"
#include "net/ReplyCall.h"

namespace LevelTickets {
bool AreTooFew(const BaseCollectLevelData& level);  // the player has less than it costs
int BackOf(const BaseCollectLevelData& level);  // when it breaks off
const BaseCollectLevelData* Owing();     // the level that broke off with the last game, while its tickets wait, or what was paid to go on; null: nothing does
void GiveBack(const BaseCollectLevelData& level, const Owner& owner, ReplyCall answered = nullptr);  // both, once: its mark goes with that

// Spends them and chooses the level; `paid` runs, the tickets fly from their counter to the button, `arrived` runs. Too few: the way to
// more of them. The hold is kept until the end.
struct Way {
    GameObject& counter;
    GameObject& button;
    std::function<void()> paid, arrived;
};
void Pay(const BaseCollectLevelData& level, const Owner& owner, const Lock::Hold& hold, Way way);
void GoToLevel();                        // changes to the scene of the level that is chosen
}  // namespace LevelTickets
