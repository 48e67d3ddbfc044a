/*
 * Turns deeds into progress for the matching tasks, and leads the player to where a task is done.
 * UpdateTaskProcess picks the open tasks from TaskPlayerData and has it send the requests. GoTask
 * splits the way at '#', chooses by its first digit and mostly goes through Open, which checks the
 * lock first.
 */
#include "game/deeds/TaskManager.h"

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/deeds/TaskPlayerData.h"
#include "net/GameKbeManager.h"
#include "ui/menus/StoryHooks.h"
#include "ui/menus/UIConstant.h"
#include "ui/menus/UIFromPath.h"

void TaskManager::UpdateTaskProcess(TaskPeriod period, int taskType, int addNum) {
    auto* tasks = FindData<TaskPlayerData>();
    if (!tasks || addNum < 1) return;
    for (const auto& [position, task] : tasks->Of(period)) {
        // A task may have no row, so that is tested before its type. Submitted and completed tasks
        // get no more requests.
        if (task.Row() && task.Row()->taskType == taskType && task.taskStatus == 0 && !task.CheckTaskComplete()) tasks->ReqUpdate(task, addNum);
    }
}

namespace {
// Shows the tip itself when locked, so ask only when the player really wants to go there.
bool IsUnlocked(const std::string& func) {
    const bool is = !storyHooks.isLocked(func);
    if (!is) SceneManager::ShowCommonLineTip("该功能尚未解锁！");
    return is;
}
void Open(const std::string& func, const std::string& menu, const Args& args = {}) {
    if (IsUnlocked(func)) SceneManager::GetInstance().OpenAnew(menu, args);
}
// It takes the place of whatever is open above the hotel.
void GoGarden() {
    // Has to come before the pop, or a locked garden would close the open menus and show nothing
    // instead.
    if (!IsUnlocked(UIConstant::UI_Menu_Garden)) return;
    SceneManager::GetInstance().PopUntilPanel(UIConstant::UI_Menu_Garden, false);
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Garden, {0});
}
}  // namespace

void TaskManager::GoTask(const std::string& goTask) {
    std::vector<std::string> way = MyStringUtil::Split(goTask, '#');
    // Missing fields become empty, so "4" can be read like "4##".
    way.resize(3);
    // Past this check the first field is exactly one digit, so its first character exists and only
    // '9' reaches the default.
    if (!LeadsSomewhere(goTask)) return SceneManager::ShowCommonLineTip("未知的跳转类型!");
    const Args level = way[1].empty() ? Args{} : Args{way[1]};
    switch (way[0][0]) {
        case '0': return Open(UIConstant::UI_Menu_Kitchen, UIConstant::UI_Menu_Kitchen, {UIFromPath::Task});
        case '1': return Open("UIAdvanture", "ChooseMapMenu", level);
        case '2': return Open("MinesLevelMenu", "MinesLevelMenu", level);
        case '3': return Open(UIConstant::UI_Menu_NewIndoor, UIConstant::UI_Menu_NewIndoor);
        case '4': return GoGarden();
        case '5': return Open(UIConstant::UI_Menu_CatHouse, UIConstant::UI_Menu_CatHouse);
        case '6': return Open(UIConstant::UI_Menu_Guild, UIConstant::UI_Menu_Guild);
        case '7': return Open(UIConstant::UI_Menu_Farm, UIConstant::UI_Menu_Farm);
        case '8': return SceneManager::GetInstance().PopUntilPanel("HotelMenu", false);
        // "9#3#25" passes "25" and 3; "9#3" passes "17" and 3.
        default: return Open("", UIConstant::UI_Menu_Activity, {way[2].empty() ? "17" : way[2], std::atoi(way[1].c_str())});
    }
}
bool TaskManager::LeadsSomewhere(const std::string& goTask) {
    // Without '#' the whole text is the kind. "12#4" is refused, as its kind has two characters.
    const std::string kind = goTask.substr(0, goTask.find('#'));
    return kind.size() == 1 && kind[0] >= '0' && kind[0] <= '9';
}
