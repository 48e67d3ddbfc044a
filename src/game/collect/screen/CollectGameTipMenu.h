// The rules of the level, a page each, and its goals with all that it can drop. Rules that are new to the player must be read for a
// moment, once.
#pragma once
#include <vector>

#include "engine/GameObject.h"
#include "engine/Routine.h"
#include "game/collect/board/CollectMapData.h"

class NewUICollectGrid;

class CollectGameTipMenu : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    void DoShow(int rule);                  // its page first; -1: the goals
    bool ShowUnread();                      // of the board: false when the player knows them all

private:
    void ShowRules(bool shown);
    void Turn(int by);
    void SetGoals();
    Routine WaitToRead();
    Ref<NewUICollectGrid> grid_;
    std::vector<int> showImgList;           // rules; the last page tells of hints
    int currentIndex = 0;
    bool doTiping = false;                  // it can't be closed yet
};
