// What the player has in the hall of games: which are unlocked, how often one may still play today, and what has been exchanged.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/hub/NewMiniGameLoader.h"
#include "net/ModuleRequest.h"
#include "net/PlayerDataManager.h"

class NewMiniGamePlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::NewMiniGame;
    static NewMiniGamePlayerData& Get();
    void InitData() override {}
    void ToRead(const Json& snapshot) override;
    void ResetDayilyData() override;

    bool CheckGameUnlock(const std::string& miniGameID) const;
    bool IsPaid(const std::string& miniGameID) const;    // a play that broke off: it goes on for nothing
    int GetLeftPlayCount() const;                        // today; one that has begun is gone
    int GetConverBuyCount(const std::string& offer) const;
    static bool CanPay(const RewardItem& cost);

    // They say themselves why something doesn't go.
    void Req_UnlockNewMiniGame(const std::string& miniGameID, const Owner& owner, ReplyCall success);
    void Req_CostMoneyEnterNewMiniGame(const std::string& miniGameID, const Owner& owner, ReplyCall success);  // pays for one game
    void ReqScoreToReward(const std::string& miniGameID, int score, const Owner& owner, ReplyCall success, ReplyCall fail = nullptr);  // its end: "rewardList"
    void ReqConversionNewMiniGame(const std::string& offer, const Owner& owner, ReplyCall success);

private:
    void SetConversionDatas(const Json& records);
    std::vector<std::string> allUnlockMiniGameList;
    std::map<std::string, int> allConversionDataList;    // how often each offer has been taken
    int playCount = 0;
};
