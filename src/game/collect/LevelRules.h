// What a level or a page of the collect game asks for before it may be played. Tables write each as an object with its "type".
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/collect/CollectGameLevel.h"
#include "game/items/RewardItem.h"

enum class BaseDataUnlockReqEnum { None = 0, Day = 1, Cat = 2, Fame = 3, Tutorial = 4 };
enum class LevelSettingUnlockReqEnum { None = 0, PassLevel = 1, LimitTime = 2, ReqItem = 3, ReqActivity = 4 };

// --- of a level ---
struct BaseLevelDataUnlock {
    virtual ~BaseLevelDataUnlock() = default;
    virtual BaseDataUnlockReqEnum Kind() const { return BaseDataUnlockReqEnum::None; }
    virtual bool CheckUnlock() const { return true; }
    virtual std::string GetString() const { return "完成任务解锁"; }
    static std::unique_ptr<BaseLevelDataUnlock> Read(const Json& rule);  // null for an unknown type; throws for a damaged one
};
struct DayLevelDataUnlock : BaseLevelDataUnlock {
    std::vector<int> UnlockedWeekDays;       // Sunday is 0
    BaseDataUnlockReqEnum Kind() const override { return BaseDataUnlockReqEnum::Day; }
    bool CheckUnlock() const override;
    int GetFirstWeekDay() const { return UnlockedWeekDays.empty() ? 0 : UnlockedWeekDays.front(); }
};
struct CatLevelDataUnlock : BaseLevelDataUnlock {
    std::vector<int> catList;
    BaseDataUnlockReqEnum Kind() const override { return BaseDataUnlockReqEnum::Cat; }
    bool CheckUnlock() const override;       // all of them are the player's
    std::string GetString() const override;  // who is missing
};
struct FameLevelDataUnlock : BaseLevelDataUnlock {
    int aimHotelLevel = 0;
    BaseDataUnlockReqEnum Kind() const override { return BaseDataUnlockReqEnum::Fame; }
    bool CheckUnlock() const override;
    std::string GetString() const override { return "旅馆升到" + std::to_string(aimHotelLevel) + "级后开放"; }
};
struct TutorialLevelDataUnlock : BaseLevelDataUnlock {
    std::string reqTutorial;                 // a step of the story
    BaseDataUnlockReqEnum Kind() const override { return BaseDataUnlockReqEnum::Tutorial; }
    bool CheckUnlock() const override;
};

// --- of a page ---
struct BaseLevelSettingUnlock {
    virtual ~BaseLevelSettingUnlock() = default;
    virtual LevelSettingUnlockReqEnum Kind() const { return LevelSettingUnlockReqEnum::None; }
    virtual bool CheckUnlock() const { return true; }
    static std::unique_ptr<BaseLevelSettingUnlock> Read(const Json& rule);
};
struct PassLevelSettingUnlock : BaseLevelSettingUnlock {
    CollectGameLevel collectGameLevel;
    LevelSettingUnlockReqEnum Kind() const override { return LevelSettingUnlockReqEnum::PassLevel; }
    bool CheckUnlock() const override;
};
struct LimitTimeLevelSettingUnlock : BaseLevelSettingUnlock {
    std::int64_t startTime = 0, endTime = 0;  // 0: no limit
    LevelSettingUnlockReqEnum Kind() const override { return LevelSettingUnlockReqEnum::LimitTime; }
    bool CheckUnlock() const override;
};
struct ReqItemLevelSettingUnlock : BaseLevelSettingUnlock {  // the page's price; it never blocks
    std::vector<RewardItem> reqItems;
    LevelSettingUnlockReqEnum Kind() const override { return LevelSettingUnlockReqEnum::ReqItem; }
    int GetItemNum() const;                  // gold
};
struct ReqActivitySettingUnlock : BaseLevelSettingUnlock {
    std::string activityID;
    LevelSettingUnlockReqEnum Kind() const override { return LevelSettingUnlockReqEnum::ReqActivity; }
    bool CheckUnlock() const override;
};

namespace LevelRules {
// An empty text is no limit; throws for one that is no time.
std::int64_t ReadMoment(const Json& row, const char* key);
bool IsWithin(std::int64_t start, std::int64_t end);
}  // namespace LevelRules
