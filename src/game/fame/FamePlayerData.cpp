/*
 * Holds the fame level and task counts as the server reports them, beside the counts the player
 * has already seen. A snapshot and a level-up reply both pass through SetLevel, which rebuilds the
 * tasks from the table; a progress message changes one count in UpdateProcess. The seen counts are
 * kept in the local preferences and follow the real ones when ResetKnownCount is called.
 */
#include "game/fame/FamePlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
// Replies arrive under these numbers plus Client_Start, while UpLevel sends the plain number.
constexpr int FameTaskUpdate = 101, FameLvUp = 102;
constexpr const char* listName = "taskIdAndProgress";  // ["2_5"]: kind and count

std::map<TaskFameType, int> ReadCounts(const Json& list) {
    std::map<TaskFameType, int> counts;
    for (const auto& [type, count] : MyJsonUtils::GetDictFromServerJsonArray(list)) counts[static_cast<TaskFameType>(type)] = count;
    return counts;
}
// Any state but 1 is logged, and both handlers then leave the data as it was.
bool Done(const Json& reply) {
    const int state = reply["state"].i32();
    if (state != 1) Log::Warning("FamePlayerData::ReceiveMsg , state = " + std::to_string(state) + ", fail!");
    return state == 1;
}
}  // namespace

// An open CatCollect task without a level gives "DispTitle_1_2"; a finished CatLevel task for
// level 4 gives "DispTitle_2_3_4".
std::string TaskFameData::getTitle(bool doneTask) const { return std::string("DispTitle_") + (doneTask ? "2_" : "1_") + std::to_string(static_cast<int>(taskFameRef.type)) + (taskFameRef.level ? "_" + std::to_string(taskFameRef.level) : ""); }
// Open tasks compare by their plain count, not by their share of the target: 8 of 100 comes before
// 3 of 4. Two finished ones are equal, which keeps this a valid order for sorting.
bool TaskFameData::operator<(const TaskFameData& other) const {
    return isFinish() != other.isFinish() ? !isFinish() : !isFinish() && count > other.count;
}

void FamePlayerData::InitData() {
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + FameTaskUpdate, this, [this](int, const Json& reply) {
        if (Done(reply)) UpdateProcess(static_cast<TaskFameType>(reply["taskId"].i32()), reply["number"].i32());
    });
    QEventSystem::GetInstance().Register(KbeConst::Client_Start + FameLvUp, this, [this](int, const Json& reply) {
        if (!Done(reply)) return;
        SetLevel(reply);
        // Raised after SetLevel, so that listeners already find the new level and its tasks.
        ModifySuccess.Raise();
    });
}
void FamePlayerData::ToRead(const Json& snapshot) {
    const auto seen = PlayerPrefabsUtil::GetPlayerDataJsonObject(GetPlayerDataKey());
    knownTaskFameDataDict = seen ? ReadCounts((*seen)[listName]) : std::map<TaskFameType, int>();
    SetLevel(snapshot["famePlayerData"]);
}
void FamePlayerData::ToWrite() {
    Json list = Json::array();
    for (const auto& [type, count] : knownTaskFameDataDict) list.push(std::to_string(static_cast<int>(type)) + "_" + std::to_string(count));
    PlayerPrefabsUtil::SavePlayerData(GetPlayerDataKey(), Json::object({{listName, list}}).dump());
}

void FamePlayerData::SetLevel(const Json& data) {
    fameLevel = data["level"].i32();
    // Tasks belong to one level; a kind left over from the last one would still count in
    // getAllTaskCount.
    allTaskFameDataDict.clear();
    const FameRef* row = Table<FameLoader>().getFameRef(fameLevel);
    for (const auto& [type, count] : ReadCounts(data[listName])) {
        const TaskFameRef* task = row ? row->GetTaskFameRef(type) : nullptr;
        if (!task) Log::Warning("FamePlayerData: level " + std::to_string(fameLevel) + " has no task of kind " + std::to_string(static_cast<int>(type)));
        // A kind the table doesn't know keeps a target of 0. It never finishes, so isFinishAllTask
        // stays false as long as it is there.
        allTaskFameDataDict[type] = {task ? *task : TaskFameRef{type}, count};
    }
}
void FamePlayerData::UpdateProcess(TaskFameType type, int count) {
    const auto task = allTaskFameDataDict.find(type);
    if (task == allTaskFameDataDict.end()) return;
    const bool wasFinished = task->second.isFinish();
    task->second.count = count;
    // Only the step from open to finished is announced, so further counts stay quiet. The new
    // count is stored before, and the number of finished tasks includes this one.
    if (task->second.isFinish() && !wasFinished) MessageManager::GetInstance().AddMessageKey(H_2("", getFinishTaskCount(), getAllTaskCount()).GetMessageKey(), 0);
}
void FamePlayerData::UpLevel(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Nothing changes here; the level moves when the reply reaches the handler from InitData.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", FameLvUp}}), owner, std::move(success), std::move(fail));
}

int FamePlayerData::getFinishTaskCount() const {
    return static_cast<int>(std::count_if(allTaskFameDataDict.begin(), allTaskFameDataDict.end(), [](const auto& task) { return task.second.isFinish(); }));
}
int FamePlayerData::GetOldProgress(TaskFameType type) const {
    const auto known = knownTaskFameDataDict.find(type);
    return known == knownTaskFameDataDict.end() ? 0 : known->second;
}
void FamePlayerData::ResetKnownCount() {
    // Cleared first, so that kinds of an earlier level don't linger. ToWrite is what stores the
    // result.
    knownTaskFameDataDict.clear();
    for (const auto& [type, task] : allTaskFameDataDict) knownTaskFameDataDict[type] = task.count;
}
