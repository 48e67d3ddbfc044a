// Friends: who they are, what passes between them, who invited whom; the header that others see, and the message boards.
//
// What a player has to do with others lies in the own account, in "social". A deed of one day carries that day, so none has to be undone
// at midnight. Between two who really play the other side changes by `game.For`, last: a refusal undoes the asker's account alone.
#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "engine/Files.h"
#include "engine/Random.h"
#include "game/items/AdvBonusLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;
// The first two bound the lists in an account, the third is how many Recommend shows.
constexpr std::size_t mostFriends = 50, mostRequests = 50, strangersAtOnce = 8;
constexpr int ticketsADay = 5;
// The item that friends give each other; IsFull and Take look it up and book it under this id.
constexpr const char* ticket = "1_1";

std::int64_t Today() { return DateUtils::GetDayStart(GameServer::Now()); }
std::string Text(std::int64_t id) { return std::to_string(id); }
// Accounts are named by text, the lists here hold numbers. A name that does not begin with a
// number becomes 0.
std::int64_t Asking(const GameServer& game) { return std::atoll(game.Asking().c_str()); }
Json& Social(Json& pages) { return pages.at("social"); }
// Gives an index from 0 to count - 1, so count must be at least 1. Someone checks for the empty
// list, Recommend stops its loop at 2.
int Random(std::size_t count) { return Random::Range(0, static_cast<int>(count)); }

// --- lists of ids ---

bool Has(const Json& list, std::int64_t id) {
    return std::any_of(list.begin(), list.end(), [id](const Json& one) { return one.i64() == id; });
}
// Takes out each entry with that id; if there is none, nothing happens.
void Drop(Json& list, std::int64_t id) {
    std::erase_if(list.items(), [id](const Json& one) { return one.i64() == id; });
}
Json FirstOf(const Json& list, std::size_t count, const std::function<Json(std::int64_t)>& record) {
    Json records = Json::array();
    // A count beyond the end is cut to the size, so a page size asked by the client can go in as
    // it is.
    for (std::size_t i = 0; i < std::min(count, list.size()); ++i) records.push(record(list[i].i64()));
    return records;
}

// --- friends: {"id", "star", and the day of each deed: "gave", "asked", "took" by the player, "got" and "wished" by the friend} ---

Json* FriendOf(Json& pages, std::int64_t id) {
    // The pointer leads into the friends array itself. Do not keep it across a push to that array
    // or an erase from it.
    for (Json& friendOf : Social(pages).at("friends").items())
        if (friendOf["id"].i64() == id) return &friendOf;
    return nullptr;
}
// No friend counts as "not today", so callers may hand over what FriendOf returned without a
// check.
bool IsToday(const Json* friendOf, const char* deed) { return friendOf && DateUtils::GetDayStart((*friendOf)[deed].i64()) == Today(); }
std::size_t Friends(Json& pages) { return Social(pages).at("friends").size(); }

// As the client keeps them: the newest star first, then the newest friends.
Json Order(GameServer& game, Json& pages) {
    std::vector<const Json*> all;                  // one after the other in the same array: a later one is the newer friend
    for (const Json& friendOf : Social(pages).at("friends")) all.push_back(&friendOf);
    std::sort(all.begin(), all.end(), [](const Json* a, const Json* b) {
        // Say A, B and C were added in this order and only B has a star: B comes first, then C,
        // then A. The addresses decide between equal stars, so the array must not change while
        // `all` is in use.
        const std::int64_t starA = (*a)["star"].i64(), starB = (*b)["star"].i64();
        return starA != starB ? starA > starB : a > b;
    });
    Json ids = Json::array();
    for (const Json* friendOf : all)
        if (!Players::Person(game, (*friendOf)["id"].i64()).isNull()) ids.push((*friendOf)["id"]);
    return ids;
}

std::string Flags(std::initializer_list<bool> flags) {
    std::string text;
    // {true, false, true} becomes "1#0#1".
    for (const bool flag : flags) text += std::string(text.empty() ? "" : "#") + (flag ? "1" : "0");
    return text;
}
Json Stranger(GameServer& game, std::int64_t id) { return Json::object({{"userId", id}, {"info", Players::Info(Players::Person(game, id))}}); }
Json Acquaintance(GameServer& game, Json& pages, std::int64_t id) {
    const Json* friendOf = FriendOf(pages, id);
    const Json& social = Social(pages);
    return Stranger(game, id)
        .set("friendState", Flags({friendOf != nullptr, friendOf && (*friendOf)["star"].i64() > 0, Has(social["asked"], id), Has(social["requests"], id), Has(social["liked"], id)}))
        .set("giftState", Flags({IsToday(friendOf, "wished"), IsToday(friendOf, "got"), IsToday(friendOf, "took"), IsToday(friendOf, "asked"), IsToday(friendOf, "gave")}));
}

// --- what others do ---

void Tell(GameServer& game, int type, std::int64_t player, const char* part, const Json& what) {
    // `player` is who gets the message, often not the one whose request is being handled. `part`
    // names the field that carries the news.
    game.Push(Text(player), Json::object({{"type", type}, {"key", 0}, {"state", 1}, {part, what}}));
}
// Something new waits on that tab, also after the next login.
void Mark(Json& pages, const char* tab) { Social(pages).set(tab, 1); }

void Befriend(Json& pages, std::int64_t id) {
    // Both directions are cleared, as the two may have asked each other. After this the id stands
    // in "friends" alone, and only once.
    Drop(Social(pages).at("requests"), id);
    Drop(Social(pages).at("asked"), id);
    if (!FriendOf(pages, id)) Social(pages).at("friends").push(Json::object({{"id", id}, {"star", 0}}));
}
// `by` accepts the player's request.
void BeAccepted(GameServer& game, Json& pages, std::int64_t player, std::int64_t by) {
    // A second acceptance ends here without a message, so it may be called again without harm.
    if (FriendOf(pages, by)) return;
    if (Friends(pages) >= mostFriends) return Drop(Social(pages).at("asked"), by);  // it can be asked again
    // This has to come before Tell: Acquaintance reads the flags from the same pages and would
    // otherwise report no friend.
    Befriend(pages, by);
    Mark(pages, "newFriends");
    Tell(game, 3998, player, "data", Acquaintance(game, pages, by));
}
void BeAsked(GameServer& game, Json& pages, std::int64_t player, std::int64_t by) {
    Json& requests = Social(pages).at("requests");
    // A friend, a repeated request and a full list are passed over silently; Ask has told the
    // asker what it could beforehand.
    if (FriendOf(pages, by) || Has(requests, by) || requests.size() >= mostRequests) return;
    requests.push(by);
    Mark(pages, "newRequests");
    Tell(game, 3999, player, "data", Stranger(game, by));
}
// "got": a ticket; "wished": for one.
void Receive(GameServer& game, Json& pages, std::int64_t player, std::int64_t by, const char* deed) {
    Json* friendOf = FriendOf(pages, by);
    // One deed of a kind counts once a day. The second neither marks the tab nor sends a message.
    if (!friendOf || IsToday(friendOf, deed)) return;
    friendOf->set(deed, Today());
    Mark(pages, "newFriends");
    Tell(game, std::string_view(deed) == "got" ? 3995 : 3996, player, "userId", by);
}
// Somebody of this world answers in a while; who really plays answers by himself.
void Owe(GameServer& game, Json& pages, std::int64_t by, const char* answer) {
    constexpr int soonest = 5, latest = 20;
    // The answer lies in "owed" with the second it falls due, 5 to 20 from now. Live looks for
    // those that are due and hands them to Answer.
    if (!Players::IsReal(game, by))
        Social(pages).at("owed").push(Json::object({{"by", by}, {"what", answer}, {"at", GameServer::Now() + Random::Range(soonest, latest + 1)}}));
}
void For(GameServer& game, std::int64_t other, const std::function<void(Json& pages)>& change) {
    // The pages given to `change` are those of the other one, not the asker's. For people without
    // an account nothing happens, so callers need not ask first.
    if (Players::IsReal(game, other)) game.For(Text(other), [&](Json& account) { change(account.at("pages")); });
}

// --- to find each other ---

int Recommend(GameServer& game, Json& pages, Json& reply) {
    // Whom the player was shown last time. It is a reference into the pages, so the assignment
    // further down also stores the new choice.
    Json& last = Social(pages).at("strangers");
    std::vector<std::int64_t> others;
    // Left out are the player, the friends and everybody with a request open in either direction.
    for (const std::int64_t id : Players::Everybody(game))
        if (id != Asking(game) && !FriendOf(pages, id) && !Has(Social(pages)["asked"], id) && !Has(Social(pages)["requests"], id)) others.push_back(id);
    const auto isNew = [&](std::int64_t id) { return !Has(last, id); };
    // Shuffles from the back: place i - 1 gets one of the first i, so each order is equally
    // likely.
    for (std::size_t i = others.size(); i > 1; --i) std::swap(others[i - 1], others[Random(i)]);
    // Those not shown last time move to the front. With ten candidates of whom eight were just
    // shown, the two new ones lead and six of the eight fill up. It must run before `last` is
    // emptied, since isNew reads it.
    std::partition(others.begin(), others.end(), isNew);
    last = Json::array();
    for (std::size_t i = 0; i < std::min(strangersAtOnce, others.size()); ++i) last.push(others[i]);
    reply.set("result", FirstOf(last, strangersAtOnce, [&](std::int64_t id) { return Stranger(game, id); }));
    return 1;
}

// Reads the account of somebody else without changing it. The limit follows from the name:
// "friends" has its own, another list gets that for requests.
bool IsFullOf(const Json& account, const char* list) { return account["pages"]["social"][list].size() >= (std::string_view(list) == "friends" ? mostFriends : mostRequests); }
int Ask(GameServer& game, Json& pages, const Json& ids, Json& reply) {
    constexpr int ownFull = -2, before = -3, theirsFull = -4, oneself = -5;
    // An empty list of ids succeeds. Otherwise at least one request must have gone out, or the
    // whole call is refused; the single codes stand in "result" in the order of the ids.
    bool went = ids.empty();
    const std::int64_t player = Asking(game);
    for (const Json& one : ids) {
        const std::int64_t id = one.i64();
        const Json* account = Players::IsReal(game, id) ? game.Account(Text(id)) : nullptr;
        const bool isMutual = Has(Social(pages)["requests"], id) && !(account && IsFullOf(*account, "friends"));  // else it waits until they have room
        int code = 1;
        // The first reason that fits wins. Their full list of requests is no obstacle when they
        // have asked already, since accepting adds no request.
        if (id == player) code = oneself;
        else if (Friends(pages) >= mostFriends) code = ownFull;
        else if (Has(Social(pages)["asked"], id) || FriendOf(pages, id)) code = before;
        else if (Players::Person(game, id).isNull()) code = refused;
        else if (!isMutual && account && IsFullOf(*account, "requests")) code = theirsFull;
        reply.at("result").push(code);
        if (code != 1) continue;
        went = true;
        if (isMutual) {                            // that accepts
            // Both sides go through BeAccepted, each in its own pages, and both are told.
            BeAccepted(game, pages, player, id);
            For(game, id, [&](Json& theirs) { BeAccepted(game, theirs, id, player); });
            continue;
        }
        // Stays in "asked" until the other accepts, turns the player away or is gone; until then
        // asking again gives -3.
        Social(pages).at("asked").push(id);
        constexpr int shy = 5;                     // one of them never answers
        // An id that 5 divides, such as 20 or 35, gets the request but owes no answer. For real
        // players it makes no difference, as Owe passes them over.
        if (id % shy) Owe(game, pages, id, "accept");
        For(game, id, [&](Json& theirs) { BeAsked(game, theirs, id, player); });
    }
    return went ? 1 : refused;
}
int Accept(GameServer& game, Json& pages, const Json& ids, Json& reply) {
    constexpr int ownFull = -2, theirsFull = -3;
    const std::int64_t player = Asking(game);
    for (const Json& one : ids) {
        const std::int64_t id = one.i64();
        const Json* account = Players::IsReal(game, id) ? game.Account(Text(id)) : nullptr;
        // Only who really asked can be accepted. Room is looked at anew for each id: with 49
        // friends the first of two goes through and the second gets -2.
        const int code = !Has(Social(pages)["requests"], id) ? refused : Friends(pages) >= mostFriends ? ownFull
                         : account && IsFullOf(*account, "friends") ? theirsFull : 1;
        reply.at("result").push(code);
        if (code != 1) continue;
        // Befriend and not BeAccepted: the player reads the outcome in "result" and needs neither
        // a message nor a mark. The other side gets both.
        Befriend(pages, id);
        For(game, id, [&](Json& theirs) { BeAccepted(game, theirs, id, player); });
    }
    return 1;
}
// Who was turned away can ask again.
int Ignore(GameServer& game, Json& pages, const Json& ids) {
    // Goes through a copy, because 3916 hands over the player's own "requests", which Drop
    // shortens on each turn.
    for (const Json& one : Json(ids)) {
        Drop(Social(pages).at("requests"), one.i64());
        For(game, one.i64(), [player = Asking(game)](Json& theirs) { Drop(Social(theirs).at("asked"), player); });
    }
    return 1;
}
void Lose(GameServer& game, Json& pages, std::int64_t player, std::int64_t friendOf) {
    // The message goes out only if there was a friend to lose, so Vanish can call this for
    // everybody.
    if (std::erase_if(Social(pages).at("friends").items(), [friendOf](const Json& one) { return one["id"].i64() == friendOf; })) Tell(game, 3997, player, "userId", friendOf);
}
int Sever(GameServer& game, Json& pages, std::int64_t id, Json& reply) {
    constexpr int noFriend = -3;
    if (!FriendOf(pages, id)) return noFriend;
    // Erased directly and not by Lose, so the player gets the id in the reply and no message 3997.
    // The former friend gets the message.
    std::erase_if(Social(pages).at("friends").items(), [id](const Json& one) { return one["id"].i64() == id; });
    reply.set("userId", id);
    For(game, id, [&, player = Asking(game)](Json& theirs) { Lose(game, theirs, id, player); });
    return 1;
}
// The account is deleted.
void Vanish(GameServer& game, std::int64_t player) {
    for (const std::int64_t other : Players::Everybody(game)) {
        if (other == player || !Players::IsReal(game, other)) continue;
        // Friendship and open requests both go, in both directions, so no list of a real player
        // keeps the deleted id.
        For(game, other, [&](Json& theirs) {
            Lose(game, theirs, other, player);
            for (const char* list : {"requests", "asked"}) Drop(Social(theirs).at(list), player);
        });
    }
}

int Star(Json& pages, std::int64_t id, bool on) {
    constexpr int noFriend = -2, noStar = -3;
    Json* friendOf = FriendOf(pages, id);
    if (!friendOf) return noFriend;
    if (!on && (*friendOf)["star"].i64() == 0) return noStar;
    // The star is a rising number, not a switch. With stars 1 and 3 the next gets 4, and giving
    // one anew to the friend with 1 also makes it 4 and moves that friend to the front.
    std::int64_t newest = 0;
    for (const Json& one : Social(pages)["friends"]) newest = std::max(newest, one["star"].i64());
    friendOf->set("star", on ? newest + 1 : 0);
    return 1;
}
int Like(GameServer& game, Json& pages, std::int64_t id) {
    constexpr int oneself = -2, before = -3;
    if (id == Asking(game)) return oneself;
    if (Players::Person(game, id).isNull()) return refused;
    if (Has(Social(pages)["liked"], id)) return before;
    // No day is kept with a like, so a second one for the same person is turned down on later days
    // too.
    Social(pages).at("liked").push(id);
    // The sum lies in Shared and not in an account, so people without an account can be liked as
    // well.
    Json& likes = game.Shared().at("likes").at(Text(id));
    likes = Json(likes.i32() + 1);
    return 1;
}
int LookUp(GameServer& game, Json& pages, std::int64_t id, Json& reply) {
    constexpr int unknown = -2;
    const Json person = Players::Person(game, id);
    if (person.isNull()) return unknown;
    Json card = Acquaintance(game, pages, id);
    // Acquaintance always adds the gifts of the day; this card goes without them. It may be asked
    // for strangers too.
    card.erase("giftState");
    reply.set("userData", card.set("detailInfo", Players::Detail(person)));
    return 1;
}

// --- tickets ---

// Of today: {"day", "gave", "took"}.
Json& Tickets(Json& pages) {
    Json& today = Social(pages).at("tickets");
    // The first look on a new day puts both counts back to 0. Go through this function and not to
    // "tickets" directly, or yesterday's counts would still apply.
    if (today["day"].i64() != Today()) today = Json::object({{"day", Today()}, {"gave", 0}, {"took", 0}});
    return today;
}
void Count(Json& pages, const char* deed) { Tickets(pages).set(deed, Tickets(pages)[deed].i32() + 1); }

bool Give(GameServer& game, Json& pages, Json& friendOf) {
    // The day on the friend is the guard, the count only a sum for display: giving has no limit of
    // its own beyond once a day for each friend.
    if (IsToday(&friendOf, "gave")) return false;
    friendOf.set("gave", Today());
    Count(pages, "gave");
    const std::int64_t id = friendOf["id"].i64();
    For(game, id, [&, player = Asking(game)](Json& theirs) { Receive(game, theirs, id, player, "got"); });
    return true;
}
int GiveOne(GameServer& game, Json& pages, std::int64_t id) {
    constexpr int noFriend = -2, before = -3;
    Json* friendOf = FriendOf(pages, id);
    return !friendOf ? noFriend : Give(game, pages, *friendOf) ? 1 : before;
}
int GiveAll(GameServer& game, Json& pages, Json& reply) {
    int count = 0;
    // Counts those given just now. Pressed twice on one day, the second call reports 0 and still
    // succeeds.
    for (Json& friendOf : Social(pages).at("friends").items()) count += Give(game, pages, friendOf) ? 1 : 0;
    reply.set("count", count);
    return 1;
}
int Wish(GameServer& game, Json& pages, std::int64_t id) {
    constexpr int noFriend = -2, before = -3;
    Json* friendOf = FriendOf(pages, id);
    if (!friendOf) return noFriend;
    if (IsToday(friendOf, "asked")) return before;
    friendOf->set("asked", Today());
    // Only one of these two steps does anything: Owe serves the people of this world, For the real
    // players.
    Owe(game, pages, id, "ticket");
    For(game, id, [&, player = Asking(game)](Json& theirs) { Receive(game, theirs, id, player, "wished"); });
    return 1;
}

// The ticket must stand in the table, as the result of Find is used unchecked.
bool IsFull(const Json& pages) { return Owned(pages, ticket) >= Table<AdvBonusLoader>().Find(ticket)->maxCount; }
int Take(GameServer& game, Json& pages, std::int64_t id, Json& reply) {
    constexpr int noFriend = -2, none = -4, limit = -5, before = -6, full = -7;
    Json* friendOf = FriendOf(pages, id);
    if (!friendOf) return noFriend;
    // "took" is looked at before "got", so a gift already fetched gives -6 and not -4.
    if (IsToday(friendOf, "took")) return before;
    // Only a ticket that came today can be taken. One given yesterday and left lying gives -4.
    if (!IsToday(friendOf, "got")) return none;
    if (Tickets(pages)["took"].i32() >= ticketsADay) return limit;
    if (IsFull(pages)) return full;
    friendOf->set("took", Today());
    Count(pages, "took");
    reply.set("userId", id);
    // Nothing is paid, one ticket comes in.
    return Trade(game, pages, {}, {ticket, 1}) ? 1 : refused;
}
int TakeAll(GameServer& game, Json& pages, Json& reply) {
    constexpr int limit = -2, full = -7;
    if (Tickets(pages)["took"].i32() >= ticketsADay) return limit;
    if (IsFull(pages)) return full;
    // Set beforehand, so the client finds a list even if nobody has given anything.
    reply.set("from", Json::array());
    Json one;
    // Take checks each friend anew, limit and room included. With three taken today and four gifts
    // waiting, the first two in the order shown are fetched and the others fail quietly. `one`
    // only catches replies that nobody reads.
    for (const Json& id : Order(game, pages))
        if (Take(game, pages, id.i64(), one) == 1) reply.at("from").push(id);
    return 1;
}

// --- by invitation ---

const Json& Services() {
    // Read at the first call and kept while the program runs. Without the file the lists in it
    // come out empty.
    static const Json services = Json::parse(Files::ReadShipped("local/services.json").value_or("{}"));
    return services;
}
int Invitation(Json& pages, Json& reply) {
    const Json& social = Social(pages);
    reply.set("userId", social["inviter"].i64()).set("count", social["invited"].i32()).set("currentRewardIndex", social["tier"].i32());
    return 1;
}
int BeInvited(GameServer& game, Json& pages, std::int64_t inviter, Json& reply) {
    constexpr int unknown = -2, before = -3;
    // Only one inviter can ever be entered; the field is not cleared here.
    if (Social(pages)["inviter"].i64() > 0) return before;
    // The player's own code gets the same answer as an unknown one.
    if (inviter == Asking(game) || Players::Person(game, inviter).isNull()) return unknown;
    Social(pages).set("inviter", inviter);
    reply.set("rwdList", Services()["invited"]);
    if (!Trade(game, pages, {}, Services()["invited"])) return refused;
    // The inviter's count rises only after the reward has gone through. Somebody without an
    // account has no count to raise.
    For(game, inviter, [](Json& theirs) { Social(theirs).set("invited", Social(theirs)["invited"].i32() + 1); });
    return 1;
}
// The tiers stand in the store's table.
std::vector<const Json*> Tiers() {
    std::vector<const Json*> tiers;
    // The pointers lead into the table itself, which has to stay as it is while they are used.
    for (const auto& [id, tier] : GameServer::Table("Store")["social"]["configData"].members()) tiers.push_back(&tier);
    // Fewest invitations first: TakeTier stops at the first tier out of reach, and BeVisited takes
    // the last as the highest.
    std::sort(tiers.begin(), tiers.end(), [](const Json* a, const Json* b) { return (*a)["count"].i32() < (*b)["count"].i32(); });
    return tiers;
}
int TierOf(const Json& tier) { return std::atoi(tier["refId"].str().c_str()); }
int TakeTier(GameServer& game, Json& pages, Json& reply) {
    // One tier for each call. Say tiers 1, 2 and 3 need 1, 3 and 5 invited, there are 4, and tier
    // 1 is taken: the loop skips 1 and pays 2. The next call stops at 3 and is refused. This needs
    // the numbers in "refId" to rise with "count".
    for (const Json* tier : Tiers()) {
        if (TierOf(*tier) <= Social(pages)["tier"].i32()) continue;
        if ((*tier)["count"].i32() > Social(pages)["invited"].i32()) break;
        Social(pages).set("tier", TierOf(*tier));
        reply.set("currentRewardIndex", TierOf(*tier));
        return Award(game, pages, (*tier)["rewardList"], reply.at("rwdList")) ? 1 : refused;
    }
    return refused;
}

// --- the header ---

Json& Header(Json& pages) { return pages.at("header"); }
int ReadHeader(GameServer& game, Json& reply) {
    // Taken from Players::Person, as for the header that others see, and not put together from the
    // pages here.
    const Json person = Players::Person(game, Asking(game));
    reply.set("data", Json::object({{"nickName", person["name"]}, {"iconIndex", person["avatar"]}, {"frameIndex", person["frame"]}, {"titleIndex", person["title"]}}));
    return 1;
}
// The player's client spends the ticket for another name.
int Name(Json& pages, const std::string& name) {
    constexpr std::size_t longest = 6;
    // The name becomes a field in a message on a board, where "#" parts the fields.
    if (!IsGoodText(name, longest) || name.find_first_of("#\n") != std::string::npos) return refused;
    // The first name is free: the ticket is asked for only if there is a name already.
    if (!pages["1"]["playerName"].str().empty() && Owned(pages, Const::ReNameTicketId) < 1) return refused;
    pages.at("1").set("playerName", name);
    return 1;
}
int Wear(Json& pages, const char* part, ItemType type, const std::string& id) {
    const Item* item = Table<AdvBonusLoader>().Find(id);
    // The type is checked beside the ownership, so an owned frame cannot be worn as an avatar.
    if (!item || item->itemType != type || Owned(pages, id) < 1) return refused;
    Header(pages).set(part, id);
    return 1;
}

// --- message boards: in Shared, by their owner. "index#text#time#writer#name#avatar#frame#pinned" ---

constexpr int boardSize = 30, pins = 3;
// The order is that of the stored text. Index has to stay first, because it is read with atoi and
// compared as a beginning, and Pinned last, because IsPinned looks at the end.
enum MessageField : std::size_t { Index, Words, Written, Writer, WriterName, Avatar, Frame, Pinned, MessageFields };
using Message = std::vector<std::string>;

std::string Joined(const Message& message) {
    // Needs at least one field.
    std::string text = message.front();
    for (std::size_t field = 1; field < message.size(); ++field) text += "#" + message[field];
    return text;
}
void Write(GameServer& game, Json& board, std::int64_t writer, const std::string& words, std::int64_t time) {
    int next = 1;
    // atoi stops at the "#", so "12#..." reads as 12. The highest number counts and not the size,
    // as removals leave gaps: after 1 and 4 comes 5.
    for (const Json& message : board) next = std::max(next, std::atoi(message.str().c_str()) + 1);
    const std::vector<std::string> info = MyStringUtil::Split(Players::Info(Players::Person(game, writer)), '#');
    // Name, avatar and frame are copied into the text, so an old message keeps the look its writer
    // had then. New messages always go to the end and are not pinned.
    board.push(Joined({std::to_string(next), words, Text(time), Text(writer), info[0], info[4], info[5], "0"}));
}
bool IsPinned(const Json& message) { return message.str().ends_with("#1"); }
bool RemoveOldest(Json& board, const std::function<bool(const Json& message)>& mayGo) {
    // The array runs from old to new, so the first match is the oldest. Pinned ones are never
    // chosen here; false tells the loops of the callers to stop.
    const auto oldest = std::ranges::find_if(board.items(), [&mayGo](const Json& message) { return !IsPinned(message) && mayGo(message); });
    if (oldest == board.items().end()) return false;
    board.items().erase(oldest);
    return true;
}
// What their friends have left with the people of this world, who keep some room.
Json& Board(GameServer& game, std::int64_t owner) {
    Json& board = game.Shared().at("boards").at(Text(owner));
    const Json& greetings = Services()["greetings"];
    // An owner whom Find does not know gets the board as it stands, even if it is still null:
    // nothing is invented there.
    if (Players::Find(owner).isNull() || greetings.empty()) return board;
    // Ends below 30 or when only pinned messages are left.
    while (board.size() >= boardSize && RemoveOldest(board, [](const Json&) { return true; })) {}
    if (!board.isNull()) return board;
    // From now on the board is an array, even if no greeting follows, so it is filled only once.
    board = Json::array();
    // All that follows is worked out from the id and not drawn: the same owner, people and
    // greetings give the same writers and words. Owner 12 has up to 12 % 7 = 5 greetings, owner 14
    // has none.
    const std::size_t count = static_cast<std::size_t>(owner % 7), people = Players::All().size();
    for (std::size_t i = 0; i < count; ++i) {
        // With 40 people and owner 100 the writers are at 300 % 40 = 20, then 31, then 322 % 40 =
        // 2. An owner who comes up as writer is skipped.
        const std::size_t writer = (static_cast<std::size_t>(owner) * 3 + i * 11) % people;
        if (Players::All()[writer]["id"].i64() == owner) continue;
        // The first is the oldest, `count` days back and somewhat more, and the last still more
        // than a day. Each is later than the one before, which keeps the order that RemoveOldest
        // relies on.
        Write(game, board, Players::All()[writer]["id"].i64(), greetings[(static_cast<std::size_t>(owner) + i * 5) % greetings.size()].str(),
              GameServer::Now() - DateUtils::Day * static_cast<std::int64_t>(count - i) - 977 * (owner % 40) - 6007 * static_cast<std::int64_t>(i));
    }
    return board;
}
bool IsGoodMessage(std::string words) {
    constexpr std::size_t longest = 20;
    // The placeholder for "#" counts as one character toward the 20. `words` is a copy for
    // measuring; what gets stored still has the placeholder. A bare "#" is refused, since it would
    // shift the fields.
    MyStringUtil::ReplaceAll(words, "@Hash@", "%");
    // At most one line break.
    return IsGoodText(words, longest) && words.find('#') == std::string::npos && std::count(words.begin(), words.end(), '\n') < 2;
}
int EditBoard(GameServer& game, const Json& request) {
    constexpr int add = 1, remove = 2, pin = 3;
    const std::int64_t player = Asking(game), owner = request["toPlayerId"].i64(), now = GameServer::Now();
    if (Players::Person(game, owner).isNull()) return refused;
    Json& board = Board(game, owner);
    const int type = request["editType"].i32();
    if (type == add) {
        // One message for each writer and board within a day, measured from the time written and
        // not from midnight.
        const bool again = std::any_of(board.begin(), board.end(), [&](const Json& text) {
            const Message message = MyStringUtil::Split(text.str(), '#');
            return message[Writer] == Text(player) && std::abs(now - std::atoll(message[Written].c_str())) < DateUtils::Day;  // far ahead: the date was wrong then
        });
        // A full board refuses the writer and drops nothing. On the boards of this world's people,
        // Board has made room before.
        if (again || board.size() >= boardSize || !IsGoodMessage(request["message"].str())) return refused;
        Write(game, board, player, request["message"].str(), now);
        return 1;
    }
    // Anybody may add; removing and pinning are for the owner.
    if (owner != player) return refused;
    // The "#" belongs to the search, or 1 would also find "12#...".
    const std::string index = std::to_string(request["messageIndex"].i32()) + "#";
    const auto isIt = [&](const Json& message) { return message.str().starts_with(index); };
    if (type == remove) return std::erase_if(board.items(), isIt) > 0 ? 1 : refused;
    const auto found = std::find_if(board.items().begin(), board.items().end(), isIt);
    const bool on = request["isTop"].i32() == 1;
    // The limit is asked only when a message becomes pinned: with three pins, pinning one of them
    // again or taking a pin off still works. Then the last field alone is replaced, so "...#0"
    // ends as "...#1". An unknown editType is refused here too.
    if (type != pin || found == board.items().end() || (on && !IsPinned(*found) && std::count_if(board.begin(), board.end(), IsPinned) >= pins)) return refused;
    *found = found->str().substr(0, found->str().rfind('#')) + (on ? "#1" : "#0");
    return 1;
}

// --- the others' own will ---

void Answer(GameServer& game, Json& pages, std::int64_t player, const Json& owed) {
    const std::int64_t by = owed["by"].i64();
    // Whatever is not "accept" is a ticket. An acceptance counts only while the player's request
    // still stands; it may have been settled since it was owed.
    if (owed["what"].str() != "accept") Receive(game, pages, player, by, "got");
    else if (Has(Social(pages)["asked"], by)) BeAccepted(game, pages, player, by);
}
// Null for an empty list, so callers read the id 0 or an empty text from it.
Json Someone(const Json& list) { return list.empty() ? Json() : list[Random(list.size())]; }
// Once a day somebody enters the player's code, and writes on the board.
void BeVisited(GameServer& game, Json& pages, std::int64_t player, std::int64_t by) {
    Json& social = Social(pages);
    // The day is noted before anything else happens, so a second visit that day changes nothing.
    if (social["visited"].i64() == Today()) return;
    social.set("visited", Today());
    const std::vector<const Json*> tiers = Tiers();
    // The count grows by these visits only up to what the highest tier needs.
    if (!tiers.empty() && social["invited"].i32() < (*tiers.back())["count"].i32()) social.set("invited", social["invited"].i32() + 1);
    Json& board = Board(game, player);
    // Only words of people without an account may be pushed out; those of real players stay.
    const auto isGreeting = [&game](const Json& message) { return !Players::IsReal(game, std::atoll(MyStringUtil::Split(message.str(), '#')[Writer].c_str())); };
    Write(game, board, by, Someone(Services()["greetings"]).str(), GameServer::Now());
    // The greeting is written first and room made after. If just pins and words of real players
    // are left, the loop ends and the board stays as full as it is.
    while (board.size() >= boardSize && RemoveOldest(board, isGreeting)) {}  // one place stays free for who wants to write
}
// A friend gives or wishes, a stranger asks or comes by.
void Happen(GameServer& game, Json& pages, std::int64_t player) {
    constexpr std::size_t shy = 3;                 // no more ask while so many wait
    const std::int64_t friendOf = Someone(Social(pages)["friends"])["id"].i64(), stranger = Someone(Players::All())["id"].i64();
    // Four cases, each as likely: a gift, a wish, a request, a visit. A case that does not fit,
    // such as a gift without any friend, passes with nothing done.
    const int what = Random::Range(0, 4);
    // Real friends are left out, as their gifts must come from themselves.
    if (what < 2 && !Players::IsReal(game, friendOf)) Receive(game, pages, player, friendOf, what == 0 ? "got" : "wished");
    if (what == 2 && Social(pages)["requests"].size() < shy && !Has(Social(pages)["asked"], stranger)) BeAsked(game, pages, player, stranger);
    if (what == 3) BeVisited(game, pages, player, stranger);
}
void Live(GameServer& game, const std::string& player) {
    constexpr int calm = 90;                       // seconds between two who come by themselves
    const std::int64_t now = GameServer::Now();
    const Json* account = game.Account(player);
    if (!account) return;
    // A look without changes comes first. This runs again and again for each player online, and
    // game.For is opened only when something is due.
    const Json& social = (*account)["pages"]["social"];
    const bool due = std::any_of(social["owed"].begin(), social["owed"].end(), [now](const Json& owed) { return owed["at"].i64() <= now; });
    if (!due && now < social["next"].i64()) return;
    game.For(player, [&](Json& changed) {
        Json& pages = changed.at("pages");
        // The list is taken out and an empty one left in its place, so that what is not yet due
        // can be put back while the old one is gone through.
        const Json owed = std::exchange(Social(pages).at("owed"), Json::array());
        for (const Json& one : owed) {
            if (one["at"].i64() <= now) Answer(game, pages, std::atoll(player.c_str()), one);
            else Social(pages).at("owed").push(one);
        }
        // An owed answer may have fallen due before the next visitor; then only the answers are
        // given and the time stays.
        if (now < Social(pages)["next"].i64()) return;
        // Without a "next" this is the first time: only the clock is set, and the first event
        // comes 90 seconds later at the earliest.
        if (Social(pages)["next"].i64() > 0) Happen(game, pages, std::atoll(player.c_str()));
        Social(pages).set("next", now + calm);
    });
}

// What came while the player was away, or was not looked at: the client forgets its dots.
void Remind(GameServer& game, const std::string& player) {
    Json* account = game.Account(player);
    if (!account) return;
    Json& pages = account->at("pages");
    const std::int64_t id = std::atoll(player.c_str());
    // One mark covers gifts and wishes. Only those of today that the player has not yet taken or
    // answered are told again.
    if (Social(pages)["newFriends"].i32())
        for (const Json& friendOf : Social(pages).at("friends")) {
            if (IsToday(&friendOf, "got") && !IsToday(&friendOf, "took")) Tell(game, 3995, id, "userId", friendOf["id"]);
            if (IsToday(&friendOf, "wished") && !IsToday(&friendOf, "gave")) Tell(game, 3996, id, "userId", friendOf["id"]);
        }
    // Nothing is cleared here: the marks hold until the lists are opened, so the next login
    // reminds again.
    if (Social(pages)["newRequests"].i32())
        for (const Json& asking : Social(pages).at("requests")) Tell(game, 3999, id, "data", Stranger(game, asking.i64()));
}
}  // namespace

void InstallSocialHandlers(GameServer& game) {
    using Act = std::function<int(Json& pages, const Json& request, Json& reply)>;
    // Each handler fills the reply and returns 1 or a negative code. They hold `game` by
    // reference, so it must live as long as they can be called.
    const auto act = [](int type, Act handler) { GameServer::On(type, std::move(handler)); };
    const auto look = [](int type, Act handler) { GameServer::On(type, std::move(handler), false); };
    const auto id = [](const Json& request) { return request["userId"].i64(); };

    look(3902, [&game](Json& pages, const Json&, Json& reply) { return Recommend(game, pages, reply); });
    // Here and for 3904 "userId" holds a list, so it goes on whole and not through `id`.
    act(3903, [&game](Json& pages, const Json& request, Json& reply) { return Ask(game, pages, request["userId"], reply); });
    act(3904, [&game](Json& pages, const Json& request, Json& reply) { return Accept(game, pages, request["userId"], reply); });
    act(3905, [&game, id](Json& pages, const Json& request, Json&) { return Ignore(game, pages, Json::array({id(request)})); });
    act(3916, [&game](Json& pages, const Json&, Json&) { return Ignore(game, pages, Social(pages)["requests"]); });
    act(3907, [id](Json& pages, const Json& request, Json&) { return Star(pages, id(request), true); });
    act(3908, [id](Json& pages, const Json& request, Json&) { return Star(pages, id(request), false); });
    act(3909, [&game, id](Json& pages, const Json& request, Json&) { return Like(game, pages, id(request)); });
    act(3910, [&game, id](Json& pages, const Json& request, Json&) { return GiveOne(game, pages, id(request)); });
    act(3911, [&game, id](Json& pages, const Json& request, Json&) { return Wish(game, pages, id(request)); });
    act(3912, [&game, id](Json& pages, const Json& request, Json& reply) { return Take(game, pages, id(request), reply); });
    look(3913, [&game, id](Json& pages, const Json& request, Json& reply) { return LookUp(game, pages, id(request), reply); });
    act(3914, [&game, id](Json& pages, const Json& request, Json& reply) { return Sever(game, pages, id(request), reply); });
    look(3915, [](Json& pages, const Json&, Json& reply) {
        // A copy of the counts, already put back to 0 if the day has changed.
        const Json today = Tickets(pages);
        // With 12 friends, 3 tickets given and 2 taken this reads "12_50#3#2_5".
        reply.set("countData", std::to_string(Friends(pages)) + "_" + std::to_string(mostFriends) + "#" + std::to_string(today["gave"].i32()) + "#" +
                                   std::to_string(today["took"].i32()) + "_" + std::to_string(ticketsADay));
        return 1;
    });
    act(3917, [&game](Json& pages, const Json&, Json& reply) { return GiveAll(game, pages, reply); });
    act(3918, [&game](Json& pages, const Json&, Json& reply) { return TakeAll(game, pages, reply); });

    look(3921, [](Json& pages, const Json&, Json& reply) { return Invitation(pages, reply); });
    act(3922, [&game, id](Json& pages, const Json& request, Json& reply) { return BeInvited(game, pages, id(request), reply); });
    act(3923, [&game](Json& pages, const Json&, Json& reply) { return TakeTier(game, pages, reply); });

    // Lists: all ids with the first records, then records by id, of those who are still in the list.
    const auto list = [look](int all, const char* news, std::function<Json(Json& pages)> members, std::function<Json(Json& pages, std::int64_t id)> record) {
        // Each list takes two types, `all` and the next: 3931 with 3932, 3933 with 3934. The inner
        // functions copy `members` and `record`, since both are gone when `list` returns.
        look(all, [=](Json& pages, const Json& request, Json& reply) {
            const Json now = members(pages);
            // Opening the list puts out its mark, and Remind then stays silent until something new
            // comes.
            Social(pages).set(news, 0);
            // A page size below 0 counts as 0.
            reply.set("userIdList", now).set("firstPage", FirstOf(now, static_cast<std::size_t>(std::max(0, request["pageSize"].i32())), [&](std::int64_t one) { return record(pages, one); }));
            return 1;
        });
        look(all + 1, [=](Json& pages, const Json& request, Json& reply) {
            const Json now = members(pages);
            reply.set("result", Json::array());
            // The list is built anew for the check, so the result may be shorter than what was
            // asked for.
            for (const Json& one : request["idList"])
                if (Has(now, one.i64())) reply.at("result").push(record(pages, one.i64()));
            return 1;
        });
    };
    list(3931, "newFriends", [&game](Json& pages) { return Order(game, pages); }, [&game](Json& pages, std::int64_t one) { return Acquaintance(game, pages, one); });
    list(3933, "newRequests", [&game](Json& pages) {
        Json known = Json::array();
        // Who no longer has a person is left out of the answer, but still takes a place among the
        // 50 requests.
        for (const Json& one : Social(pages).at("requests"))
            if (!Players::Person(game, one.i64()).isNull()) known.push(one);
        return known;
    }, [&game](Json&, std::int64_t one) { return Stranger(game, one); });

    look(3941, [&game](Json&, const Json&, Json& reply) { return ReadHeader(game, reply); });
    act(3942, [](Json& pages, const Json& request, Json&) { return Name(pages, request["name"].str()); });
    act(3943, [](Json& pages, const Json& request, Json&) { return Wear(pages, "avatar", ItemType::Avatar, request["index"].str()); });
    act(3944, [](Json& pages, const Json& request, Json&) { return Wear(pages, "frame", ItemType::AvatarFrame, request["index"].str()); });
    act(3945, [](Json& pages, const Json& request, Json&) { return Wear(pages, "title", ItemType::PlayerTitle, request["index"].str()); });

    look(3951, [&game](Json&, const Json& request, Json& reply) {
        // Here the id comes as text in "playerId", unlike the number in "userId".
        const std::int64_t owner = std::atoll(request["playerId"].str().c_str());
        if (Players::Person(game, owner).isNull()) return refused;
        reply.set("messageList", Json::array());
        // A board that nobody has written on gives the empty list set above.
        for (const Json& message : Board(game, owner)) reply.at("messageList").push(message);
        return 1;
    });
    act(3952, [&game](Json&, const Json& request, Json&) { return EditBoard(game, request); });
    look(3953, [&game, id](Json&, const Json& request, Json& reply) {
        const Json person = Players::Person(game, id(request));
        reply.set("playerName", person["name"].str());
        // For an unknown id the refusal tells, not the name, which is set in either case.
        return person.isNull() ? refused : 1;
    });

    game.onErase.push_back([&game](const std::string& player) { Vanish(game, std::atoll(player.c_str())); });
    game.onLogin.push_back([&game](const std::string& player) {
        // This entry is what brings the player into the rounds of LiveAmongOthers, which goes by
        // "seen".
        game.Shared().at("seen").set(player, GameServer::Now());
        Remind(game, player);
    });
}

void LiveAmongOthers(GameServer& game) {
    TimeUtils::GetInstance().AddInterval(&game, [&game](int) {
        const Json known = game.Shared()["seen"];  // it changes meanwhile
        for (const auto& [player, seen] : known.members()) {
            // Who is offline is passed over, so "seen" keeps the last time they were there and
            // nothing happens to them meanwhile.
            if (!game.IsOnline(player)) continue;
            game.Shared().at("seen").set(player, GameServer::Now());
            Live(game, player);
        }
    }, {.time = 1});
}
