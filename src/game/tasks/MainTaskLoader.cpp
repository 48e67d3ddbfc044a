/*
 * Reads the main tasks into one flat list, works out how much each asks for, and checks them
 * against the other tables. The target comes from a single text whose meaning depends on the
 * task's type, so SetTarget and GetDesc both branch on the type and must agree. Texts are kept by
 * type, not by task, with placeholders that are filled in when a description is wanted. The checks
 * write errors and leave the tasks as they are.
 */
#include "game/tasks/MainTaskLoader.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/collect/CollectGameLoader.h"
#include "game/deeds/TaskManager.h"
#include "game/deeds/TasksLoader.h"
#include "game/farm/FarmLoader.h"
#include "game/items/RewardItem.h"
#include "game/story/NewStoryLoader.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
std::vector<std::string> Parts(const std::string& num) {
    std::vector<std::string> parts = MyStringUtil::Split(num, '_');
    // Callers read both parts without asking: "3_12" gives "3" and "12", "3" gives "3" and an
    // empty text, and a third part is dropped.
    parts.resize(2);
    return parts;
}
}  // namespace

// For the farm "2_5" gives area 2 and a target of 5; if a part is no number, area 0 and 999. A
// level to pass is done once, so "3_12" gives 1. For other types "7" gives 7, and a text that is
// no number gives 1.
void MainTaskCfg::SetTarget() {
    constexpr int never = 999;
    // "0" is let through by name, so that it yields a target of 0 and not the fallback.
    const auto isNumber = [](const std::string& text) { return text == "0" || MyStringUtil::IsStrPositiveInteger(text); };
    const std::vector<std::string> parts = Parts(num);
    if (taskType == MainTaskLoader::FarmArea) {
        const bool isWhole = isNumber(parts[0]) && isNumber(parts[1]);
        areaId = isWhole ? ParseInt(parts[0]) : 0;
        maxProcess = isWhole ? ParseInt(parts[1]) : never;
    } else {
        maxProcess = taskType != MainTaskLoader::PassALevel && isNumber(num) ? ParseInt(num) : 1;
    }
}
std::string MainTaskCfg::GetDesc() const {
    std::string text = Table<MainTaskLoader>().GetLanguage(taskType);
    if (taskType == MainTaskLoader::FarmArea) {
        // In the farm's text A stands for the area's name and L for the level, both of which
        // SetTarget must have set. Other texts have an X: "3_12" is written as "3-12" for a level,
        // while a count goes in as it is.
        MyStringUtil::ReplaceAll(text, "A", FarmRefUtils::GetName(static_cast<FarmAreaType>(areaId)));
        MyStringUtil::ReplaceAll(text, "L", std::to_string(maxProcess));
    } else {
        MyStringUtil::ReplaceAll(text, "X", taskType == MainTaskLoader::PassALevel ? Parts(num)[0] + "-" + Parts(num)[1] : num);
    }
    return text;
}

void MainTaskLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [kind, list] : Rows(data, "allTask").members())
        for (const auto& [id, row] : list["configData"].members()) {
            const Json& req = row["unlockReq"];
            const std::string start = readString(req, "start"), end = readString(req, "end");
            // The values follow the order in which MainTaskCfg and MainTaskUnlockReq declare their
            // members, so a member added there needs its place here. The two zeros are maxProcess
            // and areaId, which SetTarget fills below. The end is kept twice, in the checker and
            // as seconds for the countdown; 0 means none.
            MainTaskCfg task{{readString(list, "refId"), readString(row, "refId")}, readString(row, "taskType"), row.has("num") ? readString(row, "num") : "0", 0, 0,
                             readString(row, "title"), readString(row, "desc"), MyJsonUtils::ReadRewardItemList(row, "taskRwd"), readInt(row, "cat"),
                             readString(row, "op"), readString(row, "ed"), readString(row, "jump"),
                             {{readString(req, "preTaskKind"), readString(req, "preTask")}, readInt(req, "hotelLevel"), readInt(req, "signin"), readString(req, "collectGame"),
                              BaseTimeChecker(start, end), end.empty() ? 0 : DateUtils::GetTimeStampFromString(end)}};
            task.SetTarget();
            tasks_.push_back(std::move(task));
        }
    // The order counts: GetLanguage asks Word for place 0, the description, and GetTip for place
    // 1.
    for (const auto& [type, row] : Rows(data, "language").members()) languages_.Set(type, {readString(row, "describe"), readString(row, "tip")});
}

// The pointer leads into tasks_, so it must not be kept across a load, which may move the list.
const MainTaskCfg* MainTaskLoader::GetMainTaskTaskCfg(const MainTaskId& id) const {
    const auto found = std::ranges::find(tasks_, id, &MainTaskCfg::id);
    return found == tasks_.end() ? nullptr : &*found;
}
std::string MainTaskLoader::Word(const std::string& taskType, std::size_t which) const {
    const auto* words = languages_.Find(taskType);
    return words ? words->at(which) : "";
}

// Needs the tables of levels, daily and weekly tasks and stories, so it can't be done while this
// one loads.
void MainTaskLoader::Check(const ContentCheck& check) const {
    const auto isLevel = [](const std::string& level) { return Table<CollectGameLoader>().GetCollectLevelData(CollectGameLevel(level)) != nullptr; };
    for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
        for (const auto& [id, task] : Table<TasksLoader>().Tasks(period))
            if (const auto* words = Table<TasksLoader>().GetTaskLanguage(period, task.taskType); words && !words->passed.empty() && !isLevel(words->passed))
                Log::Error("Task, " + TasksLoader::Key(period, id) + ": there is no level " + words->passed);
    for (const MainTaskCfg& task : tasks_) {
        const std::string where = "MainTask, " + task.id.taskKind + "#" + task.id.taskId;
        const auto need = [&where](bool is, const std::string& what) {
            if (!is) Log::Error(where + ": " + what);
        };
        // An empty act means that no story is told, which is allowed.
        const auto isAct = [](const std::string& id) { return id.empty() || Table<NewStoryLoader>().GetStory(id); };
        // A task of another type is reported, as its progress would never move.
        const bool isCounted = task.taskType == PassALevel || task.taskType == FarmArea || task.taskType == PassCollectGames;
        need(isCounted, "nobody counts the type " + task.taskType);
        need(!GetLanguage(task.taskType).empty() && !task.title.empty() && !task.desc.empty(), "nobody says what to do");
        need(task.taskType != PassALevel || isLevel(task.num), "there is no level " + task.num);
        // A count whose num is "0" or left out ends up with a target of 0 and is caught here.
        need(task.maxProcess > 0 && !task.taskRwd.empty(), "there is nothing to do, or to get");
        need(task.unlockReq.collectGame.empty() || isLevel(task.unlockReq.collectGame), "there is no level " + task.unlockReq.collectGame);
        // An empty taskId means the task waits for no other; its kind alone isn't looked at.
        need(task.unlockReq.preTask.taskId.empty() || GetMainTaskTaskCfg(task.unlockReq.preTask), "it waits for a task that doesn't exist");
        need(task.jump.empty() || TaskManager::LeadsSomewhere(task.jump), "nothing is at " + task.jump);
        need(isAct(task.op) && isAct(task.ed), "its act is missing");
        if (task.cat > 0) check.Cat(where, task.cat);
        for (const RewardItem& reward : task.taskRwd) check.Reward(where, reward);
    }
}
