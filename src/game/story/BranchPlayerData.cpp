#include "game/story/BranchPlayerData.h"

#include <algorithm>

#include "core/GameManager.h"
#include "core/MyStringUtil.h"
#include "game/fame/FamePlayerData.h"
#include "game/items/ItemPlayerData.h"
#include "game/story/NewStoryLoader.h"

namespace {
struct Place {
    int branch, index;
    explicit Place(const std::string& id) {
        const std::vector<int> numbers = MyStringUtil::SplitString2Int(id, '_');
        branch = numbers.at(0);
        index = numbers.at(1);
    }
};

bool CanBeUnlock(const NewStory& act) {
    return GameManager::GetPlayerData<FamePlayerData>(PlayerDataKind::Fame)->fameLevel >= act.fameLevel &&
           GameManager::GetPlayerData<ItemPlayerData>(PlayerDataKind::Items)->IsHaveItem(act.needs);
}
}  // namespace

std::vector<std::string> BranchPlayerData::CheckIsAnyStoryReadyToBeUnlock() const {
    std::vector<std::string> ready;
    for (const auto& [id, act] : GameManager::GetLoader<NewStoryLoader>(LoaderType::NewStory)->GetAllBranchStory()) {
        const Place place(id);
        const auto last = done_.find(place.branch);
        if (place.index == (last == done_.end() ? 0 : last->second) + 1 && CanBeUnlock(act)) ready.push_back(id);
    }
    return ready;
}

void BranchPlayerData::ToRead(const Json& snapshot) {
    for (const Json& id : snapshot["storyPlayerData"]["branchStep"]) AddToStory(id.str());
}
bool BranchPlayerData::CheckStoryRefId(const std::string& id) const {
    const Place place(id);
    const auto last = done_.find(place.branch);
    return last != done_.end() && last->second >= place.index;
}
void BranchPlayerData::AddToStory(const std::string& id) {
    const Place place(id);
    done_[place.branch] = std::max(done_[place.branch], place.index);
}
void BranchPlayerData::ReqAddStory(const std::string& id, const Owner& owner, ReplyCall success) {
    AddToStory(id);
    GameKbeManager::GetInstance().ReqCommonMsgWithKey(Json::object({{"type", 1702}, {"storyStepUpdate", id}}), owner, std::move(success));
}
