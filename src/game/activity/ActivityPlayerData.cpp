/*
 * Keeps the client's copy of the player's activity state and sends each request that changes it.
 * ReadAll asks for the records, the reward index and the visited pages. OnGetActivityMsg then
 * replaces all the records at once, raises Changed and waits for the next activity to start, which
 * leads to another reading. The other requests pass through Ask, which writes the reply into the
 * records before the caller's callback runs. Replies find their record again by id, because a
 * reading in between may have replaced the one that was there when the request went out.
 */
#include "game/activity/ActivityPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/GamePlayerData.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "core/TimeUtils.h"
#include "game/activity/ActivityExtendPlayerData.h"
#include "game/activity/ActivityLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/building/RoomsData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "game/social/SocialPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
constexpr const char *collectedItem = "7_4", *dropLine = "1";

// Null when the key is absent. Otherwise the pointer leads into the map itself, so it can be
// written through, and it is dead once OnGetActivityMsg clears that map.
template <class Map, class Key>
auto* FindIn(Map& map, const Key& key) {
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}
// "3#1" gives {3, 1}. A record with fewer than two fields throws at at(), and further fields are
// ignored.
std::pair<int, int> Pair(const std::string& record) {
    const std::vector<int> fields = MyStringUtil::SplitString2Int(record, '#');
    return {fields.at(0), fields.at(1)};
}
// An empty list opens no menu, so replies without rewards can pass through here too.
void ShowRewards(const Json& reply) {
    if (!reply["rwdList"].empty()) PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwdList"]));
}
}  // namespace

// --- the records ---

ActivityServerData::ActivityServerData(const Json& record) : activityID(readString(record, "activityID")), getDailyRwdState(readInt(record, "getDailyRwd")) {
    MyJsonUtils::EachRecord(record["rwdState"], [this](const Json& taken) { TrySetServerRwdData(taken.str()); });
}
// An exchange with no entry was never made, so it counts as 0 and not as an error.
int ActivityServerData::GetActivityBuyNum(int reward) const {
    const int* count = FindIn(allRewardDataDic, reward);
    return count ? *count : 0;
}
// The count is a total and not a step: after "3#1", a record "3#2" leaves 2 for reward 3, not 3.
void ActivityServerData::TrySetServerRwdData(const std::string& record) {
    const auto [reward, count] = Pair(record);
    allRewardDataDic[reward] = count;
}

// "3#2#0" is activity "3" with two days signed and today's still open. The id can be read without
// a check at the end, since at(2) has already thrown for a shorter record.
void SignInActivityServerData::TryResetData(const std::string& record) {
    const std::vector<std::string> fields = MyStringUtil::Split(record, '#');
    currentIndex = MyJsonUtils::ParseInt(fields.at(1));
    isGetDailyRwd = MyJsonUtils::ParseInt(fields.at(2)) != 0;
    activityID = fields[0];
}
// currentIndex counts signed days, so it is also the position of the next one. With 7 rows, 0 to 6
// may still sign and 7 means the calendar is full. An activity without a calendar in the table
// can't be signed.
bool SignInActivityServerData::CanSign() const {
    const SignInActivityData* calendar = Table<ActivityLoader>().GetSignInActivityData(activityID);
    return calendar && !isGetDailyRwd && currentIndex < static_cast<int>(calendar->signInActivityProcessDataDic.size());
}

ActivityReturnServerData::ActivityReturnServerData(const Json& record)
    : returnActivityStartTime(MyJsonUtils::readLong(record, "activityStartTime")), curSignDay(readInt(record, "curSignDay")) {
    SetSignData(readString(record, "returnSignDays"));
}
// The text holds the whole list, so the old days go first: "1_2" leaves exactly 1 and 2.
void ActivityReturnServerData::SetSignData(const std::string& days) {
    if (days.empty()) return;
    signDayList.clear();
    for (const int day : MyStringUtil::SplitString2Int(days, '_')) signDayList.insert(day);
}
// `today` stands for curSignDay and must be swapped before the tests. Days past lastDay count as
// signed, so nothing is requested for them: on day 8 this is true even with an empty list.
bool ActivityReturnServerData::IsSignDay(int day) const {
    if (day == today) day = curSignDay;
    return day > lastDay || signDayList.contains(day);
}
// The end is the start plus the days the activity is kept. If it keeps 7 days and 3 have passed, 4
// days are left, in seconds. A missing start, activity or content gives 0, the same as one that
// has run out.
std::int64_t ActivityReturnServerData::GetLeftOpenTimeSpan() const {
    const ActivityData* activity = returnActivityStartTime == 0 ? nullptr : Table<ActivityLoader>().GetReturnActivity(ActivityGroupTypeEnum::Normal);
    const auto* content = activity ? activity->Content<ActivityType_12>() : nullptr;
    return content ? std::max<std::int64_t>(0, returnActivityStartTime + content->activityKeepDays * DateUtils::Day - DateUtils::GetNowTimeUnix()) : 0;
}

// --- what is known ---

ActivityServerData* ActivityPlayerData::GetActivityServerData(const std::string& shop) { return FindIn(allActivityServerDataDic, shop); }
SignInActivityServerData* ActivityPlayerData::GetSignInActivityServerData(const std::string& id) { return FindIn(allSignInActivityServerDataDic, id); }
ActivityVoteServerData* ActivityPlayerData::GetVoteServerData(int id) { return FindIn(allVoteServerDataDic, id); }
ActivityTurntableServerData* ActivityPlayerData::GetTurntableServerData(int id) { return FindIn(allTurntableServerDataDic, id); }
bool ActivityPlayerData::IsCheckPage(const std::string& id) const { return std::ranges::count(checkedPage, id) > 0; }
int ActivityPlayerData::GetNowDropNum() { return Data<ItemPlayerData>().GetItemAmount(collectedItem); }
// The rows are sorted by index and the last one gives the goal, so their progress has to rise with
// the index. Without rows the goal is 0.
int ActivityPlayerData::GetMaxDropNum() {
    const auto& line = Table<ActivityLoader>().activity_1Data;
    return line && !line->progressDataList.empty() ? line->progressDataList.back().progress : 0;
}
// Each activity gets its dot set or removed, so this can be called again after any change. A dot
// needs three things: the page wasn't visited, the activity has one, and it is active now.
void ActivityPlayerData::CheckRD_CheckRwd() const {
    using enum ActivityTypeEnum;
    MessageManager& messages = MessageManager::GetInstance();
    const auto& activities = Table<ActivityLoader>();
    for (const std::string& id : activities.GetAllActivityId_Type({Type_10, Type_11}, ActivityGroupTypeEnum::Normal)) {
        const ActivityData* activity = activities.GetActivityData(id, ActivityGroupTypeEnum::Normal);
        const bool waits = !IsCheckPage(id) && activity->HasPage() && activities.CheckActivityActive(*activity);
        waits ? messages.AddRedDotMessageKey(RD_24(id), 0) : messages.RemoveRedDotMessageKey(RD_24(id));
    }
}

// The three questions are independent and each reply is applied by itself, so no reply may count
// on another having come first.
void ActivityPlayerData::ReadAll() {             // by itself: the player goes on meanwhile
    Ask(Json::object({{"type", 4311}}), [this](const Json& reply) { OnGetActivityMsg(reply); }, nullptr, nullptr, false);
    Ask(Json::object({{"type", 4301}, {"activityID", dropLine}}), [this](const Json& reply) { currentRewardIndex = readInt(reply["activityData"], "rewardIndex"); }, nullptr,
        nullptr, false);
    // The dots are checked after the last id is in, or pages visited long ago would light up
    // again.
    const auto visited = [this](const Json& reply) {
        for (const std::string& id : MyStringUtil::Split(reply["checkData"].str(), '_')) Visited(id);
        CheckRD_CheckRwd();
    };
    Ask(Json::object({{"type", 4331}}), visited, nullptr, nullptr, false);
}
// checkedPage isn't cleared before a new reading, so ids that are already there must be skipped or
// the list would grow with each reconnection.
void ActivityPlayerData::Visited(const std::string& id) {
    if (!id.empty() && !IsCheckPage(id)) checkedPage.push_back(id);
}
// All five containers are emptied first, so a record the server no longer sends disappears here as
// well. Pointers from the getters don't survive this call. If an id comes twice, the later record
// wins.
void ActivityPlayerData::OnGetActivityMsg(const Json& reply) {
    allActivityServerDataDic.clear(), allSignInActivityServerDataDic.clear(), activityReturnServerData.clear(), allVoteServerDataDic.clear(), allTurntableServerDataDic.clear();
    MyJsonUtils::EachRecord(reply["activityDataList"], [this](const Json& record) { allActivityServerDataDic.insert_or_assign(readString(record, "activityID"), ActivityServerData(record)); });
    MyJsonUtils::EachRecord(reply["signInDataList"], [this](const Json& record) {
        // A calendar comes as one text, so it must be parsed before its id is known and can serve
        // as the key.
        const SignInActivityServerData calendar(record.str());
        allSignInActivityServerDataDic.insert_or_assign(calendar.activityID, calendar);
    });
    // The list was cleared above, so it holds one record at most, and none when the reply has no
    // such part.
    if (reply.has("returnActivityData")) activityReturnServerData.emplace_back(reply["returnActivityData"]);
    activityMiniGameData = ActivityMiniGameData(reply["activityMiniGameData"]);
    MyJsonUtils::EachRecord(reply["voteActivityData"], [this](const Json& record) { allVoteServerDataDic.insert_or_assign(readInt(record, "voteActivityID"), ActivityVoteServerData(record)); });
    MyJsonUtils::EachRecord(reply["turntableActivityData"], [this](const Json& record) {
        allTurntableServerDataDic.insert_or_assign(readInt(record, "turntableActivityID"), ActivityTurntableServerData(record));
    });
    // Raised after the last container is filled, because listeners look their records up from
    // here.
    Changed.Raise();
    AwaitNextStart();
}
// Its records come with the next reading only.
void ActivityPlayerData::AwaitNextStart() {
    // Renewed even when no start lies ahead, since this runs after each full reading and the
    // interval below is bound to this life.
    untilNextStart_.Renew();
    const std::int64_t start = Table<ActivityLoader>().GetNextStart();
    if (start == 0) return;
    // With a start at 1000, the checks at 999 and 1000 do nothing and the one at 1001 reads. The
    // life ends before ReadAll so that later ticks don't ask again; the reply sets up the wait for
    // the following start.
    TimeUtils::GetInstance().AddInterval(untilNextStart_, [this, start](int) {
        if (DateUtils::GetNowTimeUnix() <= start) return;
        untilNextStart_.End();
        ReadAll();
        Data<ActivityExtendPlayerData>().ReqGetNowActivityData();
    }, {.time = 1});
}

// --- requests ---

void ActivityPlayerData::Ask(const Json& request, Apply apply, Heard success, Heard fail, bool isShowUpMenu) {
    // The type is copied out of the request because the reply comes after this call has returned.
    // A refusal changes no record: it is logged and handed to the caller.
    const auto refused = [fail, type = request["type"].i32()](const Json& reply) {
        Log::Warning("ActivityPlayerData: " + std::to_string(type) + " , state = " + std::to_string(reply["state"].i32()) + ", fail!");
        fail(reply);
    };
    // The order matters: success may read the records, so apply has to update them first.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [apply = std::move(apply), success](const Json& reply) {
        apply(reply);
        success(reply);
    }, refused, isShowUpMenu);
}

// Here rewardIndex lies at the top of the reply, while the reading in ReadAll finds it inside
// "activityData".
void ActivityPlayerData::ReqGetLineActivityReward(const std::string& id, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4302}, {"activityID", id}}), [this](const Json& reply) {
        currentRewardIndex = readInt(reply, "rewardIndex");
        ShowRewards(reply);
    }, success, fail);
}
// One exchange is asked for at a time: reward 3 is sent as "3#1". The answer has the same form but
// carries the new total for that reward.
void ActivityPlayerData::ReqGetActivityReward(const std::string& shop, int reward, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4312}, {"activityID", shop}, {"activityRwdIDs", std::to_string(reward) + "#1"}}), [this](const Json& reply) {
        const Json& state = reply["activityData"];
        if (ActivityServerData* record = GetActivityServerData(readString(state, "activityID"))) record->TrySetServerRwdData(readString(state, "rwdState"));
        ShowRewards(reply);
    }, success, fail);
}
// Both -1 and 1 stop the request, and then neither callback is called. A shop without a record is
// still asked for, which leaves the decision to the server.
void ActivityPlayerData::ReqGetActivityDailyReward(const std::string& shop, Heard success, Heard fail) {
    if (const ActivityServerData* record = GetActivityServerData(shop); record && record->getDailyRwdState != 0) return;
    Ask(Json::object({{"type", 4313}, {"activityID", shop}}), [this](const Json& reply) {
        if (ActivityServerData* record = GetActivityServerData(readString(reply, "activityID"))) record->getDailyRwdState = 1;
        ShowRewards(reply);
    }, success, fail);
}
// The reply carries the whole calendar, so "3#2#0" may turn into "3#3#1" in one assignment. Like
// the shop's gift, a day already taken returns without a callback.
void ActivityPlayerData::ReqGetSignInActivityDailyReward(const std::string& id, Heard success, Heard fail) {
    if (const SignInActivityServerData* record = GetSignInActivityServerData(id); record && record->isGetDailyRwd) return;
    Ask(Json::object({{"type", 4321}, {"signInActivityID", id}}), [this](const Json& reply) {
        const SignInActivityServerData signedNow(readString(reply, "signInData"));
        if (SignInActivityServerData* record = GetSignInActivityServerData(signedNow.activityID)) *record = signedNow;
        ShowRewards(reply);
    }, success, fail);
}
// The page must be marked as visited before the dots are checked, or its own dot would stay.
void ActivityPlayerData::ReqCheckPage(const std::string& id, Heard success, Heard fail) {
    if (IsCheckPage(id)) return;
    Ask(Json::object({{"type", 4332}, {"activityID", id}}), [this](const Json& reply) {
        Visited(readString(reply, "activityID"));
        ShowRewards(reply);
        CheckRD_CheckRwd();
    }, success, fail);
}

// Shared by both ways to sign. The record is looked up when the reply comes, not when the request
// is built.
ActivityPlayerData::Apply ActivityPlayerData::SetReturnDays() {
    return [this](const Json& reply) {
        if (ActivityReturnServerData* record = GetActivityReturnServerData()) record->SetSignData(readString(reply, "returnSignDays"));
        ShowRewards(reply);
    };
}
// A player without a return record is turned away here too. The caller then gets an empty Json, so
// its fail callback can't count on a "state".
void ActivityPlayerData::ReqReturnBackSign(Heard success, Heard fail) {
    const ActivityReturnServerData* record = GetActivityReturnServerData();
    if (record && !record->IsSignDay(ActivityReturnServerData::today)) return Ask(Json::object({{"type", 4341}}), SetReturnDays(), success, fail);
    Log::Warning("当天回归奖励已领取，请勿重复领取！");
    fail(Json());
}
// IsSignDay also turns down days beyond the last, so day 8 ends in the failure below without a
// request.
void ActivityPlayerData::ReqReturnBackRetroactive(int day, Heard success, Heard fail) {
    const ActivityReturnServerData* record = GetActivityReturnServerData();
    if (record && !record->IsSignDay(day)) return Ask(Json::object({{"type", 4342}, {"day", day}}), SetReturnDays(), success, fail);
    Log::Warning("该天回归奖励已领取，请勿重复领取！ day:" + std::to_string(day));
    fail(Json());
}

// The tile must exist in the table in every case. checkRule only decides whether one that is
// already open is stopped here or sent on to the server.
void ActivityPlayerData::ReqConsumeItemOpenTile(int game, int tileIndex, Heard success, Heard fail, bool checkRule) {
    const auto& games = Table<ActivityLoader>().allActivityMiniGameDic;
    const auto data = games.find(game);
    const bool isKnown = data != games.end() && data->second.allTileDataDic.Contains(tileIndex);
    if (!isKnown || (checkRule && activityMiniGameData.CheckOpenTileData(game, tileIndex))) return fail(Json());
    // States in the list show the player a tip, others pass without one. Either way the caller's
    // fail still runs.
    const auto refused = [fail](const Json& reply) {
        static const std::map<int, const char*> reasons{
            {-1, "该格子已经被打开！"}, {-2, "小游戏ID不存在"}, {-3, "不在活动期限内"}, {-4, "对应格子信息不存在"}, {-5, "消耗道具不足"}};
        if (const auto reason = reasons.find(reply["state"].i32()); reason != reasons.end()) SceneManager::ShowCommonLineTip(reason->second);
        fail(reply);
    };
    // The cost item is read from the table now and kept by value for use when the reply arrives.
    Ask(Json::object({{"type", 4351}, {"miniGameID", game}, {"tileIndex", tileIndex}}), [this, opener = data->second.GetCostItemID()](const Json& reply) {
        activityMiniGameData.SetMiniGameTileData(readInt(reply, "miniGameActivityID"), readString(reply, "openTileDatas"));
        // Must follow SetMiniGameTileData, since the test depends on the tile just opened. The
        // full reading brings the wheels' records up to date.
        if (activityMiniGameData.IsDoneWith(opener)) ReadAll();  // no wheel offers it any more
    }, success, {this, refused});
}

// --- votes ---

namespace {
// The order of the seven fields is fixed. A "#" inside one would shift those after it, so a hotel
// "A#1" goes out as "A℅1". The loop takes copies because ReplaceAll edits in place.
std::string WhoVotes() {                         // as the list of voters shows it
    const auto& social = Data<SocialPlayerData>();
    const std::string fields[] = {Data<GamePlayerData>().GetPlayerID(), Data<RoomsData>().HotelName, std::to_string(Data<HotelLevelPlayerData>().currentLevel), social.nickName,
                                  social.avatarIndex, social.frameIndex, social.titleIndex};
    std::string text;
    for (std::string field : fields) {
        MyStringUtil::ReplaceAll(field, "#", "℅");
        text += (text.empty() ? "" : "#") + field;
    }
    return text;
}
}  // namespace

// With no votes this only fetches the standing, so the last argument of Ask turns isShowUpMenu
// off, as for the readings in ReadAll.
void ActivityPlayerData::ReqVoteToCharacter(int vote, const std::vector<std::string>& votes, Heard success, Heard fail) {
    Json list = Json::array();
    for (const std::string& entry : votes) list.push(entry);
    Ask(Json::object({{"type", 4361}, {"voteActivityID", vote}, {"dataList", list}, {"playerData", WhoVotes()}}), [this](const Json& reply) {
        if (ActivityVoteServerData* record = GetVoteServerData(readInt(reply, "voteActivityID"))) record->ResetCharacter(reply["characterList"]);
    }, success, fail, !votes.empty());
}
// Reward 3 taken twice is sent as "3#2".
void ActivityPlayerData::ReqVoteConversion(int vote, int reward, int count, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4362}, {"voteActivityID", vote}, {"activityRwdIDs", std::to_string(reward) + "#" + std::to_string(count)}}), [this](const Json& reply) {
        if (ActivityVoteServerData* record = GetVoteServerData(readInt(reply, "voteActivityID"))) record->ResetRwdState(reply["rwdState"]);
        ShowRewards(reply);
    }, success, fail);
}
void ActivityPlayerData::ReqVoteNewRank(int vote, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4363}, {"voteActivityID", vote}}), [this](const Json& reply) {
        if (ActivityVoteServerData* record = GetVoteServerData(readInt(reply, "voteActivityID"))) record->SetRankData(reply["characterDataList"]);
    }, success, fail);
}
// The new state is taken from the reply, while the shop's gift is simply set to 1.
void ActivityPlayerData::ReqGetVoteDailyRwd(int vote, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4364}, {"voteActivityID", vote}}), [this](const Json& reply) {
        if (ActivityVoteServerData* record = GetVoteServerData(readInt(reply, "voteActivityID"))) record->getDailyRwdState = readInt(reply, "getDailyRwd");
        ShowRewards(reply);
    }, success, fail);
}

// --- wheels ---

void ActivityPlayerData::Roll(int type, int turntable, int tile, Heard success, Heard fail) {
    // Both wheels share one path: the type goes out with the request, and this flag tells Rolled
    // which of them was turned.
    const bool isSpecial = type == 4372;
    Ask(Json::object({{"type", type}, {"turntableActivityID", turntable}, {"selectIndex", tile}}), [this, isSpecial](const Json& reply) {
        if (ActivityTurntableServerData* record = GetTurntableServerData(readInt(reply, "turntableActivityID"))) record->Rolled(reply, isSpecial);
    }, success, fail);
}
void ActivityPlayerData::ReqGetTurntableRwd(int turntable, int tile, Heard success, Heard fail) { Roll(4371, turntable, tile, success, fail); }
void ActivityPlayerData::ReqGetSpecialTurntableRwd(int turntable, int tile, Heard success, Heard fail) { Roll(4372, turntable, tile, success, fail); }
void ActivityPlayerData::ReqGetTurntableDailyRwd(int turntable, int reward, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4373}, {"turntableActivityID", turntable}, {"rwdIndex", reward}}), [this](const Json& reply) {
        if (ActivityTurntableServerData* record = GetTurntableServerData(readInt(reply, "turntableActivityID"))) record->ResetDailyRwdState(reply);
        ShowRewards(reply);
    }, success, fail);
}
// No record is changed here, so ShowRewards alone serves as the step before success.
void ActivityPlayerData::ReqGetTurntableConverRwd(int turntable, int offer, int count, Heard success, Heard fail) {
    Ask(Json::object({{"type", 4374}, {"turntableActivityID", turntable}, {"exchangeTypeIndex", offer}, {"count", count}}), ShowRewards, success, fail);
}
