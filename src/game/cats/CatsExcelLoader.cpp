/*
 * Turns the growth tables of cats into lookups by level, rarity and source, and works out how far
 * a gain of closeness carries a cat. Limits and piece counts go by rarity, which is asked of
 * CatsInfoLoader at each call, so that table has to be loaded before these questions come.
 */
#include "game/cats/CatsExcelLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/cats/CatsInfoLoader.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;

namespace {
template <class Map, class Key>
auto ValueOf(const Map& map, Key key) {
    // A missing key gives a zeroed value: a rarity without a row has maximum level 0.
    const auto* found = map.Find(key);
    return found ? *found : std::remove_cvref_t<decltype(*found)>();
}
CommonLevel RarityOf(int catId) { return Table<CatsInfoLoader>().IsCatSR(catId); }
}  // namespace

void CatsExcelLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "level").members()) ClosenessUpLvReq.Set(ParseInt(key), readInt(row, "closeness"));
    for (const auto& [key, row] : Rows(data, "levelLimits").members()) {
        const auto rarity = static_cast<CommonLevel>(ParseInt(key));
        CatLevelLimits.Set(rarity, readInt(row, "maxLevel"));
        allPieceRef.Set(rarity, {readInt(row, "pieceCount"), readInt(row, "piecesToCat"), readInt(row, "piecesToMoney")});
    }
    for (const auto& [key, row] : Rows(data, "closenessSource").members())
        CatClosenessIncreaseValue.Set(static_cast<CatClosenessSource>(ParseInt(key)), readInt(row, "closeness"));
}
int CatsExcelLoader::GetMaxLevel(CommonLevel rarity) const { return ValueOf(CatLevelLimits, rarity); }
int CatsExcelLoader::GetCatMaxLevel(int catId) const { return GetMaxLevel(RarityOf(catId)); }
GrowResult CatsExcelLoader::Grow(int catId, int level, float closeness, int gain) const {
    GrowResult result{0, level, level};
    closeness += static_cast<float>(gain);
    // Pays for level after level until points, requirements or the limit stop it. With 10 needed
    // at level 1, 20 at level 2 and a limit of 3, level 1 with 5 points and a gain of 30 ends at
    // level 3 with 5. Points left at the limit are kept.
    for (const int* need = ClosenessUpLvReq.Find(level); need && result.lvTo < GetCatMaxLevel(catId) && closeness >= static_cast<float>(*need);
         need = ClosenessUpLvReq.Find(result.lvTo)) {
        closeness -= static_cast<float>(*need);
        ++result.lvTo;
    }
    result.newCloseness = static_cast<int>(closeness);
    return result;
}
int CatsExcelLoader::GetCatPiecesDropAmount(int catId) const { return ValueOf(allPieceRef, RarityOf(catId)).dropCount; }
int CatsExcelLoader::GetAddClosenessValue(CatClosenessSource source) const { return ValueOf(CatClosenessIncreaseValue, source); }
