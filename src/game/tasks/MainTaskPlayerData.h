// How far the player is with the main tasks. One that can be done lies open until the player starts it; then the server counts, but for won
// levels, which are reported: CheckAllTask.
#pragma once
#include <vector>

#include "game/tasks/MainTaskLoader.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"

struct MainTaskState {
    MainTaskId id;
    bool isStart = false;                        // the server knows it
    int taskProcess = 0;
    bool taskSubmit = false;                     // its reward was taken

    enum Stage { Submitted = -1, InProgress = 0, CanStart = 1, CanSubmit = 2 };
    const MainTaskCfg* Cfg() const;
    bool IsTaskFinished() const { return Cfg() && taskProcess >= Cfg()->maxProcess; }
    Stage GetStage() const { return !isStart ? CanStart : taskSubmit ? Submitted : IsTaskFinished() ? CanSubmit : InProgress; }
};

class MainTaskPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::MainTask;
    using Done = OwnedCall<>;

    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override;
    void _UpdateData() override;                 // tasks open and close within a second

    Signal<> onChange;                           // the list has a new order
    const std::vector<MainTaskState>& OnShow() const { return shown_; }     // without those that are paid
    const MainTaskState* GetMainTaskState(const MainTaskId& id) const;      // null: it isn't open
    bool HasTaskCanStart() const;
    bool HasTaskCanSubmit() const;
    bool IsAllTaskSubmited() const { return shown_.empty(); }
    std::string GetCurrentTaskTitle() const;

    void Req_StartTask(const MainTaskId& id, Done success, Done fail = nullptr);
    void Req_GetTaskRwd(const MainTaskId& id, Done success, Done fail = nullptr);
    static void CheckAllTask(const std::string& taskType, const std::string& value);  // so much was done for tasks of that type

private:
    bool IsUnlocked(const MainTaskCfg& task) const;
    bool OpenAndClose();                         // whether any did
    void Read(const Json& data);
    void Changed();
    void CheckRD() const;
    std::vector<MainTaskState> all_;             // in the order in which they came
    std::vector<MainTaskState> shown_;
    std::int64_t lastCheck_ = 0;                 // 0: the player's records aren't there yet
};
