// The store: tabs on the left, one of them open. Opened with a tab's number, and perhaps a page of it: {2, 3} is the one with the tickets.
#pragma once
#include <map>

#include "game/store/menu/StoreBuyItemMenu.h"
#include "game/store/menu/StoreTab.h"
#include "ui/menus/UIBase.h"
#include "game/items/CommonItemAniTip.h"

class NewStoreMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;
    void DoOnNewData() override;
    void DoOnPausing(UIBase* pausedBy) override;
    void DoOnResuming() override;
    void DoOnExiting() override;
    void SetInteriectable(bool usable);                // not while a tab plays something
    StoreBuyItemMenu& BuyItemMenu() const { return Need<StoreBuyItemMenu>("BuyItemMenu"); }
    CommonItemAniTip& ItemAniTip() const { return Need<CommonItemAniTip>("CommonItem"); }
    int subIndex_ShowPageOnEnter = -1;                 // the page that was asked for, until its tab has taken it

private:
    void ShowTab(int id);
    void ShowRules() const;
    std::map<int, Ref<BaseStoreTab>> storeTabManagerDic;
    int nowToggleIndex = 1;
    bool wasHidden_ = false;
};
