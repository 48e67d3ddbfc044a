/*
 * Turns the JSON of the cat house table into typed rows and answers lookups of foods, moods and
 * sleep. LoadGameObjectData takes the sections in turn, with readers for single rows in the
 * unnamed namespace and ReadMoods and ReadFood for those that need more than one row. Nothing is
 * cleared first and the lists only grow, so it should run once, before the first lookup. The feed
 * lists point into id2FoodInfoDic, which must not change afterwards. Mood and sleep lookups fall
 * back on an outer band or the first row when nothing fits.
 */
#include "game/cathouse/CatHouseLoader.h"

#include <algorithm>
#include <cmath>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyMath.h"
#include "core/MyStringUtil.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::readFloat;
using MyJsonUtils::readInt;
using MyJsonUtils::ReadIntList;
using MyJsonUtils::ReadRewardItemList;
using MyJsonUtils::readString;
using MyJsonUtils::ReadStringList;

namespace {
std::int64_t Span(const Json& row, const std::string& key) { return DayTimeConfig::GetTimeSpan(readString(row, key)); }

CatHouseLoader::BuffInfo ReadBuff(const Json& row) {
    CatHouseLoader::BuffInfo buff;
    buff.id = readInt(row, "id");
    buff.duration = Span(row, "during");
    buff.showable = readInt(row, "showable") == 1;
    buff.moodPerHour = readFloat(row, "mood");
    // Derived here so that both rates agree: 1.8 an hour is 0.0005 a second.
    buff.moodPerSec = buff.moodPerHour / 3600;
    buff.name = readString(row, "name");
    buff.info = readString(row, "info");
    buff.infoComment = readString(row, "infoComment");
    buff.infoEnd = readString(row, "infoEnd");
    buff.ani = readString(row, "action");
    buff.iconId = readInt(row, "iconId");
    buff.iconBgColor = CommonUtils::HexRGB2Color(readString(row, "iconBgColor"), 1);
    return buff;
}

CatHouseLoader::StateValueInfo ReadStock(const Json& row) {
    CatHouseLoader::StateValueInfo stock;
    stock.actionType = MyJsonUtils::ReadEnum<CHactionType>(row, "id");
    stock.InvMax = ReadIntList(row, "invMax");
    stock.UsePerHour = readInt(row, "useFreq");
    stock.UsePerSec = stock.UsePerHour / 3600.0;
    // The seconds in which 80 are used up, rounded up: at 10 an hour 28800, at 7 an hour 41143.
    // With no use the division is left out and the value stays 0.
    if (stock.UsePerHour > 0) stock.AutoTriSecs = static_cast<int>(std::ceil(80 * 3600.0 / stock.UsePerHour));
    return stock;
}

CatHouseLoader::KizunaLvInfo ReadBond(const Json& row) {
    // Filled by position, so the order must be that of the fields in KizunaLvInfo. The counts at
    // the end are all int, and the compiler would not notice two that changed places.
    return {readInt(row, "lv"), readInt(row, "loveLvReq"), static_cast<float>(readInt(row, "moodReq")), readString(row, "name"),
            ReadRewardItemList(row, "exMatReq"), readInt(row, "eatReq"), readInt(row, "drinkReq"), readInt(row, "shitReq"), readInt(row, "ansReq"),
            readInt(row, "tripReq"), readInt(row, "playReq"), readInt(row, "brushReq"), readInt(row, "secretReq")};
}

CatHouseLoader::FoodInfo ReadAFood(const Json& row) {
    CatHouseLoader::FoodInfo food;
    food.id = readString(row, "id");
    // "1_0" is split into bowl 1 and food 0. The text itself stays the key, and GetFood builds the
    // same form again.
    const std::vector<int> id = MyStringUtil::SplitString2Int(food.id, '_');
    food.interactType = static_cast<CHactionType>(id.at(0));
    food.foodId = id.at(1);
    food.resId = readInt(row, "resId");
    food.name = readString(row, "name");
    food.desc = readString(row, "desc");
    food.type = MyJsonUtils::ReadEnum<CHtaste>(row, "type");
    // Only the first entry of the cost is used; a food without one costs 0.
    if (const auto cost = ReadRewardItemList(row, "cost"); !cost.empty()) {
        food.costType = CatDecoItem::GetCurrencyType(cost[0].rewardItemID);
        food.cost = cost[0].rewardItemNum;
    }
    const Json& mood = row["mood"];                  // [3, "20_5"]: 3, and 5 more in 20 of 100 meals
    food.moodFeed = mood.empty() ? 0 : MyJsonUtils::ParseInt(MyJsonUtils::TextOf(mood[0]));
    // The extra is optional. Without it rate and mood stay 0.
    if (mood.size() > 1) {
        const std::vector<int> extra = MyStringUtil::SplitString2Int(mood[1].str(), '_');
        food.moodFeedEx_rate = extra.at(0);
        food.moodFeedEx_mood = extra.at(1);
    }
    food.moodFeed_taste = readInt(row, "moodTaste");
    food.amountAdd = readInt(row, "contain");
    return food;
}

CatHouseLoader::SpEventRwd ReadAchievement(const Json& row) {
    CatHouseLoader::SpEventRwd event;
    event.id = readString(row, "id");
    // "12_2_30" gives cat 12, type 2 and the value 30; at throws if a part is missing.
    const std::vector<int> id = MyStringUtil::SplitString2Int(event.id, '_');
    event.catId = id.at(0);
    event.reqType = static_cast<CatHouseLoader::SpEventRwd::ReqType>(id.at(1));
    event.reqValue = id.at(2);
    event.startTime = DateUtils::GetTimeStampFromString(readString(row, "startTime"));
    event.rwd = ReadRewardItemList(row, "rwd");
    event.rank = readInt(row, "rank");
    event.infoStr = readString(row, "info");
    return event;
}
}  // namespace

// The rows are stored under their own numbers, not under the JSON keys. "Trip" is the one section
// that goes by the key, to leave out row "0".
void CatHouseLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "Trip").members())
        if (key != "0") scheduleList.push_back({readInt(row, "id"), Span(row, "costTime")});
    for (const auto& [key, row] : Rows(data, "StateValueInfo").members()) {
        const StateValueInfo stock = ReadStock(row);
        StateValueInfoDic.Set(stock.actionType, stock);
    }
    for (const auto& [key, row] : Rows(data, "BuffInfo").members()) {
        const BuffInfo buff = ReadBuff(row);
        BuffInfoDic.Set(static_cast<CHbuff>(buff.id), buff);
    }
    for (const auto& [key, row] : Rows(data, "Kizuna").members()) {
        const KizunaLvInfo bond = ReadBond(row);
        // The highest level is gathered along the way, so the rows may come in any order.
        kizunaLvMax = std::max(kizunaLvMax, bond.lv);
        KizunaInfoDic[bond.lv] = bond;
    }
    for (const auto& [key, row] : Rows(data, "Build").members()) {  // row 0 says how many there can be
        if (const int lv = readInt(row, "lv"))
            BuildInfoDic[lv] = {lv, Span(row, "costTime"), ReadRewardItemList(row, "matReq"), ReadRewardItemList(row, "accReq")};
        else buildMax = readInt(row, "costTime");
    }
    ReadMoods(data);
    ReadFood(data);
    for (const auto& [key, row] : Rows(data, "StoryGift").members()) id2StoryReqDic[readInt(row, "id")] = ReadRewardItemList(row, "cost");
    // The order of these rows matters: the first one that fits is used, and the first of all
    // stands in when none fits.
    for (const auto& [key, row] : Rows(data, "Sleep").members())
        SleepInfoList.push_back({MyJsonUtils::ReadEnum<SleepStates>(row, "id"), readString(row, "desc"), Span(row, "start"), Span(row, "end")});
    for (const auto& [key, row] : Rows(data, "SpEventRwd").members()) spEventRwdList.push_back(ReadAchievement(row));
}

void CatHouseLoader::ReadMoods(const Json& data) {
    // Both start from the middle, so minMood must reach below 50 and maxMood above it. With bands
    // 0-30, 30-60 and 60-100 the first becomes minMood, while maxMood goes to the second and then
    // to the third.
    float lowest = 50, highest = 50;
    for (const auto& [key, row] : Rows(data, "MoodInfo").members()) {
        const std::vector<int> range = ReadIntList(row, "range");
        const MoodInfo band{readString(row, "name"), {static_cast<float>(range.at(0)), static_cast<float>(range.at(1))}, readInt(row, "bgId"),
                            readInt(row, "iconId"), ReadStringList(row, "ani_idle"), readString(row, "ani_walk")};
        if (band.range.x < lowest) {
            lowest = band.range.x;
            minMood = band.name;
        }
        if (band.range.y > highest) {
            highest = band.range.y;
            maxMood = band.name;
        }
        MoodInfoDic.Set(band.name, band);
    }
}

void CatHouseLoader::ReadFood(const Json& data) {
    for (const auto& [key, row] : Rows(data, "FoodInfo").members()) {
        const FoodInfo food = ReadAFood(row);
        id2FoodInfoDic.Set(food.id, food);
    }
    // Pointers are taken only after the last row is in, since adding more could move the rows that
    // they lead to.
    for (const auto& [id, food] : id2FoodInfoDic) feedLists[food.interactType].push_back(&food);
    // The dictionary follows the table, so each bowl's list is put in order of foodId here.
    for (auto& [kind, list] : feedLists)
        std::sort(list.begin(), list.end(), [](const FoodInfo* a, const FoodInfo* b) { return a->foodId < b->foodId; });
}

const std::vector<const CatHouseLoader::FoodInfo*>& CatHouseLoader::GetFeedList(CHactionType type) const {
    // A reference is returned, so a bowl without food needs an empty list that outlives the call.
    static const std::vector<const FoodInfo*> none;
    const auto found = feedLists.find(type);
    return found == feedLists.end() ? none : found->second;
}
const CatHouseLoader::FoodInfo* CatHouseLoader::GetFood(CHactionType type, int foodId) const {
    // The key is built as text, so the table has to write its ids plainly: "1_0" is found, "1_00"
    // would not be.
    return id2FoodInfoDic.Find(std::to_string(static_cast<int>(type)) + "_" + std::to_string(foodId));
}

// A band includes its lower end and not its upper one, so 30 belongs to 30-60. A mood of 100 is
// then outside 60-100 and gets maxMood by the last line, as -1 gets minMood. A gap between bands
// is settled the same way, by the side of 50.
const CatHouseLoader::MoodInfo* CatHouseLoader::GetMoodInfo(double mood) const {
    for (const auto& [name, band] : MoodInfoDic)
        if (band.range.x <= mood && mood < band.range.y) return &band;
    return MoodInfoDic.Find(mood > 50 ? maxMood : minMood);
}

const CatHouseLoader::SleepInfo* CatHouseLoader::GetSleepInfo(SleepStates state) const {
    const auto row = std::find_if(SleepInfoList.begin(), SleepInfoList.end(), [&](const SleepInfo& info) { return info.state == state; });
    // A state without a row gets the first row, so null is left for an empty table alone.
    return row != SleepInfoList.end() ? &*row : SleepInfoList.empty() ? nullptr : &SleepInfoList.front();
}
// Where spans overlap, the earlier row wins. A time that no row covers has the state of the first
// row, and an empty table means awake.
SleepStates CatHouseLoader::GetSleepState(std::int64_t unix) const {
    const auto row = std::find_if(SleepInfoList.begin(), SleepInfoList.end(), [&](const SleepInfo& info) { return info.IsInStateAt(unix); });
    return row != SleepInfoList.end() ? row->state : SleepInfoList.empty() ? SleepStates::清醒 : SleepInfoList.front().state;
}
bool CatHouseLoader::SleepInfo::IsInState(std::int64_t timeOfDay) const {
    // Lets callers pass a time that ran past midnight: 90000 becomes 3600. One day is taken off,
    // so the value must stay below two days.
    if (timeOfDay >= DateUtils::Day) timeOfDay -= DateUtils::Day;
    // A start later than the end means a span over midnight. From 79200 to 25200, both 82800 and
    // 3600 are inside and 43200 is not. The end itself is outside, and equal start and end cover
    // nothing.
    return start > end ? timeOfDay >= start || timeOfDay < end : start <= timeOfDay && timeOfDay < end;
}
// Takes off the midnight of that same day, so what reaches IsInState is the time since then.
bool CatHouseLoader::SleepInfo::IsInStateAt(std::int64_t unix) const { return IsInState(unix - DateUtils::GetDayStart(unix)); }

