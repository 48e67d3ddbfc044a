// The ranking of the month's turnover: everybody's place, the player's own, and what the last month has earned.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "game/rank/RankType.h"
#include "lib/OrderedMap.h"
#include "lib/OwnedCall.h"
#include "net/PlayerDataManager.h"
#include "net/ScrollPageManager.h"

struct RankRef {
    int rank = 1, userId = 1001;
    std::int64_t grade = 0;
    int likeCount = 0;
    bool isSendLike = false;                      // the player has liked them
    std::string hotelName, userName;
    int hotelLevel = 0;
    std::string avatar, avatarFrame, userTitle;   // item ids; no title: empty

    RankRef() = default;
    explicit RankRef(int id) : userId(id) {}
    explicit RankRef(const std::string& record);  // throws when it is none
    int Id() const { return userId; }
    void UpdataData(const RankRef& news) { *this = news; }
};

struct RankRwdData {
    enum Kind { Notice = 0, Target = 1, Place = 2 };
    RankType rankType;
    int rwdType = Notice, position = 0;
    std::vector<RewardItem> rwdList;
};

class RankPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::Rank;
    RankPlayerData();
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_Rank"; }
    void InitData() override { ReadLocalRankRwdHis(); }
    void ToRead(const Json&) override;
    void ReconnectionRead(const Json&) override;  // a month may have ended

    ScrollPageManager<RankRef> ranking;
    RankRef myRank;                               // its place and grade; place 0: none
    using Mine = OwnedCall<const RankRef&>;
    void ReqMyRankData(Mine told, const RankType& type = RankType(RankMenuShowType::T111));  // answers also when the server doesn't

    // What the last month has earned: the server has paid it when it tells of it, the player hears it once.
    void Req_ReceiveRwd(OwnedCall<> done);
    bool HasRwd() const { return !AllRankRwdData.Empty(); }
    bool NeedReqReceiveRwd() const { return HasRwd() || !hasCheckRwd; }
    const RankRwdData* TryGetRankRwdData_UnChecked() const { return HasRwd() ? &AllRankRwdData.begin()->second : nullptr; }
    void AfterOpenRankRwdMenu(const RankType& type);
    void Expect(const RankRwdData& reward) { AllRankRwdData.Set(reward.rankType, reward); }

private:
    void ReadRewards(const Json& reply);
    void SaveLocalRankRwdHis() const;
    void ReadLocalRankRwdHis();
    OrderedMap<RankType, RankRwdData> AllRankRwdData;
    std::vector<RankType> hisRankRwd_local;       // those that the player has seen in that month
    int hisMoth = 0;
    bool hasCheckRwd = false;
};
