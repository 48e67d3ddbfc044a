// One half of the board lies under water and can't be tapped. After so many steps on the dry half it tips.
#include <algorithm>

#include "game/collect/board/PlayMethons.h"

void SeesawMethon::CreatePre() {
    isFirstUnder = board.Draws().DrawChance(50, map.seesaw->seesawType == SeesawType::UpAndDown ? "跷跷板上下初始位置" : "跷跷板左右初始位置");
}
bool SeesawMethon::IsFirstHalf(const CollectMapOnceLevelData& map, const BaseNewTile& tile) {
    return map.seesaw->seesawType == SeesawType::UpAndDown ? tile.row < map.row / 2 : tile.col < map.col / 2;
}
bool SeesawMethon::IsInWater(const BaseNewTile& tile) const { return IsFirstHalf(map, tile) == isFirstUnder; }
int SeesawMethon::Limit() const { return isFirstUnder ? map.seesaw->rightOrDownUpdataStep : map.seesaw->leftOrUpUpdataStep; }

void SeesawMethon::EnterMethon(BaseNewTile* opened) {
    if (!opened || IsInWater(*opened)) return;         // nobody tapped, or a swap of this turn has drowned it
    const auto closed = board.Closed();
    const bool isWaterOpen = std::ranges::none_of(closed, [&](const BaseNewTile* tile) { return IsInWater(*tile); });
    const bool isDryOpen = std::ranges::all_of(closed, [&](const BaseNewTile* tile) { return IsInWater(*tile); });
    if (isWaterOpen && !freeze) {
        freeze = true;
        Tell();
    }
    if (isDryOpen && !freeze) return Tip(true);        // the half that is done goes under for good
    int& steps = isFirstUnder ? rightOrDownCurStep : leftOrTopCurStep;
    if (++steps >= Limit()) {
        steps = 0;
        if (!freeze) return Tip(false);
    }
    board.Show({.kind = BoardEventKind::Beat, .number = Limit() - steps, .rule = LevelRule::Seesaw});
}

void SeesawMethon::Tip(bool forGood) {
    leftOrTopCurStep = rightOrDownCurStep = 0;
    isFirstUnder = !isFirstUnder;
    freeze = freeze || forGood;
    Tell();
    if (!freeze) board.Show({.kind = BoardEventKind::Beat, .number = Limit(), .flag = true, .rule = LevelRule::Seesaw});
}
int SeesawMethon::Half() const { return (map.seesaw->seesawType == SeesawType::UpAndDown ? 2 : 0) + (isFirstUnder ? 0 : 1); }
void SeesawMethon::Tell() const { board.Show({.kind = BoardEventKind::Water, .number = Half(), .flag = freeze}); }
