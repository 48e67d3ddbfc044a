/*
 * Turns the task sheets into maps by id and answers lookups from them. Texts and rewards are not
 * joined to their tasks while loading: a task keeps only its type and level, and Key builds the id
 * under which the matching row is found later. Check therefore runs over the loaded maps and logs
 * each link that leads nowhere, without changing or dropping anything.
 */
#include "game/deeds/TasksLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/TextMarks.h"
#include "game/deeds/TaskManager.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

std::string TaskLanguage::GetTaskDescribe(int num) const { return CommonUtils::GetTaskDescribe(taskDescribe, num, nullptr); }
RewardItem CatTask::Reward() const {
    // "1_200" becomes 200 of the item "2_1". Both parts must be there, because at() throws
    // otherwise.
    const std::vector<int> money = MyStringUtil::SplitString2Int(rewardItem, '_');
    return {RewardType::Item, "2_" + std::to_string(money.at(0)), money.at(1)};
}

void TasksLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [id, row] : Rows(data, "catTask").members()) {
        // The field holds the type and the item, split at '#': "1#3_4" is food with the id "3_4".
        // A type other than 1 or 2 becomes None, which Check reports; a missing second part
        // throws.
        const std::vector<std::string> item = MyStringUtil::Split(readString(row, "itemID"), '#');
        const auto type = item.at(0) == "1" ? TaskItemType::Food : item[0] == "2" ? TaskItemType::Kitchen : TaskItemType::None;
        catTasks_.Set(id, {type, item.at(1), readInt(row, "difficulty"), readInt(row, "itemNum"), readString(row, "rewardItem"), readString(row, "taskName")});
    }
    for (const auto& [sheet, tasks] : {std::pair("dailyTask", &dailyTasks_), std::pair("weekTask", &weekTasks_), std::pair("timeTask", &timeTasks_)})
        for (const auto& [id, row] : Rows(data, sheet).members()) {
            // "17_2" gives type 17 and index 2. The map key is still the row's own id, so GetTask
            // must be asked with that.
            const std::vector<int> refId = MyStringUtil::SplitString2Int(readString(row, "refId"), '_');
            tasks->Set(id, {refId.at(0), refId.at(1), readInt(row, "level"), readInt(row, "num"), readString(row, "goTask")});
        }
    for (const auto& [id, row] : Rows(data, "taskLanguage_1").members())
        languages_.Set(id, {readString(row, "taskDescribe"), readString(row, "taskName"), readString(row, "func"), readString(row, "passed")});
    // These ids must have the form that Key builds, such as "daily_3" for level 3 of the day, or
    // GetTaskLevelData finds nothing.
    for (const auto& [id, row] : Rows(data, "levelData").members()) levels_.Set(id, MyJsonUtils::ReadRewardItemList(row, "rewardList"));
    // Stored under refId and not under the row's id, because the lookup comes with an item's id.
    for (const auto& [id, row] : Rows(data, "itemData").members()) access_.Set(readString(row, "refId"), MyJsonUtils::ReadStringList(row, "access"));
}

std::vector<RewardItem> TasksLoader::GetTaskLevelData(TaskPeriod period, int level) const {
    const auto* rewards = levels_.Find(Key(period, level));
    return rewards ? *rewards : std::vector<RewardItem>();
}
std::string TasksLoader::GetFirstItemAdvSccessTarget(const std::string& itemID) const {
    const auto* ways = access_.Find(itemID);
    return ways && !ways->empty() ? ways->front() : "";
}

void TasksLoader::Check(const ContentCheck& check) const {
    const auto need = [](bool is, const std::string& where, const std::string& what) {
        if (!is) Log::Error("Task, " + where + ": " + what);
    };
    // An empty target is allowed, as such a task merely has no button.
    const auto leads = [&need](const std::string& where, const std::string& goTask) { need(goTask.empty() || TaskManager::LeadsSomewhere(goTask), where, "nothing is at " + goTask); };
    for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
        for (const auto& [id, task] : Tasks(period)) {
            const std::string where = Key(period, id);
            // Words belong to the type and not to the single task, so "17_1" and "17_2" share one
            // text and differ in their number.
            const TaskLanguage* words = GetTaskLanguage(period, task.taskType);
            need(words && !words->taskDescribe.empty(), where, "nobody says what to do");
            need(task.num > 0, where, "there is nothing to do");
            need(!GetTaskLevelData(period, task.level).empty(), where, "it pays nothing");
            leads(where, task.goTask);
        }
    for (const auto& [id, errand] : CatTasks()) {
        const std::string where = "errand " + id;
        check.Item("Task, " + where, errand.itemID);
        check.Reward("Task, " + where, errand.Reward());
        need(errand.itemNum > 0 && errand.itemType != TaskItemType::None, where, "the cat doesn't know what it wants");
        leads(where, GetFirstItemAdvSccessTarget(errand.itemID));
    }
}
