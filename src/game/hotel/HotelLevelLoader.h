// What the hotel gains with its levels. So far: how the functions that a level unlocks are shown.
#pragma once
#include <string>

#include "data/GameDataManager.h"
#include "lib/OrderedMap.h"

enum class HotelLvUpFuncUnlockType {
    FarmMenu = 1, Collection, Egg, Shop, DailyReward, DailyEvent, DecoHotel, ProductCfg, RankingList, Kitchen
};
struct HotelLvUpFuncUnlock {
    HotelLvUpFuncUnlockType type{};
    int option = 0;
};

struct HotelFuncUnlockDesc {
    int resId = 0;               // of its picture
    std::string desc;
};

class HotelLevelLoader : public CommonLoader {
public:
    void LoadGameObjectData(const Json& data) override;
    int GetResIdByFuncId(HotelLvUpFuncUnlockType type) const { return Describe(type).resId; }
    const std::string& GetDescByFuncId(HotelLvUpFuncUnlockType type) const { return Describe(type).desc; }

private:
    const HotelFuncUnlockDesc& Describe(HotelLvUpFuncUnlockType type) const;  // empty, and a warning, when the table lacks it
    OrderedMap<int, HotelFuncUnlockDesc> funcDescribe;
};
