/*
 * Describes hotel owners, both those that ship with the game and those with an account on the
 * server, in one common JSON form. Person picks the source by ID: Native fills out a shipped
 * record, while Real gathers the same keys from the pages of an account. Info and Detail turn that
 * form into the short text and the larger card, so a key they read has to be supplied on both
 * sides. Likes given on the server are kept apart in the shared data and added in Person.
 */
#include "local/Players.h"

#include <algorithm>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/ItemType.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "game/store/StorePlayerData.h"
#include "local/GameServer.h"
#include "local/Handlers.h"

namespace {
// The most cats that a card shows; Real and Detail both keep to it.
constexpr std::size_t cardPlaces = 5;

// A few have laid out a garden of their own; the others took one of those for a model.
const Json& GardenOf(const Json& player) {
    // Collected once, on the first call. The pointers stay good because Players::All hands out a
    // static list that doesn't change.
    static const std::vector<const Json*> models = [] {
        std::vector<const Json*> gardens;
        for (const Json& one : Players::All())
            if (const Json* garden = one.find("garden")) gardens.push_back(garden);
        return gardens;
    }();
    const Json* own = player.find("garden");
    // The ID picks the model, so a player has the same garden each time: ID 17 with five models
    // takes number 17 % 5 = 2, counted from zero. Without any model the absent garden is returned
    // as it is.
    return own || models.empty() ? player["garden"] : *models[static_cast<std::size_t>(player["id"].i64()) % models.size()];
}

// What the file doesn't tell of them follows from what it tells.
Json Native(const Json& player) {
    // Everything is worked out from stored values and nothing is drawn at random, so a person
    // looks the same at each visit. With 100 days and fame 3, likes are 50 + 21 = 71 and progress
    // is "2_5": 1 + 100 / 70 and 1 + 100 % 12. The chapter stops at 4, reached on day 210.
    const int days = player["days"].i32(), level = player["level"].i32(), fame = player["fame"].i32();
    const int furniture = static_cast<int>(player["rooms"].size()) * 9 + level * 2, cats = static_cast<int>(player["cats"].size());
    constexpr int chapters = 4, levels = 12;
    Json person = player;
    person.set("garden", GardenOf(player))
        .set("likes", days / 2 + fame * 7)
        .set("progress", std::to_string(1 + std::min(days / 70, chapters - 1)) + "_" + std::to_string(1 + days % levels))
        .set("count", Json::array({furniture, cats, fame + 2, 1 + level, 1 + level / 3, 1 + level / 4}))
        .set("card", player["frame"].str() == Const::ItemId_SubscribeAvaterFrame ? 1 : 0);
    return person;
}

int CountOf(const Json& bag, ItemType type) {
    // The underscore belongs to the prefix: type 1 looks for "1_" and so doesn't count an item
    // such as "12_7".
    const std::string start = std::to_string(static_cast<int>(type)) + "_";
    return static_cast<int>(std::count_if(bag.begin(), bag.end(), [&](const Json& item) { return item.str().starts_with(start); }));
}
std::string OwnOr(const Json& header, const char* part, const char* otherwise) {
    // The default is for a missing key only; an empty text that is there is returned.
    const Json* own = header.find(part);
    return own ? own->str() : otherwise;
}

// The star card of one who really plays, while it has days.
int CardOf(const Json& pages) {
    // One subscription with days left is enough. The stored card number is then raised to at least
    // 1, so that a running subscription doesn't look like none; without one the result is 0.
    const auto lasts = [](const Json& record) { return SubscribeData(record.str()).leftSubscribeDay > 0; };
    return std::ranges::any_of(pages["2"]["storePlayerData"]["subscribeData"], lasts) ? std::max(1, pages["card"].i32()) : 0;
}

Json Real(GameServer& game, std::int64_t id, const Json& pages) {
    const Json &first = pages["1"], &header = pages["header"], &bag = first["itemPlayerData"];
    Json cats = Json::array(), inRoom = Json::array(), showing = Json::array(), room = Json::array();
    // A cat's record is split at '#': the first field is its number, the third the room it is in.
    // Only cats in "1_1" go into inRoom, up to the limit of the card, and a record with fewer than
    // three fields counts as a cat without a room.
    for (const Json& cat : pages["2"]["catPlayerData"]) {
        const std::vector<std::string> fields = MyStringUtil::Split(cat.str(), '#');
        cats.push(std::atoi(fields[0].c_str()));
        if (fields.size() > 2 && fields[2] == "1_1" && inRoom.size() < cardPlaces) inRoom.push(std::atoi(fields[0].c_str()));
    }
    for (const Json& cat : pages["showingCats"]) showing.push(std::to_string(cat.i32()) + "#" + pages["dress"][std::to_string(cat.i32())].str());
    // Keeps what follows the first '#'. Without a '#', npos + 1 wraps round to 0 and the whole
    // text stays.
    for (const Json& piece : DecorationOf(pages, "1_1")) room.push(piece.str().substr(piece.str().find('#') + 1));
    // When this player was last seen, or 0 if that isn't known. Below, "away" is 0 for someone
    // online or never seen and otherwise at least 1, so a player who has only just left isn't
    // taken for one who is online.
    const std::int64_t seen = game.Shared()["seen"][std::to_string(id)].i64();
    // The six places of "count" have to stand in the same order as in Native. "rooms" holds a
    // single list because Detail reads only the first, and "likes" starts at 0 since Person adds
    // the shared ones.
    return Json::object({{"id", id}, {"name", first["playerName"].str()}, {"hotel", first["buildPlayerData"]["hotelName"].str()}, {"motto", ""},
                         {"level", pages["3"]["hotelPlayerData"]["hotelLv"].i32()}, {"fame", first["famePlayerData"]["level"].i32()},
                         {"days", first["timePlayerData"]["totalDays"].i32()},
                         {"away", game.IsOnline(std::to_string(id)) || !seen ? 0 : std::max<std::int64_t>(1, GameServer::Now() - seen)},
                         {"avatar", OwnOr(header, "avatar", Const::ItemId_DefaultAvater)}, {"frame", OwnOr(header, "frame", Const::ItemId_DefaultAvaterFrame)},
                         {"title", OwnOr(header, "title", Const::ItemId_DefaultTitle)}, {"building", pages["3"]["hotelPlayerData"]["hotelLv"].i32()},
                         {"score", pages["score"].i64()}, {"cats", cats}, {"inRoom", inRoom}, {"showing", showing}, {"rooms", Json::array({room})},
                         {"garden", pages["garden"]}, {"likes", 0}, {"progress", pages["2"]["collectGamePlayerData"]["main"]["currentLevel"].str()},
                         {"count", Json::array({CountOf(bag, ItemType::Furniture), static_cast<int>(cats.size()), pages["3"]["chestEventPlayerData"]["chestEventId"].i32(),
                                                CountOf(bag, ItemType::Avatar), CountOf(bag, ItemType::AvatarFrame), CountOf(bag, ItemType::PlayerTitle)})},
                         {"card", CardOf(pages)}});
}
// "A#1" becomes "A℅1", which keeps the number of fields in Info the same for any name.
std::string Field(std::string text) {              // a mark would end it
    MyStringUtil::ReplaceAll(text, "#", "℅");
    return text;
}
}  // namespace

const Json& Players::All() {
    // Read and parsed on the first call only; without the file the list is empty. Callers may keep
    // references into it.
    static const Json players = Json::parse(Files::ReadShipped("local/players.json").value_or("[]"));
    return players;
}
const Json& Players::Find(std::int64_t id) {
    // An unknown ID gives a reference to this null value, so callers test isNull instead of a
    // pointer.
    static const Json nobody;
    for (const Json& player : All())
        if (player["id"].i64() == id) return player;
    return nobody;
}

// A shipped player comes before an account with the same ID, here as in Person.
bool Players::IsReal(GameServer& game, std::int64_t id) { return Find(id).isNull() && game.Account(std::to_string(id)); }
Json Players::Person(GameServer& game, std::int64_t id) {
    const Json& native = Find(id);
    const Json* account = native.isNull() ? game.Account(std::to_string(id)) : nullptr;
    // An ID that belongs to neither kind gives an empty Json, which the caller has to expect.
    if (native.isNull() && !account) return {};
    Json person = account ? Real(game, id, (*account)["pages"]) : Native(native);
    // Added to the base from above: a shipped player with 71 and 4 shared likes has 75, a real one
    // just the 4.
    person.set("likes", person["likes"].i32() + game.Shared()["likes"][std::to_string(id)].i32());
    return person;
}
std::vector<std::int64_t> Players::Everybody(GameServer& game) {
    std::vector<std::int64_t> all;
    for (const Json& player : All()) all.push_back(player["id"].i64());
    // Real players are found through their "seen" entries. An entry whose account no longer exists
    // is passed over.
    for (const auto& [id, seen] : game.Shared()["seen"].members())
        if (game.Account(std::string(id))) all.push_back(std::atoll(std::string(id).c_str()));
    return all;
}

// Eight fields with '#' between them, told apart by position alone, so their order must not
// change. The last is the time last seen, counted back from now by "away"; for someone online that
// is the present moment.
std::string Players::Info(const Json& person) {
    const std::int64_t seen = GameServer::Now() - person["away"].i64();
    return Field(person["name"].str()) + "#" + Field(person["hotel"].str()) + "#" + person["title"].str() + "#" + std::to_string(person["likes"].i32()) + "#" +
           person["avatar"].str() + "#" + person["frame"].str() + "#" + std::to_string(person["level"].i32()) + "#" + std::to_string(seen);
}
Json Players::Detail(const Json& person) {
    Json cats = Json::array(), showing = Json::array();
    // A real player has inRoom, even if it is empty, and then shows no cats. Shipped records
    // without that key show the first of all their cats instead.
    const Json& home = person.has("inRoom") ? person["inRoom"] : person["cats"];
    for (std::size_t i = 0; i < std::min(cardPlaces, home.size()); ++i) cats.push(std::to_string(home[i].i32()));
    for (const Json& cat : person["showing"]) showing.push(cat);
    std::string progress = person["progress"].str();
    MyStringUtil::ReplaceAll(progress, "_", "-");  // the card shows it as it comes
    // Expects a person as made by Person, with "rooms" and "count" filled in. A progress of "2_5"
    // has become "2-5" by now; the copy in the person keeps its underscore.
    return Json::object({{"lastLoginTime", 0}, {"dayCount", person["days"]}, {"mainCollectGame", progress}, {"decoPart", person["rooms"][0]},
                         {"catInRoom", cats}, {"count", person["count"]}, {"grade", person["score"]}, {"monthCardState", person["card"]}, {"showingCatList", showing}});
}
