/*
 * Runs the store's window: it prepares the tabs once, shows one at a time and passes on to it the
 * events of the menu. Tabs that are open at InitData are entered by number in storeTabManagerDic;
 * the others get no entry and their buttons are hidden. The methods look up the current tab with
 * at(), which throws for a missing number. As nowToggleIndex starts at 1, tab 1 must therefore be
 * open.
 */
#include "game/store/menu/NewStoreMenu.h"

#include <utility>

#include "core/GameManager.h"
#include "core/SceneManager.h"
#include "engine/Canvas.h"
#include "engine/Controls.h"
#include "game/store/StorePlayerData.h"
#include "sdk/GameSDKManager.h"
#include "ui/menus/UIConstant.h"
#include "ui/widgets/UITools.h"

namespace {
constexpr const char* rechargeButton = "Board/BtnList/GoAccru";
constexpr const char* rechargePage = "9";              // of the activities
void GoRecharge() { SceneManager::GetInstance().OpenAnew(UIConstant::UI_Menu_Activity, {rechargePage}); }  // the store was perhaps opened from there
std::string TabButton(int id) { return "Board/BtnList/view/TabBtnList/Btn_" + std::to_string(id); }
}  // namespace

void NewStoreMenu::InitData() {
    OnTap("Board/TopBar/ServerBtn", [this] { ShowRules(); });
    OnTap(rechargeButton, [this] { DoExit_WithAction(GoRecharge); });
    ItemAniTip().InitData();
    BuyItemMenu().InitData();
    for (GameObject* node : Need("Board/TabViewList/List").Children()) {
        auto& tab = node->Need<BaseStoreTab>();
        const int id = tab.GetId();
        // Each tab is prepared before its node is switched off; ShowTab later brings up the one
        // wanted.
        tab.InitData();
        node->SetActive(false);
        GameObject& button = Need(TabButton(id));
        button.SetActive(tab.IsOpen());
        button.Need("ShowNode").SetActive(false);
        button.Need<Button>().OnClick(this, [this, id] { ShowTab(id); });
        if (tab.IsOpen()) storeTabManagerDic[id] = &tab;
    }
}

void NewStoreMenu::DoOnEntering(const Args& args) {
    const int wanted = Arg<int>(args, 0).value_or(1);
    // Set before ShowTab, so that the tab finds the page when it is shown. -1 stands for no page.
    subIndex_ShowPageOnEnter = Arg<int>(args, 1).value_or(-1);
    // A tab that is not open falls back to the one shown last.
    ShowTab(storeTabManagerDic.contains(wanted) ? wanted : nowToggleIndex);
}
void NewStoreMenu::DoOnNewData() { storeTabManagerDic.at(nowToggleIndex)->DoRefreshTab(); }
void NewStoreMenu::DoOnPausing(UIBase* pausedBy) {
    UIBase::DoOnPausing(pausedBy);
    // Read after the base has paused, so that it sees whether the pause has switched the menu off.
    wasHidden_ = !Object().ActiveSelf();
}
void NewStoreMenu::DoOnResuming() {
    UIBase::DoOnResuming();
    // The exchange resets the mark, so one hiding causes one refresh.
    if (std::exchange(wasHidden_, false)) DoOnNewData();  // the player may have bought something elsewhere
}
void NewStoreMenu::DoOnExiting() { storeTabManagerDic.at(nowToggleIndex)->DoHideTab(); }

void NewStoreMenu::ShowTab(int id) {
    const auto look = [this](int tab, bool isOn) {
        GameObject& button = Need(TabButton(tab));
        button.Need("ShowNode").SetActive(isOn);
        button.Need("HideNode").SetActive(!isOn);
    };
    BuyItemMenu().HideView();
    // The old tab is hidden while nowToggleIndex still names it. The new number is set before
    // DoShowTab, so whatever the tab calls back finds itself current. Choosing the same tab hides
    // and shows it again.
    storeTabManagerDic.at(nowToggleIndex)->DoHideTab();
    look(nowToggleIndex, false);
    nowToggleIndex = id;
    look(id, true);
    storeTabManagerDic.at(id)->DoShowTab();
}

void NewStoreMenu::ShowRules() const {
    const CommonTip* rule = Table<StoreLoader>().GetStoreRule(nowToggleIndex);
    if (!rule) return GameSDKManager::OpenCustomerSystem();
    // A copy, since the table's rule must not grow with each opening. The tab's own rules go in
    // front of it.
    CommonTip all = *rule;
    const std::vector<std::string> more = storeTabManagerDic.at(nowToggleIndex)->MoreRules();
    all.tipList.insert(all.tipList.begin(), more.begin(), more.end());
    SceneManager::GetInstance().PushUIPanel(UIConstant::UI_Menu_CommonTip, {all});
}
void NewStoreMenu::SetInteriectable(bool usable) { CommonUtils::SetCanvasInteract(Object(), usable); }
