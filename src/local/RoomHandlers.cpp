// The hotel's houses: building, rent, furniture, litter and water, the name. Furniture lies in "rooms", by room.
#include <algorithm>
#include <map>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/building/BuildingLoader.h"
#include "game/building/RoomsData.h"
#include "lib/Utf8.h"
#include "local/GameServer.h"
#include "local/Handlers.h"
#include "local/Trade.h"

namespace {
// Runs the houses from a single mark: "currentBuild" is the newest room, and every room up to it
// in sorted order counts as built. Building starts with StartBuild, which takes the gold and notes
// the time, and ends with FinishBuild, which moves the mark. Furniture is saved only for rooms
// that were changed; DecorationOf gives the default pieces for the rest. Litter and water are
// texts in "roomInfo", written anew each day and changed by Care.
constexpr int refused = -1;
constexpr int tolerance = 2;                  // seconds by which the player's clock may be ahead
constexpr std::size_t longestName = 6;
// Put behind a room's id, the first makes "1_2#1_2#1_0": room 1_2, its litter, its water.
constexpr const char *dirty = "#1_2#1_0", *clean = "1_0", *fresh = "1_1";  // type and state; water 0 is none
constexpr int pickReward = 20;                // gold

Json& Hotel(Json& pages) { return pages.at("1").at("buildPlayerData"); }
const std::string& Latest(const Json& pages) { return pages["1"]["buildPlayerData"]["currentBuild"].str(); }
bool IsBuilding(const Json& pages) { return pages["1"]["buildPlayerData"]["upgrade"]["upgradeMode"].i32() != 0; }

// The room isn't written down: FinishBuild works it out again from the newest one. That holds
// because only one building may run at a time, which the first check sees to.
int StartBuild(GameServer& game, Json& pages, Json& reply, int mode, const std::string& room) {
    constexpr int tooPoor = -3, busy = -4;
    if (IsBuilding(pages)) return busy;
    if (!Trade(game, pages, {Const::GoldId, Table<BuildingLoader>().GetCostOf(room).gold}, {})) return tooPoor;
    // Mode 2 is a room and 3 a house; 0 means that nothing is being built.
    Hotel(pages).set("upgrade", Json::object({{"upgradeMode", mode}, {"startTime", GameServer::Now()}}));
    reply.set("startTime", GameServer::Now());
    return 1;
}
int BuildHouse(GameServer& game, Json& pages, Json& reply) {
    constexpr int notFull = -2, noMore = -5;
    const std::string next = RoomsData::RoomAfter(Latest(pages));
    // The next room has number 1 only when the last house is full. After 1_3 comes 1_4, so a new
    // house is refused; it has to wait until 2_1 is next.
    if (RoomsData::GetRoomNumber(next) != 1) return notFull;
    return RoomsData::GetBuildingIdByRoom(next) > Table<BuildingLoader>().MaxBuildingCount ? noMore : StartBuild(game, pages, reply, 3, next);
}
int BuildRoom(GameServer& game, Json& pages, int house, Json& reply) {
    constexpr int notOwned = -1, full = -5;
    const std::string next = RoomsData::RoomAfter(Latest(pages));
    if (house < 1 || house > RoomsData::GetBuildingIdByRoom(Latest(pages))) return notOwned;
    // Only the house in which the next room lies can grow. With 2_3 as the newest and 2_4 next,
    // house 1 is full and house 3 isn't owned.
    return house != RoomsData::GetBuildingIdByRoom(next) ? full : StartBuild(game, pages, reply, 2, next);
}
int FinishBuild(Json& pages, Json& reply, bool atOnce = false) {
    constexpr int tooEarly = -1, notBuilding = -3;
    if (!IsBuilding(pages)) return notBuilding;
    const std::string room = RoomsData::RoomAfter(Latest(pages));
    // A room of 60 seconds begun at 1000 is accepted from 1058 on, because of the tolerance.
    if (!atOnce && GameServer::Now() + tolerance < Hotel(pages)["upgrade"]["startTime"].i64() + Table<BuildingLoader>().GetCostOf(room).seconds) return tooEarly;
    // Both change together: a finished building left running would make the next call finish yet
    // another room.
    Hotel(pages).set("currentBuild", room).set("upgrade", Json::object({{"upgradeMode", 0}, {"startTime", 0}}));
    reply.set("data", room);
    return 1;
}

int PayRent(GameServer& game, Json& pages, Json& reply) {
    // Whole periods only; the max keeps a frequency of 0 from dividing by zero.
    const std::int64_t periods = (GameServer::Now() - Hotel(pages)["buildRent"].i64()) / std::max(Table<BuildingLoader>().rentRefreshFreq, 1);
    // The cats set the ceiling. With 3 cats at 100 each and 5 periods at 80, the rent is 300, not
    // 400.
    const std::int64_t rent = std::min<std::int64_t>(static_cast<std::int64_t>(pages["2"]["catPlayerData"].size()) * Table<BuildingLoader>().rentForPerCat, periods * Table<BuildingLoader>().rentPerUnit);
    // Refused before the clock starts again, so asking too early loses no waiting time.
    if (rent < 1 || !Trade(game, pages, {}, {Const::GoldId, static_cast<int>(rent)})) return refused;
    CountTurnover(pages, rent);
    // Counting starts from now, so the part of a period that was left over is lost.
    Hotel(pages).set("buildRent", GameServer::Now());
    reply.set("buildRent", GameServer::Now());
    return 1;
}

// --- furniture ---

Json Decorations(const Json& pages, int house) {
    Json rooms = Json::array();
    for (int number = 1; number <= BuildingLoader::MaxRoomCount; ++number)
        if (const std::string room = std::to_string(house) + "_" + std::to_string(number); IsRoomBuilt(pages, room))
            rooms.push(Json::object({{"roomId", room}, {"roomDeco", DecorationOf(pages, room)}}));
    return rooms;
}
constexpr int partCount = 9;
// Numbers 1 to 9 are the default pieces, one for each part; nobody has to own them.
bool IsDefault(int piece) { return piece <= partCount; }
// "2#6_13": the part from 0, and a piece for it that the player has.
bool Fits(const Json& pages, const std::string& text, int part) {
    const std::string start = std::to_string(part) + "#6_";
    if (!text.starts_with(start)) return false;
    const int piece = std::atoi(text.c_str() + start.size());
    // The last digit names the part, from 1. In "2#6_13" part 2 needs a 3 at the end, which 13
    // has; being above 9, it must also be owned, as "6_13". Cutting off two characters works
    // because a part is a single digit.
    return piece % 10 == part + 1 && (IsDefault(piece) || Owned(pages, text.substr(2)) > 0);
}
int Decorate(Json& pages, const Json& request, Json& reply) {
    const std::string& room = request["roomId"].str();
    const Json& pieces = request["roomDeco"];
    if (!IsRoomBuilt(pages, room) || pieces.size() != partCount) return refused;
    const Json before = DecorationOf(pages, room);  // what stands there may stay
    // All nine parts are checked before anything is saved, so one wrong piece leaves the whole
    // room as it was.
    for (int part = 0; part < partCount; ++part)
        if (pieces[part].str() != before[part].str() && !Fits(pages, pieces[part].str(), part)) return refused;
    pages.at("rooms").set(room, pieces);
    reply.set("decoInfo", Json::array({Json::object({{"roomId", room}, {"roomDeco", pieces}})}));
    return 1;
}
Json InUse(const Json& pages) {
    std::map<std::string, int> counts;
    // Rooms never changed aren't in "rooms", but they hold only default pieces, which don't count
    // anyway.
    for (const auto& [room, pieces] : pages["rooms"].members())
        for (const Json& piece : pieces)
            if (const std::string itemID = piece.str().substr(2); !IsDefault(std::atoi(itemID.c_str() + 2))) ++counts[itemID];
    Json list = Json::array();
    for (const auto& [itemID, count] : counts) list.push(itemID + "#" + std::to_string(count));
    return list;
}
// A new piece takes the place of the first default one.
int Place(Json& pages, const std::string& text, Json& reply) {
    const int part = std::atoi(text.c_str());
    if (part < 0 || part >= partCount || !Fits(pages, text, part)) return refused;
    // Rooms are tried from the first one built to the newest; if none has a default piece in this
    // part, the piece is refused.
    for (int i = 0; i <= RoomsData::GetSortedIdx(Latest(pages)); ++i) {
        const std::string room = RoomsData::GetRoomIdBySortedIdx(i);
        Json pieces = DecorationOf(pages, room);
        Json& place = pieces.at(part);
        // The number starts after four characters, as in "2#6_".
        if (!IsDefault(std::atoi(place.str().c_str() + 4))) continue;
        place = text;
        // DecorationOf gave a copy, so it has to be put back. A room that had only defaults is
        // saved with all its parts from now on.
        pages.at("rooms").set(room, pieces);
        reply.set("roomId", room);
        return 1;
    }
    return refused;
}

// --- litter and water ---

// "1_2#1_3#1_0": the second and third field. The new text, or nothing when there is nothing to do.
int Care(Json& pages, const std::string& room, std::size_t field, const char* done, Json& reply, const char* name) {
    for (Json& entry : Hotel(pages).at("roomInfo").items()) {
        std::vector<std::string> fields = MyStringUtil::Split(entry.str(), '#');
        // A room already in the wanted state counts as nothing to do, so the same litter can't be
        // paid for twice.
        if (fields[0] != room || fields.size() < 3 || fields[field] == done) continue;
        // Field 1 is the litter, field 2 the water: cleaning turns "1_2#1_2#1_0" into
        // "1_2#1_0#1_0".
        fields[field] = done;
        entry = fields[0] + "#" + fields[1] + "#" + fields[2];
        reply.set("roomID", room).set(name, done);
        return 1;
    }
    return refused;
}
void BeginDay(Json& pages, const NewDay&) {
    Json rooms = Json::array();
    // The list is made from scratch, so what was left yesterday doesn't add up. FinishBuild adds
    // no entry; a new room gets its first one here.
    for (int i = 0; i <= RoomsData::GetSortedIdx(Latest(pages)); ++i) rooms.push(RoomsData::GetRoomIdBySortedIdx(i) + dirty);
    Hotel(pages).set("roomInfo", rooms);
}

// The player's client spends the ticket.
int Rename(Json& pages, const std::string& typed, Json& reply) {
    const std::string name = Utf8::Trim(typed);
    // Trimmed first, so spaces at the ends don't count towards the length. A '#' would split the
    // texts in which lists carry the hotel's name.
    if (!IsGoodText(name, longestName) || name.find('#') != std::string::npos) return refused;
    // The first name is free; after that a ticket must be there.
    if (!Hotel(pages)["hotelName"].str().empty() && Owned(pages, Const::ReNameTicketId) < 1) return refused;
    Hotel(pages).set("hotelName", name);
    reply.set("hotelName", name);
    return 1;
}
}  // namespace

Json DecorationOf(const Json& pages, const std::string& room) {
    const Json& saved = pages["rooms"][room];
    if (!saved.empty()) return saved;
    Json pieces = Json::array();
    // The size before each push is the part's number, so the pieces come out as "0#...", "1#..."
    // and so on. Nothing is saved here.
    for (const std::string& piece : RoomsData::GetEmptyRoom()) pieces.push(std::to_string(pieces.size()) + "#" + piece);
    return pieces;
}
bool IsRoomBuilt(const Json& pages, const std::string& room) {
    const int index = RoomsData::GetSortedIdx(room);
    // The index is turned back into an id and compared, so only the exact spelling of a room
    // counts, whatever GetSortedIdx makes of other texts.
    return index >= 0 && index <= RoomsData::GetSortedIdx(Latest(pages)) && RoomsData::GetRoomIdBySortedIdx(index) == room;
}

void InstallRoomHandlers(GameServer& game) {
    game.onceADay.push_back(BeginDay);
    GameServer::On(501, [&game](Json& pages, const Json&, Json& reply) { return BuildHouse(game, pages, reply); });
    GameServer::On(502, [&game](Json& pages, const Json& request, Json& reply) { return BuildRoom(game, pages, request["buildId"].i32(), reply); });
    GameServer::On(504, [](Json& pages, const Json&, Json& reply) { return FinishBuild(pages, reply); });
    GameServer::On(506, [&game](Json& pages, const Json&, Json& reply) { return PayRent(game, pages, reply); });
    GameServer::On(507, [](Json& pages, const Json&, Json& reply) { return IsTester() ? FinishBuild(pages, reply, true) : refused; });
    GameServer::On(511, Decorate);
    GameServer::On(512, [](Json& pages, const Json& request, Json& reply) {
        reply.set("buildId", request["buildId"]).set("decoInfo", Decorations(pages, request["buildId"].i32()));
        return 1;
    });
    GameServer::On(513, [](Json& pages, const Json&, Json& reply) {
        reply.set("onUseFurnList", InUse(pages));
        return 1;
    });
    GameServer::On(514, [&game](Json& pages, const Json& request, Json& reply) {
        reply.set("itemList", RewardTexts({Const::GoldId, pickReward}));
        const int state = Care(pages, request["roomID"].str(), 1, clean, reply, "shitData");
        // Care comes first: gold is paid only if there was litter to take away.
        return state == 1 && Trade(game, pages, {}, {Const::GoldId, pickReward}) ? 1 : refused;
    });
    GameServer::On(515, [](Json& pages, const Json& request, Json& reply) { return Care(pages, request["roomID"].str(), 2, fresh, reply, "waterData"); });
    GameServer::On(518, [](Json& pages, const Json& request, Json& reply) { return Rename(pages, request["hotelName"].str(), reply); });
    GameServer::On(520, [](Json& pages, const Json& request, Json& reply) { return Place(pages, request["receivedFurn"].str(), reply); });
}
