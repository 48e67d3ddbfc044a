/*
 * Turns the rows and records of a vote between two sides into typed data and answers small
 * questions about it. VoteActivityData is built once from its row and holds items, exchanges and
 * stories; ActivityVoteServerData is built from a record and can be refilled in pieces. Many
 * values arrive as one text joined with '#', and are split and read by place. Each refill clears
 * its own map first, so nothing old survives a new list.
 */
#include "game/activity/VoteActivityData.h"

#include <algorithm>
#include <cstdlib>

#include "core/DateUtils.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/items/RewardItem.h"

using MyJsonUtils::ParseInt;
using MyJsonUtils::readInt;
using MyJsonUtils::readString;

// Index 2 with extraIndex 1 gives the refID "2_1". Members are initialised in the order of their
// declaration, so both numbers must stay declared ahead of refID in the header.
VoteCharacter::VoteCharacter(const Json& row)
    : extraIndex(readInt(row, "extraIndex")), index(readInt(row, "index")), addPopularityValue(readInt(row, "addPopularityValue")),
      refID(std::to_string(index) + "_" + std::to_string(extraIndex)), catID(readInt(row, "catID")), rwdList(MyJsonUtils::ReadRewardItemList(row, "rewardList")) {
    // The item and its amount share one text, split at '#'. Both parts must be there: at() throws
    // when one is missing.
    const std::vector<std::string> cost = MyStringUtil::Split(readString(row, "costItem"), '#');
    costItemID = cost.at(0);
    costItemNum = ParseInt(cost.at(1));
}
VoteConversion::VoteConversion(const Json& row) : BaseActivityProcessData(row), conversionID(readInt(row, "conversionID")) {}
VoteStory::VoteStory(const Json& row)
    : index(readString(row, "index")), refID(readString(row, "refId")), storyKey(readString(row, "storyKey")), storyStartTime(ActivityTime::Read(row, "storyStartTime")) {}
// The second of the start already counts as open.
bool VoteStory::CheckStoryOpen() const { return DateUtils::GetNowTimeUnix() >= storyStartTime; }

VoteActivityData::VoteActivityData(const Json& row)
    : voteActivityID(readInt(row, "refId")), voteEndTime(ActivityTime::Read(row, "VoteEndTime")), dailyRwdItemList(MyJsonUtils::ReadRewardItemList(row, "DailyRwdData")),
      dailyRwdNum(readInt(row, "DailyRwdNum")), linkURL(readString(row, "link")), leftTip(row["leftTip"]), rightTip(row["rightTip"]) {
    for (const Json& option : row["Character"]) {
        // A copy is stored under its own refID, so GetCatID can later find a side by building the
        // same key.
        VoteCharacter character(option);
        allCharacterDic.Set(character.refID, character);
    }
    for (const Json& offer : row["Conversion"]) {
        VoteConversion conversion(offer);
        allConversionDic.Set(conversion.conversionID, conversion);
    }
    for (const Json& story : row["Story"]) allStoryList.emplace_back(story);
    // Rows may come in any order. Stories with the same start time may end up in either order, as
    // this sort is not stable.
    std::ranges::sort(allStoryList, {}, &VoteStory::storyStartTime);
}
// The second of the end is already too late, unlike a story's start, which is included.
bool VoteActivityData::CheckVoteOpen() const { return DateUtils::GetNowTimeUnix() < voteEndTime; }
const VoteCharacter* VoteActivityData::GetExtraIndexItem(int extraIndex) const {
    // Goes by the item's number alone, not by the side, so the first match in the dictionary's
    // order wins. The pointer leads into the dictionary and is good while that entry stays.
    for (const auto& [refID, character] : allCharacterDic)
        if (character.extraIndex == extraIndex) return &character;
    return nullptr;
}
std::string VoteActivityData::GetExtraIndexItemID(int extraIndex) const {
    const VoteCharacter* item = GetExtraIndexItem(extraIndex);
    return item ? item->costItemID : "";
}
int VoteActivityData::GetCatID(VoteSide side) const {
    // Looks at the side's first item only: Left asks for "1_1", Right for "2_1".
    const VoteCharacter* character = allCharacterDic.Find(std::to_string(static_cast<int>(side)) + "_1");
    return character ? character->catID : 0;
}

// --- how it stands ---

VoteActivityCharacterData::VoteActivityCharacterData(const std::string& text) {
    // "1#250#3" gives index 1, curCount 250 and playerCount 3. A text with fewer than three parts
    // throws.
    const std::vector<int> fields = MyStringUtil::SplitString2Int(text, '#');
    index = fields.at(0);
    curCount = fields.at(1);
    playerCount = fields.at(2);
}
VoteRankPlayerData::VoteRankPlayerData(const std::string& text) {
    const std::vector<std::string> fields = MyStringUtil::Split(text, '#');
    // Nine parts are needed, or at() throws. A part that is no number does not throw: atoi makes
    // it 0.
    rank = std::atoi(fields.at(0).c_str());
    // Read with 64 bits, as the field is wider than an int.
    playerID = std::atoll(fields.at(1).c_str());
    hotelName = fields.at(2);
    hotelLevel = std::atoi(fields.at(3).c_str());
    playerName = fields.at(4);
    avatarIndex = fields.at(5);
    frameIndex = fields.at(6);
    titleIndex = fields.at(7);
    voteCount = std::atoi(fields.at(8).c_str());
}

// A record without this entry gives -1, which stays distinct from 0, the state of a gift that
// waits.
ActivityVoteServerData::ActivityVoteServerData(const Json& record) : voteActivityID(readInt(record, "voteActivityID")), getDailyRwdState(readInt(record, "getDailyRwd", -1)) {
    ResetCharacter(record["characterList"]);
    ResetRwdState(record["rwdState"]);
}
void ActivityVoteServerData::ResetCharacter(const Json& list) {
    allCharacterDic.clear();
    MyJsonUtils::EachRecord(list, [this](const Json& text) {
        const VoteActivityCharacterData character(text.str());
        allCharacterDic[static_cast<VoteSide>(character.index)] = character;
    });
    // operator[] adds a side that the list left out, with zero votes. Votes() relies on this,
    // since its at() would throw for a missing side.
    for (const VoteSide side : {VoteSide::Left, VoteSide::Right}) allCharacterDic[side].index = static_cast<int>(side);
}
void ActivityVoteServerData::ResetRwdState(const Json& list) {
    allRwdStateDic.clear();
    MyJsonUtils::EachRecord(list, [this](const Json& text) {
        const std::vector<int> fields = MyStringUtil::SplitString2Int(text.str(), '#');
        // Here the first number is the exchange and the second its count: "4#2" means exchange 4
        // was made twice. If one exchange comes twice, the later text wins.
        allRwdStateDic[fields.at(0)] = fields.at(1);
    });
}
void ActivityVoteServerData::SetRankData(const Json& list) {
    allRankDataDic.clear();
    for (const Json& side : list) {
        // Starts from an empty ranking, so a side that is listed twice keeps the last list and
        // does not join both.
        VoteRankData& ranks = allRankDataDic[static_cast<VoteSide>(readInt(side, "index"))] = {};
        MyJsonUtils::EachRecord(side["rankDataList"], [&ranks](const Json& text) { ranks.allPlayerDataDic.emplace_back(text.str()); });
        ranks.playerRank = readInt(side, "playerRank");
    }
    // The loop above leaves index at 0, so it is written here, and a side without a ranking gets
    // an empty one.
    for (const VoteSide side : {VoteSide::Left, VoteSide::Right}) allRankDataDic[side].index = static_cast<int>(side);
}
int ActivityVoteServerData::GetActivityBuyNum(int conversionID) const {
    // An exchange that was not made yet has no entry, and counts as 0.
    const auto found = allRwdStateDic.find(conversionID);
    return found == allRwdStateDic.end() ? 0 : found->second;
}
