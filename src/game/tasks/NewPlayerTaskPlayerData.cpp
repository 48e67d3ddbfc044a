/*
 * Keeps the player's place in the chain of new player tasks and turns what the player does into
 * requests that move it. Deeds go through UpdateTask, which drops those that don't fit the open
 * task and sends the rest; it doesn't touch the counts itself. The replies to the three requests
 * come back through Read, which stores them and raises onChange. A snapshot takes the same way,
 * after a reset in ToRead.
 */
#include "game/tasks/NewPlayerTaskPlayerData.h"

#include "core/GameManager.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/ItemPlayerData.h"
#include "net/GameKbeManager.h"

namespace {
constexpr int addProgressTo = 3501, complete = 3502, open = 3503;
}

void NewPlayerTaskPlayerData::InitData() {
    for (const int request : {addProgressTo, complete, open})
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [this](int, const Json& reply) {
            // A reply with another state changes nothing here and raises no onChange.
            if (reply["state"].i32() == 1) Read(reply);
        });
    constexpr int cook = 813, serveOrder = 3211;
    GameKbeManager& session = GameKbeManager::GetInstance();
    // Text that is no number becomes 0, which UpdateTask drops.
    session.WithEach(cook, this, [](const Json& request) { UpdateTask(NewPlayerTaskTypeEnum::CreateKitchenItem, std::atoi(request["data"][0].str().c_str())); });
    session.WithEach(serveOrder, this, [](const Json& request) { UpdateTask(NewPlayerTaskTypeEnum::Order, request["id"].i32()); });
    Data<PlayerCatsData>().onFed.Add(this, [] { UpdateTask(NewPlayerTaskTypeEnum::LevelUpCat, 1); });
}
void NewPlayerTaskPlayerData::ToRead(const Json& snapshot) {
    // Read keeps what its data leaves out, so without this reset the values from before the
    // snapshot would survive in it.
    lastCompleteTaskIndex = currentTaskIndex = currentTaskProgress = 0;
    Read(snapshot["newPlayerTaskPlayerData"]);
}
// Sales were once counted after they were paid: a game that ended in between left the task open, and nothing to sell.
void NewPlayerTaskPlayerData::InitOver() {
    const NewPlayerTask* task = GetCurrentExcelData();
    const bool isSale = task && task->taskTypeEnum == NewPlayerTaskTypeEnum::SellItem;
    // With a target of 5 and a progress of 3 the missing 2 are reported. If the target is reached
    // already the difference is below 1, and UpdateTask ignores it.
    if (isSale && Data<ItemPlayerData>().GetItemAmount_Type(ItemType::FoodProduct) == 0) UpdateTask(NewPlayerTaskTypeEnum::SellItem, task->Target() - currentTaskProgress);
}
// What a reply doesn't tell stays.
void NewPlayerTaskPlayerData::Read(const Json& data) {
    if (data.has("currentTaskIndex")) currentTaskIndex = data["currentTaskIndex"].i32();
    if (data.has("currentTaskProgress")) currentTaskProgress = data["currentTaskProgress"].i32();
    if (data.has("lastCompleteTaskIndex")) lastCompleteTaskIndex = data["lastCompleteTaskIndex"].i32();
    onChange.Raise();
}

const NewPlayerTask* NewPlayerTaskPlayerData::Record(int taskID) {
    // Index 0 stands for no task, so the table isn't asked for it.
    return taskID ? Table<NewPlayerTaskLoader>().GetNewPlayerTaskData(taskID) : nullptr;
}
int NewPlayerTaskPlayerData::GetEndPercent() const { return GetLastExcelData() ? GetLastExcelData()->endPercent : 0; }
bool NewPlayerTaskPlayerData::HasReached(int taskID, int percent) const {
    const NewPlayerTask* task = GetCurrentExcelData();
    // This relies on ids that grow along the chain. With 4 as the last complete one, tasks 1 to 4
    // have reached whatever percent is asked; task 5, open at 60 percent, has reached 50 but not
    // 80.
    return taskID <= lastCompleteTaskIndex || (task && task->taskID == taskID && task->GetCurrentPercent() >= percent);
}

void NewPlayerTaskPlayerData::UpdateTask(NewPlayerTaskTypeEnum type, int addProgress) {
    auto* tasks = FindData<NewPlayerTaskPlayerData>();
    const NewPlayerTask* task = tasks ? tasks->GetCurrentExcelData() : nullptr;
    if (!task || task->taskTypeEnum != type || addProgress < 1) return;
    if (!task->needUpdateProgress()) return;
    if (type == NewPlayerTaskTypeEnum::Order) {
        // For an order addProgress is an id, not an amount: if num is "12", order 12 passes and
        // counts as 1, while other orders are dropped. Once there is progress, serving it again
        // adds nothing.
        if (std::to_string(addProgress) != task->num || tasks->currentTaskProgress > 0) return;
        addProgress = 1;
    }
    // Completeness is noted before the request and looked at again with the reply, so the tip
    // marks the step to complete and isn't repeated for deeds that come after it.
    const auto tell = [task, wasComplete = task->CheckTaskComplete()](const Json&) {
        if (!wasComplete && task->CheckTaskComplete()) SceneManager::ShowCommonLineTip("“" + task->title + "”完成啦！");
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", addProgressTo}, {"addNum", addProgress}}), tasks, tell, nullptr, false);
}

void NewPlayerTaskPlayerData::ReqOpenTask(int taskID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", open}, {"taskID", taskID}}), owner, std::move(success), std::move(fail));
}
void NewPlayerTaskPlayerData::ReqCompleteTask(const Owner& owner, ReplyCall success, ReplyCall fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", complete}}), owner, std::move(success), std::move(fail));
}
