/*
 * Brings the relations of a room's cats up to today whenever they are asked for, and lists those
 * of one cat. RelationsOf finds the cat's room and hands it to BringUpToDate, which loads the
 * saved room, lets pairs that met in the days since then take random steps, introduces pairs
 * without a relation and saves the result. No room is kept in memory between calls, so asking for
 * relations also writes. Within one update leavers go first, then old pairs wander, and new pairs
 * meet last.
 */
#include "game/cats/RelationshipManager.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <map>
#include <tuple>
#include <utility>

#include "core/Const.h"
#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/RandomDraws.h"
#include "game/building/RoomsData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Json.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr int closest = 3, calm = 2;                     // the value of a relation that stays, and the most that others reach


using Pair = std::pair<int, int>;                        // the smaller number first
// Either order gives one key, {3, 7} for 7 and 3. The return type copies what minmax only refers
// to.
Pair PairOf(int one, int other) { return std::minmax(one, other); }

struct Room {
    std::int64_t refreshed = 0;                          // Unix seconds; 0: never
    std::map<Pair, CatInfo_Relationship> relations;

    explicit Room(const Json& text) : refreshed(text["lastRefreshTime"].i64()) {
        for (const auto& [index, record] : text.members())
            if (record.isObject()) {
                const CatInfo_Relationship relation(record);
                // TypeOf looks a kind up without a check, so a record whose key the table lacks is
                // left out here, and BringUpToDate lets the two meet anew. Of two records for one
                // pair the later one stays.
                if (Table<CatsInfoLoader>().GetRelationType(relation.relationTypeKey)) relations[PairOf(relation.cat1, relation.cat2)] = relation;
            }
    }
    Json Text() const {
        Json text = Json::object({{"lastRefreshTime", refreshed}});
        int index = 0;
        for (const auto& [pair, relation] : relations) text.set(std::to_string(index++), relation.ToJson());
        return text;
    }
};

const CatInfo_Relationship* KnownFromBefore(Pair pair) { return Table<CatsInfoLoader>().GetRelationship(Table<CatsInfoLoader>().GetStaticRelationOfCats(pair.first, pair.second)); }
const CatInfo_RelationType& TypeOf(const CatInfo_Relationship& relation) { return *Table<CatsInfoLoader>().GetRelationType(relation.relationTypeKey); }
bool InLove(const CatInfo_Relationship& relation) { return TypeOf(relation).catRelationType == CatRelation_Type::Love; }

// A cat has room for so many loves; who is in love already may stay so.
bool CanBeLove(const Room& room, const CatInfo_Relationship& relation) {
    return std::ranges::all_of(relation.GetRelatedCat(), [&](int cat) {
        // Only loves in this room count. A relation that is love already would count itself, which
        // is why ValidLines asks InLove first. With a loveLineCount of 1, a cat without a love
        // passes (0 < 1) and one with a love doesn't (1 < 1).
        const auto loves = std::ranges::count_if(room.relations, [&](const auto& other) { return other.second.ContainCat(cat) && InLove(other.second); });
        const CatInfo_Character* character = Table<CatsInfoLoader>().GetCatCharacter(cat);
        return character && loves < character->loveLineCount;
    });
}
std::vector<CatRelation_Type> ValidLines(const Room& room, const CatInfo_Relationship& relation) {
    std::vector<CatRelation_Type> lines = TypeOf(relation).validLine;
    if (!InLove(relation) && !CanBeLove(room, relation)) std::erase(lines, CatRelation_Type::Love);
    return lines;
}
void Become(CatInfo_Relationship& relation, CatRelation_Type kind, int value) { relation.ResetRelationship(std::to_string(static_cast<int>(kind)) + "_" + std::to_string(value)); }

// Those who have lived here when this began have a past; who moves in later is new to the others.
void Meet(Room& room, Pair pair, bool isFirstMeet) {
    CatInfo_Relationship relation(pair.first, pair.second);
    const auto lines = ValidLines(room, relation);
    if (!lines.empty()) Become(relation, lines[Random::Range(0, std::max(static_cast<int>(lines.size()) - 1, 1))], isFirstMeet ? 0 : Random::Range(-calm, calm));
    // Stored before the next pair meets, so that a love given here already takes up a place when
    // CanBeLove looks at that pair.
    room.relations[pair] = relation;
}

// A step changes the kind or the strength. Only towards what the table tells of the two can it go all the way.
void Wander(const Room& room, CatInfo_Relationship& relation, int steps) {
    // The walk goes over a grid: x is the place in lines, y the strength. A step changes one of
    // them by 1, so kinds that are neighbours in the list are one step apart.
    constexpr std::array<std::pair<int, int>, 4> dir{{{1, 0}, {0, 1}, {-1, 0}, {0, -1}}};
    const auto lines = ValidLines(room, relation);
    if (lines.empty()) return;
    const CatInfo_Relationship* aim = KnownFromBefore(PairOf(relation.cat1, relation.cat2));
    const CatInfo_RelationType* aimType = aim && !TypeOf(*aim).IsStaticRelation() ? &TypeOf(*aim) : nullptr;
    const auto from = std::ranges::find(lines, TypeOf(relation).catRelationType);
    int x = from == lines.end() ? 0 : static_cast<int>(from - lines.begin()), y = TypeOf(relation).relationValue;
    // Strengths from -2 to 2 are open on each line, 3 or -3 only where the aim has just that kind
    // and strength. With an aim of love at 3, a pair in love at 2 may step up, a pair of another
    // kind at 2 may not. A walk with steps left can still come back from 3 to 2.
    const auto fits = [&](int line, int value) {
        if (line < 0 || line >= static_cast<int>(lines.size())) return false;
        return std::abs(value) <= calm || (aimType && aimType->catRelationType == lines[line] && aimType->relationValue == value);
    };
    for (int step = 0; step < steps; ++step) {
        std::vector<std::pair<int, int>> ways;
        for (const auto& [across, up] : dir)
            if (fits(x + across, y + up)) ways.emplace_back(x + across, y + up);
        if (!ways.empty()) std::tie(x, y) = CommonUtils::GetRandomOf(ways);
    }
    Become(relation, lines[x], y);
}

// Each day outgoing cats look for others first. An encounter is a step for those two.
std::map<Pair, int> Encounters(std::vector<int> cats, int days) {
    std::map<Pair, int> steps;
    const auto rates = [](int cat) {
        const CatInfo_Character* character = Table<CatsInfoLoader>().GetCatCharacter(cat);
        return character ? character->refrehRate : std::vector<int>();
    };
    // The first rate is negated, so the highest goes first, and equal rates go by number: 30, 80
    // and none become -30, -80 and 0, which sorts as 80, 30, none.
    const auto place = [&](int cat) { return std::pair(rates(cat).empty() ? 0 : -rates(cat).front(), cat); };
    std::ranges::sort(cats, {}, place);
    for (int day = 0; day < days; ++day) {
        std::vector<int> met;
        for (std::size_t i = 0; i + 1 < cats.size(); ++i)
            for (const int rate : rates(cats[i])) {
                if (!CommonUtils::IsSuccessWithPercent(rate)) continue;
                // Each cat looks only at those behind it in the order, so the last can only be
                // found. met holds the found, not the seekers: a cat is found at most once a day,
                // but may still look for others itself.
                std::vector<int> others(cats.begin() + static_cast<std::ptrdiff_t>(i) + 1, cats.end());
                std::erase_if(others, [&](int other) { return std::ranges::count(met, other) > 0; });
                if (others.empty()) break;               // everybody has had company today
                met.push_back(CommonUtils::GetRandomOf(others));
                ++steps[PairOf(cats[i], met.back())];
            }
    }
    return steps;
}

Room BringUpToDate(const std::string& roomId, const std::vector<int>& cats) {
    Json all = PlayerPrefabsUtil::GetPlayerDataJsonObject(Const::Player_Prefs_Key_CatsData).value_or(Json::object());
    Room room(all["Relationship"][roomId]);
    const bool isNew = !room.refreshed;
    // Calendar days count, not hours: from 23:50 to 00:10 is one day. A new room gets 0 days, as
    // does a second call on the same day. The clamp holds a clock that was set back at 0 and a
    // long absence at MaximumSimulateTimes.
    const std::int64_t now = DateUtils::GetNowTimeUnix(), since = DateUtils::GetDayStart(isNew ? now : room.refreshed);
    const int days = std::clamp(DateUtils::UnixTimeSubtractUnixTimeToDay(since, DateUtils::GetDayStart(now)), 0, RelationshipManager::MaximumSimulateTimes);

    const auto livesHere = [&](int cat) { return std::ranges::count(cats, cat) > 0; };
    // This comes before the walks, so that a love with a cat that has moved out no longer takes up
    // a place.
    std::erase_if(room.relations, [&](const auto& relation) { return !livesHere(relation.first.first) || !livesHere(relation.first.second); });
    const std::map<Pair, int> steps = Encounters(cats, days);
    std::vector<std::string> ready;
    for (auto& [pair, relation] : room.relations) {
        const CatInfo_Relationship* known = KnownFromBefore(pair);
        const bool isStatic = known && TypeOf(*known).IsStaticRelation(), isSecret = known && Data<PlayerCatsData>().IsLocked(*known);
        const auto met = steps.find(pair);
        // A relation at 3 or -3 no longer moves, nor does a static one that the player hasn't
        // learned of. The others change inside the room, so a love that begins here counts for the
        // pairs after it.
        if (met != steps.end() && std::abs(TypeOf(relation).relationValue) < closest && !(isStatic && isSecret)) Wander(room, relation, met->second);
        // Asked after the walk, so that a kind reached just now counts. Pairs that meet further
        // down aren't in this loop yet and have to wait for another day.
        if (isSecret && days > 0 && (isStatic || relation.relationTypeKey == known->relationTypeKey)) ready.push_back(Table<CatsInfoLoader>().GetStaticRelationOfCats(pair.first, pair.second));
    }
    for (std::size_t i = 0; i < cats.size(); ++i)
        for (std::size_t j = i + 1; j < cats.size(); ++j)
            if (const Pair pair = PairOf(cats[i], cats[j]); !room.relations.contains(pair)) Meet(room, pair, !isNew);
    room.refreshed = now;
    all.at("Relationship").set(roomId, room.Text());
    PlayerPrefabsUtil::SavePlayerData(Const::Player_Prefs_Key_CatsData, all.dump());
    // Only after the save: all was read at the top and is written back whole, so anything stored
    // under the same key in between would be lost.
    for (const std::string& key : ready) Data<PlayerCatsData>().UnlockRelationship(key);
    return room;
}
}  // namespace

std::vector<CatInfo_Relationship> RelationshipManager::RelationsOf(int catId) {
    std::vector<CatInfo_Relationship> fromBefore, wandering;
    const auto home = Data<PlayerCatsData>().GetRoomIdByCat.find(catId);
    const std::vector<int>* roomMates = home == Data<PlayerCatsData>().GetRoomIdByCat.end() ? nullptr : Data<RoomsData>().GetCatInRoom(home->second);
    if (roomMates)
        for (const auto& [pair, relation] : BringUpToDate(home->second, *roomMates).relations) {
            if (!relation.ContainCat(catId)) continue;
            const CatInfo_Relationship* known = KnownFromBefore(pair);
            // A static pair is listed twice, with what the table says of it and with how the two
            // stand now.
            if (known && TypeOf(*known).IsStaticRelation()) fromBefore.push_back(*known);
            wandering.push_back(relation);
        }
    const auto* cat = Table<CatsInfoLoader>().GetGetBaseInfoDic().Find(catId);
    for (const std::string& key : cat ? cat->catRelationship : std::vector<std::string>()) {
        const CatInfo_Relationship* known = Table<CatsInfoLoader>().GetRelationship(key);
        const int other = known->cat1 == catId ? known->cat2 : known->cat1;
        // Those who live here were dealt with above. Inserting at the front turns the order round:
        // of keys A and B, B ends up first.
        if (!Data<PlayerCatsData>().IsLocked(*known) && (!roomMates || std::ranges::count(*roomMates, other) == 0)) fromBefore.insert(fromBefore.begin(), *known);
    }
    fromBefore.insert(fromBefore.end(), wandering.begin(), wandering.end());
    return fromBefore;
}
