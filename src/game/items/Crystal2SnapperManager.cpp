/*
 * Checks whether a price in Snapper can be paid and otherwise offers to exchange Crystal for the
 * shortfall. CheckUseSnapper returns true only if the balance is enough now; after false, the
 * outcome arrives through the callbacks.
 */
#include "game/items/Crystal2SnapperManager.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "game/items/CurrencyPlayerData.h"
#include "game/items/menus/Crystal2SnapperMenu.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/UIConstant.h"

bool Crystal2SnapperManager::CheckUseSnapper(int price, const Owner& owner, std::function<void()> onEnough, std::function<void(int)> onExchangeSuccess,
                                             std::function<void()> onFail) {
    const int missing = static_cast<int>(Data<CurrencyPlayerData>().GetLackCurrency(CurrencyKind::Snapper, price));
    if (missing == 0) {
        if (onEnough) onEnough();
        return true;
    }
    // If 30 are short of a price of 100, the exchange is for 30, and onExchangeSuccess receives
    // 30, not the price.
    TryTuna2Snapper(missing, {owner, [missing, onExchangeSuccess = std::move(onExchangeSuccess), onFail = std::move(onFail)](bool done) {
                                  if (done && onExchangeSuccess) onExchangeSuccess(missing);
                                  if (!done && onFail) onFail();
                              }});
    return false;
}

void Crystal2SnapperManager::TryTuna2Snapper(int needed, OwnedCall<bool> afterExchange) {
    if (needed <= 0) return;
    // The same number is needed in Crystal as in Snapper, so the exchange is one to one.
    const int missing = static_cast<int>(Data<CurrencyPlayerData>().GetLackCurrency(CurrencyKind::Crystal, needed));
    if (missing == 0) return static_cast<void>(SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_Crystal2Snapper, {needed, afterExchange}));
    // The failure is reported before the way to more Crystal opens; buying some does not resume
    // the exchange.
    afterExchange(false);
    TryPushTunaNotEnough(missing);
}

void Crystal2SnapperManager::TryPushTunaNotEnough(int missing) {
    // A stored 1 skips the notice and goes straight to buying.
    if (PlayerPrefabsUtil::GetPlayerDataInt(Const::Player_Prefab_ShowCrystalNotEnoughTip) == 1) CrystalNotEnoughMenu::GoBuy(missing);
    else SceneManager::GetInstance().PushUIPanel("Store/CrystalNotEnoughMenu", {missing});
}
