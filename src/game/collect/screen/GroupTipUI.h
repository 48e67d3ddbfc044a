// On a board of groups: how much of it is won, and in which groups something is still hidden. Folds away.
#pragma once
#include "engine/GameObject.h"

class NewUICollectGrid;

class GroupTipUI : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    void ResetData();                       // another board
    void UpdateData();

private:
    Ref<NewUICollectGrid> grid_;
    int oldVal = 0;
};
