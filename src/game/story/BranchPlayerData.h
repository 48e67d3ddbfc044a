// Side acts in numbered branches: "3_2" is the second of branch 3, and comes when the first is done and the player has what it needs.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

class BranchPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Branch;
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void InitOver() override;                                    // tells the server what it has missed
    bool CheckStoryRefId(const std::string& id) const;           // acts of a branch are done in their order
    std::vector<std::string> CheckIsAnyStoryReadyToBeUnlock() const;  // of each branch the next act, if it can begin
    void ReqAddStory(const std::string& id, const Owner& owner, ReplyCall success = nullptr);

private:
    void AddToStory(const std::string& id);
    std::map<int, int> done_;                                    // by branch: its last act
    std::vector<std::string> serverJSON;                         // acts that the server has named
};
