/*
 * Turns the chosen map, part and team into the numbers a run draws on: damage by seat and plan,
 * summed energy and four weighted pools of finds. InitData comes first, because Setting()
 * dereferences a pointer that is null until then. Its own order matters too: the part's setting
 * limits the team, the team decides which skills are loaded, and those skills weight the pools.
 */
#include "game/adventure/AdvManager.h"

#include <algorithm>

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/ItemType.h"
#include "core/RandomDraws.h"
#include "game/adventure/SkillManager.h"
#include "game/cats/CatClosenessManager.h"

namespace {
AttackPlanType PlanOf(const std::string& requirement) { return MyStringUtil::GetAttackPlanByString(requirement.substr(0, 1)); }
// The underscore ends the number, so a type whose number merely starts with the same digits does
// not match.
bool IsCollection(const std::string& itemId) { return itemId.starts_with(std::to_string(static_cast<int>(ItemType::Collection)) + "_"); }
}  // namespace

void AdvManager::InitData() {
    const auto& maps = Table<LevelsDataLoader>().LvDataDict;
    curLevel = maps.Contains(ChoosenMapId) ? maps.At(ChoosenMapId) : LevelData();
    curlvSetting = &Table<LevelSettingLoader>().Get(ChoosenMapId, ChoosenPartId);
    LoadTeam();
    LoadPools();
}

void AdvManager::LoadTeam() {
    // Empties surplus seats in the static team itself, so this outlasts the run: with CatAmount 2,
    // {1, 2, 3} stays {1, 2, 0}. It precedes the skills, or a cat left at home would be passed to
    // them too.
    for (std::size_t seat = static_cast<std::size_t>(Setting().CatAmount); seat < TeamMembers.size(); ++seat) TeamMembers[seat] = 0;
    SkillManager::GetInstance().LoadAllValidSkillData(SkillLimit::OnlyAdventure, {TeamMembers.begin(), TeamMembers.end()});
    teamDamage = {};
    totalEnergy = 0;
    for (std::size_t seat = 0; seat < TeamMembers.size(); ++seat) {
        const int cat = TeamMembers[seat];
        if (!cat) continue;
        for (int plan = 0; plan < 4; ++plan) teamDamage[seat][plan] = CatClosenessManager::GetAtkVal(cat, plan, -1);
        totalEnergy += CatClosenessManager::GetEngVal(cat, -1);
    }
}

int AdvManager::SeatOf(int catId) const {
    const auto found = std::ranges::find(TeamMembers, catId);
    // 0 marks an empty seat and would be found as one, so it is refused: in {4, 0, 0} SeatOf(0) is
    // -1, not 1.
    return catId && found != TeamMembers.end() ? static_cast<int>(found - TeamMembers.begin()) : -1;
}

std::vector<AttackPlanType> AdvManager::GetCurrentLevelBattlePlan() const {
    std::vector<AttackPlanType> plans;
    for (const std::string& requirement : Setting().AutoAdvReq)
        if (const AttackPlanType plan = PlanOf(requirement); plan != AttackPlanType::ENG) plans.push_back(plan);
    // A part that asks only for energy ends up here as well, with all four plans.
    return plans.empty() ? std::vector{AttackPlanType::A, AttackPlanType::B, AttackPlanType::C, AttackPlanType::D} : plans;
}
std::map<AttackPlanType, int> AdvManager::GetTeamBattlePlanValue() const {
    std::map<AttackPlanType, int> values;
    for (const AttackPlanType plan : GetCurrentLevelBattlePlan()) {
        // Starting from 0 keeps a plan that is listed twice from counting twice.
        values[plan] = 0;
        for (const Damage& damage : teamDamage) values[plan] += damage[static_cast<std::size_t>(plan)];
    }
    return values;
}

void AdvManager::LoadPools() {
    using enum PoolType;
    AllPoolItem = {};
    interactables.clear();
    const SkillManager& skills = SkillManager::GetInstance();
    // A skill's number is a percentage: 25 gives 1.25, and anything below 0 counts as 0.
    const auto factor = [&skills](SkillType kind) { return 1 + std::max(0.0f, skills.GetNumber(SkillActiveType::LoadingPools, kind)) / 100; };
    const float recipes = factor(SkillType::AddAdvRcpReward), collections = factor(SkillType::AddAdvCollectReward);
    const AdvPartData& part = Table<PartDataLoader>().Get(ChoosenMapId, ChoosenPartId);
    const auto add = [this](PoolType type, const AdvPoolItem& item, float times) {
        Pool& pool = AllPoolItem[static_cast<std::size_t>(type)];
        // The first entry for an id wins. The product is cut to a whole number: a weight of 3
        // times 1.25 stays 3.
        if (!pool.Contains(item.itemId)) pool.Set(item.itemId, static_cast<int>(static_cast<float>(item.rarity) * times));
    };
    for (const AdvPoolItem& item : part.partsItemInfo) {
        // Whole entries are compared, so an item listed as special with another rarity still
        // enters the normal pool too.
        if (!item.isItem) add(NormalRecipe, item, recipes);
        else if (std::ranges::find(part.partsSpecialItemInfo, item) == part.partsSpecialItemInfo.end()) add(NormalItem, item, 1);
    }
    for (const AdvPoolItem& item : part.partsSpecialItemInfo) add(item.isItem ? SpecialItem : SpecialRecipe, item, !item.isItem ? recipes : IsCollection(item.itemId) ? collections : 1);
    for (const Iteractable_Item& item : part.partInteractItem) interactables[item.id] = item.isSpecial;
}

std::string AdvManager::DrawFind(bool isSpecial) const {
    Pool all = GetPool(isSpecial ? PoolType::SpecialItem : PoolType::NormalItem);
    for (const auto& [recipe, weight] : GetPool(isSpecial ? PoolType::SpecialRecipe : PoolType::NormalRecipe)) all.Set(recipe, weight);
    return CommonUtils::GetRandomDataFromWeightList(all).value_or(Const::GoldId);
}

std::vector<std::string> AdvManager::CollectItems() const {
    std::vector<std::string> pieces;
    for (const PoolType type : {PoolType::NormalItem, PoolType::SpecialItem})
        for (const auto& [id, weight] : GetPool(type))
            if (IsCollection(id)) CommonUtils::TryAddListItem(pieces, id);
    for (const std::string& id : Table<PoolsLoader>().SpecialItem) CommonUtils::TryAddListItem(pieces, id);
    return pieces;
}

int AdvManager::GetARandomTreasure() {
    constexpr std::array thresholds{30, 10, 5, 3, 1};              // in a hundred, or better
    const int drawn = Random::Range(0, 100);
    // Each threshold above the draw adds a step: 4 is below 30, 10 and 5 and gives 4, 0 gives 6,
    // 30 gives 1.
    return 1 + static_cast<int>(std::ranges::count_if(thresholds, [drawn](int threshold) { return drawn < threshold; }));
}
