// The tasks of the day and of the week, and the errands that cats ask for: what is to be done, how it is said, and what it pays.
//
// A task's id is its type and a number, "17_2"; what a type counts is decided by the feature that reports it (see TaskManager.h). Its `level`
// names the rewards. Texts and rewards stand under "daily_" or "week_" and the type or level.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

enum class TaskPeriod { Day, Week };
enum class TaskItemType { None = 0, Food = 1, Kitchen = 2 };   // what a cat asks for: ingredients, dishes

struct BaseNewTask {
    int taskType = 0, index = 0;
    int level = 0, num = 0;
    std::string goTask;                          // where it is done: see TaskManager::GoTask. Empty: no button leads there
};
struct TaskLanguage {
    std::string taskDescribe, taskName;
    std::string func, passed;                    // dealt only to who has that function, and has passed that level of the main line
    std::string GetTaskDescribe(int num) const;
};
struct CatTask {
    TaskItemType itemType{};
    std::string itemID;
    int difficulty = 0, itemNum = 0;
    std::string rewardItem;                      // "1_200": a kind of money and how much of it
    std::string taskName;                        // empty: it is named after the item

    RewardItem Reward() const;
};

class TasksLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Task;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    // Null, or empty: there is none.
    const CatTask* GetCatTaskData(const std::string& id) const { return catTasks_.Find(id); }
    const BaseNewTask* GetTask(TaskPeriod period, const std::string& id) const { return Tasks(period).Find(id); }
    const BaseNewTask* GetTimeTask(const std::string& id) const { return timeTasks_.Find(id); }
    const TaskLanguage* GetTaskLanguage(TaskPeriod period, int taskType) const { return languages_.Find(Key(period, taskType)); }
    std::vector<RewardItem> GetTaskLevelData(TaskPeriod period, int level) const;
    std::string GetFirstItemAdvSccessTarget(const std::string& itemID) const;                 // where such an item is found, as `goTask`

    const OrderedMap<std::string, CatTask>& CatTasks() const { return catTasks_; }
    const OrderedMap<std::string, BaseNewTask>& Tasks(TaskPeriod period) const { return period == TaskPeriod::Day ? dailyTasks_ : weekTasks_; }
    static std::string Key(TaskPeriod period, const std::string& id) { return (period == TaskPeriod::Day ? "daily_" : "week_") + id; }
    static std::string Key(TaskPeriod period, int number) { return Key(period, std::to_string(number)); }

private:
    OrderedMap<std::string, CatTask> catTasks_;
    OrderedMap<std::string, BaseNewTask> dailyTasks_, weekTasks_, timeTasks_;
    OrderedMap<std::string, TaskLanguage> languages_;
    OrderedMap<std::string, std::vector<RewardItem>> levels_;
    OrderedMap<std::string, std::vector<std::string>> access_;
};
