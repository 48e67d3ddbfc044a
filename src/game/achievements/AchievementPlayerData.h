// How far the player is with each achievement. The server counts: features report what was done, and each reply brings the whole
// record of that line.
#pragma once
#include <map>
#include <string>

#include "core/Const.h"
#include "game/achievements/AchievementLoader.h"
#include "net/GameKbeManager.h"
#include "net/PlayerDataManager.h"

struct PlayerAchievementData {
    std::string refID;        // the line and the stage that the player works on
    int process = 0;
    int isSendComplete = 0;   // 1: the server has been told that the stage is reached
};

class AchievementPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Achievement;
    std::string GetPlayerDataKey() const override { return Const::Player_Prefs_Key_Achievement; }
    void InitData() override;
    void ToRead(const Json& snapshot) override;
    const PlayerAchievementData* GetPlayerAchievementData(AchievementType type, int typeIndex) const;  // null: there is no such line
    bool CheckAchievementComplete() const;        // a reward waits
    // Something was done. The entry when it went into the batch.
    MergetMessageData* ReqUpdateAchievement(AchievementType type, int typeIndex, int addNum, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr,
                                            bool isMergetMessage = false);

private:
    void SetDic(const std::string& record);       // "0#2_1#7#0": kind, line and stage, progress, told
    void OnReqUpdateAchievement(const Json& reply);
    std::map<AchievementType, std::map<int, PlayerAchievementData>> baseAchievementDic;
};
