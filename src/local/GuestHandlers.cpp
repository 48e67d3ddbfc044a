// The hotel's guests and its trade: what a day brings, invitations, the street, the counter, orders, the rush.
//
// "guests" lists the kinds that the player has met: each day may bring new ones. "invite" is the day's invitation, "wins" by kind of guest.
#include <algorithm>
#include <set>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/building/HotelLevelLoader.h"
#include "game/dailyevent/DailyEventLoader.h"
#include "game/guests/CustomLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Runs the day's guests and the hotel's trade: event cards, invitations, the street's takings, the
// counter, orders and promotion. BeginDay, run once a day, draws the day's event and candidates
// and resets the counters that the request handlers then use up. InstallGuestHandlers binds the
// handlers to request numbers; they check the client's claims against the stored pages and the
// server's clock. A negative result makes the server undo the changes, so some steps write before
// the last check. Guests met through an event or invitation join "guests", which widens the choice
// that Invitable offers next.
constexpr int refused = -1;

Json& Day(Json& pages) { return pages.at("3").at("dailyEventPlayerData"); }
Json& Trader(Json& pages) { return pages.at("3").at("customerPlayerData"); }

// The list must not be empty, as there would be nothing to refer to. The result points into the
// list, so it must be copied if it is to outlive it.
template <class List>
const auto& Any(const List& list) { return *std::next(list.begin(), Random::Range(0, static_cast<int>(list.size()))); }
bool Holds(const Json& list, int value) { return std::any_of(list.begin(), list.end(), [&](const Json& held) { return held.i32() == value; }); }

// --- the day ---

// Those who may come: all that are known, and the next two.
std::vector<int> Invitable(const Json& pages) {
    // Known kinds don't count towards the two: with kinds 1 to 6 in the table and 1 and 3 known,
    // the result is 1, 2, 3 and 4.
    constexpr std::size_t nextOnes = 2;
    std::vector<int> types;
    std::size_t strangers = 0;
    for (const auto& [type, guest] : Table<CustomLoader>().GetAllCustomData())
        if (Holds(pages["guests"], type) || ++strangers <= nextOnes) types.push_back(type);
    return types;
}
// Takes its list by value because it thins it out. 0 means that no kind is left.
int AnyBut(std::vector<int> types, const std::set<int>& taken) {
    std::erase_if(types, [&](int type) { return taken.contains(type); });
    return types.empty() ? 0 : Any(types);
}

// Each draw excludes the earlier ones, so the kinds differ. If fewer than three may come, the rest
// is filled with 0; the loop ends either way, since each round adds an entry.
Json DrawCandidates(const Json& pages) {
    Json candidates = Json::array();
    std::set<int> taken;
    while (candidates.size() < 3) {
        candidates.push(AnyBut(Invitable(pages), taken));
        taken.insert(candidates[candidates.size() - 1].i32());
    }
    return candidates;
}

// How much of an attribute the guests want of the cats today: it grows with the hotel.
int DrawWish(int hotelLevel) { return Table<HotelLevelLoader>().GetRule(hotelLevel).customTip.skillReq * (Random::Range(6, 12) * 10) / 100; }

void BeginDay(Json& pages, const NewDay&) {
    const std::vector<int> types = Invitable(pages);
    std::vector<std::string> events;  // with a guest who may come
    for (const auto& [id, event] : Table<DailyEventLoader>().GetAllCustomDailyEvents())
        if (std::find(types.begin(), types.end(), event.mainCustomType) != types.end()) events.push_back(id);
    // Any needs something to draw from. The return comes before the first change, so the account's
    // records stay as they were.
    if (events.empty()) return;
    const std::string event = Any(events);
    const int main = Table<DailyEventLoader>().GetCustomDailyEvent(event)->mainCustomType, other = AnyBut(types, {main});
    // Gathers those whom the player meets for the first time today, and adds them to "guests".
    // With 1 and 2 known of kinds 1 to 6, a first visit of 3 moves the next two strangers from 3
    // and 4 to 4 and 5.
    Json first = Json::array();
    for (const int type : {main, other}) {
        if (Holds(pages["guests"], type)) continue;
        pages.at("guests").push(type);
        first.push(std::to_string(type));
    }
    // One of the attributes 0 to 3 and the amount wanted, 60 to 110 percent of the level's
    // skillReq in steps of ten. With a skillReq of 50 and a draw of 8 it is 50 * 80 / 100 = 40, so
    // "2_40" for attribute 2.
    const std::string wish = std::to_string(Random::Range(0, 4)) + "_" + std::to_string(DrawWish(pages["3"]["hotelPlayerData"]["hotelLv"].i32()));
    // The record is replaced whole, which also frees the day's card, its reward and the
    // invitation. customEventData leads with the other guest, as in "7#2_40"; Invite reads that
    // number back.
    pages.at("3").set("dailyEventPlayerData", Json::object({{"eventId", ""}, {"isGetReward", 0}, {"customEventId", event}, {"firstShowCustomEvents", first},
                                                            {"customEventData", std::to_string(other) + "#" + wish}, {"inviteStateToday", 0}, {"invitedCustomIdToday", ""}}));
    // HandIn refuses the orders listed here, so emptying it opens all three again.
    Trader(pages).set("finishedOrder", "");
    pages.at("3").at("promotionActivityPlayerData").set("promotionLeftTimes", 3);
    // Drawn after today's new guests were added, so that Invitable already reaches beyond them.
    pages.set("invite", Json::object({{"customs", DrawCandidates(pages)}, {"challenges", 3}, {"refreshes", 1}}));
}

int DrawEvent(Json& pages, int card, Json& reply) {
    // Filled in before the check, so that a second draw on the same day has the event already
    // drawn in its reply.
    reply.set("eventId", Day(pages)["eventId"]);
    if (!Day(pages)["eventId"].str().empty()) return refused;
    std::vector<std::string> events;
    for (const auto& [id, event] : Table<DailyEventLoader>().GetAllEvents())
        if (id.starts_with(std::to_string(card) + "_")) events.push_back(id);
    // No event has this card's prefix, so the card is unknown.
    if (events.empty()) return refused;
    Day(pages).set("eventId", Any(events));
    reply.set("eventId", Day(pages)["eventId"]);
    return 1;
}
int PayEvent(GameServer& game, Json& pages) {
    const DailyEventRef* event = Table<DailyEventLoader>().GetDailyEvent(Day(pages)["eventId"].str());
    // No price is passed to Trade, only the reward. The flag is set after it succeeds and bars a
    // second payment until BeginDay clears it.
    if (!event || Day(pages)["isGetReward"].i32() == 1 || !Trade(game, pages, {}, event->awdList)) return refused;
    Day(pages).set("isGetReward", 1);
    return 1;
}

// --- invitations ---

constexpr int noChance = -2, tooPoor = -3, tooFewWins = -4, bestGrade = 3;

int Wins(const Json& pages, int type) { return pages["wins"][std::to_string(type)].i32(); }
// Kind and wins in one text: kind 5 with two wins is "5#2".
std::string Candidate(const Json& pages, int type) { return std::to_string(type) + "#" + std::to_string(Wins(pages, type)); }

int TellInvite(Json& pages, Json& reply) {
    const Json& invite = pages["invite"];
    reply.set("customList", Json::array()).set("challengeChance", invite["challenges"]).set("refreshChance", invite["refreshes"]);
    for (const Json& type : invite["customs"]) reply.at("customList").push(Candidate(pages, type.i32()));
    // The state is the grade with which Invite succeeded today, or 0 as long as it hasn't.
    reply.set("inviteState", Day(pages)["inviteStateToday"]).set("invitedCustomId", Day(pages)["invitedCustomIdToday"]);
    return 1;
}
int ReplaceCandidate(GameServer& game, Json& pages, int type, Json& reply) {
    std::set<int> offered;
    // All present candidates are excluded from the draw, the replaced one too, so the new kind is
    // none of those on offer.
    for (const Json& one : pages["invite"]["customs"]) offered.insert(one.i32());
    if (!offered.contains(type)) return refused;
    if (pages["invite"]["refreshes"].i32() < 1) return noChance;
    if (!Trade(game, pages, {Const::CrystalId, Table<CustomLoader>().InviteRefreshCost}, {})) return tooPoor;
    Json& invite = pages.at("invite");
    // The new kind takes the old one's place in the list, so the others keep theirs. It is 0 if
    // nobody else may come.
    for (Json& one : invite.at("customs").items())
        if (one.i32() == type) reply.set("newCustom", Candidate(pages, (one = AnyBut(Invitable(pages), offered)).i32()));
    invite.set("refreshes", invite["refreshes"].i32() - 1);
    reply.set("refreshChance", invite["refreshes"]);
    return 1;
}
int Invite(GameServer& game, Json& pages, const std::string& result, Json& reply) {
    // Set before the checks, so that the reply has the present state in case of a refusal. Both
    // are set again below when they have changed.
    reply.set("invitedCustomId", Day(pages)["invitedCustomIdToday"]).set("challengeChance", pages["invite"]["challenges"]);
    const std::vector<int> fields = MyStringUtil::SplitString2Int(result, '#');  // who, how well, and whether it was bought
    // "5#2#0" is kind 5 with grade 2, not bought. With fewer than three fields, at() throws.
    const int type = fields.at(0), grade = fields.at(1);
    const bool quick = fields.at(2) == 1;
    // The kind must be on offer and the grade from 0 to 3; a bought invitation counts as the best
    // grade and no other.
    if (!Holds(pages["invite"]["customs"], type) || grade < 0 || grade > bestGrade || (quick && grade != bestGrade)) return refused;
    // One success a day is the limit, bought or not. A bought one needs no challenge left.
    if (Day(pages)["inviteStateToday"].i32() != 0 || (!quick && pages["invite"]["challenges"].i32() < 1)) return noChance;
    if (quick && Wins(pages, type) < Table<CustomLoader>().InviteSkipWinReq) return tooFewWins;
    if (quick && !Trade(game, pages, {Const::GoldId, Table<CustomLoader>().InviteSkipCost}, {})) return tooPoor;
    // A failed try, grade 0, costs a challenge too. It must still return 1, since a refusal would
    // undo this.
    if (!quick) pages.at("invite").set("challenges", pages["invite"]["challenges"].i32() - 1);
    if (grade > 0) {
        // atoi stops at the '#', so "7#2_40" gives 7, today's second guest.
        const int other = std::atoi(Day(pages)["customEventData"].str().c_str());
        // The invited kind comes with that second guest. If they are the same kind, another one is
        // drawn for company.
        const std::string invited = std::to_string(type) + "#" + std::to_string(other == type ? AnyBut(Invitable(pages), {type}) : other);
        Day(pages).set("inviteStateToday", grade).set("invitedCustomIdToday", invited);
        pages.at("wins").set(std::to_string(type), Wins(pages, type) + 1);
        if (!Holds(pages["guests"], type)) pages.at("guests").push(type);
        reply.set("invitedCustomId", invited);
    }
    reply.set("challengeChance", pages["invite"]["challenges"]);
    return 1;
}

// --- the street and the counter ---

constexpr int mostInStreet = 300;

// The clock of the street goes on, but not into the future. A stored one from there, of a device that was set back, may be put right.
bool SetClock(Json& trade, const char* name, std::int64_t time) {
    // Two seconds ahead are tolerated. With now at 1000 and 990 stored, 985 and 1003 are refused
    // and 1002 passes; with 5000 stored, 985 passes too, as the stored time lies in the future.
    const std::int64_t now = GameServer::Now(), known = trade[name].i64();
    if (time > now + 2 || (time < known && known <= now)) return false;
    trade.set(name, time);
    return true;
}
int SetStreet(Json& pages, const Json& request) {
    Json& trade = Trader(pages);
    // The highest price a single guest can pay, which limits the money claimed per cat below.
    int dearest = 0;
    for (const auto& [type, guest] : Table<CustomLoader>().GetAllCustomData()) dearest = std::max(dearest, guest.baseCost * 2);  // with advertising
    // A stored time from the future is cut to now. This also keeps the bounds of std::clamp below
    // in order.
    const std::int64_t now = GameServer::Now(), before = std::min(trade["lastCreateTime"].i64(), now);
    const int cats = request["reciveCatCount"].i32(), money = request["reciveMoney"].i32(), growth = cats - trade["reciveCatCount"].i32();
    // The limit on cats is tested before the product, which is computed in 64 bits.
    if (cats < 0 || cats > mostInStreet || money < 0 || money > std::int64_t{cats} * dearest) return refused;
    const bool isEmptied = cats == 0 && money == 0;  // always: its gold depends on it
    // An emptied street gets its time moved between the stored one and now, so SetClock can't
    // refuse it over a wrong clock.
    if (!SetClock(trade, "lastCreateTime", isEmptied ? std::clamp(request["lastCreateTime"].i64(), before, now) : request["lastCreateTime"].i64())) return refused;
    // One new cat per customOnceTime that has passed, and two to spare: three full spans allow
    // five more. Without a stored time there is nothing to measure by. The clock already set above
    // is undone by the refusal.
    if (before > 0 && growth > (trade["lastCreateTime"].i64() - before) / static_cast<int>(CustomLoader::customOnceTime) + 2) return refused;
    trade.set("customList", request["customList"]).set("reciveCatCount", cats).set("reciveMoney", money);
    return 1;
}
int SetCounter(Json& pages, const std::string& text) {
    const std::vector<std::string> goods = MyStringUtil::Split(text, '#');
    const std::vector<std::string> there = MyStringUtil::Split(Trader(pages)["shoppingSelectItem"].str(), '#');  // perhaps sold out
    // What stands there now may stay, besides the recipes the kitchen has; a recipe's id is the
    // part before its '#'.
    std::set<std::string> known(there.begin(), there.end()), seen;
    for (const Json& recipe : pages["1"]["kitchenPlayerData"]["itemData"]) known.insert(recipe.str().substr(0, recipe.str().find('#')));
    const auto mayStand = [&](const std::string& item) { return known.contains(item) || (item.starts_with("8_") && Owned(pages, item) > 0); };
    // An empty place is fine and may occur more than once, but no item may stand in two places.
    // Items of "8_" must be owned unless they are known already.
    const bool fits = std::all_of(goods.begin(), goods.end(), [&](const std::string& item) { return item.empty() || (mayStand(item) && seen.insert(item).second); });
    if (goods.size() != 3 || !fits) return refused;
    Trader(pages).set("shoppingSelectItem", text);
    return 1;
}
// The added '#' at both ends make whole numbers match: "1#3" becomes "#1#3#", in which "#3#" is
// found, while a 13 wouldn't count as 3.
bool HasPublicity(const Json& trade, int type) { return ("#" + trade["unlockType"].str() + "#").find("#" + std::to_string(type) + "#") != std::string::npos; }
int UnlockPublicity(Json& pages, int type, Json& reply) {
    Json& trade = Trader(pages);
    if (type < 1 || type > 3 || HasPublicity(trade, type)) return refused;
    // Appends in order of unlocking: "" becomes "2", then "2#1".
    trade.set("unlockType", trade["unlockType"].str() + (trade["unlockType"].str().empty() ? "" : "#") + std::to_string(type));
    reply.set("unlockType", trade["unlockType"]);
    return 1;
}

int HandIn(GameServer& game, Json& pages, const Json& request, Json& reply) {
    // The order types that each of the three orders may have, by id - 1: the second takes 2 or 4,
    // the third 3 or 1.
    static const std::set<int> typesOf[] = {{1}, {2, 4}, {3, 1}};
    const int id = request["id"].i32(), type = request["orderType"].i32();
    const std::string& done = Trader(pages)["finishedOrder"].str();
    // The id's range is checked before it serves as an index. As ids have one digit, a plain
    // search in a text like "1_3" is exact.
    if (id < 1 || id > 3 || !typesOf[id - 1].contains(type) || done.find(std::to_string(id)) != std::string::npos) return refused;
    const Goods wanted(request["itemList"]);
    // A list in which nothing has a positive count would earn the reward for nothing.
    if (std::none_of(wanted.begin(), wanted.end(), [](const RewardItem& item) { return item.rewardItemNum > 0; })) return refused;
    const std::vector<RewardItem>& reward = Table<CustomLoader>().GetOrderReward(static_cast<CustomerOrderType>(type));
    if (!Trade(game, pages, wanted, reward)) return refused;
    // Noted after the trade has succeeded; orders 1 and 3 give "1_3".
    Trader(pages).set("finishedOrder", (done.empty() ? "" : done + "_") + std::to_string(id));
    reply.set("rwd", RewardTexts(reward));
    return 1;
}

int Promote(Json& pages, Json& reply) {
    // In seconds, like the server's clock: a promotion at 10:00 allows the next at 12:00, if one
    // of the day's three is left.
    constexpr int pause = 7200;
    Json& promotion = pages.at("3").at("promotionActivityPlayerData");
    const int left = promotion["promotionLeftTimes"].i32();
    const std::int64_t now = GameServer::Now();
    if (left < 1 || now - promotion["lastPromotionTime"].i64() < pause) return refused;
    promotion.set("promotionLeftTimes", left - 1).set("lastPromotionTime", now);
    // The reply tells the server's own time, the one that the next pause is measured from.
    reply.set("time", now);
    return 1;
}
}  // namespace

void InstallGuestHandlers(GameServer& game) {
    game.onceADay.push_back(BeginDay);
    GameServer::On(2901, [](Json& pages, const Json& request, Json& reply) { return DrawEvent(pages, request["eventType"].i32(), reply); });
    GameServer::On(2902, [&game](Json& pages, const Json&, Json&) { return PayEvent(game, pages); });
    GameServer::On(2903, [](Json& pages, const Json&, Json& reply) { return TellInvite(pages, reply); });
    GameServer::On(2904, [&game](Json& pages, const Json& request, Json& reply) { return ReplaceCandidate(game, pages, request["inviteId"].i32(), reply); });
    GameServer::On(2905, [&game](Json& pages, const Json& request, Json& reply) { return Invite(game, pages, request["inviteResult"].str(), reply); });

    GameServer::On(3201, [](Json& pages, const Json& request, Json&) { return SetStreet(pages, request); });
    // Of the kinds of publicity, one must be unlocked through 3203 before it can be selected here.
    GameServer::On(3202, [](Json& pages, const Json& request, Json& reply) {
        if (!HasPublicity(Trader(pages), request["selectType"].i32())) return refused;
        Trader(pages).set("selectType", request["selectType"]);
        reply.set("selectType", request["selectType"]);
        return 1;
    });
    GameServer::On(3203, [](Json& pages, const Json& request, Json& reply) { return UnlockPublicity(pages, request["unlockType"].i32(), reply); });
    // The counter's clock is a field of its own, but follows the same rules as the street's.
    GameServer::On(3204, [](Json& pages, const Json& request, Json&) {
        return SetClock(Trader(pages), "shoppinglastCreateTime", request["shoppinglastCreateTime"].i64()) ? 1 : refused;
    });
    GameServer::On(3205, [](Json& pages, const Json& request, Json& reply) {
        // The requested text goes into the reply before SetCounter decides on it.
        reply.set("shoppingSelectItem", request["shoppingSelectItem"]);
        return SetCounter(pages, request["shoppingSelectItem"].str());
    });
    GameServer::On(3211, [&game](Json& pages, const Json& request, Json& reply) { return HandIn(game, pages, request, reply); });
    GameServer::On(3701, [](Json& pages, const Json&, Json& reply) { return Promote(pages, reply); });
    GameServer::On(4101, [](Json& pages, const Json&, Json& reply) {
        reply.set("guestList", Json::array());
        for (const Json& type : pages["guests"]) reply.at("guestList").push(type);
        return 1;
    });
}
