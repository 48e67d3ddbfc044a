// A wheel of ten rewards, and the player's own: which rewards lie on it now, and what has been taken.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/items/RewardItem.h"
#include "lib/Json.h"

enum class TurntableTileType { Small = 0, Mid = 1, Big = 2 };

struct TurntableCatSpeack {                      // what the cat beside the wheel says
    std::string word;
    float val = 0;                               // up to this value of the cat; or so many seconds before the wheel stops by itself
};

struct TurntableCheckValData {                   // how far the wheel runs on: the better the cat, the less
    float lowLimit = 200, midLimit = 400, highLimit = 850;
    float minRatio = 0.2f, maxRatio = 1, averageRatio = 0.6f;
    float Ratio(float value) const;              // of a whole turn
};

struct TurntableDailyRwd {                       // for so many rewards collected
    int index = 0, needNum = 0;
    int rwdType = 0;                             // its look: 0 or 1
    std::vector<RewardItem> rwds;
};
struct TurntableRwdData {
    int index = 0;
    std::vector<RewardItem> rewardItems;         // the first is shown
    TurntableTileType turntableTileType{};
    int specialCount = 0;
    int collectType = 0;                         // not 0: one of those that the list shows
    std::vector<RewardItem> specialItems;
    float weight = 0;
};
struct TurntableExchangeData {
    RewardItem exchangeCostItem;
    std::vector<RewardItem> exchangeRwd;
};

struct TurntableActivityData {
    explicit TurntableActivityData(const Json& row);
    int turntableActivityID = 0;
    std::vector<TurntableCatSpeack> valueLines, timeLines;  // by rising value; the earliest first
    int CheckType = 0;                           // the cat's value that counts: see CatsInfoLoader::GetAtkVal
    std::vector<TurntableDailyRwd> allDailyRwdDic;
    std::map<TurntableTileType, std::map<int, TurntableRwdData>> allTurntableRwdDataDic;
    std::vector<RewardItem> allCollectRwd;       // for the last one that was missing
    RewardItem costItem, specialCostItem;        // of one roll
    std::vector<TurntableExchangeData> allTurntableExchangeDataList;
    std::vector<TurntableTileType> tableTypeList, specialTableTypeList;  // by place on the wheel
    std::string describe_1, describe_2;
    TurntableCheckValData turntableCheckValData;
    float autoRollTime = 0;                      // then it stops by itself
    std::vector<float> starValList;              // rising

    std::string GetCatSpeakWordWithVal(int catID) const;                  // empty: it says nothing
    const TurntableCatSpeack* GetCatSpeakTimeData(std::size_t index) const;  // null: nothing more
    const TurntableRwdData* Reward(TurntableTileType size, int index) const; // null: there is none
    std::vector<const TurntableRwdData*> Collectables() const;               // the small ones first
    int Stars(float value) const;
};

struct TableTileData {                           // "12#0"
    int index = 0, count = 0;                    // of the reward, within the size of its tile
    explicit TableTileData(const std::string& text);
};
struct ActivityTurntableServerData {
    explicit ActivityTurntableServerData(const Json& record);
    int turntableActivityID = 0;
    std::vector<int> dailyRwdStateList;          // those taken today
    bool getAllCollectRwdState = false;
    std::vector<TableTileData> normalTableList, specialTableList;
    int rewardTip = 0;                           // so many rolls until one brings something new for certain

    bool CheckGetDailyRwd(int index) const;
    void ResetDailyRwdState(const Json& record);
    void Rolled(const Json& reply, bool isSpecial);
};
