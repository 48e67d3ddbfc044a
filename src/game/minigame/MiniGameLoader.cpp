/*
 * Reads the settings of the small events, each from the single row "1" of its sheet, and makes
 * weighted draws from them. events_ holds only the kinds whose sheet is present, so GetMiniEvent
 * can return null and a missing kind is never drawn. GetRandomMiniGame combines these weights with
 * the player's data on what is left, while GetRandomItemEventIndex depends on the table alone.
 * Check only logs settings that can't work.
 */
#include "game/minigame/MiniGameLoader.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/RandomDraws.h"
#include "game/items/RewardItem.h"
#include "game/minigame/MiniGamePlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"

using namespace MyJsonUtils;

namespace {
struct Sheet {
    MiniGameType type;
    const char* name;
};
constexpr Sheet sheets[] = {{MiniGameType::Cloness, "ClonessEvent"}, {MiniGameType::Item, "ItemEvent"}, {MiniGameType::RPSGame, "RPSEvent"}, {MiniGameType::Memory, "MemoryEvent"}};
constexpr const char* onlyRow = "1";

BaseMiniEvent ReadEvent(const Json& row) {
    // The braces fill BaseMiniEvent by position, so the reads must keep the order of its fields. A
    // missing rate becomes 1, which leaves the amount of a present unchanged.
    BaseMiniEvent event{readInt(row, "baseWeight"), readInt(row, "iconIndex"), readInt(row, "eventCount"), readInt(row, "rwdNum"), readInt(row, "memoryCount"), readInt(row, "rate", 1), {}};
    for (const Json& present : row["rwdItem"]) event.rwdList.emplace_back(readString(present, "rwdData")).rewardItemWeight = readFloat(present, "weight");
    return event;
}
}  // namespace

void MiniGameLoader::LoadGameObjectData(const Json& data) {
    // Without this, a kind whose sheet is gone from the new data would survive a reload.
    events_.Clear();
    const Json &base = Rows(data, "BaseData")[onlyRow], &rich = Rows(data, "RichCatEvent")[onlyRow];
    base_ = {readInt(base, "eventCount"), readInt(base, "preWinCount"), readFloat(base, "eventMinTime"), readFloat(base, "eventMaxTime"),
             ReadStringList(base, "preWinRwd"), ReadStringList(base, "winRwd"), ReadStringList(base, "loseRwd"), ReadStringList(base, "drawRwd")};
    richCat_ = {readInt(rich, "count"), readLong(rich, "cd"), ReadRewardItemList(rich, "leftRwd"), ReadRewardItemList(rich, "rightRwd")};
    for (const Sheet& sheet : sheets)
        if (data[sheet.name].isObject()) events_[sheet.type] = ReadEvent(Rows(data, sheet.name)[onlyRow]);
}
void MiniGameLoader::Check(const ContentCheck&) const {
    const BaseMiniEvent* memory = GetMiniEvent(MiniGameType::Memory);
    // A missing memory sheet is accepted; only one that is there must ask for at least one thing.
    if (memory && memory->memoryCount < 1) Log::Error("MiniGame: there is nothing to remember");
    if (base_.eventMinTime <= 0 || base_.eventMaxTime < base_.eventMinTime) Log::Error("MiniGame: the ball's waits can't be");
    if (richCat_.rightRwd.empty()) Log::Error("MiniGame: the rich cat gives nothing");
}

MiniGameType MiniGameLoader::GetRandomMiniGame() const {
    const auto& mine = Data<MiniGamePlayerData>();
    OrderedMap<MiniGameType, float> weights;
    for (const auto& [type, event] : events_)
        if (mine.IsLeft(type)) weights[type] = static_cast<float>(event.baseWeight);
    // Default stands for no result, as when nothing is left, and ShowBall stops on it.
    return CommonUtils::GetRandomDataFromWeightList(weights).value_or(MiniGameType::Default);
}
int MiniGameLoader::GetRandomItemEventIndex() const {
    OrderedMap<int, float> weights;
    if (const BaseMiniEvent* presents = GetMiniEvent(MiniGameType::Item))
        for (std::size_t i = 0; i < presents->rwdList.size(); ++i) weights[static_cast<int>(i)] = presents->rwdList[i].rewardItemWeight;
    // The result is an index into the Item event's rwdList, so -1 must be tested before it is
    // used.
    return CommonUtils::GetRandomDataFromWeightList(weights).value_or(-1);
}
