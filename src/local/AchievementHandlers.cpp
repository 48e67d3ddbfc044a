// Achievements: the server counts what the client reports, and the days on which the player came by itself.
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "game/deeds/AchievementLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;
// The number of a line, not a count of days: together with the type it makes up the key of the
// record.
constexpr int daysAtTheHotel = 2;
constexpr int timeToArrive = 10;  // then the player is inside and sees what is said

std::string Line(AchievementType type, int number) { return std::to_string(static_cast<int>(type)) + "#" + std::to_string(number); }

// The record of a line, "0#2": "0#2_1#7#0", made when there is none.
Json& Record(Json& pages, const std::string& line) {
    // The "_" behind the line keeps "0#2" from finding the record of "0#21". What comes back is
    // the entry itself, so assigning to it changes the pages.
    Json& records = pages.at("3").at("achievementPlayerData").at("dataList");
    for (Json& record : records.items())
        if (record.str().starts_with(line + "_")) return record;
    return records.push(line + "_1#0#0");
}

// "0#2_1#7#0" falls into "0", "2_1", "7" and "0": type, line with stage, count, and the mark that
// 2604 sets. Adding 2 gives "0#2_1#9#0"; stage and mark stay.
const std::string& Count(Json& pages, const std::string& line, int number) {
    Json& record = Record(pages, line);
    const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
    record = fields[0] + "#" + fields[1] + "#" + std::to_string(std::atoi(fields[2].c_str()) + number) + "#" + fields[3];
    return record.str();
}

// "0#2_1": the stage that the player works on, reached. The next one begins where this one ends.
int Claim(GameServer& game, Json& pages, const std::string& id, Json& reply) {
    const std::vector<std::string> fields = MyStringUtil::Split(Record(pages, id.substr(0, id.find('_'))).str(), '#');
    const auto type = static_cast<AchievementType>(std::atoi(fields[0].c_str()));
    const AchievementLoader& table = Table<AchievementLoader>();
    // The id must name the stage in the record. Once claimed, the record stands at the next stage,
    // so the same id is refused the second time. The check of completion also has to precede the
    // next line, which uses the stage without asking whether there is one.
    if (id != fields[0] + "#" + fields[1] || !table.CheckAchievementComplete(type, fields[1], std::atoi(fields[2].c_str()))) return refused;
    const AchievementData& stage = *table.GetAchievementData(type, fields[1]);
    const std::string line = id.substr(0, id.find('_'));
    // The count goes on and the mark starts anew: "0#2_1#7#1" becomes "0#2_2#7#0" when the stage
    // has the index 1.
    const std::string next = line + "_" + std::to_string(stage.index + 1) + "#" + fields[2] + "#0";
    Record(pages, line) = next;
    reply.set("data", next);
    return Trade(game, pages, {}, Fitting(pages, std::vector{stage.Reward()})) ? 1 : refused;
}

void TellDays(GameServer& game, const std::string& player) {
    // This runs some time after the login, when the account may be gone.
    if (Json* account = game.Account(player))
        game.Push(player, Json::object({{"type", 2601}, {"state", 1}, {"data", Record(account->at("pages"), Line(AchievementType::All, daysAtTheHotel))}}));
}
}  // namespace

void CountAchievement(GameServer& game, Json& pages, AchievementType type, int line, int number) {
    // The counting happens inside the message, in `Count`, so without the push nothing would be
    // counted. A number below 1 does neither.
    if (number > 0) game.Push(game.Asking(), Json::object({{"type", 2601}, {"key", 0}, {"state", 1}, {"data", Count(pages, Line(type, line), number)}}));
}

void InstallAchievementHandlers(GameServer& game) {
    game.onceADay.push_back([&game](Json& pages, const NewDay&) { CountAchievement(game, pages, AchievementType::All, daysAtTheHotel, 1); });
    // Same counting as `CountAchievement`, but the client has asked, so the record goes into the
    // reply instead of a message.
    GameServer::On(2601, [](Json& pages, const Json& request, Json& reply) {
        if (request["process"].i32() < 1) return -1;
        reply.set("data", Count(pages, request["id"].str(), request["process"].i32()));
        return 1;
    });
    GameServer::On(2602, [&game](Json& pages, const Json& request, Json& reply) { return Claim(game, pages, request["id"].str(), reply); });
    GameServer::On(2603, [](Json& pages, const Json&, Json& reply) {
        reply.set("dataList", pages["3"]["achievementPlayerData"]["dataList"]);
        return 1;
    }, false);
    GameServer::On(2604, [](Json& pages, const Json& request, Json& reply) {
        const std::string& id = request["id"].str();
        Json& record = Record(pages, id.substr(0, id.find('_')));
        // Just the stage that the record stands at can be marked; an id of an earlier one no
        // longer matches. The last field then becomes 1: "0#2_1#7#0" turns into "0#2_1#7#1".
        if (!record.str().starts_with(id + "#")) return -1;
        record = record.str().substr(0, record.str().rfind('#')) + "#1";
        reply.set("data", record);
        return 1;
    });
}

void AnnounceAchievements(GameServer& game) {
    game.onLogin.push_back([&game](const std::string& player) {
        // `player` is captured as a copy, because the reference that the login hands over need not
        // last until the timer fires.
        TimeUtils::GetInstance().AddOnceInterval(&game, [&game, player] { TellDays(game, player); }, timeToArrive);
    });
}
