/*
 * Joins the player's progress with the table rows: a task of the day or week goes by the server's
 * count, an errand by what the bag holds at that moment. Rows are looked up again on each call,
 * and a missing one makes the task incomplete and its texts empty.
 */
#include "game/deeds/TaskProcess.h"

#include "core/GameManager.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"

BaseTaskProcess::BaseTaskProcess(TaskPeriod period, const Json& data)
    : period(period), taskID(data["taskId"].str()), position(data["position"].i32()), taskProcess(data["taskProcess"].i32()), taskStatus(data["status"].i32()) {
    if (!Row()) Log::Warning("there is no task " + TasksLoader::Key(period, taskID));
}
const BaseNewTask* BaseTaskProcess::Row() const { return Table<TasksLoader>().GetTask(period, taskID); }
// A status other than 0 or 1 counts as not complete, however high the count is.
bool BaseTaskProcess::CheckTaskComplete() const { return Row() && (taskStatus == 1 || (taskStatus == 0 && taskProcess >= Row()->num)); }

const CatTask* TaskProcess::Row() const { return Table<TasksLoader>().GetCatTaskData(taskId); }
int TaskProcess::GetNowItemNum() const { return Row() && Row()->itemType != TaskItemType::None ? Data<ItemPlayerData>().GetItemAmount(Row()->itemID) : 0; }
bool TaskProcess::CheckComplete() const { return Row() && GetNowItemNum() >= Row()->itemNum; }
std::string TaskProcess::GetTaskName() const {
    // An errand without a name of its own is called after its item, with one prefix for dishes and
    // another for ingredients.
    if (!Row() || !Row()->taskName.empty() || Row()->itemType == TaskItemType::None) return Row() ? Row()->taskName : "";
    return (Row()->itemType == TaskItemType::Kitchen ? "制作" : "收集") + Table<AdvBonusLoader>().GetAdvBItemName(Row()->itemID);
}
std::string TaskProcess::GetTaskTarget() const { return Row() ? Table<TasksLoader>().GetFirstItemAdvSccessTarget(Row()->itemID) : ""; }
