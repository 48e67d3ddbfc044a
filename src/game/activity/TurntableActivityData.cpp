/*
 * Holds a turntable as its row describes it and, apart from that, what the server says of the
 * player's part in it. The constructor of TurntableActivityData sorts the lines and daily rewards
 * and files the prizes by table size and index, and the lookups below it build on that order.
 * ActivityTurntableServerData is filled from a whole record first and is then brought up to date
 * by the reply to each roll. The pointers that the lookups return lead into the table data, so
 * they must not outlive it.
 */
#include "game/activity/TurntableActivityData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/cats/CatsInfoLoader.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readFloat;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
RewardItem Ticket(const Json& row, const char* key) { return RewardItem("1#" + readString(row, key)); }  // "1_16#1": always an item
std::vector<TurntableTileType> Sizes(const Json& row, const char* key) {
    std::vector<TurntableTileType> sizes;
    for (const int size : MyJsonUtils::ReadIntList(row, key)) sizes.push_back(static_cast<TurntableTileType>(size));
    return sizes;
}
TurntableRwdData ReadReward(const Json& row) {
    // The braces fill the struct by position, so this order must follow that of its fields.
    return {readInt(row, "index"), MyJsonUtils::ReadRewardItemList(row, "item"), MyJsonUtils::ReadEnum<TurntableTileType>(row, "rwdType"), readInt(row, "specialCount"),
            readInt(row, "collectItems"), RewardItemConfig::GetRwdList(row["specialItem"]), readFloat(row, "weight")};
}
}  // namespace

// Falls in two straight pieces from maxRatio through averageRatio to minRatio. With limits 10, 20
// and 40 and ratios 3, 2 and 1, a value of 15 gives 2.5 and one of 30 gives 1.5. The limits have
// to rise; two equal ones do not divide by zero, as the earlier test already takes that value.
float TurntableCheckValData::Ratio(float value) const {
    const auto between = [value](float from, float to, float ratioFrom, float ratioTo) { return ratioTo + (ratioFrom - ratioTo) * (to - value) / (to - from); };
    if (value <= lowLimit) return maxRatio;
    if (value <= midLimit) return between(lowLimit, midLimit, maxRatio, averageRatio);
    return value <= highLimit ? between(midLimit, highLimit, averageRatio, minRatio) : minRatio;
}

TurntableActivityData::TurntableActivityData(const Json& row)
    : turntableActivityID(readInt(row, "refId")), CheckType(readInt(row, "CheckType")), costItem(Ticket(row, "costItem")), specialCostItem(Ticket(row, "specialCostItem")),
      tableTypeList(Sizes(row, "tableType")), specialTableTypeList(Sizes(row, "specialTableType")), describe_1(readString(row, "Describe_1")),
      describe_2(readString(row, "Describe_2")), autoRollTime(readFloat(row, "autoRollTime")) {
    constexpr int byValue = 0, byTime = 1;
    for (const Json& line : row["CatSpeak"]) {
        const Json& trigger = line["triggerData"];
        const TurntableCatSpeack speech{readString(line, "word"), readFloat(trigger, "data")};
        // A line with any other trigger type ends up in neither list.
        if (readInt(trigger, "triggerType") == byTime) timeLines.push_back(speech);
        if (readInt(trigger, "triggerType") == byValue) valueLines.push_back(speech);
    }
    // Rising, because GetCatSpeakWordWithVal takes the first line that is not below the cat's
    // value.
    std::ranges::sort(valueLines, {}, &TurntableCatSpeack::val);
    // Falling, so index 0 of GetCatSpeakTimeData is the line with the greatest time.
    std::ranges::sort(timeLines, std::greater(), &TurntableCatSpeack::val);
    const Json& check = row["checkVal"];
    for (const auto& [key, field] : {std::pair("lowLimit", &TurntableCheckValData::lowLimit), std::pair("midLimit", &TurntableCheckValData::midLimit),
                                     std::pair("highLimit", &TurntableCheckValData::highLimit), std::pair("minRatio", &TurntableCheckValData::minRatio),
                                     std::pair("maxRatio", &TurntableCheckValData::maxRatio), std::pair("averageRatio", &TurntableCheckValData::averageRatio)})
        if (check.has(key)) turntableCheckValData.*field = readFloat(check, key);
    for (const Json& star : row["starValList"]) starValList.push_back(static_cast<float>(star.f64()));
    for (const Json& reward : row["DailyRwdData"])
        allDailyRwdDic.push_back({readInt(reward, "index"), readInt(reward, "needNum"), readInt(reward, "rwdType"), MyJsonUtils::ReadRewardItemList(reward, "rwdList")});
    std::ranges::sort(allDailyRwdDic, {}, &TurntableDailyRwd::index);
    for (const Json& reward : row["RwdDatas"]) {
        TurntableRwdData data = ReadReward(reward);
        // Indexes need to differ within one size only; a second reward with the same size and
        // index replaces the first.
        allTurntableRwdDataDic[data.turntableTileType].insert_or_assign(data.index, std::move(data));
    }
    // Ticket puts "1#" before whatever it reads, so an empty text has to be caught before it.
    if (!readString(row, "allCollectRwd").empty()) allCollectRwd = {Ticket(row, "allCollectRwd")};
    // Here costItem goes to RewardItem as it stands, without the "1#" that Ticket adds, so the row
    // has to give the full form.
    for (const Json& offer : row["exchangeCostDatas"])
        allTurntableExchangeDataList.push_back({RewardItem(readString(offer, "costItem")), MyJsonUtils::ReadRewardItemList(offer, "rwd")});
}

std::string TurntableActivityData::GetCatSpeakWordWithVal(int catID) const {
    constexpr int strength = 1, present = -1;
    const float value = Table<CatsInfoLoader>().GetAtkVal(catID, strength, present);
    // With lines at 100 and 200, a value of 150 gets the word of 200. A value above the last line
    // gets an empty word.
    const auto line = std::ranges::find_if(valueLines, [value](const TurntableCatSpeack& speech) { return speech.val >= value; });
    return line == valueLines.end() ? "" : line->word;
}
// Null past the end, so a caller can count up until the lines run out.
const TurntableCatSpeack* TurntableActivityData::GetCatSpeakTimeData(std::size_t index) const { return index < timeLines.size() ? &timeLines[index] : nullptr; }
// Null if the size has no rewards or the index is not among them; looking does not add an entry.
const TurntableRwdData* TurntableActivityData::Reward(TurntableTileType size, int index) const {
    const auto rewards = allTurntableRwdDataDic.find(size);
    if (rewards == allTurntableRwdDataDic.end()) return nullptr;
    const auto found = rewards->second.find(index);
    return found == rewards->second.end() ? nullptr : &found->second;
}
std::vector<const TurntableRwdData*> TurntableActivityData::Collectables() const {
    std::vector<const TurntableRwdData*> all;
    for (const auto& [size, rewards] : allTurntableRwdDataDic)
        for (const auto& [index, reward] : rewards)
            if (reward.collectType != 0) all.push_back(&reward);
    return all;
}
int TurntableActivityData::Stars(float value) const {
    // Counts the limits up to the first one that the value misses, so starValList must rise in the
    // table, as it is not sorted on reading. With 10, 20 and 30, a value of 20 gives 2 stars; at
    // 30 or more it gives all 3.
    const auto missed = std::ranges::find_if(starValList, [value](float star) { return value < star; });
    return static_cast<int>(missed - starValList.begin());
}

// --- the player's ---

TableTileData::TableTileData(const std::string& text) {
    // "3#2" is index 3 with a count of 2; if either part is missing, at() throws.
    const std::vector<std::string> parts = MyStringUtil::Split(text, '#');
    index = ParseInt(parts.at(0));
    count = ParseInt(parts.at(1));
}

namespace {
void ReadTiles(std::vector<TableTileData>& tiles, const Json& list, const char* missing) {
    // Cleared before the test, so a reply without the list leaves no old tiles behind.
    tiles.clear();
    if (!list.isArray()) return Log::Warning(missing);
    for (const Json& tile : list) tiles.emplace_back(tile.str());
}
}  // namespace

ActivityTurntableServerData::ActivityTurntableServerData(const Json& record) : turntableActivityID(readInt(record, "turntableActivityID")) {
    ResetDailyRwdState(record);
    // The record has the same keys as the reply to a roll, so Rolled reads both tables from it,
    // one call for each.
    Rolled(record, false);
    Rolled(record, true);
}
bool ActivityTurntableServerData::CheckGetDailyRwd(int index) const { return std::ranges::count(dailyRwdStateList, index) > 0; }
void ActivityTurntableServerData::ResetDailyRwdState(const Json& record) { dailyRwdStateList = MyJsonUtils::ReadIntList(record, "dailyRwdState"); }
// Replaces the tiles of the table that was rolled and leaves the other as it was. The two values
// at the end are shared by both tables and are read from every reply.
void ActivityTurntableServerData::Rolled(const Json& reply, bool isSpecial) {
    if (isSpecial) ReadTiles(specialTableList, reply["specialTableDatas"], "该转盘活动缺少大奖转盘数据！");
    else ReadTiles(normalTableList, reply["tableDatas"], "该转盘活动缺少普通转盘数据！");
    getAllCollectRwdState = readInt(reply, "getAllCollectRwd") == 1;
    rewardTip = readInt(reply, "rewardLeftCount");
}
