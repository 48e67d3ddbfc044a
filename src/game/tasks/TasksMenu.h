// The player's tasks, on three pages: the main tasks, those of the day with the cats' errands, and those of the week. It grows out of the
// button that opens it.
#pragma once
#include <string>
#include <vector>

#include "game/items/CommonMoneyAnitip.h"
#include "game/items/RewardItem.h"
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/UIBase.h"

class TasksMenu : public UIBase {
public:
    enum Page { MainTasks = 0, DailyTasks = 1, WeekTasks = 2 };
    Ref<CommonMoneyAnitip> commonMoneyAnitip;

    void Fields(FieldVisitor& field) override;
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the page
    void DoOnResuming() override;
    void DoOnExiting() override;

    void DoRewardAni(const RewardItem& reward, Vec2 from);  // coins fly out of a row, when it paid money
    void DoHideRewardAni() {
        if (commonMoneyAnitip) commonMoneyAnitip->DoHideAni();
    }

private:
    void UpdateTaskRedDot();
    void GrowFromButton();
    Ref<BaseTagMenu> _BaseTagMenu;
    Sequence hiding_;                            // the balance, some time after the coins have landed
};
