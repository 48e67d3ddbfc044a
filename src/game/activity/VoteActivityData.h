// Two cats, and whom the players like better: what a vote costs and brings, the shop and the stories beside it, and how it stands.
#pragma once
#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "game/activity/ActivityRows.h"
#include "lib/OrderedMap.h"
#include "ui/popups/CommonTipMenu.h"

enum class VoteSide { Left = 1, Right = 2 };

struct VoteCharacter {                           // a side, and one of the two items that count for it
    explicit VoteCharacter(const Json& row);
    int extraIndex = 0;                          // of the item: 1 or 2
    std::string costItemID;
    int costItemNum = 0, index = 0;
    int addPopularityValue = 0;                  // votes for each item
    std::string refID;                           // "2_1": the right side, the first item
    int catID = 0;
    std::vector<RewardItem> rwdList;             // for each item
};
struct VoteConversion : BaseActivityProcessData {
    explicit VoteConversion(const Json& row);
    int conversionID = 0;
};
struct VoteStory {
    explicit VoteStory(const Json& row);
    std::string index, refID, storyKey;          // the last is an act of the story
    std::int64_t storyStartTime = 0;
    bool CheckStoryOpen() const;
};

struct VoteActivityData {
    explicit VoteActivityData(const Json& row);
    int voteActivityID = 0;
    OrderedMap<std::string, VoteCharacter> allCharacterDic;  // by refID
    OrderedMap<int, VoteConversion> allConversionDic;        // by conversionID
    std::vector<VoteStory> allStoryList;                     // the earliest first
    std::int64_t voteEndTime = 0;
    std::vector<RewardItem> dailyRwdItemList;
    int dailyRwdNum = 0;
    std::string linkURL;
    CommonTip leftTip, rightTip;

    bool CheckVoteOpen() const;
    std::string GetCostItemID() const { return allCharacterDic.Empty() ? "" : allCharacterDic.begin()->second.costItemID; }
    std::string GetConversionItemID() const { return allConversionDic.Empty() ? "" : allConversionDic.begin()->second.costItemID; }
    const VoteCharacter* GetExtraIndexItem(int extraIndex) const;  // null: there is none
    std::string GetExtraIndexItemID(int extraIndex) const;
    int GetCatID(VoteSide side) const;                             // 0: nobody
};

struct VoteActivityCharacterData {               // "1#250#3"
    int index = 0, curCount = 0, playerCount = 0;  // all votes for it; the player's own among them
    VoteActivityCharacterData() = default;
    explicit VoteActivityCharacterData(const std::string& text);
};
struct VoteRankPlayerData {
    int rank = 0;
    std::int64_t playerID = 0;
    std::string hotelName;
    int hotelLevel = 0;
    std::string playerName, avatarIndex, frameIndex, titleIndex;
    int voteCount = 0;
    explicit VoteRankPlayerData(const std::string& text);
};
struct VoteRankData {
    int index = 0;
    std::vector<VoteRankPlayerData> allPlayerDataDic;  // the first ones first
    int playerRank = 0;                          // 0: none
};

struct ActivityVoteServerData {
    explicit ActivityVoteServerData(const Json& record);
    int voteActivityID = 0;
    std::map<VoteSide, VoteActivityCharacterData> allCharacterDic;  // always both
    std::map<int, int> allRwdStateDic;           // how often each exchange was made
    std::map<VoteSide, VoteRankData> allRankDataDic;  // both, once they have been asked for
    int getDailyRwdState = -1;                   // 0: today's gift waits

    void ResetCharacter(const Json& list);
    void ResetRwdState(const Json& list);
    void SetRankData(const Json& list);
    int GetActivityBuyNum(int conversionID) const;
    int Votes(VoteSide side) const { return allCharacterDic.at(side).curCount; }
};
