// What only testers may ask for, and requests that no feature sends but the console's samples.
#include "core/MyStringUtil.h"
#include "game/fame/FameLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
constexpr int refused = -1;

// One task's progress, or that of all. The client hears each total by itself.
int AddFame(GameServer& game, Json& pages, const Json& request, Json& reply) {
    if (!IsTester()) return refused;
    const int wanted = request["taskId"].i32();
    const Json& records = pages["1"]["famePlayerData"]["taskIdAndProgress"];
    for (std::size_t i = 0; i < records.size(); ++i) {
        const int type = MyStringUtil::SplitString2Int(records[i].str(), '_').at(0);
        if (wanted && type != wanted) continue;
        CountFame(game, pages, static_cast<TaskFameType>(type), request["number"].i32());
        reply.set("taskId", type).set("number", MyStringUtil::SplitString2Int(records[i].str(), '_').at(1));
    }
    return reply.has("taskId") ? 1 : refused;
}
}  // namespace

void InstallTesterHandlers(GameServer& game) {
    GameServer::On(101, [&game](Json& pages, const Json& request, Json& reply) { return AddFame(game, pages, request, reply); });
    GameServer::On(1402, [&game](Json&, const Json&, Json&) {
        if (!IsTester()) return refused;
        game.NextDay();
        return 1;
    });
    for (const int sample : {201, 405, 407, 601, 901, 902, 1301, 1302, 1304}) GameServer::On(sample, [](Json&, const Json&, Json&) { return refused; });
}
