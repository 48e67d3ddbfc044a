// The shops whose goods are won in a game: the server deals them, knows the cat that plays for them, and picks what a win brings.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/collect/CommonRewardPoolLoader.h"
#include "lib/OwnedCall.h"
#include "lib/Signal.h"
#include "net/PlayerDataManager.h"
#include "net/ReplyCall.h"

struct CommonRewardPoolServerRwdData {           // one tile of the pool: "2#3"
    TurntableTileType rwdType{};
    int index = 0;
    explicit CommonRewardPoolServerRwdData(const std::string& slot);
    std::string GetDataStr() const;
};

struct CommonRewardPoolServerData {
    int rewardPoolID = 0, curCatID = 0;          // no cat: 0
    int refreshCount = 0;                        // today
    CommonRewardPoolType commonRewardPoolType{}; // the shop's rank
    std::vector<std::optional<CommonRewardPoolServerRwdData>> rwdList;  // nothing where somebody has won it already
    void ResetReward(const Json& reply);
};

class CommonRewardPoolPlayerData : public PlayerData {
public:
    static constexpr PlayerDataKind kind = PlayerDataKind::CommonRewardPool;
    using Answer = OwnedCall<const CommonRewardPoolServerData*>;  // null: there is none
    std::string GetPlayerDataKey() const override { return "Player_Prefs_Key_CommonRewardPool"; }
    void InitData() override { allServerDataDic.clear(); }
    void ReconnectionRead(const Json&) override; // also at midnight: the shops on show are asked for again
    const CommonRewardPoolServerData* Find(int pool) const;
    Signal<> Changed;

    // Answers at once with what is known, and again with what the server says.
    void GetRewardPoolServerData(int pool, const Answer& answer);
    void ReqType_1(int pool, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // the whole state
    void ReqType_2(int pool, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);  // other goods
    void ReqType_3(int pool, int cat, const Owner& owner, ReplyCall success = nullptr, ReplyCall fail = nullptr);
    // A ticket for one of the goods, both or neither: the reply's "getRwd" says which.
    void ReqType_4(int pool, const std::string& ticket, const Owner& owner, ReplyCall success, ReplyCall fail);

private:
    void OnReqType_1(const Json& reply);
    void OnReqType_2(const Json& reply);
    void OnReqType_3(const Json& reply);
    void OnReqType_4(const Json& reply);
    std::map<int, CommonRewardPoolServerData> allServerDataDic;
};
