// Achievements: the server counts what the client reports, and the days on which the player came by itself.
#include "core/MyStringUtil.h"
#include "core/TimeUtils.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
constexpr const char* daysAtTheHotel = "0#2";
constexpr int timeToArrive = 10;  // then the player is inside and sees what is said

// The record of a line, "0#2": "0#2_1#7#0", made when there is none.
Json& Record(Json& pages, const std::string& line) {
    Json& records = pages.at("3").at("achievementPlayerData").at("dataList");
    for (Json& record : records.items())
        if (record.str().starts_with(line + "_")) return record;
    return records.push(line + "_1#0#0");
}

const std::string& Count(Json& pages, const std::string& line, int number) {
    Json& record = Record(pages, line);
    const std::vector<std::string> fields = MyStringUtil::Split(record.str(), '#');
    record = fields[0] + "#" + fields[1] + "#" + std::to_string(std::atoi(fields[2].c_str()) + number) + "#" + fields[3];
    return record.str();
}

void TellDays(GameServer& game, const std::string& player) {
    if (Json* account = game.Account(player))
        game.Push(player, Json::object({{"type", 2601}, {"state", 1}, {"data", Record(account->at("pages"), daysAtTheHotel)}}));
}
}  // namespace

void InstallAchievementHandlers(GameServer& game) {
    game.newDay.push_back([&game](Json& pages) {
        game.Push(game.Asking(), Json::object({{"type", 2601}, {"key", 0}, {"state", 1}, {"data", Count(pages, daysAtTheHotel, 1)}}));
    });
    GameServer::On(2601, [](Json& pages, const Json& request, Json& reply) {
        if (request["process"].i32() < 1) return -1;
        reply.set("data", Count(pages, request["id"].str(), request["process"].i32()));
        return 1;
    });
    GameServer::On(2604, [](Json& pages, const Json& request, Json& reply) {
        const std::string& id = request["id"].str();
        Json& record = Record(pages, id.substr(0, id.find('_')));
        if (!record.str().starts_with(id + "#")) return -1;
        record = record.str().substr(0, record.str().rfind('#')) + "#1";
        reply.set("data", record);
        return 1;
    });
}

void AnnounceAchievements(GameServer& game) {
    game.onLogin.push_back([&game](const std::string& player) {
        TimeUtils::GetInstance().AddOnceInterval(&game, [&game, player] { TellDays(game, player); }, timeToArrive);
    });
}
