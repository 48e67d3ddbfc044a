/*
 * Keeps the finished acts, the unlocked functions and the marks for new acts, joining what is
 * saved on the device with what the server knows. ToRead() loads the local records and then lays
 * the server's data over them, if the snapshot has it; InitOver() leads to Repair(), after asking
 * the server for data that was missing. Requests change the local lists before the reply comes, so
 * the checks agree with them at once. Finished acts that the server hasn't named are sent again by
 * Repair().
 */
#include "game/story/PlayerStoryData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/cats/PlayerCatsData.h"
#include "game/kitchen/KitchPlayerData.h"
#include "game/story/NewStoryLoader.h"
#include "game/story/NewStoryManager.h"
#include "game/tasks/NewPlayerTaskPlayerData.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char *doneActs = "Save_Local_New_Story", *logs = "Save_Local_NewStory_CurrentStory", *newMarks = "Player_Prefs_Key_StoryNewGetData";

bool Has(const std::vector<std::string>& list, const std::string& id) { return std::ranges::find(list, id) != list.end(); }
Json ToArray(const std::vector<std::string>& list) {
    Json array = Json::array();
    for (const std::string& one : list) array.push(one);
    return array;
}
}  // namespace

void PlayerStoryData::InitData() {
    constexpr int unlocked = 3703, whole = 3704;
    QEventSystem::GetInstance().Register(unlocked, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) SetUnlocked(reply["unlockFuncs"]);
    });
    QEventSystem::GetInstance().Register(whole, this, [this](int, const Json& reply) {
        if (reply["state"].i32() == 1) SetServerData(reply["storyPlayerData"]);
    });
}

void PlayerStoryData::ToRead(const Json& snapshot) {
    storyPlayerData.clear();
    if (const auto saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(doneActs))
        for (const Json& id : (*saved)["storyPlayerData"]) Add(id.str());
    ReadLogs();
    readFromServer = snapshot.has("storyPlayerData");
    if (readFromServer) SetServerData(snapshot["storyPlayerData"]);
    marks_.clear();
    const Json marks = PlayerPrefabsUtil::GetPlayerDataJsonObject(newMarks).value_or(Json());
    // The two lists belong together by position; if one is shorter, the rest of the other is
    // dropped.
    for (std::size_t i = 0; i < std::min(marks["ItemList"].size(), marks["ItemNewFlagList"].size()); ++i)
        marks_[marks["ItemList"][i].str()] = marks["ItemNewFlagList"][i].i32();
}

// What was done without the server's knowledge stays done.
void PlayerStoryData::SetServerData(const Json& data) {
    // known_ is replaced while the done list only grows: with A and B here and B and C from the
    // server, A, B and C are done, and Repair() later sends A.
    known_ = MyJsonUtils::ReadStringList(data, "storyStep");
    const std::size_t before = storyPlayerData.size();
    for (const std::string& id : known_) Add(id);
    if (storyPlayerData.size() > before) SaveDone();
    SetUnlocked(data["unlockFuncs"]);
    playerVersion = data["storyVersion"].i32();
}
void PlayerStoryData::SetUnlocked(const Json& keys) {
    // Unlike acts, functions are replaced, so one that the server doesn't name drops out of the
    // list; Repair() asks again for those of finished acts.
    unlockFuncList.clear();
    for (const Json& key : keys) unlockFuncList.push_back(key.str());
}

// --- what counts ---

bool PlayerStoryData::CheckStoryRefId(const std::string& id) const {
    // An empty id counts as not done even with flag_OppenAllStory. For a player of version 1,
    // "50_21" is done without being listed, while "100_1" has to be in the list.
    if (id.empty()) return false;
    return GameManager::flag_OppenAllStory || (playerVersion != 0 && !IsNewVersionAct(id)) || Has(storyPlayerData, id);
}
bool PlayerStoryData::CheckUnlockFunc(const std::string& funcKey) {
    // Static, so either side may be missing: without the player's data the manager's HasOpened()
    // can still open a function, and the other way round.
    const auto* progress = FindData<PlayerStoryData>();
    const auto* stories = FindManager<NewStoryManager>();
    return GameManager::flag_OppenAllStory || (progress && (progress->playerVersion != 0 || Has(progress->unlockFuncList, funcKey))) || (stories && stories->HasOpened(funcKey));
}

void PlayerStoryData::Add(const std::string& id) {
    if (!id.empty() && !Has(storyPlayerData, id)) storyPlayerData.push_back(id);
}
void PlayerStoryData::Forget(const std::string& id) { std::erase(storyPlayerData, id); }
void PlayerStoryData::SaveDone() const { PlayerPrefabsUtil::SavePlayerData(doneActs, Json::object({{"storyPlayerData", ToArray(storyPlayerData)}}).dump()); }

// --- requests ---

void PlayerStoryData::ReqAddStory(const std::string& id, const Owner& owner, ReplyCall success) {
    // Must come before Add(), after which the act counts as done and would get no mark. emplace()
    // leaves an existing mark alone, so an act already looked at doesn't become new again.
    if (!CheckStoryRefId(id) && marks_.emplace(id, 1).second) SaveMarks();
    Add(id);
    SaveDone();
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1701}, {"storyStepUpdate", id}}), owner, std::move(success));
}

void PlayerStoryData::ReqUnlockFunc(const std::string& funcKey, const Owner& owner, ReplyCall success) {
    // For a function already in the list nothing is sent and `success` isn't called.
    if (Has(unlockFuncList, funcKey)) return;
    // Not saved on the device: if the request gets lost, Repair() derives the key anew from the
    // finished acts.
    unlockFuncList.push_back(funcKey);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1703}, {"unlockFunc", funcKey}}), owner, std::move(success));
}

// --- on this device ---

void PlayerStoryData::ReadLogs() {
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(logs).value_or(Json());
    const auto read = [&saved](const char* key) {
        std::vector<std::string> log;
        for (const Json& id : saved[key]) log.push_back(id.str());
        return log;
    };
    entered_ = read("localCurrentStoryRefID");
    reached_ = read("localCurrentStoryList");
    ended_ = read("localEndStoryList");
}
bool PlayerStoryData::Note(std::vector<std::string>& log, const std::string& id) {
    if (Has(log, id)) return false;
    log.push_back(id);
    const Json all = Json::object({{"localCurrentStoryRefID", ToArray(entered_)}, {"localCurrentStoryList", ToArray(reached_)}, {"localEndStoryList", ToArray(ended_)}});
    PlayerPrefabsUtil::SavePlayerData(logs, all.dump());
    return true;
}

bool PlayerStoryData::IsItemNewGet(const std::string& id) const {
    const auto mark = marks_.find(id);
    return mark != marks_.end() && mark->second == 1;
}
void PlayerStoryData::ClearNewTag(const std::string& id) {
    if (!IsItemNewGet(id)) return;
    // Set to 0 and not erased, or ReqAddStory() could mark the act as new again.
    marks_[id] = 0;
    SaveMarks();
}
void PlayerStoryData::SaveMarks() const {
    Json ids = Json::array(), flags = Json::array();
    for (const auto& [id, flag] : marks_) ids.push(id), flags.push(flag);
    PlayerPrefabsUtil::SavePlayerData(newMarks, Json::object({{"ItemList", ids}, {"ItemNewFlagList", flags}}).dump());
}

// --- after the login ---

void PlayerStoryData::InitOver() {
    if (readFromServer) return Repair();
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1704}}), this, [this](const Json&) { Repair(); });
}

void PlayerStoryData::Repair() {
    // Runs first because it can add to or take from the acts copied below. The loops use a copy
    // because ReqAddStory() works on storyPlayerData while they run.
    MatchCookingLesson();
    const std::vector<std::string> done = storyPlayerData;
    for (const std::string& id : done)
        if (!Has(known_, id)) ReqAddStory(id, this);
    const auto& table = Table<NewStoryLoader>();
    for (const std::string& id : done)
        for (const std::string& key : table.GetFuncKeysInStory(id))
            if (!CheckUnlockFunc(key)) ReqUnlockFunc(key, this);
    if (!GameManager::flag_OppenAllStory && playerVersion == 0)
        for (const std::string& id : done) RepairStepsOf(id);
    RepairTasks();
    MatchOtherRecords();
}

// Whoever has a dish has had the lesson: played again, it would teach another one. The acts that follow begin by themselves.
void PlayerStoryData::MatchCookingLesson() {
    constexpr const char* lesson = "50_21";
    const auto* kitchen = FindData<KitchPlayerData>();
    if (!kitchen || playerVersion != 0) return;
    // Without a dish the lesson is taken back, so it can be played even if the list had it.
    if (kitchen->kitchenItemDataDic.Empty()) Forget(lesson);
    else Add(lesson);
}

// One after the other: what was opened can be completed, and the next one opened.
void PlayerStoryData::RepairTasks() {
    auto* tasks = FindData<NewPlayerTaskPlayerData>();
    const auto& table = Table<NewStoryLoader>();
    if (!tasks || GameManager::flag_OppenAllStory || playerVersion != 0) return;
    const auto goOn = [this](const Json&) { RepairTasks(); };
    for (const auto& [id, act] : table.GetAllStory())
        for (const auto& [number, step] : act.steps) {
            if (step.taskID <= tasks->lastCompleteTaskIndex || !Has(storyPlayerData, id)) continue;
            // Say task 3 was completed last and a finished act opens and completes task 4. The
            // first round requests the opening; the reply starts a second round, which finds a
            // task current and, if HasReached() agrees, requests the completion. A round that
            // finds nothing to request ends the chain.
            if (step.type == ProgressType::OpenTask && tasks->currentTaskIndex == 0) return tasks->ReqOpenTask(step.taskID, this, goOn);
            if (step.type == ProgressType::CompleteTask && tasks->HasReached(step.taskID, 100)) return tasks->ReqCompleteTask(this, goOn);
        }
}

// A finished act must not leave its button jump behind: "closeBtnJump#Shop" removes the data kept
// for "Shop".
void PlayerStoryData::RepairStepsOf(const std::string& id) {
    const NewStory* act = Table<NewStoryLoader>().GetStory(id);
    auto* stories = FindManager<NewStoryManager>();
    if (!act || !stories) return;
    for (const auto& [number, step] : act->steps)
        if (step.type == ProgressType::Msg && step.msgData.starts_with("closeBtnJump#")) stories->RemoveLocalJumpBtnData(MyStringUtil::Split(step.msgData, '#')[1]);
}

// Acts that tell how something was got count as done when the player has it.
void PlayerStoryData::MatchOtherRecords() {
    const auto* cats = FindData<PlayerCatsData>();
    constexpr int secondCat = 5;
    if (cats && cats->CheckCat(secondCat)) Add("50_8");
    if (Has(storyPlayerData, "50_7"))
        for (const char* act : {"50_8", "50_18", "50_3"}) Add(act);
}
