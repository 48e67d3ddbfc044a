// The tables of the event that accompanies new players for fifteen days: fourteen sign-ins, seven days of tasks and gifts, rewards for the
// points that tasks bring, and the pages of a handbook.
#pragma once
#include <compare>
#include <map>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/RewardItem.h"

// What is to be done. `num` tells it: a level of the main line, a level and a cat in it, a cat and how often, a cat and its closeness, a suit of
// furniture; an item and how many of it, a dish and how many at a time, an area of the farm, so much gold.
enum class NewGuideTaskType {
    PassLevel = 1, MeetCat = 2, FeedCat = 5, Closeness = 6, Suit = 8, Collect = 51, Cook = 52, FarmArea = 53, Promotion = 56, Gift = 101
};

struct NewGuideTaskId {
    bool isGift = false;
    int day = 0, taskIdx = 0;                    // both from 1
    std::string ToString() const { return std::to_string(day) + "_" + std::to_string(taskIdx); }  // as messages write it
    friend auto operator<=>(const NewGuideTaskId&, const NewGuideTaskId&) = default;
};

struct NewGuideTask {
    NewGuideTaskId id;
    NewGuideTaskType taskType{};
    std::string num;
    int processPoint = 0;
    std::vector<RewardItem> taskRwd;             // of a gift what is in it
    std::string currType;                        // a gift is bought: with that item,
    int currNum = 0, originalNum = 0;            // so many instead of so many

    int GetTaskType() const;                     // 0: out there, 1: at the hotel, 2: a gift
    int GetMaxProcess() const;                   // finished
    std::string GetDesc() const;
    std::string GetTip() const;
    int ClentChekProcessAdd(const std::string& value) const;  // what such a report adds: "cat#count", "item#count", a number

    std::string Target() const { return num.substr(0, num.find('#')); }
    int Amount() const;                          // the number after it; 0 without one
};

struct NewGuideProcess {
    std::string refId;                           // "1", "2", …
    int process = 0;                             // points
    std::vector<RewardItem> rewardList;
};
struct GuideCardData {
    std::string title, resId, tip;
    std::vector<std::string> content;            // step by step
};
struct GuidePageData {
    std::string name;
    std::map<int, GuideCardData> dic_GuideCardData;
};

class NewGuideLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::NewGuide;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;

    const std::vector<NewGuideTask>& GetAllTasks() const { return tasks_; }                       // day by day
    const NewGuideTask* GetNewGuideTaskCfg(const NewGuideTaskId& id) const;                       // null: there is none
    std::vector<NewGuideTaskId> GetAllNewGuidTaskId_Day(int day) const;                           // gifts first
    const std::vector<RewardItem>& GetSignRwd_Day(int day) const;                                 // empty: no such day
    const std::vector<NewGuideProcess>& GetAllProcess() const { return processes_; }
    const NewGuideProcess* GetProcessCfg(const std::string& refId) const;
    const GuidePageData* GetGuidePage(int page) const;
    const GuideCardData* GetCardData(int onShowPage, int cardId) const;
    std::string GetLanguage(NewGuideTaskType type) const { return Said(type).first; }
    std::string GetTip(NewGuideTaskType type) const { return Said(type).second; }

private:
    std::pair<std::string, std::string> Said(NewGuideTaskType type) const;
    std::map<int, std::vector<RewardItem>> signIns_;
    std::vector<NewGuideTask> tasks_;
    std::vector<NewGuideProcess> processes_;
    std::map<NewGuideTaskType, std::pair<std::string, std::string>> languages_;
    std::map<int, GuidePageData> pages_;
};
