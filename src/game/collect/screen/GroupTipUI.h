// On a board of groups: how much of it is won, and in which groups something is still hidden. Against a boss each group stands with whoever
// leads in it. Folds away.
#pragma once
#include "engine/GameObject.h"

class NewUICollectGrid;

class GroupTipUI : public Component {
public:
    void InitData(NewUICollectGrid& grid);
    void ResetData();                       // another board
    void UpdateData();

private:
    void ShowSides() const;
    Ref<NewUICollectGrid> grid_;
    int oldVal = 0;
};
