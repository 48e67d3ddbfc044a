// Everyday life with cats: when they sleep and what they murmur then, what they say in the kitchen, and how often a day the player may
// touch, brush and bathe them.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

struct TalkContent {
    std::string content;
    float rate = 0;                              // its weight among the others
};
// A part of the day, both ends included. It doesn't go past midnight: a night is two of them.
struct SleepSetting {
    int startMinute = 0, endMinute = 0;
    int loveLevel = 0;                           // for cats that are at least that close
    std::vector<TalkContent> talkList;
    bool CheckTime(int minute) const { return startMinute <= minute && minute <= endMinute; }
};
struct KitchenSetting {
    int foodLevel = 0;
    std::vector<TalkContent> contentList;
};
struct BathSetting {
    std::string name, itemIcon;
    RewardItem cost;
    int limit = 0;                               // a day
    int closeness = 0;                           // for every cat
};

class CatInteractionLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatInteraction;
    int touchLimit = 0, hairLimit = 0;           // cats a day
    std::vector<BathSetting> allBathSettingList;

    void LoadGameObjectData(const Json& data) override;
    int GetBathLimit() const;
    bool CheckSleepTime() const;                 // cats sleep now
    std::string GetSleepContent(int catLoveLevel) const;  // empty: nothing to say
    std::string GetKitchenContent(int foodLevel) const;

private:
    std::vector<SleepSetting> sleepContentList;
    std::vector<KitchenSetting> kitchenContentList;
};
