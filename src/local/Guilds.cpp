/*
 * Answers what a guild looks like now by laying saved changes over the shipped guild rows. Find
 * takes a guild's record from the shared store, or builds one from its row, and brings exp and
 * points up to today without saving anything. Change saves: it takes what Find gives, lets a
 * callback edit it and stores the whole guild, so a shipped guild moves into the store with its
 * first change. Applying, joining, leaving and talking go through Change, while Found writes its
 * new record itself.
 */
#include "local/Guilds.h"

#include <algorithm>
#include <tuple>

#include "core/DateUtils.h"
#include "engine/Files.h"
#include "game/guild/GuildRecords.h"
#include "local/GameServer.h"
#include "local/Players.h"

namespace {
constexpr int ringSize = 50;
std::int64_t Monday() {
    const std::int64_t today = DateUtils::GetDayStart(GameServer::Now());
    // Week day 1 goes back 0 days, 3 goes back 2 and 0 goes back 6, so day 0 closes the week
    // instead of opening it.
    return today - (DateUtils::GetWeekDay(today) + 6) % 7 * DateUtils::Day;
}

const Json& Rows() {
    // Parsed once, at the first call. Without the file there are simply no shipped guilds.
    static const Json rows = Json::parse(Files::ReadShipped("local/guilds.json").value_or("[]"));
    return rows;
}
int WeekOf(int player) {                           // what they offer in a whole one
    for (const Json& row : Rows())
        for (const Json& member : row["members"])
            if (member[0].i32() == player) return member[1].i32();
    constexpr int least = 100, range = 400;        // who was in none, each an own number
    // Worked out from the number alone, so it is the same at each call: player 10 gives 100 + 370
    // % 400 = 470. Whoever Players::Find doesn't know offers nothing by themselves.
    return Players::Find(player).isNull() ? 0 : least + player * 37 % range;
}
}  // namespace

std::string Guilds::Sender(int player) const {
    const Json& known = Players::Find(player);
    const Json person = known.isNull() ? Players::Person(game_, player) : known;
    return person["avatar"].str() + "#" + person["frame"].str() + "#" + person["title"].str() + "#" + MyEncode(person["hotel"].str());
}

// As the file tells it: president, vice, the others, each with what they offer in a whole week. Only members hear the talk.
Json Guilds::Begin(const Json& row, bool withTalk) const {
    Json guild = row, members = Json::array(), talk = Json::array();
    // Today counts as a whole day: on Monday this is 1, on Wednesday 3, and a member with 700 a
    // week then stands at 300.
    const std::int64_t days = (GameServer::Now() - Monday()) / DateUtils::Day + 1;
    for (const Json& member : row["members"]) {
        // The order in the row decides: the size of the list so far tells whether this is the
        // first, the second or a later member.
        const int position = members.empty() ? GuildPosition::President : members.size() == 1 ? GuildPosition::Vice : GuildPosition::Member;
        members.push(Json::object({{"id", member[0]}, {"position", position}, {"points", member[1].i64() * days / 7}}));
    }
    for (const Json& said : row["talk"])
        if (withTalk) talk.push(Json::object({{"msgId", static_cast<int>(talk.size())}, {"userInfo", Sender(said[0].i32())}, {"msgTime", GameServer::Now() - said[2].i64()}, {"msgUser", said[0]}, {"msg", said[1]}}));
    // Without talk the tail is -1. This is why Change asks for the talk: a guild saved without it
    // would lose the messages of its row.
    return guild.set("members", members).set("talk", talk).set("tail", static_cast<int>(talk.size()) - 1).set("applicants", Json::array()).set("week", Monday()).set("day", DateUtils::GetDayStart(GameServer::Now()));
}

std::vector<int> Guilds::Ids() const {
    const Json& changed = game_.Shared().at("guilds");
    std::vector<int> ids;
    for (const Json& row : Rows())
        if (!changed[std::to_string(row["id"].i32())].has("ended")) ids.push_back(row["id"].i32());
    // A changed shipped guild is in the list already, so only founded ones are added here.
    for (const auto& [key, guild] : changed.members())
        if (!guild.has("ended") && !std::ranges::count(ids, guild["id"].i32())) ids.push_back(guild["id"].i32());
    return ids;
}

// With a new week the points begin anew. Each day the members offer a seventh of their week, also while nobody who plays here looks on.
Json Guilds::Find(int id, bool withTalk) const {
    const Json& changed = game_.Shared().at("guilds")[std::to_string(id)];
    // The mark has to be looked at before the rows, or an ended shipped guild would come back from
    // its row.
    if (changed.has("ended")) return Json();
    Json guild = changed;
    for (const Json& row : Rows())
        if (guild.isNull() && row["id"].i32() == id) return Begin(row, withTalk);
    if (guild.isNull()) return guild;
    const bool isNewWeek = guild["week"].i64() != Monday();
    // In a new week counting starts from the day before Monday, so that Monday itself counts: on
    // Wednesday that makes 3 days. Within the week, a guild last counted on Tuesday gets 1 day on
    // Wednesday.
    const std::int64_t today = DateUtils::GetDayStart(GameServer::Now()), counted = isNewWeek ? Monday() - DateUtils::Day : guild["day"].i64(today), days = (today - counted) / DateUtils::Day;
    if (days <= 0) return guild;
    int exp = guild["exp"].i32();
    for (Json& member : guild.at("members").items()) {
        const int points = static_cast<int>(WeekOf(member["id"].i32()) * days / 7);
        exp += points;
        // Only the points start again in a new week; exp goes on growing.
        member.set("points", (isNewWeek ? 0 : member["points"].i32()) + points);
    }
    return guild.set("exp", exp).set("week", Monday()).set("day", today);
}

int Guilds::Of(int player) const {
    for (const auto& [key, guild] : game_.Shared().at("guilds").members())
        if (Member(guild, player)) return guild["id"].i32();
    for (const Json& row : Rows()) {
        // Once a guild has a record, its row is out of date: it may still name a player who has
        // left.
        if (game_.Shared().at("guilds").has(std::to_string(row["id"].i32()))) continue;
        for (const Json& member : row["members"])
            if (member[0].i32() == player) return row["id"].i32();
    }
    return 0;
}

void Guilds::Change(int id, const std::function<void(Json&)>& change) {
    // The callback edits a copy that is stored after it returns, so a nested Change of the same
    // guild would be overwritten. For an unknown or ended guild the callback doesn't run at all.
    Json guild = Find(id, true);
    if (guild.isNull()) return;
    change(guild);
    // The mark stays in place of the guild. It hides the shipped row and keeps the number from
    // being given out again.
    if (guild["members"].empty()) guild = Json::object({{"id", id}, {"ended", 1}});
    game_.Shared().at("guilds").set(std::to_string(id), guild);
}
int Guilds::Found(const Json& guild) {
    int id = 2000;                                 // those below are the file's
    for (const auto& [key, known] : game_.Shared().at("guilds").members()) id = std::max(id, known["id"].i32());
    ++id;
    // These fields replace whatever the caller passed, but the members must come from the caller.
    // With the tail at -1 the first message lands in place 0.
    game_.Shared().at("guilds").set(std::to_string(id), Json(guild).set("id", id).set("applicants", Json::array()).set("talk", Json::array()).set("tail", -1).set("week", Monday()).set("day", DateUtils::GetDayStart(GameServer::Now())));
    return id;
}

const Json* Guilds::Member(const Json& guild, int player) {
    for (const Json& member : guild["members"])
        if (member["id"].i32() == player) return &member;
    return nullptr;
}
// Someone who isn't in the guild also gets the plain position, so the answer doesn't prove
// membership.
int Guilds::Position(const Json& guild, int player) {
    const Json* member = Member(guild, player);
    return member ? (*member)["position"].i32() : GuildPosition::Member;
}
int Guilds::Points(const Json& guild) {
    int sum = 0;
    for (const Json& member : guild["members"]) sum += member["points"].i32();
    return sum;
}
bool Guilds::IsOfficer(const Json& guild, int player) { return Member(guild, player) && Position(guild, player) != GuildPosition::Member; }

std::vector<int> Guilds::MemberIds(const Json& guild) {
    std::vector<std::tuple<int, int, int>> members;
    // Points are negated so that the ascending sort puts high ones first: -300 comes before -100.
    // Equal points go by the lower id.
    for (const Json& member : guild["members"]) members.emplace_back(member["position"].i32(), -member["points"].i32(), member["id"].i32());
    std::ranges::sort(members);
    std::vector<int> ids;
    for (const auto& [position, points, id] : members) ids.push_back(id);
    return ids;
}
bool Guilds::Applies(const Json& guild, int player) {
    return std::ranges::any_of(guild["applicants"].items(), [player](const Json& id) { return id.i32() == player; });
}
void Guilds::Withdraw(Json& guild, int player) {
    std::erase_if(guild.at("applicants").items(), [player](const Json& id) { return id.i32() == player; });
}

void Guilds::Apply(int id, int player) {
    Change(id, [player](Json& guild) { guild.at("applicants").push(player); });
}
void Guilds::Join(int id, int player) {
    Change(id, [player](Json& guild) { guild.at("members").push(Json::object({{"id", player}, {"position", GuildPosition::Member}, {"points", 0}})); });
    // This also clears an application to the guild just joined.
    WithdrawAll(player);
}
void Guilds::Leave(int player) {
    Change(Of(player), [player](Json& guild) {
        std::erase_if(guild.at("members").items(), [player](const Json& member) { return member["id"].i32() == player; });
        // The one who left must be gone before the list is sorted. A president who stays sorts
        // first and is merely set again; otherwise the next in order moves up. The check keeps
        // front() off an empty list.
        if (!guild["members"].empty()) Member(guild, MemberIds(guild).front())->set("position", GuildPosition::President);
    });
}
void Guilds::WithdrawAll(int player) {
    for (const int other : Ids())
        if (Applies(Find(other), player)) Change(other, [player](Json& guild) { Withdraw(guild, player); });
}

void Guilds::Tell(int id, const Json& push, int butNotTo) const {
    for (const int member : MemberIds(Find(id)))
        if (member != butNotTo) game_.Push(std::to_string(member), push);
}
void Guilds::Say(int id, int player, const std::string& text) {
    Json message;
    Change(id, [&](Json& guild) {
        // After place 49 comes 0 again, and the new message replaces the oldest one there.
        const int place = (guild["tail"].i32() + 1) % ringSize;
        message = Json::object({{"msgId", place}, {"userInfo", Sender(player)}, {"msgTime", GameServer::Now()}, {"msgUser", player}, {"msg", text}});
        Json& talk = guild.at("talk");
        if (place < static_cast<int>(talk.size())) talk.at(place) = message;
        else talk.push(message);
        guild.set("tail", place);
    });
    Tell(id, Json::object({{"type", 5396}, {"key", 0}, {"state", 1}, {"msg", message}}), player);
}
