// The second table of the cat house. It hands all to the first, so that there is one place to ask.
#pragma once
#include "core/GameManager.h"
#include "game/cathouse/CatHouseLoader.h"

class CatHouseKizunaLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::CatHouseKizuna;
    void LoadGameObjectData(const Json& data) override {
        if (auto* house = FindTable<CatHouseLoader>()) house->LoadKizunaInfo(data);
    }
};
