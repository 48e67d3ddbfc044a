// The pages of the tasks of the day, with the cats' errands, and of those of the week.
#pragma once
#include "game/deeds/TasksLoader.h"
#include "ui/menus/BaseTagMenu.h"

class TaskPage : public BaseBoard {
public:
    void DoOnShow() override { ResetInfo(); }
    void DoOnHide() override {}
    void ResetInfo() override;
    virtual void SetAllTaskStr() {}              // what is written below the rows
};
class DailyTaskPage : public TaskPage {
public:
    bool CheckPageComplete() override;
    void SetAllTaskStr() override;
};
class WeekTaskPage : public TaskPage {
public:
    bool CheckPageComplete() override;
    void SetAllTaskStr() override;
};
