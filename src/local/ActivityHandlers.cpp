// Activities that pay in steps: shops, calendars, gifts of the day, pages to look at, and lines of rewards for a score.
#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/items/RewardItem.h"
#include "local/Activities.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

using Activities::Find;
using Activities::Known;
using Activities::Of;
using Activities::refused;
using Activities::Running;

// Entries are texts of the form "index#count". With "3#2" in the list, index 3 gives 2, and an
// index that has no entry gives 0, so a first purchase needs no prepared record.
int Activities::Taken(const Json& list, int index) {
    for (const Json& entry : list)
        if (const auto fields = MyStringUtil::SplitString2Int(entry.str(), '#'); fields.at(0) == index) return fields.at(1);
    return 0;
}
std::string Activities::Take(Json& list, int index) {
    // The new count has to be worked out before the old entry is erased. The other way round,
    // Taken would find nothing and each purchase would be recorded as the first.
    const std::string now = std::to_string(index) + "#" + std::to_string(Taken(list, index) + 1);
    // The "#" belongs to the prefix: without it, taking index 3 would also erase the entries of 30
    // and 31.
    std::erase_if(list.items(), [index](const Json& entry) { return entry.str().starts_with(std::to_string(index) + "#"); });
    list.push(now);
    return now;
}

namespace {
// The first is the item whose owned amount measures progress in NextOfCollection, the second the
// one activityID that request 4302 accepts.
constexpr const char *collected = "7_4", *dropLine = "1";
constexpr int readingPays = 20;                  // crystals

// Hands out a reference into the player's pages, so assigning through it changes the stored record
// directly.
Json& State(Json& pages, const char* field) { return pages.at("activities").at(field); }
// The common end of handlers that may charge something. The reply lists the rewards, and the
// outcome of Trade decides between 1 and refused. An empty takes, as in Visit, makes it a plain
// gift.
int Give(GameServer& game, Json& pages, const Goods& takes, const std::vector<RewardItem>& gives, Json& reply) {
    reply.set("rwdList", RewardTexts(gives));
    return Trade(game, pages, takes, gives) ? 1 : refused;
}
// The counterpart of Give for rewards without a price. Here Award gets the reply's rwdList to work
// on, instead of the list being written beforehand.
int Reward(GameServer& game, Json& pages, const std::vector<RewardItem>& rewards, Json& reply) { return Award(game, pages, rewards, reply.at("rwdList")) ? 1 : refused; }

// --- shops ---

int BuyFromShop(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const std::string shop = request["activityID"].str();
    const auto* row = Find(&ActivityType_5::activityID, shop) ? Activities::All().GetConvertActivityData(shop) : nullptr;
    // The offer's index arrives as text. Text that does not start with a number becomes 0 through
    // atoi and is then looked up like any other index.
    const BaseActivityProcessData* offer = row ? row->Find(std::atoi(request["activityRwdIDs"].str().c_str())) : nullptr;
    if (!offer || offer->rewardList.empty()) return refused;
    Json& taken = Of(pages, "shops", shop).at("taken");
    // The limit is compared with what was taken before this purchase, so the check must come
    // before Take raises the count.
    if (IsSoldOut(pages, offer->rewardList, offer->limit, Activities::Taken(taken, offer->index))) return refused;
    reply.set("activityData", Json::object({{"activityID", shop}, {"rwdState", Activities::Take(taken, offer->index)}}));
    return Give(game, pages, {offer->costItemID, offer->costItemNum}, offer->rewardList, reply);
}
// The record's "daily" is a flag: 0 means the gift is still waiting, 1 that it was taken. BeginDay
// puts it back to 0 for each stored shop.
int DailyGift(GameServer& game, Json& pages, const std::string& shop, Json& reply) {
    const auto* content = Find(&ActivityType_5::activityID, shop);
    Json& taken = Of(pages, "shops", shop).at("daily");
    if (!content || content->dailyRwdList.empty() || taken.i32() != 0) return refused;
    taken = 1;
    reply.set("activityID", shop);
    return Reward(game, pages, content->dailyRwdList, reply);
}

// --- calendars ---

std::string SignInRecord(Json& pages, const std::string& id) {
    const Json& state = Of(pages, "signIns", id);
    return id + "#" + std::to_string(state["days"].i32()) + "#" + std::to_string(state["today"].i32());
}
int SignIn(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    const SignInActivityData* calendar = Find(&ActivityType_7::activityID, id) ? Activities::All().GetSignInActivityData(id) : nullptr;
    Json& state = Of(pages, "signIns", id);
    // "days" holds the last day signed, so the one to pay is the next. With 3 stored, Day(4) is
    // asked for, and a null answer means that the calendar has no further day.
    const BaseSignInActivityProcessData* day = calendar ? calendar->Day(state["days"].i32() + 1) : nullptr;
    if (!day || state["today"].i32() != 0) return refused;
    // Both fields must be set before SignInRecord is called below, because it reads them back from
    // the same record. "today" blocks a second sign-in until BeginDay clears it.
    state.set("days", day->signInDay).set("today", 1);
    reply.set("signInData", SignInRecord(pages, id));
    return Reward(game, pages, day->rewardList, reply);
}

// The player was away for so long that coming back is a feast of its own. Its days count from the first one.
const ActivityType_12* ReturnPeriod(Json& pages) {
    const ActivityData* activity = Activities::All().GetReturnActivity(ActivityGroupTypeEnum::Normal);
    const auto* content = activity ? activity->Content<ActivityType_12>() : nullptr;
    const std::int64_t start = State(pages, "return")["start"].i64();
    return content && start != 0 && GameServer::Now() < start + content->activityKeepDays * DateUtils::Day ? content : nullptr;
}
// Counts day starts rather than spans of 24 hours, beginning with 1. A player who returns an hour
// before a new day is on day 2 an hour later. The number means something only while ReturnPeriod
// is not null, since a start of 0 yields a huge one.
int ReturnDay(Json& pages) {
    return static_cast<int>((DateUtils::GetDayStart(GameServer::Now()) - DateUtils::GetDayStart(State(pages, "return")["start"].i64())) / DateUtils::Day) + 1;
}
int SignReturn(GameServer& game, Json& pages, int day, Json& reply) {
    const auto& days = Activities::All().returnActivityData;
    Json& signedDays = State(pages, "return").at("signed");
    const std::vector<std::string> before = MyStringUtil::Split(signedDays.str(), '_');
    // The order of the tests matters: the period and the table are checked before the table is
    // used. A day beyond the current one is refused, while an earlier one may be made up for.
    const std::vector<RewardItem>* rewards = ReturnPeriod(pages) && days && day >= 1 && day <= ReturnDay(pages) ? days->GetRewardListWithDay(day) : nullptr;
    // Whole parts are compared after splitting at "_", so a signed day 11 does not count as day 1.
    if (!rewards || std::ranges::count(before, std::to_string(day))) return refused;
    // The separator is left out for the first entry. Signing days 1, 2 and 4 thus leaves "1_2_4",
    // with no empty part in front.
    signedDays = signedDays.str() + (signedDays.str().empty() ? "" : "_") + std::to_string(day);
    reply.set("returnSignDays", signedDays);
    return Reward(game, pages, *rewards, reply);
}

// --- what brings something for a look ---

int Visit(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    using enum ActivityTypeEnum;
    Json& visited = State(pages, "visited");
    const std::vector<std::string> before = MyStringUtil::Split(visited.str(), '_'), ids = Activities::All().GetAllActivityId_Type({Type_10, Type_11}, ActivityGroupTypeEnum::Normal);
    if (!std::ranges::count(ids, id) || std::ranges::count(before, id)) return refused;
    visited = visited.str() + (visited.str().empty() ? "" : "_") + id;
    reply.set("activityID", id);
    return Give(game, pages, {}, {RewardItem("1#2_2#" + std::to_string(readingPays))}, reply);
}

// --- lines of rewards ---

int NextOfCollection(GameServer& game, Json& pages, Json& reply) {
    Json& taken = State(pages, "collection");
    if (const auto& line = Activities::All().activity_1Data)
        for (const Activity_1_ProgressData& step : line->progressDataList) {
            // The stored value is the index of the last step paid, so the first step with a higher
            // index is the next one. This relies on the list being ordered by index.
            if (step.index <= taken.i32()) continue;
            // The first open step decides alone. If step 3 needs 50 and the player owns 40, the
            // request is refused without a look at later steps. The collected items are compared,
            // not spent.
            if (Owned(pages, collected) < step.progress) return refused;
            taken = step.index;
            reply.set("rewardIndex", taken);
            return Reward(game, pages, {step.rewardItem}, reply);
        }
    return refused;
}

// Pays one step per call for the level, line and special line activities. "index" is both the
// number of steps already paid and the position of the next: with 2 stored, line[2] is checked and
// 3 is saved. The score is not reduced, so a high score can be cashed in over several calls.
int NextOf(GameServer& game, Json& pages, const ScoreLine& line, std::int64_t score, Json& state, Json& reply) {
    const std::size_t next = static_cast<std::size_t>(state["index"].i32());
    // The bound must be tested first, as line[next] does not exist once all steps are paid. A
    // negative stored index becomes a huge unsigned number here and is refused too.
    if (next >= line.size() || score < line[next].score) return refused;
    state.set("index", static_cast<int>(next) + 1);
    reply.set("curRewardIndex", state["index"]);
    return Reward(game, pages, line[next].rwdList, reply);
}
// Needs both a match among the ActivityType_21 contents and an entry in the level table. Callers
// get null if either is absent. Line and SpecialLine follow the same pattern for their own types.
const LevelActivityData* Level(int id) { return Find(&ActivityType_21::levelActivityID, id) ? Known(Activities::All().allLevelActivityDataDic, id) : nullptr; }
const LineActivityData* Line(int id) { return Find(&ActivityType_22::activityID, id) ? Known(Activities::All().allLineActivityDataDic, id) : nullptr; }
const SpecialLineActivityData* SpecialLine(int id) {
    return Find(&ActivityType_26::specialLineActivityID, id) ? Known(Activities::All().allSpecialLineActivityDataDic, id) : nullptr;
}

// A run that began in time counts, also when the activity has ended meanwhile. It costs its ticket now: nothing marks its start.
int EndRun(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int id = request["levelActivityID"].i32(), score = request["score"].i32();
    // Looks in the table directly instead of through Level, which would add the Find check and
    // turn away a run whose activity is over.
    const auto* level = Known(Activities::All().allLevelActivityDataDic, id);
    if (!level || score < 0) return refused;
    std::vector<RewardItem> found;
    // Of the items reported, those of the level's own target kind with a positive amount are paid.
    // Others are dropped silently and do not make the run fail.
    for (const RewardItem& item : Goods(request["collectItem"]))
        if (item.rewardItemID == level->eachTargetScore.rewardItemID && item.rewardItemNum > 0) found.push_back(item);
    Json& state = Of(pages, "levels", id);
    // Scores of all runs add up, and this sum is what request 5812 measures against the reward
    // line.
    state.set("score", state["score"].i32() + score);
    reply.set("levelActivityID", id).set("score", state["score"]);
    return Give(game, pages, {level->energyItemID, 1}, found, reply);
}
int BuyConversion(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const int id = request["levelActivityID"].i32(), count = request["count"].i32();
    const LevelActivityData* level = Level(id);
    Json& state = Of(pages, "levels", id);
    const int bought = state["conversions"].i32();
    // Comparing with what remains avoids adding an unchecked count to bought. With a limit of 10
    // and 7 bought, 3 more are accepted and 4 are refused.
    if (!level || count < 1 || count > level->conversionLimit - bought) return refused;
    state.set("conversions", bought + count);
    // Cost and rewards are copied before they are multiplied, because the level's table entry is
    // shared and must keep the amounts for a single conversion.
    RewardItem cost = level->conversionCost;
    cost.rewardItemNum *= count;
    std::vector<RewardItem> rewards = level->conversionRwds;
    for (RewardItem& reward : rewards) reward.rewardItemNum *= count;
    reply.set("levelActivityID", id).set("conversionCount", bought + count);
    return Give(game, pages, std::vector{cost}, rewards, reply);
}
int AddScore(Json& pages, const Json& request, Json& reply) {
    const int id = request["specialLineActivityID"].i32(), more = request["addScore"].i32();
    const SpecialLineActivityData* line = SpecialLine(id);
    // Points are accepted while the line reports its collecting as active. Taking rewards through
    // request 5822 does not ask for that, so points already gathered can still be cashed in as
    // long as SpecialLine finds the activity.
    if (!line || !line->CheckItemCollectActive() || more < 1) return refused;
    Json& state = Of(pages, "specialLines", id);
    state.set("score", state["score"].i32() + more);
    reply.set("specialLineActivityID", id).set("curRewardScore", state["score"]);
    return 1;
}

// --- how all stands ---

int Lines(Json& pages, Json& reply) {
    Json levels = Json::array(), lines = Json::array(), special = Json::array();
    for (const auto* content : Running<ActivityType_21>()) {
        const Json& state = Of(pages, "levels", content->levelActivityID);
        levels.push(Json::object({{"levelActivityID", content->levelActivityID}, {"curRewardIndex", state["index"].i32()}, {"score", state["score"].i32()}, {"conversionCount", state["conversions"].i32()}}));
    }
    // No score is sent for these, since their score is the owned amount of an item and not a
    // number in the record.
    for (const auto* content : Running<ActivityType_22>())
        lines.push(Json::object({{"lineActivityID", content->activityID}, {"curRewardIndex", Of(pages, "lines", content->activityID)["index"].i32()}}));
    for (const auto* content : Running<ActivityType_26>()) {
        const Json& state = Of(pages, "specialLines", content->specialLineActivityID);
        special.push(Json::object({{"specialLineActivityID", content->specialLineActivityID}, {"curRewardScore", state["score"].i32()}, {"curRewardIndex", state["index"].i32()}}));
    }
    reply.set("levelActivityData", levels).set("lineActivityData", lines).set("specialLineActivityData", special);
    return 1;
}
void Steps(Json& pages, Json& reply) {
    Json shops = Json::array(), calendars = Json::array();
    for (const auto* content : Running<ActivityType_5>()) {
        Json& state = Of(pages, "shops", content->activityID);
        // Three states go out: -1 for a shop without a daily gift, 0 for a gift still to be had, 1
        // for one already taken.
        const int daily = content->dailyRwdList.empty() ? -1 : state["daily"].i32();
        // A shop where nothing was bought yet may have no list in its record, so an empty array is
        // sent in its place.
        shops.push(Json::object({{"activityID", content->activityID}, {"getDailyRwd", daily}, {"rwdState", state["taken"].isArray() ? state["taken"] : Json::array()}}));
    }
    for (const auto* content : Running<ActivityType_7>()) calendars.push(SignInRecord(pages, content->activityID));
    reply.set("activityDataList", shops).set("signInDataList", calendars);
    if (ReturnPeriod(pages))
        reply.set("returnActivityData", Json::object({{"activityStartTime", State(pages, "return")["start"].i64()}, {"curSignDay", ReturnDay(pages)}, {"returnSignDays", State(pages, "return")["signed"].str()}}));
}

// Members of a record that begin anew.
void Reset(Json& pages, const char* kind, const char* field, const Json& value) {
    // Runs over the ids already stored and writes through at(id). Ids without a record are not
    // touched.
    for (const auto& [id, state] : State(pages, kind).members()) State(pages, kind).at(id).set(field, value);
}
void BeginDay(GameServer& game, Json& pages, const NewDay& day) {
    const ActivityData* comeback = Activities::All().GetReturnActivity(ActivityGroupTypeEnum::Normal);
    const auto* feast = comeback ? comeback->Content<ActivityType_12>() : nullptr;
    // Days away must reach offlineDays, and the test for more than 0 keeps a limit of 0 from
    // starting a period when no day has passed. The signed days are emptied along with the new
    // start, or those of an earlier return would count as taken.
    if (feast && day.passed > 0 && day.passed >= feast->offlineDays) State(pages, "return").set("start", day.now).set("signed", "");
    Reset(pages, "shops", "daily", 0);
    Reset(pages, "signIns", "today", 0);
    for (const auto& row : Activities::All().AllRows().at(ActivityGroupTypeEnum::Normal)) {  // the everyday calendar begins anew; a feast has one
        const auto* content = row->Content<ActivityType_7>();
        if (!content) continue;
        const SignInActivityData* calendar = Activities::All().GetSignInActivityData(content->activityID);
        Json& state = Of(pages, "signIns", content->activityID);
        // A calendar is finished when it has no day after the last one signed: with seven days and
        // 7 stored, Day(8) is null and counting restarts at 0. Doing this at the change of day
        // lets the full count stand until then.
        if (calendar && !calendar->Day(state["days"].i32() + 1)) state.set("days", 0);
    }
    for (const auto* content : Running<ActivityType_21>())
        if (const LevelActivityData* level = Level(content->levelActivityID)) {
            // Room is negative when the player holds more than the maximum. The test below then
            // skips the refill, which would otherwise be given a negative amount.
            const int room = level->maxEnergy - static_cast<int>(Owned(pages, level->energyItemID));
            // Days away are made up for, but not beyond the maximum. With a maximum of 10, 4
            // owned, 3 a day and 3 days passed, the player gets 6 and not 9. When no day has
            // passed, one day's share is still given.
            if (room > 0) Trade(game, pages, {}, {level->energyItemID, std::min(room, level->dailyEnergy * std::max(1, day.passed))});
        }
}
}  // namespace

void InstallActivityHandlers(GameServer& game) {
    Activities::InstallGames(game);
    // The handlers keep a reference to game, so it has to outlive them.
    game.onceADay.push_back([&game](Json& pages, const NewDay& day) { BeginDay(game, pages, day); });
    GameServer::On(4301, [](Json& pages, const Json&, Json& reply) {
        reply.set("activityData", Json::object({{"rewardIndex", State(pages, "collection").i32()}}));
        return 1;
    }, false);
    GameServer::On(4302, [&game](Json& pages, const Json& request, Json& reply) {
        return request["activityID"].str() == dropLine ? NextOfCollection(game, pages, reply) : refused;
    });
    GameServer::On(4311, [&game](Json& pages, const Json&, Json& reply) {
        Steps(pages, reply);
        Activities::TellGames(game, pages, reply);
        return 1;
    }, false);
    GameServer::On(4312, [&game](Json& pages, const Json& request, Json& reply) { return BuyFromShop(game, pages, request, reply); });
    GameServer::On(4313, [&game](Json& pages, const Json& request, Json& reply) { return DailyGift(game, pages, request["activityID"].str(), reply); });
    GameServer::On(4321, [&game](Json& pages, const Json& request, Json& reply) { return SignIn(game, pages, request["signInActivityID"].str(), reply); });
    GameServer::On(4331, [](Json& pages, const Json&, Json& reply) {
        reply.set("checkData", State(pages, "visited").str());
        return 1;
    }, false);
    GameServer::On(4332, [&game](Json& pages, const Json& request, Json& reply) { return Visit(game, pages, request["activityID"].str(), reply); });
    GameServer::On(4341, [&game](Json& pages, const Json&, Json& reply) { return SignReturn(game, pages, ReturnDay(pages), reply); });
    GameServer::On(4342, [&game](Json& pages, const Json& request, Json& reply) {
        // Makes up for missed days, strictly before the current one. Today's sign-in goes through
        // 4341. Without a running return period, ReturnDay is no useful bound, but SignReturn then
        // refuses by itself.
        return request["day"].i32() < ReturnDay(pages) ? SignReturn(game, pages, request["day"].i32(), reply) : refused;
    });
    GameServer::On(5801, [](Json& pages, const Json&, Json& reply) { return Lines(pages, reply); }, false);
    GameServer::On(5811, [&game](Json& pages, const Json& request, Json& reply) { return EndRun(game, pages, request, reply); });
    GameServer::On(5812, [&game](Json& pages, const Json& request, Json& reply) {
        const int id = request["levelActivityID"].i32();
        const LevelActivityData* level = Level(id);
        Json& state = Of(pages, "levels", id);
        reply.set("levelActivityID", id);
        return level ? NextOf(game, pages, level->allLineRwdList, state["score"].i64(), state, reply) : refused;
    });
    GameServer::On(5813, [&game](Json& pages, const Json& request, Json& reply) { return BuyConversion(game, pages, request, reply); });
    GameServer::On(5821, [&game](Json& pages, const Json& request, Json& reply) {
        const int id = request["lineActivityID"].i32();
        const LineActivityData* line = Line(id);
        reply.set("lineActivityID", id);
        // The score is the amount of the score item owned right now. Spending that item elsewhere
        // lowers it, while steps already paid stay counted in the index.
        return line ? NextOf(game, pages, line->allLineRwdList, Owned(pages, line->scoreItemID), Of(pages, "lines", id), reply) : refused;
    });
    GameServer::On(5822, [&game](Json& pages, const Json& request, Json& reply) {
        const int id = request["specialLineActivityID"].i32();
        const SpecialLineActivityData* line = SpecialLine(id);
        Json& state = Of(pages, "specialLines", id);
        reply.set("specialLineActivityID", id);
        return line ? NextOf(game, pages, line->allLineRwdList, state["score"].i64(), state, reply) : refused;
    });
    GameServer::On(5823, [](Json& pages, const Json& request, Json& reply) { return AddScore(pages, request, reply); });
}
