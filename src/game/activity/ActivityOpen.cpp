// Which activities are open now, and which of them want the player's attention.
#include <algorithm>
#include <cstdlib>
#include <set>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "engine/Template.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/collect/CommonRewardPoolLoader.h"
#include "game/messages/MessageManager.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "game/services/OthersPlayerData.h"
#include "game/social/SocialPlayerData.h"
#include "lib/Log.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/GameSDKManager.h"

using enum ActivityGroupTypeEnum;
using enum ActivityTypeEnum;

namespace {
// AddNewRD saves under this key and InitLocalData reads it. With another key the looks saved so
// far would no longer be found, and the dots would come back.
constexpr const char* SaveLocalKey = "Save_Local_ActivityNeedShowRDList";
bool IsGuideOpen() { return Data<NewGuidePlayerData>().IsActivityOpen(); }

// Two buttons depend on the channel: "2_1" needs IOS or Android_Taptap, and "6_1" is left out
// where IsHWChannel holds. Any other key passes.
bool HasItsPlatform(const ActivityType_3& way) {
    if (way.btnKey == "2_1") return GameSDKManager::IsSDKChannel(SDKChannel::IOS) || GameSDKManager::IsSDKChannel(SDKChannel::Android_Taptap);
    return way.btnKey != "6_1" || !GameSDKManager::IsHWChannel(GameSDKManager::curSDKChannel);
}
// False when the content is missing or of another type, so isKnown gets only a content that
// exists.
template <class Content, class IsKnown>
bool Names(const ActivityData& activity, const IsKnown& isKnown) {
    const auto* content = activity.Content<Content>();
    return content && isKnown(*content);
}
}  // namespace

bool ActivityLoader::IsActivityOnTime(const ActivityData& activity) {
    // For these two types the start is taken as 0, which means no bound: they count as on time
    // even before their start, and only the end closes them.
    const bool hasStart = activity.activityType != Type_16 && activity.activityType != Type_30;
    return ActivityTime::IsBetween(hasStart ? activity.activityStartTime : 0, activity.activityEndTime);
}

// Finds the smallest start that still lies ahead, over all groups; 0 stands for "none so far".
// With now at 1000 and starts of 900, 1500 and 1200, the first is skipped, 1500 is taken, and 1200
// then replaces it.
std::int64_t ActivityLoader::GetNextStart() const {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    std::int64_t next = 0;
    for (const auto& [group, rows] : activityDataList)
        for (const auto& row : rows)
            if (row->activityStartTime > now && (next == 0 || row->activityStartTime < next)) next = row->activityStartTime;
    return next;
}
std::string ActivityData::Page() const { return "Activity/ActivityPageType/ActivityPageType_" + std::to_string(static_cast<int>(activityType)); }
std::string ActivityData::View() const {
    // The inner brackets are needed: begin and the number must become a std::string first, since
    // two plain character pointers cannot be added.
    const auto path = [](const char* begin, int number) { return "Activity/" + (begin + std::to_string(number)); };
    // Content gives null for another type's content, so the first match decides. The number comes
    // from the content, not from the activity's type: a vote with voteActivityType 3 gives
    // "Activity/ActivityVote/ActivityVoteType_3".
    if (const auto* game = Content<ActivityType_16>()) return path("ActivityMiniGame/ActivityMiniGame_", static_cast<int>(game->activityMiniGameEnum));
    if (const auto* vote = Content<ActivityType_17>()) return path("ActivityVote/ActivityVoteType_", vote->voteActivityType);
    if (const auto* wheel = Content<ActivityType_18>()) return path("ActivityTurntable/ActivityTurntableType_", wheel->turntableActivityType);
    if (const auto* levels = Content<ActivityType_21>()) return path("ActivityLevel/ActivityLevelType_", levels->levelActivityType);
    if (const auto* line = Content<ActivityType_26>()) return path("ActivitySpecialLine/ActivitySpecialLineType_", line->specialLineActivityType);
    return "";
}
// Both templates must exist when View names one. A row that has only its page counts as having
// none.
bool ActivityData::HasPage() const { return Templates::Exists(Page()) && (View().empty() || Templates::Exists(View())); }
// Some types carry what they show in their own content, others only name a record by id, which
// must then be in the sheets or among the reward pools. A type not listed here passes, so a new
// type that names a record needs its own case.
bool ActivityLoader::HasContent(const ActivityData& activity) const {
    switch (activity.activityType) {
        case Type_3: case Type_12: case Type_20: return activity.content != nullptr;
        case Type_5: return Names<ActivityType_5>(activity, [this](const auto& shop) { return GetConvertActivityData(shop.activityID) != nullptr; });
        case Type_7: return Names<ActivityType_7>(activity, [this](const auto& calendar) { return GetSignInActivityData(calendar.activityID) != nullptr; });
        case Type_16: return Names<ActivityType_16>(activity, [this](const auto& game) { return allActivityMiniGameDic.contains(game.miniGameActivityID); });
        case Type_17: return Names<ActivityType_17>(activity, [this](const auto& vote) { return allVoteActicityDataDic.contains(vote.voteActivityID); });
        case Type_18: return Names<ActivityType_18>(activity, [this](const auto& wheel) { return allTurntableActivityDataDic.contains(wheel.turntableActivityID); });
        case Type_21: return Names<ActivityType_21>(activity, [this](const auto& level) { return allLevelActivityDataDic.contains(level.levelActivityID); });
        case Type_22: return Names<ActivityType_22>(activity, [this](const auto& line) { return allLineActivityDataDic.contains(line.activityID); });
        case Type_25: return Names<ActivityType_25>(activity, [](const auto& game) { return Table<CommonRewardPoolLoader>().FindPool(game.rewardPoolID) != nullptr; });
        case Type_26: return Names<ActivityType_26>(activity, [this](const auto& line) { return allSpecialLineActivityDataDic.contains(line.specialLineActivityID); });
        case Type_30: return Names<ActivityType_30>(activity, [](const auto& quiz) { return Table<CommonRewardPoolLoader>().FindPool(quiz.rewardPoolID) != nullptr; });
        default: return true;
    }
}
// Works in three steps: types that depend on the player alone, then time and content for all
// others, then what single types ask for besides.
bool ActivityLoader::CheckActivityActive(const ActivityData& activity) const {
    const auto& player = Data<ActivityPlayerData>();
    // These two return at once, so neither the times in their row nor HasContent have a say.
    switch (activity.activityType) {
        case Type_12: return player.CheckReturnActivityOpen();
        case Type_23: return Is23Unlock();
        default: break;
    }
    // Must come before the switch below, which uses the contents without a null check. For Type_5
    // and Type_7 HasContent has confirmed the content's type; for Type_3 only that there is one,
    // so Make must build an ActivityType_3 for it.
    if (!IsActivityOnTime(activity) || !HasContent(activity)) return false;
    switch (activity.activityType) {
        case Type_3: return HasItsPlatform(*activity.Content<ActivityType_3>());
        // Being in the table is not enough for shops and calendars: the player's data must have an
        // entry for them too.
        case Type_5: return player.GetActivityServerData(activity.Content<ActivityType_5>()->activityID);
        case Type_7: return player.GetSignInActivityServerData(activity.Content<ActivityType_7>()->activityID);
        case Type_8: case Type_9: case Type_10: return IsGuideOpen();
        default: return true;
    }
}
bool ActivityLoader::CheckActivityActive(const std::string& id, ActivityGroupTypeEnum group) const {
    const ActivityData* activity = GetActivityData(id, group);
    return activity && CheckActivityActive(*activity);
}
// A group without a setting stays closed.
bool ActivityLoader::CheckActivityBtnOpen(ActivityGroupTypeEnum group) const {
    const auto setting = activityGroupSettingDic.find(group);
    return setting != activityGroupSettingDic.end() && setting->second.CheckBtnOpen();
}
// The times are those of the base data, not of the single rows; without base data the anniversary
// is closed.
bool ActivityLoader::CheckAnniversaryActivityOpen() const {
    return anniversaryBaseData && ActivityTime::IsBetween(anniversaryBaseData->activityStartTime, anniversaryBaseData->activityEndTime);
}
bool ActivityLoader::Is23Unlock() {
    // While IsGuideOpen holds, neither level nor rewards matter. Afterwards level 7 is enough as
    // long as a social reward is left to take; at level 6, or with all of them taken, it is
    // locked.
    return IsGuideOpen() || (Data<HotelLevelPlayerData>().currentLevel >= Act23_hotellv && !Data<SocialPlayerData>().IsReceiveAllSocialRwd());
}

// The pointers belong to the loader and last until the group is loaded again.
std::vector<const ActivityData*> ActivityLoader::GetAllActivity_Advertisement(ActivityGroupTypeEnum group) {
    std::vector<const ActivityData*> ways;
    for (const auto& activity : GetActivityDataList(group))
        if (activity->activityType == Type_3 && CheckActivityActive(*activity)) ways.push_back(activity.get());
    return ways;
}

std::vector<const SpecialLineActivityData*> ActivityLoader::GetAllActiveSpecialItem() {
    std::vector<const SpecialLineActivityData*> lines;
    std::set<std::string> known;                 // an id of an earlier group counts
    // The order decides between groups: where two have a row with the same id, the earlier group's
    // row is the one that is looked at.
    for (const ActivityGroupTypeEnum group : {Normal, SubActivity, Anniversary})
        for (const auto& activity : GetActivityDataList(group)) {
            const auto* content = activity->Content<ActivityType_26>();
            // The insertion must stay first in the condition. It notes the id even if the row is
            // then skipped for its content or its time, so a later group cannot bring that id in
            // again.
            if (!known.insert(activity->activityID).second || !content || !IsActivityOnTime(*activity)) continue;
            const auto line = allSpecialLineActivityDataDic.find(content->specialLineActivityID);
            // An activity that names an unknown line is left out with a warning, and the others
            // still count. A known line must also say itself that it is collecting now.
            if (line == allSpecialLineActivityDataDic.end()) Log::Warning("找不到指定的特殊线性活动！");
            else if (line->second.CheckItemCollectActive()) lines.push_back(&line->second);
        }
    return lines;
}

// --- red dots ---

// Somebody invited the player, who has the points by now.
static bool HasInvitationGift() {
    // The dot needs all four: the guide open, an invitation code above 0, the task not yet
    // submitted, and enough points. With Act23_source at 1500, 1499 points do not suffice.
    return IsGuideOpen() && Data<SocialPlayerData>().invitationCode > 0 && !Data<OthersPlayerData>().isSubmitInviteTask && Data<NewGuidePlayerData>().processPoint >= ActivityLoader::Act23_source;
}
// Type_1 and Type_23 are answered by CheckSpecialRD itself, Type_5 and Type_7 by their content. A
// content's own check is not asked for any type missing here.
bool ActivityData::NeedCheckSpecialRD() const { return activityType == Type_1 || activityType == Type_5 || activityType == Type_7 || activityType == Type_23; }
bool ActivityData::CheckSpecialRD() const {
    const bool hasGuests = Data<SocialPlayerData>().HasSocialRwd();  // friends have come for whom there is a reward
    if (activityType == Type_1) return hasGuests;
    // The level limits only the reward for guests; a waiting invitation gift shows the dot at any
    // level.
    if (activityType == Type_23) return HasInvitationGift() || (hasGuests && Data<HotelLevelPlayerData>().currentLevel >= ActivityLoader::Act23_hotellv);
    return content && NeedCheckSpecialRD() && content->CheckSpecialRD();
}

void ActivityLoader::OnClear() {                 // the next player has looked at others
    hasReadRDList.clear();
    // Makes InitLocalData read again. Were the flag left set, the saved looks would be ignored,
    // and the next AddNewRD would overwrite them with a list of one.
    isInit = false;
}
void ActivityLoader::InitLocalData() {
    // Reads the save on the first call only, and later calls return here. Whatever uses
    // hasReadRDList has to call this first.
    if (std::exchange(isInit, true)) return;
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalKey).value_or(Json());
    // Two arrays run side by side: the time at place i belongs to the id at place i. Times are
    // saved as text, and atoll turns unreadable text into 0, a look long ago: a Daily dot then
    // shows again, a Once dot does not.
    for (std::size_t i = 0; i < saved["hasReadRDList"].size(); ++i)
        hasReadRDList[saved["hasReadRDList"][i].str()] = std::atoll(saved["hasReadRDTimeList"][i].str().c_str());
}
// For Once any earlier look is enough; for Daily it must have been today, so a look from yesterday
// lets the dot return.
bool ActivityLoader::CheckNeedShowUnreadRD(const ActivityData& activity) {
    InitLocalData();
    const auto seen = hasReadRDList.find(activity.activityID);
    switch (activity.needShowRD) {
        case ActivityData::Dot::Once: return seen == hasReadRDList.end();
        case ActivityData::Dot::Daily: return seen == hasReadRDList.end() || !DateUtils::IsToday(seen->second);
        default: return false;
    }
}
void ActivityLoader::AddNewRD(const std::string& id) {
    // The save below writes the whole map, so the earlier looks have to be in it first, or they
    // would be lost.
    InitLocalData();
    hasReadRDList[id] = DateUtils::GetNowTimeUnix();
    Json ids = Json::array(), times = Json::array();
    for (const auto& [activity, time] : hasReadRDList) {
        ids.push(activity);
        times.push(std::to_string(time));
    }
    PlayerPrefabsUtil::SavePlayerData(SaveLocalKey, Json::object({{"hasReadRDList", ids}, {"hasReadRDTimeList", times}}).dump());
    // Comes after the map is updated, so the group's dot goes out at once if this tab was the last
    // to want it.
    CheckActivityState();
}

// Anniversary is not refreshed here: the overload below sets RD_15 for every group but
// SubActivity, and so would write over the dot of Normal.
void ActivityLoader::CheckActivityState() {
    CheckActivityState(Normal);
    CheckActivityState(SubActivity);
}
void ActivityLoader::CheckActivityState(ActivityGroupTypeEnum group) {
    const bool wanted = std::ranges::any_of(GetActivityDataList(group), [this](const auto& activity) {
        // One tab is enough. A tab without a page is passed over first, as the player could not
        // open it to make the dot go away.
        return activity->HasPage() && CheckActivityActive(*activity) && (CheckNeedShowUnreadRD(*activity) || activity->CheckSpecialRD());
    });
    const RD_35 sub;
    const RD_15 normal;
    // The cast gives both branches one type, so that the reference binds to one of the two objects
    // above without a copy.
    const RedDotClientMessage& dot = group == SubActivity ? static_cast<const RedDotClientMessage&>(sub) : normal;
    // Is also called with false, which is how a dot goes out again.
    MessageManager::GetInstance().Set(dot, wanted);
}
