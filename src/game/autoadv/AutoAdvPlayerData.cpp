/*
 * Keeps the teams that are out, by city, and the count of each exchanged offer, and sends the
 * requests that change them. ToRead rebuilds this state from a snapshot; later changes pass
 * through Req, which applies them only when the server answers with state 1. Team ends are derived
 * from the loader's table, so that has to be loaded before teams are read. The day's remaining
 * sendings, the cats' duty states and the red dot are worked out from the same map of teams.
 */
#include "game/autoadv/AutoAdvPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/SceneManager.h"
#include "game/building/IndoorManager.h"
#include "game/cats/CatStates.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"

namespace {
enum Request { Start = 1901, End = 1902, Stop = 1903, Exchange = 1920 };

// Why the server said no.
std::string Reason(Request request, int state) {
    // Keyed by request and state together, since the same number means different things: -2 is a
    // city already taken for Start, but an ended activity for Exchange. A pair that isn't listed
    // falls to the request's general text below.
    const std::map<std::pair<Request, int>, const char*> reasons = {
        {{Start, -5}, "派出探险队失败：小鱼干不足"}, {{Start, -4}, "派出探险队失败：今日探险队伍已达上限"}, {{Start, -3}, "派出探险队失败：外出探险队伍已达上限"}, {{Start, -2}, "派出探险队失败：该城市已有探险队"},
        {{End, -3}, "召回队伍出现错误：未到可召回时间"}, {{End, -2}, "召回队伍出现错误：队伍不存在"},
        {{Stop, -4}, "中止探险失败，探险队已返回"}, {{Stop, -2}, "中止探险出现错误：队伍不存在"},
        {{Exchange, -5}, "兑换失败：兑换所需物品不足"}, {{Exchange, -4}, "兑换失败：兑换次数已达上限"}, {{Exchange, -3}, "兑换失败：目标奖励不存在"}, {{Exchange, -2}, "兑换失败：兑换活动已结束"}};
    if (const auto found = reasons.find({request, state}); found != reasons.end()) return found->second;
    return request == Start ? "派出探险队失败" : request == End ? "召回队伍出现错误" : request == Stop ? "中止探险出现错误" : "兑换失败";
}
// Any state other than 1 leaves teams and counts as they were and shows a line with the reason.
void Req(const Owner& module, Request request, Json fields, ReplyChange change, const Owner& owner, ReplyCall success, ReplyCall fail) {
    fields.set("type", static_cast<int>(request));
    ReqForModule(module, fields, [request, change = std::move(change)](const Json& reply, int state) {
        if (state == 1) change(reply, state);
        else SceneManager::ShowCommonLineTip(Reason(request, state));
    }, owner, std::move(success), std::move(fail));
}
}  // namespace

std::int64_t AutoAdvTeamInfo::GetTeamLeftTime() const { return TeamEndTime - DateUtils::GetNowTimeUnix(); }

void AutoAdvPlayerData::InitData() {
    TellCatsAtWork(PlayerDataKind::AutoAdv, [this](CatStates& states) {
        for (const auto& [city, team] : AllAutoAdvTeams)
            for (const int cat : team.TeamMembers) states[cat] = CatState::DutyType_Adventure;
    });
}

void AutoAdvPlayerData::ToRead(const Json& snapshot) {
    const Json& mine = snapshot["autoAdvPlayerData"];
    // Emptied first because a reconnect reads through here too, and teams that have since ended
    // would otherwise stay.
    AllAutoAdvTeams.clear();
    exchangeTimes.clear();
    exchangeActivityId.clear();
    finishedTeamCount = mine["finishedTeamCount"].i32();
    MyJsonUtils::EachRecord(mine["teamList"], [this](const Json& team) {
        Add(team["city"].str(), MyJsonUtils::readLong(team, "startAdvTime"), MyStringUtil::SplitString2Int(team["memberList"].str(), '#'));
    });
    MyJsonUtils::EachRecord(mine["exchangeActivityIds"], [this](const Json& activity) {
        exchangeActivityId = activity["id"].str();       // the last one runs
        for (const Json& taken : activity["rewards"]) {
            // An entry such as a7#2 means that offer a7 was taken twice; at() throws if the second
            // part is missing.
            const std::vector<std::string> parts = MyStringUtil::Split(taken.str(), '#');
            exchangeTimes[parts.at(0)] = MyJsonUtils::ParseInt(parts.at(1));
        }
    });
}
// The end is start plus the table's time_s: a start of 1000 and a time_s of 3600 give 4600. A team
// already under this city is replaced.
void AutoAdvPlayerData::Add(const std::string& cityId, std::int64_t start, std::vector<int> cats) { AllAutoAdvTeams[cityId] = {cityId, start, start + Table<AutoAdvLoader>().Team().time_s, std::move(cats)}; }

const AutoAdvTeamInfo* AutoAdvPlayerData::GetTeamInfo(const std::string& cityId) const {
    const auto found = AllAutoAdvTeams.find(cityId);
    return found == AllAutoAdvTeams.end() ? nullptr : &found->second;
}
bool AutoAdvPlayerData::AdvTeamsContainsCat(int catId) const {
    return std::ranges::any_of(AllAutoAdvTeams, [catId](const auto& team) { return std::ranges::find(team.second.TeamMembers, catId) != team.second.TeamMembers.end(); });
}
int AutoAdvPlayerData::GetLeftCount() const {
    // One team sent today and still out, and one finished, leave 3 - 1 - 1 = 1. Teams out since an
    // earlier day don't count, and the clamp keeps the result from falling below 0.
    const auto ofToday = std::ranges::count_if(AllAutoAdvTeams, [](const auto& team) { return DateUtils::IsToday(team.second.TeamStartTime); });
    return std::clamp(TeamMaxCount_Day - static_cast<int>(ofToday) - finishedTeamCount, 0, TeamMaxCount_Day);
}

void AutoAdvPlayerData::Req_AdvStart(const std::string& cityId, const std::vector<int>& cats, const Owner& owner, ReplyCall success, ReplyCall fail) {
    std::string members;
    for (const int cat : cats) members += (members.empty() ? "" : "#") + std::to_string(cat);
    // The cats are captured by value because the reply comes later, when the caller's list may
    // have changed.
    const auto started = [this, cats](const Json& reply, int) {
        Add(reply["city"].str(), MyJsonUtils::readLong(reply, "startAdvTime"), cats);
        IndoorManager::RefreshRoomCats();                // they have left the hall
        IndoorManager::RefreshSpawn();
    };
    Req(this, Start, Json::object({{"city", cityId}, {"teamType", Table<AutoAdvLoader>().Team().refId}, {"memberList", members}}), started, owner, std::move(success), std::move(fail));
}
void AutoAdvPlayerData::Req_AdvEnd(const std::string& cityId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const AutoAdvTeamInfo* team = GetTeamInfo(cityId);
    // Looks the team up again instead of keeping the pointer from above: a snapshot read in
    // between empties the map and would leave it dangling.
    const auto ended = [this, cityId](const Json&, int) {
        // Has to come before the erase. A team sent today moves from the map to the count, so
        // GetLeftCount stays the same; an older one was not counted against today and isn't added.
        if (const AutoAdvTeamInfo* old = GetTeamInfo(cityId); old && DateUtils::IsToday(old->TeamStartTime)) ++finishedTeamCount;
        AllAutoAdvTeams.erase(cityId);
    };
    Req(this, End, Json::object({{"city", cityId}, {"atkValue", team ? Table<AutoAdvLoader>().GetTotleValue(team->TeamMembers, cityId) : 0}}), ended, owner, std::move(success), std::move(fail));
}
void AutoAdvPlayerData::Req_AdvStop(const std::string& cityId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    // finishedTeamCount is left alone, so recalling a team sent today gives that sending back.
    Req(this, Stop, Json::object({{"city", cityId}}), [this, cityId](const Json&, int) { AllAutoAdvTeams.erase(cityId); }, owner, std::move(success), std::move(fail));
}

void AutoAdvPlayerData::Req_ExchangeGift(const std::string& activityId, const std::string& rewardId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto bought = [this, rewardId](const Json& reply, int) {
        exchangeTimes[rewardId] = reply["buyCount"].i32();
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply, "rwdData"));
    };
    Req(this, Exchange, Json::object({{"activityId", activityId}, {"rewardId", rewardId}}), bought, owner, std::move(success), std::move(fail));
}
int AutoAdvPlayerData::GetExchangeTimes(const std::string& offer) const {
    const auto found = exchangeTimes.find(offer);
    return found == exchangeTimes.end() ? 0 : found->second;
}

void AutoAdvPlayerData::CheckRD() const {
    MessageManager& messages = MessageManager::GetInstance();
    messages.RemoveRedDotMessageKey(RD_20());
    // The earliest end decides: 0 if that team is already back, otherwise its end time. Sendings
    // left are looked at only while no team is out.
    const auto next = std::ranges::min_element(AllAutoAdvTeams, {}, [](const auto& team) { return team.second.TeamEndTime; });
    if (next != AllAutoAdvTeams.end()) messages.AddRedDotMessageKey(RD_20(), next->second.CanEnd() ? 0 : next->second.TeamEndTime);
    else if (GetLeftCount() > 0) messages.AddRedDotMessageKey(RD_20(), 0);
}
