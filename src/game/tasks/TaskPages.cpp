/*
 * Refreshes the rows of a task page along with the text around them, and tells whether something
 * on the page can be handed in, which TasksMenu shows as a red dot.
 */
#include "game/tasks/TaskPages.h"

#include <algorithm>

#include "core/GameManager.h"
#include "engine/Text.h"
#include "game/deeds/TaskPlayerData.h"
#include "game/tasks/TaskRow.h"

void TaskPage::ResetInfo() {
    for (BaseTaskRow* row : Object().GetInChildren<BaseTaskRow>()) row->ResetInfo();
    SetAllTaskStr();
}
bool DailyTaskPage::CheckPageComplete() {
    const TaskPlayerData& tasks = Data<TaskPlayerData>();
    return tasks.HasCanSubmit(TaskPeriod::Day) || std::ranges::any_of(tasks.errands, &TaskProcess::CheckComplete);
}
void DailyTaskPage::SetAllTaskStr() { Need("NoErrand").SetActive(Data<TaskPlayerData>().errands.empty()); }
bool WeekTaskPage::CheckPageComplete() { return Data<TaskPlayerData>().HasCanSubmit(TaskPeriod::Week); }
void WeekTaskPage::SetAllTaskStr() {
    const auto& tasks = Data<TaskPlayerData>().Of(TaskPeriod::Week);
    const std::string all = std::to_string(tasks.size());
    // What counts is the status, not the progress: with 7 tasks, 3 of them at status 1, the text
    // ends in (3 / 7).
    const auto taken = std::ranges::count_if(tasks, [](const auto& task) { return task.second.taskStatus == 1; });
    Need<Text>("Tip").SetText("周常任务将在每周一0点刷新全新的" + all + "个任务，目前已完成(" + std::to_string(taken) + " / " + all + ")");
}
