/*
 * Turns the JSON tables of the adventure into typed data: maps, level settings, what lies on the
 * road, treasures and event cards. Each loader clears its old content before it reads, so a second
 * load replaces the first. Lookups answer a missing key with a default, an empty text or null. The
 * Check methods compare the loaded tables with each other and with the content, so the tables they
 * ask for must be loaded before; they report errors and change nothing. AdvGameManager builds its
 * waves, rounds and rewards from the results.
 */
#include "game/adventure/AdvLoaders.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/ItemType.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/tables/ContentCheck.h"

using namespace MyJsonUtils;

namespace {
AdvPool ReadPool(const Json& rows) {
    AdvPool pool;
    for (const Json& row : rows.items()) pool.push_back({readString(row, "itemId"), readBool(row, "isItem"), readInt(row, "rarity")});
    return pool;
}
// Type 3 is a recipe, every other type an item. The number of pieces goes into the rarity field,
// from which GetEnemyRewards makes that many copies.
AdvPool ReadDrops(const Json& rows) {
    constexpr int recipe = 3;
    AdvPool pool;
    for (const Json& row : rows.items()) pool.push_back({readString(row, "rwdId"), readInt(row, "rwdType") != recipe, readInt(row, "num")});
    return pool;
}
void CheckPool(const ContentCheck& check, const std::string& where, const AdvPool& pool) {
    for (const AdvPoolItem& item : pool) check.Item(where, item.GetShownId());
}
// Reads the number before the underscore: "12_5" gives 12. Without an underscore the whole text is
// read.
ItemType TypeOf(const std::string& itemId) { return static_cast<ItemType>(ParseInt(itemId.substr(0, itemId.find('_')))); }
// A division rounded up: no animals need no wave, MaxInWave of them need one, and one more needs
// two.
int UpToSixth(int count) { return (count + LevelSetting::MaxInWave - 1) / LevelSetting::MaxInWave; }
}  // namespace

// --- maps ---

void LevelsDataLoader::LoadGameObjectData(const Json& data) {
    LvDataDict.Clear();
    for (const Json& row : data["level"].items())
        LvDataDict.Set(readInt(row, "id"), {readInt(row, "id"), readInt(row, "resourceId"), readInt(row, "partCount"), readString(row, "name"), readString(row, "english"),
                                            readString(row, "describe"), readBool(row, "stuffOnGround"), readBool(row, "middleView"), readBool(row, "nightMode")});
}

void LevelsDataLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, map] : LvDataDict)
        for (const char* layer : {"back", "far", "road"}) check.Picture("LevelData, " + map.name, "Advanture/" + map.english + "/" + layer);
}

// --- parts ---

int LevelSetting::CountTiny(bool gophers) const {
    int sum = 0;
    for (const auto& [id, count] : TinyEnemies)
        if ((id >= FirstGopher) == gophers) sum += count;
    return sum;
}
// Tells how many of the waves go to gophers; mice get the rest. The kind with fewer animals takes
// only what it needs, and the other spreads over what is left. With 1 mouse and 4 gophers, the
// mouse takes one wave of five and leaves four; with 3 mice and 1 gopher, the gopher gets one.
int LevelSetting::GopherWaves() const {
    const int mice = CountTiny(false), gophers = CountTiny(true);
    // As long as no kind has more than two full waves, two are enough for either. Beyond that,
    // waves are counted by need.
    const bool areMany = std::max(mice, gophers) > 2 * MaxInWave;
    const auto wavesOf = [areMany](int count) { return areMany ? UpToSixth(count) : std::min(count, 2); };
    return std::clamp(mice < gophers ? MaxRounds - wavesOf(mice) : wavesOf(gophers), 0, MaxRounds);
}

LevelSetting LevelSettingLoader::Read(const Json& row) const {
    LevelSetting setting;
    setting.name = readString(row, "name");
    setting.describe = readString(row, "describe");
    setting.CatAmount = std::clamp(readInt(row, "catamount"), 0, LevelSetting::MaxCats);
    setting.WalkCost = readInt(row, "walkCost");
    // AdvGameManager makes MaxRounds waves and reads one for each obstacle with at(), which would
    // throw for a round beyond them.
    setting.TotalRound = std::clamp(readInt(row, "TotalRound"), 0, LevelSetting::MaxRounds);
    setting.cardLimits = readInt(row, "CardLimits");
    setting.maxGoldDrop = readInt(row, "MaxGold");
    setting.maxGoldPoolRate = readInt(row, "MaxGoldRate");
    // "3_2,7_1" means two animals of id 3 and one of id 7. An entry without an underscore is
    // skipped.
    for (const std::string& entry : MyStringUtil::Split(readString(row, "TinyEnemies"), ','))
        if (const auto middle = entry.find('_'); middle != std::string::npos) setting.TinyEnemies.emplace_back(ParseInt(entry.substr(0, middle)), ParseInt(entry.substr(middle + 1)));
    for (const std::string& requirement : ReadStringList(row, "reqVal")) {
        std::string text = requirement;
        // All underscores go, so "1_2" is kept as "12".
        std::erase(text, '_');
        setting.AutoAdvReq.push_back(text);
    }
    for (std::size_t i = 0; i < setting.RoundEnemies.size(); ++i) {
        const Json& round = row["Round" + std::to_string(i + 1)];
        // A round that isn't in the row stays empty, and RoundAt puts a default one in its place.
        if (!round.isObject()) continue;
        const int id = readInt(round, "enmId");
        const auto known = EnemiesData.find(id);
        const AdvEnemy enemy = known == EnemiesData.end() ? AdvEnemy() : known->second;
        // Energy and attack of the round win over the enemy's own life and damage, which serve as
        // defaults. For an id that isn't in EnemiesData the values of an empty AdvEnemy are used.
        setting.RoundEnemies[i] = {id, readInt(round, "enmAI", 1), readInt(round, "enmEng", enemy.life), readInt(round, "enmATK", enemy.damage), readInt(round, "enmCardLimits", 3)};
    }
    setting.commonEnmDropPool = ReadDrops(row["CommonEnemyRwd"]);
    setting.bossDropPool = ReadDrops(row["BossRwd"]);
    return setting;
}
void LevelSettingLoader::LoadGameObjectData(const Json& data) {
    settings.Clear();
    EnemiesData.clear();
    // Enemies come before the settings, since Read takes their life and damage from EnemiesData.
    for (const auto& [id, row] : data["enemies"].members()) EnemiesData[ParseInt(id)] = {readString(row, "name"), readInt(row, "atk"), readInt(row, "life")};
    for (const auto& [key, row] : data.members())
        if (key != "enemies") settings.Set(key, Read(row));
}
// A missing part gives one shared default, so callers always get a valid reference. Don't keep it
// over another load, which clears the settings.
const LevelSetting& LevelSettingLoader::Get(int map, int part) const {
    static const LevelSetting none;
    const auto* found = settings.Find(std::to_string(map) + "_" + std::to_string(part));
    return found ? *found : none;
}
std::string LevelSettingLoader::GetEnemyName(int id) const {
    const auto found = EnemiesData.find(id);
    return found == EnemiesData.end() ? "" : found->second.name;
}
void LevelSettingLoader::Check(const ContentCheck& check) const {
    for (const auto& [key, setting] : settings) {
        const std::string where = "LevelSetting " + key;
        CheckPool(check, where, setting.commonEnmDropPool);
        CheckPool(check, where, setting.bossDropPool);
        const int gopherWaves = setting.GopherWaves();
        // FillTinyEnemies leaves out animals when the waves of their kind are full, so the counts
        // are measured against the same split that it uses.
        if (setting.CountTiny(true) > gopherWaves * LevelSetting::MaxInWave || setting.CountTiny(false) > (LevelSetting::MaxRounds - gopherWaves) * LevelSetting::MaxInWave)
            Log::Error(where + ": its small animals don't fit into the waves");
        // Ids below 0 aren't looked up, since CreateObs makes no enemies of them.
        for (const auto& round : setting.RoundEnemies)
            if (round && round->EId >= 0 && !EnemiesData.contains(round->EId)) Log::Error(where + ": nobody is enemy " + std::to_string(round->EId));
    }
}

// --- what lies on the road ---

void PartDataLoader::LoadGameObjectData(const Json& data) {
    parts.clear();
    for (const auto& [map, rows] : data.members())
        for (const auto& [part, row] : rows.members()) {
            // The entry is made even when the row brings no items, so Check then counts the part
            // as present.
            AdvPartData& read = parts[{ParseInt(map), ParseInt(part)}];
            read.partsItemInfo = ReadPool(row["NPool"]);
            read.partsSpecialItemInfo = ReadPool(row["SPool"]);
            for (const Json& item : row["ItactItem"].items()) read.partInteractItem.push_back({readInt(item, "itemId"), readBool(item, "isSpecial")});
        }
}
const AdvPartData& PartDataLoader::Get(int map, int part) const {
    static const AdvPartData none;
    const auto found = parts.find({map, part});
    return found == parts.end() ? none : found->second;
}
// Looks both ways: pools must belong to a part that a map has, from 1 to partCount, and each such
// part needs its pools and at least one round.
void PartDataLoader::Check(const ContentCheck& check) const {
    const auto& maps = Table<LevelsDataLoader>();
    for (const auto& [at, part] : parts) {
        const std::string where = "AdvPool " + std::to_string(at.first) + "_" + std::to_string(at.second);
        const LevelData* map = maps.LvDataDict.Find(at.first);
        if (!map || at.second < 1 || at.second > map->partCount) Log::Error(where + ": no road leads there");
        CheckPool(check, where, part.partsItemInfo);
        CheckPool(check, where, part.partsSpecialItemInfo);
    }
    const auto* settings = FindTable<LevelSettingLoader>();
    for (const auto& [id, map] : maps.LvDataDict)
        for (int part = 1; part <= map.partCount; ++part)
            if (!parts.contains({id, part}) || settings->Get(id, part).TotalRound < 1) Log::Error("LevelData, " + map.name + ": part " + std::to_string(part) + " has no road");
}

// --- treasures ---

void PoolsLoader::LoadGameObjectData(const Json& data) {
    poolsItemInfo.clear();
    recipesInfo.clear();
    SpecialItem.clear();
    // Items and recipes of a difficulty go to separate pools. Items of the Collection type are
    // also gathered in SpecialItem, over all difficulties.
    for (const auto& [difficulty, rows] : data.members())
        for (const AdvPoolItem& item : ReadPool(rows)) {
            (item.isItem ? poolsItemInfo : recipesInfo)[ParseInt(difficulty)].push_back(item);
            if (item.isItem && TypeOf(item.itemId) == ItemType::Collection) CommonUtils::TryAddListItem(SpecialItem, item.itemId);
        }
}
void PoolsLoader::Check(const ContentCheck& check) const {
    for (const auto& [difficulty, pool] : poolsItemInfo) CheckPool(check, "AdvTreasure " + std::to_string(difficulty), pool);
}

// --- fate cards ---

namespace {
// A kind may be told by its number or by its name.
ItemType ReadAwardType(const Json& row, const std::string& key) {
    const std::string text = readString(row, key);
    // An empty text is read as 0, which equals ItemType(), so an empty slot and "None" both mean
    // no award.
    return text == "None" ? ItemType() : text == "Collection" ? ItemType::Collection : static_cast<ItemType>(ParseInt(text.empty() ? "0" : text));
}
AdvEventData ReadEvent(const Json& row) {
    // These values are filled in by position, so their order must follow the fields of
    // AdvEventData.
    AdvEventData event{readInt(row, "refId"), readInt(row, "resourceId"), readInt(row, "rarity"), readInt(row, "FailCost"), readInt(row, "EngAwd"), readInt(row, "map"),
                       readString(row, "name"), readString(row, "beginDetail"), readString(row, "BEDetail"), readString(row, "NEDetail"), readString(row, "HEDetail"),
                       {readString(row, "FailCard"), readString(row, "NormalCard"), readString(row, "SuccessCard")}, {}};
    // Up to three awards are read, and slots without a type are left out. The id is put together
    // from type and number: type 4 with rewardsId 7 gives "4_7".
    for (const std::string n : {"1", "2", "3"})
        if (const ItemType type = ReadAwardType(row, "rewardsType" + n); type != ItemType())
            event.awards.push_back({type, std::to_string(static_cast<int>(type)) + "_" + readString(row, "rewardsId" + n), readInt(row, "rewardsAmount" + n)});
    return event;
}
}  // namespace

void AdvEventsLoader::LoadGameObjectData(const Json& data) {
    events.Clear();
    EventSpecialItems.clear();
    for (const auto& [id, row] : data.members()) {
        // The key is refId, not the name of the member. Of two rows with the same refId the later
        // one stays.
        const AdvEventData& event = events[readInt(row, "refId")] = ReadEvent(row);
        for (const AdvEventAward& award : event.awards)
            if (award.type == ItemType::Collection) CommonUtils::TryAddListItem(EventSpecialItems, award.id);
    }
}
// An event with map 0 can happen on every map, and rarity is its weight in the draw. The result is
// null when nothing is drawn, and callers must test for it, as CreateObs does.
const AdvEventData* AdvEventsLoader::Draw(int map) const {
    OrderedMap<int, int> weights;
    for (const auto& [id, event] : events)
        if (!event.map || event.map == map) weights.Set(id, event.rarity);
    const auto drawn = CommonUtils::GetRandomDataFromWeightList(weights);
    return drawn ? LoadEvent(*drawn) : nullptr;
}
void AdvEventsLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, event] : events) {
        // Map 0 is left out of the test because it stands for every map, not for one in the table.
        if (event.rarity < 1 || (event.map && !Table<LevelsDataLoader>().LvDataDict.Contains(event.map))) Log::Error("AdvEvent, " + event.name + ": it happens on no road");
        check.Picture("AdvEvent, " + event.name, "Advanture/event_" + std::to_string(event.resId));
        for (const AdvEventAward& award : event.awards) check.Item("AdvEvent, " + event.name, award.id);
    }
}
