// The events of the days: what the newspaper tells of the hotel, and which guests a day brings.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

struct DailyEventRole {              // on the picture of the event
    bool isCat = false;              // else the one figure that is none
    std::string animation;
    int catId = 0;
};
struct DailyEventRef {
    std::string refId;               // "2_4": the card that brings it, and its number
    std::string title, content;
    int picResId = 0;
    bool withAudience = false;
    std::vector<RewardItem> awdList;
    std::vector<DailyEventRole> roleList;
};

struct CustomDailyEvent {            // a day's guests
    std::string eventID;
    int mainCustomType = 0;
    std::string content;
};

class DailyEventLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::DailyEvents;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const std::map<std::string, DailyEventRef>& GetAllEvents() const { return allEvents; }
    const DailyEventRef* GetDailyEvent(const std::string& eventId) const;            // null: there is none
    const CustomDailyEvent* GetCustomDailyEvent(const std::string& eventId) const;
    const std::map<std::string, CustomDailyEvent>& GetAllCustomDailyEvents() const { return customDailyEvenDic; }

private:
    std::map<std::string, DailyEventRef> allEvents;
    std::map<std::string, CustomDailyEvent> customDailyEvenDic;
};
