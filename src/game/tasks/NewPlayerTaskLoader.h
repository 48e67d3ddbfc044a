// The chain of tasks that the story hands to a new player, one at a time.
//
// `num` is the target: a hotel level, how many, a level of the main line ("1_3"), an act of the story, the id of an order.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

enum class NewPlayerTaskTypeEnum {
    LevelUpHotel = 1, CreateKitchenItem = 2, CreateFarmItem = 3, PassMainLevel = 4, SellItem = 5, Custom = 6, LevelUpCat = 7, PassStory = 8, Order = 9
};

struct NewPlayerTask {
    int taskID = 0;
    NewPlayerTaskTypeEnum taskTypeEnum{};
    std::string num;
    std::string title;                           // with the target in it
    std::vector<std::string> describe;           // lines
    std::vector<RewardItem> rewardItemList;      // the last one's with what the whole chain is for
    int endPercent = 0;                          // so much of the chain is done after it

    int Target() const;                          // how many
    bool needUpdateProgress() const;             // the server counts; else the player's records tell
    bool CheckTaskComplete() const { return GetCurrentPercent() >= 100; }
    int GetCurrentPercent() const;               // may be more than 100
    std::string GetTaskProgress() const;         // "进度 3/5"
};

class NewPlayerTaskLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::NewPlayerTask;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const NewPlayerTask* GetNewPlayerTaskData(int taskID) const;  // null: there is none

private:
    std::map<int, NewPlayerTask> taskDataDic;
};
