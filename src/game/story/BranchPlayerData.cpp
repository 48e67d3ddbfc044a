/*
 * Keeps for each numbered branch the highest act done, and finds the acts that may come next. The
 * local save and the server's snapshot are merged by the higher number, so neither can set the
 * other back. ToRead has to run before InitOver, which compares the two and sends what the server
 * lacks. A new act is noted and saved locally before the request goes out, so it is not lost with
 * a failed request.
 */
#include "game/story/BranchPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/JsonReaders.h"
#include "core/MyStringUtil.h"
#include "game/fame/FamePlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/CatStories.h"
#include "game/story/NewStoryLoader.h"
#include "net/GameKbeManager.h"
#include "net/PlayerPrefabsUtil.h"

namespace {
constexpr const char* SaveLocalKey = "Save_Local_Branch_Story";

struct Place {
    int branch, index;
    explicit Place(const std::string& id) {
        // "3_2" gives branch 3 and index 2. The resize fills missing numbers with 0, so a short id
        // cannot make the two reads below run past the end.
        std::vector<int> numbers = MyStringUtil::SplitString2Int(id, '_');
        numbers.resize(2);
        branch = numbers[0];
        index = numbers[1];
    }
};
std::string IdOf(const std::pair<const int, int>& last) { return std::to_string(last.first) + "_" + std::to_string(last.second); }

bool CanBeUnlock(const NewStory& act) {
    return Data<FamePlayerData>().fameLevel >= act.fameLevel &&
           Data<ItemPlayerData>().IsHaveItem(act.needs) && GetTaleLock(act.unlockReq).empty();
}
}  // namespace

std::vector<std::string> BranchPlayerData::CheckIsAnyStoryReadyToBeUnlock() const {
    std::vector<std::string> ready;
    for (const auto& [id, act] : Table<NewStoryLoader>().GetAllBranchStory()) {
        const Place place(id);
        const auto last = done_.find(place.branch);
        // Acts count from 1 without gaps: after "3_1" only "3_2" fits, and in a branch with
        // nothing done only index 1.
        if (place.index == (last == done_.end() ? 0 : last->second) + 1 && CanBeUnlock(act)) ready.push_back(id);
    }
    return ready;
}

void BranchPlayerData::ToRead(const Json& snapshot) {
    const Json saved = PlayerPrefabsUtil::GetPlayerDataJsonObject(SaveLocalKey).value_or(Json());
    MyJsonUtils::EachRecord(saved["branchStoryPlayerData"], [this](const Json& id) { AddToStory(id.str()); });
    serverJSON = MyJsonUtils::ReadStringList(snapshot["storyPlayerData"], "branchStep");
    for (const std::string& id : serverJSON) MyJsonUtils::ReadOne("side story", [&] { AddToStory(id); });
}
void BranchPlayerData::InitOver() {
    // Only the last act of a branch is compared. ReqAddStory writes to done_ during this walk, but
    // the branch is already a key and its number stays the same.
    for (const auto& last : done_)
        if (std::ranges::find(serverJSON, IdOf(last)) == serverJSON.end()) ReqAddStory(IdOf(last), this);
}
bool BranchPlayerData::CheckStoryRefId(const std::string& id) const {
    const Place place(id);
    const auto last = done_.find(place.branch);
    return last != done_.end() && last->second >= place.index;
}
void BranchPlayerData::AddToStory(const std::string& id) {
    const Place place(id);
    // A new branch starts at 0 through the []. The max keeps progress from falling: "3_1" after
    // "3_2" leaves 2.
    done_[place.branch] = std::max(done_[place.branch], place.index);
}
void BranchPlayerData::ReqAddStory(const std::string& id, const Owner& owner, ReplyCall success) {
    AddToStory(id);
    Json list = Json::array();
    for (const auto& last : done_) list.push(IdOf(last));
    PlayerPrefabsUtil::SavePlayerData(SaveLocalKey, Json::object({{"branchStoryPlayerData", list}}).dump());
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1702}, {"storyStepUpdate", id}}), owner, std::move(success));
}
