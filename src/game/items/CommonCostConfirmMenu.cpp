/*
 * Fills a yes-or-no dialog from positional arguments: the cost, the words for the question and the
 * two answers. The buttons pass one of the stored answers to DoExit_WithAction.
 */
#include "game/items/CommonCostConfirmMenu.h"

#include "core/GameManager.h"
#include "engine/Controls.h"
#include "game/items/ItemPlayerData.h"
#include "lib/Log.h"

void CommonCostConfirmMenu::InitData() {
    Need<Button>("Content/Btn/Cancle").OnClick(this, [this] { Cancle(); });
    Need<Button>("Content/Btn/Confirm").OnClick(this, [this] { Confirm(); });
}

void CommonCostConfirmMenu::DoOnEntering(const Args& args) {
    const auto cost = Arg<RewardItem>(args, 0);
    const auto option = Arg<std::string>(args, 1);
    // Without a reward, or with one that is no Item, icon and cost line stay empty, but the
    // question and both answers are still set up.
    const bool known = cost && cost->rewardType == RewardType::Item;
    const int owned = known ? Data<ItemPlayerData>().GetItemAmount(cost->rewardItemID) : 0;
    if (!known) Log::Warning("无效的消耗品");
    Need<Image>("Content/TitleBG/Icon").SetSprite(known ? cost->GetRwdItemSprite() : nullptr);
    Need<Text>("Content/Cost").SetText(known ? "将消耗" + cost->GetRwdDes() + ",当前持有" + std::to_string(owned) : "");
    Need<Text>("Content/Desc").SetText(option ? "是否确认" + *option : "");
    // An answer that was not given becomes null, so none is left over from an earlier entering.
    OnConfirm = Arg<OwnedCall<>>(args, 2).value_or(nullptr);
    OnCancle = Arg<OwnedCall<>>(args, 3).value_or(nullptr);
}
