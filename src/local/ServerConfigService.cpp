// Tells each client at its start where to play. What a file `server.json` among the player's files says is laid over the answer: a maintenance
// ("board", "endTime"), a version that everybody must have ("isForceUpdate"), or that testers play here ("isTestAccount").
#include "engine/Files.h"
#include "lib/Json.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

namespace {
Json Changed() {
    const auto file = Files::Read(Files::Persistent() + "server.json");
    return file ? Json::parse(*file) : Json::object();
}
}  // namespace

bool IsTester() { return Changed()["isTestAccount"].i32() != 0; }

void InstallServerConfigService(const GameServer& game) {
    WebServer::On("/game/reqServer/", [&game](const WebServer::Request&) {
        Json reply = Json::object({{"serverName", "正式服-1"}, {"serverURL", "127.0.0.1"}, {"port", game.Port()}, {"nowTime", GameServer::Now()}});
        const Json changed = Changed();
        for (const auto& [name, value] : changed.members()) reply.set(name, value);
        return WebServer::Reply{200, reply.dump()};
    });
}
