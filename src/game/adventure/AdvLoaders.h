// The tables of the adventure run: its maps, what one meets in each part of them, what lies on the road and in the chests, the fate
// cards, and who the enemies are.
#pragma once
#include <array>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/TextTools.h"
#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

enum class ItemType : int;

struct LevelData {                       // a map
    int id = 0, resourceId = 0, partCount = 0;
    std::string name, english, describe;  // `english`: the folder of its scenery
    bool stuffOnGround = false, haveMiddleView = false, nightMode = false;
};
class LevelsDataLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::LevelData;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    OrderedMap<int, LevelData> LvDataDict;
};

struct AdvPoolItem {                     // what is found. `itemId` is an item, or the number of a recipe
    std::string itemId;
    bool isItem = true;
    int rarity = 0;                      // its weight; how many there are, where all are given
    bool operator==(const AdvPoolItem&) const = default;
    std::string GetShownId() const { return isItem ? itemId : "8_" + itemId; }  // a recipe is known by its dish
    static AdvPoolItem Find(const std::string& id) { return {id, id.find('_') != std::string::npos, 1}; }
};
using AdvPool = std::vector<AdvPoolItem>;

struct RoundEnemyRef {                   // whom the cats meet; ids below 0 are no enemies
    static constexpr int Event = -1, Treasure = -2;
    int EId = Treasure, AI = 1, Eng = 0, ATK = 0, CardLimits = 0;
};
struct AdvEnemy {
    std::string name;
    int damage = 0, life = 0;            // where a round says nothing else
};
struct LevelSetting {                    // a part of a map
    static constexpr int MaxRounds = 5, MaxCats = 3, FirstGopher = 5, MaxInWave = 6;
    std::string name, describe;
    int CatAmount = 0, WalkCost = 0, TotalRound = 0, cardLimits = 0, maxGoldDrop = 0, maxGoldPoolRate = 0;
    std::vector<std::pair<int, int>> TinyEnemies;                  // id, count
    std::vector<std::string> AutoAdvReq;                           // "A10": attacked with value A
    std::array<std::optional<RoundEnemyRef>, MaxRounds> RoundEnemies;
    AdvPool commonEnmDropPool, bossDropPool;

    int CountTiny(bool gophers) const;   // small animals: from FirstGopher on they are gophers, below it mice
    int GopherWaves() const;             // of MaxRounds; the others are of mice
};
class LevelSettingLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::LevelSetting;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const LevelSetting& Get(int map, int part) const;              // an empty one when there is none
    std::string GetEnemyName(int id) const;

private:
    LevelSetting Read(const Json& row) const;
    OrderedMap<std::string, LevelSetting> settings;                // "1_2"
    std::map<int, AdvEnemy> EnemiesData;
};

struct Iteractable_Item {                // a kind of scenery that may be touched in a part
    int id = 0;
    bool isSpecial = false;              // it gives from the special pool
};
struct AdvPartData {
    AdvPool partsItemInfo, partsSpecialItemInfo;
    std::vector<Iteractable_Item> partInteractItem;
};
class PartDataLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::AdvPool;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const AdvPartData& Get(int map, int part) const;

private:
    std::map<std::pair<int, int>, AdvPartData> parts;
};

class PoolsLoader : public CommonLoader {  // the treasure chests
public:
    static constexpr LoaderType kind = LoaderType::AdvTreasure;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::map<int, AdvPool> poolsItemInfo, recipesInfo;             // by difficulty, 1 to 6
    std::vector<std::string> SpecialItem;                          // collection pieces in any of them, each once
};

struct AdvEventAward {
    ItemType type{};
    std::string id;
    int amount = 0;
};
struct AdvEventData {                    // a fate card's story
    int refId = 0, resId = 0, rarity = 0, failCost = 0, EngAwd = 0, map = 0;  // it happens on that map alone; 0: anywhere
    std::string name, beginDetail, BE, NE, HE;                     // the endings: bad, normal, happy
    std::array<std::string, 3> Card;                               // their names, in this order
    std::vector<AdvEventAward> awards;
};
class AdvEventsLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::AdvEvent;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    const AdvEventData* LoadEvent(int id) const { return events.Find(id); }
    const AdvEventData* Draw(int map) const;                       // by rarity; null: there are none
    std::vector<std::string> EventSpecialItems;                    // collection pieces that they give

private:
    OrderedMap<int, AdvEventData> events;
};
