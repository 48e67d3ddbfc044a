// The player's cats on the server. Records stand in the account as the snapshot sends them.
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/cats/CatsExcelLoader.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
void InstallDress() {
    GameServer::On(5401, [](Json& pages, const Json&, Json& reply) {
        Json worn = Json::array();
        for (const auto& [cat, items] : pages["dress"].members()) worn.push(std::string(cat) + "#" + items.str());
        reply.set("skinData", worn);
        return 1;
    }, false);
}
}  // namespace

void InstallCatHandlers(GameServer&) { InstallDress(); }
