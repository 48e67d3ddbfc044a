// The tasks of the day. So far: the coins that a finished one pays.
#pragma once
#include "game/items/CommonMoneyAnitip.h"
#include "ui/menus/UIBase.h"

class TasksMenu : public UIBase {
public:
    Ref<CommonMoneyAnitip> commonMoneyAnitip;
    void DoHideRewardAni() {
        if (commonMoneyAnitip) commonMoneyAnitip->DoHideAni();
    }
};
