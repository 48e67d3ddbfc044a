// The chain of tasks that new players are given.
#include <algorithm>

#include "core/GameManager.h"
#include "game/fame/FameLoader.h"
#include "game/tasks/NewPlayerTaskLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;
// Both `at` steps name keys the account is expected to hold, and the returned reference lets Open,
// Count and Complete change the task record in place.
Json& Tasks(Json& pages) { return pages.at("3").at("newPlayerTaskPlayerData"); }

// By the account's own records: the client is not asked.
bool IsReached(const Json& pages, const NewPlayerTask& task) {
    using enum NewPlayerTaskTypeEnum;
    // The hotel level, the passed levels and the story steps are looked up where their own
    // features store them. Tasks of another kind fall through to the last line, the only one that
    // relies on the counter kept by Count.
    if (task.taskTypeEnum == LevelUpHotel) return pages["3"]["hotelPlayerData"]["hotelLv"].i32() >= task.Target();
    if (task.taskTypeEnum == PassMainLevel) return HasPassedLevel(pages, task.num);
    if (task.taskTypeEnum == PassStory)
        return std::ranges::any_of(pages["3"]["storyPlayerData"]["storyStep"], [&task](const Json& act) { return act.str() == task.num; });
    return pages["3"]["newPlayerTaskPlayerData"]["currentTaskProgress"].i32() >= task.Target();
}

int Open(Json& tasks, int id, Json& reply) {
    // Tasks are opened one at a time and forwards only. With 4 as the last completed task, id 4 is
    // refused, while 5 or 7 will do if the table has it and no other task is open.
    if (!Table<NewPlayerTaskLoader>().GetNewPlayerTaskData(id) || tasks["currentTaskIndex"].i32() != 0 || id <= tasks["lastCompleteTaskIndex"].i32()) return refused;
    tasks.set("currentTaskIndex", id).set("currentTaskProgress", 0);
    reply.set("currentTaskIndex", id).set("currentTaskProgress", 0);
    return 1;
}
int Count(Json& tasks, int number, Json& reply) {
    const NewPlayerTask* task = Table<NewPlayerTaskLoader>().GetNewPlayerTaskData(tasks["currentTaskIndex"].i32());
    if (!task || !task->needUpdateProgress() || number < 1) return refused;
    // `number` comes from the client, so it is cut to the target before the addition, which keeps
    // the sum from overflowing. With target 5 and progress 3, a request for 2000000000 becomes 3 +
    // 5 = 8 and is stored as 5.
    const int progress = std::min(tasks["currentTaskProgress"].i32() + std::min(number, task->Target()), task->Target());
    tasks.set("currentTaskProgress", progress);
    reply.set("currentTaskProgress", progress);
    return 1;
}
int Complete(GameServer& game, Json& pages, Json& reply) {
    const int id = Tasks(pages)["currentTaskIndex"].i32();
    const NewPlayerTask* task = Table<NewPlayerTaskLoader>().GetNewPlayerTaskData(id);
    // Trade stands last because it is the step that changes the pages: an unknown or unreached
    // task is refused before anything is paid out.
    if (!task || !IsReached(pages, *task) || !Trade(game, pages, {}, task->rewardItemList)) return refused;
    // The whole record is replaced, which is why `id` was read beforehand. Index 0 lets Open start
    // another task, and the last completed id keeps it from opening this one again.
    Tasks(pages) = Json::object({{"currentTaskIndex", 0}, {"currentTaskProgress", 0}, {"lastCompleteTaskIndex", id}});
    reply.set("currentTaskIndex", 0).set("currentTaskProgress", 0).set("lastCompleteTaskIndex", id);
    CountFame(game, pages, TaskFameType::Task, 1);
    return 1;
}
}  // namespace

void InstallTaskHandlers(GameServer& game) {
    GameServer::On(3501, [](Json& pages, const Json& request, Json& reply) { return Count(Tasks(pages), request["addNum"].i32(), reply); });
    GameServer::On(3502, [&game](Json& pages, const Json&, Json& reply) { return Complete(game, pages, reply); });
    GameServer::On(3503, [](Json& pages, const Json& request, Json& reply) { return Open(Tasks(pages), request["taskID"].i32(), reply); });
}
