// What an activity of each type has besides what all have: the "content" of its row. The number of the type is that of its page.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Json.h"

enum class ActivityTypeEnum : int {
    Type_1 = 1, Type_2, Type_3, Type_4, Type_5, Type_6, Type_7, Type_8, Type_9, Type_10, Type_11, Type_12,
    Type_16 = 16, Type_17, Type_18, Type_20 = 20, Type_21, Type_22, Type_23, Type_24, Type_25, Type_26, Type_27, Type_28, Type_29, Type_30,
    Type_31, Type_32, Type_33, Type_35 = 35, Type_36
};
enum class ActivityMiniGameEnum { Balloon = 1, Doll = 2, Scrape = 3 };

struct BaseActivityTypeData {
    explicit BaseActivityTypeData(const Json& content) : job(content) {}
    virtual ~BaseActivityTypeData() = default;
    const Json job;                              // as it stands in the table, for what has no field
    virtual void OnClickBtn_0() const {}         // the page's main button
    virtual bool CheckSpecialRD() const { return false; }

    static std::unique_ptr<BaseActivityTypeData> Make(ActivityTypeEnum type, const Json& content);  // null for types that have none
};

struct ActivityType_3 : BaseActivityTypeData {   // a way to somewhere else
    explicit ActivityType_3(const Json& content);
    std::string btnKey, btnText, btnTypeIndex, btnSubData;
    bool CheckBtnUnLockState() const;
    std::string GetBtnLockTip() const;
    void OnClickBtn_0() const override;
};
struct ActivityType_5 : BaseActivityTypeData {   // a shop, and a gift each day
    explicit ActivityType_5(const Json& content);
    std::string activityID;                      // of the shop
    std::vector<RewardItem> dailyRwdList;
    bool openGoBtn = true;
    std::int64_t levelOpenStartTime = 0, levelOpenEndTime = 0;
    bool CheckLevelOpen() const;
    bool CheckSpecialRD() const override;
};
struct ActivityType_7 : BaseActivityTypeData {
    explicit ActivityType_7(const Json& content);
    std::string activityID;                      // of the calendar
    bool CheckSpecialRD() const override;
};
struct ActivityType_12 : BaseActivityTypeData {  // for who comes back
    explicit ActivityType_12(const Json& content);
    int activityKeepDays = 0;
    int offlineDays = 0;                         // so long one must have been away
};
struct ActivityType_16 : BaseActivityTypeData {
    explicit ActivityType_16(const Json& content);
    int miniGameActivityID = 0;
    ActivityMiniGameEnum activityMiniGameEnum{};
};
struct ActivityType_17 : BaseActivityTypeData {
    explicit ActivityType_17(const Json& content);
    int voteActivityID = 0, voteActivityType = 0;  // the second is the layout of the page, here and below
};
struct ActivityType_18 : BaseActivityTypeData {
    explicit ActivityType_18(const Json& content);
    int turntableActivityID = 0, turntableActivityType = 0;
};
struct ActivityType_21 : BaseActivityTypeData {
    explicit ActivityType_21(const Json& content);
    int levelActivityID = 0, levelActivityType = 0;
};
struct ActivityType_22 : BaseActivityTypeData {
    explicit ActivityType_22(const Json& content);
    int activityID = 0;
};
struct ActivityType_25 : BaseActivityTypeData {
    explicit ActivityType_25(const Json& content);
    int rewardPoolID = 0, activityModel = 0;
};
struct ActivityType_26 : BaseActivityTypeData {
    explicit ActivityType_26(const Json& content);
    int specialLineActivityID = 0, specialLineActivityType = 0;
};
struct ActivityType_30 : BaseActivityTypeData {
    explicit ActivityType_30(const Json& content);
    int rewardPoolID = 0;
    std::map<int, std::vector<int>> catList;     // the cats that each kind of question may ask for, from kind 6
};
