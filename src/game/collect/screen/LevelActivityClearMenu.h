// Between the levels of a run, and at its end: what has been found so far, and the score.
#pragma once
#include "engine/GameObject.h"
#include "engine/Routine.h"

class NewUICollectGrid;

class LevelActivityClearMenu : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    void ResetData();                           // a run begins
    Routine DoShow(int addStep, bool isOver);   // until the player taps on; the steps that the win has brought

private:
    Ref<NewUICollectGrid> grid_;
    int oldScore = 0;                           // as shown last time
    bool isOver_ = false;                       // then only the button leads away, and at any time
    bool isRolling_ = false, goesOn_ = false;
};
