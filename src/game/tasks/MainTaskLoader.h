// The main tasks: lines of them, each opened by what the player has reached before.
//
// `num` is the target: "3_12" a level of the main line (type "2"), "2_5" an area of the farm and its level (type "3"), else how often.
#pragma once
#include <string>
#include <vector>

#include "core/DateUtils.h"
#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"
#include "lib/OrderedMap.h"

struct MainTaskId {
    std::string taskKind, taskId;
    friend bool operator==(const MainTaskId&, const MainTaskId&) = default;
};

// What is empty or 0 is no condition.
struct MainTaskUnlockReq {
    MainTaskId preTask;                          // its reward was taken
    int hotelLevel = 0, signin = 0;              // the second: days at the hotel
    std::string collectGame;                     // a level that was passed
    BaseTimeChecker time;
    std::int64_t end = 0;                        // of its time, in Unix seconds
};

struct MainTaskCfg {
    MainTaskId id;
    std::string taskType, num;
    int maxProcess = 0, areaId = 0;              // the second: of the farm
    std::string title, desc;
    std::vector<RewardItem> taskRwd;
    int cat = 0;                                 // whose task it is; 0: the hotel's
    std::string op, ed;                          // acts of the story before it starts, and before it is paid
    std::string jump;                            // where it is done: see TaskManager::GoTask
    MainTaskUnlockReq unlockReq;

    void SetTarget();
    std::string GetDesc() const;
};

class MainTaskLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::MainTask;
    static constexpr const char *PassALevel = "2", *FarmArea = "3", *PassCollectGames = "5";  // types
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const std::vector<MainTaskCfg>& GetAllMainTask() const { return tasks_; }
    const MainTaskCfg* GetMainTaskTaskCfg(const MainTaskId& id) const;       // null: there is none
    std::string GetLanguage(const std::string& taskType) const { return Word(taskType, 0); }
    std::string GetTip(const std::string& taskType) const { return Word(taskType, 1); }

private:
    std::string Word(const std::string& taskType, std::size_t which) const;
    std::vector<MainTaskCfg> tasks_;
    OrderedMap<std::string, std::vector<std::string>> languages_;
};
