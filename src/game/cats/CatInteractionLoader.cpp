/*
 * Loads the sleep, kitchen, touch, hair and bath sections of the table and answers questions from
 * the stored rows. A request for words collects pointers to the talk lists of the matching rows
 * and makes one weighted draw over them together. Times of day are compared as minutes since
 * midnight.
 */
#include "game/cats/CatInteractionLoader.h"

#include <algorithm>
#include <numeric>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/RandomDraws.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::readInt;
using MyJsonUtils::readString;

namespace {
// "22:30" gives 22 * 60 + 30 = 1350. Text that yields fewer than two numbers makes at() throw.
int Minute(const std::string& time) {  // "22:30"
    const std::vector<int> parts = MyStringUtil::SplitString2Int(time, ':');
    return parts.at(0) * 60 + parts.at(1);
}
int MinuteNow() {
    const GameDate now = DateUtils::GetNowTimeDateTime();
    return now.hour * 60 + now.minute;
}
std::vector<TalkContent> ReadTalk(const Json& row) {
    std::vector<TalkContent> lines;
    for (const Json& line : row["talkList"]) lines.push_back({readString(line, "content"), MyJsonUtils::readFloat(line, "rate")});
    return lines;
}
// Lines from different rows compete in a single draw, so rates 1 and 3 from two rows still weigh 1
// to 3. They are keyed by address, which lets equal texts keep their own rates.
std::string Draw(const std::vector<const std::vector<TalkContent>*>& rows) {
    OrderedMap<const TalkContent*, float> lines;
    for (const auto* row : rows)
        for (const TalkContent& line : *row) lines.Set(&line, line.rate);
    const auto drawn = lines.Empty() ? std::nullopt : CommonUtils::GetRandomDataFromWeightList(lines);
    return drawn ? (*drawn)->content : "";
}
}  // namespace

void CatInteractionLoader::LoadGameObjectData(const Json& data) {
    for (const auto& [key, row] : Rows(data, "sleep").members())
        sleepContentList.push_back({Minute(readString(row, "startTime")), Minute(readString(row, "endTime")), readInt(row, "loveLevel"), ReadTalk(row)});
    for (const auto& [key, row] : Rows(data, "kitchen").members()) kitchenContentList.push_back({readInt(row, "catLevel"), ReadTalk(row)});
    // Only row "1" of the touch and hair sections counts.
    touchLimit = readInt(Rows(data, "touch")["1"], "limit");
    hairLimit = readInt(Rows(data, "hair")["1"], "limit");
    for (const auto& [key, row] : Rows(data, "bath").members())
        allBathSettingList.push_back({readString(row, "name"), readString(row, "itemIcon"), MyJsonUtils::ReadRewardItem(row, "cost"),
                                      readInt(row, "limit"), readInt(row, "closeness")});
}

int CatInteractionLoader::GetBathLimit() const {
    // Adds up the kinds of bath: limits 1 and 2 give 3, no kinds give 0.
    return std::accumulate(allBathSettingList.begin(), allBathSettingList.end(), 0, [](int sum, const BathSetting& bath) { return sum + bath.limit; });
}
bool CatInteractionLoader::CheckSleepTime() const {
    // The time is read once, when the lambda is made, so each row is held against the same minute.
    return std::any_of(sleepContentList.begin(), sleepContentList.end(), [now = MinuteNow()](const SleepSetting& sleep) { return sleep.CheckTime(now); });
}
std::string CatInteractionLoader::GetSleepContent(int catLoveLevel) const {
    std::vector<const std::vector<TalkContent>*> rows;
    // Rows for lower love levels stay in the draw: a cat at level 3 can also say what level 1
    // allows.
    for (const SleepSetting& sleep : sleepContentList)
        if (sleep.CheckTime(MinuteNow()) && catLoveLevel >= sleep.loveLevel) rows.push_back(&sleep.talkList);
    return Draw(rows);
}
std::string CatInteractionLoader::GetKitchenContent(int foodLevel) const {
    constexpr int best = 5;
    std::vector<const std::vector<TalkContent>*> rows;
    // Rows for level 5 also serve higher levels, so food level 7 takes those of 5. Below that only
    // an exact match counts.
    for (const KitchenSetting& kitchen : kitchenContentList)
        if (kitchen.foodLevel == foodLevel || (kitchen.foodLevel == best && foodLevel > best)) rows.push_back(&kitchen.contentList);
    return Draw(rows);
}
