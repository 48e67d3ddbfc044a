/*
 * Builds the pages with which an account starts, and mends those of accounts that exist. `Pages`
 * first makes those of the base kind, then lays over them what each feature's file says for the
 * kind itself, so that the nearer kind wins. `Add` lets the new value win and `Complete` the old
 * one; both go through `MergeBag` for the bag, whose entries are texts and not members. Marks of
 * time are resolved while a file is read, all against the same `now`. Later `BeginNow` looks
 * through a fixed table of paths for times that can't be right.
 */
#include "local/Accounts.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <iterator>
#include <string_view>

#include "core/MyStringUtil.h"
#include "engine/Files.h"
#include "lib/Log.h"

namespace {
struct Kind {
    std::string_view name, base;      // it has all that its base has
    std::int64_t age;
};
// "month" goes back over "week" and "hour" to "new", while "first" stands on "new" alone. `Pages`
// follows the bases by calling itself, so they must end at a kind with an empty base and may not
// form a ring.
constexpr Kind kinds[] = {{"new", "", 0}, {"first", "new", 0}, {"hour", "new", 3600}, {"week", "hour", 7 * 86400}, {"month", "week", 30 * 86400}};
const Kind* Find(std::string_view name) {
    const auto found = std::find_if(std::begin(kinds), std::end(kinds), [name](const Kind& kind) { return kind.name == name; });
    return found == std::end(kinds) ? nullptr : found;
}

// "4_1#7" gives "4_1#". The sign belongs to it: without it "4_1" would also match the entry
// "4_10#3". An item must have the sign, as an empty result would match whatever entry there is.
std::string IdOf(const Json& item) { return item.str().substr(0, item.str().find('#') + 1); }

// The bag has one entry an item, whichever feature brings it. `merge` gets the known one.
void MergeBag(Json& bag, const Json& more, const std::function<void(Json& known, const Json& item)>& merge) {
    for (const Json& item : more) {
        Json* known = nullptr;
        for (Json& entry : bag.items())
            if (entry.str().starts_with(IdOf(item))) known = &entry;
        // A pushed item is part of the bag for the next round, so an item that comes twice in
        // `more` still ends as one entry.
        if (known) merge(*known, item);
        else bag.push(item);
    }
}

// Objects are merged member by member. Anything else is replaced as a whole, lists too, except for
// the bag, where an item replaces the entry of the same id.
void Add(Json& pages, const Json& more) {
    for (const auto& [key, value] : more.members()) {
        Json& place = pages.at(key);
        if (key == "itemPlayerData") MergeBag(place, value, [](Json& known, const Json& item) { known = item; });
        else if (place.isObject() && value.isObject()) Add(place, value);
        else place = value;
    }
}

void SetTimes(Json& value, std::int64_t now) {
    if (value.isArray())
        for (Json& item : value.items()) SetTimes(item, now);
    for (const auto& [key, member] : value.members()) SetTimes(value.at(key), now);
    constexpr std::string_view mark = "@now";
    const std::size_t at = value.str().find(mark);
    if (at == std::string::npos) return;
    std::string text = value.str();
    char* end = nullptr;
    // Reads the offset behind the mark, 0 if there is none: with a `now` of 1798000000,
    // "@now-3600" becomes 1797996400. `end` then points to what follows the number.
    const std::int64_t time = now + std::strtoll(text.c_str() + at + mark.size(), &end, 10);
    // Copied before the text is changed, because `end` points into that text.
    const std::string rest = end;
    text.replace(at, std::string::npos, std::to_string(time) + rest);
    // A mark that fills the whole text becomes a number; within a longer text, as in
    // "1_3#29#@now#0#0", the value stays a text.
    value = at == 0 && rest.empty() ? Json(time) : Json(text);
    // For a further mark in the same text. Each round removes one, so this ends.
    SetTimes(value, now);
}

// By page; "*" stands for the rest of a name, and lists need no sign. Some write the time within a text: "1_3#29#1798000000#0#0". Those that say
// when something comes may lie some seconds `ahead`.
struct Beginning {
    // Not explicit, so that the table below can name most paths as plain texts.
    constexpr Beginning(const char* path, std::int64_t ahead = 0) : path(path), ahead(ahead) {}
    std::string_view path;
    std::int64_t ahead;
};
constexpr Beginning beginnings[] = {
    "1/autoAdvPlayerData/teamList/startAdvTime", "1/buildPlayerData/buildRent", "1/buildPlayerData/upgrade/startTime",
    "2/restorePlayerData/ticketData/lastUpdateTime", "2/storePlayerData/limitData",
    "3/customerPlayerData/lastCreateTime", "3/customerPlayerData/shoppinglastCreateTime", "3/eggPlayerData/onSpawnEggs/roundStartTime",
    "3/farmPlayerData/catsOnDuty", "3/promotionActivityPlayerData/lastPromotionTime",
    "4/hotelEventPD/lastUpdateTime",
    "activities/return/start", "rank/since", "miniGames/day", "catStories/*",
    "catHouses/*/startBuildTime", "catHouses/*/startLiveTime", "catHouses/*/stateDatas", "catHouses/*/trip/start", "catHouses/*/trip/last",
    {"social/next", 90}, {"social/owed/at", 20}, "guild/applications/at", {"texts/Player_Prefab_CathouseStoryMark*", 2 * 86400}};

// Smaller numbers than the last one are no times.
bool IsWrong(std::int64_t time, std::int64_t latest) { return time > latest || (time > 1'000'000'000 && !Accounts::CanBe(time) && Accounts::CanBe(latest)); }

// Changes just the fields that are wrong. With now and latest at 1798000000,
// "1_3#29#1799000000#0#0" becomes "1_3#29#1798000000#0#0": 1 and 29 are too small to be times. The
// sign in front of the first field is cut off at the end, with the minimum guarding an empty text.
std::string BeginNow(const std::string& text, std::int64_t now, std::int64_t latest) {
    std::string begun;
    for (const std::string& field : MyStringUtil::Split(text, '#')) begun += "#" + (IsWrong(std::atoll(field.c_str()), latest) ? std::to_string(now) : field);
    return begun.substr(std::min<std::size_t>(begun.size(), 1));
}
void BeginNow(Json& value, std::string_view path, std::int64_t now, std::int64_t latest) {
    if (value.isArray())
        for (Json& item : value.items()) BeginNow(item, path, now, latest);
    // Takes one key off the path for each level. Without "*" both views are equally long, and the
    // name has to match exactly; with it the part before the sign is enough. The last key has no
    // slash behind it, hence the minimum where the path is shortened.
    const std::string_view key = path.substr(0, path.find('/')), beginning = key.substr(0, key.find('*'));
    for (const auto& [name, member] : value.members())
        if (key == name || (beginning.size() < key.size() && name.starts_with(beginning))) BeginNow(value.at(name), path.substr(std::min(path.size(), key.size() + 1)), now, latest);
    if (!path.empty()) return;
    if (value.isString()) value = BeginNow(value.str(), now, latest);
    else if (IsWrong(value.i64(), latest)) value = now;
}
}  // namespace

bool Accounts::IsKind(const std::string& kind) { return Find(kind) != nullptr; }
std::int64_t Accounts::Age(const std::string& kind) { return Find(kind) ? Find(kind)->age : 0; }

Json Accounts::Part(const std::string& file, std::int64_t now) {
    Json part = Json::parse(Files::ReadShipped("local/accounts/" + file).value_or(""));
    SetTimes(part, now);
    return part;
}

Json Accounts::Pages(const std::string& kind, std::int64_t now) {
    const Kind* known = Find(kind);
    // The base is complete, with the parts of all files, before the first part of this kind is
    // added.
    Json pages = known && !known->base.empty() ? Pages(std::string(known->base), now) : Json::object();
    for (const std::string& file : Files::ListContent("local/accounts"))  // what an older kind says counts, whichever file says it
        Guard("accounts/" + file, [&] { Add(pages, Part(file, now)[kind]); });
    // Has to come after `Add`: there "4_1#0" has replaced the base's "4_1#5", and here it goes.
    // "4_1#10" stays, since the sign is compared too.
    if (Json* bag = pages.at("1").find("itemPlayerData"))  // "4_1#0": that kind doesn't have it
        std::erase_if(bag->items(), [](const Json& item) { return item.str().ends_with("#0"); });
    return pages;
}

void Accounts::BeginNow(Json& account, std::int64_t now) {
    Json& pages = account.at("pages");
    // Must come before the table is worked through, which overwrites `startBuildTime`. A house
    // begun at 1799000000 and ready at 1799003600 is, with a now of 1798000000, ready at
    // 1798003600.
    for (const auto& [number, house] : pages["catHouses"].members())  // as long as it takes
        if (const std::int64_t start = house["startBuildTime"].i64(); IsWrong(start, now)) pages.at("catHouses").at(number).set("readyTime", house["readyTime"].i64() - start + now);
    // The `::` leads to the function of the unnamed namespace; without it the name would mean this
    // function itself.
    for (const Beginning& beginning : beginnings) ::BeginNow(pages, beginning.path, now, now + beginning.ahead);
    ::BeginNow(account.at("since"), "", now, now);
}

// Goes down into objects that both have and adds missing members. An item that is already in the
// bag keeps its number, hence the empty merge.
void Accounts::Complete(Json& pages, const Json& whole) {
    for (const auto& [key, value] : whole.members()) {
        Json* place = pages.find(key);
        if (!place) pages.set(key, value);
        else if (key == "itemPlayerData") MergeBag(*place, value, [](Json&, const Json&) {});
        else if (place->isObject()) Complete(*place, value);
    }
}
