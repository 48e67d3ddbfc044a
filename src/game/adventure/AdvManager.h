// What a run is made of: the chosen part of a map, the cats that go, and what may be found on the way.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "game/adventure/AdvLoaders.h"

class AdvManager {
public:
    using Team = std::array<int, LevelSetting::MaxCats>;           // a cat for each seat, 0: nobody
    using Damage = std::array<int, 4>;                             // by plan
    enum class PoolType { NormalRecipe = 0, SpecialRecipe = 1, NormalItem = 2, SpecialItem = 3 };
    using Pool = OrderedMap<std::string, int>;                     // weights by id

    // Chosen before the scene opens.
    static inline int ChoosenMapId = 0, ChoosenPartId = 0;
    static inline Team TeamMembers{};

    void InitData();                                               // reads what is chosen
    const LevelData& CurLevel() const { return curLevel; }
    const LevelSetting& Setting() const { return *curlvSetting; }
    int CatAt(int seat) const { return TeamMembers.at(seat); }  // 0: nobody
    int SeatOf(int catId) const;                                   // -1: it stays at home
    int TotalEnergy() const { return totalEnergy; }
    const Damage& GetTeamDamage(int seat) const { return teamDamage.at(seat); }
    std::vector<AttackPlanType> GetCurrentLevelBattlePlan() const; // what the part asks for; where it asks for nothing, anything
    std::map<AttackPlanType, int> GetTeamBattlePlanValue() const;  // the team's sum for each

    const Pool& GetPool(PoolType type) const { return AllPoolItem[static_cast<std::size_t>(type)]; }
    std::string DrawFind(bool isSpecial) const;                    // an item, or a recipe; gold where there is nothing
    bool IsInteractable(int poolId) const { return interactables.contains(poolId); }
    bool IsSpecial(int poolId) const { return IsInteractable(poolId) && interactables.at(poolId); }
    std::vector<std::string> CollectItems() const;                 // collection pieces that this part can give
    static int GetARandomTreasure();                               // how good the next chest is, 1 to 6

private:
    void LoadTeam();
    void LoadPools();
    LevelData curLevel;
    const LevelSetting* curlvSetting = nullptr;
    int totalEnergy = 0;
    std::array<Damage, LevelSetting::MaxCats> teamDamage{};
    std::array<Pool, 4> AllPoolItem;
    std::map<int, bool> interactables;                             // scenery that may be touched here; true: it gives special things
};
