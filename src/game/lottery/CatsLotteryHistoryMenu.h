// Who has come in the cat lottery, the last ones first.
#pragma once
#include "ui/menus/UIBase.h"

class CatsLotteryHistoryMenu : public UIBase {
public:
    void InitData() override;
    void DoOnEntering(const Args& args) override;  // the kind of theme; else the collector's

private:
    void Load(int page);
    void ShowPage();
    int currPage = 1, currHisType = 1;
};
