#include "game/collect/LevelRules.h"

#include <algorithm>
#include <stdexcept>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/activity/ActivityLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "lib/Log.h"
#include "ui/menus/StoryHooks.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

std::int64_t LevelRules::ReadMoment(const Json& row, const char* key) {
    const std::string text = readString(row, key);
    return text.empty() ? 0 : DateUtils::GetTimeStampFromString(text);
}
bool LevelRules::IsWithin(std::int64_t start, std::int64_t end) {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    return !(start && now < start) && !(end && now > end);
}

std::unique_ptr<BaseLevelDataUnlock> BaseLevelDataUnlock::Read(const Json& rule) {
    switch (static_cast<BaseDataUnlockReqEnum>(readInt(rule, "type"))) {
        case BaseDataUnlockReqEnum::Day: {
            auto day = std::make_unique<DayLevelDataUnlock>();
            for (const std::string& text : MyStringUtil::Split(readString(rule, "date"), '#')) day->UnlockedWeekDays.push_back(MyJsonUtils::ParseInt(text));
            return day;
        }
        case BaseDataUnlockReqEnum::Cat: {
            auto cats = std::make_unique<CatLevelDataUnlock>();
            cats->catList = MyJsonUtils::ReadIntList(rule, "reqList");
            return cats;
        }
        case BaseDataUnlockReqEnum::Fame: {
            auto fame = std::make_unique<FameLevelDataUnlock>();
            fame->aimHotelLevel = MyJsonUtils::ParseInt(readString(rule, "reqLv"));
            return fame;
        }
        case BaseDataUnlockReqEnum::Tutorial: {
            auto step = std::make_unique<TutorialLevelDataUnlock>();
            step->reqTutorial = readString(rule, "reqTutorial");
            return step;
        }
        case BaseDataUnlockReqEnum::None: break;
    }
    return nullptr;
}
bool DayLevelDataUnlock::CheckUnlock() const { return std::ranges::find(UnlockedWeekDays, DateUtils::GetWeekDayNow()) != UnlockedWeekDays.end(); }
bool CatLevelDataUnlock::CheckUnlock() const {
    const auto& cats = Data<PlayerCatsData>();
    return std::ranges::all_of(catList, [&](int cat) { return cats.CheckCat(cat); });
}
std::string CatLevelDataUnlock::GetString() const {
    for (const int cat : catList)
        if (const auto* info = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(cat); info && !Data<PlayerCatsData>().CheckCat(cat)) return "找到" + info->name + "后开放";
    return BaseLevelDataUnlock::GetString();
}
bool FameLevelDataUnlock::CheckUnlock() const {
    return Data<HotelLevelPlayerData>().currentLevel >= aimHotelLevel;
}
bool TutorialLevelDataUnlock::CheckUnlock() const {
    return !reqTutorial.empty() && storyHooks.isDone(reqTutorial);
}

std::unique_ptr<BaseLevelSettingUnlock> BaseLevelSettingUnlock::Read(const Json& rule) {
    switch (static_cast<LevelSettingUnlockReqEnum>(readInt(rule, "type"))) {
        case LevelSettingUnlockReqEnum::PassLevel: {
            auto pass = std::make_unique<PassLevelSettingUnlock>();
            std::string level = readString(rule, "reqLv");       // "1#3_10"
            std::replace(level.begin(), level.end(), '#', '_');
            if (!CollectGameLevel::TrySetCollectGame(level)) throw std::runtime_error("no level: " + level);
            pass->collectGameLevel = CollectGameLevel(level);
            return pass;
        }
        case LevelSettingUnlockReqEnum::LimitTime: {
            auto time = std::make_unique<LimitTimeLevelSettingUnlock>();
            time->startTime = LevelRules::ReadMoment(rule, "startTime");
            time->endTime = LevelRules::ReadMoment(rule, "endTime");
            return time;
        }
        case LevelSettingUnlockReqEnum::ReqItem: {
            auto price = std::make_unique<ReqItemLevelSettingUnlock>();
            MyJsonUtils::EachRecord(rule["req"], [&](const Json& item) { price->reqItems.emplace_back(item.str()); });
            return price;
        }
        case LevelSettingUnlockReqEnum::ReqActivity: {
            auto activity = std::make_unique<ReqActivitySettingUnlock>();
            activity->activityID = readString(rule, "activityID");
            return activity;
        }
        case LevelSettingUnlockReqEnum::None: break;
    }
    return nullptr;
}
bool PassLevelSettingUnlock::CheckUnlock() const {
    return Data<CollectGamePlayerData>().CheckLevelUnlock(collectGameLevel);
}
bool LimitTimeLevelSettingUnlock::CheckUnlock() const { return LevelRules::IsWithin(startTime, endTime); }
int ReqItemLevelSettingUnlock::GetItemNum() const {
    const auto gold = std::ranges::find(reqItems, Const::GoldId, &RewardItem::rewardItemID);
    return gold == reqItems.end() ? 0 : gold->rewardItemNum;
}
bool ReqActivitySettingUnlock::CheckUnlock() const {
    const auto& activities = Table<ActivityLoader>();
    const ActivityData* activity = activities.GetActivityData(activityID, ActivityGroupTypeEnum::Normal);
    const auto* shop = activity ? activity->Content<ActivityType_5>() : nullptr;
    return shop && activities.CheckActivityActive(*activity) && shop->CheckLevelOpen();
}
