/*
 * Takes the hotel's name from the snapshot and derives how long rent can gather.
 */
#include "game/hotel/RoomsData.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/hotel/BuildingLoader.h"

void RoomsData::ToRead(const Json& snapshot) { HotelName = CommonUtils::readString(snapshot["buildPlayerData"], "hotelName"); }

int RoomsData::GetMaxRentTime() const {
    const auto& table = *GameManager::GetLoader<BuildingLoader>(LoaderType::BuildingData);
    // A zero rentPerUnit yields 0 instead of dividing by zero.
    return table.rentPerUnit == 0 ? 0 : table.GetMaxRentOfBuildings() / table.rentPerUnit * table.rentRefreshFreq;
}
