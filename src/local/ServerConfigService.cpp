// Tells each client at its start where to play. A file `server.json` among the player's files stands in for the answer: a maintenance
// ("board", "endTime"), or a version that everybody must have ("isForceUpdate").
#include "engine/Files.h"
#include "engine/Time.h"
#include "lib/Json.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/WebServer.h"

void InstallServerConfigService(const GameServer& game) {
    WebServer::On("/game/reqServer/", [&game](const WebServer::Request&) {
        const auto changed = Files::Read(Files::Persistent() + "server.json");
        Json reply = changed ? Json::parse(*changed) : Json::object({{"serverName", "正式服-1"}, {"serverURL", "127.0.0.1"}, {"port", game.Port()}});
        reply.set("nowTime", Time::DeviceMilliseconds() / 1000);
        return WebServer::Reply{200, reply.dump()};
    });
}
