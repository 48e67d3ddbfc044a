// What the hall sells: three goods. Each place opens the list of all dishes, where a tap puts one into the place that is lit.
#pragma once
#include <set>
#include <string>
#include <vector>

#include "game/guests/CustomPlayerData.h"
#include "ui/menus/UIBase.h"

class ShoppingMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;

private:
    static constexpr int slotCount = 3;
    void UpdateTab_0();
    void OnClickCancleBtn(int slot);
    void Submit(const CustomPlayerData::Counter& goods);

    // --- the list ---
    void ShowMenu(int slot);
    void CloseMenu();
    void OnClickDoneBtn();
    void PushSelectItem(const std::string& itemID);
    void CancleSelectItem(int slot);
    void ActiveLight(int slot);
    void RefreshAllItemData();
    void ShowProduct(GameObject& card, const std::string& itemID);
    void DoShock();
    CustomPlayerData::Counter enterSelectItemList;          // until it is confirmed
    int nowSelectIndex = -1;                                // the next one goes there; -1: all are full
    std::vector<std::string> products_;
    std::set<std::string> new_;                             // that nobody had seen when the list was opened
};
