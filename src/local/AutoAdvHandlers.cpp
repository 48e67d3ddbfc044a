// Teams on their way to the ten cities, and the exchange of what they bring.
#include <algorithm>
#include <set>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/autoadv/AutoAdvLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/RewardItem.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// A code below zero has its meaning only within its own request: -4 is usedUp to Start but
// alreadyBack to Stop.
constexpr int refused = -1, teamsADay = 3;
Json& Mine(Json& pages) { return pages.at("1").at("autoAdvPlayerData"); }
Json& Required(Json& pages) { return pages.at("autoAdvRequired"); }  // by city: what the player was told when the team left
// The cats of a team lie in one text, so "12#15" gives 12 and 15.
std::vector<int> Members(const Json& team) { return MyStringUtil::SplitString2Int(team["memberList"].str(), '#'); }
// The moment itself counts as back: with a time_s of 3600, a team that left at 1000 is back at
// 4600.
bool IsBack(const Json& team) { return MyJsonUtils::readLong(team, "startAdvTime") + Table<AutoAdvLoader>().Team().time_s <= GameServer::Now(); }

// The pointer leads into teamList itself, so it holds only until that list is changed or replaced,
// as Remove does.
Json* TeamIn(Json& pages, const std::string& city) {
    for (Json& team : Mine(pages).at("teamList").items())
        if (team["city"].str() == city) return &team;
    return nullptr;
}
// Puts a new list in place of the old one, which ends the use of any pointer that TeamIn gave
// before.
void Remove(Json& pages, const std::string& city) {
    Json left = Json::array();
    for (const Json& team : Mine(pages)["teamList"])
        if (team["city"].str() != city) left.push(team);
    Mine(pages).set("teamList", left);
}

// The checks come first, then the payment, and only after it is the team written down, so a
// refusal adds no team and sends no cat out of the hall.
int Start(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int taken = -2, usedUp = -4, tooPoor = -5;
    const std::string city = request["city"].str();
    const std::vector<int> cats = Members(request);
    // Begins with the cats of the teams already out and takes in those of the request one by one,
    // so a single set finds both a cat that is away and one named twice, as in "4#4".
    std::set<int> away;
    for (const Json& team : Mine(pages)["teamList"])
        for (const int cat : Members(team)) away.insert(cat);
    if (!Table<AutoAdvLoader>().GetCityInfo(city) || cats.empty() || cats.size() > static_cast<std::size_t>(Table<AutoAdvLoader>().Team().catNum)) return refused;
    for (const int cat : cats)
        if (!FindCat(pages, cat) || !away.insert(cat).second) return refused;  // each of them once, and at home
    // One team to a city: TeamIn and Remove go by the city alone and rely on it.
    if (TeamIn(pages, city)) return taken;
    if (TeamsLeft(pages) < 1) return usedUp;
    if (!Trade(game, pages, Table<AutoAdvLoader>().Team().cost, {})) return tooPoor;
    const std::int64_t now = GameServer::Now();
    Mine(pages).at("teamList").push(Json::object({{"startAdvTime", now}, {"city", city}, {"teamType", Table<AutoAdvLoader>().Team().refId}, {"speedUp", 0}, {"memberList", request["memberList"]}}));
    Required(pages).set(city, Table<AutoAdvLoader>().GetAtkReq(city));
    for (const int cat : cats) LeaveHall(pages, cat);
    reply.set("city", city).set("startAdvTime", now);
    return 1;
}

// Pays out a team that is back and takes it off the list. What was found and the extra of a great
// success go through one Trade but are told apart in the reply.
int End(GameServer& game, Json& pages, const std::string& city, Json& reply) {
    constexpr int nobody = -2, tooEarly = -3;
    const Json* team = TeamIn(pages, city);
    if (!team) return nobody;
    if (!IsBack(*team)) return tooEarly;
    // What was kept at the start goes before the table, whose number may have changed since; the
    // table serves where nothing was kept for the city.
    const int required = Required(pages).has(city) ? Required(pages)[city].i32() : Table<AutoAdvLoader>().GetAtkReq(city);
    // One throw for the whole journey, not one for each reward: at a rate of 30, a 29 is great and
    // a 30 isn't.
    const bool isGreat = Random::Range(0, 100) < Table<AutoAdvLoader>().GetSuccessRate(Table<AutoAdvLoader>().GetTotleValue(Members(*team), city), required);
    std::vector<RewardItem> found, extra;
    for (const RewardItem_AutoAdv& reward : Table<AutoAdvLoader>().GetCityInfo(city)->rwdPool) {
        // A count of 0 is left out of what was found, whereas the extra below holds at least one
        // of each item, even where baseNum is 0.
        if (const int count = reward.baseNum + Random::Range(0, reward.exMaxNum + 1)) found.emplace_back(RewardType::Item, reward.itemId, count);
        if (isGreat) extra.emplace_back(RewardType::Item, reward.itemId, std::max(1, reward.baseNum));
    }
    std::vector<RewardItem> all = found;
    all.insert(all.end(), extra.begin(), extra.end());
    if (!Trade(game, pages, {}, all)) return refused;
    // Only a team that also left today moves over to the finished ones; one from yesterday was
    // part of yesterday's number. This has to come before Remove, as team points into the list.
    if (DateUtils::isSameDay(GameServer::Now(), MyJsonUtils::readLong(*team, "startAdvTime"))) Mine(pages).set("finishedTeamCount", Mine(pages)["finishedTeamCount"].i32() + 1);
    Remove(pages, city);
    reply.set("rwdData", RewardTexts(found)).set("exRwdData", RewardTexts(extra));
    return 1;
}

// Leaves finishedTeamCount alone, so a team that left today and is called back no longer counts in
// TeamsLeft, and another may go.
int Stop(Json& pages, const std::string& city) {
    constexpr int nobody = -2, alreadyBack = -4;
    const Json* team = TeamIn(pages, city);
    if (!team) return nobody;
    if (IsBack(*team)) return alreadyBack;
    Remove(pages, city);
    return 1;
}

// Those of other dates keep their counts in "dates", for whoever comes back from a wrong one.
void OpenExchange(Json& pages, std::int64_t now) {
    const std::string running = Table<AutoAdvLoader>().ExchangeAt(now);
    Json &others = pages.at("dates").at("exchanges"), &shown = Mine(pages).at("exchangeActivityIds");
    // Between two activities the last one stays on show, and the one already shown keeps its
    // counts.
    if (running.empty() || (!shown.empty() && shown[0]["id"].str() == running)) return;
    for (const Json& former : shown) others.set(former["id"].str(), former);
    const Json* known = others.find(running);
    // An activity that ran before comes back with the counts it was left with; a new one begins
    // with an empty list.
    shown = Json::array({known ? *known : Json::object({{"id", running}, {"rewards", Json::array()}})});
}
int BuyOffer(GameServer& game, Json& pages, const Json& request, Json& reply) {
    constexpr int over = -2, unknown = -3, usedUp = -4, tooPoor = -5;
    const std::string activity = Table<AutoAdvLoader>().ExchangeAt(GameServer::Now()), id = request["rewardId"].str();
    if (activity.empty() || activity != request["activityId"].str()) return over;
    const AutoAdvExchangeItemRef* offer = Table<AutoAdvLoader>().GetExchange(activity)->xRwdData.Find(id);
    if (!offer) return unknown;
    // Relies on OpenExchange, which leaves just the running activity in the list.
    Json& taken = Mine(pages).at("exchangeActivityIds").items().back().at("rewards");
    // A record is "id#count". The "#" belongs to the search, so that offer "1" isn't taken for
    // "12#3"; from "7#2" the 2 is read, and "7#3" is written back.
    Json* record = nullptr;
    for (Json& entry : taken.items())
        if (entry.str().starts_with(id + "#")) record = &entry;
    const int count = record ? MyJsonUtils::ParseInt(record->str().substr(id.size() + 1)) : 0;
    // A maxBuyNum below zero sets no limit; with one of 3, the fourth purchase is refused.
    if (offer->maxBuyNum >= 0 && count >= offer->maxBuyNum) return usedUp;
    if (!IsOfUse(pages, offer->rewardList)) return usedUp;
    if (!Trade(game, pages, offer->cost, offer->rewardList)) return tooPoor;
    const std::string now = id + "#" + std::to_string(count + 1);
    if (record) *record = now;
    else taken.push(now);
    reply.set("buyCount", count + 1).set("rwdData", RewardTexts(offer->rewardList));
    return 1;
}
}  // namespace

// Those finished and those still out that left today are counted together, so End changes nothing
// in the sum: with one finished and one on its way, one of the three is left.
int TeamsLeft(const Json& pages) {
    const Json& mine = pages["1"]["autoAdvPlayerData"];
    const auto ofToday = std::ranges::count_if(mine["teamList"], [](const Json& team) { return DateUtils::isSameDay(GameServer::Now(), MyJsonUtils::readLong(team, "startAdvTime")); });
    return teamsADay - mine["finishedTeamCount"].i32() - static_cast<int>(ofToday);
}

void InstallAutoAdvHandlers(GameServer& game) {
    game.newDay.push_back([](Json& pages, const NewDay& day) { OpenExchange(pages, day.now); });
    game.onceADay.push_back([](Json& pages, const NewDay&) { Mine(pages).set("finishedTeamCount", 0); });
    GameServer::On(1901, [&game](Json& pages, const Json& request, Json& reply) { return Start(game, pages, request, reply); });
    GameServer::On(1902, [&game](Json& pages, const Json& request, Json& reply) { return End(game, pages, request["city"].str(), reply); });
    GameServer::On(1903, [](Json& pages, const Json& request, Json&) { return Stop(pages, request["city"].str()); });
    GameServer::On(1920, [&game](Json& pages, const Json& request, Json& reply) { return BuyOffer(game, pages, request, reply); });
}
