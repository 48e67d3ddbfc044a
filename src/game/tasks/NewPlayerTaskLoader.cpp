/*
 * Builds the chain of new players' tasks from its tables, tells how far a task has come, and tests
 * the content. Loading joins texts and tasks by id into taskDataDic, whose order by id is the
 * order of the chain. Progress is read from the player's other records where those already hold
 * the answer, and otherwise from the one counter of the open task. Check plays the story's acts
 * through in thought and then walks the chain; it logs what doesn't fit and changes nothing.
 */
#include "game/tasks/NewPlayerTaskLoader.h"

#include <algorithm>
#include <set>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/building/HotelLevelManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/RewardItem.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/PlayerStoryData.h"
#include "game/tables/ContentCheck.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "lib/Log.h"

namespace {
using enum NewPlayerTaskTypeEnum;
constexpr int whole = 100;

// There is one counter, for the open task, so percent and progress of a counted type mean
// something for that task alone.
int Counted() { return Data<NewPlayerTaskPlayerData>().currentTaskProgress; }
std::string Of(int amount, int target) { return std::to_string(amount) + "/" + std::to_string(target); }
}  // namespace

// An Order task is done once, whatever its num holds. For PassMainLevel and PassStory num names a
// level or a story, and they don't use this as their goal.
int NewPlayerTask::Target() const { return taskTypeEnum == Order ? 1 : MyJsonUtils::ParseInt(num); }
// These three are answered from other records in GetCurrentPercent; a type added to one list
// belongs in the other too.
bool NewPlayerTask::needUpdateProgress() const { return taskTypeEnum != LevelUpHotel && taskTypeEnum != PassMainLevel && taskTypeEnum != PassStory; }

int NewPlayerTask::GetCurrentPercent() const {
    const auto yes = [](bool done) { return done ? whole : 0; };
    if (taskTypeEnum == LevelUpHotel) return yes(Data<HotelLevelPlayerData>().currentLevel >= Target());
    if (taskTypeEnum == PassMainLevel) return yes(Data<CollectGamePlayerData>().CheckPassLevel(CollectGameLevel(num)));
    if (taskTypeEnum == PassStory) return yes(Data<PlayerStoryData>().CheckStoryRefId(num));
    // Multiplied first, as whole numbers would turn 1 of 3 into 0 instead of 33. Nothing caps it:
    // 4 of 3 gives 133. The max keeps a target of 0 from dividing by zero.
    return Counted() * whole / std::max(1, Target());
}

std::string NewPlayerTask::GetTaskProgress() const {
    // The card adds no line for an empty text.
    if (taskTypeEnum == PassStory || taskTypeEnum == Order) return "";
    if (taskTypeEnum == LevelUpHotel) {
        // Shows the materials for the next level, while GetCurrentPercent goes by the level
        // itself: it stays 0 with the materials complete until the hotel is raised.
        const HotelLvUpReqTip need = HotelLevelManager::GetReqTip();
        return "（建材 " + Of(need.materialAmount, need.materialTarget) + (need.catTarget ? " 家具 " + Of(need.catAmount, need.catTarget) : "") + "）";
    }
    if (taskTypeEnum == PassMainLevel) {
        const auto latest = Data<CollectGamePlayerData>().GetLatestUnlockLevel(CollectType::Main);
        return "（当前关卡 " + (latest ? latest->GetDescribe() : "") + " 目标关卡 " + CollectGameLevel(num).GetDescribe() + "）";
    }
    return "进度 " + Of(Counted(), Target());
}

void NewPlayerTaskLoader::LoadGameObjectData(const Json& data) {
    using MyJsonUtils::readInt;
    // Texts are gathered first, since each task starts as a copy of its text. Rows with the same
    // taskID add up their description lines, and the last title wins.
    std::map<int, NewPlayerTask> texts;
    for (const auto& [key, row] : Rows(data, "language").members()) {
        NewPlayerTask& text = texts[readInt(row, "taskID")];
        text.title = MyJsonUtils::readString(row, "title");
        for (const std::string& line : MyJsonUtils::ReadStringList(row, "describe")) text.describe.push_back(line);
    }
    for (const auto& [key, row] : Rows(data, "task").members()) {
        // A task without a text gets an empty one here, which Check reports.
        NewPlayerTask task = texts[readInt(row, "taskID")];
        task.taskID = readInt(row, "taskID");
        task.taskTypeEnum = MyJsonUtils::ReadEnum<NewPlayerTaskTypeEnum>(row, "taskType");
        if (task.taskTypeEnum < LevelUpHotel || task.taskTypeEnum > Order) continue;  // of a later version
        task.num = MyJsonUtils::readString(row, "num");
        // The title's @ becomes the goal: a num of 3 puts "3" there, but a main level is put in by
        // its description.
        const std::string target = task.taskTypeEnum == PassMainLevel ? CollectGameLevel(task.num).GetDescribe() : task.num;
        MyStringUtil::ReplaceAll(task.title, "@", target);
        task.rewardItemList = MyJsonUtils::ReadRewardItemList(row, "rewardList");
        task.endPercent = readInt(row, "endPercent");
        taskDataDic[task.taskID] = std::move(task);
    }
    // Done after the loop, when the final tasks are known: whichever ends at 100 percent also
    // brings the reward for the whole chain.
    for (auto& [id, task] : taskDataDic)
        for (const RewardItem& reward : MyJsonUtils::ReadRewardItemList(Rows(data, "endReward")["1"], "rewardList"))
            if (task.endPercent == whole) task.rewardItemList.push_back(reward);
}

const NewPlayerTask* NewPlayerTaskLoader::GetNewPlayerTaskData(int taskID) const {
    const auto found = taskDataDic.find(taskID);
    // Null for an unknown id, which callers must expect.
    return found == taskDataDic.end() ? nullptr : &found->second;
}

// Lets acts begin as soon as they can: each task is given when none is open, and taken back before the next. Returns the last one.
static int FollowStory() {
    const Acts& acts = Table<NewStoryLoader>().GetAllStory();
    std::set<std::string> played;
    int open = 0, last = 0;
    // Passes over the acts repeat until one plays nothing new, because an act may wait for one
    // that stands later in the list. The 1 just gets the loop started; it ends since no act plays
    // twice.
    for (std::size_t before = 1; before != played.size();) {
        before = played.size();
        for (const auto& [id, act] : acts) {
            const std::vector<std::string> fields = MyStringUtil::Split(act.triggerType, '#');
            // A trigger such as 7#x#12 makes the act wait for task 12; other triggers await 0,
            // which never holds an act back.
            const int awaited = fields[0] == "7" && fields.size() > 2 ? MyJsonUtils::ParseInt(fields[2]) : 0;
            const bool waits = fields.size() > 1 && acts.Contains(fields[1]) && !played.contains(fields[1]);
            // The awaited task must be open or behind: with 2 completed last, an act for task 3
            // waits until 3 is open, while one for task 2 may play.
            if (played.contains(id) || waits || (awaited > last && awaited != open)) continue;
            played.insert(id);
            for (const auto& [number, step] : act.steps) {
                const bool opens = step.type == ProgressType::OpenTask, completes = step.type == ProgressType::CompleteTask;
                // Opening is wrong while a task is open or when its id isn't above the last;
                // completing is wrong for any but the open one.
                if (opens ? open != 0 || step.taskID <= last : completes && open != step.taskID)
                    Log::Error("stories, " + step.refId + ": it's not the turn of task " + std::to_string(step.taskID));
                // Must come before the next line, which sets open back to 0.
                if (completes) last = open;
                if (opens || completes) open = opens ? step.taskID : 0;
            }
        }
    }
    return last;
}

void NewPlayerTaskLoader::Check(const ContentCheck&) const {
    const auto& acts = Table<NewStoryLoader>();
    // The highest id must be the last one completed, so a final task that is opened but never
    // taken back is reported too. The test for an empty table comes first, as rbegin needs an
    // entry.
    if (taskDataDic.empty() || FollowStory() != taskDataDic.rbegin()->first) Log::Error("NewPlayerTask: the story doesn't hand out all tasks");
    const auto& levels = Table<CollectGameLoader>();
    int percent = 0;
    for (const auto& [id, task] : taskDataDic) {
        const std::string where = "NewPlayerTask, " + std::to_string(id);
        if (task.title.empty() || task.describe.empty()) Log::Error(where + ": nobody says what to do");
        // What can be reached depends on the type: a story or level must exist in its table, the
        // rest need a target above 0.
        const bool isThere = task.taskTypeEnum == PassStory       ? acts.GetStory(task.num) != nullptr
                             : task.taskTypeEnum == PassMainLevel ? levels.GetCollectLevelData(CollectGameLevel(task.num)) != nullptr
                                                                  : task.Target() > 0;
        if (!isThere) Log::Error(where + ": nobody can reach " + task.num);
        if (task.taskTypeEnum == CreateFarmItem) Log::Error(where + ": nobody counts what the farm brings");
        // The percentages must rise with the ids, the first from above 0: 20, 50, 100 passes,
        // while 20, 20 is reported at the second.
        if (task.endPercent <= percent) Log::Error(where + ": the chain doesn't go on");
        percent = task.endPercent;
    }
    // Together with the rise this means that a single task, the last, ends at 100 and brings the
    // end reward.
    if (percent != whole) Log::Error("NewPlayerTask: the chain has no end");
}
