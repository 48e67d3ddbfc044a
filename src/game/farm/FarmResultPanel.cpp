/*
 * Shows one panel in two moods: the public Show for an order's goods, ShowFailure for the
 * materials returned by a failed level-up. Both pass their lists through Received and end in the
 * private Show, which sets every part that differs between the moods, because the same panel is
 * used again. The caller's callback waits in onResultClose until the mask is tapped.
 */
#include "game/farm/FarmResultPanel.h"

#include <algorithm>

#include "core/JsonReaders.h"
#include "data/FmodSoundPathConst.h"
#include "engine/Controls.h"
#include "game/items/Item.h"
#include "game/items/RewardItem.h"
#include "ui/lists/LoopScroll.h"
#include "ui/widgets/UITools.h"

namespace {
std::vector<RewardItem> Received(const Json& list) {
    std::vector<RewardItem> rewards = MyJsonUtils::ReadRewardItemList(list);
    // Entries without an amount go here, so that an empty list means that there is nothing to
    // show.
    std::erase_if(rewards, [](const RewardItem& reward) { return reward.rewardItemNum < 1; });
    return rewards;
}
}  // namespace

void FarmResultPanel::Init() {
    // Taken out before it is called, so that it runs once and may itself store a new one by
    // showing the panel again.
    Need<Button>("Mask").OnClick(this, [this] { Close({Menu().Showing(), [this] { std::exchange(onResultClose, nullptr)(); }}); });
}

bool FarmResultPanel::Show(const Json& reply, int progress, CommonAnimation::Done closed) {
    const std::vector<RewardItem> toBag = Received(reply["rwd"]), toStore = Received(reply["inventory"]);
    if (toBag.empty() && toStore.empty()) {
        // The caller's next step happens even when there is nothing to show.
        closed();
        return false;
    }
    Need<Text>("Content/Title/Progress").SetText(std::to_string(progress) + "%");
    onResultClose = std::move(closed);
    Show(false, toBag, toStore);
    return true;
}
void FarmResultPanel::ShowFailure(const Json& returned) { Show(true, Received(returned), {}); }

void FarmResultPanel::Show(bool isCry, const std::vector<RewardItem>& toBag, const std::vector<RewardItem>& toStore) {
    Open();
    PlaySound(isCry ? FmodSoundPathConst::fmodEvent_gp_putItem : FmodSoundPathConst::fmodEvent_common_getRewards);
    Need("Content/CryCat").SetActive(isCry);
    Need("BgLight").SetActive(!isCry);
    Need("Content/Title").SetActive(!isCry);
    ShowRow("Content/Rows/BagContent", toBag);
    ShowRow("Content/Rows/InvContent", toStore);
    // Two empty lists can't reach the cheerful hints, as the public Show has returned by then.
    const char* hint = isCry ? (toBag.empty() ? "没关系，下一次会更容易成功的！" : "找回了这些材料，下一次会更容易成功的！")
                       : toStore.empty() ? "以上的任务奖励将会被领取到背包中哦~"
                       : toBag.empty()   ? "以上的任务奖励将会被领取到营地仓库中哦~"
                                         : "上面的放进背包，下面的放进营地仓库哦~";
    Need<Text>("Content/Hint").SetText(hint);
}
void FarmResultPanel::ShowRow(const char* row, const std::vector<RewardItem>& rewards) const {
    Need(row).SetActive(!rewards.empty());
    FillRow(row, rewards.size(), [&](GameObject& cell, std::size_t i) {
        const Item* item = rewards[i].GetRwdItem();
        cell.Need<Image>("icon").SetSprite(rewards[i].GetRwdItemSprite());
        cell.Need<Text>("AmountText").SetText(std::to_string(rewards[i].rewardItemNum));
        // A reward that has no Item has no level either, so the badge is hidden.
        cell.Need("level").SetActive(item != nullptr);
        if (item) CommonUtils::SetSprite(cell.Need<Image>("level"), ResType::Level_Left, static_cast<int>(item->level));
    });
}
