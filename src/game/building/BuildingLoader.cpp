/*
 * Reads building prices, build times and rent figures from the table, and answers what a house or
 * room costs and how much rent can gather. Prices are kept by position, so the order of the rows
 * matters. GetCostOf is where both price lists meet: it picks house or room by the room's number
 * within its house.
 */
#include "game/building/BuildingLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/building/RoomsData.h"
#include "game/cats/PlayerCatsData.h"
#include "lib/Log.h"

namespace {
std::vector<CurrencyUnit> Prices(const Json& rows) {
    std::vector<CurrencyUnit> prices;
    for (const auto& [key, row] : rows.members()) prices.push_back(MyJsonUtils::readPrice(row, "priceData"));
    return prices;
}
// The second house and the second room are the first that have a price.
CurrencyUnit PriceOf(const std::vector<CurrencyUnit>& prices, int number, const char* what) {
    // Number 2 is at index 0: four prices serve the numbers 2 to 5. Any other number is logged and
    // gets the first price.
    if (number >= 2 && number - 2 < static_cast<int>(prices.size())) return prices[number - 2];
    Log::Warning(std::string(what) + " key " + std::to_string(number));
    return prices.empty() ? CurrencyUnit{} : prices.front();
}
}  // namespace

void BuildingLoader::LoadGameObjectData(const Json& data) {
    NewBuildPrice = Prices(Rows(data, "buildingPrice"));
    NewRoomPrice = Prices(Rows(data, "floorPrice"));
    // An empty price list leaves the count as it was, 5 at the start.
    if (!NewBuildPrice.empty()) MaxBuildingCount = static_cast<int>(NewBuildPrice.size());
    // Each row overwrites the one before, so the last counts.
    for (const auto& [key, row] : Rows(data, "placeReward").members()) {
        rentRefreshFreq = MyJsonUtils::readInt(row, "refreshFreq");
        rentPerUnit = MyJsonUtils::readInt(row, "rewardPerRound");
    }
    for (const auto& [key, row] : Rows(data, "rentData").members()) rentForPerCat = MyJsonUtils::readInt(row, "catRent");
    for (const auto& [key, row] : Rows(data, "useTime").members()) {
        const std::string kind = MyJsonUtils::readString(row, "refId");
        if (kind == "2") NewRoomTime = MyJsonUtils::readInt(row, "Time");
        if (kind == "3") NewBuildTime = MyJsonUtils::readInt(row, "Time");
    }
}

CurrencyUnit BuildingLoader::GetBuildingPrice(int buildingId) const { return PriceOf(NewBuildPrice, buildingId, "NewBuildingPriceError!!!!"); }
int BuildingLoader::GetNewRoomPrice(int floor) const { return PriceOf(NewRoomPrice, floor, "NewRoomPriceError!!!!").amount; }
BuildingLoader::Cost BuildingLoader::GetCostOf(const std::string& roomId) const {
    const int room = RoomsData::GetRoomNumber(roomId);
    if (room == 1) return {GetBuildingPrice(RoomsData::GetBuildingIdByRoom(roomId)).amount, NewBuildTime};
    return {GetNewRoomPrice(room), NewRoomTime};
}

int BuildingLoader::GetMaxRentOfBuildings() const {
    // Four unlocked cats at 50 each make 200.
    return Data<PlayerCatsData>().GetUnlockedCatsCount() * rentForPerCat;
}
