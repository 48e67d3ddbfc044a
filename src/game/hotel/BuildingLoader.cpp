/*
 * Reads the rent figures from the game tables and derives the rent ceiling from the number of
 * unlocked cats; until the tables are loaded that ceiling is zero.
 */
#include "game/hotel/BuildingLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/cats/PlayerCatsData.h"

void BuildingLoader::LoadGameObjectData(const Json& data) {
    // Each row writes the same fields, so the last one counts.
    for (const auto& [key, row] : Rows(data, "placeReward").members()) {
        rentRefreshFreq = MyJsonUtils::readInt(row, "refreshFreq");
        rentPerUnit = MyJsonUtils::readInt(row, "rewardPerRound");
    }
    for (const auto& [key, row] : Rows(data, "rentData").members()) rentForPerCat = MyJsonUtils::readInt(row, "catRent");
}

int BuildingLoader::GetMaxRentOfBuildings() const {
    return GameManager::GetPlayerData<PlayerCatsData>(PlayerDataKind::Cats)->GetUnlockedCatsCount() * rentForPerCat;
}
