/*
 * Reads the tables of the cat trips and does the sums that decide how likely a trip is to succeed.
 * GetTotleValue adds up what the cats bring in the city's attack type, GetAtkReq says what the
 * city asks, and GetSuccessRate sets one against the other by the steps. The steps are walked from
 * first to last, so their ratios have to rise in that order.
 */
#include "game/autoadv/AutoAdvLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "game/building/HotelLevelLoader.h"
#include "game/building/HotelLevelPlayerData.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/dailyevent/DailyEventPlayerData.h"
#include "game/items/RewardItem.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

namespace {
AutoAdvCityRef ReadCity(const Json& row) {
    AutoAdvCityRef city{readString(row, "refId"), readString(row, "name"), readString(row, "resId"), readInt(row, "atkType"), {}};
    for (const auto& [key, reward] : row["rwdPool"].members()) city.rwdPool.push_back({readString(reward, "itemId"), readInt(reward, "baseNum"), readInt(reward, "exMaxNum"), readInt(reward, "weight")});
    return city;
}
AutoAdvExchangeActivityRef ReadExchange(const Json& row) {
    AutoAdvExchangeActivityRef exchange{readString(row, "refId"), readString(row, "describe"), readDateTime(row, "start"), readDateTime(row, "end"), {}};
    // Offers are filed under their own refId, not the key in the source; of two with the same
    // refId the later one stays.
    for (const auto& [key, offer] : row["xRwdData"].members())
        exchange.xRwdData[readString(offer, "refId")] = {readString(offer, "refId"), readString(offer, "describe"), readInt(offer, "buyNum"), readInt(offer, "showIndex"), ReadRewardItemList(offer, "cost"), ReadRewardItemList(offer, "rewardList")};
    return exchange;
}
}  // namespace

void AutoAdvLoader::LoadGameObjectData(const Json& data) {
    cities.Clear();
    steps.clear();
    exchanges.Clear();
    for (const auto& [key, row] : Rows(data, "city").members()) cities[readString(row, "refId")] = ReadCity(row);
    for (const auto& [key, row] : Rows(data, "rewardCalculate").members()) steps[readInt(row, "refId")] = {readInt(row, "atkValueRatio"), readInt(row, "successRate")};
    for (const auto& [key, row] : Rows(data, "xActivity").members()) exchanges[readString(row, "refId")] = ReadExchange(row);
    const auto& teams = Rows(data, "team").members();
    // Without a team row the rule keeps the values it had, unlike the other tables, which were
    // emptied above. Of several rows only the first counts.
    if (teams.empty()) return;
    const Json& row = teams.front().value;
    // The time is kept as sixty times the table's number, 5400 for 90, so users of the rule must
    // not convert it again.
    team = {readString(row, "refId"), readInt(row, "catNum"), readLong(row, "time") * 60, ReadRewardItemList(row, "cost")};
}
void AutoAdvLoader::Check(const ContentCheck& check) const {
    for (const auto& [id, city] : cities) {
        for (const RewardItem_AutoAdv& reward : city.rwdPool) check.Item("AutoAdv, " + city.name, reward.itemId);
        check.Picture("AutoAdv, " + city.name, "AutoAdv/city_" + id);
    }
    // GetSuccessRate can give no more than the last step it reaches, so without a 100 at the end
    // no team, however strong, would be certain.
    if (steps.empty() || steps.rbegin()->second.successRate < 100) Log::Error("AutoAdv: no team can be sure of a great success");
}

int AutoAdvLoader::GetCityAtkType(const std::string& cityId) const {
    constexpr int energy = 4;
    const AutoAdvCityRef* city = cities.Find(cityId);
    // An unknown city counts as an energy city, and GetAtkReq then takes the energy branch for it
    // too.
    return city ? city->atkType : energy;
}
std::string AutoAdvLoader::ExchangeAt(std::int64_t moment) const {
    // Both the start and the end moment belong to the period. Where periods overlap, the first in
    // the table's order wins.
    for (const auto& [id, exchange] : exchanges)
        if (moment >= exchange.start && moment <= exchange.end) return id;
    return "";
}

int AutoAdvLoader::GetTotleValue(const std::vector<int>& cats, const std::string& cityId) const {
    int sum = 0;
    for (const int cat : cats) sum += Table<CatsInfoLoader>().GetAtkEngVal(cat, GetCityAtkType(cityId));
    return sum;
}
int AutoAdvLoader::GetAtkReq(const std::string& cityId) const {
    constexpr int energy = 4;
    const int hotelLevel = Data<HotelLevelPlayerData>().currentLevel;
    // What one cat must bring: by hotel level for an energy city, by today's value for the others.
    // It is multiplied by the full team size, not by the cats chosen, so a team with an empty
    // place faces the same demand.
    const int each = GetCityAtkType(cityId) == energy ? Table<HotelLevelLoader>().GetRule(hotelLevel).customTip.skillReq
                                                      : Data<DailyEventPlayerData>().today.selectAtkVal;
    return each * team.catNum;
}
int AutoAdvLoader::GetsuccessAtkReq(const std::string& cityId) const {
    // The smallest value that reaches the first sure step, rounded up. With 150 required and a
    // ratio of 115 it is 17349 / 100 = 173; a value of 172 would give 17200 against 17250 and miss
    // the step. If no step is sure, the plain requirement is returned.
    for (const auto& [id, step] : steps)
        if (step.successRate >= 100) return (GetAtkReq(cityId) * step.atkValueRatio + 99) / 100;
    return GetAtkReq(cityId);
}
int AutoAdvLoader::GetSuccessRate(int value, int required) const {
    if (value <= 0) return 0;
    int rate = 0;
    // Keeps the rate of the last step reached. With steps of 50, 100 and 120 percent giving 40, 80
    // and 100, a value of 110 against 100 required passes the first two and stops at the third, so
    // the answer is 80. Below the first step it stays 0.
    for (const auto& [id, step] : steps) {
        // Multiplying across avoids the rounding of a division, and 64 bits keep the products from
        // overflowing. With nothing required no step stops the loop, so any positive value gets
        // the last rate.
        if (required > 0 && static_cast<std::int64_t>(value) * 100 < static_cast<std::int64_t>(step.atkValueRatio) * required) break;
        rate = step.successRate;
    }
    return rate;
}
