/*
 * Keeps the player's state in the season: level, score, pass, waiting rewards and tasks. The state
 * comes in as a snapshot through LoadData, and afterwards as server events and as replies to the
 * Req methods. After a change the red dots are set first and then onChanged or onSeasonChanged is
 * raised, so listeners find both up to date. Most requests go through Ask, which does this after
 * the success callback. The reward flags are indexed by level minus 1 and sized by the current
 * season, so the season must be known before anything else is read.
 */
#include "game/battlepass/BattlePassPlayerData.h"

#include <algorithm>
#include <cmath>

#include "core/ClientMessageConst.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "core/SceneManager.h"
#include "game/guests/ShoppingManager.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/messages/MessageManager.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"
#include "sdk/StatisticsHelper.h"

namespace {
// Names without a number count on from the one before: LvUp is 4403 and RollTask 4423. A new name
// in the middle would shift those after it and change what is sent to the server.
enum Request { UnlockPass = 4402, LvUp, RecRwdOfLV, RecAllRwd, BuySuit = 4412, ConvertGacha, UpdateTaskProcess = 4421, SuibmitTask, RollTask };
constexpr int ReqData = 6401, OnUpdateTaskProcess = 6421, ScoreChange = 6499;  // events
constexpr const char* couponTip = Const::Player_Prefab_CheckedBattlePassCouponTip;

Json Plain(int type) { return Json::object({{"type", type}}); }
void Light(const RedDotClientMessage& dot, bool on) {
    MessageManager::GetInstance().Set(dot, on);
}
void ShowRewards(const Json& list) { PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(list)); }
}  // namespace

void BattlePassPlayerData::InitData() {
    const auto on = [this](int event, void (BattlePassPlayerData::*then)(const Json&)) {
        QEventSystem::GetInstance().Register(event, this, [this, then](int, const Json& message) { (this->*then)(message); });
    };
    on(ScoreChange, &BattlePassPlayerData::OnScoreChange);
    if (auto* sales = FindManager<ShoppingManager>())
        sales->onPromotion.Add(this, [this](int gold) { CheckTaskAddProcess(BattlePassTask::PromotionEarn, gold); });
    QEventSystem::GetInstance().Register(ReqData, this, [this](int, const Json& message) {
        // Empty data is dropped, because LoadData would fall back to season 1.
        if (!message["data"].empty()) Renew(message["data"]);
    });
    QEventSystem::GetInstance().Register(OnUpdateTaskProcess, this, [this](int, const Json& message) {
        const auto task = dic_PlayerTask.find(message["taskId"].i32());
        // The task must be of the current season and still in its slot; otherwise the message
        // changes nothing and nobody is told.
        if (message["state"].i32() != 1 || message["season"].i32() != currSeason || task == dic_PlayerTask.end()) return;
        task->second.process = message["taskProcess"].i32();
        CheckRD();
        onChanged.Raise();
    });
    for (const int event : {ClientMessageConst::itemModifySuccess, ClientMessageConst::OnModefineDealItemAmount})
        QEventSystem::GetInstance().Register(event, this, [this](int, const Json&) {
            CheckRD();
            onChanged.Raise();
        });
}
// Only loads; the dots follow in InitOver. A reconnect goes through Renew instead, which sets them
// and tells the open screens.
void BattlePassPlayerData::ToRead(const Json& snapshot) { LoadData(snapshot["battlePassPlayerData"]); }
void BattlePassPlayerData::ReconnectionRead(const Json& snapshot) { Renew(snapshot["battlePassPlayerData"]); }
void BattlePassPlayerData::Renew(const Json& data) {
    const int before = currSeason;
    LoadData(data);
    CheckRD();
    // Only one of the two is raised, so a listener to both doesn't draw twice, and one that cares
    // for either must register for both.
    if (currSeason != before) onSeasonChanged.Raise();
    else onChanged.Raise();
}
void BattlePassPlayerData::InitOver() { CheckRD(); }

void BattlePassPlayerData::LoadData(const Json& data) {
    // Comes first, since Season() below looks up the table by this number and gives the level
    // count that limits the level and sizes the flags.
    currSeason = std::max(1, MyJsonUtils::readInt(data, "currSeason", 1));
    currLevel = std::min(MyJsonUtils::readInt(data, "level"), Season().LevelCount());
    currScore = MyJsonUtils::readInt(data, "score");
    isPass = MyJsonUtils::readInt(data, "isPass") == 1;
    lvUpBuyCount = MyJsonUtils::readInt(data, "lvUpBuyCount");
    rollTaskCount_Today = MyJsonUtils::readInt(data, "rollTaskCount");
    counts.clear();
    MyJsonUtils::EachRecord(data["finishCount"], [this](const Json& record) {
        // Each record needs three numbers: 2#1#4 stores 1 and 4 for Daily.
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        counts[static_cast<SrcType_BattlePassScore>(fields.at(0))] = {fields.at(1), fields.at(2)};
    });
    freeRwdWaits.assign(static_cast<std::size_t>(Season().LevelCount()), false);
    passRwdWaits = freeRwdWaits;
    std::vector<std::string> waiting = MyStringUtil::Split(MyJsonUtils::readString(data, "unRecRwd"), '#');
    // Free levels stand before the # and pass levels after it, so 3#1_3 marks level 3 as free and
    // levels 1 and 3 for the pass. Filling up to two parts keeps both references below valid when
    // the string is empty or has no #.
    waiting.resize(2);
    for (const auto& [levels, waits] : {std::pair(&waiting[0], &freeRwdWaits), {&waiting[1], &passRwdWaits}})
        for (const std::string& level : MyStringUtil::Split(*levels, '_'))
            if (const int number = std::atoi(level.c_str()); number > 0 && number <= Season().LevelCount()) (*waits)[number - 1] = true;
    dic_PlayerTask.clear();
    MyJsonUtils::EachRecord(data["taskList"], [this](const Json& record) {
        const BattlePassTask task(record.str());
        dic_PlayerTask[task.taskId] = task;
    });
}

const BattlePassSeasonRef& BattlePassPlayerData::Season() const { return Table<BattlePassLoader>().Season(currSeason); }

void BattlePassPlayerData::CheckRD() const {
    Light(RD_17(), CheckHasRwdToRec());
    // On the last level finished tasks no longer light the dot.
    Light(RD_26(), !IsCurrMaxLv() && std::any_of(dic_PlayerTask.begin(), dic_PlayerTask.end(), [](const auto& task) { return task.second.CanCommit(); }));
}

// --- levels and their rewards ---

BattlePassPlayerData::Rwd BattlePassPlayerData::GetRwdState(int level, bool isPassRwd) const {
    // The order matters: a pass reward above the player's level is Locked even without the pass,
    // and NeedsPass is for levels already reached. Whatever isn't waiting counts as Taken,
    // including a level that has no reward in that row.
    if (currLevel < level) return Rwd::Locked;
    if (isPassRwd && !isPass) return Rwd::NeedsPass;
    return (isPassRwd ? passRwdWaits : freeRwdWaits).at(level - 1) ? Rwd::Waits : Rwd::Taken;
}
bool BattlePassPlayerData::CheckHasRwdToRec() const {
    const auto any = [](const std::vector<bool>& waits) { return std::find(waits.begin(), waits.end(), true) != waits.end(); };
    return any(freeRwdWaits) || (isPass && any(passRwdWaits));
}
void BattlePassPlayerData::SetLevel(int level, int score) {
    level = std::min(level, Season().LevelCount());
    // Marks just the newly reached levels: going from 4 to 6 sets flags 4 and 5, for levels 5 and
    // 6. Earlier flags stay, so rewards already taken don't come back, and a change of score alone
    // skips the loop.
    for (int reached = currLevel + 1; reached <= level; ++reached) {
        const BattlePassSeasonContentRef& row = Season().LevelAt(reached);
        freeRwdWaits[reached - 1] = !row.rwd_Free.empty();
        // Without the pass these stay false; ReqUnlockPass marks them later for the levels reached
        // by then.
        passRwdWaits[reached - 1] = isPass && !row.rwd_Pass.empty();
    }
    // Compared with the old level before it is overwritten, so reaching the end is reported once
    // and not with each later score.
    if (level > currLevel && level == Season().LevelCount()) StatisticsHelper::SendBattlePassLvMax(std::to_string(currSeason), lvUpBuyCount);
    currLevel = level;
    currScore = score;
}
void BattlePassPlayerData::OnScoreChange(const Json& message) {
    if (message["state"].i32() == 1) {
        SetLevel(message["level"].i32(), message["score"].i32());
        if (const std::vector<int> fields = MyStringUtil::SplitString2Int(message["finishCount"].str(), '#'); fields.size() > 2)
            counts[static_cast<SrcType_BattlePassScore>(fields[0])] = {fields[1], fields[2]};
    }
    CheckRD();
    onChanged.Raise();
}

// The count is also the index of the next price: with 5 prices, 0 to 4 can still buy and 5 can't.
bool BattlePassPlayerData::LvUpCountEnough() const { return lvUpBuyCount >= 0 && lvUpBuyCount < static_cast<int>(Table<BattlePassLoader>().levelUpCosts.size()); }
// 0 means that no purchase is left, not that it is free; ask LvUpCountEnough before buying.
int BattlePassPlayerData::CurrLvUpCost() const { return LvUpCountEnough() ? Table<BattlePassLoader>().levelUpCosts[lvUpBuyCount] : 0; }
int BattlePassPlayerData::CurrLvUpDiscount() const {
    // Measured against the last price in the list and rounded up: 2 against 3 gives 34 percent.
    // The small subtraction absorbs float error, so 70 against 100 stays at 30 and doesn't become
    // 31.
    return LvUpCountEnough() ? static_cast<int>(std::ceil((1 - static_cast<float>(CurrLvUpCost()) / static_cast<float>(Table<BattlePassLoader>().levelUpCosts.back())) * 100 - 0.001f)) : 0;
}
bool BattlePassPlayerData::CheckHasCouPon() const { return Data<ItemPlayerData>().IsHaveItem(Season().couPon); }
// The season's number is stored, not a yes or no, so the tip can come again in the next season.
bool BattlePassPlayerData::NeedCouponTip() const { return !isPass && CheckHasCouPon() && PlayerPrefabsUtil::GetPlayerDataInt(couponTip) != currSeason; }
void BattlePassPlayerData::SetCouponTipChecked() const { PlayerPrefabsUtil::SavePlayerDataInt(couponTip, currSeason); }
bool BattlePassPlayerData::CanRollExTask() const { return rollTaskCount_Today < Table<BattlePassLoader>().taskDayRollLimit; }

// --- requests ---

void BattlePassPlayerData::Ask(Json request, std::function<void(const Json&)> success, std::map<int, const char*> refusals, std::function<void()> fail) {
    // On success the caller's change comes first, then the dots, then onChanged, so screens draw
    // the finished state. On failure the data stays as it was: a state listed in refusals shows
    // its text, other states show none, and fail runs if there is one.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [this, success = std::move(success)](const Json& reply) {
        success(reply);
        CheckRD();
        onChanged.Raise();
    }, [refusals = std::move(refusals), fail = std::move(fail)](const Json& reply) {
        if (const auto refusal = refusals.find(reply["state"].i32()); refusal != refusals.end()) SceneManager::ShowCommonLineTip(refusal->second);
        if (fail) fail();
    });
}

void BattlePassPlayerData::ReqUnlockPass(Done success) {
    // The price is taken when the request is sent, as the reply may come after the coupon is gone.
    Ask(Plain(UnlockPass), [this, success, price = GetUnlockPassActulaPrice()](const Json&) {
        StatisticsHelper::SendPayBattlePassUnlock(currSeason, currLevel, price);
        isPass = true;
        // Levels reached without the pass have no pass rewards marked, so they are marked here
        // from level 1 to the current one.
        for (int level = 1; level <= currLevel; ++level) passRwdWaits[level - 1] = !Season().LevelAt(level).rwd_Pass.empty();
        success();
    });
}
void BattlePassPlayerData::ReqLvUp(Done success, Done fail) {
    // The cost is captured before sending; after the reply CurrLvUpCost already gives the price of
    // the next purchase.
    Ask(Plain(LvUp), [this, success, cost = CurrLvUpCost()](const Json& reply) {
        // Set before SetLevel, which reports this count when the last level is reached.
        lvUpBuyCount = reply["lvUpBuyCount"].i32();
        SetLevel(reply["level"].i32(), reply["score"].i32());
        StatisticsHelper::SendPayBattlePassLvUp(currSeason, currLevel, lvUpBuyCount, cost);
        success();
    }, {}, [fail] { fail(); });
}
void BattlePassPlayerData::ReqRecRwd(int level) {
    Ask(level ? Plain(RecRwdOfLV).set("level", level) : Plain(RecAllRwd), [this, level](const Json& reply) {
        // Clears one level, or 1 to the current one when level is 0. Pass flags are cleared only
        // with the pass, because without it those rewards were not handed out.
        for (int taken = level ? level : 1; taken <= (level ? level : currLevel); ++taken) {
            freeRwdWaits.at(taken - 1) = false;
            if (isPass) passRwdWaits[taken - 1] = false;
        }
        ShowRewards(reply["rwd"]);
    });
}

void BattlePassPlayerData::ReqBuySuit(int season, int suitId, bool byCrystals) {
    Ask(Plain(BuySuit).set("season", season).set("suitId", suitId).set("costType", byCrystals ? 1 : 0), [](const Json& reply) { ShowRewards(reply["rwdList"]); },
        {{-6, "不存在的兑换类型"}, {-5, "当前兑换套装已集齐"}, {-4, "兑换所需物品不足"}, {-3, "所兑换的套装未开放兑换"}, {-2, "兑换套装所属畅游活动未开启或已关闭"}});
}
void BattlePassPlayerData::ReqConvertGacha(int season) {
    Ask(Plain(ConvertGacha).set("season", season), [](const Json& reply) { ShowRewards(reply["rwdList"]); }, {{-4, "兑换所需物品不足"}, {-2, "兑换套装所属畅游活动未开启或已关闭"}});
}

// --- tasks ---

void BattlePassPlayerData::SetTask(const Json& reply) {
    // The season may have changed while the request was under way; its task must not land among
    // the new ones.
    if (reply["season"].i32() != currSeason) return Log::Warning("a task of another season");
    dic_PlayerTask[reply["taskId"].i32()] = BattlePassTask(reply["newTask"].str());
}
void BattlePassPlayerData::ReqSuibmitTask(int taskId) {
    if (handingIn_.Busy()) return;                 // the answer puts another task into this place
    // The success callback carries the hold, so a second tap is ignored while the request keeps
    // that callback, and the task can't be handed in twice.
    Ask(Plain(SuibmitTask).set("season", currSeason).set("taskId", taskId), [this, work = handingIn_.Take()](const Json& reply) {
        if (reply["season"].i32() == currSeason) SetLevel(reply["level"].i32(), reply["score"].i32());
        SetTask(reply);
    }, {{-4, "任务所需物品不足"}});
}
void BattlePassPlayerData::ReqRollTask(int taskId) {
    if (!CanRollExTask()) return SceneManager::ShowCommonLineTip("今日刷新次数已达上限");
    Ask(Plain(RollTask).set("season", currSeason).set("taskId", taskId), [this](const Json& reply) {
        // Counted only when the server agrees, so a refused roll costs none of the day's limit.
        ++rollTaskCount_Today;
        SetTask(reply);
    }, {{-2, "暂时没有别的任务可以换啦"}});
}
void BattlePassPlayerData::CheckTaskAddProcess(int taskType, int first, int second) {
    for (const auto& [slot, task] : dic_PlayerTask) {
        // Sends what is to be added, not the new total, and leaves the task itself alone. The
        // total comes back with OnUpdateTaskProcess, whose handler writes it and redraws. Several
        // slots may hold the same type, and each gets its own request.
        const int more = task.taskType == taskType && !task.isEmpty ? task.ProcessAdd(first, second) : 0;
        if (more < 1) continue;
        const Json request = Plain(UpdateTaskProcess).set("season", currSeason).set("taskId", slot).set("taskProcess", more);
        GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, nullptr, nullptr, false);
    }
}
