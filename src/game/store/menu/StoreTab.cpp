#include "game/store/menu/StoreTab.h"

#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/StorePlayerData.h"
#include "game/store/TimeGiftStoreMenu.h"

void BaseStoreTab::DoShowTab() {
    showing_.Renew();
    SetActive(true);
}
void BaseStoreTab::DoHideTab() {
    showing_.End();
    SetActive(false);
}

void ShowRewards(GameObject& list, const std::vector<RewardItem>& rewards) {
    while (list.ChildCount() < static_cast<int>(rewards.size())) GameObject::Clone(list.Child(0), &list);
    for (int i = 0; i < list.ChildCount(); ++i) {
        const bool used = i < static_cast<int>(rewards.size());
        list.Child(i).SetActive(used);
        if (used) list.Child(i).Need<TimeGiftRewardItem>().RefreshData(rewards[static_cast<std::size_t>(i)]);
    }
}

void BaseStoreItem::DoBuy_Cost(std::function<void()> bought) {
    const Lock::Hold hold = buying_.TryTake();
    if (!hold) return;
    const auto end = [this, hold, bought = std::move(bought)](bool isPaid) {
        if (!isPaid) return;
        if (bought) bought();
        StorePlayerData::Get().OnFinishPopMenuAfterBuy = {this, [this] { storePage->SortAndInitPage(); }};
    };
    PopUp<CommonSelectPayTypeMenu>().DoShow(Name(), baseShopItem, {this, [end](const Json&) { end(true); }}, {this, [end](int state) { end(state == PayState_Cuccess_WaitServer); }});
}
