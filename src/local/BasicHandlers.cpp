// The requests that every session makes: the time, and the currencies.
#include "engine/Time.h"
#include "local/BasicHandlers.h"
#include "local/GameServer.h"

void InstallBasicHandlers() {
    GameServer::On(1401, [](Json&, const Json&, Json& reply) {
        reply.set("nowTime", Time::DeviceMilliseconds() / 1000);
        return 1;
    });
    // Nobody spends what they don't have.
    GameServer::On(1, [](Json& pages, const Json& request, Json& reply) {
        constexpr const char* names[] = {"gold", "crystal", "snapper"};
        const int kind = request["currencyType"].i32(), number = request["number"].i32();
        if (kind < 0 || kind > 2) return -1;
        Json& purse = pages.at("1").at("currencyPlayerData");
        const std::int64_t balance = purse[names[kind]].i64() + number;
        reply.set("currencyType", kind).set("number", purse[names[kind]]);
        if (balance < 0 || balance > 2'000'000'000) return -1;
        purse.set(names[kind], balance);
        reply.set("number", balance);
        return 1;
    });
}
