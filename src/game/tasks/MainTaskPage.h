// The page of the main tasks: on one side all that are open, on the other the chosen one with its story, its target and what it pays.
#pragma once
#include <string>

#include "game/tasks/MainTaskPlayerData.h"
#include "lib/Lock.h"
#include "ui/menus/BaseTagMenu.h"

class MainTaskInfo : public Component {
public:
    void OnCreate() override;
    void Init(const MainTaskState* state);       // null: nothing is chosen

private:
    void SetTarget(const MainTaskState& state);
    void SetRwd(const MainTaskCfg& task);
    void SetCat(int cat);
    void Tell(const std::string& act, std::function<void()> then);  // the story first, if there is one
    MainTaskId id_;
    Lock busy_;
};

class MainTaskPage : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override;
    void ResetInfo() override;
    bool CheckPageComplete() override;

private:
    void SetOnShowTask(const MainTaskId& id);
    void ShowBar(GameObject& bar, const MainTaskState& state);
    MainTaskId chosen_;
};
