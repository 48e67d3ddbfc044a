/*
 * Loads the cats of each egg and the price of waiting less, and hands both out by value or
 * reference. Check looks at the pools from both sides: each pool must belong to a known item and
 * name cats that can be met, and each egg of the item table must have a pool that isn't empty.
 */
#include "game/eggs/EggCatPoolLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/tables/ContentCheck.h"
#include "game/items/AdvBonusLoader.h"
#include "lib/Log.h"

void EggCatPoolLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [egg, row] : Rows(data, "catPool").members()) catPool.Set(std::string(egg), MyJsonUtils::SpecialLoadCatsPool(row["catPool"]));
    // There is one setting for all eggs, so with several rows the last one stands.
    for (const auto& [key, row] : Rows(data, "speedUpSetting").members())
        speedUp_ = {MyJsonUtils::readString(row["price"], "itemId"), MyJsonUtils::readInt(row["price"], "amount"), MyJsonUtils::readInt(row, "unit")};
}

void EggCatPoolLoader::Check(const ContentCheck& check) const {
    for (const auto& [egg, cats] : catPool) {
        check.Item("EggCatPool, " + egg, egg);
        for (const int cat : cats) check.CatToMeet("EggCatPool, " + egg, cat);
    }
    for (const std::string& egg : Table<AdvBonusLoader>().GetAllEgg())
        if (GetEggSpawnResult(egg).empty()) Log::Error("EggCatPool: nobody hatches from " + egg);
}

std::vector<int> EggCatPoolLoader::GetEggSpawnResult(const std::string& eggId) const {
    const auto* cats = catPool.Find(eggId);
    return cats ? *cats : std::vector<int>();
}

LotteryPrice EggSpeedUpSetting::GetSpeedUpPriceFor(int seconds) const {
    // Rounds up to whole units: with a unit of 600 and an amount of 2, 600 seconds cost 2 and 601
    // cost 4. No time left costs 0, and the check of the unit also keeps the division from
    // dividing by zero.
    return {priceId, seconds < 1 || timeUnit < 1 ? 0 : pamount * ((seconds + timeUnit - 1) / timeUnit)};
}
