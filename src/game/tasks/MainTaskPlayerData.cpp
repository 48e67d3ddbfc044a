/*
 * Keeps the player's main tasks in two lists: all_ holds what the server knows as started plus
 * what the table's conditions have opened here, and shown_ is a sorted copy without the paid ones.
 * Records come by snapshot or reply, Read merges them by id, OpenAndClose applies the conditions,
 * and Changed rebuilds shown_, sets the red dot and wakes the listeners. ToRead must come before
 * InitOver; until then lastCheck_ is 0 and _UpdateData does nothing. The Req_ methods leave the
 * lists alone; these change in the handlers of InitData.
 */
#include "game/tasks/MainTaskPlayerData.h"

#include <algorithm>
#include <tuple>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/GameTimeManager.h"
#include "core/JsonReaders.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/RewardItem.h"
#include "game/messages/MessageManager.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "net/GameKbeManager.h"

namespace {
// Each number serves twice: a request carries it as its type, and InitData listens for the answer
// at KbeConst::Client_Start plus the same number, for StartTask at Client_Start + 5711.
enum Request { StartTask = 5711, SetTaskState = 5712, GetTaskRwd = 5713 };
Json Ask(Request type, const MainTaskId& id) { return Json::object({{"type", static_cast<int>(type)}, {"taskKind", id.taskKind}, {"taskId", id.taskId}}); }
MainTaskId IdOf(const Json& data) { return {data["taskKind"].str(), data["taskId"].str()}; }
}  // namespace

// Null for an id the table lacks. Read drops such records and OpenAndClose takes its ids from the
// table itself, so states in the lists use the result without a test.
const MainTaskCfg* MainTaskState::Cfg() const { return Table<MainTaskLoader>().GetMainTaskTaskCfg(id); }

// --- what the server tells ---

void MainTaskPlayerData::InitData() {
    for (const int request : {StartTask, SetTaskState, GetTaskRwd})
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [this](int, const Json& reply) {
            if (reply["state"].i32() != 1) return;
            // The record goes in first, because OpenAndClose looks in all_ for a paid predecessor.
            Read(reply["taskData"]);
            OpenAndClose();                      // a claimed one lets its followers open
            Changed();
        });
    // Either news can open a task in a second that was already checked. A lastCheck_ of 1 lets the
    // next _UpdateData through, while min keeps a 0 at 0, so news before InitOver starts nothing.
    for (const int news : {ClientMessageConst::Key_5723_OnHotelLevelModify, ClientMessageConst::Key_5724_OnCollectGameModify})
        QEventSystem::GetInstance().Register(news, this, [this](int, const Json&) { lastCheck_ = std::min<std::int64_t>(lastCheck_, 1); });
    // An open task of new players hides the dot but leaves the list as it is, so Changed isn't
    // needed.
    Data<NewPlayerTaskPlayerData>().onChange.Add(this, [this] { CheckRD(); });
}
void MainTaskPlayerData::ToRead(const Json& snapshot) {
    // Opened but unstarted tasks go too; OpenAndClose finds them again in InitOver.
    all_.clear();
    MyJsonUtils::EachRecord(snapshot["mainTaskPlayerData"]["taskList"], [this](const Json& data) { Read(data); });
}
void MainTaskPlayerData::ReconnectionRead(const Json& snapshot) {
    ToRead(snapshot);
    InitOver();
}
void MainTaskPlayerData::InitOver() {
    // The conditions read the hotel level, the days and the won levels, so those records must be
    // there before this runs.
    OpenAndClose();
    Changed();
    lastCheck_ = DateUtils::GetNowTimeUnix();
}

// What the server knows was started. One that is paid stays, also when its time is over: others wait for it.
void MainTaskPlayerData::Read(const Json& data) {
    MainTaskState state{IdOf(data), true, data["taskProcess"].i32(), data["taskSubmit"].i32() == 1};
    if (!state.Cfg() || (!state.taskSubmit && state.Cfg()->unlockReq.time.IsOutDate())) return;
    const auto known = std::ranges::find(all_, state.id, &MainTaskState::id);
    // A known task is replaced where it stands: one opened here becomes a started one, and the
    // order CheckRD goes by is kept.
    known == all_.end() ? void(all_.push_back(std::move(state))) : void(*known = std::move(state));
}

// --- which are open ---

bool MainTaskPlayerData::IsUnlocked(const MainTaskCfg& task) const {
    const MainTaskUnlockReq& req = task.unlockReq;
    if (!req.time.IsUnlock()) return false;
    // A predecessor counts just when both its kind and its id are given; it must then be in all_
    // and paid.
    if (!req.preTask.taskId.empty() && !req.preTask.taskKind.empty()) {
        const MainTaskState* before = GetMainTaskState(req.preTask);
        if (!before || !before->taskSubmit) return false;
    }
    if (Data<HotelLevelPlayerData>().currentLevel < req.hotelLevel || Data<TimePlayerData>().totalDays < req.signin) return false;
    return req.collectGame.empty() || Data<CollectGamePlayerData>().CheckPassLevel(CollectGameLevel(req.collectGame));
}

bool MainTaskPlayerData::OpenAndClose() {
    // Paid tasks are spared, or their followers would lose the predecessor they look for. One pass
    // over the table is enough, since a task added here is unpaid and can't unlock another.
    bool changed = std::erase_if(all_, [](const MainTaskState& state) { return !state.taskSubmit && state.Cfg()->unlockReq.time.IsOutDate(); }) > 0;
    for (const MainTaskCfg& task : Table<MainTaskLoader>().GetAllMainTask())
        if (!GetMainTaskState(task.id) && IsUnlocked(task)) {
            all_.push_back({task.id});
            changed = true;
        }
    return changed;
}
void MainTaskPlayerData::_UpdateData() {
    const std::int64_t now = DateUtils::GetNowTimeUnix();
    if (lastCheck_ == 0 || now <= lastCheck_) return;
    lastCheck_ = now;
    // Listeners are woken just when a task came or went, not at each check.
    if (OpenAndClose()) Changed();
}

// What can be taken first, then what can be started.
void MainTaskPlayerData::Changed() {
    shown_.clear();
    std::ranges::copy_if(all_, std::back_inserter(shown_), [](const MainTaskState& state) { return !state.taskSubmit; });
    // The swapped a and b make kind and stage descend while the id ascends. Within a kind,
    // CanSubmit (2) comes before CanStart (1) and InProgress (0); ids compare as text, so "10"
    // stands before "9".
    std::ranges::sort(shown_, [](const MainTaskState& a, const MainTaskState& b) {
        return std::tuple(b.id.taskKind, b.GetStage(), a.id.taskId) < std::tuple(a.id.taskKind, a.GetStage(), b.id.taskId);
    });
    CheckRD();
    onChange.Raise();
}

// One dot, for the first that waits; none while the tasks of new players lead the way.
void MainTaskPlayerData::CheckRD() const {
    // Goes by the order of all_, not by the sorted list. Above InProgress are CanStart and
    // CanSubmit.
    const auto waiting = std::ranges::find_if(all_, [](const MainTaskState& state) { return state.GetStage() > MainTaskState::InProgress; });
    const bool isLit = waiting != all_.end() && !Data<NewPlayerTaskPlayerData>().GetCurrentExcelData();
    MessageManager& messages = MessageManager::GetInstance();
    // The right dot is already lit, so it isn't taken away and set anew.
    if (isLit && messages.CheckRedDotMessageKey(RD_32(waiting->id.taskKind, waiting->id.taskId))) return;
    if (messages.CheckRedDotMessageType("RD_32")) messages.RemoveRedDot_MessageType("RD_32");
    if (isLit) messages.AddRedDotMessageKey(RD_32(waiting->id.taskKind, waiting->id.taskId), 0);
}

// --- what is asked ---

const MainTaskState* MainTaskPlayerData::GetMainTaskState(const MainTaskId& id) const {
    // The pointer leads into all_ and holds until a task is added or erased there.
    const auto found = std::ranges::find(all_, id, &MainTaskState::id);
    return found == all_.end() ? nullptr : &*found;
}
bool MainTaskPlayerData::HasTaskCanStart() const {
    return std::ranges::any_of(shown_, [](const MainTaskState& state) { return state.GetStage() == MainTaskState::CanStart; });
}
bool MainTaskPlayerData::HasTaskCanSubmit() const {
    return std::ranges::any_of(shown_, [](const MainTaskState& state) { return state.GetStage() == MainTaskState::CanSubmit; });
}
std::string MainTaskPlayerData::GetCurrentTaskTitle() const { return shown_.empty() ? "无" : shown_.front().Cfg()->title; }

void MainTaskPlayerData::Req_StartTask(const MainTaskId& id, Done success, Done fail) {
    const auto refused = [fail](const Json& reply) {
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -2 ? "任务不存在" : "更新任务状态发生错误:" + std::to_string(state));
        fail();
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Ask(StartTask, id), this, [success](const Json&) { success(); }, refused);
}
void MainTaskPlayerData::Req_GetTaskRwd(const MainTaskId& id, Done success, Done fail) {
    const auto paid = [success](const Json& reply) {
        // Shows what the server says it paid, not the rewards of the table.
        PopUp<CommonShowRewardMenu>().DoShowAni(MyJsonUtils::ReadRewardItemList(reply["rewardList"]));
        success();
    };
    const auto refused = [fail](const Json& reply) {
        const int state = reply["state"].i32();
        SceneManager::ShowCommonLineTip(state == -3 ? "任务已完成, 无法重复提交" : state == -2 ? "任务条件未完成" : "提交任务错误");
        fail();
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Ask(GetTaskRwd, id), this, paid, refused);
}

void MainTaskPlayerData::CheckAllTask(const std::string& taskType, const std::string& value) {
    auto* tasks = FindData<MainTaskPlayerData>();
    const int amount = MyJsonUtils::ParseInt(value);
    if (!tasks || amount < 1) return;
    // Paid tasks aren't in shown_, and unstarted ones are skipped, so what is won before the start
    // doesn't count.
    for (const MainTaskState& state : tasks->shown_) {
        if (!state.isStart || state.Cfg()->taskType != taskType) continue;
        Json request = Json::object({{"type", static_cast<int>(SetTaskState)}});
        // taskProcess carries what was just done, not the sum: with 4 done and a value of 1, it
        // sends 1.
        request.set("taskData", Json::object({{"taskKind", state.id.taskKind}, {"taskId", state.id.taskId}, {"taskProcess", amount}, {"taskSubmit", 0}}));
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, tasks, nullptr, nullptr, false);
    }
}
