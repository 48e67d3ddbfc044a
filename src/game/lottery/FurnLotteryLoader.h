// The furniture lottery: prices, which pieces are rare, and the periods of its activities.
#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "data/GameDataManager.h"
#include "game/items/Item.h"
#include "game/items/menus/LotteryPrice.h"
#include "lib/OrderedMap.h"

enum class FurnLevel { R = 1, SR, SSR };

struct FurnLevelCommonSetting {                    // a level is made of parts of the room
    std::vector<DecoratePart> furnPart;
    int rarity = 0;
};

struct LotteryActivityPeriod {
    enum class Kind { None = 0, Weekday = 1, Date = 2, DateRecycle = 3 };
    Kind kind = Kind::None;
    std::string startTime, endTime;                // "5_0": a weekday; "2027#1#10_0": a day
    LotteryActivityPeriod() = default;
    explicit LotteryActivityPeriod(const Json& row);
    int GetRestTime() const;                       // whole days
};

struct FurnLotteryActivity {
    std::string _refId, _name, _resId;
    std::map<FurnLevel, int> levelRarity;          // shares, by level
    std::map<std::string, int> itemRarity;         // or by piece
    LotteryActivityPeriod _furnLotteryActivityPeriod;
    explicit FurnLotteryActivity(const Json& row);
};

class FurnLotteryLoader : public CommonLoader {
public:
    static constexpr LoaderType kind = LoaderType::FurnLottery;
    LotteryPrice TicketPrice, DiscountPrice, NormalPrice;  // of one draw
    OrderedMap<std::string, FurnLotteryActivity> FurnLotActivityData;
    std::string RulesIntroduce;                    // rich text

    void LoadGameObjectData(const Json& data) override;
    void Check(const ContentCheck& check) const override;
    // Of each of so many draws: the cheaper price comes first, then tickets, then gold. Who can't pay the cheaper one may still use tickets.
    const LotteryPrice& PriceOf(int draws, bool isCheaper, const std::function<std::int64_t(const std::string&)>& owned) const;
    FurnLevel LevelOf(const std::string& itemId) const;
    bool IsFurnitureSR(const std::string& itemId) const { return LevelOf(itemId) == FurnLevel::SR; }
    bool IsFurnitureSSR(const std::string& itemId) const { return LevelOf(itemId) == FurnLevel::SSR; }
    static std::vector<std::string> GetPool();     // everything that can come

private:
    std::map<FurnLevel, FurnLevelCommonSetting> FurnLevelInfo;
};
