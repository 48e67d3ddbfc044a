// Which task of the chain is open, and how far the player is with it. The features report what the player does: UpdateTask.
#pragma once
#include "game/tasks/NewPlayerTaskLoader.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class NewPlayerTaskPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::NewPlayerTask;
    int currentTaskIndex = 0;                    // 0: none is open
    int currentTaskProgress = 0;
    int lastCompleteTaskIndex = 0;
    Signal<> onChange;

    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_NewPlayerTask"; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;

    static void UpdateTask(NewPlayerTaskTypeEnum type, int addProgress);  // of an order its id. Counts when such a task is open
    void ReqOpenTask(int taskID, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    void ReqCompleteTask(const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // refused while it isn't complete
    const NewPlayerTask* GetCurrentExcelData() const { return Record(currentTaskIndex); }  // null: none is open
    const NewPlayerTask* GetLastExcelData() const { return Record(lastCompleteTaskIndex); }
    int GetEndPercent() const;                   // of the chain
    bool HasReached(int taskID, int percent) const;

private:
    static const NewPlayerTask* Record(int taskID);
    void Read(const Json& data);
};
