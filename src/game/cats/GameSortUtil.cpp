/*
 * Puts lists of cats, furniture and dishes in order, in place. Most cat orders only supply a
 * number for each cat and leave the work to SortCats, which settles ties the same way for them
 * all. Grouping is different: it keeps the order it finds within a group, so a list can be sorted
 * first and grouped afterwards. Furniture and dishes look up their keys in the item catalogue.
 */
#include "game/cats/GameSortUtil.h"

#include <algorithm>
#include <map>
#include <tuple>

#include "core/GameManager.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/cats/PlayerCatsData.h"
#include "game/items/AdvBonusLoader.h"

namespace {
// Reversing negates the value alone, so ties still go to the rarer cat and then to the lower id.
// With stars 3, 3 and 5 reversed, the values are -3, -3 and -5: the 5 leads, and rarity decides
// between the others.
template <class Value>
void SortCats(std::vector<int>& cats, bool isReverse, Value valueOf) {
    struct Place {
        int value, rarity, catId;
    };
    // The values are worked out once for each cat, before sorting, so the lookups in valueOf don't
    // run again in every comparison.
    std::vector<Place> places;
    for (const int catId : cats) places.push_back({isReverse ? -valueOf(catId) : valueOf(catId), -static_cast<int>(Table<CatsInfoLoader>().IsCatSR(catId)), catId});
    std::sort(places.begin(), places.end(),
              [](const Place& a, const Place& b) { return std::tie(a.value, a.rarity, a.catId) < std::tie(b.value, b.rarity, b.catId); });
    std::transform(places.begin(), places.end(), cats.begin(), [](const Place& place) { return place.catId; });
}
}  // namespace

void GameSortUtil::SortCatByRarity(std::vector<int>& cats, bool isReverse) {
    SortCats(cats, isReverse, [](int catId) { return static_cast<int>(Table<CatsInfoLoader>().IsCatSR(catId)); });
}
// A cat the player doesn't have is sorted by the level of the default record that GetCatTempData
// returns for it.
void GameSortUtil::SortCatByCLevel(std::vector<int>& cats, bool isReverse) {
    SortCats(cats, isReverse, [](int catId) { return Data<PlayerCatsData>().GetCatTempData(catId).closenessLv; });
}
void GameSortUtil::SortCatByStar(std::vector<int>& cats, bool isReverse) {
    SortCats(cats, isReverse, [](int catId) { return Data<PlayerCatsData>().GetCatTempData(catId).catStar; });
}
void GameSortUtil::SortCatByAEValue(std::vector<int>& cats, int idx_AEValue, bool isReverse) {
    SortCats(cats, isReverse, [=](int catId) { return Table<CatsInfoLoader>().GetAtkEngVal(catId, idx_AEValue); });
}
// An empty request leaves the list as it was, without even the order by rarity.
void GameSortUtil::SortCatByBalanceValue(std::vector<int>& cats, const std::string& reqAEValue, bool isReverse) {
    if (!reqAEValue.empty()) SortCats(cats, isReverse, [&](int catId) { return Table<CatsInfoLoader>().GetBalanceOfAutoReqValueForCat(reqAEValue, catId); });
}
void GameSortUtil::SortCatByInteract(std::vector<int>& cats, bool isReverse) {
    // Touching weighs more than brushing: both give 3, touched only 2, brushed only 1, neither 0.
    SortCats(cats, isReverse, [](int catId) { return 2 * Data<PlayerCatsData>().CheckCatTouch(catId) + Data<PlayerCatsData>().CheckCatHair(catId); });
}
void GameSortUtil::SortCatByExtroversionValue(std::vector<int>& cats, bool isReverse) {
    SortCats(cats, isReverse, [](int catId) {
        // The base info is checked before the character is asked for. A cat without either, or
        // with no rates, counts as 0.
        const auto* character = Table<CatsInfoLoader>().CheckCatBaseInfo(catId) ? Table<CatsInfoLoader>().GetCatCharacter(catId) : nullptr;
        return character && !character->refrehRate.empty() ? character->refrehRate.front() : 0;
    });
}
void GameSortUtil::SortCatByGroup(std::vector<int>& cats, const std::function<int(int catId)>& groupOf) {
    // The map brings the groups into ascending order, and push_back keeps the order within each.
    std::map<int, std::vector<int>> groups;
    for (const int catId : cats) groups[groupOf(catId)].push_back(catId);
    cats.clear();
    for (const auto& [group, members] : groups) cats.insert(cats.end(), members.begin(), members.end());
}
void GameSortUtil::SortFurnitureByPrice(std::vector<std::string>& furniture, bool isReverse) {
    const auto& catalogue = Table<AdvBonusLoader>();
    const auto key = [&](const std::string& itemID) {
        const FurnitureItem* piece = catalogue.getFurnitureInfoByRefId(itemID);
        const int kind = piece ? static_cast<int>(piece->price.type) : 0;
        // Only the kind is reversed; the amount rises either way. The id comes last so that pieces
        // of equal price have a fixed order. A piece the catalogue doesn't know counts as kind 0
        // and amount 0.
        return std::tuple(isReverse ? -kind : kind, piece ? piece->price.amount : 0, itemID);
    };
    std::sort(furniture.begin(), furniture.end(), [&](const std::string& a, const std::string& b) { return key(a) < key(b); });
}
void GameSortUtil::SortRcpByLevelAndType(std::vector<int>& dishes, bool isReverse) {
    const auto& catalogue = Table<AdvBonusLoader>();
    const auto key = [&](int id) {
        // Dishes come as bare numbers, while the catalogue knows them with a prefix: 12 is looked
        // up as "8_12". One that isn't found has level 0.
        const FoodProductItem* dish = catalogue.getFoodProductInfoByRefId("8_" + std::to_string(id));
        const int level = dish ? static_cast<int>(dish->level) : 0;
        return std::tuple(isReverse ? -level : level, dish ? dish->fpType : FPType(), id);
    };
    std::sort(dishes.begin(), dishes.end(), [&](int a, int b) { return key(a) < key(b); });
}
