// How far the player is in the story, and which functions it has unlocked.
//
// A finished act counts at once, and is kept on this device until the server knows it, too. Players of a newer story version (not 0) have every
// function and have done every act, but those whose ids begin with "100".
#pragma once
#include <map>
#include <string>
#include <vector>

#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class PlayerStoryData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::NewStory;
    static bool IsNewVersionAct(const std::string& id) { return id.starts_with("100"); }

    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_Story"; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;                                    // mends what an earlier run has left half done

    int playerVersion = 1;                                       // 0: the story leads the player
    const std::vector<std::string>& Done() const { return storyPlayerData; }
    bool CheckStoryRefId(const std::string& id) const;           // the act counts as done
    static bool CheckUnlockFunc(const std::string& funcKey);

    // The act counts as done from now on; `success` follows the server's yes.
    void ReqAddStory(const std::string& id, const Owner& owner, ReplyCall success = nullptr);
    void ReqUnlockFunc(const std::string& funcKey, const Owner& owner, ReplyCall success = nullptr);

    // What the player has come across, on this device: true the first time.
    bool Enter(const std::string& id) { return Note(entered_, id); }
    bool Reach(const std::string& stepId) { return Note(reached_, stepId); }
    bool End(const std::string& id) { return Note(ended_, id); }

    // Done, and not yet looked at in the book of stories.
    bool IsItemNewGet(const std::string& id) const;
    void ClearNewTag(const std::string& id);

private:
    void SetServerData(const Json& data);
    void SetUnlocked(const Json& keys);
    void Add(const std::string& id);
    void Forget(const std::string& id);
    void SaveDone() const;
    void SaveMarks() const;
    void ReadLogs();
    bool Note(std::vector<std::string>& log, const std::string& id);
    void Repair();
    void RepairStepsOf(const std::string& id);
    void RepairTasks();
    void MatchCookingLesson();
    void MatchOtherRecords();

    std::vector<std::string> storyPlayerData, unlockFuncList, known_;  // known_: acts that the server has named
    std::vector<std::string> entered_, reached_, ended_;
    std::map<std::string, int> marks_;                           // 1: new
    bool readFromServer = false;
};
