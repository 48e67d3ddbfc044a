// The event of a new player's first days. Its day follows from the account's age; what has been reached is read from the account's other
// records, after each change. Only some deeds leave none, and the client reports them.
#include <algorithm>
#include <cstdlib>
#include <map>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/farm/FarmLoader.h"
#include "game/newguide/NewGuideLoader.h"
#include "game/newguide/NewGuidePlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1, isSigned = -2, tooEarly = -3;
using enum NewGuideTaskType;
int ParseInt(const std::string& text) { return std::atoi(text.c_str()); }  // of requests, too

Json& Event(Json& pages) { return pages.at("4").at("newGuidePD"); }
// The day that Follow stored last; it is not worked out anew here.
int Today(Json& pages) { return Event(pages)["day"].i32(); }
bool IsOpen(int day) { return day >= 1 && day <= NewGuidePlayerData::ActivityTotalDay; }

// --- the tasks of a day: "1_3_0#2_1_1" ---

struct State {
    int progress = 0;
    bool taken = false;
};
using States = std::map<int, State>;

// Adds an empty record when the day has none, so callers needn't test for it but must keep the
// number within range themselves.
Json& DayOf(Json& pages, int number) {
    Json& days = Event(pages).at("taskData");
    for (Json& day : days.items())
        if (day["day"].i32() == number) return day;
    return days.push(Json::object({{"day", number}, {"task", ""}, {"giftTask", ""}}));
}
// "1_3_0#2_1_1" gives task 1 with progress 3, not taken, and task 2 with progress 1, taken.
// Entries without exactly three fields are dropped, which also covers the empty text of a new day.
States Read(const Json& day) {
    States states;
    for (const std::string& entry : MyStringUtil::Split(day["task"].str(), '#')) {
        const std::vector<std::string> fields = MyStringUtil::Split(entry, '_');
        if (fields.size() == 3) states[ParseInt(fields[0])] = {ParseInt(fields[1]), fields[2] == "1"};
    }
    return states;
}
// Replaces the day's whole text. Changes made to the map are lost unless this follows, and
// anything written to the tasks between Read and Write would be overwritten.
void Write(Json& day, const States& states) {
    std::string text;
    for (const auto& [task, state] : states)
        text += (text.empty() ? "" : "#") + std::to_string(task) + "_" + std::to_string(state.progress) + (state.taken ? "_1" : "_0");
    day.set("task", text);
}
// The id is a day and an index: "3_2" asks for task 2 of day 3. The added "_" is there because two
// fields are read below, even from an id that has no separator. Text that isn't a number becomes
// 0.
const NewGuideTask* Asked(const Json& request, bool isGift) {
    const std::vector<std::string> fields = MyStringUtil::Split(request["taskId"].str() + "_", '_');
    return Table<NewGuideLoader>().GetNewGuideTaskCfg({isGift, ParseInt(fields[0]), ParseInt(fields[1])});
}

// The result is measured against GetMaxProcess by the callers. Some kinds give an amount, such as
// a closeness level; others only whether it is done: to collect 5 of an item, owning 4 gives 0 and
// owning 5 gives 1.
int Reached(const Json& pages, const NewGuideTask& task) {
    const int target = ParseInt(task.Target());
    if (task.taskType == PassLevel) return HasPassedLevel(pages, task.num);
    // Before the cat itself is there, its pieces are the progress. Once it is, the task is
    // complete however many pieces remain.
    if (task.taskType == MeetCat) return FindCat(pages, task.Amount()) ? task.GetMaxProcess() : PiecesOf(pages, task.Amount());
    if (task.taskType == Closeness) return FindCat(pages, target) ? FindCat(pages, target)->closenessLv : 0;
    if (task.taskType == Suit) return HasSuit(pages, target);
    if (task.taskType == Collect) return Owned(pages, task.Target()) >= task.Amount();
    // The kinds that the client reports end here with 0, so Follow never touches their progress.
    if (task.taskType != FarmArea) return 0;
    const int camp = pages["3"]["farmPlayerData"]["farmData"]["farmLevel"].i32();
    return Table<FarmLoader>().IsUnlockedAt(static_cast<FarmAreaType>(target), camp);
}

// --- points, and the rewards for them: "120#1_2" ---

int AddPoints(Json& pages, int more) {
    const std::string& before = Event(pages)["processData"].str();
    // The part before the "#" is the points, the rest is kept as it is: 30 more turn "120#1_2"
    // into "150#1_2". The text must contain a "#", or the second substr throws.
    const int points = ParseInt(before.substr(0, before.find('#'))) + more;
    Event(pages).set("processData", std::to_string(points) + before.substr(before.find('#')));
    return points;
}
// For the points there are; without an id all that there are.
std::vector<RewardItem> CollectProcess(Json& pages, const std::string& id, std::string& taken) {
    // A copy, as the stored text is replaced at the end.
    const std::string data = Event(pages)["processData"].str();
    const std::size_t mark = data.find('#');
    const std::vector<std::string> before = MyStringUtil::Split(data.substr(mark + 1), '_');
    std::vector<RewardItem> rewards;
    for (const NewGuideProcess& reward : Table<NewGuideLoader>().GetAllProcess()) {
        // Passed over are rewards other than the one asked for, those that need more points than
        // there are, and those already in the list.
        if ((!id.empty() && reward.refId != id) || reward.process > ParseInt(data.substr(0, mark)) || std::ranges::count(before, reward.refId)) continue;
        taken += (taken.empty() ? "" : "_") + reward.refId;
        rewards.insert(rewards.end(), reward.rewardList.begin(), reward.rewardList.end());
    }
    // A "_" is needed only if something already stands behind the "#": "120#" becomes "120#1", and
    // "120#1" becomes "120#1_2".
    if (!taken.empty()) Event(pages).set("processData", data + (mark + 1 < data.size() ? "_" : "") + taken);
    return rewards;
}
// All that was reached and never taken: for its points, too, and for whom they bring an inviter's present.
std::vector<RewardItem> CollectRest(Json& pages) {
    std::vector<RewardItem> rest;
    for (int number = 1; number <= NewGuidePlayerData::taskDays; ++number) {
        States states = Read(DayOf(pages, number));
        for (const NewGuideTask& task : Table<NewGuideLoader>().GetAllTasks()) {
            // Gifts are bought, not reached, so they are never handed out here.
            if (task.id.isGift || task.id.day != number || states[task.id.taskIdx].taken || states[task.id.taskIdx].progress < task.GetMaxProcess()) continue;
            states[task.id.taskIdx].taken = true;
            // Each task's points are added at once, so the rewards for points must be collected
            // after this loop. With 100 points and two open tasks of 20, a reward at 130 is
            // included.
            AddPoints(pages, task.processPoint);
            rest.insert(rest.end(), task.taskRwd.begin(), task.taskRwd.end());
        }
        Write(DayOf(pages, number), states);
    }
    std::string taken;
    const std::vector<RewardItem> forPoints = CollectProcess(pages, "", taken);
    rest.insert(rest.end(), forPoints.begin(), forPoints.end());
    CollectInvitation(pages, rest);
    return rest;
}

// --- days ---

void Follow(GameServer& game, Json& account) {
    Json& pages = account.at("pages");
    // Counts from midnight to midnight, not in spans of 24 hours: an account made at 23:00 is on
    // its second day at 01:00.
    const std::int64_t age = DateUtils::GetDayStart(GameServer::Now()) - DateUtils::GetDayStart(account["since"].i64());
    // Read before the new day is stored. Together they show the one change at which the event
    // ends, so the rest is sent once and not after every later change.
    const bool wasOpen = IsOpen(Today(pages));
    Event(pages).set("day", age / DateUtils::Day + 1);
    if (wasOpen && Today(pages) > NewGuidePlayerData::ActivityTotalDay) SendRest(game, pages, "七日任务", CollectRest(pages));
    // Only days that have begun are followed, and no more than have tasks. Later days of the event
    // leave time to take what was reached.
    for (int number = 1; IsOpen(Today(pages)) && number <= std::min(Today(pages), NewGuidePlayerData::taskDays); ++number) {
        Json& day = DayOf(pages, number);
        States states = Read(day);
        for (const NewGuideTask& task : Table<NewGuideLoader>().GetAllTasks()) {
            if (task.id.isGift || task.id.day != number) continue;
            const int reached = std::min(Reached(pages, task), task.GetMaxProcess());
            // Progress never falls, for instance when collected items are spent again. It also
            // means that news is sent only for a real step.
            if (reached <= states[task.id.taskIdx].progress) continue;
            states[task.id.taskIdx].progress = reached;
            const std::string news = std::to_string(task.id.taskIdx) + "_" + std::to_string(reached);
            game.Push(game.Asking(), Json::object({{"type", 4899}, {"key", 0}, {"state", 1}, {"day", number}, {"taskState", news}}));
        }
        Write(day, states);
    }
}

// Only for deeds that leave no record. Anything else is refused, so a client can't report progress
// that Follow reads for itself.
int Count(Json& pages, const Json& request, Json& reply) {
    const NewGuideTask* task = Asked(request, false);
    const bool isReported = task && (task->taskType == FeedCat || task->taskType == Cook || task->taskType == Promotion);
    if (!isReported || request["addNum"].i32() < 1 || !IsOpen(Today(pages))) return refused;
    Json& day = DayOf(pages, task->id.day);
    States states = Read(day);
    int& progress = states[task->id.taskIdx].progress;
    // A task of a later day is answered with its progress unchanged. The added number is capped
    // first, so the sum can't overflow: with a maximum of 5 and 3 stored, 1000 gives 5.
    if (task->id.day <= Today(pages)) progress = std::min(progress + std::min(request["addNum"].i32(), task->GetMaxProcess()), task->GetMaxProcess());
    reply.set("taskState", progress);
    Write(day, states);
    return 1;
}

// --- sign-ins: "1_2_5" ---

int SignIn(GameServer& game, Json& pages, int day, Json& reply) {
    const std::string& before = Event(pages)["signIn"].str();
    const std::vector<std::string> days = MyStringUtil::Split(before, '_');
    // No reward for a day means that there is no such sign-in, which also turns away numbers out
    // of range.
    if (!IsOpen(Today(pages)) || Table<NewGuideLoader>().GetSignRwd_Day(day).empty()) return refused;
    if (std::ranges::count(days, std::to_string(day))) return isSigned;
    // The new text is complete before it replaces the one that "before" refers to. Day 5 turns
    // "1_2" into "1_2_5".
    Event(pages).set("signIn", before + (before.empty() ? "" : "_") + std::to_string(day));
    reply.set("day", day);
    return Trade(game, pages, {}, Table<NewGuideLoader>().GetSignRwd_Day(day)) ? 1 : refused;
}

// --- what is asked ---

int TakeTask(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const NewGuideTask* task = Asked(request, false);
    if (!task || task->id.day > Today(pages) || !IsOpen(Today(pages))) return refused;
    Json& day = DayOf(pages, task->id.day);
    States states = Read(day);
    State& state = states[task->id.taskIdx];
    // A task without an entry gets an empty state from the map, with progress 0, and is refused
    // here like any unfinished one.
    if (state.taken || state.progress < task->GetMaxProcess()) return refused;
    state.taken = true;
    // The mark and the points are written before the trade, so the pages it works on already show
    // the task as taken.
    Write(day, states);
    reply.set("processPoint", AddPoints(pages, task->processPoint));
    return Trade(game, pages, {}, task->taskRwd) ? 1 : refused;
}

int BuyGift(GameServer& game, Json& pages, const Json& request) {
    const NewGuideTask* gift = Asked(request, true);
    if (!gift || gift->id.day > Today(pages) || !IsOpen(Today(pages))) return refused;
    Json& day = DayOf(pages, gift->id.day);
    const std::string& before = day["giftTask"].str();
    // "giftTask" lists the indexes bought that day, such as "1#3". Each gift can be bought once.
    if (std::ranges::count(MyStringUtil::Split(before, '#'), std::to_string(gift->id.taskIdx))) return refused;
    day.set("giftTask", before + (before.empty() ? "" : "#") + std::to_string(gift->id.taskIdx));
    return Trade(game, pages, {gift->currType, gift->currNum}, gift->taskRwd) ? 1 : refused;
}

int TakeProcess(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    std::string taken;
    const std::vector<RewardItem> rewards = CollectProcess(pages, id, taken);
    // Nothing collected means that the points don't suffice, the reward was taken before, or the
    // id is unknown; these get one answer.
    if (taken.empty() || !IsOpen(Today(pages))) return refused;
    reply.set("processId", taken);
    return Trade(game, pages, {}, rewards) ? 1 : refused;
}
}  // namespace

void InstallNewGuideHandlers(GameServer& game) {
    game.changed.push_back([&game](Json& account) { Follow(game, account); });
    GameServer::On(4801, [&game](Json& pages, const Json&, Json& reply) { return SignIn(game, pages, Today(pages), reply); });
    GameServer::On(4802, [&game](Json& pages, const Json& request, Json& reply) {
        // Makes up for a missed day, so only days before today are let through. Today has its own
        // request above.
        return request["day"].i32() >= Today(pages) ? tooEarly : SignIn(game, pages, request["day"].i32(), reply);
    });
    GameServer::On(4811, [](Json& pages, const Json& request, Json& reply) {
        const int day = request["day"].i32();
        // Checked before DayOf, which would add a record for any number.
        if (day < 1 || day > NewGuidePlayerData::taskDays) return refused;
        reply.set("day", day).set("task", DayOf(pages, day)["task"]);
        return 1;
    });
    GameServer::On(4812, [](Json& pages, const Json& request, Json& reply) { return Count(pages, request, reply); });
    GameServer::On(4813, [&game](Json& pages, const Json& request, Json& reply) { return TakeTask(game, pages, request, reply); });
    GameServer::On(4814, [&game](Json& pages, const Json& request, Json&) { return BuyGift(game, pages, request); });
    GameServer::On(4821, [&game](Json& pages, const Json& request, Json& reply) {
        // CollectProcess reads an empty id as "all", which is what the next request is for, so it
        // is refused here.
        return request["processId"].str().empty() ? refused : TakeProcess(game, pages, request["processId"].str(), reply);
    });
    GameServer::On(4822, [&game](Json& pages, const Json&, Json& reply) { return TakeProcess(game, pages, "", reply); });
}
