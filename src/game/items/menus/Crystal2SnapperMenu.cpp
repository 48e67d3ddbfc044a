/*
 * Runs two dialogs about money. The first shows an amount, sends the exchange request when it is
 * confirmed, closes on either reply, and then tells its opener through a callback whether the
 * exchange went through. The second shows how much crystal is missing; both of its buttons close
 * it and lead on to the gift store, and one of them also saves a flag in the player's preferences.
 */
#include "game/items/menus/Crystal2SnapperMenu.h"

#include "core/Const.h"
#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Controls.h"
#include "game/items/CurrencyPlayerData.h"
#include "net/PlayerPrefabsUtil.h"
#include "ui/menus/UIConstant.h"

namespace {
constexpr int crystalGift = 1;                        // what the store of gifts opens with
}  // namespace

void Crystal2SnapperMenu::InitData() {
    OnTap("Content/BtnList/Confirm", [this] { Confirm(); });
}

void Crystal2SnapperMenu::DoOnEntering(const Args& args) {
    amount = Arg<int>(args, 0).value_or(0);
    // Stays false until the server reports success, so closing without confirming answers no.
    changed = false;
    for (const char* side : {"Src", "Dec"}) Need<Text>("Content/Board/" + std::string(side) + "/Count").SetText(std::to_string(amount));
    Need<Text>("Content/Board/NeedBar/Count").SetText(std::to_string(amount) + "X");
    AddEvent_AfterExit(this, [this, answer = Arg<OwnedCall<bool>>(args, 1).value_or(nullptr)] { answer(changed); });
}

void Crystal2SnapperMenu::Confirm() {
    const auto end = [this, work = Work()](bool done) {
        changed = done;
        DoExit();
    };
    Data<CurrencyPlayerData>().ReqCurrencyExchange(amount, Showing(), [end](const Json&) { end(true); }, [end](const Json&) { end(false); });
}

void CrystalNotEnoughMenu::InitData() {
    // The number is copied at the tap, so the action that follows the exit doesn't read it from
    // this menu.
    OnTap("Content/BtnList/Confirm", [this] { DoExit_WithAction([missing = missing] { GoBuy(missing); }); });
    OnTap("Content/BtnList/Ignore", [this] { Ignore(); });
}

void CrystalNotEnoughMenu::DoOnEntering(const Args& args) {
    missing = Arg<int>(args, 0).value_or(0);
    Need<Text>("Content/Board/Count").SetText(std::to_string(missing) + "X");
}

void CrystalNotEnoughMenu::Ignore() {
    PlayerPrefabsUtil::SavePlayerDataInt(Const::Player_Prefab_ShowCrystalNotEnoughTip, 1);
    DoExit_WithAction([missing = missing] { GoBuy(missing); });
}

void CrystalNotEnoughMenu::GoBuy(int missing) {
    // With 30 crystals owned and 20 missing, the store is told 50.
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_TimeGiftStoreMenu, {crystalGift, missing + Data<CurrencyPlayerData>().GetCurrency(CurrencyKind::Crystal)});
}
