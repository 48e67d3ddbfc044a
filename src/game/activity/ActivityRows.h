// The rows that several activities share: what is exchanged for what, what each day of a calendar brings, and the rewards of a collection.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Json.h"

struct BaseActivityProcessData {                 // so much of one item, for rewards
    explicit BaseActivityProcessData(const Json& row);
    std::string costItemID;
    int costItemNum = 0;
    int limit = 0;                               // how often; -1: as often as one likes
    std::string name;
    int index = 0, showIndex = 0;
    std::vector<RewardItem> rewardList;
    RewardItem Cost() const { return {RewardType::Item, costItemID, costItemNum}; }
};

struct ConvertActivityData {                     // a shop of them
    explicit ConvertActivityData(const Json& sheet);
    std::string activityID;
    std::vector<BaseActivityProcessData> activityProcessDataList;  // as they are shown
    std::string GetActivityConvertItemID() const { return activityProcessDataList.empty() ? "" : activityProcessDataList.front().costItemID; }
    const BaseActivityProcessData* Find(int index) const;
};

struct BaseSignInActivityProcessData {           // one day
    explicit BaseSignInActivityProcessData(const Json& row);
    int signInDay = 0;                           // from 1
    std::string name;
    int index = 0, showIndex = 0;
    std::vector<RewardItem> rewardList;
};

struct SignInActivityData {
    explicit SignInActivityData(const Json& sheet);
    std::string activityID;
    std::vector<BaseSignInActivityProcessData> signInActivityProcessDataDic;  // as they are shown
    const BaseSignInActivityProcessData* Day(int day) const;
};

struct ReturnActivityData {                      // for who was away for long
    explicit ReturnActivityData(const Json& rows);
    std::vector<BaseSignInActivityProcessData> returnActivityProcessDataDic;
    const std::vector<RewardItem>* GetRewardListWithDay(int day) const;  // null: there is no such day
};

struct AnniversaryBaseData {
    explicit AnniversaryBaseData(const Json& rows);
    std::int64_t activityStartTime = 0, activityEndTime = 0;  // Unix seconds; 0: no bound
};

struct Activity_1_ProgressData {                 // so many of the collected thing bring this
    explicit Activity_1_ProgressData(const Json& row);
    std::string name;
    int progress = 0;
    RewardItem rewardItem;
    int index = 0;
    bool IsFurnitureItem() const;
    bool IsAvatarFrameItem() const;              // or a title
};
struct Activity_1Data {
    explicit Activity_1Data(const Json& rows);
    std::vector<Activity_1_ProgressData> progressDataList;  // taken in this order
};

namespace ActivityTime {
std::int64_t Read(const Json& row, const std::string& key);  // "2023-09-10 23:59:59", as Unix seconds; 0 when it is empty
bool IsBetween(std::int64_t start, std::int64_t end);        // now, both included; 0 is no bound
}
