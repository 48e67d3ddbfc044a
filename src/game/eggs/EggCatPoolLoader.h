// Who can hatch from each kind of egg, and what it costs to wait less.
#pragma once
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/menus/LotteryPrice.h"
#include "lib/OrderedMap.h"

struct EggSpeedUpSetting {
    std::string priceId;
    int pamount = 0, timeUnit = 0;                 // for each started stretch of so many seconds
    LotteryPrice GetSpeedUpPriceFor(int seconds) const;
};

class EggCatPoolLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::EggCatPool;
    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    std::vector<int> GetEggSpawnResult(const std::string& eggId) const;  // empty for an unknown egg
    const EggSpeedUpSetting& SpeedUp() const { return speedUp_; }

private:
    OrderedMap<std::string, std::vector<int>> catPool;
    EggSpeedUpSetting speedUp_;
};
