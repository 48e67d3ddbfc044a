// The ranking of the month's turnover. A month begins on its 15th. "rank" counts the player's. What the last month has earned is paid when the player
// first asks, and told the same way until the next one ends.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/guild/GuildRecords.h"
#include "game/rank/RankLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "local/Trade.h"

namespace {
// Keeps the gold sold in each month under the moment at which the month began, and ranks the
// player by it. No ranking is stored: each request builds it anew from the others' scores and the
// player's own sum. CountTurnover fills the running month; once the 15th has passed, its sum stays
// behind under the old key until Settle pays for it. The told result is kept by month name in
// "paid", so asking again pays nothing more.
constexpr int refused = -1;
constexpr int settlingDay = 15, daysAMonth = 30;
constexpr std::size_t pageSize = 6;
const RankType turnover(RankMenuShowType::T111);

std::int64_t MonthBegan(std::int64_t time = GameServer::Now()) {
    GameDate date = DateUtils::UnixToDataTime(time);
    // 10 January 2025 lies before the 15th: month 1 drops to 0, which becomes 12 of 2024, so its
    // month began on 15 December. Other months only step back by one.
    if (date.day < settlingDay && --date.month == 0) {
        date.month = 12;
        --date.year;
    }
    return DateUtils::DateTimeToUnix({date.year, date.month, settlingDay, 0, 0, 0});
}
int MonthName(std::int64_t began = MonthBegan()) {
    const GameDate date = DateUtils::UnixToDataTime(began);
    // A month is named after the one in which it began: 15 December 2024 gives 202412, also in
    // early January.
    return date.year * 100 + date.month;
}

// No month is longer than 31 days, so that many days on is surely in the next one. From 15
// February 2025 it is 18 March, whose month began on 15 March: 28 days.
std::int64_t DaysOfMonth(std::int64_t began) { return (MonthBegan(began + 31 * DateUtils::Day) - began) / DateUtils::Day; }

// By the moment at which each began: {"gold", "settled"}. An account begins with what it has sold "since" then; before that, the "last" month.
Json& Months(Json& pages) {
    Json& own = pages.at("rank");
    // The older form of the account is turned into months just once; "months" is the sign that
    // this has been done.
    if (own.has("months")) return own.at("months");
    const std::int64_t since = MonthBegan(own["since"].i64()), asked = own["asked"].i64();
    Json months = Json::object({{std::to_string(since), Json::object({{"gold", own["gold"]}})}});
    // One second before "since" lies in the month before, which gives that month's key. It counts
    // as paid if the player has asked after it ended.
    if (own.has("last")) months.set(std::to_string(MonthBegan(since - 1)), Json::object({{"gold", own["last"]}, {"settled", asked >= since ? 1 : 0}}));
    if (asked > 0) own.at("paid").set(std::to_string(MonthName(MonthBegan(asked))), own["result"]);
    own.set("months", months);
    return own.at("months");
}
// The key changes by itself on the 15th, so nothing has to close the old month.
Json& ThisMonth(Json& pages) { return Months(pages).at(std::to_string(MonthBegan())); }

struct Place {
    std::int64_t grade;
    std::int64_t id;
};
// The others earn a thirtieth of their score each day.
std::vector<Place> Ranking(std::int64_t days, std::int64_t player, std::int64_t own) {
    std::vector<Place> places;
    // Multiplied first, so that the division loses less: a score of 100 after 10 days gives 1000 /
    // 30 = 33, not 3 * 10 = 30.
    for (const Json& other : Players::All()) places.push_back({other["score"].i64() * days / daysAMonth, other["id"].i64()});
    // Who has sold nothing isn't listed, and PlaceOf then gives 0.
    if (own > 0) places.push_back({own, player});
    // Equal sums go by the lower id. Without that, pages asked for one by one could disagree about
    // the order.
    std::ranges::sort(places, [](const Place& a, const Place& b) { return a.grade != b.grade ? a.grade > b.grade : a.id < b.id; });
    return places;
}
// The day on which the month begins counts as 1, so the others have a sum from the start.
std::int64_t DaysByNow() { return (GameServer::Now() - MonthBegan()) / DateUtils::Day + 1; }
int PlaceOf(const std::vector<Place>& places, std::int64_t player) {  // 0: none
    const auto found = std::ranges::find_if(places, [player](const Place& place) { return place.id == player; });
    return found == places.end() ? 0 : static_cast<int>(found - places.begin()) + 1;
}

std::string Record(GameServer& game, Json& pages, const std::vector<Place>& places, std::size_t index) {
    const std::int64_t id = places[index].id;
    const Json person = Players::Person(game, id);
    const Json& liked = pages["social"]["liked"];
    const bool isLiked = std::ranges::any_of(liked.items(), [id](const Json& one) { return one.i64() == id; });
    std::string hotel = person["hotel"].str(), name = person["name"].str();
    for (std::string* text : {&hotel, &name}) *text = MyEncode(*text);
    return std::to_string(index + 1) + "#" + std::to_string(id) + "#" + std::to_string(places[index].grade) + "#" + std::to_string(person["likes"].i32()) + "#" + (isLiked ? "1" : "0") + "#" + hotel + "#" +
           std::to_string(person["level"].i32()) + "#" + name + "#" + person["avatar"].str() + "#" + person["frame"].str() + "#" + person["title"].str();
}

// What a month's turnover is worth. The place counts before the sum.
struct Prize {
    // 0: nothing, 1: for reaching a sum, 2: for the place.
    int kind = 0, place = 0;
    std::vector<RewardItem> gifts;
};
Prize PrizeOf(std::int64_t began, std::int64_t sold, std::int64_t player) {
    const RankData* rules = Table<RankLoader>().Find(turnover);
    // The others are counted with all the days of that month, so the place is the final one,
    // however late it is asked for.
    Prize prize{0, PlaceOf(Ranking(DaysOfMonth(began), player, sold), player), {}};
    // The last target that is reached wins, so they have to be listed from low to high. A segment
    // found below replaces its gifts, it doesn't add to them.
    for (const RankGuaranteeData& target : rules->guarantee)
        if (sold >= target.grade) prize.kind = 1, prize.gifts = target.reward;
    for (const RankSegmentData& segment : rules->segment)
        if (prize.place >= segment.min && prize.place <= segment.max) prize.kind = 2, prize.gifts = segment.reward;
    return prize;
}

// All months that are over and not paid yet: the player may have been away since. They are told as one, with the best place. Who has earned nothing
// hears that a new month has begun.
Json Settle(GameServer& game, Json& pages) {
    Prize best;
    std::vector<RewardItem> gifts;
    for (const auto& [start, known] : Months(pages).members()) {
        const std::int64_t began = std::atoll(start.c_str()), sold = known["gold"].i64();
        // Left out are the running month, months without sales and those already paid.
        if (began >= MonthBegan() || sold < 1 || known["settled"].i32()) continue;
        // This changes the month's own object, not the list being walked.
        Months(pages).at(start).set("settled", 1);
        const Prize prize = PrizeOf(began, sold, std::atoll(game.Asking().c_str()));
        gifts.insert(gifts.end(), prize.gifts.begin(), prize.gifts.end());
        // The kind goes before the place. Places 12 and 4, both of kind 2, are told as 4, while
        // the gifts of both months are paid.
        if (prize.kind > best.kind || (prize.kind == best.kind && prize.place < best.place)) best = prize;
    }
    Json told = Json::array();
    // Null stands for a failure here; a month without gifts still gives a list with one entry.
    if (!Award(game, pages, gifts, told)) return {};
    return Json::array({Json::object({{"rankId", turnover.ToString()}, {"rankstate", 1}, {"rankType", best.kind}, {"position", best.place}, {"rwdList", told}})});
}
}  // namespace

void CountTurnover(Json& pages, std::int64_t gold) {
    Json& month = ThisMonth(pages);
    month.set("gold", month["gold"].i64() + gold);
    // Unlike the month's sum, this one never starts again. Paying out the gold is the caller's
    // part.
    pages.set("score", pages["score"].i64() + gold);   // all that it ever earned
}

void InstallRankHandlers(GameServer& game) {
    const auto places = [&game](Json& pages) { return Ranking(DaysByNow(), std::atoll(game.Asking().c_str()), ThisMonth(pages)["gold"].i64()); };
    const auto isKnown = [](const Json& request) { return request["rankId"].str() == turnover.ToString(); };
    GameServer::On(2801, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request)) return refused;
        const std::vector<Place> all = places(pages);
        // The ids of all places go out at once, but records only for the first six; 2802 gives the
        // others by id.
        for (const Place& place : all) reply.at("idList").push(place.id);
        for (std::size_t i = 0; i < std::min(pageSize, all.size()); ++i) reply.at("firstPage").push(Record(game, pages, all, i));
        return 1;
    }, false);
    GameServer::On(2802, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request) || request["idList"].size() > pageSize) return refused;
        const std::vector<Place> all = places(pages);
        // Ids without a place are passed over, so the answer may be shorter than the question.
        for (const Json& id : request["idList"])
            if (const int place = PlaceOf(all, id.i64()); place > 0) reply.at("dataList").push(Record(game, pages, all, static_cast<std::size_t>(place) - 1));
        return 1;
    }, false);
    GameServer::On(2803, [&game](Json& pages, const Json&, Json& reply) {
        const std::string month = std::to_string(MonthName());
        // Called for what it changes: it moves a result told in the older form into "paid".
        // Without it the check below would miss that result, and a new one would replace it.
        Months(pages);
        if (!pages["rank"]["paid"].has(month)) {
            const Json result = Settle(game, pages);
            if (result.isNull()) return refused;
            // A failure returns before this line, so the next request tries again.
            pages.at("rank").at("paid").set(month, result);
        }
        const Json& result = pages["rank"]["paid"][month];
        reply.set("month", MonthName()).set("result", result.isArray() ? result : Json::array());
        return 1;
    });
    GameServer::On(2804, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request)) return refused;
        reply.set("myData", std::to_string(PlaceOf(places(pages), std::atoll(game.Asking().c_str()))) + "#" + std::to_string(ThisMonth(pages)["gold"].i64()));
        return 1;
    }, false);
}
