// Eggs: one in the nest, the others in the bag. Which of those were stroked before is written beside the nest: "9_1#2".
#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "game/eggs/EggCatPoolLoader.h"
#include "game/items/AdvBonusLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Keeps one egg in the nest and hatches it after enough strokes. PutIntoNest moves an egg from the
// bag into the nest and returns the one that lay there; Stroke counts up, with a wait between
// strokes, until a cat comes out. The bag knows just the number of eggs, so the strokes of those
// taken out of the nest are kept as records in "ModifiedEgg", and both places must change
// together.
constexpr int refused = -1;
Json& Nests(Json& pages) { return pages.at("3").at("eggPlayerData").at("onSpawnEggs"); }
Json& Stroked(Json& pages) { return pages.at("3").at("eggPlayerData").at("ModifiedEgg"); }
// Null for an unknown id as well as for an item that is no egg.
const EggItem* Kind(const std::string& eggId) { return dynamic_cast<const EggItem*>(Table<AdvBonusLoader>().Find(eggId)); }
std::string Record(const std::string& eggId, int strokes) { return eggId + "#" + std::to_string(strokes); }

// Whether the bag has one with just so many strokes.
bool TakeStroked(Json& pages, const std::string& eggId, int strokes) {
    std::vector<Json>& known = Stroked(pages).items();
    const auto of = std::count_if(known.begin(), known.end(), [&](const Json& record) { return record.str().starts_with(eggId + "#"); });
    // Eggs without strokes have no record, so they are what the records don't account for: 3 owned
    // with 2 records leave 1.
    if (strokes == 0) return Owned(pages, eggId) > of;
    const auto found = std::find(known.begin(), known.end(), Json(Record(eggId, strokes)));
    if (found == known.end()) return false;
    // The egg is about to leave the bag, and its strokes go on in the nest.
    known.erase(found);
    return true;
}

// The wait counts from now, so an egg put back into the nest waits anew, though it keeps its
// strokes.
Json Laid(const std::string& eggId, int strokes) {
    return Json::object({{"eggId", eggId}, {"roundStartTime", GameServer::Now()}, {"touchCount", strokes}});
}

int PutIntoNest(GameServer& game, Json& pages, const std::string& eggId, int strokes, Json& reply) {
    constexpr int unknown = -2;
    // TakeStroked has to come before the old egg's record is added below: that one would count
    // against a bag which doesn't hold the egg yet.
    if (!Kind(eggId) || strokes < 0 || !TakeStroked(pages, eggId, strokes)) return unknown;
    Goods back;
    if (!Nests(pages).empty()) {
        const Json old = Nests(pages)[0];
        back = Goods(old["eggId"].str(), 1);
        reply.set("replacedEgg", Record(old["eggId"].str(), old["touchCount"].i32()));
        // An egg without strokes gets no record, as TakeStroked expects.
        if (old["touchCount"].i32() > 0) Stroked(pages).push(reply["replacedEgg"]);
    }
    // The new egg leaves the bag and the old one enters it in a single trade.
    if (!Trade(game, pages, {eggId, 1}, back)) return unknown;
    Nests(pages) = Json::array({Laid(eggId, strokes)});
    reply.set("aimEgg", Nests(pages)[0]);
    return 1;
}

int Stroke(GameServer& game, Json& pages, const std::string& eggId, Json& reply) {
    constexpr int tooEarly = -4, noEgg = -3, another = -2;
    if (Nests(pages).empty()) return noEgg;
    const Json egg = Nests(pages)[0];
    const EggItem* kind = Kind(eggId);
    if (!kind || egg["eggId"].str() != eggId) return another;
    if (GameServer::Now() < egg["roundStartTime"].i64() + kind->intervalTime) return tooEarly;
    const int strokes = egg["touchCount"].i32() + 1;
    // With needTouch 3 the first two strokes lay the egg again with a new start time, and the
    // third hatches it.
    if (strokes < kind->needTouch) {
        Nests(pages) = Json::array({Laid(eggId, strokes)});
        reply.set("aimEgg", Nests(pages)[0]);
        return 1;
    }
    const int catId = CommonUtils::GetRandomOf(Table<EggCatPoolLoader>().GetEggSpawnResult(eggId));
    Nests(pages) = Json::array();
    reply.set("isFinish", 1).set("result", Json::object({{"eggId", eggId}, {"catId", catId}}));
    return Trade(game, pages, {}, Fitting(pages, std::vector{RewardItem(RewardType::CatPiece, std::to_string(catId), 0)})) ? 1 : refused;
}
}  // namespace

void InstallEggHandlers(GameServer& game) {
    GameServer::On(2701, [&game](Json& pages, const Json& request, Json& reply) { return PutIntoNest(game, pages, request["eggId"].str(), request["touchCount"].i32(), reply); });
    GameServer::On(2702, [&game](Json& pages, const Json& request, Json& reply) { return Stroke(game, pages, request["eggId"].str(), reply); });
}
