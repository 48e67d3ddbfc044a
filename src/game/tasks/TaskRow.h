// The rows of the task screen: a task of the day or of the week, and a cat's errand. What they show follows from the player's records each
// time. From a tap on a row until it has folded away and come back with what is new, it is left alone.
#pragma once
#include <string>
#include <vector>

#include "game/deeds/TaskPlayerData.h"
#include "lib/Lock.h"

class TasksMenu;

class BaseTaskRow : public Component {
public:
    void OnCreate() override;
    virtual void ResetInfo() = 0;

protected:
    enum TaskButton { Go, Take, Taken, None };   // "BtnState_0" and so on
    virtual void GoTask() = 0;
    virtual void GetReward() = 0;
    virtual void Refresh() = 0;                  // another one in its place, please
    void ShowButton(TaskButton button);
    void Change(Lock::Hold busy);                // folds, shows what is new, unfolds
    TaskPlayerData::Heard Refused(Lock::Hold busy);
    TasksMenu& Menu() const;
    int Place() const;                           // the number in its name
    Lock busy_;
};

class NewTaskItem : public BaseTaskRow {
public:
    bool isWeekly = false;                       // else of the day
    void Fields(FieldVisitor& field) override;
    void ResetInfo() override;

protected:
    void GoTask() override;
    void GetReward() override;
    void Refresh() override;

private:
    TaskPeriod Period() const { return isWeekly ? TaskPeriod::Week : TaskPeriod::Day; }
    const BaseTaskProcess* Task() const;         // null: there is none at its place
    void ShowRewards(const std::vector<RewardItem>& rewards, bool isTaken);
};

class TaskItem : public BaseTaskRow {            // an errand
public:
    void ResetInfo() override;

protected:
    void GoTask() override;
    void GetReward() override;
    void Refresh() override;

private:
    const TaskProcess* Errand() const;
};
