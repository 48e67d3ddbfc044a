// The season's pass: its score, its rewards, its tasks, and what its tokens buy.
#include <algorithm>
#include <utility>
#include <vector>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/battlepass/BattlePassLoader.h"
#include "game/battlepass/BattlePassTask.h"
#include "game/items/AdvBonusLoader.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1, tasksAtOnce = 6;

Json& Pass(Json& pages) { return pages.at("4").at("battlePassPlayerData"); }
// Whatever the page holds, the season is at least 1, so a missing or zero currSeason means the
// first.
int SeasonId(Json& pages) { return std::max(1, MyJsonUtils::readInt(Pass(pages), "currSeason", 1)); }
const BattlePassSeasonRef& Season(Json& pages) { return Table<BattlePassLoader>().Season(SeasonId(pages)); }
int Number(Json& pages, const char* part) { return Pass(pages)[part].i32(); }
void Raise(Json& pages, const char* part) { Pass(pages).set(part, Number(pages, part) + 1); }

// --- what waits: "1_2#2", levels of the free row and of the pass's ---

using Levels = std::vector<int>;
// From "1_2#2" come {1, 2} for the free row and {2} for the pass's. The resize gives an empty text
// two empty parts as well, so both can be read.
std::pair<Levels, Levels> Waiting(Json& pages) {
    std::vector<std::string> parts = MyStringUtil::Split(Pass(pages)["unRecRwd"].str(), '#');
    parts.resize(2);
    const auto read = [](const std::string& text) { return text.empty() ? Levels() : MyStringUtil::SplitString2Int(text, '_'); };
    return {read(parts[0]), read(parts[1])};
}
// The "#" is written even between two empty rows, so that Waiting can tell which row a level
// belongs to.
void SetWaiting(Json& pages, const Levels& free, const Levels& pass) {
    std::string text;
    for (const Levels* levels : {&free, &pass}) {
        if (levels == &pass) text += "#";
        for (std::size_t i = 0; i < levels->size(); ++i) text += (i ? "_" : "") + std::to_string((*levels)[i]);
    }
    Pass(pages).set("unRecRwd", text);
}
// Lists the level only in rows that have something to give there. Without the pass its row is left
// out, and Unlock makes up for it later.
void Reach(Json& pages, int level) {
    auto [free, pass] = Waiting(pages);
    if (!Season(pages).LevelAt(level).rwd_Free.empty()) free.push_back(level);
    if (Number(pages, "isPass") && !Season(pages).LevelAt(level).rwd_Pass.empty()) pass.push_back(level);
    SetWaiting(pages, free, pass);
    Pass(pages).set("level", level);
}
// The score is what has been gathered since the last level, not a total: each level reached takes
// its own price off, and one gain may pass several. With 90 held, 60 added and 100 asked, the
// level rises and 50 remain.
void AddScore(Json& pages, int points) {
    const BattlePassSeasonRef& season = Season(pages);
    // The pass adds its share in whole numbers: at a scoreRate of 20, 50 points become 60, while 4
    // points stay 4.
    int score = Number(pages, "score") + points + (Number(pages, "isPass") ? points * season.scoreRate / 100 : 0);
    while (Number(pages, "level") < season.LevelCount() && score >= season.ScoreToLevel(Number(pages, "level") + 1)) {
        score -= season.ScoreToLevel(Number(pages, "level") + 1);
        Reach(pages, Number(pages, "level") + 1);
    }
    // Past the last level there is nothing to gather for, so the rest is dropped.
    Pass(pages).set("score", Number(pages, "level") < season.LevelCount() ? score : 0);
}

// Takes the levels off the waiting lists and returns what they give, so whoever calls it has to
// hand the rewards over. Without the pass its row stays as it is.
std::vector<RewardItem> Collect(Json& pages, int level) {              // 0: all
    auto [free, pass] = Waiting(pages);
    std::vector<RewardItem> rewards;
    // The row comes as a pointer to a member, so the same steps serve the free rewards and the
    // pass's.
    const auto collect = [&](Levels& waiting, auto row) {
        std::erase_if(waiting, [&](int one) {
            if (level && one != level) return false;
            const std::vector<RewardItem>& more = Season(pages).LevelAt(one).*row;
            rewards.insert(rewards.end(), more.begin(), more.end());
            return true;
        });
    };
    collect(free, &BattlePassSeasonContentRef::rwd_Free);
    if (Number(pages, "isPass")) collect(pass, &BattlePassSeasonContentRef::rwd_Pass);
    SetWaiting(pages, free, pass);
    return rewards;
}
int Take(GameServer& game, Json& pages, int level, Json& reply) {
    const std::vector<RewardItem> rewards = Collect(pages, level);
    // With nothing waiting at that level the request is refused, so a reward already collected
    // isn't given twice.
    return !rewards.empty() && Award(game, pages, rewards, reply.at("rwd")) ? 1 : refused;
}

// --- for crystals ---

int Unlock(GameServer& game, Json& pages) {
    const BattlePassSeasonRef& season = Season(pages);
    const bool coupon = Owned(pages, season.couPon) > 0;
    // A coupon in the player's hands is used without asking: it changes the price and is itself
    // part of what is paid.
    Goods price{Const::CrystalId, season.Price(coupon)};
    if (coupon) price.emplace_back(RewardType::Item, season.couPon, 1);
    if (Number(pages, "isPass") || !Trade(game, pages, price, {})) return refused;
    auto [free, pass] = Waiting(pages);
    // The pass's row is built anew from level 1, since Reach listed nothing there before the pass
    // was bought. The free row keeps what still waits.
    pass.clear();
    for (int level = 1; level <= Number(pages, "level"); ++level)
        if (!season.LevelAt(level).rwd_Pass.empty()) pass.push_back(level);
    SetWaiting(pages, free, pass);
    Pass(pages).set("isPass", 1);
    return 1;
}
int BuyLevel(GameServer& game, Json& pages, Json& reply) {
    const std::vector<int>& costs = Table<BattlePassLoader>().levelUpCosts;
    // The number bought so far is also the place of the next price: after two purchases the third
    // entry is due, and at the end of the list no more are sold. As an unsigned number, a negative
    // count would be too large and be refused.
    const auto bought = static_cast<std::size_t>(Number(pages, "lvUpBuyCount"));
    const int next = Number(pages, "level") + 1;
    if (bought >= costs.size() || next > Season(pages).LevelCount() || !Trade(game, pages, {Const::CrystalId, costs[bought]}, {})) return refused;
    Raise(pages, "lvUpBuyCount");
    Reach(pages, next);
    // A bought level leaves the score as it was, except at the last one, where it is 0 as in
    // AddScore.
    if (next == Season(pages).LevelCount()) Pass(pages).set("score", 0);
    for (const char* part : {"level", "score", "lvUpBuyCount"}) reply.set(part, Pass(pages)[part]);
    return 1;
}

// --- for tokens ---

int BuySuit(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int notNow = -2, notSold = -3, tooPoor = -4, complete = -5, unknownCost = -6;
    const auto shop = Table<BattlePassLoader>().shops.find(SeasonId(pages));
    const int costType = request["costType"].i32();
    if (costType < 0 || costType > 1) return unknownCost;
    if (request["season"].i32() != SeasonId(pages) || shop == Table<BattlePassLoader>().shops.end()) return notNow;
    const auto suit = std::ranges::find(shop->second, request["suitId"].i32(), &BattlePassSuitShopRef::suitId);
    if (suit == shop->second.end()) return notSold;
    int price = 0;
    Goods missing;
    // Only the missing pieces are paid for and given: at 10, 20 and 30, whoever owns the second
    // pays 40 for the other two. Pieces count from 1, their prices from 0.
    for (int piece = 1; piece <= BattlePassSuitShopRef::pieces; ++piece) {
        if (Owned(pages, suit->Piece(piece)) > 0) continue;
        missing.emplace_back(RewardType::Item, suit->Piece(piece), 1);
        price += (costType ? suit->cost_Crystal : suit->cost_Coin).at(piece - 1);
    }
    if (missing.empty()) return complete;
    reply.set("rwdList", RewardTexts(missing));
    return Trade(game, pages, {costType ? Const::CrystalId : Const::BattlePassRedeemTicket, price}, missing) ? 1 : tooPoor;
}
int DrawPrize(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int notNow = -2, tooPoor = -4;
    const auto& gachas = Table<BattlePassLoader>().gachas;
    const auto gacha = gachas.find(SeasonId(pages));
    if (request["season"].i32() != SeasonId(pages) || gacha == gachas.end()) return notNow;
    float left = 0;
    for (const RewardItem& prize : gacha->second.prizes) left += prize.rewardItemWeight;
    // The draw stays a little below the sum of the weights, so that one of the prizes brings it
    // under zero.
    left = Random::Range(0.0f, left * 0.9999f);
    // Each prize takes its weight off until the rest is below zero. With weights 1, 3 and 6, a
    // draw of 5 goes to 4, then 1, then -5: the third prize.
    const auto drawn = std::ranges::find_if(gacha->second.prizes, [&left](const RewardItem& prize) { return (left -= prize.rewardItemWeight) < 0; });
    if (drawn == gacha->second.prizes.end()) return refused;
    reply.set("rwdList", RewardTexts(std::vector{*drawn}));
    return Trade(game, pages, std::vector{gacha->second.cost}, std::vector{*drawn}) ? 1 : tooPoor;
}

// --- tasks: "3%2%5000%0" by slot ---

bool CanDo(const Json& pages, int type) {
    switch (type) {
        case BattlePassTask::CatMiniGame:
        case BattlePassTask::CatMiniGameWins: return IsFunctionOpen(pages, "Garden/GardenMenu");
        case BattlePassTask::CommitMateria: return IsFunctionOpen(pages, "FarmVer2/FarmMenuVer2");
        case BattlePassTask::PopBalloon: return HasPassedLevel(pages, "1_3");
        case BattlePassTask::WinBoss: return HasPassedLevel(pages, "2_10");
        case BattlePassTask::CollectGameHardWin: return HasPassedLevel(pages, "3_15");
        default: return true;
    }
}
// Of one promotion: the longer a hotel sells, the more is asked of it.
bool IsTooMuch(const Json& pages, const BattlePassTaskRef& task, const std::string& goal) {
    constexpr int promotions = 40;
    // A goal of 5000 needs a score of 200000, as 200000 / 40 is just enough. The first goal of the
    // pool is exempt, so a new hotel has one too. This score is a page of its own, not the pass's.
    return task.taskType == BattlePassTask::PromotionEarn && goal != task.contentPool.front() && std::atoll(goal.c_str()) > pages["score"].i64() / promotions;
}
// Of a kind that isn't on the list; where all are, at least another task than those.
std::string Deal(Json& pages, int slot) {
    std::vector<std::string> fresh, others;        // "%2%5000%"
    const auto isThere = [&](const std::string& mark) {
        // The mark has to stand at the first "%", right after the slot; otherwise "%2%" would also
        // be found in "3%5%2%0", where 2 is the goal and not the type.
        return std::ranges::any_of(Pass(pages)["taskList"], [&](const Json& task) { return task.str().find(mark) == task.str().find('%'); });
    };
    for (const auto& [type, task] : Table<BattlePassLoader>().dic_BattlePassTask) {
        const std::string kind = "%" + std::to_string(type) + "%";
        for (const std::string& goal : task.contentPool)
            if (CanDo(pages, type) && !IsTooMuch(pages, task, goal) && !isThere(kind + goal + "%")) (isThere(kind) ? others : fresh).push_back(kind + goal + "%");
    }
    if (fresh.empty()) fresh = std::move(others);
    // The mark lies between slot and progress, so slot 4 with "%2%5000%" gives "4%2%5000%0". An
    // empty text means there is nothing to deal.
    return fresh.empty() ? "" : std::to_string(slot) + Random::Any(fresh) + "0";
}
// The slot is the number at the front of the record, not its place in the list, so the order of
// the records doesn't matter.
Json* TaskAt(Json& pages, int slot) {
    for (Json& task : Pass(pages).at("taskList").items())
        if (std::atoi(task.str().c_str()) == slot) return &task;
    return nullptr;
}
// Only what follows the last "%" is replaced: 7 turns "3%2%5000%0" into "3%2%5000%7".
void SetProcess(Json& task, int process) { task = task.str().substr(0, task.str().rfind('%') + 1) + std::to_string(process); }

// Takes progress from the game's own word, but just for the four types in told; a report for
// another type is refused.
int Count(Json& pages, const Json& request, Json& reply) {
    Json* record = TaskAt(pages, request["taskId"].i32());
    const BattlePassTask task(record ? record->str() : "");
    const bool told = task.taskType == BattlePassTask::PromotionEarn || task.taskType == BattlePassTask::PopBalloon || task.taskType == BattlePassTask::CollectGameHardWin || task.taskType == BattlePassTask::WinBoss;
    if (task.isEmpty || !told || request["season"].i32() != SeasonId(pages) || request["taskProcess"].i32() < 1) return refused;
    // The report is cut to maxProcess before the sum, so a huge number can't overflow it: at 3 of
    // 5, any report of 2 or more ends at 5.
    const int process = std::min(task.maxProcess, task.process + std::min(request["taskProcess"].i32(), task.maxProcess));
    SetProcess(*record, process);
    reply.set("season", SeasonId(pages)).set("taskId", task.taskId).set("taskProcess", process);
    return 1;
}
// Each place has a task: one that the table still deals, or that is done and waits for its points.
void Fill(Json& pages) {
    std::erase_if(Pass(pages).at("taskList").items(), [](const Json& record) {
        const BattlePassTask task(record.str());
        const auto dealt = Table<BattlePassLoader>().dic_BattlePassTask.find(task.taskType);
        if (task.isEmpty || dealt == Table<BattlePassLoader>().dic_BattlePassTask.end()) return true;
        // What is done stays even if its goal has left the pool. A task that asks for items
        // doesn't count as done here, since those are paid only in HandIn.
        const bool isDone = !task.NeedCommit() && task.process >= task.maxProcess;
        return !isDone && !std::ranges::count(dealt->second.contentPool, MyStringUtil::Split(record.str(), '%').at(2));
    });
    // Slots are filled one after another, so each Deal sees the tasks just given. Where it finds
    // nothing the slot stays empty until the next Fill.
    for (int slot = 1; slot <= tasksAtOnce; ++slot)
        if (!TaskAt(pages, slot))
            if (const std::string task = Deal(pages, slot); !task.empty()) Pass(pages).at("taskList").push(task);
}
// The slot must hold a task, as both callers have made sure. An empty next comes only from HandIn,
// because Roll turns back before that.
int Replace(Json& pages, int slot, const std::string& next, Json& reply) {
    Json* record = TaskAt(pages, slot);
    if (!next.empty()) *record = next;
    else SetProcess(*record, 0);                   // there is nothing else to do: once more
    reply.set("season", SeasonId(pages)).set("taskId", slot).set("newTask", *record);
    return 1;
}
// Pays for a finished task and puts the next in its slot. At the last level it refuses before any
// items are taken, as the points would be lost.
int HandIn(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int tooFew = -4;
    const Json* record = TaskAt(pages, request["taskId"].i32());
    const BattlePassTask task(record ? record->str() : "");
    if (task.isEmpty || request["season"].i32() != SeasonId(pages) || Number(pages, "level") >= Season(pages).LevelCount()) return refused;
    // A task for items ignores the progress and is paid with maxProcess of its item; for the
    // others the progress must be full.
    if (task.NeedCommit() ? !Trade(game, pages, {task.itemId, task.maxProcess}, {}) : task.process < task.maxProcess) return task.NeedCommit() ? tooFew : refused;
    AddScore(pages, task.GetScore());
    Raise(pages, "taskFinishCount");
    Pass(pages).set("taskFinishScore", Number(pages, "taskFinishScore") + task.GetScore());
    reply.set("level", Number(pages, "level")).set("score", Number(pages, "score")).set("finishCount", Number(pages, "taskFinishCount")).set("finishScore", Number(pages, "taskFinishScore"));
    // The finished task is still on the list while Deal chooses, so the same one isn't dealt
    // again.
    return Replace(pages, task.taskId, Deal(pages, task.taskId), reply);
}
int Roll(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const BattlePassLoader& table = Table<BattlePassLoader>();
    constexpr int noOther = -2;
    const int slot = request["taskId"].i32();
    if (!TaskAt(pages, slot) || request["season"].i32() != SeasonId(pages)) return refused;
    const std::string next = Deal(pages, slot);
    // Asked before the payment, so that a roll with no other task to offer costs nothing and
    // doesn't count towards the day's limit.
    if (next.empty()) return noOther;
    if (Number(pages, "rollTaskCount") >= table.taskDayRollLimit || !Trade(game, pages, std::vector{table.taskDayRollCost}, {})) return refused;
    Raise(pages, "rollTaskCount");
    return Replace(pages, slot, next, reply);
}

// --- days, weeks, seasons ---

// "1#1#5": source, today, this week.
void ResetCounts(Json& pages, bool week) {
    for (Json& record : Pass(pages).at("finishCount").items()) {
        const std::vector<int> fields = MyStringUtil::SplitString2Int(record.str(), '#');
        record = std::to_string(fields.at(0)) + "#0#" + std::to_string(week ? 0 : fields.at(2));
    }
}
// "passes" keeps each season's, for whoever comes back from a wrong date.
void ChangeSeason(GameServer& game, Json& pages, int season) {
    SendRest(game, pages, "上一季畅游", Collect(pages, 0));
    Json& passes = pages.at("passes");
    passes.set(std::to_string(SeasonId(pages)), Json(Pass(pages)));
    // A copy, not a reference: a season played before goes on from its kept page, and that one
    // remains in "passes" while the pass changes.
    const Json known = passes[std::to_string(season)];
    Pass(pages) = known.isObject() ? known : Json::object({{"level", 0}, {"score", 0}, {"isPass", 0}, {"lvUpBuyCount", 0}, {"finishCount", Json::array()}, {"unRecRwd", "#"}});
}
// The page holds currSeason as text, as FollowDate writes it; the game is told a number. The
// change is made in a copy.
Json AsTold(Json& pages) { return Json(Pass(pages)).set("currSeason", SeasonId(pages)); }
void Tell(GameServer& game, Json& pages) { game.Push(game.Asking(), Json::object({{"type", 4401}, {"key", 0}, {"state", 1}, {"data", AsTold(pages)}})); }
void FollowDate(GameServer& game, Json& pages, const NewDay& day) {
    const int season = Table<BattlePassLoader>().SeasonAt(day.now);
    // On the first day the page isn't exchanged, even if its season differs; it only gets the
    // current number.
    const bool isNewSeason = day.passed != 0 && SeasonId(pages) != season;
    if (isNewSeason) ChangeSeason(game, pages, season);
    Pass(pages).set("currSeason", std::to_string(season));
    // Comes after the change of season, since a new page has no tasks, and before Tell, so that
    // the player hears of the filled list.
    Fill(pages);
    if (isNewSeason) Tell(game, pages);
}
void BeginDay(GameServer& game, Json& pages, const NewDay& day) {
    if (day.passed == 0) return;                   // what an account brings along on its first day stays
    // Turns the weekday into days since Monday: Monday's 1 gives 0 and Sunday's 0 gives 6. On a
    // Wednesday that is 2, so 2 days passed still lie in this week and 3 reach back into the last.
    const int sinceMonday = (DateUtils::GetWeekDay(day.now) + 6) % 7;
    ResetCounts(pages, day.passed > sinceMonday);
    Pass(pages).set("rollTaskCount", 0);
    Tell(game, pages);
}
}  // namespace

// Gives the points for one event of this source, as long as its limits for day and week allow. At
// a limit nothing is counted or sent.
void AddPassScore(GameServer& game, Json& pages, SrcType_BattlePassScore source) {
    const BattlePassScoreRef* rule = Table<BattlePassLoader>().Score(source);
    if (!rule) return;
    // The "#" is part of the search, so source 1 doesn't find the record of source 12.
    const std::string start = std::to_string(static_cast<int>(source)) + "#";
    Json& records = Pass(pages).at("finishCount");
    auto record = std::ranges::find_if(records.items(), [&](const Json& one) { return one.str().starts_with(start); });
    // The first event of a source begins its record at zero for day and week, so that the steps
    // below have one to count on.
    if (record == records.items().end()) record = records.items().insert(record, start + "0#0");
    const std::vector<int> counts = MyStringUtil::SplitString2Int(record->str(), '#');
    // A limit below zero is none. With a max_day of 2, the third event of a day gives nothing,
    // even if the week has room.
    if ((rule->max_day >= 0 && counts.at(1) >= rule->max_day) || (rule->max_week >= 0 && counts.at(2) >= rule->max_week)) return;
    *record = start + std::to_string(counts[1] + 1) + "#" + std::to_string(counts[2] + 1);
    // Copied before AddScore changes the page, so the message below doesn't depend on the iterator
    // any more.
    const Json finished = *record;
    AddScore(pages, rule->score);
    game.Push(game.Asking(), Json::object({{"type", 4499}, {"key", 0}, {"state", 1}, {"level", Number(pages, "level")}, {"score", Number(pages, "score")}, {"finishCount", finished}}));
}
// A number above zero adds to the progress of the tasks of this type, up to their goal; zero or
// less sets it back to the start.
void CountPassTask(GameServer& game, Json& pages, int taskType, int number) {
    for (Json& record : Pass(pages).at("taskList").items()) {
        const BattlePassTask task(record.str());
        if (task.taskType != taskType) continue;
        const int process = number > 0 ? std::min(task.maxProcess, task.process + number) : 0;
        // What wouldn't change sends no message, and a setback doesn't touch a task already done,
        // which keeps waiting for HandIn.
        if (process == task.process || (number < 1 && task.process >= task.maxProcess)) continue;
        SetProcess(record, process);
        game.Push(game.Asking(), Json::object({{"type", 4421}, {"key", 0}, {"state", 1}, {"season", SeasonId(pages)}, {"taskId", task.taskId}, {"taskProcess", process}}));
    }
}

void InstallBattlePassHandlers(GameServer& game) {
    GameServer::On(4401, [](Json& pages, const Json&, Json& reply) {
        reply.set("data", AsTold(pages));
        return 1;
    }, false);
    GameServer::On(4402, [&game](Json& pages, const Json&, Json&) { return Unlock(game, pages); });
    GameServer::On(4403, [&game](Json& pages, const Json&, Json& reply) { return BuyLevel(game, pages, reply); });
    // Level 0 would mean all of them to Collect, so this request for a single level refuses it;
    // the next handler passes it on purpose.
    GameServer::On(4404, [&game](Json& pages, const Json& request, Json& reply) { return request["level"].i32() < 1 ? refused : Take(game, pages, request["level"].i32(), reply); });
    GameServer::On(4405, [&game](Json& pages, const Json&, Json& reply) { return Take(game, pages, 0, reply); });
    GameServer::On(4412, [&game](Json& pages, const Json& request, Json& reply) { return BuySuit(game, pages, request, reply); });
    GameServer::On(4413, [&game](Json& pages, const Json& request, Json& reply) { return DrawPrize(game, pages, request, reply); });
    GameServer::On(4421, [](Json& pages, const Json& request, Json& reply) { return Count(pages, request, reply); });
    GameServer::On(4422, [&game](Json& pages, const Json& request, Json& reply) { return HandIn(game, pages, request, reply); });
    GameServer::On(4423, [&game](Json& pages, const Json& request, Json& reply) { return Roll(game, pages, request, reply); });
    game.newDay.push_back([&game](Json& pages, const NewDay& day) { FollowDate(game, pages, day); });
    game.onceADay.push_back([&game](Json& pages, const NewDay& day) { BeginDay(game, pages, day); });
}
