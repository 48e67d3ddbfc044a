// The panel of the level that is chosen on the map: it slides in with each new one.
#pragma once
#include <functional>

#include "engine/GameObject.h"

class MinesLevelMenu;

class MinesLevelInfo : public Component {
public:
    void InitData(MinesLevelMenu& menu);
    void DoShowNewLevelInfo();
    void ClickSwitchBtn();

private:
    void Refresh();
    void Slide(bool in, std::function<void()> done);
    MinesLevelMenu* menu_ = nullptr;
    float showPosition_x = 0;
    bool isShow = false, aniing = false;
};
