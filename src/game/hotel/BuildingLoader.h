// The rules of building the hotel. So far: the rent.
#pragma once
#include "data/GameDataManager.h"

class BuildingLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override;
    int GetMaxRentOfBuildings() const;          // more does not gather, however long the player stays away
    int rentRefreshFreq = 0, rentPerUnit = 0;   // every so many seconds so much gold

private:
    int rentForPerCat = 0;
};
