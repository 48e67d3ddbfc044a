/*
 * Turns the JSON rows of the activity tables into typed lists, sorted once while they are built.
 * Most constructors hand their rows to ReadRows with the member to sort by, and NameOf puts each
 * row's number into its name. The lookups search by index or day rather than by position, and
 * return pointers into those lists, or null. ActivityTime reads time bounds and compares them with
 * the clock, with 0 as an open end.
 */
#include "game/activity/ActivityRows.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// Each "@" gives way to the number: "Day @" with 3 becomes "Day 3".
std::string NameOf(const Json& row, int number) {
    std::string name = readString(row, "name");
    MyStringUtil::ReplaceAll(name, "@", std::to_string(number));
    return name;
}
// "activity_7" is the sheet of 7.
std::string IdOf(const Json& sheet) { return MyStringUtil::Split(readString(sheet, "refId"), '_').at(1); }

// The order of the JSON members doesn't matter, since `place` names the member to sort by. Rows
// with an equal place may end up in either order.
template <class Row, class Place>
std::vector<Row> ReadRows(const Json& rows, Place Row::* place) {
    std::vector<Row> list;
    for (const auto& [key, row] : rows.members()) list.emplace_back(row);
    std::ranges::sort(list, {}, place);
    return list;
}
}  // namespace

std::int64_t ActivityTime::Read(const Json& row, const std::string& key) {
    const std::string text = readString(row, key);
    return text.empty() ? 0 : DateUtils::GetTimeStampFromString(text);
}
// With a start of 0 and an end of 1000, this holds up to and including 1000.
bool ActivityTime::IsBetween(std::int64_t start, std::int64_t end) {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    return (start == 0 || now >= start) && (end == 0 || now <= end);
}

// "7_4#5" costs five of item "7_4"; a cost without "#" throws. The name comes last because it
// needs the amount.
BaseActivityProcessData::BaseActivityProcessData(const Json& row)
    : limit(readInt(row, "limit")), index(readInt(row, "refId")), showIndex(readInt(row, "showIndex")), rewardList(MyJsonUtils::ReadRewardItemList(row, "reward")) {
    const std::vector<std::string> cost = MyStringUtil::Split(readString(row, "cost"), '#');
    costItemID = cost.at(0);
    costItemNum = ParseInt(cost.at(1));
    name = NameOf(row, costItemNum);
}

ConvertActivityData::ConvertActivityData(const Json& sheet)
    : activityID(IdOf(sheet)), activityProcessDataList(ReadRows(sheet["configData"], &BaseActivityProcessData::showIndex)) {}
// index is the row's refId, while the list is sorted by showIndex, so it can't be used as a
// position.
const BaseActivityProcessData* ConvertActivityData::Find(int index) const {
    const auto found = std::ranges::find(activityProcessDataList, index, &BaseActivityProcessData::index);
    return found == activityProcessDataList.end() ? nullptr : &*found;
}

// The name may use signInDay here only because signInDay is declared before it; members are
// initialised in the order of their declaration.
BaseSignInActivityProcessData::BaseSignInActivityProcessData(const Json& row)
    : signInDay(readInt(row, "signInDay")), name(NameOf(row, signInDay)), index(readInt(row, "refId")), showIndex(readInt(row, "showIndex")),
      rewardList(MyJsonUtils::ReadRewardItemList(row, "reward")) {}

SignInActivityData::SignInActivityData(const Json& sheet)
    : activityID(IdOf(sheet)), signInActivityProcessDataDic(ReadRows(sheet["configData"], &BaseSignInActivityProcessData::showIndex)) {}
const BaseSignInActivityProcessData* SignInActivityData::Day(int day) const {
    const auto found = std::ranges::find(signInActivityProcessDataDic, day, &BaseSignInActivityProcessData::signInDay);
    return found == signInActivityProcessDataDic.end() ? nullptr : &*found;
}

ReturnActivityData::ReturnActivityData(const Json& rows) : returnActivityProcessDataDic(ReadRows(rows, &BaseSignInActivityProcessData::showIndex)) {}
// The pointer leads into this table's own list. An unknown day is logged, and the caller has to
// deal with null.
const std::vector<RewardItem>* ReturnActivityData::GetRewardListWithDay(int day) const {
    const auto found = std::ranges::find(returnActivityProcessDataDic, day, &BaseSignInActivityProcessData::signInDay);
    if (found != returnActivityProcessDataDic.end()) return &found->rewardList;
    Log::Warning("找不到正在查找的回归奖励！id:" + std::to_string(day));
    return nullptr;
}

// Only the row with key "1" is read.
AnniversaryBaseData::AnniversaryBaseData(const Json& rows)
    : activityStartTime(ActivityTime::Read(rows["1"], "activityStartTime")), activityEndTime(ActivityTime::Read(rows["1"], "activityEndTime")) {}

Activity_1_ProgressData::Activity_1_ProgressData(const Json& row)
    : progress(readInt(row, "progress")), rewardItem(readString(row, "reward")), index(readInt(row, "refId")) {
    // Set in the body because name is declared before progress, which would not have its value yet
    // in the initialiser list.
    name = NameOf(row, progress);
    // A reward of another type is reported, but the row stays in the list.
    if (rewardItem.rewardType != RewardType::Item) Log::Error("活动奖励配置有问题，该奖励不为道具奖励！ job:" + row.dump());
}
// A reward whose item can't be found counts as no furniture.
bool Activity_1_ProgressData::IsFurnitureItem() const {
    const Item* item = rewardItem.GetRwdItem();
    return item && item->itemType == ItemType::Furniture;
}
bool Activity_1_ProgressData::IsAvatarFrameItem() const {
    const Item* item = rewardItem.GetRwdItem();
    return item && (item->itemType == ItemType::AvatarFrame || item->itemType == ItemType::PlayerTitle);
}
// Sorted by index, so the last row is the final goal of the collection.
Activity_1Data::Activity_1Data(const Json& rows) : progressDataList(ReadRows(rows, &Activity_1_ProgressData::index)) {}
