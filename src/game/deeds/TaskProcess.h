// How far the player is with a task: the server says it, the bag decides about errands.
#pragma once
#include <string>

#include "game/deeds/TasksLoader.h"
#include "lib/Json.h"

// One of the day or of the week.
struct BaseTaskProcess {
    TaskPeriod period{};
    std::string taskID;
    int position = 0;                            // its place on the board, from 1
    int taskProcess = 0;
    int taskStatus = 0;                          // 1: its reward was taken

    BaseTaskProcess() = default;
    BaseTaskProcess(TaskPeriod period, const Json& data);
    const BaseNewTask* Row() const;              // null: the table has no such task
    bool CheckTaskComplete() const;
    bool CanSubmit() const { return taskStatus == 0 && CheckTaskComplete(); }
};

// A cat's errand.
struct TaskProcess {
    int catId = 0;
    std::string taskId;

    const CatTask* Row() const;                  // null: the table has no such errand
    int GetNowItemNum() const;                   // in the bag
    bool CheckComplete() const;
    std::string GetTaskName() const;
    std::string GetTaskTarget() const;           // where to find it; empty: nobody knows
};
