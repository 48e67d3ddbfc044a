// The main tasks. Levels and the farm are read from the account's own records, after each change; won levels are reported.
#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/fame/FameLoader.h"
#include "game/tasks/MainTaskLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int notThere = -2, isTaken = -3, refused = -1;

Json* Find(Json& pages, const MainTaskId& id) {
    for (Json& task : pages.at("4").at("mainTaskPlayerData").at("taskList").items())
        if (task["taskKind"].str() == id.taskKind && task["taskId"].str() == id.taskId) return &task;
    return nullptr;
}
// Reads only the kind and the id, so it takes a request, its "taskData" or a stored record alike.
// Null if the table has no such task.
const MainTaskCfg* Asked(const Json& request) { return Table<MainTaskLoader>().GetMainTaskTaskCfg({request["taskKind"].str(), request["taskId"].str()}); }

// All conditions must hold together. The task before must have been submitted, not merely
// finished; a task that names none passes that test.
bool IsOpen(Json& pages, const MainTaskUnlockReq& req) {
    const Json* before = req.preTask.taskId.empty() ? nullptr : Find(pages, req.preTask);
    const bool isNext = req.preTask.taskId.empty() || (before && (*before)["taskSubmit"].i32() == 1);
    return isNext && req.time.IsUnlock() && pages["3"]["hotelPlayerData"]["hotelLv"].i32() >= req.hotelLevel && pages["1"]["timePlayerData"]["totalDays"].i32() >= req.signin &&
           (req.collectGame.empty() || HasPassedLevel(pages, req.collectGame));
}

// Area 0 stands for the farm itself, whose level is stored elsewhere. For the others, "1#4#0"
// gives 4 when area 1 is asked for, and an area without a record has level 0.
int AreaLevel(const Json& pages, int area) {               // "1#4#0": the area, its level
    const Json& farm = pages["3"]["farmPlayerData"];
    if (area == 0) return farm["farmData"]["farmLevel"].i32();
    for (const Json& record : farm["areaData"])
        if (const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#'); fields.at(0) == area) return fields.at(1);
    return 0;
}
// Kinds that can't be read from the records give 0, so Advance leaves their progress as it is.
int Reached(const Json& pages, const MainTaskCfg& task) {
    if (task.taskType == MainTaskLoader::PassALevel) return HasPassedLevel(pages, task.num);
    return task.taskType == MainTaskLoader::FarmArea ? AreaLevel(pages, task.areaId) : 0;
}
// Progress only rises. With a maximum of 5 and 3 stored, reaching 7 stores 5 and returns true; the
// next call returns false, and so does a lower level later.
bool Advance(const Json& pages, const MainTaskCfg& task, Json& record) {
    const int reached = std::min(Reached(pages, task), task.maxProcess);
    if (reached <= record["taskProcess"].i32()) return false;
    record.set("taskProcess", reached);
    return true;
}
// Advance comes last in the condition because it writes: submitted tasks and those missing from
// the table are left untouched. Its result also keeps the client from being told the same progress
// after every change.
void Follow(GameServer& game, Json& pages) {
    for (Json& record : pages.at("4").at("mainTaskPlayerData").at("taskList").items())
        if (const MainTaskCfg* task = Asked(record); task && record["taskSubmit"].i32() == 0 && Advance(pages, *task, record))
            game.Push(game.Asking(), Json::object({{"type", 5712}, {"key", 0}, {"state", 1}, {"taskData", record}}));
}

// A task that was started before is answered with its record, without asking IsOpen again. So
// repeating the request adds no second record and loses no progress.
int Start(Json& pages, const Json& request, Json& reply) {
    const MainTaskCfg* task = Asked(request);
    Json* record = task ? Find(pages, task->id) : nullptr;
    if (!task || (!record && !IsOpen(pages, task->unlockReq))) return notThere;
    if (!record) {
        record = &pages.at("4").at("mainTaskPlayerData").at("taskList").push(
            Json::object({{"taskKind", task->id.taskKind}, {"taskId", task->id.taskId}, {"taskProcess", 0}, {"taskSubmit", 0}}));
        // What was reached before the start counts too, and is already in the reply.
        Advance(pages, *task, *record);
    }
    reply.set("taskData", *record);
    return 1;
}
int Count(Json& pages, const Json& data, Json& reply) {
    const MainTaskCfg* task = Asked(data);
    Json* record = task ? Find(pages, task->id) : nullptr;
    if (!record) return notThere;
    const int number = data["taskProcess"].i32();
    // Only this kind may be reported by the client. The others are read from the records in
    // Follow.
    if (task->taskType != MainTaskLoader::PassCollectGames || number < 1) return refused;
    // The number is capped before it is added, so a huge one can't overflow the sum. With a
    // maximum of 10 and 8 stored, a report of 5 gives 10.
    record->set("taskProcess", std::min((*record)["taskProcess"].i32() + std::min(number, task->maxProcess), task->maxProcess));
    reply.set("taskData", *record);
    return 1;
}
// Also when its time has ended meanwhile: it was done in time.
int Claim(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const MainTaskCfg* task = Asked(request);
    Json* record = task ? Find(pages, task->id) : nullptr;
    // A task that was never started and one that isn't finished get the same answer.
    if (!record || (*record)["taskProcess"].i32() < task->maxProcess) return notThere;
    if ((*record)["taskSubmit"].i32() == 1) return isTaken;
    // Submitting also opens the tasks that name this one as their predecessor, see IsOpen.
    record->set("taskSubmit", 1);
    reply.set("taskData", *record);
    CountFame(game, pages, TaskFameType::Task, 1);
    return Award(game, pages, task->taskRwd, reply.at("rewardList")) ? 1 : refused;
}
// One that was done in time, but whose player didn't come back for it.
void PayEnded(GameServer& game, Json& pages, std::int64_t now) {
    for (const MainTaskCfg& task : Table<MainTaskLoader>().GetAllMainTask()) {
        // An end of 0 means that the task has none. The record is only looked up once the end has
        // passed.
        Json* record = task.unlockReq.end != 0 && now > task.unlockReq.end ? Find(pages, task.id) : nullptr;
        if (!record || (*record)["taskSubmit"].i32() == 1 || (*record)["taskProcess"].i32() < task.maxProcess) continue;
        // Marked as submitted, so the next day's run doesn't send the rewards again and a late
        // Claim finds them taken.
        record->set("taskSubmit", 1);
        SendRest(game, pages, "“" + task.title + "”", task.taskRwd);
    }
}
}  // namespace

void InstallMainTaskHandlers(GameServer& game) {
    game.newDay.push_back([&game](Json& pages, const NewDay& day) { PayEnded(game, pages, day.now); });
    // Runs after the account's changes, so handlers elsewhere needn't know about the tasks that
    // their changes advance.
    game.changed.push_back([&game](Json& account) { Follow(game, account.at("pages")); });
    GameServer::On(5711, [](Json& pages, const Json& request, Json& reply) { return Start(pages, request, reply); });
    GameServer::On(5712, [](Json& pages, const Json& request, Json& reply) { return Count(pages, request["taskData"], reply); });
    GameServer::On(5713, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, request, reply); });
}
