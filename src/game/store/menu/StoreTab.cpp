/*
 * Gives a tab's listeners a life that starts at showing and ends at hiding, and sells a row's
 * goods for money. The page is redrawn only once the purchase has shown everything, through
 * OnFinishPopMenuAfterBuy.
 */
#include "game/store/menu/StoreTab.h"

#include "core/GameManager.h"
#include "game/store/CommonSelectPayTypeMenu.h"
#include "game/store/StorePlayerData.h"
#include "game/store/menu/NewStoreMenu.h"

NewStoreMenu& BaseStoreTab::Menu() const { return *Object().GetInParents<NewStoreMenu>(); }
bool BaseStoreTab::IsShowingPurchase() { return static_cast<bool>(Data<StorePlayerData>().OnFinishPopMenuAfterBuy); }
void BaseStoreTab::DoShowTab() {
    showing_.Renew();
    SetActive(true);
}
void BaseStoreTab::DoHideTab() {
    showing_.End();
    SetActive(false);
}

void BaseStoreItem::DoBuy_Cost(std::function<void()> bought) {
    const Lock::Hold hold = buying_.TryTake();
    if (!hold) return;
    const auto end = [this, hold, bought = std::move(bought)](bool isPaid) {
        if (!isPaid) return;
        Data<StorePlayerData>().OnFinishPopMenuAfterBuy = {this, [this, bought] {
            if (bought) bought();
            storePage->SortAndInitPage();
        }};
    };
    // A payment that still waits for the server counts as paid; other states release the lock
    // without a redraw.
    PopUp<CommonSelectPayTypeMenu>().DoShow(Name(), baseShopItem, {this, [end](const Json&) { end(true); }}, {this, [end](int state) { end(state == PayState_Cuccess_WaitServer); }});
}
