// The player's errands, and the tasks of the day and of the week. The server decides which there are and counts: the features report what is
// done (see TaskManager.h), and each reply brings the new state of its task.
#pragma once
#include <map>
#include <vector>

#include "game/deeds/TaskProcess.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class TaskPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Task;
    using Heard = OwnedCall<const Json&>;
    using Tasks = std::map<int, BaseTaskProcess>;  // by their place on the board

    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ReconnectionRead(const Json& snapshot) override;
    void InitOver() override { Changed(); }

    Signal<> onChange;                           // red dots are right by then
    std::vector<TaskProcess> errands;            // at most three
    int leftTaskCount = 0, leftRefreshCount = 0; // errands that will follow; how many may be changed for others
    int leftDailyTaskCount = 0;                  // tasks of the day that may be changed today
    const Tasks& Of(TaskPeriod period) const { return period == TaskPeriod::Day ? daily_ : week_; }
    const BaseTaskProcess* Find(TaskPeriod period, int position) const;

    bool HasCanSubmit(TaskPeriod period) const;  // a reward waits
    bool IsAllSubmited(TaskPeriod period) const;
    bool CheckTaskCompleteState() const;

    void SubmitTask(const std::string& taskId, Heard success, Heard fail = nullptr);
    void ReqRefreshOneTask(const std::string& taskId, Heard success, Heard fail = nullptr);
    void ReqSubmit(TaskPeriod period, const std::string& taskID, Heard success, Heard fail = nullptr);
    void RefreshForAdvert(const std::string& taskID, Heard success, Heard fail = nullptr);  // another task of the day, for an advert
    void ReqUpdate(const BaseTaskProcess& task, int addNum);  // so much more was done

private:
    void ReadErrands(const Json& data);
    void ReadDaily(const Json& data);
    void ReadWeek(const Json& data);
    void Changed();
    void CheckTaskMessage() const;
    void Ask(int type, const std::string& taskId, Heard success, Heard fail);
    Tasks daily_, week_;
};
