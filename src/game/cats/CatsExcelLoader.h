// What cats ask of a player in numbers. So far: the points of each level of closeness.
#pragma once
#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

class CatsExcelLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override;
    OrderedMap<int, int> ClosenessUpLvReq;  // by level: the points that pass it; the top level has none
};
