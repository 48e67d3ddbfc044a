// How players show. The burst under the finger is put on here; an avatar comes by itself with the cat that it shows.
#include "core/GameManager.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1;

void GiveAvatars(GameServer& game, Json& pages) {
    Goods fresh;
    for (const std::string& id : Table<AdvBonusLoader>().GetAllAvatar())
        if (const auto* avatar = Table<AdvBonusLoader>().GetItem<AvatarItem>(id); avatar && Owned(pages, id) == 0 && FindCat(pages, avatar->catId)) fresh.emplace_back(RewardType::Item, id, 1);
    if (!fresh.empty()) Trade(game, pages, {}, fresh);
}
}  // namespace

void InstallProfileHandlers(GameServer& game) {
    game.changed.push_back([&game](Json& account) { GiveAvatars(game, account.at("pages")); });
    GameServer::On(4502, [](Json& pages, const Json& request, Json&) {
        const std::string& id = request["itemId"].str();
        if (!id.starts_with("22_") || Owned(pages, id) < 1) return refused;
        pages.at("4").at("perDecoPD").set("currDecoration", id);
        return 1;
    });
}
