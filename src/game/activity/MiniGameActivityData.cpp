/*
 * Reads the tiles and groups of a mini game from its row and compares them with what the player
 * has opened. BaseMiniGameActivityData is the fixed part from the table; ActivityMiniGameData
 * keeps the open tile indexes under the id of their game. The checks of the first ask the second
 * about one tile after the other, so the id and the index must match in both. IsDoneWith goes the
 * other way, from an item to the game that takes it.
 */
#include "game/activity/MiniGameActivityData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/activity/ActivityLoader.h"
#include "game/activity/ActivityPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

ActivityMiniGameTileData::ActivityMiniGameTileData(const Json& row) : index(readInt(row, "index")), rewardList(MyJsonUtils::ReadRewardItemList(row, "rewardList")) {
    const std::vector<std::string> cost = MyStringUtil::Split(readString(row, "costItem"), '#'), pos = MyStringUtil::Split(readString(row, "pos"), '#');
    // "1_5#2" means two of item "1_5". Both parts are required, as at() throws when one is
    // missing.
    costItemID = cost.at(0);
    costItemNum = ParseInt(cost.at(1));
    // An empty position leaves both at 0, and one with a single number sets just posX.
    if (!pos.empty() && !pos[0].empty()) posX = ParseInt(pos[0]);
    if (pos.size() > 1) posY = ParseInt(pos[1]);
}
ActivityMiniGameGroupData::ActivityMiniGameGroupData(const Json& row)
    : groupID(readInt(row, "GroupID")), rewardList(MyJsonUtils::ReadRewardItemList(row, "rewardList")), allTileIndexData(MyJsonUtils::ReadIntList(row, "GroupData")),
      triggerStory(readString(row, "triggerStory")) {}

BaseMiniGameActivityData::BaseMiniGameActivityData(const Json& row)
    : activityminiGameID(readInt(row, "refId")), conversionReward(MyJsonUtils::ReadRewardItemList(row, "conversionReward")), extraData(readString(row, "extraData")) {
    for (const Json& tile : row["TileData"]) {
        ActivityMiniGameTileData data(tile);
        allTileDataDic.Set(data.index, data);
    }
    for (const Json& group : row["GroupRewardData"]) {
        ActivityMiniGameGroupData data(group);
        allGroupDataDic.Set(data.groupID, data);
    }
    // An empty text makes no item, so an empty conversionCost means that the row names no price.
    if (const std::string cost = readString(row, "conversionCost"); !cost.empty()) conversionCost.emplace_back(cost);
}

std::string BaseMiniGameActivityData::GetCostItemID() const {
    // The first tile speaks for the whole game, so the tiles of one game must all cost the same
    // item. A game without tiles gives an empty ID and a warning.
    if (!allTileDataDic.Empty()) return allTileDataDic.begin()->second.costItemID;
    Log::Warning("找不到气球小游戏活动的消耗道具ID");
    return "";
}
// The pointers lead into allTileDataDic, so they hold no longer than this object and its tiles do.
std::vector<const ActivityMiniGameTileData*> BaseMiniGameActivityData::GetTileDataWithGroupID(int groupID) const {
    std::vector<const ActivityMiniGameTileData*> tiles;
    const ActivityMiniGameGroupData* group = allGroupDataDic.Find(groupID);
    // An unknown group gives an empty list without a warning. An index without a tile is logged
    // and left out, so the result can be shorter than the group's own list.
    for (const int index : group ? group->allTileIndexData : std::vector<int>()) {
        if (const ActivityMiniGameTileData* tile = allTileDataDic.Find(index)) tiles.push_back(tile);
        else Log::Warning("找不到对应组的对应格子 组ID：" + std::to_string(groupID) + " tileID:" + std::to_string(index));
    }
    return tiles;
}
// A tile may belong to several groups, and the id of each is returned.
std::vector<int> BaseMiniGameActivityData::GetTileGroupList(int tileIndex) const {
    std::vector<int> groups;
    for (const auto& [id, group] : allGroupDataDic)
        if (std::ranges::count(group.allTileIndexData, tileIndex)) groups.push_back(id);
    if (groups.empty()) Log::Warning("发现一个不属于任何一组的格子！activityminiGameID:" + std::to_string(activityminiGameID) + " tileIndex:" + std::to_string(tileIndex));
    return groups;
}

int BaseMiniGameActivityData::GetGroupOpenTileCount(int groupID) const {
    const ActivityMiniGameData& open = Data<ActivityPlayerData>().activityMiniGameData;
    // Counts entries of the group's list, so an index that stands there twice counts twice.
    // CheckGroupAllTileOpen compares with the size of the same list and stays right even then.
    return static_cast<int>(std::ranges::count_if(allGroupDataDic.At(groupID).allTileIndexData, [&](int tile) { return open.CheckOpenTileData(activityminiGameID, tile); }));
}
bool BaseMiniGameActivityData::CheckGroupAllTileOpen(int groupID) const {
    return GetGroupOpenTileCount(groupID) == static_cast<int>(allGroupDataDic.At(groupID).allTileIndexData.size());
}
// Goes by groups: a tile that is in none is not looked at, and a game without groups counts as
// open. IsDoneWith goes by tiles instead.
bool BaseMiniGameActivityData::CheckAllTileOpen() const {
    return std::ranges::all_of(allGroupDataDic, [this](const auto& group) { return CheckGroupAllTileOpen(group.first); });
}

ActivityMiniGameData::ActivityMiniGameData(const Json& list) {
    for (const Json& game : list) SetMiniGameTileData(readInt(game, "miniGameActivityID"), readString(game, "openTileDatas"));
}
// Adds to what is already open and takes nothing away. Parts that fail the integer test are
// skipped.
void ActivityMiniGameData::SetMiniGameTileData(int game, const std::string& tiles) {
    for (const std::string& tile : MyStringUtil::Split(tiles, '_'))
        if (MyStringUtil::IsStrPositiveInteger(tile)) AddOpenTileData(game, ParseInt(tile));
}
void ActivityMiniGameData::AddOpenTileData(int game, int tileIndex) {
    // Keeps each index once per game, however often the same tile is reported.
    if (!CheckOpenTileData(game, tileIndex)) allOpenTileDic[game].push_back(tileIndex);
}
bool ActivityMiniGameData::CheckOpenTileData(int game, int tileIndex) const {
    // Uses find, since asking about a game must not create an entry for it.
    const auto open = allOpenTileDic.find(game);
    return open != allOpenTileDic.end() && std::ranges::count(open->second, tileIndex) > 0;
}
bool ActivityMiniGameData::IsDoneWith(const std::string& itemID) const {
    const auto& games = Table<ActivityLoader>().allActivityMiniGameDic;
    // What is also sold on the page goes on opening tiles.
    const auto takes = [&itemID](const auto& game) { return game.second.GetCostItemID() == itemID && game.second.conversionReward.empty(); };
    // The first game that takes the item and sells no more of it decides. If there is none, the
    // answer is false, so an unknown item is not taken for finished.
    const auto game = std::ranges::find_if(games, takes);
    return game != games.end() && std::ranges::all_of(game->second.allTileDataDic, [&](const auto& tile) { return CheckOpenTileData(game->first, tile.first); });
}
