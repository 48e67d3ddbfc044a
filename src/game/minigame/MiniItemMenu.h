// A cat has found something for the player: as it is, or more of it after an advert.
#pragma once
#include "ui/menus/UIBase.h"

class MiniItemMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the cat

private:
    void SelectADS();
    void ReqItemEvent(bool isWatchADS);
    int itemIndex = -1;
};
