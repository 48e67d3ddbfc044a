// The player's fame: its level, and how far the tasks for the next one are. The server counts.
#pragma once
#include <map>
#include <string>

#include "core/Const.h"
#include "game/fame/FameLoader.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct TaskFameData {
    TaskFameRef taskFameRef;         // a target of 0: the level has no such task
    int count = 0;
    bool isFinish() const { return taskFameRef.count > 0 && count >= taskFameRef.count; }
    std::string getTitle(bool doneTask) const;       // its picture among the words
    bool operator<(const TaskFameData& other) const; // open ones first, and of those the ones that are farthest
};

class FamePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Fame;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_FameData; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void ToWrite() override;                         // the known counts
    void UpLevel(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    Signal<> ModifySuccess;                          // after it

    int fameLevel = 1;
    std::map<TaskFameType, TaskFameData> allTaskFameDataDict;
    int getFinishTaskCount() const;
    int getAllTaskCount() const { return static_cast<int>(allTaskFameDataDict.size()); }
    bool isFinishAllTask() const { return getAllTaskCount() > 0 && getFinishTaskCount() == getAllTaskCount(); }

    // What the player has already seen on the page of fame, so that it can show what is new.
    int GetOldProgress(TaskFameType type) const;
    void ResetKnownCount();

private:
    void SetLevel(const Json& data);
    void UpdateProcess(TaskFameType type, int count);
    std::map<TaskFameType, int> knownTaskFameDataDict;
};
