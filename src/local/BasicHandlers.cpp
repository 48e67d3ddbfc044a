// The requests that every session makes: the time, the currencies, and the texts by key.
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
    GameServer::On(5501, [](Json& pages, const Json& request, Json& reply) {
        Json values = Json::array(), states = Json::array();
        for (const Json& key : request["funcKeys"]) {
            values.push(pages["texts"][key.str()].str());
            states.push(1);
        }
        reply.set("funcValues", values).set("funcStates", states);
        return 1;
    });
    GameServer::On(5502, [](Json& pages, const Json& request, Json&) {
        if (request["funcKey"].str().empty() || request["funcValue"].str().size() > 65536) return -1;
        pages.at("texts").set(request["funcKey"].str(), request["funcValue"]);
        return 1;
    });
}
