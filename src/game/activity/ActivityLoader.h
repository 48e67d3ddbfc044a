// The activities: what runs when, and what belongs to each. No code knows an activity by its date.
//
// Their rows stand in three groups, each with a centre of its own. The table of the anniversary has the same form, and adds to this one.
#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/activity/ActivityRows.h"
#include "game/activity/ActivityTypeData.h"
#include "game/activity/MiniGameActivityData.h"
#include "game/activity/ScoreLines.h"
#include "game/activity/TurntableActivityData.h"
#include "game/activity/VoteActivityData.h"
#include "ui/popups/CommonTipMenu.h"

enum class ActivityGroupTypeEnum { Normal = 0, Anniversary = 1, SubActivity = 2 };

struct ActivityData {
    explicit ActivityData(const Json& row);
    std::string activityID;                      // within its group
    std::string title, btnName;
    std::string contentBGIndex, contentBGSpineIndex;  // the page's background: a picture, or what is animated
    int showIndex = 0;
    std::unique_ptr<CommonTip> activityTip;      // null: nothing to explain
    ActivityTypeEnum activityType{};
    std::unique_ptr<BaseActivityTypeData> content;  // null for types that have none
    std::int64_t activityStartTime = 0, activityEndTime = 0;  // Unix seconds; 0: no bound
    enum class Dot { None = 0, Once = 1, Daily = 2 } needShowRD{};  // until the player has looked
    ActivityGroupTypeEnum activityGroup{};

    template <class T>
    const T* Content() const { return dynamic_cast<const T*>(content.get()); }  // null when it is another type's
    std::string Page() const, View() const;      // templates. View: what a page for several kinds loads; "": it needs none
    bool HasPage() const;                        // else a later version brings it
    bool NeedCheckSpecialRD() const;
    bool CheckSpecialRD() const;                 // something waits there
};

struct ActivityGroupSetting {                    // when the hotel shows the way to a group
    explicit ActivityGroupSetting(const Json& row);
    std::int64_t btnOpenTime = 0, btnEndTime = 0;
    ActivityGroupTypeEnum activityGroupTypeEnum{};
    bool CheckBtnOpen() const { return ActivityTime::IsBetween(btnOpenTime, btnEndTime); }
};

struct ActivitySheets {                          // of one table
    ActivitySheets() = default;
    explicit ActivitySheets(const Json& data);
    std::map<ActivityGroupTypeEnum, ActivityGroupSetting> activityGroupSettingDic;
    std::unique_ptr<Activity_1Data> activity_1Data;
    std::map<std::string, ConvertActivityData> convertActivityDataDic;
    std::map<std::string, SignInActivityData> signInActivityDataDic;
    std::unique_ptr<ReturnActivityData> returnActivityData;
    std::unique_ptr<AnniversaryBaseData> anniversaryBaseData;
    std::map<int, BaseMiniGameActivityData> allActivityMiniGameDic;
    std::map<int, VoteActivityData> allVoteActicityDataDic;
    std::map<int, TurntableActivityData> allTurntableActivityDataDic;
    std::map<int, LevelActivityData> allLevelActivityDataDic;
    std::map<int, LineActivityData> allLineActivityDataDic;
    std::map<int, SpecialLineActivityData> allSpecialLineActivityDataDic;

    void Add(ActivitySheets later);              // what is there once is replaced; of two with one id the first stays
};

class ActivityLoader : public CommonLoader, public ActivitySheets {
public:
    static constexpr LoaderType kind = LoaderType::Activity;
    static constexpr int Act23_hotellv = 7;      // from which friends can be invited
    static constexpr int Act23_source = 1500;    // points of the first days' event, for whoever was invited
    using Rows = std::vector<std::unique_ptr<ActivityData>>;  // as they are shown

    void LoadGameObjectData(const Json& data) override;
    void LoadAnniversaryActivityData(const Json& data);
    void OnClear() override;
    void Check(const ContentCheck& check) const override;

    const ActivityData* GetActivityData(const std::string& id, ActivityGroupTypeEnum group) const;  // null here and below: there is none
    const Rows& GetActivityDataList(ActivityGroupTypeEnum group);
    const std::map<ActivityGroupTypeEnum, Rows>& AllRows() const { return activityDataList; }
    std::int64_t GetNextStart() const;           // of the activity that begins next; 0: there is none
    std::vector<std::string> GetAllActivityId_Type(const std::vector<ActivityTypeEnum>& types, ActivityGroupTypeEnum group) const;
    const ConvertActivityData* GetConvertActivityData(const std::string& shop) const;
    const SignInActivityData* GetSignInActivityData(const std::string& id) const;
    const ActivityData* GetReturnActivity(ActivityGroupTypeEnum group) const;

    // --- what is open now: ActivityOpen.cpp ---
    bool HasShop(int rewardPool) const;          // some activity sells from it
    bool HasContent(const ActivityData& activity) const;  // what its page shows: in its row, or in a record that it names
    bool CheckActivityActive(const ActivityData& activity) const;
    bool CheckActivityActive(const std::string& id, ActivityGroupTypeEnum group) const;
    static bool IsActivityOnTime(const ActivityData& activity);
    bool CheckActivityBtnOpen(ActivityGroupTypeEnum group) const;
    bool CheckAnniversaryActivityOpen() const;
    static bool Is23Unlock();                    // inviting friends
    std::vector<const ActivityData*> GetAllActivity_Advertisement(ActivityGroupTypeEnum group);
    std::vector<const SpecialLineActivityData*> GetAllActiveSpecialItem();  // those that gather just now

    // Red dots: a tab's until the player has looked at it, a group's while one of its tabs has any.
    bool CheckNeedShowUnreadRD(const ActivityData& activity);
    void AddNewRD(const std::string& id);        // its tab is being looked at
    void CheckActivityState();
    void CheckActivityState(ActivityGroupTypeEnum group);

private:
    void LoadRows(const Json& data, ActivityGroupTypeEnum group);
    void InitLocalData();
    std::map<ActivityGroupTypeEnum, Rows> activityDataList;
    std::map<std::string, std::int64_t> hasReadRDList;  // when the player last looked, by activity
    bool isInit = false;
};

class AnniversaryActivityLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::AnniversaryActivity;
    void LoadGameObjectData(const Json& data) override;
};
