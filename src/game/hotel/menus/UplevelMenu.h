// The next room, wherever the player is: starts it, or finishes it when its time is over.
#pragma once
#include <string>

#include "ui/menus/UIBase.h"

class UplevelMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    void Refresh();
    void StartBuild();
    void DoneBuilding();
    std::string aim_;
};

// Only what it costs.
class UplevelTipMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
};
