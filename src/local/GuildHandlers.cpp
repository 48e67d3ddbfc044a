// What players may do in guilds. Each deed asks for its right here, whatever buttons the client shows.
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Random.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Utf8.h"
#include "local/GameServer.h"
#include "local/Guilds.h"
#include "local/Handlers.h"
#include "local/Players.h"
#include "local/Trade.h"

namespace {
// The codes inside each function are its own, so a number means nothing without its request: -2 is
// noGuild in Leave, but tooPoor in Found and unknown in Apply. 1 is success for all of them.
constexpr int refused = -1, noGuild = -2;
constexpr std::size_t recommendedAtOnce = 6;

const GuildConstDataRef& Rules() { return Table<GuildLoader>().GetConst(); }
int Asking(const GameServer& game) { return std::atoi(game.Asking().c_str()); }
std::string Text(int number) { return std::to_string(number); }
// Counts everybody in the members list, the president included; a guild with exactly maxMember is
// full.
bool IsFull(const Json& guild) { return static_cast<int>(guild["members"].size()) >= Rules().maxMember; }

// The player's own part: what they have offered in all, and today; what they have bought.
Json& Own(Json& pages) { return pages.at("guild"); }
// The stored sum only counts while the stored day is still the present one. An old day reads as 0,
// so nothing has to be reset at midnight; Offer writes both values together.
int Today(Json& pages) { return Own(pages)["day"].i64() == DateUtils::GetDayStart(GameServer::Now()) ? Own(pages)["today"].i32() : 0; }

// --- records ---

std::string Summary(const Json& guild) {
    // The order is id, name, icon, level, number of members, isPublic. Ranked cuts off the last
    // field, so isPublic has to stay at the end. The level isn't stored: it is worked out from exp
    // each time.
    return Text(guild["id"].i32()) + "#" + MyEncode(guild["name"].str()) + "#" + Text(guild["icon"].i32()) + "#" + Text(Table<GuildLoader>().GetLevel(guild["exp"].i32())) + "#" +
           Text(static_cast<int>(guild["members"].size())) + "#" + Text(guild["isPublic"].i32());
}
std::string Ranked(const Json& guild) {
    const std::string record = Summary(guild);
    // Cuts behind the last '#', which drops isPublic and puts the points in its place, then adds
    // the introduction: "...#15#1" with 340 points becomes "...#15#340#" and the text.
    return record.substr(0, record.rfind('#') + 1) + Text(Guilds::Points(guild)) + "#" + MyEncode(guild["introduction"].str());
}
std::string Player(GameServer& game, int id) {
    const Json person = Players::Person(game, id);
    return Text(id) + "#" + person["avatar"].str() + "#" + person["frame"].str() + "#" + person["title"].str() + "#" + MyEncode(person["hotel"].str());
}
// The id must belong to a member, because the result of Guilds::Member is used without a test. The
// callers see to it: FirstPage gets its ids from MemberIds, and Some checks each id against them.
std::string Member(GameServer& game, const Json& guild, int id) {
    return Player(game, id) + "#" + Text(Guilds::Position(guild, id)) + "#" + Text((*Guilds::Member(guild, id))["points"].i32());
}

using Record = std::function<std::string(int id)>;
// All ids go out at once, but records only for the first of them: 23 members with a page of 10
// give 23 ids and 10 records. The remaining records are asked for by id and answered by Some. A
// list shorter than a page is sent whole.
void FirstPage(const std::vector<int>& ids, std::size_t size, const char* list, const Record& record, Json& reply) {
    reply.set(list, Json::array()).set("firstPage", Json::array());
    for (const int id : ids) reply.at(list).push(id);
    for (std::size_t i = 0; i < std::min(size, ids.size()); ++i) reply.at("firstPage").push(record(ids[i]));
}
// One text and one code for each that was asked for.
void Some(const Json& asked, const std::vector<int>& ids, const Record& record, Json& reply) {
    // Both lists grow by one entry for each id, in the order asked, so the client can match them
    // by place. An id outside the list gets an empty text and -1, and record isn't called for it.
    for (const Json& id : asked) {
        const bool isThere = std::ranges::count(ids, id.i32()) > 0;
        reply.at("result").push(isThere ? record(id.i32()) : "");
        reply.at("resultState").push(isThere ? 1 : refused);
    }
}

// --- finding one, coming and going ---

// Those with room: the same as the last time or, when asked for, others, as long as there are any.
Json Recommend(Guilds& guilds, Json& pages, bool others) {
    std::vector<int> ids = guilds.Ids();
    std::erase_if(ids, [&](int id) { return IsFull(guilds.Find(id)); });
    // A shuffle from the back. Range must leave out its upper bound, as i starts at the size of
    // the list. Without this step the guilds that tie in the sort below would come out much the
    // same each time.
    for (std::size_t i = ids.size(); i > 1; --i) std::swap(ids[i - 1], ids[Random::Range(0, static_cast<int>(i))]);
    const std::vector<int> last = MyJsonUtils::ReadIntList(Own(pages), "recommended");
    // The key is the place in the last list, or the length of that list for a guild that wasn't in
    // it. With last {4, 9} and ids {2, 4, 9} the places are 2, 0, 1, which gives 4, 9, 2. Asked
    // for others, the sign turns and the new one comes first: 2, 9, 4.
    std::ranges::sort(ids, {}, [&](int id) {
        const auto place = std::ranges::find(last, id) - last.begin();
        return others ? -place : place;
    });
    // The min keeps a short list short; resize alone would fill it up with guild id 0.
    ids.resize(std::min(ids.size(), recommendedAtOnce));
    Json records = Json::array(), &known = Own(pages).at("recommended");
    // The old list may be emptied now, since the sort has already used the copy in last. What is
    // written here decides the order the next time.
    known = Json::array();
    for (const int id : ids) {
        known.push(id);
        records.push(Summary(guilds.Find(id)));
    }
    return records;
}

// Answers in two shapes. Everybody gets guildId and what they have bought, as "refId_count"; after
// that, those without a guild get recommendations and the others the state of their guild.
int Tell(GameServer& game, Guilds& guilds, Json& pages, Json& reply) {
    const int player = Asking(game), id = guilds.Of(player);
    reply.set("guildId", id).set("shopState", Json::array());
    for (const auto& [goods, count] : Own(pages).at("bought").members()) reply.at("shopState").push(std::string(goods) + "_" + Text(count.i32()));
    // A guildId of 0 means no guild. As others is false, asking again brings the same guilds
    // first, as long as they have room.
    if (id == 0) return reply.set("guildList", Recommend(guilds, pages, false)), 1;
    const Json guild = guilds.Find(id);
    const std::vector<int> members = Guilds::MemberIds(guild);
    // Somebody counts as online while their "away" is 0.
    const auto online = std::ranges::count_if(members, [&](int member) { return Players::Person(game, member)["away"].i64() == 0; });
    // userContribution comes from the player's own pages, not from the points in the guild's list
    // of members. Offer raises both by the same amount.
    reply.set("guildState", Json::object({{"name", MyEncode(guild["name"].str())}, {"introduction", MyEncode(guild["introduction"].str())}, {"icon", guild["icon"]}, {"exp", guild["exp"]},
                                          {"memberCount", static_cast<int>(members.size())}, {"isPublic", guild["isPublic"]}, {"guildContribution", Guilds::Points(guild)},
                                          {"position", Guilds::Position(guild, player)}, {"userContribution", Own(pages)["points"].i32()}, {"todayContribution", Today(pages)},
                                          {"onlineCount", static_cast<int>(online)}}));
    return 1;
}

// Compares the decoded names exactly. Edit passes its own guild as the exception, so that a
// president may send the old name again; the default 0 is no guild's id and leaves nobody out.
bool IsTaken(const Guilds& guilds, const std::string& name, int but = 0) {
    return std::ranges::any_of(guilds.Ids(), [&](int id) { return id != but && guilds.Find(id)["name"].str() == name; });
}

int Found(GameServer& game, Guilds& guilds, Json& pages, const Json& request) {
    constexpr int tooPoor = -2, taken = -3, hasOne = -4, badText = -5;
    // Texts arrive encoded and are stored decoded; Summary, Ranked and Tell encode them again on
    // the way out. The checks for length and for a taken name need the decoded form.
    const std::string name = MyDecode(request["name"].str()), introduction = MyDecode(request["introduction"].str());
    const int player = Asking(game);
    if (guilds.Of(player)) return hasOne;
    if (!IsGoodText(name, GuildPlayerData::NameLength) || !IsGoodText(introduction, GuildPlayerData::IntroductionLength) || request["icon"].i32() < 1) return badText;
    if (IsTaken(guilds, name)) return taken;
    // The last step that can refuse, and the one that takes the price: whatever else could fail
    // has to be tested above it, or the player would pay for nothing. Only the first entry of
    // createCost is charged.
    if (!Trade(game, pages, std::vector{Rules().createCost.at(0)}, {})) return tooPoor;
    // The guild starts without members and not public. The founder comes in through Join like
    // anybody else, and only then is there a member record in which to set the position; the three
    // steps can't change places.
    const int id = guilds.Found(Json::object({{"name", name}, {"introduction", introduction}, {"icon", request["icon"]}, {"exp", 0}, {"isPublic", 0}, {"members", Json::array()}}));
    guilds.Join(id, player);
    guilds.Change(id, [player](Json& guild) { Guilds::Member(guild, player)->set("position", GuildPosition::President); });
    return 1;
}

int Apply(GameServer& game, Guilds& guilds, Json& pages, int id) {
    constexpr int unknown = -2, hasOne = -3, full = -4, before = -5;
    const Json guild = guilds.Find(id);
    const int player = Asking(game);
    if (guild.isNull()) return unknown;
    if (guilds.Of(player)) return hasOne;
    if (Guilds::Applies(guild, player)) return before;
    // A full guild and a full list of applicants give the same code. This stands before the test
    // for a public guild, so a long list of applicants closes that one too.
    if (IsFull(guild) || static_cast<int>(guild["applicants"].size()) >= Rules().maxApply) return full;
    // A public guild takes the player at once; no application is recorded on either side.
    if (guild["isPublic"].i32() == 1) return guilds.Join(id, player), 1;
    guilds.Apply(id, player);
    // The application is kept twice: in the guild, for its officers, and here with its time, from
    // which GuildLife reckons when an answer is due.
    Own(pages).at("applications").push(Json::object({{"guild", id}, {"at", GameServer::Now()}}));
    return 1;
}
// Takes the first public guild with room in the order of Ids, not a random one.
int JoinAny(GameServer& game, Guilds& guilds) {
    constexpr int hasOne = -2, none = -3;
    if (guilds.Of(Asking(game))) return hasOne;
    for (const int id : guilds.Ids())
        if (const Json guild = guilds.Find(id); guild["isPublic"].i32() == 1 && !IsFull(guild)) return guilds.Join(id, Asking(game)), 1;
    return none;
}
int Leave(GameServer& game, Guilds& guilds) {
    constexpr int president = -3;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return noGuild;
    const Json guild = guilds.Find(id);
    // A president with others around has to hand over through Resign first. One who is alone may
    // go.
    if (Guilds::Position(guild, player) == GuildPosition::President && guild["members"].size() > 1) return president;
    guilds.Leave(player);
    return 1;
}

// --- officers ---

void SetPosition(GameServer& game, Guilds& guilds, int id, int player, int position) {
    // Checks nothing: the caller must have made sure that the player is in this guild, as the
    // member record is used without a test. The push tells the one whose position changed, who
    // isn't the one asking.
    guilds.Change(id, [=](Json& guild) { Guilds::Member(guild, player)->set("position", position); });
    game.Push(Text(player), Json::object({{"type", 5398}, {"key", 0}, {"state", 1}, {"position", position}}));
}

int Resign(GameServer& game, Guilds& guilds) {
    constexpr int notPresident = -3, noVice = -4;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return noGuild;
    const Json guild = guilds.Find(id);
    if (Guilds::Position(guild, player) != GuildPosition::President) return notPresident;
    const std::vector<int> members = Guilds::MemberIds(guild);
    // The vice is looked for in second place only, here and in Promote. Both rely on MemberIds
    // putting the president first and the vice next.
    if (members.size() < 2 || Guilds::Position(guild, members[1]) != GuildPosition::Vice) return noVice;
    // The old president becomes a plain member, not vice, so the guild has no vice afterwards
    // until Promote names one. They get no push, since the reply tells them.
    guilds.Change(id, [player](Json& own) { Guilds::Member(own, player)->set("position", GuildPosition::Member); });
    SetPosition(game, guilds, id, members[1], GuildPosition::President);
    return 1;
}

int Edit(GameServer& game, Guilds& guilds, const Json& request) {
    constexpr int badText = -2, none = -3, notPresident = -4, taken = -5;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return none;
    if (Guilds::Position(guilds.Find(id), player) != GuildPosition::President) return notPresident;
    const std::string name = MyDecode(request["name"].str()), introduction = MyDecode(request["introduction"].str());
    // An empty text means "leave it as it is" and passes. It follows that an introduction can be
    // replaced but not emptied. All tests come before Change, so a refused request alters nothing.
    if ((!name.empty() && !IsGoodText(name, GuildPlayerData::NameLength)) || (!introduction.empty() && !IsGoodText(introduction, GuildPlayerData::IntroductionLength))) return badText;
    if (!name.empty() && IsTaken(guilds, name, id)) return taken;
    guilds.Change(id, [&](Json& guild) {
        if (!name.empty()) guild.set("name", name);
        if (!introduction.empty()) guild.set("introduction", introduction);
        if (request["icon"].i32() > 0) guild.set("icon", request["icon"]);
        // Below 0 leaves the setting alone, 1 opens the guild, any other number closes it.
        if (request["isPublic"].i32() >= 0) guild.set("isPublic", request["isPublic"].i32() == 1 ? 1 : 0);
    });
    return 1;
}

// Why the one who asks may not do something to that member; 1: they may.
int MayRule(GameServer& game, Guilds& guilds, int member, bool presidentOnly) {
    constexpr int noRight = -3, noPlayer = -4, noMember = -5;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return noGuild;
    const Json guild = guilds.Find(id);
    // Promote asks for the president; Remove is content with any officer.
    if (presidentOnly ? Guilds::Position(guild, player) != GuildPosition::President : !Guilds::IsOfficer(guild, player)) return noRight;
    if (Players::Person(game, member).isNull()) return noPlayer;
    return Guilds::Member(guild, member) ? 1 : noMember;
}
int Promote(GameServer& game, Guilds& guilds, int member, int position) {
    constexpr int notThat = -6;
    if (const int code = MayRule(game, guilds, member, true); code != 1) return code;
    // MayRule has found the member in the guild of the one who asks, so this is the guild of both.
    const int id = guilds.Of(member);
    const std::vector<int> members = Guilds::MemberIds(guilds.Find(id));
    const bool hasVice = members.size() > 1 && Guilds::Position(guilds.Find(id), members[1]) == GuildPosition::Vice;
    // The presidency can't be given away here; that is for Resign. There is one vice at most: a
    // second must wait until the first is made a member again, and naming the present vice once
    // more is refused as well.
    if (member == Asking(game) || (position != GuildPosition::Vice && position != GuildPosition::Member) || (position == GuildPosition::Vice && hasVice)) return notThat;
    SetPosition(game, guilds, id, member, position);
    return 1;
}
int Remove(GameServer& game, Guilds& guilds, int member) {
    constexpr int notThat = -6;
    if (const int code = MayRule(game, guilds, member, false); code != 1) return code;
    const int id = guilds.Of(member);
    // Officers can't remove themselves, as Leave is there for that, and a vice can't remove the
    // president.
    if (member == Asking(game) || Guilds::Position(guilds.Find(id), member) == GuildPosition::President) return notThat;
    guilds.Leave(member);
    game.Push(Text(member), Json::object({{"type", 5397}, {"key", 0}, {"state", 1}}));
    return 1;
}

int Answer(GameServer& game, Guilds& guilds, int applicant, bool agree) {
    constexpr int noRight = -3, noPlayer = -4, noApplication = -5, full = -7;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return noGuild;
    const Json guild = guilds.Find(id);
    if (!Guilds::IsOfficer(guild, player)) return noRight;
    if (Players::Person(game, applicant).isNull()) return noPlayer;
    if (!Guilds::Applies(guild, applicant)) return noApplication;   // or they are elsewhere by now: who joins takes the others back
    // Only a yes needs room; a no is accepted by a full guild too.
    if (agree && IsFull(guild)) return full;
    // The application goes whatever the answer is. The applicant's own list isn't touched here:
    // GuildLife finds that the guild no longer knows the application and drops the entry.
    guilds.Change(id, [applicant](Json& own) { Guilds::Withdraw(own, applicant); });
    if (agree) guilds.Join(id, applicant);
    game.Push(Text(applicant), Json::object({{"type", 5399}, {"key", 0}, {"state", 1}, {"guildId", id}, {"result", agree ? 1 : 0}}));
    return 1;
}

// --- members ---

// What goes beyond the day's limit earns nothing.
int Offer(GameServer& game, Guilds& guilds, Json& pages, const std::string& item, Json& reply) {
    constexpr int none = -3, limit = -4;
    const int player = Asking(game), id = guilds.Of(player), today = Today(pages);
    if (!id) return noGuild;
    if (today >= Rules().contributeLimit) return limit;
    // With a limit of 100, 90 already earned and an item worth 25, this gives 10. The item is
    // still handed over whole. The test above leaves at least 1 to earn, so a result below 1 comes
    // from the item's score.
    const int points = std::min(Table<GuildLoader>().GetScore(item), Rules().contributeLimit - today);
    // One coin for each point, so the day's limit holds for the coins as well.
    const std::vector coins{RewardItem(RewardType::Item, "1_28", points)};
    if (points < 1) return refused;
    if (!Trade(game, pages, {item, 1}, coins)) return none;
    // Today was read before and is 0 on a new day, so the first offer then starts a new sum. The
    // day must be written with it, or Today would go on taking the sum for an old one.
    Own(pages).set("points", Own(pages)["points"].i32() + points).set("today", today + points).set("day", DateUtils::GetDayStart(GameServer::Now()));
    // The same points count three times: for the player above, and here for their place in the
    // guild and for its exp, from which the level comes.
    guilds.Change(id, [=](Json& guild) {
        Json& member = *Guilds::Member(guild, player);
        member.set("points", member["points"].i32() + points);
        guild.set("exp", guild["exp"].i32() + points);
    });
    // The guild is fetched anew, so that its contribution includes this offer.
    reply.set("userContribution", Own(pages)["points"]).set("guildContribution", Guilds::Points(guilds.Find(id))).set("rewardList", RewardTexts(coins));
    return 1;
}

int Buy(GameServer& game, Guilds& guilds, Json& pages, const Json& request, Json& reply) {
    constexpr int unknown = -3, soldOut = -4, locked = -5, tooPoor = -6, full = -7, atOnce = 99;
    if (!guilds.Of(Asking(game))) return noGuild;
    const GuildShopDataRef* goods = Table<GuildLoader>().GetShopItem(request["refId"].str());
    const int count = request["count"].i32();
    if (!goods || count < 1 || count > atOnce) return unknown;
    Json& bought = Own(pages).at("bought").at(goods->refId);
    // A limit below 0 means none. The whole count has to fit: with a limit of 5 and 3 bought,
    // asking for 3 more is refused, not cut to 2.
    if (goods->limit >= 0 && bought.i32() + count > goods->limit) return soldOut;
    // The points offered so far open the goods; they aren't spent by buying.
    if (Own(pages)["points"].i32() < goods->unlockGrid) return locked;
    // Copies, so multiplying by count leaves the table as it is. Only the first cost and the first
    // reward of the goods are used.
    RewardItem cost = goods->cost.front(), reward = goods->reward.front();
    cost.rewardItemNum *= count;
    reward.rewardItemNum *= count;
    const int total = bought.i32() + count;
    // Asked before Trade, so that nobody pays for something they can't use.
    if (!IsOfUse(pages, {reward})) return full;
    if (!Trade(game, pages, std::vector{cost}, std::vector{reward})) return tooPoor;
    Own(pages).at("bought").set(goods->refId, total);
    reply.set("buyCount", total).set("rewardList", RewardTexts(std::vector{reward}));
    return 1;
}

int Say(GameServer& game, Guilds& guilds, const std::string& text, Json& reply) {
    constexpr int empty = -3;
    const int player = Asking(game), id = guilds.Of(player);
    if (!id) return noGuild;
    // Trimmed for this test only; the text is stored with its spaces.
    if (Utf8::Trim(text).empty()) return empty;
    if (!IsGoodText(text, GuildPlayerData::MessageLength)) return refused;
    guilds.Say(id, player, text);
    // Has to be read after Say: only then does tail point at the new message, whose id and time
    // the client needs.
    const Json guild = guilds.Find(id);
    const Json& said = guild["talk"][guild["tail"].i32()];
    reply.set("msgId", said["msgId"]).set("msgTime", said["msgTime"]);
    return 1;
}
int Newest(GameServer& game, Guilds& guilds, int count, Json& reply) {
    const int id = guilds.Of(Asking(game));
    if (!id) return noGuild;
    const Json guild = guilds.Find(id, true), &talk = guild["talk"];
    const int all = static_cast<int>(talk.size()), tail = guild["tail"].i32();
    reply.set("totalCount", all).set("lastKey", std::max(0, tail)).set("msgList", Json::array());
    // The talk is a ring and tail the place of the newest, so this goes from old to new. With 5
    // messages, tail 1 and count 3 the places are 4, 0, 1. Adding all keeps the number from going
    // below 0, and an empty talk never gets to the division.
    for (int i = std::min(count, all); i > 0; --i) reply.at("msgList").push(talk[(tail - i + 1 + all) % all]);
    return 1;
}
int Older(GameServer& game, Guilds& guilds, const Json& places, Json& reply) {
    const int id = guilds.Of(Asking(game));
    if (!id) return noGuild;
    const Json guild = guilds.Find(id, true);
    // The numbers are places in the ring. Each gets a state, but only messages that exist are
    // sent: states 1, -1, 1 come with two messages, so the client must count along.
    for (const Json& place : places) {
        const Json& message = guild["talk"][place.i32()];
        reply.at("resultState").push(message.isNull() ? refused : 1);
        if (!message.isNull()) reply.at("msgList").push(message);
    }
    return 1;
}
}  // namespace

void InstallGuildHandlers(GameServer& game) {
    // An erased player goes without the test in Leave above, so even a president with members is
    // taken out. Open applications are withdrawn as well.
    game.onErase.push_back([&game](const std::string& player) {
        Guilds guilds(game);
        guilds.Leave(std::atoi(player.c_str()));
        guilds.WithdrawAll(std::atoi(player.c_str()));
    });
    // For requests that change something. The handler is copied into the inner function, which is
    // called long after this one has returned; game is held by reference and must outlive it.
    const auto act = [&game](int type, std::function<int(Guilds& guilds, Json& pages, const Json& request, Json& reply)> handler) {
        GameServer::On(type, [&game, handler](Json& pages, const Json& request, Json& reply) {
            Guilds guilds(game);
            return handler(guilds, pages, request, reply);
        });
    };
    // The same with false as the last argument of On. None of the types registered this way
    // changes a guild; a new one that does belongs to act.
    const auto look = [&game](int type, std::function<int(Guilds& guilds, Json& pages, const Json& request, Json& reply)> handler) {
        GameServer::On(type, [&game, handler](Json& pages, const Json& request, Json& reply) {
            Guilds guilds(game);
            return handler(guilds, pages, request, reply);
        }, false);
    };
    look(5301, [&game](Guilds& guilds, Json& pages, const Json&, Json& reply) { return Tell(game, guilds, pages, reply); });
    act(5302, [&game](Guilds& guilds, Json& pages, const Json& request, Json&) { return Found(game, guilds, pages, request); });
    look(5303, [](Guilds& guilds, Json&, const Json& request, Json& reply) {
        const Json guild = guilds.Find(request["guildId"].i32());
        if (guild.isNull()) return noGuild;
        reply.set("guild", Json::array({Summary(guild)}));
        return 1;
    });
    act(5304, [&game](Guilds& guilds, Json& pages, const Json& request, Json&) { return Apply(game, guilds, pages, request["guildId"].i32()); });
    look(5305, [](Guilds& guilds, Json& pages, const Json&, Json& reply) { return reply.set("guildList", Recommend(guilds, pages, true)), 1; });
    act(5306, [&game](Guilds& guilds, Json&, const Json&, Json&) { return JoinAny(game, guilds); });
    act(5307, [&game](Guilds& guilds, Json&, const Json&, Json&) { return Leave(game, guilds); });
    act(5308, [&game](Guilds& guilds, Json&, const Json&, Json&) { return Resign(game, guilds); });
    act(5311, [&game](Guilds& guilds, Json&, const Json& request, Json&) { return Edit(game, guilds, request); });
    act(5314, [&game](Guilds& guilds, Json&, const Json& request, Json&) { return Promote(game, guilds, request["memberId"].i32(), request["position"].i32()); });
    act(5315, [&game](Guilds& guilds, Json&, const Json& request, Json&) { return Remove(game, guilds, request["memberId"].i32()); });
    // Only 1 is a yes; any other number turns the applicant down.
    act(5318, [&game](Guilds& guilds, Json&, const Json& request, Json&) { return Answer(game, guilds, request["memberId"].i32(), request["agree"].i32() == 1); });
    act(5323, [&game](Guilds& guilds, Json& pages, const Json& request, Json& reply) { return Offer(game, guilds, pages, request["itemId"].str(), reply); });
    act(5324, [&game](Guilds& guilds, Json& pages, const Json& request, Json& reply) { return Buy(game, guilds, pages, request, reply); });
    act(5331, [&game](Guilds& guilds, Json&, const Json& request, Json& reply) { return Say(game, guilds, request["msg"].str(), reply); });
    look(5332, [&game](Guilds& guilds, Json&, const Json& request, Json& reply) { return Older(game, guilds, request["msgIds"], reply); });
    look(5333, [&game](Guilds& guilds, Json&, const Json& request, Json& reply) { return Newest(game, guilds, request["pageSize"].i32(), reply); });

    // Lists: members of any guild; applicants, for officers; the ranking, for everybody.
    constexpr std::size_t membersAPage = 10, othersAPage = 6;
    look(5312, [&game](Guilds& guilds, Json&, const Json& request, Json& reply) {
        const Json guild = guilds.Find(request["guildId"].i32());
        if (guild.isNull()) return noGuild;
        FirstPage(Guilds::MemberIds(guild), membersAPage, "memberIdList", [&](int id) { return Member(game, guild, id); }, reply);
        return 1;
    });
    look(5313, [&game](Guilds& guilds, Json&, const Json& request, Json& reply) {
        const Json guild = guilds.Find(request["guildId"].i32());
        Some(request["memberIdList"], Guilds::MemberIds(guild), [&](int id) { return Member(game, guild, id); }, reply);
        return 1;
    });
    // No value means "not an officer", an empty list "nobody has applied"; the two requests below
    // need the difference. A plain member gets noGuild from them as well.
    const auto applicants = [&game](const Guilds& guilds) {
        const Json guild = guilds.Find(guilds.Of(Asking(game)));
        return Guilds::IsOfficer(guild, Asking(game)) ? std::optional(MyJsonUtils::ReadIntList(guild, "applicants")) : std::nullopt;
    };
    look(5316, [&game, applicants](Guilds& guilds, Json&, const Json&, Json& reply) {
        const auto ids = applicants(guilds);
        if (ids) FirstPage(*ids, othersAPage, "memberIdList", [&](int id) { return Player(game, id); }, reply);
        return ids ? 1 : noGuild;
    });
    look(5317, [&game, applicants](Guilds& guilds, Json&, const Json& request, Json& reply) {
        const auto ids = applicants(guilds);
        if (ids) Some(request["memberIdList"], *ids, [&](int id) { return Player(game, id); }, reply);
        return ids ? 1 : noGuild;
    });
    // The points are negated so that the plain sort puts the highest first and, among equals, the
    // lower id: 50 for guild 3, 90 for 5 and 50 for 8 give 5, 3, 8.
    const auto ranking = [](const Guilds& guilds) {
        std::vector<std::pair<int, int>> byPoints;
        for (const int id : guilds.Ids()) byPoints.emplace_back(-Guilds::Points(guilds.Find(id)), id);
        std::ranges::sort(byPoints);
        std::vector<int> ids;
        for (const auto& [points, id] : byPoints) ids.push_back(id);
        return ids;
    };
    look(5321, [ranking](Guilds& guilds, Json&, const Json&, Json& reply) {
        FirstPage(ranking(guilds), othersAPage, "guildIdList", [&](int id) { return Ranked(guilds.Find(id)); }, reply);
        return 1;
    });
    // Needs no ranking: the answers follow the order of the ids asked for.
    look(5322, [](Guilds& guilds, Json&, const Json& request, Json& reply) {
        Some(request["guildIdList"], guilds.Ids(), [&](int id) { return Ranked(guilds.Find(id)); }, reply);
        return 1;
    });
}
