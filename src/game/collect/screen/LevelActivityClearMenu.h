// Between the levels of a run, and at its end: what has been found so far, and the score.
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "game/items/RewardItem.h"

class LevelActivityClearMenu : public Component {
public:
    void InitData();
    void ResetData();                           // a run begins
    Routine DoShow(RewardItem found, int won, int score, int addStep, bool isOver);  // until the player taps on; the steps that the win has brought

private:
    int oldScore = 0;                           // as shown last time
    bool isOver_ = false;                       // then only the button leads away, and at any time
    bool isRolling_ = false, goesOn_ = false;
};
