// The ranking of the month's turnover. A month begins on its 15th. "rank" counts the player's: "since" when, and how much. What the last month
// has earned is paid when the player first asks, and told the same way until the next one ends.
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
constexpr int refused = -1;
constexpr int settlingDay = 15, daysAMonth = 30;
constexpr std::size_t pageSize = 6;
const RankType turnover(RankMenuShowType::T111);

std::int64_t MonthBegan(std::int64_t time = GameServer::Now()) {
    GameDate date = DateUtils::UnixToDataTime(time);
    if (date.day < settlingDay && --date.month == 0) {
        date.month = 12;
        --date.year;
    }
    return DateUtils::DateTimeToUnix({date.year, date.month, settlingDay, 0, 0, 0});
}
int MonthName() {
    const GameDate date = DateUtils::UnixToDataTime(MonthBegan());
    return date.year * 100 + date.month;
}

std::int64_t DaysOfMonth(std::int64_t began) { return (MonthBegan(began + 31 * DateUtils::Day) - began) / DateUtils::Day; }

Json& Mine(Json& pages) {
    Json& own = pages.at("rank");
    if (const std::int64_t since = own["since"].i64(); since < MonthBegan())
        own.set("last", own["gold"].i64()).set("days", DaysOfMonth(MonthBegan(since))).set("gold", 0).set("since", MonthBegan());
    return own;
}

struct Place {
    std::int64_t grade;
    std::int64_t id;
};
// The others earn a thirtieth of their score each day.
std::vector<Place> Ranking(std::int64_t days, std::int64_t player, std::int64_t own) {
    std::vector<Place> places;
    for (const Json& other : Players::All()) places.push_back({other["score"].i64() * days / daysAMonth, other["id"].i64()});
    if (own > 0) places.push_back({own, player});
    std::ranges::sort(places, [](const Place& a, const Place& b) { return a.grade != b.grade ? a.grade > b.grade : a.id < b.id; });
    return places;
}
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

// The place counts before the sum; who has neither hears that a new month has begun.
Json Settle(GameServer& game, Json& pages) {
    const RankData* rules = Table<RankLoader>().Find(turnover);
    const std::int64_t sold = Mine(pages)["last"].i64(), days = Mine(pages)["days"].i64(daysAMonth), player = std::atoll(game.Asking().c_str());
    const int place = PlaceOf(Ranking(days, player, sold), player);
    int kind = 0;
    std::vector<RewardItem> rewards;
    for (const RankGuaranteeData& target : rules->guarantee)
        if (sold >= target.grade) kind = 1, rewards = target.reward;
    for (const RankSegmentData& segment : rules->segment)
        if (place >= segment.min && place <= segment.max) kind = 2, rewards = segment.reward;
    Json told = Json::array();
    if (!Award(game, pages, rewards, told)) return {};
    return Json::array({Json::object({{"rankId", turnover.ToString()}, {"rankstate", 1}, {"rankType", kind}, {"position", place}, {"rwdList", told}})});
}
}  // namespace

void CountTurnover(Json& pages, std::int64_t gold) {
    Json& own = Mine(pages);
    own.set("gold", own["gold"].i64() + gold);
    pages.set("score", pages["score"].i64() + gold);   // all that it ever earned
}

void InstallRankHandlers(GameServer& game) {
    const auto places = [&game](Json& pages) { return Ranking(DaysByNow(), std::atoll(game.Asking().c_str()), Mine(pages)["gold"].i64()); };
    const auto isKnown = [](const Json& request) { return request["rankId"].str() == turnover.ToString(); };
    GameServer::On(2801, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request)) return refused;
        const std::vector<Place> all = places(pages);
        for (const Place& place : all) reply.at("idList").push(place.id);
        for (std::size_t i = 0; i < std::min(pageSize, all.size()); ++i) reply.at("firstPage").push(Record(game, pages, all, i));
        return 1;
    }, false);
    GameServer::On(2802, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request) || request["idList"].size() > pageSize) return refused;
        const std::vector<Place> all = places(pages);
        for (const Json& id : request["idList"])
            if (const int place = PlaceOf(all, id.i64()); place > 0) reply.at("dataList").push(Record(game, pages, all, static_cast<std::size_t>(place) - 1));
        return 1;
    }, false);
    GameServer::On(2803, [&game](Json& pages, const Json&, Json& reply) {
        Json& own = Mine(pages);
        const std::string month = std::to_string(MonthName());
        if (own["asked"].i64() < MonthBegan() && !own["paid"].has(month)) {  // the second: the date was wrong meanwhile
            const Json result = Settle(game, pages);
            if (result.isNull()) return refused;
            Mine(pages).set("asked", GameServer::Now()).set("result", result).at("paid").set(month, 1);
        }
        reply.set("month", MonthName()).set("result", pages["rank"]["result"].isNull() ? Json::array() : pages["rank"]["result"]);
        return 1;
    });
    GameServer::On(2804, [=, &game](Json& pages, const Json& request, Json& reply) {
        if (!isKnown(request)) return refused;
        reply.set("myData", std::to_string(PlaceOf(places(pages), std::atoll(game.Asking().c_str()))) + "#" + std::to_string(Mine(pages)["gold"].i64()));
        return 1;
    }, false);
}
