/*
 * Keeps the player's standing in the level, line and special line activities. Each request goes
 * through Ask. The reply to ReqGetNowActivityData rebuilds all three maps, while the replies to
 * the others change one number of one record through Set. The numbers are the server's; none is
 * counted up here. Changed is raised by the full reload alone, so callers of the other requests
 * learn of the result through success.
 */
#include "game/activity/ActivityExtendPlayerData.h"

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/SceneManager.h"
#include "game/activity/ActivityLoader.h"
#include "game/items/CommonShowRewardMenu.h"
#include "game/items/ItemPlayerData.h"
#include "game/items/RewardItem.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

using MyJsonUtils::readInt;

namespace {
constexpr const char *noLevel = "当前关卡活动未找到服务器数据！", *noLine = "当前线性活动未找到服务器数据！", *noSpecialLine = "当前特殊线性活动未找到服务器数据！";

void ShowRewards(const Json& reply) {
    if (!reply["rwdList"].empty()) PopUp<CommonShowRewardMenu>().DoShowAni(RewardItemConfig::GetRwdList(reply["rwdList"]));
}
// One number of the record that the reply names.
template <class Record>
void Set(std::map<int, Record>& records, const Json& reply, const char* id, int Record::* field, const char* key, const char* missing) {
    // For "levelActivityID" and the field score, a reply with activity 3 and score 40 gives record
    // 3 the score 40 and leaves its other fields. find adds nothing, so an unknown activity brings
    // the tip and no half-filled record.
    const auto record = records.find(readInt(reply, id));
    if (record == records.end()) SceneManager::ShowCommonLineTip(missing);
    else record->second.*field = readInt(reply, key);
}
}  // namespace

void ActivityExtendPlayerData::InitData() {
    Data<ItemPlayerData>().Gains.Add(this, [this](const ItemPlayerData::Counts& items) {
        // A gain goes to each active special line that counts the item, so one gain can score on
        // several. Counts of 0 or less are skipped.
        for (const SpecialLineActivityData* line : Table<ActivityLoader>().GetAllActiveSpecialItem())
            if (const int* gained = items.Find(line->scoreItemID); gained && *gained > 0) ReqAddSpecialLineScoreData(line->specialLineActivityID, *gained);
    });
}

void ActivityExtendPlayerData::Ask(const Json& request, Apply apply, Heard success, Heard fail, bool isShowUpMenu) {
    // apply runs before success, so that the caller's callback already finds the new number in the
    // record.
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, this, [apply = std::move(apply), success](const Json& reply) {
        apply(reply);
        success(reply);
    }, [fail, type = request["type"].i32()](const Json& reply) {
        Log::Warning("ActivityExtendPlayerData: " + std::to_string(type) + " , state = " + std::to_string(reply["state"].i32()) + ", fail!");
        fail(reply);
    }, isShowUpMenu);
}

void ActivityExtendPlayerData::ReqGetNowActivityData() {
    Ask(Json::object({{"type", 5801}}), [this](const Json& reply) { OnGetNowActivityData(reply); }, nullptr, nullptr, false);
}
void ActivityExtendPlayerData::OnGetNowActivityData(const Json& reply) {
    // Cleared first, so that an activity missing from the reply does not live on with old numbers.
    allLevelServerData.clear(), allLineServerData.clear(), allSpecialLineServerData.clear();
    for (const Json& one : reply["levelActivityData"]) {
        const int id = readInt(one, "levelActivityID");
        allLevelServerData[id] = {id, readInt(one, "curRewardIndex"), readInt(one, "score"), readInt(one, "conversionCount")};
    }
    for (const Json& one : reply["lineActivityData"]) {
        const int id = readInt(one, "lineActivityID");
        allLineServerData[id] = {id, readInt(one, "curRewardIndex")};
    }
    for (const Json& one : reply["specialLineActivityData"]) {
        const int id = readInt(one, "specialLineActivityID");
        allSpecialLineServerData[id] = {id, readInt(one, "curRewardIndex"), readInt(one, "curRewardScore")};
    }
    // Raised once and last, when all three maps are filled; a listener called earlier would find
    // some of them still empty.
    Changed.Raise();
}

void ActivityExtendPlayerData::ReqPassLevelData(int activityID, int score, const std::vector<RewardItem>& found, Heard success, Heard fail) {
    // A local, so it covers the sending and is let go when the function returns, not when the
    // reply comes.
    const Lock::Hold kept = GameKbeManager::GetInstance().Keep();
    const Json request = Json::object({{"type", 5811}, {"levelActivityID", activityID}, {"score", score}, {"collectItem", MyJsonUtils::RewardItemListToJsonArray(found)}});
    // The score that is kept is the one in the reply, not the one passed in.
    Ask(request, [this](const Json& reply) { Set(allLevelServerData, reply, "levelActivityID", &ActivityLevelServerData::score, "score", noLevel); }, success, fail);
}
void ActivityExtendPlayerData::ReqGetNowRwdData(int activityID, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5812}, {"levelActivityID", activityID}}), [this](const Json& reply) {
        // The rewards are shown even if Set then finds no record.
        ShowRewards(reply);
        Set(allLevelServerData, reply, "levelActivityID", &ActivityLevelServerData::curRewardIndex, "curRewardIndex", noLevel);
    }, success, fail);
}
void ActivityExtendPlayerData::ReqConversionItemData(int activityID, int count, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5813}, {"count", count}, {"levelActivityID", activityID}}), [this](const Json& reply) {
        ShowRewards(reply);
        // count is what was asked for; the record takes the conversionCount that the reply gives.
        Set(allLevelServerData, reply, "levelActivityID", &ActivityLevelServerData::conversionCount, "conversionCount", noLevel);
    }, success, fail);
}
void ActivityExtendPlayerData::ReqGetNowLineRwdData(int activityID, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5821}, {"lineActivityID", activityID}}), [this](const Json& reply) {
        ShowRewards(reply);
        Set(allLineServerData, reply, "lineActivityID", &ActivityLineServerData::curRewardIndex, "curRewardIndex", noLine);
    }, success, fail);
}
void ActivityExtendPlayerData::GetNowSpecialLineRwdData(int activityID, Heard success, Heard fail) {
    Ask(Json::object({{"type", 5822}, {"specialLineActivityID", activityID}}), [this](const Json& reply) {
        ShowRewards(reply);
        Set(allSpecialLineServerData, reply, "specialLineActivityID", &ActivitySpcialLineServerData::curRewardIndex, "curRewardIndex", noSpecialLine);
    }, success, fail);
}
// Sends an increment but stores a total: with 30 in the record and a gain of 5, addScore is 5, and
// the record stays at 30 until the reply replaces it with its own curRewardScore.
void ActivityExtendPlayerData::ReqAddSpecialLineScoreData(int activityID, int score) {
    Ask(Json::object({{"type", 5823}, {"specialLineActivityID", activityID}, {"addScore", score}}), [this](const Json& reply) {
        Set(allSpecialLineServerData, reply, "specialLineActivityID", &ActivitySpcialLineServerData::curRewardScore, "curRewardScore", noSpecialLine);
    }, nullptr, nullptr, false);
}
