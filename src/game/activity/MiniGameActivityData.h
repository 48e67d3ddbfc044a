// A game of tiles that are opened for items: balloons, doll cards, scratch fields. Groups of tiles bring more when all of theirs are open.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Json.h"
#include "lib/OrderedMap.h"

struct ActivityMiniGameTileData {
    explicit ActivityMiniGameTileData(const Json& row);
    int index = 0;
    std::string costItemID;
    int costItemNum = 0;
    std::vector<RewardItem> rewardList;
    int posX = 0, posY = 0;                      // on a board
};
struct ActivityMiniGameGroupData {
    explicit ActivityMiniGameGroupData(const Json& row);
    int groupID = 0;
    std::vector<RewardItem> rewardList;
    std::vector<int> allTileIndexData;
    std::string triggerStory;                    // an act that begins then
};

struct BaseMiniGameActivityData {
    explicit BaseMiniGameActivityData(const Json& row);
    int activityminiGameID = 0;
    OrderedMap<int, ActivityMiniGameTileData> allTileDataDic;
    OrderedMap<int, ActivityMiniGameGroupData> allGroupDataDic;
    std::vector<RewardItem> conversionReward;    // more of the items, for this
    std::vector<RewardItem> conversionCost;      // one, or none
    std::string extraData;

    std::string GetCostItemID() const;           // of all tiles
    std::vector<const ActivityMiniGameTileData*> GetTileDataWithGroupID(int groupID) const;
    std::vector<int> GetTileGroupList(int tileIndex) const;

    // As the player has it.
    int GetGroupOpenTileCount(int groupID) const;
    bool CheckGroupAllTileOpen(int groupID) const;
    bool CheckAllTileOpen() const;
};

struct ActivityMiniGameData {                    // the player's open tiles, by game
    std::map<int, std::vector<int>> allOpenTileDic;
    ActivityMiniGameData() = default;
    explicit ActivityMiniGameData(const Json& list);
    void SetMiniGameTileData(int game, const std::string& tiles);  // "3_7_12": these, too
    void AddOpenTileData(int game, int tileIndex);
    bool CheckOpenTileData(int game, int tileIndex) const;
    bool IsDoneWith(const std::string& itemID) const;  // all that it opens is open
};
