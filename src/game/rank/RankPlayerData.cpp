/*
 * Holds the ranking, the player's own place and the rewards that wait at the end of a month. The
 * ranking is loaded in pages, and its records are read by RankRef. Rewards come in through
 * Req_ReceiveRwd and ReadRewards and leave through AfterOpenRankRwdMenu. What was seen is saved on
 * the device with its month, so that the same reward is not shown twice.
 */
#include "game/rank/RankPlayerData.h"

#include <cstdlib>

#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"
#include "game/rank/RankLoader.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* Player_Prefab_RankRwdHis = "Player_Prefab_RankRwdHis";
constexpr int PageSize = 6, RefreshInterval = 120;

// Both requests name the same ranking, and each record is a single string that RankRef takes
// apart.
ScrollPageManager<RankRef>::Protocol Protocol() {
    const std::string id = RankType(RankMenuShowType::T111).ToString();
    return {Json::object({{"type", 2801}, {"rankId", id}, {"pageSize", PageSize}}), "idList", "firstPage",
            Json::object({{"type", 2802}, {"rankId", id}}), "idList", "dataList", [](const Json& record) { return RankRef(record.str()); }};
}
}  // namespace

RankRef::RankRef(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    // All eleven fields are read by position below, so a shorter record is refused before any of
    // them is touched.
    if (fields.size() < 11) throw std::invalid_argument("no place in a ranking: " + record);
    rank = MyJsonUtils::ParseInt(fields[0]);
    userId = MyJsonUtils::ParseInt(fields[1]);
    grade = std::atoll(fields[2].c_str());
    likeCount = MyJsonUtils::ParseInt(fields[3]);
    isSendLike = fields[4] == "1";
    hotelName = fields[5];
    hotelLevel = MyJsonUtils::ParseInt(fields[6]);
    userName = fields[7];
    avatar = fields[8];
    avatarFrame = fields[9];
    userTitle = fields[10];
}

RankPlayerData::RankPlayerData() : ranking(Protocol(), PageSize, RefreshInterval - 1) {}

void RankPlayerData::ToRead(const Json&) {
    // The snapshot itself is not read; the old ranking and place are only dropped.
    ranking.Clear();
    myRank = RankRef();
}
void RankPlayerData::ReconnectionRead(const Json&) {
    // Lets the next Req_ReceiveRwd ask the server again after a reconnection.
    hasCheckRwd = false;
    ranking.CheckUpdateData();
}

void RankPlayerData::ReqMyRankData(Mine told, const RankType& type) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 2804}, {"rankId", type.ToString()}}), this, [this, told](const Json& reply) {
        const std::vector<std::string> fields = MyStringUtil::Split(reply["myData"].str(), '#');
        myRank.rank = MyJsonUtils::ParseInt(fields[0]);
        // "12#3500" gives place 12 and turnover 3500. With one field only, the turnover known
        // before stays.
        if (fields.size() > 1) myRank.grade = std::atoll(fields[1].c_str());
        // If the request fails, the caller still gets an answer: the last known place.
        told(myRank);
    }, [this, told](const Json&) { told(myRank); }, false);
}

// --- the end of a month ---

void RankPlayerData::Req_ReceiveRwd(OwnedCall<> done) {
    if (hasCheckRwd) return done();
    Json ids = Json::array();
    for (const RankType& type : RankLoader::GetAllRanType()) ids.push(type.ToString());
    // Serves success and failure alike, so that done is called either way and whoever waits for it
    // can go on.
    const auto answered = [this, done](const Json& reply) {
        hasCheckRwd = true;
        if (reply["state"].i32() == 1) ReadRewards(reply);
        done();
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 2803}, {"rankId", ids}}), this, answered, answered, false);
}

void RankPlayerData::ReadRewards(const Json& reply) {
    constexpr int toShow = 1;
    AllRankRwdData.Clear();
    MyJsonUtils::EachRecord(reply["result"], [this](const Json& entry) {
        const RankType type(entry["rankId"].str());
        if (entry["rankstate"].i32() == toShow) AllRankRwdData.Set(type, {type, entry["rankType"].i32(), entry["position"].i32(), MyJsonUtils::ReadRewardItemList(entry, "rwdList")});
    });
    // Has to come before the seen ones are taken out. With "7#1_1_1" saved, a reply for month 7
    // drops 1_1_1, while one for month 8 empties the history first and the new reward stays.
    if (const int month = reply["month"].i32(); month != hisMoth) {
        hisMoth = month;
        hisRankRwd_local.clear();
        SaveLocalRankRwdHis();
    }
    for (const RankType& seen : hisRankRwd_local) AllRankRwdData.Erase(seen);
}

// Turns a waiting reward into a seen one and saves that at once. A type that is not waiting
// changes nothing and leaves a warning.
void RankPlayerData::AfterOpenRankRwdMenu(const RankType& type) {
    if (!AllRankRwdData.Erase(type)) return Log::Warning("RankPlayerData: nobody waits for the reward of " + type.ToString());
    hisRankRwd_local.push_back(type);
    SaveLocalRankRwdHis();
}

// "7#1_1_1": the month, and what was seen of it.
void RankPlayerData::SaveLocalRankRwdHis() const {
    std::string text = std::to_string(hisMoth);
    for (const RankType& type : hisRankRwd_local) text += "#" + type.ToString();
    PlayerPrefabsUtil::SavePlayerData(Player_Prefab_RankRwdHis, text);
}
void RankPlayerData::ReadLocalRankRwdHis() {
    hisRankRwd_local.clear();
    Json seen = Json::array();
    for (const std::string& field : MyStringUtil::Split(PlayerPrefabsUtil::GetPlayerData(Player_Prefab_RankRwdHis), '#')) seen.push(field);
    hisMoth = std::atoi(seen[0].str().c_str());
    // The month is taken off the front, so that only types are left to read: "7#1_1_1" gives
    // hisMoth 7 and one type. This must run before ReadRewards, which compares the month.
    seen.items().erase(seen.items().begin());
    MyJsonUtils::EachRecord(seen, [this](const Json& type) { hisRankRwd_local.emplace_back(type.str()); });
}
