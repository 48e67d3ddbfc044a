// How far the player is along the lines of rewards that scores unlock. See ScoreLines.h.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct ActivityLevelServerData {
    int levelActivityID = 0;
    int curRewardIndex = 0;                      // so many rewards are taken; here and below
    int score = 0, conversionCount = 0;
};
struct ActivityLineServerData {
    int lineActivityID = 0, curRewardIndex = 0;
};
struct ActivitySpcialLineServerData {
    int specialLineActivityID = 0, curRewardIndex = 0, curRewardScore = 0;
};

class ActivityExtendPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::ActivityExtend;
    using Heard = OwnedCall<const Json&>;
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_ActivityExtend"; }
    void InitData() override;
    void InitOver() override { ReqGetNowActivityData(); }
    void ReconnectionRead(const Json&) override { ReqGetNowActivityData(); }

    Signal<> Changed;                            // all of it is new
    std::map<int, ActivityLevelServerData> allLevelServerData;
    std::map<int, ActivityLineServerData> allLineServerData;
    std::map<int, ActivitySpcialLineServerData> allSpecialLineServerData;

    // Rewards are shown when they have come. A claim brings the next one of its line.
    void ReqGetNowActivityData();
    void ReqPassLevelData(int activityID, int score, const std::vector<RewardItem>& found, Heard success = nullptr, Heard fail = nullptr);  // a run has ended
    void ReqGetNowRwdData(int activityID, Heard success = nullptr, Heard fail = nullptr);
    void ReqConversionItemData(int activityID, int count, Heard success = nullptr, Heard fail = nullptr);
    void ReqGetNowLineRwdData(int activityID, Heard success = nullptr, Heard fail = nullptr);
    void GetNowSpecialLineRwdData(int activityID, Heard success = nullptr, Heard fail = nullptr);
    void ReqAddSpecialLineScoreData(int activityID, int score);

private:
    void OnGetNowActivityData(const Json& reply);
    using Apply = std::function<void(const Json& reply)>;
    void Ask(const Json& request, Apply apply, Heard success, Heard fail, bool isShowUpMenu = true);
};
