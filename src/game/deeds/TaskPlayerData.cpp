/*
 * Holds the errands and the tasks of day and week as the server last told them, and keeps their
 * red dots in step. InitData ties replies to the Read methods, and counted deeds to Count, which
 * goes through TaskManager and comes back here as ReqUpdate. A reply that is read ends in Changed,
 * which sets the dots and then tells the listeners. ToRead alone does neither; ReconnectionRead
 * adds that step.
 */
#include "game/deeds/TaskPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "game/deeds/TaskManager.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "net/GameKbeManager.h"
#include "sdk/GameSDKManager.h"

namespace {
enum Request { ErrandList = 1301, SubmitErrand = 1303, RefreshErrand = 1305, UpdateDaily = 1311, SubmitDaily = 1312, RefreshDaily = 1313, UpdateWeek = 1321, SubmitWeek = 1322 };
constexpr std::size_t errandSlots = 3;

// Deeds that count by themselves, by their request.
constexpr std::pair<int, DailyTaskType> ofDay[] = {
    {410, DailyTaskType::Touch}, {411, DailyTaskType::Brush}, {415, DailyTaskType::Bath}, {1901, DailyTaskType::Adventure}, {2401, DailyTaskType::CatGame},
    {2402, DailyTaskType::GameCloseness}, {3141, DailyTaskType::FarmOrder}, {3211, DailyTaskType::GuestOrder}, {3701, DailyTaskType::Promotion},
    {4931, DailyTaskType::GardenGarbage}, {5112, DailyTaskType::HouseTrip}, {5132, DailyTaskType::HouseGarbage}, {5202, DailyTaskType::MopUp},
    {5323, DailyTaskType::GuildOffering}, {5402, DailyTaskType::HouseDress}};
constexpr std::pair<int, WeekTaskType> ofWeek[] = {
    {410, WeekTaskType::TouchOrBrush}, {411, WeekTaskType::TouchOrBrush}, {514, WeekTaskType::RoomLitter}, {515, WeekTaskType::RoomWater}, {2401, WeekTaskType::CatGame}};
// Goes through both lists to the end, because a request can stand in each: 410 is Touch for the
// day and TouchOrBrush for the week.
void Count(int request) {
    for (const auto& [deed, task] : ofDay)
        if (deed == request) TaskManager::UpdateDailyTaskProcess(task);
    for (const auto& [deed, task] : ofWeek)
        if (deed == request) TaskManager::UpdateWeekTaskProcess(task);
}
}  // namespace

// --- what the server tells. Requests without a reply of their own are answered as one of these ---

void TaskPlayerData::InitData() {
    // A reply whose state is below leastState is dropped before anything is read or raised. The
    // two errand replies need at least 1, since ReadErrands empties the list before it fills it;
    // for the others 0 is enough.
    const auto on = [this](int request, void (TaskPlayerData::*read)(const Json&), int leastState = 0) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [this, read, leastState](int, const Json& reply) {
            if (reply["state"].i32() < leastState) return;
            (this->*read)(reply);
            Changed();
        });
    };
    on(ErrandList, &TaskPlayerData::ReadErrands, 1);
    on(SubmitErrand, &TaskPlayerData::ReadErrands, 1);
    on(UpdateDaily, &TaskPlayerData::ReadDaily);
    on(RefreshDaily, &TaskPlayerData::ReadDaily);
    on(UpdateWeek, &TaskPlayerData::ReadWeek);
    // Items can change without any reply about tasks, so the dots are checked then too.
    Data<ItemPlayerData>().ModifySuccess.Add(this, [this] { Changed(); });
    const auto count = [this](int deed) { GameKbeManager::GetInstance().WithEach(deed, this, [deed](const Json&) { Count(deed); }); };
    for (const auto& [deed, task] : ofDay) count(deed);
    for (const auto& [deed, task] : ofWeek) count(deed);
}
void TaskPlayerData::ToRead(const Json& snapshot) {
    // ReadDaily and ReadWeek only overwrite the position they are given, so a task that is gone
    // from the snapshot would otherwise stay.
    errands.clear(), daily_.clear(), week_.clear();
    ReadErrands(snapshot["taskPlayerData"]);
    leftDailyTaskCount = snapshot["dailyTaskData"]["leftRefresh"].i32();
    MyJsonUtils::EachRecord(snapshot["dailyTaskData"]["taskList"], [this](const Json& task) { ReadDaily(task); });
    MyJsonUtils::EachRecord(snapshot["weekTaskData"]["taskList"], [this](const Json& task) { ReadWeek(task); });
}
void TaskPlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    Changed();
}

void TaskPlayerData::ReadErrands(const Json& data) {
    // The list comes whole each time, so it is built anew. Errands beyond the first three are
    // ignored.
    errands.clear();
    for (const Json& errand : data["taskList"])
        if (errands.size() < errandSlots) errands.push_back({errand["principal"].i32(), errand["taskId"].str()});
    leftTaskCount = data["leftCount"].i32();
    leftRefreshCount = data["leftRefresh"].i32();
}
void TaskPlayerData::ReadDaily(const Json& data) {
    // The position is the key, not the task's id: a task that was changed for another takes the
    // place of the old one.
    daily_[data["position"].i32()] = BaseTaskProcess(TaskPeriod::Day, data);
    // Read only if it was sent. A record without it, as in a list of tasks, must not touch the
    // number that ToRead has just set.
    if (data.has("leftRefresh")) leftDailyTaskCount = data["leftRefresh"].i32();
}
void TaskPlayerData::ReadWeek(const Json& data) { week_[data["position"].i32()] = BaseTaskProcess(TaskPeriod::Week, data); }

// --- what waits for the player ---

void TaskPlayerData::Changed() {
    // The dots go first, so that whoever hears onChange already finds them right.
    CheckTaskMessage();
    onChange.Raise();
}
// Whatever was there before: its task may have been changed for another, or its day may be over.
void TaskPlayerData::CheckTaskMessage() const {
    // Collects the key of each finished task. Errands go by their bare id, those of day and week
    // by a key that includes the period.
    std::vector<std::string> waiting;
    for (const TaskProcess& errand : errands)
        if (errand.CheckComplete()) waiting.push_back(errand.taskId);
    for (const TaskPeriod period : {TaskPeriod::Day, TaskPeriod::Week})
        for (const auto& [position, task] : Of(period))
            if (task.CanSubmit()) waiting.push_back(TasksLoader::Key(period, task.taskID));
    MessageManager& messages = MessageManager::GetInstance();
    const auto isLit = [&messages](const std::string& task) { return messages.CheckRedDotMessageKey(RD_1(task)); };
    const auto lit = std::ranges::count(messages.GetMessageKey(), "RD_1", &MessageManager::GetMessageType);
    // Both tests are needed to know that the dots are the same. If A is lit and B waits, the
    // numbers agree but B is dark; if A and B are lit and only A waits, all that wait are lit but
    // one dot is left over.
    if (lit == std::ranges::ssize(waiting) && std::ranges::all_of(waiting, isLit)) return;
    // Which dots are out of date isn't worked out: all of this type go, and those that wait are
    // lit again below.
    if (lit > 0) messages.RemoveRedDot_MessageType("RD_1");
    for (const std::string& task : waiting) messages.AddRedDotMessageKey(RD_1(task), 0);
}

const BaseTaskProcess* TaskPlayerData::Find(TaskPeriod period, int position) const {
    const auto found = Of(period).find(position);
    return found == Of(period).end() ? nullptr : &found->second;
}
bool TaskPlayerData::HasCanSubmit(TaskPeriod period) const {
    return std::ranges::any_of(Of(period), [](const auto& task) { return task.second.CanSubmit(); });
}
bool TaskPlayerData::IsAllSubmited(TaskPeriod period) const {
    // Also true when the period has no tasks at all, for instance before they have been read.
    return std::ranges::all_of(Of(period), [](const auto& task) { return task.second.taskStatus == 1; });
}
bool TaskPlayerData::CheckTaskCompleteState() const { return HasCanSubmit(TaskPeriod::Day) || HasCanSubmit(TaskPeriod::Week); }

// --- requests ---

void TaskPlayerData::Ask(int type, const std::string& taskId, Heard success, Heard fail) {
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", type}, {"taskId", taskId}}), this, std::move(success), std::move(fail));
}
void TaskPlayerData::SubmitTask(const std::string& taskId, Heard success, Heard fail) { Ask(SubmitErrand, taskId, std::move(success), std::move(fail)); }
void TaskPlayerData::ReqRefreshOneTask(const std::string& taskId, Heard success, Heard fail) { Ask(RefreshErrand, taskId, std::move(success), std::move(fail)); }

void TaskPlayerData::RefreshForAdvert(const std::string& taskID, Heard success, Heard fail) {
    // The callbacks are copied into the lambda because the answer may come after this method has
    // returned. Without a result no refresh is requested, and fail then gets the advert's answer
    // instead of a reply from the server, so it has to cope with both.
    GameSDKManager::GetInstance().ReqPlayADS(AdsEnterKind::DailyTaskRefresh, this, [this, taskID, success, fail](const Json& answer) {
        if (answer["result"].i32() == 0) return fail(answer);
        Ask(RefreshDaily, taskID, success, fail);
    }, true);
}

void TaskPlayerData::ReqSubmit(TaskPeriod period, const std::string& taskID, Heard success, Heard fail) {
    Ask(period == TaskPeriod::Day ? SubmitDaily : SubmitWeek, taskID, std::move(success), std::move(fail));
}
// addNum is what was done now, not the new total: a task at 3 that gets 2 more sends 2. The task
// here stays at 3 until the reply reaches ReadDaily or ReadWeek, and no callbacks are needed for
// that.
void TaskPlayerData::ReqUpdate(const BaseTaskProcess& task, int addNum) {
    const Json request = Json::object({{"type", task.period == TaskPeriod::Day ? UpdateDaily : UpdateWeek}, {"taskId", task.taskID}, {"taskProcess", addNum}});
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, nullptr, nullptr, false);
}
