// The levels of fame: what each one asks for, and what it gives.
#pragma once
#include <array>
#include <map>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

enum class TaskFameType { CatCollect = 2, CatLevel, Food, Task };

struct TaskFameRef {
    TaskFameType type{};
    int count = 0;
    int level = 0;                       // of the cats that a CatLevel task counts
};
struct FameRef {
    int refId = 0;                       // the level
    std::map<TaskFameType, TaskFameRef> allFameTaskRefDict;
    std::vector<RewardItem> rewardItemList;
    const TaskFameRef* GetTaskFameRef(TaskFameType type) const;  // null: that level has none
};

class FameLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Fame;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const FameRef* getFameRef(int level) const;                  // null: there is no such level
    std::array<const FameRef*, 5> getNearbyFameRef(int level) const;  // from two below to two above
    int GetMaximumLevel() const { return static_cast<int>(allFameRefDict.size()) - 1; }
    bool isLastLevel(int level) const { return level >= GetMaximumLevel(); }

    // What adds to fame. The server counts it.
    std::map<CommonLevel, int> addFameOfCat;
    std::map<int, int> addFameOfLevel;
    int addFameOfTask = 0, addFameOfPlace = 0, maxPlaceTime = 0;  // seconds

private:
    std::map<int, FameRef> allFameRefDict;
};
