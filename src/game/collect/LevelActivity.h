// A player's run of levels one after the other, for a score: see LevelActivityData.
#pragma once
#include "game/activity/ScoreLines.h"

struct LevelActivityRun {
    const LevelActivityData* data = nullptr;          // null: an ordinary level
    int won = 0, step = 0, score = 0;
};
