// The rules of building the hotel: what houses and rooms cost, how long they take, and the rent.
#pragma once
#include <string>
#include <vector>

#include "core/CurrencyUnit.h"
#include "data/GameDataManager.h"

class BuildingLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::BuildingData;
    static constexpr int MaxRoomCount = 3;      // in a house

    void LoadGameObjectData(const Json& data) override;
    CurrencyUnit GetBuildingPrice(int buildingId) const;  // the first house has none
    int GetNewRoomPrice(int floor) const;                 // in gold; the first room comes with its house
    struct Cost {
        int gold = 0, seconds = 0;
    };
    Cost GetCostOf(const std::string& roomId) const;      // of the house, when it is its first room
    int GetMaxRentOfBuildings() const;          // more does not gather, however long the player stays away

    int MaxBuildingCount = 5;
    int NewRoomTime = 0, NewBuildTime = 0;      // seconds
    int rentRefreshFreq = 0, rentPerUnit = 0;   // every so many seconds so much gold
    int rentForPerCat = 0;                      // the most for each cat

private:
    std::vector<CurrencyUnit> NewBuildPrice, NewRoomPrice;
};
