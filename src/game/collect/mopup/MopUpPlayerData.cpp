/*
 * Holds both halves of the sweeps: the table of places with their costs, rewards and unlock rules,
 * and the player's count, unlocked IDs and last refresh time. Requests go out through Req, and the
 * handlers registered in InitData write the answers into the player's data, so a request itself
 * changes nothing here. The table asks the player's data what is unlocked, and the player's data
 * asks the table how many sweeps that gives. InitData has to run before the first request, or its
 * answer would not be stored.
 */
#include "game/collect/mopup/MopUpPlayerData.h"

#include <algorithm>

#include "core/DateUtils.h"
#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "core/QEventSystem.h"
#include "game/collect/CollectGameLoader.h"
#include "game/collect/CollectGamePlayerData.h"
#include "game/tables/ContentCheck.h"
#include "lib/Log.h"
#include "net/GameKbeManager.h"

// --- the table ---

namespace {
// Turns one row into a MopUpRef. The cost is item and amount joined by '#', so "1_1#2" means two
// of item "1_1".
MopUpRef Read(const Json& row) {
    MopUpRef entry;
    entry.refID = row["refId"].str();
    for (const Json& reward : row["baseReward"]) entry.baseRewardList.emplace_back(reward.str());
    const std::vector<std::string> cost = MyStringUtil::Split(row["cost"].str(), '#');
    entry.costItemID = cost.at(0);
    // at() throws if the cost has no second part, so a malformed row stops the loading instead of
    // giving a free sweep.
    entry.costItemNum = MyJsonUtils::ParseInt(cost.at(1));
    entry.extraPercent = MyJsonUtils::readInt(row, "extraPercent");
    for (const Json& extra : row["extraReward"]) {
        entry.extraRewardList.emplace_back(extra["rwdData"].str());
        // The weight is not part of the reward's own text, so it is set on the element just added.
        entry.extraRewardList.back().rewardItemWeight = MyJsonUtils::readFloat(extra, "weight");
    }
    entry.offerMaxCount = MyJsonUtils::readInt(row, "offerMaxCount");
    for (const Json& rule : row["unlockType"]) {
        std::string level = rule["collectLevel"].str();
        // The table writes a level with '#', while CollectGameLevel is given '_': "1#3" becomes
        // "1_3".
        std::ranges::replace(level, '#', '_');
        // A rule of a type other than 1 is kept as an empty level instead of being dropped.
        // CheckCanUnlock fails on it, so the entry stays locked; leaving it out would make the
        // entry easier to unlock.
        entry.allUnlockType.push_back(rule["type"].i32() == 1 ? CollectGameLevel(level) : CollectGameLevel());
    }
    return entry;
}
}  // namespace

// Each rule must hold. The level is tested before the player's data is asked about it, so an empty
// one fails at once. An entry with no rules passes, as all_of is true for an empty list.
bool MopUpRef::CheckCanUnlock() const {
    return std::ranges::all_of(allUnlockType, [](const CollectGameLevel& level) { return level && Data<CollectGamePlayerData>().CheckPassLevel(level); });
}
std::string MopUpRef::GetTitleIndex() const { return CommonUtils::TurnNum(std::atoi(refID.c_str())); }

void MopUpLoader::LoadGameObjectData(const Json& data) {
    freeCount = MyJsonUtils::readInt(data["mopUpBaseData"], "freeCount");
    mopUpRefDic.clear();
    for (const auto& [key, row] : Rows(data, "mopUpBaseData").members()) {
        MopUpRef entry = Read(row);
        // The key is the number in refID, not the key of the JSON row. This lists 2 before 10, and
        // of two rows with the same number the later one stays.
        mopUpRefDic[std::atoi(entry.refID.c_str())] = std::move(entry);
    }
    // Going through a map sorts by sortIndex, whatever the order of the rows. If two rows share an
    // index, the later one replaces the earlier.
    std::map<int, std::string> sorted;
    for (const auto& [key, row] : Rows(data, "mopUpSortData").members()) sorted[row["sortIndex"].i32()] = row["itemID"].str();
    sortItemList.clear();
    for (const auto& [index, item] : sorted) sortItemList.push_back(item);
    commonTip = CommonTip(Rows(data, "mopUpTip")["1"]);
}
void MopUpLoader::Check(const ContentCheck& check) const {
    const auto& levels = Table<CollectGameLoader>();
    for (const std::string& item : sortItemList) check.Item("MopUp, sort", item);
    for (const auto& [id, entry] : mopUpRefDic) {
        check.Item("MopUp " + entry.refID, entry.costItemID);
        for (const auto& list : {entry.baseRewardList, entry.extraRewardList})
            for (const RewardItem& reward : list) check.Reward("MopUp " + entry.refID, reward);
        for (const CollectGameLevel& level : entry.allUnlockType)
            if (!levels.GetCollectLevelData(level)) Log::Error("MopUp " + entry.refID + ": no level " + level.ToString());
    }
}

// The pointer leads into mopUpRefDic and is good until the table is loaded again, which clears the
// map. An unknown ID logs a warning and gives null, which callers must test for.
const MopUpRef* MopUpLoader::GetMopUpRef(const std::string& refID) const {
    const auto found = mopUpRefDic.find(std::atoi(refID.c_str()));
    if (found != mopUpRefDic.end()) return &found->second;
    Log::Warning("正在尝试读取一个不存在的扫荡数据！refID:" + refID);
    return nullptr;
}
// Looks at the base rewards alone: an item that is just among the extra ones does not bring up its
// entry.
std::vector<std::string> MopUpLoader::GetRefIDWithItemID(const std::string& itemID) const {
    std::vector<std::string> found;
    for (const auto& [id, entry] : mopUpRefDic)
        if (std::ranges::any_of(entry.baseRewardList, [&](const RewardItem& reward) { return reward.rewardItemID == itemID; })) found.push_back(entry.refID);
    return found;
}
// Sends one request for each entry that is passed but still locked. The unlocked list changes when
// the replies arrive, so a second call before that asks again for the same entries.
void MopUpLoader::CheckAndUnlockRefID() const {
    const auto& sweeps = Data<MopUpPlayerData>();
    for (const auto& [id, entry] : mopUpRefDic)
        if (!sweeps.CheckIsUnlock(entry.refID) && entry.CheckCanUnlock()) sweeps.ReqUnlock(entry.refID, &GameManager::GetInstance());
}

// --- the player's ---

namespace {
// The numbers serve twice: as the type inside a request, and added to Client_Start as the event
// under which its reply arrives.
enum Request { Unlock = 5201, Enter = 5202, RefreshTime = 5203 };
void Req(Request type, const std::string& refID, const Owner& owner, ReplyCall success, ReplyCall fail) {
    Json request = Json::object({{"type", static_cast<int>(type)}});
    // RefreshTime passes an empty refID, and its request then goes out without the "ID" field.
    if (!refID.empty()) request.set("ID", refID);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(request, owner, std::move(success), std::move(fail));
}
}  // namespace

void MopUpPlayerData::InitData() {
    // Registers one handler per request. A negative state means refusal: it is logged and the
    // player's data stays as it was.
    const auto on = [this](Request request, std::function<void(const Json&)> apply) {
        QEventSystem::GetInstance().Register(KbeConst::Client_Start + request, this, [request, apply = std::move(apply)](int, const Json& reply) {
            if (reply["state"].i32() >= 0) apply(reply);
            else Log::Warning("sweep " + std::to_string(request) + " refused: " + std::to_string(reply["state"].i32()));
        });
    };
    // The reply brings the whole list, which replaces the old one; nothing is appended here.
    on(Unlock, [this](const Json& reply) { unlockIDs = MyJsonUtils::ReadStringList(reply, "curUnlockIDs"); });
    on(Enter, [this](const Json& reply) {
        // The count is taken from the reply and not raised by one here, so it can't drift from the
        // server's.
        curCount = reply["curCount"].i32();
    });
    // Goes through the same reader as the login snapshot and so replaces the refresh time too.
    // Once that lies in today, CheckNeedRefresh is false again.
    on(RefreshTime, [this](const Json& reply) { SetPlayerData(reply["mopUpPlayerData"]); });
}
void MopUpPlayerData::SetPlayerData(const Json& data) {
    curCount = MyJsonUtils::readInt(data, "curCount");
    lastRefreshTime = MyJsonUtils::readLong(data, "lastRefreshTime");
    unlockIDs = MyJsonUtils::ReadStringList(data, "curUnlockIDs");
}

bool MopUpPlayerData::CheckIsUnlock(const std::string& refID) const { return std::ranges::find(unlockIDs, refID) != unlockIDs.end(); }
// The sum over the unlocked entries: with offers of 3, 1 and 0 it is 4. IDs that the table doesn't
// know add nothing. Free sweeps are part of this number, not on top of it, since both limits are
// compared with the same curCount.
int MopUpPlayerData::GetMaxCount() const {
    int count = 0;
    for (const std::string& id : unlockIDs)
        if (const MopUpRef* entry = Table<MopUpLoader>().GetMopUpRef(id)) count += entry->offerMaxCount;
    return count;
}
bool MopUpPlayerData::CheckNeedRefresh() const { return !DateUtils::IsToday(lastRefreshTime); }

// If the entry is unlocked already, nothing is sent and neither callback runs, so a caller must
// not wait for one.
void MopUpPlayerData::ReqUnlock(const std::string& refID, const Owner& owner, ReplyCall success, ReplyCall fail) const {
    if (!CheckIsUnlock(refID)) Req(Unlock, refID, owner, std::move(success), std::move(fail));
}
// Checks neither the day, the count nor the unlocking; MopUpMenu::Sweep looks at the day before it
// calls this.
void MopUpPlayerData::ReqEnter(const std::string& refID, const Owner& owner, ReplyCall success, ReplyCall fail) const { Req(Enter, refID, owner, std::move(success), std::move(fail)); }
// On the same day this does nothing and calls nobody back, which lets the menu call it at each
// entering.
void MopUpPlayerData::ReqRefreshTime(const Owner& owner, ReplyCall success, ReplyCall fail) const {
    if (CheckNeedRefresh()) Req(RefreshTime, "", owner, std::move(success), std::move(fail));
}
