/*
 * Cards that are filled while hidden and then turned face up. InitData stores the reward, hides
 * the content and lets the subclass fill it; DoShow comes after that.
 */
#include "game/items/menus/CommonShowRewardMenuItem.h"

#include "engine/Text.h"
#include "lib/Log.h"
#include "ui/animation/CommonAnimation.h"
#include "ui/widgets/MyButton.h"

void BaseCommonShowRewardMenuItem::OnCreate() {
    // The handler reads rewardItem at the tap, so it needs no renewal when InitData brings another
    // reward.
    Object().GetOrAdd<MyButton>().OnClick(this, [this] { rewardItem.OnClick(); });
}

void BaseCommonShowRewardMenuItem::InitData(const RewardItem& reward) {
    rewardItem = reward;
    DoHide();
    _InitData();
}

Sequence BaseCommonShowRewardMenuItem::DoShow(float frames) {
    GameObject& content = Need("Content");
    // A turn still running would go on writing the scale, so it is stopped before the scale is
    // reset.
    Tweens::Kill(content);
    content.SetLocalScale(1);
    return CommonAnimation::DoFilpAniX(content, frames);
}
void BaseCommonShowRewardMenuItem::DoHide() {
    Tweens::Kill(Need("Content"));
    // Zero width hides the content, while its height stays for the turn.
    Need("Content").SetLocalScale({0, 1});
}

void CommonShowRewardMenuItem::_InitData() { rewardItem.ShowOn(Need("Content")); }

void CommonShowReward_PersonalDecorationItem::_InitData() {
    // Only warns: a reward of another kind is still shown.
    if (rewardItem.rewardType != RewardType::PerDeco) Log::Warning("CommonShowReward_PersonalDecorationItem bind wrong data");
    rewardItem.ShowOn(Need("Content"));
}
