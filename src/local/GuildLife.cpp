// What the other members do by themselves, while somebody plays: they answer applications, talk, offer things, and knock at the door.
#include <algorithm>
#include <memory>
#include <set>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/TimeUtils.h"
#include "engine/Random.h"
#include "game/guild/GuildLoader.h"
#include "game/guild/GuildRecords.h"
#include "local/GameServer.h"
#include "local/Guilds.h"
#include "local/Handlers.h"
#include "local/Players.h"

namespace {
constexpr int answerAfter = 5, answerWithin = 20;  // seconds
constexpr const char* words[] = {"大家好喵~", "今天也奉纳完毕！", "有人看到我的毛线球吗", "%stk:0", "旅馆又满房了，开心", "螃蟹换硬币真划算", "%stk:3", "猫又睡在账本上了", "明天一起冲榜吧", "刚出锅的松饼，谁要",
                                 "%stk:5", "我家猫说想去你家住", "花园里的樱花开了", "晚点再来，先喂猫", "%stk:8", "辛苦大家啦", "公会币攒够了，去逛商店", "%stk:2", "打呼噜的是谁家的", "早点休息喵"};

// A random place in a list. The count must be at least 1, so callers with a list that may be empty
// test it first.
int Any(std::size_t count) { return Random::Range(0, static_cast<int>(count)); }
// Asked once a second, this comes true every onceIn seconds on average, not at fixed times.
bool Happens(int onceIn) { return Random::Range(0, onceIn) == 0; }

bool HasRealOfficer(GameServer& game, const Json& guild) {
    return std::ranges::any_of(Guilds::MemberIds(guild), [&](int member) { return Guilds::IsOfficer(guild, member) && Players::IsReal(game, member); });
}
// An officer who really plays decides in person.
bool IsDue(GameServer& game, const Guilds& guilds, int player, const Json& application) {
    const Json guild = guilds.Find(application["guild"].i32());
    if (!Guilds::Applies(guild, player)) return true;  // it is over
    // The wait depends on the guild's id and lies between 5 and 19 seconds: guild 18 answers after
    // 5 + 18 % 15 = 8.
    return !HasRealOfficer(game, guild) && GameServer::Now() >= application["at"].i64() + answerAfter + guild["id"].i32() % (answerWithin - answerAfter);
}
// Some guilds are hard to please.
void AnswerApplications(GameServer& game, Guilds& guilds, const std::string& player, Json& pages) {
    constexpr int strict = 7;
    const int id = std::atoi(player.c_str());
    Json& open = pages.at("guild").at("applications");
    // Walks over a copy, because the loop erases from the list itself.
    for (const Json& application : Json(open)) {
        if (!IsDue(game, guilds, id, application)) continue;
        const int guild = application["guild"].i32();
        std::erase_if(open.items(), [guild](const Json& one) { return one["guild"].i32() == guild; });
        // Applications that are already over were only due to be cleared away: no answer, no push.
        if (!Guilds::Applies(guilds.Find(guild), id)) continue;
        // Guilds 1, 8, 15 and so on turn everybody down; the others agree as long as they have
        // room.
        const bool agree = guild % strict != 1 && static_cast<int>(guilds.Find(guild)["members"].size()) < Table<GuildLoader>().GetConst().maxMember;
        guilds.Change(guild, [id](Json& one) { Guilds::Withdraw(one, id); });
        if (agree) guilds.Join(guild, id);
        game.Push(player, Json::object({{"type", 5399}, {"key", 0}, {"state", 1}, {"guildId", guild}, {"result", agree ? 1 : 0}}));
    }
}

// Of the player's guild; 0: nobody else is there.
int AnyOther(const Guilds& guilds, int guild) {
    std::vector<int> others = Guilds::MemberIds(guilds.Find(guild));
    // Only members whom Players::Find knows may act here.
    std::erase_if(others, [](int id) { return Players::Find(id).isNull(); });
    return others.empty() ? 0 : others[Any(others.size())];
}
void Talk(Guilds& guilds, int, int guild) {
    if (const int other = AnyOther(guilds, guild)) guilds.Say(guild, other, words[Any(std::size(words))]);
}
void Offer(Guilds& guilds, int, int guild) {
    constexpr int mostPoints = 20;
    // Between 1 and 19 points, as Range leaves out its upper bound. No item is given up and no
    // daily limit applies.
    const int other = AnyOther(guilds, guild), points = Random::Range(1, mostPoints);
    if (!other) return;
    guilds.Change(guild, [=](Json& own) {
        Json& member = *Guilds::Member(own, other);
        member.set("points", member["points"].i32() + points);
        own.set("exp", own["exp"].i32() + points);
    });
}
void Knock(Guilds& guilds, int player, int guild) {
    constexpr int waiting = 4;
    const Json own = guilds.Find(guild);
    // Guests come only where the player may answer them, and no more once four are waiting.
    if (!Guilds::IsOfficer(own, player) || own["applicants"].size() >= waiting) return;
    std::vector<int> guests;
    for (const Json& guest : Players::All())
        if (const int id = guest["id"].i32(); !guilds.Of(id) && !Guilds::Applies(own, id)) guests.push_back(id);
    if (!guests.empty()) guilds.Apply(guild, guests[Any(guests.size())]);
}
// Each is drawn for by itself every second, so several can happen in the same one. All share one
// signature, hence the unnamed parameters above.
constexpr struct {
    int onceIn;                                    // seconds
    void (*happens)(Guilds& guilds, int player, int guild);
} life[] = {{240, Talk}, {180, Offer}, {60, Knock}};
}  // namespace

void LiveInGuilds(GameServer& game) {
    // Shared by both functions below, which live on after this one returns. Names are only added;
    // who has gone is passed over by the IsOnline test.
    const auto here = std::make_shared<std::set<std::string>>();
    game.onLogin.push_back([here](const std::string& player) { here->insert(player); });
    TimeUtils::GetInstance().AddInterval(&game, [&game, here](int) {
        Guilds guilds(game);
        for (const std::string& player : *here) {
            const Json* account = game.IsOnline(player) ? game.Account(player) : nullptr;
            if (!account) continue;
            // Read before applications are answered: who is taken in during this second has the
            // guild's life around them from the next.
            const int id = std::atoi(player.c_str()), guild = guilds.Of(id);
            // Each happening writes the accounts to the disk: a second in which nothing happens doesn't.
            const auto isDue = [&](const Json& application) { return IsDue(game, guilds, id, application); };
            // IsDue is asked here on the account as it stands, and again inside for each
            // application, since one being due doesn't make the others so.
            if (std::ranges::any_of((*account)["pages"]["guild"]["applications"], isDue)) game.For(player, [&](Json& own) { AnswerApplications(game, guilds, player, own.at("pages")); });
            if (!guild) continue;
            for (const auto& [onceIn, happens] : life)
                if (Happens(onceIn)) game.For(player, [&, happens = happens](Json&) { happens(guilds, id, guild); });
        }
    }, {.time = 1});
}
