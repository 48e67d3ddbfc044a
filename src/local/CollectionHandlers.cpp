// The collection book's chests. Those that were opened stand in "collection", by suit: "12#1_0_0".
#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/cats/PlayerCatsData.h"
#include "game/collection/CollectionLoader.h"
#include "game/collection/CollectionPlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Serves the chests of the collection's suits: it lists their state and hands out the reward of a
// mission once. A chest record is text, the suit's id, '#' and three flags parted by '_', and the
// handlers for 3301 to 3303 all work on that one list. A claim goes through Receive, which reads
// the id, checks the cats through IsDone, flips the flag and leaves the goods to Trade.
Json& Chests(Json& pages) { return pages.at("collection").at("suits"); }
Json& ChestsOf(Json& pages, int suitId) {
    // A suit without a record gets one with three zeros, so merely asking for it by 3302 adds to
    // the list. The '#' in the comparison keeps suit 1 from matching "12#...".
    for (Json& record : Chests(pages).items())
        if (record.str().starts_with(std::to_string(suitId) + "#")) return record;
    return Chests(pages).push(std::to_string(suitId) + "#0_0_0");
}

bool IsDone(const Json& pages, const SuitConfig& suit, int mission) {
    // Owning the cats is enough for mission 0; mission 1 adds closeness and mission 2 stars. A
    // suit without cats counts as done.
    return std::all_of(suit.catsData.begin(), suit.catsData.end(), [&](int catId) {
        const auto cat = FindCat(pages, catId);
        return cat && (mission != 1 || cat->closenessLv >= SuitProgress::closeness) && (mission != 2 || cat->catStar >= PlayerCatsData::MaxStar);
    });
}

int Receive(GameServer& game, Json& pages, const std::string& rwdId, Json& reply) {  // "12#1_2"
    constexpr int refused = -1, notDone = -2, received = -3;
    reply.set("rwdId", rwdId);
    const std::vector<std::string> parts = MyStringUtil::Split(rwdId, '#');
    // Requests count missions from 1, flags from 0: "12#1_2" gives suit 12 and mission 1. Any
    // other form of the second part gives -1.
    const int suitId = std::atoi(parts[0].c_str()), mission = parts.size() == 2 && parts[1].starts_with("1_") ? std::atoi(parts[1].c_str() + 2) - 1 : -1;
    const SuitConfig* suit = Table<CollectionLoader>().GetHotelPageInfo(suitId);
    const MissionConfig* goal = Table<CollectionLoader>().GetMissionConfig(mission);
    if (!suit || !goal) return refused;
    if (!IsDone(pages, *suit, mission)) return notDone;
    Json& record = ChestsOf(pages, suitId);
    std::string text = record.str();
    // In "12#0_0_0" mission 1 leads to index 2 + 1 + 2 = 5, the middle flag.
    char& state = text.at(text.find('#') + 1 + static_cast<std::size_t>(mission) * 2);
    if (state != '0') return received;
    state = '1';
    // The flag was changed in a copy, so the text has to go back into the record.
    record = text;
    return Trade(game, pages, {}, goal->awdData) ? 1 : refused;
}
}  // namespace

void InstallCollectionHandlers(GameServer& game) {
    GameServer::On(3301, [](Json& pages, const Json&, Json& reply) {
        reply.set("suitsState", Chests(pages));
        return 1;
    }, false);
    GameServer::On(3302, [](Json& pages, const Json& request, Json& reply) {
        for (const Json& suit : request["SuitId"]) reply.at("suitsState").push(ChestsOf(pages, suit.i32()));
        return 1;
    }, false);
    GameServer::On(3303, [&game](Json& pages, const Json& request, Json& reply) { return Receive(game, pages, request["rwdId"].str(), reply); });
}
