// The cats that grow fat of good meals.
#pragma once
#include <algorithm>
#include <vector>

#include "data/GameDataManager.h"
#include "game/tables/ContentCheck.h"

class FatCatLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::Fat;
    static constexpr int EatToFat = 3;             // good meals
    std::vector<int> FatCat;

    void LoadGameObjectData(const Json& data) override {
        constexpr int OpenCatThisTime = 10;        // later cats have no fat figure yet
        for (const Json& cat : data["1"]["fatCatList"])
            if (cat.i32() <= OpenCatThisTime) FatCat.push_back(cat.i32());
    }
    void Check(const ContentCheck& check) const override {
        for (const int cat : FatCat) check.Cat("Fat", cat);
    }
    bool CanGetFat(int catId) const { return std::find(FatCat.begin(), FatCat.end(), catId) != FatCat.end(); }
};
