// The hotel's events: their endings and rewards, and when a pool has drawn last. Records are lists of "id#value".
#include "core/GameManager.h"
#include "game/hotelevents/HotelEventLoader.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
constexpr int refused = -1, noEvent = -2, noEnding = -3, noPool = -4;

// Finds the entry by its id, or adds one with an empty value. The "#" belongs to the search, so
// that "1" doesn't find "12#3".
Json& Record(Json& pages, const char* list, const std::string& id) {
    Json& records = pages.at("4").at("hotelEventPD").at(list);
    for (Json& record : records.items())
        if (record.str().starts_with(id + "#")) return record;
    return records.push(id + "#");
}
std::string ValueOf(const Json& record) { return record.str().substr(record.str().find('#') + 1); }
int Count(Json& pages, const char* list, const std::string& id) {  // one more
    Json& record = Record(pages, list, id);
    // A new entry has no digits, which atoi reads as 0, so the first count is 1.
    const int count = std::atoi(ValueOf(record).c_str()) + 1;
    record = id + "#" + std::to_string(count);
    return count;
}

int Complete(GameServer& game, Json& pages, const Json& request, Json& reply) {
    const HotelEventData* event = Table<HotelEventLoader>().GetEventData(request["eventId"].str());
    if (!event) return noEvent;
    const std::string &end = request["end"].str(), &poolId = request["poolId"].str();
    const auto ending = event->endData.find(end);
    if (ending == event->endData.end()) return noEnding;
    const HotelEventPoolRef* pool = Table<HotelEventLoader>().GetEventPoolData(poolId);
    if (!pool || HotelEventLoader::PoolOf(event->refId) != poolId) return noPool;
    // Asking also counts. With a limit of 2 the counts 1 to 3 pass and 4 is refused, since the
    // count before this one must not be above 2. A limit below 1 is refused without counting.
    if (pool->limit_Day < 1 || Count(pages, "poolCount_Day", poolId) > pool->limit_Day + 1) return refused;  // open while the count is not above the limit
    // Trade comes before the event's own records, so an ending that can't be paid for is not noted
    // as reached.
    if (!Trade(game, pages, ending->second.cost, ending->second.passRwd)) return refused;
    Count(pages, "eventCount", event->refId);
    Json& ends = Record(pages, "complateEvent", event->refId);
    const std::string known = ValueOf(ends);
    // Underscores on both sides make whole names match: in "1_12" the ending "12" is found but "2"
    // is not, and adding it gives "1_12_2". Each ending is kept once.
    if (("_" + known + "_").find("_" + end + "_") == std::string::npos) ends = event->refId + "#" + known + (known.empty() ? "" : "_") + end;
    reply.set("cost", RewardTexts(ending->second.cost)).set("rwd", RewardTexts(ending->second.passRwd));
    return 1;
}
}  // namespace

void InstallHotelEventHandlers(GameServer& game) {
    // Only the day's counts go; endings, event counts and draw times stay.
    game.onceADay.push_back([](Json& pages, const NewDay&) { pages.at("4").at("hotelEventPD").set("poolCount_Day", Json::array()); });
    GameServer::On(5001, [&game](Json& pages, const Json& request, Json& reply) { return Complete(game, pages, request, reply); });
    GameServer::On(5002, [](Json& pages, const Json& request, Json&) {
        const std::string& pool = request["poolId"].str();
        if (!Table<HotelEventLoader>().GetEventPoolData(pool)) return noPool;
        Record(pages, "lastUpdateTime", pool) = pool + "#" + std::to_string(request["time"].i64());
        return 1;
    });
}
