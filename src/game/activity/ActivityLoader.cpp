/*
 * Reads the activity tables into memory and answers look-ups on them. A table is taken in two
 * parts: ActivitySheets sorts its sheets into dictionaries by the beginning of their names, and
 * LoadRows turns "activityPage" into rows of one group, sorted by showIndex. The main table fills
 * the groups Normal and SubActivity, while the anniversary table fills Anniversary and merges its
 * sheets into the same ActivityLoader, which must exist by then. Where both bring a record with
 * the same numeric id, the one loaded first stays. Look-ups hand out pointers into these
 * containers, so none may be kept across a reload.
 */
#include "game/activity/ActivityLoader.h"

#include <algorithm>
#include <limits>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/tables/ContentCheck.h"
#include "data/ResManager.h"
#include "engine/Files.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "lib/Log.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;
using enum ActivityGroupTypeEnum;

namespace {
template <class T>
const T* FindIn(const std::map<std::string, T>& map, const std::string& id) {
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}
// The sort is not stable: rows with an equal showIndex may come out in either order.
void Sort(ActivityLoader::Rows& rows) { std::ranges::sort(rows, {}, [](const auto& row) { return row->showIndex; }); }

// Of two with one id the first stays.
template <class T>
void AddNew(std::map<int, T>& map, int id, T row, const char* twice) {
    // try_emplace leaves the row alone when the id is taken, so the second one is dropped here and
    // only the log tells of it.
    if (!map.try_emplace(id, std::move(row)).second) Log::Error(twice + std::to_string(id));
}
constexpr const char *sameGame = "存在两个相同的小游戏ID！ activityminiGameID:", *sameVote = "存在两个相同的投票活动ID！ voteActivityID:",
                     *sameTurntable = "存在两个相同的转盘活动ID！ turntableActivityID:", *sameLevel = "存在两个相同的关卡活动ID！ levelActivityID:",
                     *sameLine = "存在两个相同的线性活动ID！ lineActivityID:", *sameSpecialLine = "存在两个相同的特殊线性活动ID！ lineActivityID:";

// The pointer to member says which field holds the id, so that one function serves all the record
// types with numeric ids.
template <class T>
void ReadAll(std::map<int, T>& map, const Json& rows, int T::* id, const char* twice) {
    for (const auto& [key, row] : rows.members()) {
        T data(row);
        // The number is read before the row is moved from, as the order in which arguments are
        // evaluated is unspecified.
        const int number = data.*id;
        AddNew(map, number, std::move(data), twice);
    }
}
template <class T>
void AddAll(std::map<int, T>& map, std::map<int, T> later, const char* twice) {
    for (auto& [id, row] : later) AddNew(map, id, std::move(row), twice);
}
// A table that lacks the sheet leaves null here, and then what an earlier table brought stays.
template <class T>
void Replace(std::unique_ptr<T>& one, std::unique_ptr<T> later) {
    if (later) one = std::move(later);
}
}  // namespace

// Members are initialised in the order of their declaration, not of this list. Make needs
// activityType, so that field must stay declared above content.
ActivityData::ActivityData(const Json& row)
    : activityID(readString(row, "refId")), title(readString(row, "title")), btnName(readString(row, "btnName")), contentBGIndex(readString(row, "contentBGIndex")),
      contentBGSpineIndex(readString(row, "contentBGSpineIndex")), showIndex(readInt(row, "showIndex")), activityType(MyJsonUtils::ReadEnum<ActivityTypeEnum>(row, "type")),
      content(BaseActivityTypeData::Make(activityType, row["content"])), activityStartTime(ActivityTime::Read(row, "activityStartTime")),
      activityEndTime(ActivityTime::Read(row, "activityEndTime")), needShowRD(MyJsonUtils::ReadEnum<Dot>(row, "needShowRD")),
      activityGroup(MyJsonUtils::ReadEnum<ActivityGroupTypeEnum>(row, "activityGroup")) {
    if (title.empty()) title = "无标题";
    if (row["tip"].isObject()) activityTip = std::make_unique<CommonTip>(row["tip"]);
}

ActivityGroupSetting::ActivityGroupSetting(const Json& row)
    : btnOpenTime(ActivityTime::Read(row, "btnOpenTime")), btnEndTime(ActivityTime::Read(row, "btnEndTime")),
      activityGroupTypeEnum(MyJsonUtils::ReadEnum<ActivityGroupTypeEnum>(row, "activityGroup")) {}

// --- the sheets ---

ActivitySheets::ActivitySheets(const Json& data) {
    // The exact name "activity_1" must be tested before the prefix "activity_", or it would be
    // read as a shop; "activity_12" does go on to the shops. "activityPage" fits no branch and is
    // left to LoadRows.
    for (const auto& [key, sheet] : data.members()) {
        // Not every sheet keeps its rows under "configData": mini games, votes and turntables are
        // read from the sheet itself, and shops and calendars get the whole sheet.
        const Json& rows = sheet["configData"];
        if (key == "activity_1") activity_1Data = std::make_unique<Activity_1Data>(rows);
        else if (key.starts_with("activity_")) {
            ConvertActivityData shop(sheet);
            // Unlike the records with numeric ids, a later shop with the same id replaces the
            // earlier one, and nothing is logged. Calendars do the same.
            convertActivityDataDic.insert_or_assign(shop.activityID, std::move(shop));
        } else if (key.starts_with("signInActivity_")) {
            SignInActivityData calendar(sheet);
            signInActivityDataDic.insert_or_assign(calendar.activityID, std::move(calendar));
        } else if (key.starts_with("returnActive")) returnActivityData = std::make_unique<ReturnActivityData>(rows);
        else if (key.starts_with("baseData")) anniversaryBaseData = std::make_unique<AnniversaryBaseData>(rows);
        else if (key.starts_with("miniGameActivity")) ReadAll(allActivityMiniGameDic, sheet, &BaseMiniGameActivityData::activityminiGameID, sameGame);
        else if (key.starts_with("voteActivity")) ReadAll(allVoteActicityDataDic, sheet, &VoteActivityData::voteActivityID, sameVote);
        else if (key.starts_with("turntableActivity")) ReadAll(allTurntableActivityDataDic, sheet, &TurntableActivityData::turntableActivityID, sameTurntable);
        else if (key.starts_with("levelActivity")) ReadAll(allLevelActivityDataDic, rows, &LevelActivityData::levelActivityID, sameLevel);
        else if (key.starts_with("lineActivity")) ReadAll(allLineActivityDataDic, rows, &LineActivityData::lineActivityID, sameLine);
        else if (key.starts_with("specialLineActivity")) ReadAll(allSpecialLineActivityDataDic, rows, &SpecialLineActivityData::specialLineActivityID, sameSpecialLine);
        else if (key.starts_with("activitySetting")) {
            // A further settings sheet in the same table replaces the former as a whole. Within
            // one sheet the first setting of a group stays.
            activityGroupSettingDic.clear();
            for (const auto& [id, row] : sheet.members()) {
                const ActivityGroupSetting setting(row);
                if (!activityGroupSettingDic.emplace(setting.activityGroupTypeEnum, setting).second)
                    Log::Error("存在两个相同的分组设置数据！ activityGroupTypeEnum:" + std::to_string(static_cast<int>(setting.activityGroupTypeEnum)));
            }
        }
    }
}

void ActivitySheets::Add(ActivitySheets later) {
    // The settings change hands as a whole: a later table with a setting for just one group
    // removes those of the others, and a table with none changes nothing.
    if (!later.activityGroupSettingDic.empty()) activityGroupSettingDic = std::move(later.activityGroupSettingDic);
    Replace(activity_1Data, std::move(later.activity_1Data));
    Replace(returnActivityData, std::move(later.returnActivityData));
    Replace(anniversaryBaseData, std::move(later.anniversaryBaseData));
    for (auto& [id, shop] : later.convertActivityDataDic) convertActivityDataDic.insert_or_assign(id, std::move(shop));
    for (auto& [id, calendar] : later.signInActivityDataDic) signInActivityDataDic.insert_or_assign(id, std::move(calendar));
    AddAll(allActivityMiniGameDic, std::move(later.allActivityMiniGameDic), sameGame);
    AddAll(allVoteActicityDataDic, std::move(later.allVoteActicityDataDic), sameVote);
    AddAll(allTurntableActivityDataDic, std::move(later.allTurntableActivityDataDic), sameTurntable);
    AddAll(allLevelActivityDataDic, std::move(later.allLevelActivityDataDic), sameLevel);
    AddAll(allLineActivityDataDic, std::move(later.allLineActivityDataDic), sameLine);
    AddAll(allSpecialLineActivityDataDic, std::move(later.allSpecialLineActivityDataDic), sameSpecialLine);
}

// Reads the whole page and keeps the rows of one group. A row whose group is not asked for is
// dropped, such as an Anniversary row in the main table.
void ActivityLoader::LoadRows(const Json& data, ActivityGroupTypeEnum group) {
    Rows rows;
    for (const auto& [key, row] : data["activityPage"].members()) {
        auto activity = std::make_unique<ActivityData>(row);
        if (activity->activityGroup == group) rows.push_back(std::move(activity));
    }
    Sort(rows);
    // The old rows of the group are destroyed here, and with them whatever pointers
    // GetActivityData gave out for it.
    activityDataList[group] = std::move(rows);
}
void ActivityLoader::LoadGameObjectData(const Json& data) {
    Add(ActivitySheets(data));
    for (const ActivityGroupTypeEnum group : {Normal, SubActivity}) LoadRows(data, group);
}
void ActivityLoader::LoadAnniversaryActivityData(const Json& data) {
    ActivitySheets sheets(data);                 // a damaged table leaves nothing of itself behind
    // The group's list is replaced only after its last row has been read, and the sheets are added
    // after that. An exception while reading therefore leaves both as they were.
    LoadRows(data, Anniversary);
    Add(std::move(sheets));
}
// Keeps nothing itself. Without an ActivityLoader the table is ignored.
void AnniversaryActivityLoader::LoadGameObjectData(const Json& data) {
    if (auto* activities = FindTable<ActivityLoader>()) activities->LoadAnniversaryActivityData(data);
}

// --- look-ups ---

const ActivityData* ActivityLoader::GetActivityData(const std::string& id, ActivityGroupTypeEnum group) const {
    const auto rows = activityDataList.find(group);
    if (rows == activityDataList.end()) return nullptr;
    // An id is unique only within its group, hence the group in the call. Should two rows share
    // one, the first in display order is found.
    const auto found = std::ranges::find(rows->second, id, [](const auto& row) { return row->activityID; });
    return found == rows->second.end() ? nullptr : found->get();
}

// When the first days' event has ended, the handbook that stays from it moves behind what still runs.
const ActivityLoader::Rows& ActivityLoader::GetActivityDataList(ActivityGroupTypeEnum group) {
    // Makes an empty list for a group that has not been loaded, so there is always something to
    // refer to; this is why the method is not const.
    Rows& rows = activityDataList[group];
    auto* guide = FindData<NewGuidePlayerData>();
    if (!guide || !guide->NeedReSetActivityData()) return rows;
    const ActivityData* next = GetActivityData("12", group);
    // With "12" at showIndex 40 the row of Type_11 gets 39 and stands just before it; without "12"
    // it goes to the very end. Repeated calls give the same result.
    for (const auto& row : rows)
        if (row->activityType == ActivityTypeEnum::Type_11) row->showIndex = next ? next->showIndex - 1 : std::numeric_limits<int>::max();
    // This moves the pointers within the vector, so nobody may call the method for a group while
    // walking over that group's list. The rows themselves keep their addresses.
    Sort(rows);
    return rows;
}
// The ids come in display order, whether or not the activities are open now.
std::vector<std::string> ActivityLoader::GetAllActivityId_Type(const std::vector<ActivityTypeEnum>& types, ActivityGroupTypeEnum group) const {
    std::vector<std::string> ids;
    if (const auto rows = activityDataList.find(group); rows != activityDataList.end())
        for (const auto& row : rows->second)
            if (std::ranges::count(types, row->activityType)) ids.push_back(row->activityID);
    return ids;
}
const ConvertActivityData* ActivityLoader::GetConvertActivityData(const std::string& shop) const { return FindIn(convertActivityDataDic, shop); }
const SignInActivityData* ActivityLoader::GetSignInActivityData(const std::string& id) const { return FindIn(signInActivityDataDic, id); }
// Takes the first row of Type_12 in display order. Whether it is open is for CheckActivityActive
// to say.
const ActivityData* ActivityLoader::GetReturnActivity(ActivityGroupTypeEnum group) const {
    const std::vector<std::string> ids = GetAllActivityId_Type({ActivityTypeEnum::Type_12}, group);
    return ids.empty() ? nullptr : GetActivityData(ids.front(), group);
}
