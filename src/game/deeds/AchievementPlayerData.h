// How far the player is with each achievement. The server counts: features report what was done, and each reply brings the whole
// record of that line.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "core/Const.h"
#include "game/deeds/AchievementLoader.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct PlayerAchievementData {
    std::string refID;        // the line and the stage that the player works on
    int process = 0;
    int isSendComplete = 0;   // 1: the server has been told that the stage is reached

    int Line() const { return std::atoi(refID.c_str()); }
    int Stage() const { return std::atoi(refID.c_str() + (refID.find('_') + 1)); }
};

class AchievementPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Achievement;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Achievement; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    void InitOver() override;
    const PlayerAchievementData* GetPlayerAchievementData(AchievementType type, int typeIndex) const;  // null: there is no such line
    std::vector<int> GetSortedLines(AchievementType type) const;  // what can be taken first, what is finished last
    bool CheckAchievementComplete() const;        // a reward waits
    bool CheckAchievementComplete(AchievementType type) const;
    int GetAchievementCompleteLength(AchievementType type) const;  // stages whose reward was taken
    std::string GetTitle(AchievementType type) const;
    void CheckRD() const;                         // its red dot goes when nothing waits any more

    void ReqUpdateAchievement(AchievementType type, int typeIndex, int addNum, const Owner& owner);  // something was done
    void CatchUp(AchievementType type, int typeIndex, int number);  // so many are there, whether they were counted or not
    void ReqCompleteAchievement(AchievementType type, const std::string& refID, OwnedCall<> success, OwnedCall<> fail = nullptr);  // its reward, please
    void ReqNowAchievementData(OwnedCall<> success);

private:
    void SetDic(const std::string& record);       // "0#2_1#7#0": kind, line and stage, progress, told
    void ReadJsonArr(const Json& records);
    void OnReqUpdateAchievement(const Json& reply);
    std::map<AchievementType, std::map<int, PlayerAchievementData>> baseAchievementDic;
};
