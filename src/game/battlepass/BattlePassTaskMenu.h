// Where the pass's score comes from: the tasks of the day and week, and the pass's own.
#pragma once
#include "game/battlepass/BattlePassPlayerData.h"
#include "ui/menus/BaseTagMenu.h"
#include "ui/menus/UIBase.h"

class BattlePassTaskMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args&) override;

private:
    void Redraw();
    void LoadItems();
    void SetExTaskBar(GameObject& bar, int taskId);
    void RollTask(const BattlePassTask& task);
    static void JumpTo(SrcType_BattlePassScore source);
};

// What the season's tokens buy: suits of furniture, a draw, and what holders of a month card swap.
class BattlePassRedeemMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the tab
    void DoOnNewData() override { Need<BaseTagMenu>("Content").DoOnNewData(); }
    void DoOnExiting() override;
};
class BattlePassRedeemFurnBoard : public BaseBoard {
public:
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void Redraw();
    void ShowSuit(GameObject& node, int index);
    void Buy(int suitId, int price, bool byCrystals);
};
class BattlePassRedeemGachaBoard : public BaseBoard {
public:
    void InitData() override;
    void DoOnShow() override;
    void DoOnHide() override {}

private:
    void Redraw();
    void DrawPrize();
};
