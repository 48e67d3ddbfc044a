/*
 * Keeps what the player has reached in the event: signed days, the state of tasks, points and the
 * rewards taken for them. ToRead fills it all from the server's snapshot, and later replies and
 * news change single entries; progress and rewards move only on the server's word, never ahead of
 * it. What happens in the game goes out through CheckTask_Type as a request to add progress. Each
 * change ends in Changed, which sets the red dots and tells the screens, except for ToRead, which
 * leaves that to its caller.
 */
#include "game/newguide/NewGuidePlayerData.h"

#include <algorithm>
#include <cstdlib>
#include <tuple>

#include "core/ClientMessageConst.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "sdk/StatisticsHelper.h"

namespace {
constexpr int signIn = 4801, makeUp = 4802, getTasks = 4811, addProgress = 4812, takeTask = 4813, buyGift = 4814, takeProcess = 4821, takeAllProcess = 4822;
constexpr int updateTask = 6899;
// Stands in place of a day's list when everything in it is done and taken.
constexpr const char* allDone = "clear";

int ParseInt(const std::string& text) { return std::atoi(text.c_str()); }  // one bad entry costs itself

// A day of 0 means today's sign-in, any other the day to be made up. States besides these three
// show no box.
void TellRefusal(const std::string& title, int state, int day) {
    constexpr int unknown = -1, isSigned = -2, tooEarly = -3;
    if (state == isSigned) SceneManager::ShowCommonMSGBox(title, day ? "第" + std::to_string(day) + "天已签到过" : "今天已签到过");
    if (state == tooEarly) SceneManager::ShowCommonMSGBox(title, "未到签到日期");
    if (state == unknown) SceneManager::ShowCommonMSGBox(title, "发生未知错误");
}
}  // namespace

// --- what the server tells ---

void NewGuidePlayerData::InitData() {
    // News about a single task: "3_2" says that task 3 of that day now has a progress of two. The
    // added "_" makes sure there is a second field to read.
    QEventSystem::GetInstance().Register(updateTask, this, [this](int, const Json& news) {
        if (news["state"].i32() != 1) return Log::Warning("任务更新信息错误" + std::to_string(news["state"].i32()));
        const std::vector<std::string> fields = MyStringUtil::Split(news["taskState"].str() + "_", '_');
        // Sets the progress alone, so a reward already taken stays taken.
        states_[{false, news["day"].i32(), ParseInt(fields[0])}].taskProcess = ParseInt(fields[1]);
        Changed();
    });
    constexpr int cook = 813;
    // Cooking is read off the requests that go with it: the dish and the number become
    // "item#count", the form that ClentChekProcessAdd splits.
    GameKbeManager::GetInstance().WithEach(cook, this, [](const Json& request) {
        CheckTask_Type(NewGuideTaskType::Cook, request["itemID"].str() + "#" + std::to_string(std::atoi(request["data"][0].str().c_str())));
    });
    // There may be no such manager, and then no gold is reported.
    if (auto* sales = FindManager<ShoppingManager>()) sales->onPromotion.Add(this, [](int gold) { CheckTask_Type(NewGuideTaskType::Promotion, std::to_string(gold)); });
    Data<PlayerCatsData>().onGift.Add(this, [](int catId, int count) { CheckTask_Type(NewGuideTaskType::FeedCat, std::to_string(catId) + "#" + std::to_string(count)); });
}

void NewGuidePlayerData::ToRead(const Json& snapshot) {
    const Json& event = snapshot["newGuidePD"];
    needReSetActivityData = true;
    // Without a valid day the event counts as over, one day past its last.
    currDay = event["day"].i32() > 0 ? event["day"].i32() : ActivityTotalDay + 1;
    oldDay = event["oldDay"].i32();
    // The start of the event's first day: on day 3 it lies two days before this morning.
    // ResetDayilyData counts from it.
    firstDay_ = DateUtils::GetCurrDayStart() - (currDay - 1) * DateUtils::Day;
    processPoint = 0;
    signed_.clear(), states_.clear(), rewarded_.clear();
    // With no event in the snapshot, all sign-in days count as signed.
    for (int day = 1; day <= signDays && !event.isObject(); ++day) signed_.insert(day);
    // Everything was emptied above, so an event that is over keeps nothing from an earlier
    // snapshot.
    if (!IsActivityOpen()) return;
    for (const std::string& day : MyStringUtil::Split(event["signIn"].str(), '_')) signed_.insert(ParseInt(day));
    for (const Json& day : event["taskData"]) ReadDay(day);
    // "120#1_2" means 120 points and the rewards "1" and "2" taken. The added "#" keeps fields[1]
    // there when none was.
    const std::vector<std::string> fields = MyStringUtil::Split(event["processData"].str() + "#", '#');
    processPoint = ParseInt(fields[0]);
    for (const std::string& id : MyStringUtil::Split(fields[1], '_')) rewarded_.insert(id);
}
void NewGuidePlayerData::ReconnectionRead(const Json& snapshot) {
    // Unlike a first reading this also renews the dots and tells the screens.
    ToRead(snapshot);
    Changed();
}
void NewGuidePlayerData::ResetDayilyData() {
    if (currDay == 0) return;                    // nothing is known yet
    // If day 5 was read and two midnights have passed since, this gives 7. Adding one for each
    // call would miss the days in between.
    currDay = static_cast<int>((DateUtils::GetCurrDayStart() - firstDay_) / DateUtils::Day) + 1;  // the device may have slept for days
    Changed();
}

// "1_3_0#2_1_1": the first task has a progress of three, the second's reward was taken.
void NewGuidePlayerData::ReadTasks(int day, const std::string& text) {
    // The text replaces all tasks of the day, so those it leaves out fall back to a fresh state.
    // Gifts come separately and are kept.
    std::erase_if(states_, [day](const auto& state) { return !state.first.isGift && state.first.day == day; });
    if (text == allDone) return Clear(false, day);
    for (const std::string& entry : MyStringUtil::Split(text, '#')) {
        // The padding provides three fields even for a bare "3", which then means no progress and
        // no reward taken.
        const std::vector<std::string> fields = MyStringUtil::Split(entry + "__", '_');
        const NewGuideTaskId id{false, day, ParseInt(fields[0])};
        // Tasks that the tables don't know are dropped.
        if (Table<NewGuideLoader>().GetNewGuideTaskCfg(id)) states_[id] = {ParseInt(fields[1]), fields[2] == "1"};
    }
}
void NewGuidePlayerData::ReadDay(const Json& data) {
    const int day = data["day"].i32();
    ReadTasks(day, data["task"].str());
    if (data["giftTask"].str() == allDone) return Clear(true, day);
    // Lists only gifts that were bought, as "1#2". Buying one finishes it and hands over its
    // contents at once, hence a progress of 1 and taken.
    for (const std::string& gift : MyStringUtil::Split(data["giftTask"].str(), '#'))
        if (!gift.empty()) states_[{true, day, ParseInt(gift)}] = {1, true};
}
// Fills rather than empties: every task or gift of the day becomes finished, with its reward
// taken.
void NewGuidePlayerData::Clear(bool isGift, int day) {
    for (const NewGuideTask& task : Table<NewGuideLoader>().GetAllTasks())
        if (task.id.isGift == isGift && task.id.day == day) states_[task.id] = {task.GetMaxProcess(), true};
}

void NewGuidePlayerData::Changed() {
    // Dots come first, so whoever hears the message finds them up to date.
    CheckRedDots();
    QEventSystem::GetInstance().Send(ClientMessageConst::UpdateNewGuideTask, Json::object());
}

// --- what screens ask ---

bool NewGuidePlayerData::NeedReSetActivityData() { return std::exchange(needReSetActivityData, false) && !IsActivityOpen(); }
// On the last day this says "0天"; only after it comes "--".
std::string NewGuidePlayerData::GetLeftSignDay() const { return currDay > ActivityTotalDay ? "--" : std::to_string(ActivityTotalDay - currDay) + "天"; }
std::int64_t NewGuidePlayerData::GetEndDateTime() const {
    // The rest of today plus the whole days that follow, so on the last day the event ends at
    // midnight.
    return currDay > ActivityTotalDay ? 0 : DateUtils::GetNowTimeUnix() + DateUtils::GetTodayLeftSecond() + (ActivityTotalDay - currDay) * DateUtils::Day;
}
std::string NewGuidePlayerData::GetLeftTime() const {
    if (currDay > ActivityTotalDay) return "活动已结束";
    // 183900 seconds are shown as 2 days, 3 hours and 5 minutes; what is left of a minute is cut
    // off.
    const std::int64_t left = GetEndDateTime() - DateUtils::GetNowTimeUnix();
    return "结束时间 " + std::to_string(left / DateUtils::Day) + "天" + std::to_string(left % DateUtils::Day / DateUtils::Hour) + "小时" +
           std::to_string(left % DateUtils::Hour / DateUtils::Minute) + "分钟";
}

NewGuideTaskState NewGuidePlayerData::GetNewGuidTaskState(const NewGuideTaskId& id) const {
    // Looks without adding, so asking about a task leaves no entry behind.
    const auto found = states_.find(id);
    return found == states_.end() ? NewGuideTaskState() : found->second;
}
bool NewGuidePlayerData::IsTaskFinished(const NewGuideTaskId& id) const {
    const NewGuideTask* task = Table<NewGuideLoader>().GetNewGuideTaskCfg(id);
    return task && GetNewGuidTaskState(id).taskProcess >= task->GetMaxProcess();
}
std::vector<NewGuideTaskId> NewGuidePlayerData::GetAllNewGuidTaskId_Day(int day) const {
    std::vector<NewGuideTaskId> ids = Table<NewGuideLoader>().GetAllNewGuidTaskId_Day(day);
    std::ranges::sort(ids, {}, [this](const NewGuideTaskId& id) {
        // Rewards to be fetched come first, then what is still to be done, then what is settled;
        // within each the kind and the number decide. A finished task 4 thus stands before an
        // unfinished task 1. The ids come from the table itself, so the lookup finds each of them.
        return std::tuple(GetNewGuidTaskState(id).isRwdRcv ? 2 : IsTaskFinished(id) ? 0 : 1, Table<NewGuideLoader>().GetNewGuideTaskCfg(id)->GetTaskType(), id.taskIdx);
    });
    return ids;
}

// --- red dots ---

void NewGuidePlayerData::CheckRedDots() const {
    MessageManager& messages = MessageManager::GetInstance();
    const auto show = [&messages](const RedDotClientMessage& dot, bool is) { is ? messages.AddRedDotMessageKey(dot, 0) : messages.RemoveRedDotMessageKey(dot); };
    // Before the first snapshot currDay is 0 and there is nothing to sign.
    show(RD_21(), currDay >= 1 && !IsDaySigned(currDay));
    for (int day = 1; day <= taskDays; ++day)
        show(RD_22(day), IsActivityOpen() && currDay >= day && std::ranges::any_of(states_, [&](const auto& state) {
                             // A finished task whose reward still waits lights its day. Gifts are
                             // left out, as they are taken the moment they are bought.
                             return state.first.day == day && !state.first.isGift && !state.second.isRwdRcv && IsTaskFinished(state.first);
                         }));
    show(RD_23(), CheckRD_Process() == Rewards::Waiting);
}
NewGuidePlayerData::Rewards NewGuidePlayerData::CheckRD_Process() const {
    if (!IsActivityOpen()) return Rewards::NotYet;
    Rewards found = Rewards::AllTaken;
    // With 60 points, an untaken reward at 50 gives Waiting at once. If that one is taken and
    // another costs 100, the answer is NotYet, and AllTaken remains only when none is open.
    for (const NewGuideProcess& reward : Table<NewGuideLoader>().GetAllProcess()) {
        if (reward.process > processPoint) found = Rewards::NotYet;
        else if (!IsProcessRcvd(reward.refId)) return Rewards::Waiting;
    }
    return found;
}

// --- requests ---

void NewGuidePlayerData::Ask(const Json& request, const Owner& owner, const Applied& apply, ReplyCall success, ReplyCall fail) {
    // The path of all requests of a screen: apply writes the reply into the data and returns what
    // to show, then come the pop-up, Changed and the caller's success, which therefore sees the
    // new state. The cats are noted before sending, so the rewards are shown against those the
    // player had then. Only success and fail are bound to the owner; applying the reply is bound
    // to this.
    const auto done = [this, apply, cats = Data<PlayerCatsData>().GetUnlockedCatList(), success = OwnedCall<const Json&>(owner, std::move(success))](const Json& reply) {
        if (const std::vector<RewardItem> rewards = apply(reply); !rewards.empty()) PopUp<CommonShowRewardMenu>().DoShowAni(PlayerCatsData::AsTheyCome(rewards, cats));
        Changed();
        success(reply);
    };
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, done, OwnedCall<const Json&>(owner, std::move(fail)));
}

std::vector<RewardItem> NewGuidePlayerData::Signed(const Json& reply) {
    // The day comes from the reply, so signing in today and making up a missed day can share this.
    signed_.insert(reply["day"].i32());
    return Table<NewGuideLoader>().GetSignRwd_Day(reply["day"].i32());
}
void NewGuidePlayerData::Req_SignIn(const Owner& owner, ReplyCall success, ReplyCall fail) {
    Ask(Json::object({{"type", signIn}}), owner, [this](const Json& reply) { return Signed(reply); }, std::move(success), [fail = std::move(fail)](const Json& reply) {
        // Tells the player first; the caller's own fail is optional.
        TellRefusal("签到失败", reply["state"].i32(), 0);
        if (fail) fail(reply);
    });
}
void NewGuidePlayerData::Req_Supplement(int day, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Ask(Json::object({{"type", makeUp}, {"day", day}}), owner, [this](const Json& reply) { return Signed(reply); }, std::move(success),
        [day, fail = std::move(fail)](const Json& reply) {
            TellRefusal("补签失败", reply["state"].i32(), day);
            if (fail) fail(reply);
        });
}

void NewGuidePlayerData::Req_GetTaskState(int day, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Ask(Json::object({{"type", getTasks}, {"day", day}}), owner, [this](const Json& reply) {
        ReadTasks(reply["day"].i32(), reply["task"].str());
        // Nothing was won, and an empty list keeps Ask from showing a pop-up.
        return std::vector<RewardItem>();
    }, std::move(success), std::move(fail));
}
void NewGuidePlayerData::Req_GetTaskRwd(const NewGuideTaskId& id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, id](const Json& reply) {
        // Taking a reward needs an id that the table has, since its rewards are read from there.
        // The points are the server's new total, not a sum made here.
        states_[id].isRwdRcv = true;
        processPoint = reply["processPoint"].i32();
        StatisticsHelper::Send_NewGuidTask_Finish(id.ToString(), std::to_string(currDay));
        return Table<NewGuideLoader>().GetNewGuideTaskCfg(id)->taskRwd;
    };
    // The id is sent as "day_number" without isGift; the type of the request tells tasks from
    // gifts.
    Ask(Json::object({{"type", takeTask}, {"taskId", id.ToString()}}), owner, apply, std::move(success), std::move(fail));
}
void NewGuidePlayerData::Req_BuyGiftTask(const NewGuideTaskId& id, const Owner& owner, ReplyCall success, ReplyCall fail) {
    const auto apply = [this, id](const Json&) {
        // Bought means finished and taken in one step, as in ReadDay.
        states_[id] = {1, true};
        return Table<NewGuideLoader>().GetNewGuideTaskCfg(id)->taskRwd;
    };
    Ask(Json::object({{"type", buyGift}, {"taskId", id.ToString()}}), owner, apply, std::move(success), std::move(fail));
}

std::vector<RewardItem> NewGuidePlayerData::TakeProcess(const std::string& ids) {
    std::vector<RewardItem> all;
    // One id or several, as "1_2", so both requests below can use it. An id that the table doesn't
    // know is marked as taken but brings nothing.
    for (const std::string& id : MyStringUtil::Split(ids, '_')) {
        rewarded_.insert(id);
        if (const NewGuideProcess* reward = Table<NewGuideLoader>().GetProcessCfg(id)) all.insert(all.end(), reward->rewardList.begin(), reward->rewardList.end());
    }
    return all;
}
void NewGuidePlayerData::Req_GetProcessRwd(const std::string& processId, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Ask(Json::object({{"type", takeProcess}, {"processId", processId}}), owner, [this](const Json& reply) { return TakeProcess(reply["processId"].str()); }, std::move(success),
        std::move(fail));
}
void NewGuidePlayerData::Req_GetAllProcessRwd(const Owner& owner, ReplyCall success, ReplyCall fail) {
    // Names no rewards itself; the reply lists those that were handed out.
    Ask(Json::object({{"type", takeAllProcess}}), owner, [this](const Json& reply) { return TakeProcess(reply["processId"].str()); }, std::move(success), std::move(fail));
}

// One report counts for such tasks of all days; the server knows which of them have begun.
void NewGuidePlayerData::CheckTask_Type(NewGuideTaskType type, const std::string& value) {
    auto* event = FindData<NewGuidePlayerData>();
    // Reports may come before there is any data or after the event has ended, and are then
    // dropped.
    if (!event || !event->IsActivityOpen()) return;
    for (const NewGuideTask& task : Table<NewGuideLoader>().GetAllTasks()) {
        // Feeding cat 12 three times arrives as "12#3" and adds 3 to a task with "12#5", while one
        // for another cat gets 0 and sends nothing.
        const int number = task.taskType == type ? task.ClentChekProcessAdd(value) : 0;
        if (number < 1) continue;
        const auto apply = [event, id = task.id](const Json& reply) {
            // The reply carries the whole progress, so it replaces the old value instead of adding
            // to it.
            event->states_[id].taskProcess = reply["taskState"].i32();
            event->Changed();
        };
        const Json request = Json::object({{"type", addProgress}, {"taskId", task.id.ToString()}, {"addNum", number}});
        // No fail call is passed, so a refusal leaves the progress as it was.
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, event, apply, nullptr, false);
    }
}
