// The second table of the cat house. It hands all to the first, so that there is one place to ask.
#pragma once
#include "core/GameManager.h"
#include "game/cathouse/CatHouseLoader.h"

class CatHouseKizunaLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override {
        if (auto* house = GameManager::GetLoader<CatHouseLoader>(LoaderType::CatHouse)) house->LoadKizunaInfo(data);
    }
};
